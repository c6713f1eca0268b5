#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class EditBox;
class StrokeLabel;

/// Gives the player's character another name, for a price. The player sheet opens it over itself.
class Updataname : public BasicPopLayer {
public:
    Updataname() { touchPriority = -141; }

    void onEnter() override;

private:
    void addinterface();
    /// The present one, also after a change whose answer came too late for its callback.
    void showName();
    void close() { exitAction(this); }
    /// Looks at the name and the player's money before it asks for the price.
    void confirm();
    void consumeCallMeBack() { sendata(); }
    void sendata();
    void sendataOK();

    EditBox* nameEditBox = nullptr;
    StrokeLabel* nameLabel = nullptr;
    /// As it was checked: the box still takes keys afterwards.
    std::string newName;
};
