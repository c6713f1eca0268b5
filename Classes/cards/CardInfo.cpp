/*
 * Shows one card large beside a table of its values and skills, either a copy of a given card or a
 * preview built from the card catalogue. The constructors only prepare shownCard; the table is
 * built in onEnter, so a touchPriority changed in between still takes effect. Rows are laid from
 * top to bottom through the shared rowY, which is lowered before a row is drawn. A touch closes
 * the view only once open has run after the slide in. The star arrows do not alter the view but
 * replace it with a new preview.
 */
#include "cards/CardInfo.h"

#include <algorithm>

#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/stage/TimeScale.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "training/Materials.h"

// One line of the table. Rows are built with designated initialisers, which must follow the order
// of these members. An empty value or extra is not drawn.
struct CardInfo::Row {
    std::string caption;
    std::string value = {};
    Color color = Color::White;
    const char* icon = nullptr;
    bool active = true;      ///< counts in the card's place
    std::string extra = {};  ///< what the running event has to do with it
};

namespace {

constexpr Color CaptionColor{248, 213, 109};
constexpr Color Inactive{96, 96, 96};
constexpr Color EventColor{0, 255, 0};
constexpr Color DeadArrow{90, 90, 90};

constexpr Point CardPlace{-250, -1};
constexpr float CardScale = 0.895f;
constexpr float TableX = -10;
constexpr float TableTop = 295;
constexpr float RowHeight = 37;
/// In battle there is more to tell.
constexpr float BattleRowHeight = 33;
constexpr float SkillHeight = 50;
constexpr int TextSize = 22;
constexpr float IconScale = 0.6f;
constexpr float StampScale = 1.2f;
constexpr float BattlePace = 0.005f;
constexpr int HighestSkillLevel = 10;
/// Players up to this level are not shown what does not concern them yet.
constexpr int BeginnerLevel = 10;

std::string getText(const std::string& key) {
    return getDictText(baseInfo.textDict, key);
}

// Used for the shown card and for the copy in breakCard, so that the two cover each other exactly.
void layOut(FrontCard* card) {
    card->faceMode = 0;
    card->position = 0;
    card->showValues = false;
    card->setPosition(CardPlace);
    card->initCard(true, 0, false);
    card->setScale(CardScale);
}

}  // namespace

CardInfo::CardInfo(FrontCard* card, bool, int groupPosition) : groupPosition(groupPosition) {
    touchPriority = -210;
    // A card without a cost is shown as a catalogue preview. testCard then also replaces the touch
    // priority set above.
    if (card->cost == 0) {
        testCard(card->cardId);
        return;
    }
    // The view works on its own card, so laying it out or tearing its cloth leaves the caller's
    // card as it was. The three lists are handed over explicitly because the table reads them.
    shownCard = make<FrontCard>(card, false);
    shownCard->buffs = card->buffs;
    shownCard->periodBuffs = card->periodBuffs;
    shownCard->attrs = card->attrs;
}

CardInfo::CardInfo(const std::string& cardId, int groupPosition) : groupPosition(groupPosition) {
    testCard(cardId);
}

/// The card at its highest level, with all that its skills can become.
void CardInfo::testCard(const std::string& cardId) {
    isPreview = true;
    touchPriority = -201;
    const FieldMap row = CardBase::getInstance()->getCardById(cardId);
    const int level = row.number("max_grade");
    // The _up columns hold the growth per ten levels. With a base of 200, a growth of 35 and level
    // 50 the result is 200 + 35 * 50 / 10 = 375. Multiplying first keeps the part that belongs to
    // levels between the tens.
    const auto grown = [&](const std::string& key) { return row.number(key) + row.number(key + "_up") * level / 10; };
    shownCard = make<FrontCard>(false, false);
    shownCard->cardId = row.text("card_id");
    shownCard->name = row.text("name");
    shownCard->raceId = row.text("race_id");
    shownCard->description = row.text("description");
    shownCard->atk = grown("atk");
    shownCard->hp = grown("hp");
    shownCard->sp = grown("sp");
    shownCard->baseAtk = row.number("atk");
    shownCard->baseHp = row.number("hp");
    shownCard->baseSp = row.number("sp");
    shownCard->star = row.number("star");
    // Level and limit are equal, so the experience row reads MAX.
    shownCard->level = shownCard->maxGrade = level;
    shownCard->heroSkill = {row.number("hero_skill"), HighestSkillLevel};
    shownCard->activeSkill = {row.number("active_skill"), HighestSkillLevel};
    shownCard->assistSkill = {row.number("assist_skill"), HighestSkillLevel};
    shownCard->cost = row.number("cost");
    shownCard->colorLevel = row.number("color_level");
}

// Opening and closing

void CardInfo::onEnter() {
    BasicPopLayer::onEnter();
    // Keeps a lower priority and raises none above -200: -210 stays, -100 becomes -200. This has
    // to come before registerTouch and before the table, whose skill icons take their priority
    // from it.
    touchPriority = std::min(touchPriority, -200);
    registerTouch(touchPriority, true);
    if (Sprite* background = addImageSprite(this, "common/bg.png", {0, 0}, -1, false)) {
        background->setScale(1.08f, 1.12f);
        background->setOpacity(245);
    }
    layOut(shownCard);
    addChild(shownCard, 200);
    addTable();
    if (!inBattle) addButtons();
}

void CardInfo::onEntered() {
    BasicPopLayer::onEntered();
    // Slides to the centre in 0.2 seconds and waits 0.4 more. Until open runs, touches are
    // ignored, so the tap that brought up the view cannot close it by accident.
    runAction(
        Action::sequence({Action::moveTo(0.2f, {568, 320}), Action::wait(0.4f), Action::call(this, &CardInfo::open)}));
    CreateShader();
}

void CardInfo::open() {
    if (inBattle) TimeScale::hold(this, BattlePace);
    opened = true;
}

void CardInfo::onExit() {
    BasicPopLayer::onExit();
    // Repeats the release in onTouchEnded for a view that is removed without a touch, so that the
    // slow pace does not outlast it.
    TimeScale::release(this);
}

void CardInfo::onTouchEnded(Touch*) {
    if (!opened) return;
    // Reset first, so a second touch during the slide out cannot start another close.
    opened = false;
    setClosedToTouches(true);
    TimeScale::release(this);
    runAction(Action::sequence({Action::moveBy(0.14f, {0, -640}), Action::call(this, &CardInfo::close)}));
}

// The table

void CardInfo::addTable() {
    const FrontCard& card = *shownCard;
    const int place = groupPosition;
    rowY = TableTop;
    // A card without a name has no values to show, and its skills then start at the top of the
    // table.
    if (!card.name.empty()) addValues();
    // A negative place means that the card was not looked at in a group, so all its skills count.
    // Otherwise only the skill that fits the place keeps its colour and the others turn grey.
    addSkill(card.heroSkill, "HeroSkill", BaseInfo::colorYellow, place < 0 || isLeaderPlace(place));
    addSkill(card.activeSkill, "FrontSkill", BaseInfo::colorBlue, place < 0 || isFrontPlace(place));
    addSkill(card.assistSkill, "BackSkill", BaseInfo::colorGreen, place < 0 || isBackPlace(place));
    if (inBattle)
        addSkillsInForce();
    else
        addDescription();
}

void CardInfo::addValues() {
    const FrontCard& card = *shownCard;
    addRow({.caption = card.name, .extra = isEventCard() ? "<" + getText("EventCard") + ">" : ""});
    addRow({.caption = getText("Race"), .value = getText("Race" + card.raceId)});
    addRow({.caption = getText("Quality"),
            .value = getText("Quality" + intToString(card.colorLevel)),
            .color = FrontCard::getQualityColor(card.colorLevel)});
    // The row has no value text; addRow returns where one would begin, and the stars start from
    // there.
    addStars(addRow({.caption = getText("Star")}));
    addRow({.caption = getText("Level"), .value = intToString(card.level) + " / " + intToString(card.maxGrade)});
    // A card with 4 stars and colour level 2 needs (4 + 2) * 10 = 60.
    const std::string needed = intToString((card.star + card.colorLevel) * 10);
    addRow({.caption = getText("Exp"),
            .value = card.level == card.maxGrade ? "MAX" : intToString(card.exp) + " / " + needed});
    addRow({.caption = getText("Health"),
            .value = intToString(card.hp),
            .color = BaseInfo::colorPink,
            .icon = "common/hp.png",
            .extra = getEventBonus(card.hp, "hp_up")});
    addStrength("Attack", "attacks", card.atk, &_Attr::atk, "common/at.png", BaseInfo::colorSkyBlue, "atk_up");
    addStrength("Speed", "speeds", card.sp, &_Attr::sp, "common/sp.png", BaseInfo::colorGold, "sp_up");
}

float CardInfo::getRowHeight() const {
    return inBattle ? BattleRowHeight : RowHeight;
}

// Draws a row one step below the last and returns the x where its value begins. Afterwards rowY
// still points at this row, so a caller can add to it.
float CardInfo::addRow(const Row& row) {
    rowY -= getRowHeight();
    const Color captionColor = row.active ? CaptionColor : Inactive;
    float x = TableX + addText(row.caption, captionColor, {TableX, rowY})->getSize().width;
    if (row.icon) {
        if (Sprite* icon = addImageSprite(this, row.icon, {TableX + 96, rowY}, 0, false)) {
            icon->setScale(IconScale);
            icon->setColor(row.active ? Color::White : Inactive);
        }
        // The icon stands at a fixed x, but the value follows the caption: with a caption 60 wide
        // it begins at -10 + 60 + 30 + 20 = 100. Long captions therefore push the value to the
        // right.
        x += 30;
    }
    const float end = x + 20;
    // Only rows with an icon, which are health, attack and speed, turn green, and only for an
    // event card in a battle on the World scene. The scene pointer is tested before its tag is
    // read.
    const bool boosted = inBattle && row.icon && isEventCard() && FactorManage::getScene() &&
                         FactorManage::getScene()->getTag() == int(NextScene::World);
    const Color color = !row.active ? Inactive : boosted ? EventColor : row.color;
    if (!row.value.empty()) x = end + addText(row.value, color, {end, rowY})->getSize().width;
    // Without a value, the extra follows the caption at a small distance.
    if (!row.extra.empty()) addText(row.extra, EventColor, {row.value.empty() ? x + 12 : x, rowY});
    return end;
}

StrokeLabel* CardInfo::addText(const std::string& text, Color color, Point point) {
    return addStrokeLabelAt(this, text, color, TextSize, point, 0);
}

bool CardInfo::isEventCard() const {
    // A card missing from the event table and one with an empty event_id are treated alike.
    return !findRow(baseInfo.eventCards, shownCard->cardId).text("event_id").empty();
}

/// What the running event adds to the card, in percent of its own value.
std::string CardInfo::getEventBonus(int value, const std::string& key) const {
    if (inBattle || !isEventCard()) return "";
    // The percentage stands for the whole value, not for the addition: 500 at 120 percent gives
    // 600, shown as + 100. The wide type keeps the product from overflowing an int.
    const long long percent = findRow(baseInfo.eventCards, shownCard->cardId).number(key);
    return " + " + std::to_string(value * percent / 100 - value);
}

/// Attack or speed, with what others lend the card. In battle each of them is named.
void CardInfo::addStrength(const std::string& caption, const std::string& detail, int own, int _Attr::*lent,
                           const char* icon, Color color, const std::string& eventKey) {
    long long total = own;
    std::string parts = getText("mine") + " " + intToString(own);
    // The member pointer lets one loop serve both attack and speed. With 300 of its own and 50 and
    // 0 lent, the total is 350, and the parts name 300 and 50 but skip the zero.
    for (const _Attr& attr : shownCard->attrs) {
        total += attr.*lent;
        if (attr.*lent != 0) parts += " / " + getText("attr" + intToString(attr.type)) + " " + intToString(attr.*lent);
    }
    // A leader's strength counts for the whole group; in battle only the front row strikes.
    const bool counts = inBattle ? isFrontPlace(groupPosition) : !isBackPlace(groupPosition);
    // The event bonus is worked out from the card's own strength, without what others lend it.
    addRow({.caption = getText(caption),
            .value = std::to_string(total),
            .color = inBattle ? Color::White : color,
            .icon = icon,
            .active = counts,
            .extra = getEventBonus(own, eventKey)});
    // The breakdown takes a row of its own, which only a card that strikes in battle receives.
    if (!inBattle || !counts) return;
    rowY -= getRowHeight();
    addStrokePair(this, getText(detail), parts, {TableX, rowY}, Color::White, Color::White, 20);
}

void CardInfo::addStars(float x) {
    const FrontCard& card = *shownCard;
    // The fourth character of the card id chooses the folder of the star picture; ids too short to
    // have one use folder 1.
    const std::string filled =
        std::string("cards/area/") + (card.cardId.size() > 3 ? card.cardId[3] : '1') + "/star.png";
    // Draws as many stars as the colour level allows, and more if the card already has them. With
    // 2 stars and colour level 3 there are four, of which the first two are filled.
    for (int i = 0; i < std::max(card.star, card.colorLevel + 1); ++i)
        addImageSprite(this, i < card.star ? filled : "cards/area/star.png", {x + 18 + 34 * float(i), rowY}, 0, false);
}

void CardInfo::addSkill(const FrontCard::_Skill& skill, const std::string& key, Color color, bool active) {
    // A missing skill takes no height, so the next one moves up.
    if (skill.skillId <= 0) return;
    rowY -= SkillHeight;
    const float width = addText(getText(key), active ? CaptionColor : Inactive, {TableX, rowY})->getSize().width;
    SkillSprite* icon = addSkillIcon(skill, TableX + 126);
    icon->hitWidthFactor = 2;
    if (!active) icon->setColor(Inactive);
    const std::string name = findRow(baseInfo.skillInfo, skill.skillId).text("name") + " " + intToString(skill.level);
    // The name shifts with the width of the caption, while the icon keeps its fixed place: a
    // caption 80 wide puts the name at 134.
    addText(name + (skill.level == HighestSkillLevel ? " (Max)" : ""), active ? color : Inactive, {54 + width, rowY});
}

SkillSprite* CardInfo::addSkillIcon(const FrontCard::_Skill& skill, float x) {
    // The icon has to be served before the view, for which any finished touch means closing. It is
    // drawn at the current rowY, so the caller has to lower that first.
    auto* icon = new SkillSprite(skill.skillId, skill.level, touchPriority - 1);
    icon->setPosition(x, rowY);
    addChild(icon, 300);
    return icon;
}

void CardInfo::addSkillsInForce() {
    // Period buffs come first, then the others, in one line with 56 between icons; the third
    // stands at 116 + 112 = 228. Without any, even the caption is left out.
    std::vector<FrontCard::_Skill> skills = shownCard->periodBuffs;
    skills.insert(skills.end(), shownCard->buffs.begin(), shownCard->buffs.end());
    if (skills.empty()) return;
    rowY -= SkillHeight;
    addText(getText("StateSkill"), CaptionColor, {TableX, rowY});
    for (size_t i = 0; i < skills.size(); ++i) {
        SkillSprite* icon = addSkillIcon(skills[i], TableX + 126 + 56 * float(i));
        icon->attackMark = skills[i].onOwnSide;
        icon->explainAsSkill = false;
    }
}

void CardInfo::addDescription() {
    const std::string text = CardBase::getInstance()->getCardInfoById(shownCard->cardId);
    StrokeLabel* label =
        createAlignedStrokeLabel(text, BaseInfo::colorYellow, TextSize, {400, 84}, Align::Left, VerticalAlign::Top);
    label->setAnchor({0, 0.5f});
    // The anchor is the middle of the left edge, so the box of 84 reaches from 34 to 118 below the
    // last row.
    label->setPosition(TableX, rowY - 76);
    addChild(label, 200);
}

// Other views of the card

void CardInfo::addButtons() {
    const std::string& cardId = shownCard->cardId;
    CustomMenu* menu = addPopupMenu(190);
    // Both buttons use the same spot, and at most one is added: a real card leads to its preview,
    // and a preview can tear its cloth if the card has a different picture for that.
    if (!isPreview)
        menu->addChild(createPngPressItem(this, "common/max", &CardInfo::getUpCard, {330, 0}));
    else if (!shownCard->clothBroken && getCardBodyPath(cardId, true) != getCardBodyPath(cardId, false))
        menu->addChild(createPngPressItem(this, "common/breakcloth", &CardInfo::breakCard, {330, 0}));
    if (baseInfo.gameUserInfo.number("level") <= BeginnerLevel) return;
    if (isPreview && !isMaterial(cardId)) {
        addCenteredStrokeLabel(this, getText("TestCardMsg"), {255, 0, 0}, TextSize, {-250, -240}, 200);
        addArrows(menu);
    }
    if (stringToInt(cardId) > 10100) addSlotStamp();
}

void CardInfo::addArrows(CustomMenu* menu) {
    CustomMenuItem* left = createPngPressItem(this, "draw/arrowleft", &CardInfo::prevCard, {-530, 0});
    CustomMenuItem* right = createPngPressItem(this, "draw/arrowright", &CardInfo::nextCard, {530, 0});
    // A dead arrow is only greyed and stays in the menu; showStar tests the step again and ignores
    // one that leads nowhere.
    if (!hasStar(-1)) left->setColor(DeadArrow);
    if (!hasStar(1)) right->setColor(DeadArrow);
    menu->addChild(left);
    menu->addChild(right);
}

/// Where in a card group the card was looked at.
void CardInfo::addSlotStamp() {
    Sprite* stamp = addImageSprite(this, getPlacePicture(groupPosition), {330, 170}, 5, false);
    if (!stamp) return;
    stamp->setScale(StampScale);
    // In a preview the stamp is simply there. Otherwise it waits for the slide in, then drops from
    // five times its size, with a small bounce, while the second action fades it in alongside.
    if (isPreview) return;
    stamp->setScale(5);
    stamp->setOpacity(0);
    stamp->runAction(Action::sequence({Action::wait(0.4f), Action::scaleTo(0.2f, StampScale),
                                       Action::scaleTo(0.05f, 1.5f), Action::scaleTo(0.05f, StampScale)}));
    stamp->runAction(Action::sequence({Action::wait(0.4f), Action::fadeTo(0.2f, 255)}));
}

bool CardInfo::hasStar(int step) const {
    const int star = shownCard->star + step;
    // With colour level 3 the stars run from 0 to 4.
    return star >= 0 && star <= shownCard->colorLevel + 1;
}

void CardInfo::showStar(int step) {
    // The first four characters name the card and the rest its stars: from 10203, one step up
    // gives 10204.
    if (hasStar(step)) showPreview(shownCard->cardId.substr(0, 4) + intToString(shownCard->star + step));
}

void CardInfo::showPreview(const std::string& cardId) {
    auto* preview = new CardInfo(cardId, -1);
    // The preview must not lie behind the view it replaces: opened from a view at -210, its own
    // -201 becomes -210. This has to be set before it joins the scene, where onEnter registers it.
    preview->touchPriority = std::min(preview->touchPriority, touchPriority);
    // Already at the goal of the slide in onEntered, so the preview appears in place.
    preview->setPosition(568, 320);
    Director::get().getRunningScene()->addChild(preview, 1001, Tag);
    // Last, because the view may be destroyed by it; no member may be used afterwards.
    removeFromParent();
}

void CardInfo::breakCard(Node* button) {
    // Hidden at once, so the cloth can be torn only once in this view.
    button->setVisible(false);
    Layer* stage = Layer::create();
    // Above the shown card at 200, so the copy fades in over it within two seconds.
    addChild(stage, 205);
    shownCard->clothBroken = true;
    auto* torn = make<FrontCard>(shownCard, false);
    layOut(torn);
    torn->setOpacity(0);
    torn->runAction(Action::fadeTo(2, 255));
    stage->addChild(torn);
    // Cleared only after layOut has prepared the copy and before showBreak starts. The shown card
    // keeps its mark.
    torn->clothBroken = false;
    torn->showBreak(0);
}
