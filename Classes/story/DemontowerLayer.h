#pragma once

#include <array>
#include <string>

#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"
#include "story/SelectFight.h"

class CustomMenu;
class Sprite;
class StrokeLabel;

/// The demon tower. The player's figure climbs its ladder; where it arrives, the floor's pop-up opens and offers the
/// battle. A lost one costs a try.
class DemontowerLayer : public BaseLayer, public MsgBaseScene, public CallBack {
public:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

    /// How the battle ended.
    void callBack(bool won) override;
    /// The player wants to begin again below.
    void callMeBack() override;

private:
    void addPictures();
    void addButtons();
    void addReset();
    void createSelectFight();
    StrokeLabel* addCount(const std::string& key, float y);
    void menuCallBack(Node* button);
    void showRule();
    void sureDialog();

    void getMyTowerFromServer();
    void getMyTowerCallback();
    void resetTowerCallback();
    void beginAnew();
    void showTransitionLayer();
    void onLevelChange(const SelectFight::LevelChange& change);
    void getRoundInfoFromServer(const std::string& levelId);
    void getRoundInfoCallback();
    void onChallenge();

    void addChallengeTimes();
    void consumeCallMeBack();
    void consumeMoneyCallback();

    void followBooking();
    void showTower();
    void showCounts();
    void flushPassTips();

    CustomMenu* menu = nullptr;
    StrokeLabel* remainderLabel = nullptr;
    StrokeLabel* resetLabel = nullptr;  ///< null for players who cannot reset the tower
    SelectFight* selectFight = nullptr;
    Sprite* currentLevelTip = nullptr;
    std::array<Sprite*, SelectFight::FloorCount> passTips{};
    bool isKnown = false;  ///< the server has told of the tower since the player came
    int levelIndex = -1;   ///< where the figure arrived last since it was put on the ladder
    bool isNextLevel = true;
    std::string levelId;      ///< of the floor that is fought for
    std::string nextLevelId;  ///< the first that is not passed, as the tower shows it
};
