#pragma once

#include <array>
#include <string>

#include "frame/helpers/Countdown.h"
#include "frame/screens/BaseLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class StrokeLabel;
enum class Consumption;

/// The arena: three opponents from easy to hard, the player's rank, and the doors to challenges, replays, ranking and
/// point shop. Whether he may fight is for the server to say; the screen only counts down the round and his rest.
///
/// What the buttons do is in ArenaLayerActions.cpp, the two clocks in ArenaLayerClocks.cpp.
class ArenaLayer : public BaseLayer {
public:
    static constexpr int OpponentCount = 3;
    /// Tags; 1 to 3 are those of the buttons that fight an opponent.
    enum Button { Home = 5, Challenges, Replays, Ranking, PointShop, Look = 14, BuyFight = 17, ClearCoolDown, Rules };

    /// Against the opponent "1" to "3".
    void fightStart(const std::string& level);
    /// The player has had a look at this opponent, 1 to 3: the next one is free, and so is not asked about.
    void reviewTiplLabel(int number);
    /// Asks whether a look at cards is worth so much gold.
    static void askForGold(int price, Object* target, Method<Node*> confirmed);

    // The battle writes these two, and then tells the rest.
    FieldMap fightInfo;  ///< "arena_time", "status" and "exploit_rank" of the last battle
    FieldMapList opponentList;
    void reviewVmapView(const FieldMapList& counts) { resortVmapNum(counts); }
    void reviewColdTime(int seconds);
    /// As the battle closes. After a defeat the opponents stay.
    void reviewInfo(bool won);

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

private:
    // ArenaLayer.cpp: what the screen shows
    void addStrip();
    void addPanels();
    void addBtn();
    void addVipButtons();
    void getOpponents(Asker asker = Asker::Screen);
    void AllReviewCallback();
    bool isBare() const;
    void addCardCallback();
    void showRank(const std::string& rank);
    void showFightTimes();
    void addPlayerInfo();
    void resortVmapNum(const FieldMapList& counts);
    float getColumnX(int column) const { return float(column) * (pictureWidth + 20); }

    // ArenaLayerActions.cpp
    void menuCallBack(CustomMenuItem* button);
    void openPage(Node* page, const char* label);
    void isNeedTips(int number);
    void getViewNumCallback();
    /// A first one costs gold.
    void offerLook(bool isPaid);
    /// Of a first look, in gold; the same for every opponent.
    static int getCost() { return 2000; }
    void seeCallback();
    void buyFight();
    void buyRest();
    void consumeCallMeBack();
    void consumeMoneyCallback();
    void showPurchases();
    void showRule();

    // ArenaLayerClocks.cpp
    void startRound(int seconds);
    void markOutdated() { outdated = true; }
    bool needsNews() const { return outdated || refresh.getLeft() <= 0; }
    void step();
    bool isCovered() const;
    void startRest(int seconds);
    void ColdTimeStep();
    void endRest();

    float pictureWidth = 0;
    CustomMenu* arenaMenu = nullptr;
    // Empty until the server has told of the arena: it is bare.
    StrokeLabel* rankLabel = nullptr;
    StrokeLabel* refreshLabel = nullptr;
    StrokeLabel* fightTimesLabel = nullptr;
    StrokeLabel* coldLabel = nullptr;
    std::array<Node*, OpponentCount> columns{};
    /// By opponent; without a record where the server has named none.
    std::array<FieldMap, OpponentCount> viewCounts;

    int lastTag = 0;
    int selectedOpponent = -1;
    Consumption buyKind{};
    /// As far as the strip shows them.
    int restsBought = 0;

    /// A fight or a look has changed the arena, and nobody has told how.
    bool outdated = false;
    /// How the arena stands is on its way, or will be asked again.
    bool newsAsked = false;
    /// Of the round.
    Countdown refresh;
    /// Requests since the last round has begun, and the wait before the next.
    int fruitlessRequests = 0;
    Countdown pause;
    /// The rest after a fight.
    Countdown cold;
    /// As of the last tick.
    int coldLeft = 0;
    bool coldByFight = false;
};
