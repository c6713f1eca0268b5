#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/base/PropertyList.h"
#include "engine/draw/FrameAnimation.h"
#include "frame/helpers/Countdown.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"

class ChatCheck;
class CustomMenu;
class CustomMenuItem;
class Fight;
class People;
class Sprite;
class StrokeLabel;
class TouchTarget;

/// The world map, where the war against the demons is fought. It shows one of three views: the map of a theatre with
/// its zone and the advisor; the inside of that zone, where demons hover, other players pass and the player's figure
/// runs to its fights; or the theatre's boss. What moves in a zone is only show: the server decides every fight.
///
/// Pop-ups and battles are its children, at (0, 0). While one has the control, the map looks for no new calls for help.
class WorldLayer : public BaseLayer, public CallBack, public MsgBaseScene {
public:
    static constexpr int TheatreCount = 4;
    /// Seconds between two speeches of the advisor.
    static constexpr float AdvisorPause = 15;

    /// Tags of the buttons.
    enum Button {
        HomeButton = -10,
        SearchButton = -12,
        ChallengeButton = -13,
        SituationButton = -15,
        MyDemonsButton = -16,
        AidButton = -17,
        EventButton = -20,
        RankButton = -22,
        PowerButton = -33,
        ZoneNotOpen = -42,
        ZoneTooHard = -43,
        GoRecruit = -44,
        GoTrain = -45,
        GoCardGroups = -46,
        GoGuild = -47,
        ReturnButton = -101,
        ChatButton = -102,
        TaskButton = -112,
        ZoneEmpty = -128,
        ZoneOpen = -201,
        NextButton = -301,
        PreviousButton = -302,
        AdvisorButton = -303,
        SmallMapButton = -304,
        ChestButton = -400,
        ExchangeButton = -500,
    };
    enum TheatreStatus { ThatTheatre, NextTheatre, PreviousTheatre };

    WorldLayer();
    ~WorldLayer() override;

    // How the war stands. A battle leaves here what its reply said.
    FieldMap enchantmentInfo;       ///< the theatre's boss, and the state of the god skill
    std::map<int, FieldMap> zones;  ///< by "zone_num"; their times count from `zonesReplyTime`
    long long zonesReplyTime = 0;

    /// False while a pop-up or a battle has taken over.
    bool bControl = true;
    void setBControl(bool control) { bControl = control; }
    /// False stills the zone.
    void setBFiring(bool firing) { bFiring = firing; }
    /// Leads the player on over the map, if a guide step is waiting; from this place on, if it begins on a pop-up.
    void guide(int touchPriority, int z, Node* place = nullptr);
    void resetTaskAlert();

    /// Asks for a theatre, by a `TheatreStatus`, and shows it.
    void ShowTheater(int theatre, int status, Method<void*> callback = &WorldLayer::getZonesOk0);
    /// Asks for the boss and shows him.
    void bossData() { creategetBossThreat(); }
    /// A battle against a demon of the strength 1 to 3.
    void exactFight(std::string zoneId, int mode);
    /// A battle is over, or did not take place.
    void callBack(bool won) override;

    /// The advisor's timer: he speaks, or falls silent.
    void DelayTimerDialog();
    enum Topic { DemonsTopic, TimeTopic, RewardsTopic, RankingTopic, AidTopic, EventCardsTopic, TopicCount };
    /// Now and then a young player gets advice instead.
    void addPeopleSpeak(int topic);

    /// What the price of the god skill is while so many seconds are left to wait: 1 for each minute begun.
    static int getCostByTimes(int seconds) { return seconds < 0 ? -1 : seconds / 60 + 1; }

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    void onBackKey() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

private:
    static constexpr int MenuPriority = -129;

    // WorldLayer.cpp: what stands in all three views
    void addLayers();
    void addMainMenu();
    void addUiMenus();
    void placeBottomRow();
    CustomMenu* addMenu(Node* parent, int touchPriority, int z, Point position);
    CustomMenuItem* addButton(CustomMenu* menu, const std::string& picture, int tag, Point position);
    void addNewPlayerInfo();
    void newPlayerStep();
    void showNewPlayerInfo() { newPlayerLayer->setVisible(true); }
    void hideNewPlayerInfo() { newPlayerLayer->setVisible(false); }
    void changeButtonState(bool zoneOrMap);
    void showTaskBadge();
    void startGuide(int step);
    void goOnGuiding() { guide(-171, 300); }
    bool isOnMap() const { return !zoneLayer->isVisible() && !bossLayer->isVisible(); }
    bool isCovered() const;
    std::string getText(const std::string& key) const;
    float getNumber(const std::string& key) const;

    // WorldButtons.cpp
    void menuCallBack(CustomMenuItem* item);
    void openSmallMap();
    void turnTheatre(TheatreStatus way);
    void openAidList();
    void openSearch();
    void goBack();

    // WorldTheatres.cpp: asking the server, and the map of a theatre
    bool isComplete() const;
    void catchUp();
    void catchUpOk();
    void createMap();
    void showTheatrePicture();
    void getZones(Asker asker = Asker::Screen, Method<void*> callback = &WorldLayer::getZonesOk);
    void getZonesOk();
    void getZonesOk0();
    void openNextRound();
    int takeZone();
    void setZones();
    void refreshScene();
    void getData();
    void showWorldNotice();
    void WorldType();
    void showZone();
    int getZoneState(const FieldMap& zone) const;
    const FieldMap& getZone() const;
    long long getSecondsTo(const FieldMap& zone, const std::string& key) const;
    void isNeedHelp();
    void isNeedHelpOk();
    void setHelpCount();

    // WorldZone.cpp: into a zone, across it and out again
    void enterZone(const CustomMenuItem* button);
    void changeZone();
    void addShip();
    void DelayTimerScene();
    void LeftZone() { nextZone(false); }
    void RightZone() { nextZone(true); }
    void nextZone(bool right);
    void leaveZone();
    void endVisit();
    void addPlayer();
    bool canSteer() const;
    bool playerRun(Point point, bool fromTap);

    // WorldScenery.cpp: what is only to be looked at
    void panDuanAddArrow();
    void addArrow(std::array<bool, 4> shown);
    void lZoneAddInfo();
    void lZoneAddInfo(bool right, bool mirrored);
    void addBackdrop(const std::string& ending);
    void addVolcanoFire();
    void addFireSmoke();
    void addInfo();
    void addBar(const std::string& key, Color color, const std::string& picture, float y, float percent);
    void showNotice(Node* layer, int z, Point point);
    static Color getShareColor(int part, int whole);

    // WorldDefence.cpp: demons, and the other players who fight them
    void addDemon(bool collide);
    void addEfreet(bool collide);
    void addActiveDemon(Point point, bool collide);
    void addActionEfreet(Point point, bool collide);
    TouchTarget* placeDemon(int kind, Point point, int z, bool collide);
    void addNpc(float x, float y);
    void TestingDeamo();
    void doStep();
    bool engagePlayer(TouchTarget* demon);
    void DelayTimerAttack();
    void engageWalker(TouchTarget* demon);
    void strike(People* walker, TouchTarget* demon);
    void turnWalkersOver();

    // WorldFights.cpp: battles in a zone, and what comes of them
    void createAnimation();
    bool canFight() const;
    void menuCallBackZone(TouchTarget* demon);
    Fight* addFight(int z);
    void resumeZone(bool won);
    void guideAfterBattle(bool won);
    /// 0 while one lies there.
    int chestAllowed() const { return chestMenu ? 0 : 1; }
    void chestcreate();
    void chestreward();
    void chestrewardOK();
    void removeChest();

    // WorldBoss.cpp
    void addMovePanel();
    void creategetBossThreat();
    void getBoss();
    void followBoss();
    void showBoss();
    void addBossBubble();
    std::string getBossPicture() const;
    void getFightTimes();
    void getFightTimesOk();
    void tellBossCost();
    void showBossCost();
    long long getBossCost() const;
    void fightBoss();

    // WorldSkill.cpp: the god skill
    void showSkill();
    void skillStep();
    void tapSkill();
    void startSkill();
    void getSkill();
    void offerRestart();
    void consumeCallMeBack();
    void startSkillByMoney();
    void startSkillOk();
    void updateSkill();
    void godParticle();
    void removeGodParticle();

    // WorldAdvisor.cpp: the advisor and his bubble
    void addAdvisor();
    void openDialog();
    void closeDialog(float seconds);
    void addDialogLabel(const std::string& text, Point point = {60, 120}, Color color = Color::White);
    void createGoButton(int tag);
    bool giveAdvice();

    // WorldTopics.cpp: what he has to tell
    void tellTopic(int topic);
    bool hasHeard(Topic about);
    void tellDemons();
    void tellTime();
    void tellRewards();
    void getReward(int theatre, int rewardType, int ruleType);
    void ZoneRewardRuleCallback();
    void getTheaterRanking(int theatre, int period, const std::string& userId, int page, int rankType);
    void getCurrentZoneInfoCallback();
    void getHelpers(int helpType);
    void getAllMyAidInfoCallback();
    void tellEventCards();
    void addActivityCard(const std::string& cardId, Point point);
    void changePTNum();

    Ref<Dictionary> worldDict;

    // The views, and what lies over them. Which view is on is told by the layers that are visible.
    Layer* mapLayer = nullptr;
    Layer* markLayer = nullptr;
    Layer* zoneLayer = nullptr;
    Layer* bossLayer = nullptr;
    Layer* uiLayer = nullptr;
    Layer* newPlayerLayer = nullptr;
    StrokeLabel* newPlayerLabel = nullptr;
    Sprite* cover = nullptr;
    CustomMenu* mainMenu = nullptr;
    CustomMenu* uiMenu = nullptr;
    CustomMenu* bottomMenu = nullptr;
    CustomMenuItem* taskButton = nullptr;
    ChatCheck* chat = nullptr;
    Point guideTarget;

    // The map of a theatre
    CustomMenu* theatreMenu = nullptr;  ///< null until the first reply
    Sprite* theatrePicture = nullptr;
    std::array<Sprite*, 4> theatreArrows{};
    std::array<Point, TheatreCount> areaPoints;
    Sprite* areaDot = nullptr;

    // A visit to a zone. All its nodes go with it.
    static constexpr int LaneCount = 4;
    std::string enteredZoneId;
    int areaFlag = 0;
    bool bFiring = true;
    bool leavePending = false;  ///< the edges count from the first touch on
    bool dragRunStarted = false;
    bool guidepostsArmed = false;
    People* player = nullptr;  ///< null outside
    Sprite* backdrop = nullptr;
    Sprite* targetMarker = nullptr;
    Sprite* leftGuidepost = nullptr;
    Sprite* rightGuidepost = nullptr;
    std::vector<People*> walkers;
    std::vector<TouchTarget*> demons;  ///< the dead ones too
    int liveDemons = 0;
    int wavePool = 0;
    std::array<float, LaneCount> demonLaneY{};
    std::array<float, LaneCount> efreetLaneY{};
    TouchTarget* attackTarget = nullptr;  ///< that the player has run into; its battle follows in a moment
    TouchTarget* fightTarget = nullptr;   ///< whose battle is on
    Ref<FrameAnimation> clickAnimation;
    Point chestPoint;
    int chestZOrder = 0;
    CustomMenu* chestMenu = nullptr;

    // The boss
    long long bossFights = -1;     ///< not known yet
    long long nextBossFights = 0;  ///< once the present battle is over, whatever the server tells meanwhile
    Layer* movePanel = nullptr;
    StrokeLabel* moveCostLabel = nullptr;

    // The god skill
    int skillSecondsLeft = 0;
    Countdown skillTime;
    Sprite* powerCover = nullptr;
    StrokeLabel* skillTimeLabel = nullptr;

    // The advisor
    int speechIndex = 0;
    int currentTopic = -1;     ///< of what he says; -1 for advice
    Sprite* dialog = nullptr;  ///< null while he is silent
};
