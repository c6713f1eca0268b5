#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class Fight;

/// How a battle ended and what it brought. The battle puts it over itself, has it shown, and is ended by it in turn: by
/// a tap, or by the buttons after a fight on the world map, which also offer another fight or a call for help.
///
///     auto* end = new FightEnd("", stars);
///     end->fight = this;
///     end->won = playerWon;
///     addChild(end, z);
///     end->Show();
///
/// With the id of a demon fight there is no battle: it only asks whom to call for help, over the pop-up that opened it.
class FightEnd : public BasicPopLayer {
public:
    /// `stars`, 1 to 3, tells how clear the outcome was.
    FightEnd(const std::string& fightId, int stars);

    Fight* fight = nullptr;
    bool won = false;
    /// Another fight is being started from here; the buttons wait until it stands or was refused.
    bool busy = false;

    /// Nothing reads them here so far: the notices of finished tasks and new cards come from `ServiceBase`.
    void setTaskList(const FieldMapList& tasks, const FieldMapList& newCards);
    void Show();

    /// The finished tasks, one after the other; after the delay the player may leave. A level-up calls it as it closes.
    void showTask(float delay);
    /// Ends the battle whatever is still on show.
    void noWaitFinish(float = 0);

    void onEnter() override;
    void onEntered() override;
    void CreateShader() override;
    void onTouchEnded(Touch* touch) override;

private:
    enum MenuTag { WorldHelpItem = -10, GuildHelpItem, ReturnItem, RetryItem, AssaultItem };

    // FightEnd.cpp: what the player can do
    void getHelp();
    void addButton(const std::string& picture, Point point, int tag, bool available = true);
    void addAgainButton(const std::string& key, int tag);
    void showPMenu();
    void menuCallBack(Node* item);
    void assault();
    void retry();
    void startFight(int kind, int fightType, int value, int attackCount);
    int getRetryCost() const;
    void endHelp(int command);
    void getHelpCallback(void*);
    void Finish();
    bool isAgainstDemon() const;

    // FightEndShow.cpp: victory and defeat
    void battleWin();
    void battleLose();
    void goOn(float delay);
    Sprite* addSign(const std::string& outcome, Point point, int z);
    void addAdvice();
    Sprite* addDemonPanel(Sprite* sign, const std::string& picture, float gainsY);
    void addGains(Sprite* panel, float y);
    void addMoveCost(Sprite* panel, const std::string& key, const std::string& cost);
    void winZone(Sprite* sign);
    void loseZone(Sprite* sign);
    void waitClose();
    void showStoryStars();
    void starSound();

    // FightEndRewards.cpp: what it brought
    void addZoneRewards(Node* frame);
    void getCommonResult();
    void getGold();
    void storyGetCard();
    bool updatePlayer(float delay);
    void showReward();

    bool helpMode;
    int stars;
    std::string fightId;
    Ref<Dictionary> texts;
    CustomMenu* menu = nullptr;
    FieldMapList taskList;
    FieldMapList newCards;
    int startLevel = 0;
    int lesson = 0;  ///< the group of the tutorial that the outcome gives cause for
    bool presenting = true;
    bool rewardDone = false;  ///< no card is waiting to be looked at
    bool helpDone = false;
    int starSoundTicks = 0;
    int starSoundEnd = 0;
};
