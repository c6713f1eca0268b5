#pragma once

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;
class MainLayer;
class RewardRow;
class RowList;

/// The reward centre: what the server keeps for the player, to be taken one by one or all at once. A reward that was
/// taken stays in the list with a stamp.
class Reward : public BasicPopLayer {
public:
    /// Hides what has this tag on the town once nothing waits any more.
    explicit Reward(int badgeTag) : badgeTag(badgeTag) {}

    MainLayer* mainLayer = nullptr;

    void onEnter() override;

private:
    void getData();
    void getRewardsCallback();
    void setPendingCount(int count);
    Node* createRow(int index);
    void addHeading(const RewardRow& row, const FieldMap& reward, float end);

    void receiveCallback(CustomMenuItem* button);
    void receiveRewardCallback();
    void receiveAllCallback();
    void receiveAllRewardsCallback();
    void cancelCallback() { exitAction(this); }

    int badgeTag;
    FieldMapList rows;
    int pendingCount = 0;
    /// The button of the reward that is being taken. The list may be built anew meanwhile.
    Weak<CustomMenuItem> takenButton;

    Ref<Dictionary> eventTexts;
    Sprite* background = nullptr;
    RowList* list = nullptr;
};
