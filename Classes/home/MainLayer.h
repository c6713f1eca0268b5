#pragma once

#include <string>
#include <vector>

#include "engine/base/PropertyList.h"
#include "frame/app/FactorManage.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"
#include "home/TaskDirector.h"

class ChatCheck;
class CustomMenu;
class CustomMenuItem;
class Effects;
class Menu;
class Sprite;
class StrokeLabel;

/// The home town: where the player arrives, and from where everything else is reached. Fourteen buildings stand on
/// three strips that scroll at different speeds; some open only from a certain level on. Around them are the buttons of
/// the screen, the player's panel, the resources and the chat.
///
/// A red badge marks where something waits. The server is asked for that on each entry, and TaskDirector looks every 15
/// seconds for what the player could do. Whoever changes `baseInfo.tipCounts` calls `resetTaskAlert`.
///
/// Where the player has scrolled to and whether the button bar is open stay for the next visit.
class MainLayer : public BaseLayer, public CallBack {
public:
    /// What can be tapped, by its tag. A building's name plate has the building's tag less `PlateOffset`.
    enum Place : int {
        RecruitHall = -516,
        Storehouse = -511,
        GuildHall = -502,
        DemonTower = -512,
        ArenaGate = -504,
        TrainingGround = -503,
        TrialHall = -519,
        PostOffice = -518,
        RankingBoard = -508,
        CardHall = -517,
        WorldGate = -515,
        StoryHouse = -507,
        ShopHouse = -509,
        ElfHome = -514,

        RewardButton = -10,
        EventButton = -13,
        SystemButton = -16,
        DailyTaskButton = -17,
        TaskButton = -18,
        HandbookButton = -19,
        ChatButton = -21,
        BarToggle = -22,
        RechargeButton = -24,
        SignButton = -37,
        LuckyDrawButton = -38,
    };
    static constexpr int PlateOffset = 100;
    static constexpr int RewardMenuTag = -32;

    MainLayer() : BaseLayer(true) {}

    /// Scrolls to `baseInfo.mainSceneOffsetX`, which it keeps within the town.
    void moveScene(float seconds);
    /// Asks how many mails and rewards there are.
    void getData();
    void resetTaskAlert();
    /// On the calendar, until the player has looked at it.
    void showSignBadge();
    /// A trial that was fought from here is over.
    void callBack(bool won) override;

    // For pop-ups that tell their opener; the town has nothing to do then.
    void showEvent(float) {}
    void removeAnounce() {}

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

private:
    // MainLayer.cpp: taps, and the bar of buttons.
    void menuCallBack(Node* sender);
    void enter(const char* label, NextScene scene);
    void open(const char* label, BaseLayer* popup, int z = 100);
    void openWorld();
    void openElfHome();
    void openMail();
    void openRewards();
    void toggleBar();
    void heroChange();
    void restoreBar();
    void actionevent();

    // MainLayerTown.cpp: everything that stands here.
    void addStrips();
    void addBuildings();
    /// A building that is not open yet tells the player so.
    bool admits(int place);
    void addOrnaments();
    /// A mere shadow until the player has one.
    void showElf();
    void addGateLights();
    void addScreenButtons();
    void addRewardButton();
    void addBubble();
    CustomMenuItem* addScreenButton(const char* base, Point position, Place place, float scale = 0.8f);
    void flagSetp();

    // MainLayerBadges.cpp: what waits for the player, and what is explained next.
    void getMailOk();
    void getUserDataOk();
    void refreshAfterMidnight();
    void openGift();
    void openLateGift();
    void directorCallback(const TaskDirector::Due& due);
    void setDirector(ObserverType kind);
    void removeAllAlert();
    void guide();
    int chooseGuideStep();

    // MainLayerScroll.cpp: the finger on the town, and lines for who does nothing.
    void endSwipe();
    float getGlideStep() const;
    void moveBg();
    void placeStrips();
    void waitForIdleness();
    void Update();
    void interRuptByClicked();

    /// A building or its plate, wherever it stands.
    Node* findPlace(int tag) const;
    Node* findPlate(Place place) const { return findPlace(place - PlateOffset); }

    Ref<Dictionary> sceneTexts;

    Layer* nearStrip = nullptr;
    Layer* middleStrip = nullptr;
    Layer* farStrip = nullptr;
    CustomMenu* nearMenu1 = nullptr;
    CustomMenu* nearMenu2 = nullptr;
    CustomMenu* middleMenu = nullptr;
    Effects* flagEffect = nullptr;
    Node* elf = nullptr;

    Menu* buttonMenu = nullptr;
    CustomMenuItem* rewardButton = nullptr;
    CustomMenuItem* eventButton = nullptr;
    CustomMenuItem* signButton = nullptr;
    CustomMenuItem* chatButton = nullptr;
    CustomMenuItem* barToggle = nullptr;
    std::vector<CustomMenuItem*> barButtons;
    /// Turns round the events button until the player has looked.
    Sprite* actionEventSprite = nullptr;
    ChatCheck* chat = nullptr;

    /// How often the letters have been counted since the entry, by the server or by the player himself.
    int pollCount = 0;

    float lastTouchX = 0;
    /// Where the present fast move began; after the release, how far the town still glides.
    float swipeStartX = 0;
    bool fastSwipe = false;

    Sprite* speechBubble = nullptr;
    StrokeLabel* speechLabel = nullptr;
    int idleLineCount = 0;
};
