#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/Lineup.h"
#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"
#include "protocol/Protocol.h"

class CustomMenuItem;
class EffectShow;
class Effects;
class ElvesSprite;
class FightEnd;
class Label;
class ProgressBar;
namespace com::velmora::server::framework::token {
class Hero;
class Round;
class Round_Begin;
class Round_Card;
class Round_Damage;
class Round_End;
class Round_SkillEffect;
enum FightType : int;
}  // namespace com::velmora::server::framework::token

/// The battle screen. The server has fought the battle before it is shown; this plays its record as a duel of cards,
/// the player on the left, and hands the outcome back to the screen that opened it.
///
///     (new Fight)->openOverScene(this)->Start(Fight::Trial, levelId, protocol::FIGHT_TYPE_1, 0);
///
/// A battle that cannot begin says why, tells the caller so and goes by itself, maybe within `Start`; until the end of
/// the frame it may still be written to. On the world map it is put on the map, at (0, 0). The caller hears the end as
/// `CallBack`, a chapter of a story as `HeroStory`, the arena as `ArenaLayer`.
///
/// Playing is planned ahead: a step starts everything it shows at once, each with its own delay, and adds up in
/// `stepDelay` when the next step may begin. All of that is game time, so the battle's speed changes no plan.
class Fight : public BasicPopLayer {
public:
    enum Kind {
        Zone = 1,
        Story = 2,
        Arena = 3,
        Demon = 5,  ///< one that was found before, by its fight id
        Boss = 6,
        Duel = 7,  ///< with another player; also what a recorded battle is played as
        Trial = 8,
        Demo = 9,
        Assault = 10,  ///< once more on a beaten demon
        Tower = 11,
    };

    Fight();
    /// The pop-up hears the end in `callMeBack`, besides the caller.
    explicit Fight(Listener<bool>* owner);
    /// Plays the record that `FightService::startReplay` has brought. Needs no start.
    explicit Fight(int kind);
    ~Fight() override;

    // Set by the opener before the start, all but the first if need be.
    Weak<Node> callerLayer;
    Weak<FightEnd> fightEndLayer;  ///< result of the battle before, if this one was begun there
    std::string sceneImage;        ///< background; else `sceneType` chooses one
    int sceneType = 0;             ///< ground of a zone on the world map
    std::string bossImage;
    bool guideFight = false;  ///< explains itself to a new player
    int zoneParam = 0;        ///< the map's `chestAllowed`
    int attackCount = 1;      ///< what another attack on the same demon has cost in stamina; 1 for the first

    /// Puts the battle over the running scene, for this caller, with this background if it is not the usual one.
    Fight* openOverScene(Node* caller, std::string background = "");
    void Start(int kind, std::string targetId, protocol::FightType fightType, int value);
    /// The player has to watch.
    void noSkip() { noSkipFlag = true; }

    /// Only its end settles the battle: it must not be taken away before.
    bool isSettledAtEnd() const;

    // What the result pop-up shows, and tells.
    int fightKind = 0;
    const std::unique_ptr<protocol::Battle> battle;
    FieldMap rewardInfo;
    /// Hands the outcome back and closes. Does nothing before the battle is decided, or a second time.
    void endBattle();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

private:
    /// The battle whose music was started last.
    inline static Weak<Fight> musicOwner;

    struct _StartVal {
        int fightType = 0;
        int value = 0;
        std::string userId;
        std::string targetId;
    };
    enum DamageStyle { Plain, Heavy, Scattered };
    /// One number that appears on a card.
    struct DamageNumberRecord {
        bool byLeft;  ///< dealt by the left side, so shown on the right
        int value;    ///< below 0 it heals
        int kind;     ///< of a 0: 2 immune, else a miss
        int position;
        bool physical;
        int style;  ///< `DamageStyle`
    };
    /// What the service told with the result. It is needed when the battle has been watched, and by then the service
    /// has long been asked other things.
    struct Outcome {
        FieldMap result;
        FieldMapList rows;
        FieldMapList viewNumbers;
        int coldTime = 0;
        int helpCount = 0;
        long long receivedAt = 0;
    };

    // Fight.cpp: the way into the battle
    bool isOnWorldMap() const;
    void setMapControl(bool control);
    bool askService();
    void refuse(int errorCode);
    void setBFight();
    void StartOk(void*);
    void takeBattle();
    void takeResult();

    // FightOpening.cpp: curtains and signs, until the board can be seen
    void getFight();
    std::string chooseMusic() const;
    void createVS(int dx, int dy, float delay);
    void testFightOpen(int dir, Sprite*& curtain);
    void testFightClose(const std::string& leaderCardId, int dir, Sprite*& curtain);
    void enableTouch();
    void disableTouch();

    // FightBoard.cpp: who and what stands on it
    void fightInit();
    static Point getLanePoint(bool left, int lane);
    bool getGroupCard(const protocol::Hero& hero, Lineup& cards, std::vector<Layer*>& layers, Point centre);
    void placeCard(FrontCard* card, Layer* lane, Point centre);
    void loadSkillSounds(const FrontCard* card);
    void addEquipment(const protocol::Hero& hero, const Lineup& cards, bool left);
    void groupsInit();
    std::string chooseBackground() const;
    void addMenu();
    bool initBar(std::vector<ProgressBar*>& bars, Label*& label, bool left);
    void addStartObject(Node* node, int z, Node* parent = nullptr);
    void startStep();
    void otherInit();
    void addElves();
    ElvesSprite* addElf(const protocol::Hero& hero, const Lineup& cards, bool left);
    void enterFirstElf(const protocol::Hero& hero);
    void addShields();

    // FightRounds.cpp: the order of play
    void roundStep();
    void begin();
    void round();
    void playTurn(const protocol::Round_Card& turn);
    void raiseAttacker(const protocol::Round_Card& turn);
    void playStrongTurns(int count);
    void attackStart();
    void nextTurn(int played);
    void bigSkill(const protocol::Round_Card& turn, float start);
    void AttackOk();
    void end();
    const protocol::Round& getRound() const;
    bool isLastTurn() const;
    const Lineup& getAttackCards(int isHero1) const { return isHero1 == 1 ? leftCards : rightCards; }
    const Lineup& getDefendCards(int isHero1) const { return isHero1 == 1 ? rightCards : leftCards; }
    FrontCard* getAttackCard(int isHero1, int position) const { return cardAt(getAttackCards(isHero1), position); }
    FrontCard* getDefendCard(int isHero1, int position) const { return cardAt(getDefendCards(isHero1), position); }

    // FightPhases.cpp: what happens before and after the turns of a round
    void getReady(int phase);
    void openBattle();
    void sendOrb(FrontCard* card);
    void playOpeningSkills(const Lineup& own, const Lineup& other);
    void closeRound(const protocol::Round_End& end);
    void holdFrozen(const protocol::Round_SkillEffect& effect);
    void endSkill(int skillId, int skillContinue, bool left, int amount);
    void roundGetReady(const protocol::Round_Begin& begin);
    void roundReadySkill(const protocol::Round_SkillEffect& effect);
    void removeScene();

    // FightBlows.cpp: strikes and the numbers they leave
    void physicalStart(const protocol::Round_Card& turn, bool normalTurn);
    void strike(FrontCard* attacker, Point way, bool left, bool normalTurn);
    void waitAction(Node* card);
    void takeBlows(const protocol::Round_Card& turn, FrontCard* target, bool normalTurn);
    bool bDamage(int position, const Lineup& attackers) const;
    bool answerBlow(const protocol::Round_Damage& damage, FrontCard* target, FrontCard* attacker, bool left);
    void shakeScreen(float time, float strength, float zoom);
    void shakeLane(bool left, int lane, float strength);
    void BossSkill();
    float changeNum(bool byLeft, int value, float delay, int position, int kind, bool physical, int style);
    void changeN(const DamageNumberRecord& record);
    void showNumber(const DamageNumberRecord& record, Point point);
    void tearClothes(FrontCard* card, bool left);
    void clothBreakOk();

    // FightSkills.cpp
    void skillBStart(const protocol::Round_Card& turn, bool normalTurn);
    void skillStart(const protocol::Round_Card& turn, bool normalTurn);
    void holdEnemies(const protocol::Round_SkillEffect& effect, int place, bool onLeft);
    void skillDamage(const Lineup& attackers, const Lineup& defenders, const protocol::Round_Damage& damage,
                     int position);
    float skill(int skillId, int skillContinue, FrontCard* caster, FrontCard* target, float time);
    void showScene(const std::string& picture, float time);
    void skillPic(int skillId, int level, const EffectShow* effect, const Lineup& own, const Lineup& other, int lane);
    EffectShow* initEffect(int skillId, int z, const Lineup& own, FrontCard* caster);
    float showEffect(EffectShow* effect, float time, const Lineup& own, const Lineup& other, FrontCard* caster,
                     FrontCard* target, int noFollowUp);
    void showDamageEffect(bool onRight, int skillId, int position, float delay);
    int skillNameShow(int skillId, FrontCard* card, int position, float delay);

    // FightControls.cpp: what the player can do
    void menuCallBack(Node* item);
    void setSpeed();
    void letSpeedGo();
    void changeSpeed(float speed, const char* setting);
    void toggleClothBreaks(Node* item);
    void fireBigSkill(CustomMenuItem* item);
    void skillCallBack(int lane);
    void waitNextSkill();
    void skillCallBackOk(void*);
    void playFiredSkills();
    void skillDamageUp(int count);

    // FightPower.cpp: the three big skills
    void addPowerBars();
    void powerUp(int bar, int amount);
    void powerReady(bool arm);
    void noMove(int lane);
    void turnGlow(int lane, bool on);
    void bigSkillReady(bool playerSide, int lane, float delay);

    // FightShows.cpp: signs, bars and values
    void roundShow(bool left) { showRound = left; }
    void addRoundNumber();
    void addBanner(const std::string& picture);
    void changeBar(int, bool left, float delay);
    void showElvesAttr(int hp, int atk, int sp, Point at);
    void upShow(Point at, float delay);
    void createHp(int dir, FrontCard* card);
    void createHps();
    void elvesSkill();
    void playElvesEffect();
    void playJoinEffect();
    void callAfter(float delay, void (Fight::*method)());

    // FightHints.cpp: for new players
    static bool isGuideStepOpen(int step);
    void explainFrontSkill(const protocol::Round_Card& turn);
    void explainHelper(const protocol::Round_Card& turn, const FrontCard* helper);
    void createHelpMode(int mode, Point point);
    void createHelpMode1();
    void createHelpMode2();
    void createHelpMode3();
    void createHelpMode5();
    void createHelpMode6();

    // FightOutcome.cpp: the way out of the battle
    void endCallBack(int endNow);
    void endIfAsked();
    void askForEnd();
    void endCallBackOk(void*);
    void showEnd();
    void keepZones();
    void keepArena();
    int gradeOutcome();
    void clearBoard();
    void closeDetails();
    void loseCards(const Lineup& cards);
    void defenceWait();
    void giveMusicBack();
    void handBack();

    // How it began, and what it will be worth
    Weak<Listener<bool>> ownerLayer;
    _StartVal startVal;
    std::string fightId;
    FieldMapList taskList;  ///< like the cards only handed to the result pop-up, which shows neither so far
    FieldMapList ucardList;
    Outcome outcome;
    long long arenaColdTimeEnd = 0;
    bool resultKnown = false;  ///< nothing that the player does can change the record any more
    bool noSkipFlag = false;
    bool skipLocked = false;
    bool skipPressed = false;
    bool playerWon = false;
    bool battleOver = false;
    bool endBattleOnce = true;
    Ref<Dictionary> fightTexts;

    // The board. Lane 0 of both sides is the leaders' own; lane 1 holds the places 1 and 4, and so on.
    Lineup leftCards;
    Lineup rightCards;
    std::vector<Layer*> leftLayers;
    std::vector<Layer*> rightLayers;
    std::vector<ProgressBar*> leftBars;
    std::vector<ProgressBar*> rightBars;
    Label* leftBarLabel = nullptr;
    Label* rightBarLabel = nullptr;
    long long leftHp = 0;
    long long leftHpMax = 0;
    long long rightHp = 0;
    long long rightHpMax = 0;
    long long leftHpLoss = 0;  ///< comes off the bar with the next `changeBar`; below 0 it fills
    long long rightHpLoss = 0;
    ElvesSprite* leftElves = nullptr;
    ElvesSprite* rightElves = nullptr;
    Sprite* background = nullptr;
    Sprite* bossSprite = nullptr;
    Sprite* skillScene = nullptr;  ///< picture behind a skill
    Layer* roundLabel = nullptr;
    Effects* vsEffect = nullptr;
    Sprite* leftCurtain = nullptr;
    Sprite* rightCurtain = nullptr;
    CustomMenu* menu = nullptr;
    bool touchEnabled = false;
    enum MenuTag {
        SlowerItem = -10,
        FasterItem = -11,
        FastestItem = -12,
        EndNowItem = -21,
        SkipItem = -22,
        BigSkillItem = -30,
        ClothBreakItem = -31,
    };
    static constexpr Color Dimmed{96, 96, 96};
    static constexpr int ShieldTag = 400;

    static constexpr float leftCenterX = -180;
    static constexpr float leftCenterY = 50;
    static constexpr float rightCenterX = 180;
    static constexpr float rightCenterY = 50;
    /// The left side waits this far out until it marches in.
    static constexpr float MarchWay = 568;
    static constexpr int baseZOrder = 100;
    static constexpr int ringRadius = 130;
    static constexpr float leaderScale = 0.6f;
    static constexpr float cardScale = 0.5f;
    /// The battle's beat, in seconds.
    static constexpr float frameDelay = 0.1f;

    // Cards come to the stage one a frame, so that the curtains do not stall.
    struct StartObject {
        Ref<Node> node;
        Node* parent;
        int z;
    };
    std::vector<StartObject> startObjects;
    size_t startIndex = 0;

    // Playing
    enum RoundState { Begin, Turns, Attack, EndOfRound, Stopped };
    RoundState roundState = Begin;
    float stepDelay = 0;
    int roundNumber = 0;  ///< from 1
    int cardIndex = 0;    ///< the turn that is on
    /// Until the first turn the middle one.
    int attackPosition = 2;
    bool begun = false;
    bool paused = false;  ///< the server is asked for another record
    bool cardAnnounced = false;
    bool cardAdvanced = false;
    bool attackDone = false;
    bool showRound = true;       ///< the left side acts; nothing asks for it so far
    int extraAttacks = 0;        ///< turns that big skills have used up
    float bigSkillEndDelay = 0;  ///< until the longest of them is over
    float damageTimer = 0;       ///< until the last blow of the turn lands
    float damageDelay = 0;
    int damageStyle = 0;
    float clothBreakDelay = 0;
    bool clothBreakPause = false;
    /// Counts `damageTimer` and `bigSkillEndDelay` down.
    void fDamageTimer();

    // Skills
    std::map<std::string, EffectShow*> effectCache1;
    std::map<std::string, EffectShow*> effectCache2;
    float skillPower[4] = {};
    std::vector<ProgressBar*> powerBars;
    std::vector<CustomMenuItem*> skillItems;
    bool skillRequestBusy = false;
    bool powerFull = false;
    int helpCardIndex = 0;
    std::vector<int> firedSkills;
    int endNow = 0;
    std::optional<int> waitingEnd;  ///< asked for while the server was still busy with this battle
};
