#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

class CardSelect;
class Particles;
class StrokeLabel;

/// What a card gains in battle besides its own values. `type` tells from whom: 0 the leader, 1 the hero's equipment,
/// 2 the hero's elf.
struct _Attr {
    int type = 0;
    int hp = 0;
    int atk = 0;
    int sp = 0;
};

/// The sprite of one card, on every card screen and in battle: what the card is, its picture, and what a tap on it
/// does.
///
/// Fill in the card's data, say how it shall look and behave, then build one face; the card may be on its parent by
/// then or not. Most screens want a card that opens its details when it is tapped:
///
///     auto* card = new FrontCard(false, true);
///     card->cardId = row.text("card_id");
///     card->faceMode = 0;
///     card->touchEnabled = true;
///     card->setPosition(500, 24);
///     card->initCard(true, touchPriority - 3, true);
///     card->setScale(0.14f);
///     parent->addChild(card);
///
/// or just a head: `card->initShowCard(true, 0, false)`. Faces are not taken down again: another face is another card.
///
/// Who makes a card without `autoreleased` owns it; the player's own cards are kept that way in baseInfo.userCards.
/// A copy shows the same card, but looks and behaves like a new one.
class FrontCard : public Sprite {
public:
    /// A skill of the card, or one that works on it for a while.
    struct _Skill {
        int skillId = -1;  ///< -1: none
        int level = 1;
        bool onOwnSide = false;  ///< cast by a friend
        int lane = 0;            ///< the caster's
    };

    FrontCard(bool userFlag, bool autoreleased);
    FrontCard(const FrontCard* source, bool autoreleased);

    // What the card is.
    std::string ucardId;  ///< which of the player's cards
    std::string cardId;   ///< names its pictures; empty for no card
    std::string see;      ///< "1" in the handbook for a card that the player has had
    std::string name;     ///< the rank, a blank, and the name that is shown
    std::string description;
    std::string raceId;
    int baseHp = 0;
    int baseAtk = 0;
    int baseSp = 0;
    int hp = 0;
    int atk = 0;
    int sp = 0;
    int exp = 0;
    _Skill heroSkill;
    _Skill activeSkill;
    _Skill assistSkill;
    /// What it casts in its `position`, or would in another.
    const _Skill& getPlaceSkill() const { return getPlaceSkill(position); }
    const _Skill& getPlaceSkill(int place) const;
    int colorLevel = 1;  ///< 1 B, 2 A, 3 S, 4 SS; 0 for a card that only a newer game knows
    static Color getQualityColor(int colorLevel);
    int atkType = 0;  ///< 8 strikes from afar
    int cost = 0;
    int star = 1;
    int maxGrade = 0;
    int level = 0;
    int fp = 0;  ///< what `getFP` found last

    // What it is to the player.
    /// By its grade, stars and level; what it sells for and what a training costs are multiples.
    int getValue() const;
    /// He has put something into it, or it is better than this grade, or may be: he is asked before it goes.
    bool isValuable(int grade = 1) const;
    /// The same card, and trained as far.
    bool isEqual(const FrontCard* other) const;

    // How it looks; set before the face is built.
    int position = -1;           ///< in the card group: 0 leader, 1 to 3 front row, 4 to 6 back row
    int faceMode = -1;           ///< 0: the large face
    bool forceFullFace = false;  ///< the whole picture in any position; a battle sets it on its cards
    bool showValues = false;
    bool showStars = true;
    bool clothBroken = false;
    float cardScale = 1.5f;  ///< of the bare body
    int count = 1;           ///< how many equal cards it stands for
    bool userFlag;

    // What a tap does: it opens the card's details, unless the card lies in a picker or is up for sale.
    bool touchEnabled = false;
    Rect touchClip;             ///< on the stage; touches must begin inside, unless it is empty
    bool fullTouchRect = true;  ///< false: only the head, and only inside the list area of a screen
    int selectType = -1;        ///< the picker's type; 0 opens the details there too
    CardSelect* picker = nullptr;
    bool sellMode = false;
    int detailValue = -1;  ///< position that the details are shown for
    bool selected = false;

    // On the battle board and in card groups.
    Point homePoint;    ///< where it returns to
    Point boardPoint;   ///< on the board; left of 0 is the player's side
    bool held = false;  ///< may not act
    std::vector<_Skill> buffs;
    std::vector<_Skill> periodBuffs;  ///< last longer than a round
    std::vector<_Attr> attrs;

    /// Tags of the head or body, and of what lies behind a head, on faces that have them.
    static constexpr int PictureTag = 200;
    static constexpr int BackTag = 100;

    // Faces. `ownSide` is false for an opponent's card, whose pictures look the other way.
    /// The bare body; looks the other way when it stands right of its parent's origin.
    bool initBody();
    /// A head in a frame; the whole picture for a leader. False when there is no card to show.
    bool initShowCard(bool ownSide, int touchPriority, bool registerTouch);
    /// The large face; else the whole picture with its stars for a leader, and a head with its level for the others.
    bool initCard(bool ownSide, int touchPriority, bool registerTouch);
    /// The figure on its stand, for battles and card groups.
    bool initBorderCard(bool ownSide, int touchPriority, bool registerTouch);
    /// Picture or head, and nothing else. No screen builds it so far.
    bool initAllCard();
    /// Marks the card on its stand as the chosen one.
    void XuanZhongAnimation(bool on);
    bool faceBuilt = false;
    bool ownSide = false;
    Sprite* borderMark = nullptr;  ///< that mark

    // The plate beside a head in the lists of a picker. Modes are the picker's tabs: -22 all cards, -23 leaders,
    // -24 front row, -25 back row.
    void showCard(int mode);
    /// How good the card is in that place.
    int getFP(int mode);
    /// After a change of `count`.
    void changeName();

    // Touches.
    /// Again after the card has left the stage, which ends them.
    void addTouch();
    /// The touch area, in the parent's coordinates. No screen asks for it so far.
    Rect getRect() const;
    /// Opens the details, unless those of any card are open.
    bool showMsg();
    /// Only for a leader's upper left part, in the card's coordinates. No screen uses this or the next so far.
    bool showMsg(Point point);
    void levelUp(Node* sender);
    /// Selects or deselects the card; its picker follows. `showPreview` has the picker show the card, `refreshLabels`
    /// its totals, and `previewFlag` hands the choice on to the screen behind.
    void selectMe(bool showPreview, bool refreshLabels, bool previewFlag);
    void sellSelectMe(bool showPreview, bool refreshLabels, bool previewFlag);
    void cardSelectMe(bool showPreview, bool refreshLabels, bool previewFlag);
    Sprite* showMark = nullptr;  ///< round the card that the picker shows; made when it is first needed

    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

    // Motions in battle. They begin `delay` seconds from now and tell when the battle may go on, in seconds from now
    // too; `step` is the battle's beat. Motions add up, so a card bobs on while it strikes.
    float attackStart(float delay, float step);
    float attackEnd(float delay, float step);
    /// A card that has blocked the blow stands still.
    float defenceStart(float delay, float span, int blocked);
    /// The dodge begins before the hit would land.
    float missStart(float hitTime, float step);
    float showSkill(float delay, float step);
    void playSkill(float);
    void addShade(float delay);
    void activeCard(float delay);
    void noMove(float delay, float step);
    void reMove(float delay, float step);
    void waitRemove(float delay, float step);

    // No battle uses these so far.
    float disable(float delay, float step);
    /// The card's figure passes over the board.
    float skillEffect(float delay, float step, float extraX, float lowerY);
    void disActiveCard(float) {}
    void setActive(float) {}
    void setNoActive(float) {}
    void showStar(float delay, float step);
    void hideStar(float delay, float step);

    /// The card's clothes tear, over the whole screen and in slow motion, if there is a picture of that.
    float showBreak(float delay);
    void playClothBreakStart(float);
    void playClothBreakEnd(float);

    // Marks of the skills in `buffs` and `periodBuffs`, one for each side they came from.
    void buffUp(bool onOwnSide);
    void removeBuff();
    bool haveUpBuff(bool onOwnSide) const;

private:
    static constexpr float markScaleX = 0.71f;
    static constexpr float markScaleY = 0.93f;
    static constexpr float markX = 124 * markScaleX + 2;

    void beginFace(bool ownSide, int touchPriority, bool registerTouch);
    bool hasCard() const { return cardId.size() >= 4; }
    std::string getGradeStar() const;
    void addHead(bool mirrored);
    void addBody(const std::string& path);
    void addStars(Node* parent, int z, Point first, float distance, float scale);
    void buildLargeFace();
    void addLargeValues();
    void addSkillRow(const _Skill& skill, Color color, int row);
    void buildPictureFace();
    void buildHeadFace();
    void showWholePicture(Size blank);

    Size getTouchSize() const;
    void tellPicker(bool refreshLabels);
    Sprite* addSelectionMark(const std::string& path, int z);

    Node* getBoard() const;
    Sprite* getBody() const;
    Sprite* addPassingFigure(Point from, int z);
    void fadeStars(float delay, float seconds, bool in);
    void playBreakScene(const std::string& whole, const std::string& broken, float delay);
    void endSlowMotion();

    int touchPriority = 0;
    bool touchRegistered = false;
    Node* starLayer = nullptr;
    Particles* glitter = nullptr;
    Sprite* selectMark = nullptr;
    Sprite* valuePlate = nullptr;
    StrokeLabel* valueLabel = nullptr;
};
