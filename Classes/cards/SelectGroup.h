#pragma once

#include "frame/app/FactorManage.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenu;
class CustomMenuItem;

/// Lets the player choose the card group that fights, here or in the arena, with a look at its leader; and buy room for
/// one more. The screen where groups are built opens it to get to another group, and offers those without a leader,
/// too. No other screen opens it so far.
class SelectGroup : public BasicPopLayer {
public:
    /// `shownGroupId` is the group on show; else the current one is marked.
    explicit SelectGroup(NextScene opener, std::string shownGroupId = "");

    void onEnter() override;
    void onExit() override;
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    void showCardGroup();
    void addGroup(int row);
    void addPurchase();
    Point getRowPoint(int row) const;
    void okMenuItemCallback(CustomMenuItem* button);
    void choose();
    void setDefaultCardGroupCallback();
    void followGroups();
    void leaveToGroup();

    // Room for one more.
    void menuItemCallback();
    void consumeCallMeBack();
    void consumeMoneyCallback();

    bool building;
    /// "" for the current one.
    std::string selectedGroupId;
    /// The selected one is to fight from now on; closes when it does.
    bool choosing = false;
    Sprite* panel = nullptr;
    CustomMenu* groupMenu = nullptr;
    CustomMenu* buyMenu = nullptr;
};
