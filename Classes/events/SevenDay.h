#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;

/// A reward for each of seven days on which the player comes, a column a day. The town opens it by itself as long as
/// "login_event_id" names an event; taking a day ends that until the next login.
class SevenDay : public BasicPopLayer {
public:
    SevenDay(std::string eventId, int touchPriority);

    void onEnter() override;

private:
    void getData();
    void getDataOk();
    void addNextDay();
    void showDay(CustomMenuItem* button);
    void addRewards(const FieldMap& day, float x);
    void showState(CustomMenuItem* button, const char* key, Color color);

    void menuCallBack(CustomMenuItem* button);
    void getReward(CustomMenuItem* button);
    void getRewardOk();

    std::string eventId;
    FieldMapList days;
    int builtDays = 0;
    Ref<Dictionary> eventTexts;
    CustomMenu* menu = nullptr;
    /// The button that was pressed last.
    CustomMenuItem* takenDay = nullptr;
};
