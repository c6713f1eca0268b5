#pragma once

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

/// Congratulates on one finished task and shows what it gives. Only its button closes it. See ShowReward.
class TaskFinish : public BasicPopLayer {
public:
    static TaskFinish* create();

    /// Who hears that it closes, and is kept alive until then.
    void setTarget(Object* target, Method<Node*> callback);
    /// Before it enters. A task that the game does not know leaves the panel empty.
    void setData(int taskId);

    void onEnter() override;
    void onExit() override;

private:
    TaskFinish() { touchPriority = -191; }

    void addHeading(const FieldMap& taskRow);
    void showTaskIcon(const FieldMap& taskRow);
    void menuCallback() { exitAndCallback(); }
    void exitAndCallback();

    Ref<Object> target;
    Method<Node*> callback;
    Sprite* frameSprite = nullptr;
    Ref<Dictionary> taskTexts;
};
