#pragma once

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class BarScrollView;
class CustomMenuItem;
class MainLayer;
class RewardRow;

/// The reward centre: what the server keeps for the player, to be taken one by one or all at once. A reward that was
/// taken stays in the list with a stamp. Rows are built ahead of the finger, ten at a time.
class Reward : public BasicPopLayer {
public:
    /// Hides what has this tag on the town once nothing waits any more.
    explicit Reward(int badgeTag) : badgeTag(badgeTag) {}

    MainLayer* mainLayer = nullptr;

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    void getData();
    void getRewardsCallback();
    void addDownData(int count);
    void createNextRow();
    void createRow(int index);
    void addHeading(const RewardRow& row, const FieldMap& reward, float end);

    void receiveCallback(CustomMenuItem* button);
    void receiveRewardCallback(CustomMenuItem* button);
    void addStamp(Point point);
    void receiveAllCallback();
    void receiveAllRewardsCallback();
    void cancelCallback() { exitAction(this); }

    int badgeTag;
    FieldMapList rows;
    int pendingCount = 0;
    int loadedCount = 0;  ///< built, or about to be
    int builtCount = 0;
    /// When the list has come near this offset, the next touch adds rows.
    float loadThreshold = 0;
    bool receiveAllEnabled = true;

    Ref<Dictionary> eventTexts;
    Size rowSize;
    Sprite* background = nullptr;
    BarScrollView* scrollView = nullptr;
    CustomMenu* rowMenu = nullptr;
};
