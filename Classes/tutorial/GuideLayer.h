#pragma once

#include <optional>
#include <set>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class Effects;
class ElvesSprite;
class HeroStory;

/// Leads a new player over the other screens: an elf explains, and a pointer marks the one spot to tap. The overlay
/// takes every touch, and hands a tap on that spot on to the real button beneath.
///
/// The tutorial is told in numbered groups, each a script of sub-steps. Where it stands is kept in `baseInfo.guideStep`
/// and `guideSubStep`, so a script goes on from screen to screen. Each screen adds an overlay at its origin while a
/// group runs:
///
///     if (baseInfo.guideStep > 0 && !getChildByTag(GuideLayer::Tag))
///         addChild(new GuideLayer(GuideLayer::Priority), 200, GuideLayer::Tag);
///
/// A group begins only where the player can see its target and reach the button. While anything lies over that, the
/// overlay waits, unseen and out of the way, and nothing is reported.
///
/// Nobody is locked in: an error message ends the group, and so does a step that waits for something that does not
/// come. A group that was not reported is offered again by whatever started it.
///
/// The scripts are in GuideOpening.cpp (groups 1 to 8) and GuideLater.cpp, what they put on show in GuideShow.cpp.
class GuideLayer : public BasicPopLayer {
public:
    static constexpr int Tag = 1071;
    /// Before the screens and their pop-ups, after battles and dialogs.
    static constexpr int Priority = -171;
    /// On the story screen, of the picture behind the opening words. The overlay takes it away.
    static constexpr int OpeningPictureTag = 102;
    /// The groups, by the numbers that the server keeps and that their scripts and texts bear.
    enum Lesson {
        Prologue = 1,
        FirstGroup = 2,
        GroupBattle = 3,
        TownWalk = 4,
        LeaderTraining = 5,
        NewHealer = 6,
        NewDuellist = 7,
        ChapterEnd = 8,
        WorldOpens = 9,
        ArenaOpens = 10,
        GuildOpens = 11,
        FourthCard = 12,
        MapTasks = 13,
        FirstZone = 14,
        ZoneDefeat = 15,
        Situation = 16,
        BigSkill = 17,
        FrontSkill = 18,
        BackSkill = 19,
        GreatBattle = 20,
        FreeRecruitment = 21,
        LevelStars = 22,
        FirstStar = 24,
        Knighthood = 25,
        GroupAdvice = 26,
        TaskReward = 27,
        NextTheatre = 28,
        ZoneAdvice = 29,
        CallForHelp = 30,
        TornClothes = 31,
        Assault = 32,
    };
    /// What the server is told of a group.
    enum Progress { Shown = 1, Done = 2 };

    explicit GuideLayer(int touchPriority);

    /// The middle of the target, on the stage. A screen presets it for the scripts that cannot know it.
    Point buttonPoint;
    /// What the group begins on, if not the screen itself. The group goes with it.
    Weak<Node> place;

    /// The battle, training or save that the script waits for went well: reports the group if that is due, and goes on.
    void runCurStep(float = 0);
    /// What a script shows after such a result.
    void runNextStep();
    /// Ends the group at once, wherever it stands. One that has not begun goes on waiting.
    void breakOff();
    /// The screen is about to go. A group that is left behind there ends, unreported.
    static void leaveScreen();
    /// A lesson is being shown.
    static bool isOpen() { return present && !present->closed && !present->isWaiting(); }

    /// Makes a group the current one, unless the player has seen it. While another runs, it waits for the next visit to
    /// the town.
    static void offer(int group);
    /// Makes a group the current one. Another that was due and has not begun waits instead.
    static void start(int group);
    /// The first of those that wait, 0 when none does.
    static int takeWaitingGroup();
    static void forgetWaitingGroups() { waitingGroups.clear(); }

    /// The player has come so far with a group, and need not see it again. The server is told as soon as it listens.
    static void report(int group, Progress progress);

    /// Where the script wants a tap now: at the pointer, or in the middle when anywhere will do.
    std::optional<Point> getTarget() const;

    void onEnter() override;
    bool onTouchBegan(Touch*) override { return !handingOn; }
    void onTouchEnded(Touch* touch) override;

private:
    /// What a tap on the target leads to.
    struct Next {
        int subStep;
        bool finishOnTap;    ///< the sub-step runs at once, on this overlay
        bool noPassThrough;  ///< the button beneath does not get the tap
    };
    static Next now(int subStep) { return {subStep, true, false}; }
    static Next onNextScreen(int subStep) { return {subStep, false, false}; }
    static Next notHandedOn(int subStep) { return {subStep, true, true}; }
    static Next onceSaved(int subStep) { return {subStep, false, false}; }

    // GuideLayer.cpp: the beginning, targets, reports and endings
    void begin();
    bool isWaiting() const { return isScheduled(&GuideLayer::begin); }
    void stepFinish(float = 0);
    /// Half sizes; the pointer comes after the delay.
    void setWaitButton(Point point, int half, float delay, Next next);
    void setWaitButton(Point point, int halfWidth, int halfHeight, float delay, Next next);
    void waitShowBtn();
    void setNoButton();
    /// A tap anywhere, without the pointer or with it.
    void setNoButtonTouch(float delay, int subStep);
    void waitStart() { tapsEnabled = true; }
    void setButtonTouch(float delay, int subStep);
    /// Runs the sub-step by itself, after a while.
    void goOnAfter(float delay, int subStep);
    /// For what the server has yet to bring. While it is not there the sub-step runs again, until patience ends the
    /// group.
    bool hasCome(bool isThere);
    void handOn(Point point);
    void watch();
    bool isWaitingInVain() const;
    void finishEnd();
    void end();
    void leaveGroup();

    // GuideShow.cpp: the elf and what she says
    /// Not the pop-ups' `CreateShader`: lighter, and it stays.
    void createShader();
    ElvesSprite* showHero();
    /// A new elf flies in from the left edge and says the text of the key.
    ElvesSprite* elvesFly(Point by, Point dialogPoint, const std::string& key);
    /// To a point counted from the middle of the screen.
    void moveElf(Point to, float seconds, float delay = 1);
    void sendElfToPointer();
    void waitFly() { elfReady = true; }
    /// Beside the elf: she is on its right when it is plain, else on its left.
    void showDialog(const std::string& key, Point point, bool plain);
    /// Without the elf.
    void showDialog2(const std::string& key, Point point);
    Sprite* addBubble(const std::string& picture, const std::string& key, Point point, float textX, float delay);
    void showOpeningWords();
    void removeOpening();
    void highlight(int building, Point point);
    void clear();
    void moveToBuild(int offsetX);
    static Point getBuildPoint(int building);
    static Point getGroupPoint(int place);

    // GuideOpening.cpp
    void finish1();
    void finish2();
    void finish3();
    void finish4();
    void finish5();
    void finish6();
    void finish7();
    void finish8();
    void waitStartNext();
    HeroStory* waitForChapter();
    /// Scrolls the town, and the elf shows a building that the next screen lies behind.
    void leadTo(int building, int townX, Point elfBy, const std::string& key, Point dialogOffset, Next next);
    struct NewCard;
    void placeNewCard(const NewCard& lesson);
    /// At the first card in the picker whose id begins so, which leads to sub-step 40. Without one at the fallback;
    /// without that the group ends.
    void pointAtCard(const std::string& prefix, std::optional<Point> fallback);
    void waitOpenCard();

    // GuideLater.cpp
    void finish9();
    void finish10();
    void finish11();
    void finish12();
    void finish13();
    void finish14();
    void finish15();
    void finish16();
    void finish21();
    void finish22();
    void finish24();
    void finish25();
    void finish27();
    void finish28();
    void finish30();
    void finish32();
    struct Sight;
    void showBuilding(const Sight& sight);
    void showButton(Point elfBy, const std::string& key, Point dialogPoint, Point button, int half);
    void raiseStar(const std::string& cardId, const std::string& key);
    static bool raisesStar(int group) { return group == FirstStar || group == Knighthood; }
    void chooseGrownCard(const std::string& cardId);
    void showVisitor();

    inline static std::set<int> waitingGroups;
    inline static Weak<GuideLayer> present;  ///< the last that came to the stage

    Ref<Dictionary> guideTexts;
    Effects* clickEffect = nullptr;  ///< the pointer
    Layer* dialogLayer = nullptr;    ///< bubbles and highlights, placed as on the stage
    Weak<Layer> storyTextLayer;
    Weak<ElvesSprite> elf;
    bool elfReady = false;

    int buttonHalfWidth = 0;
    int buttonHalfHeight = 0;
    Next next = now(0);
    bool tapsEnabled = false;
    bool handingOn = false;
    std::string cardPrefix;
    std::optional<Point> cardFallback;

    int reportGroup = 0;
    /// Looks in a row at which nothing was going on.
    int idleLooks = 0;
    /// For what is yet to come, or for the way back to the town.
    int tries = 0;
};
