/*
 * Shows a card before and after a change: one face fades into the other, beside a table of values
 * with arrows and colours. onEnter makes the background first, since the faces and the table are
 * attached to it. The table is filled from the top down, and each row moves the shared rowY for
 * the next, so the order of the calls in addTable is the order on the screen.
 */
#include "cards/CardUp.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/Effects.h"

namespace {

constexpr Color CaptionColor{248, 213, 109};
constexpr Color Risen{0, 255, 0};
constexpr Color Fallen{255, 0, 0};
constexpr Point CardPlace{350, 320};
constexpr float CardScale = 0.9f;
constexpr float TableX = 620;
constexpr float RowHeight = 38;
constexpr int TextSize = 24;
const char* const Jingle = "audio/train/win.mp3";

std::string getText(const std::string& key, int number) {
    return getDictText(baseInfo.textDict, key + intToString(number));
}

/// How many stars there are, and how many more there could be.
std::string getStars(const FrontCard* card) {
    // A card can have one star more than its colour level. At colour level 3 with 2 stars, 2 are
    // missing, and the text is made of Star2 and StarMax2.
    const int missing = card->colorLevel + 1 - card->star;
    return getText("Star", card->star) + (missing == 0 ? "" : getText("StarMax", missing));
}

// The experience needed for a level grows with stars and colour level: 2 stars at colour level 3
// with 15 gathered reads "15 / 50". At the highest level there is nothing left to gather.
std::string getExperience(const FrontCard* card) {
    if (card->level == card->maxGrade) return "Max";
    return intToString(card->exp) + " / " + intToString((card->star + card->colorLevel) * 10);
}

std::string getSkillText(const FrontCard::_Skill& skill) {
    // An id of 0 or less means that the card has no such skill; the empty text then takes no room
    // in the row.
    if (skill.skillId <= 0) return "";
    return findRow(baseInfo.skillInfo, skill.skillId).text("name") + " " + intToString(skill.level);
}

}  // namespace

CardUp::CardUp(const FrontCard* before, const FrontCard* after, int warnMode)
    : beforeCard(make<FrontCard>(before, false)), afterCard(make<FrontCard>(after, false)), warnMode(warnMode) {}

void CardUp::onEnter() {
    BasicPopLayer::onEnter();
    touchPriority = -205;
    registerTouch(touchPriority, true);
    background = Sprite::create("common/messagebg.jpg");
    addChild(background);
    changeFace();
    if (beforeCard->level > afterCard->level) scheduleOnce(&CardUp::levelUp, 0.5f);
    if (warnMode == 1)
        addStrokeLabelAt(background, getDictText(baseInfo.textDict, "UpWarn"), Fallen, TextSize, {TableX, 70}, 1);
    addTable();
    enterAction(this);
}

void CardUp::onExit() {
    BasicPopLayer::onExit();
    // Done on every exit, whether or not the sound was played.
    SoundManager::getInstance()->unLoadAudio(Jingle);
}

/// The old face darkens away, and the new one comes out of the dark.
void CardUp::changeFace() {
    // The black blank lies at 180, under the old face at 190 and the new one at 200, so there is a
    // dark card behind both while they change.
    if (Sprite* dark = addImageSprite(background, "cards/blankcard.png", CardPlace, 180, false)) {
        dark->setColor(Color::Black);
        dark->setScale(CardScale);
    }
    for (FrontCard* card : {beforeCard.get(), afterCard.get()}) {
        // Both faces get the same place and scale, so that one can take over from the other
        // without a jump. The mode and the values are set before initCard draws the card.
        card->faceMode = 0;
        card->showValues = true;
        card->setPosition(CardPlace);
        card->initCard(true, 0, false);
        card->setScale(CardScale);
        card->setVisible(card == beforeCard);
        background->addChild(card, card == beforeCard ? 190 : 200);
    }
    beforeCard->runAction(Action::sequence({Action::tintTo(0.5f, Color::Black), Action::hide()}));
    // The new face darkens unseen for the same half second as the old one. It is therefore already
    // black when it appears at the moment the old one hides, and then takes a second to brighten.
    afterCard->runAction(
        Action::sequence({Action::tintTo(0.5f, Color::Black), Action::show(), Action::tintTo(1, Color::White)}));
}

void CardUp::levelUp() {
    auto* effect = new Effects;
    effect->frameDelay = 0.06f;
    effect->initEffect("effects/injured/start", -214, -10);
    addChild(effect, 10);
    effect->RunActionByPoint(0);
    effect->setScale(5.6f);
    SoundManager::getInstance()->playAudio(Jingle);
}

// The table

Color CardUp::getColor(int before, int after) {
    return before < after ? Risen : before > after ? Fallen : Color::White;
}

void CardUp::addTable() {
    const FrontCard* before = beforeCard;
    const FrontCard* after = afterCard;
    const auto text = [](const std::string& key) { return getDictText(baseInfo.textDict, key); };
    // Quality and stars are coloured by the card's grade, not by rise or fall as the numbers are.
    const Color oldGrade = FrontCard::getQualityColor(before->colorLevel);
    const Color newGrade = FrontCard::getQualityColor(after->colorLevel);
    addRow(before->name, "");
    addRow(text("Race"), text("Race" + before->raceId));
    addNumber("Cost", &FrontCard::cost);
    addRow(text("Quality"), getText("Quality", before->colorLevel), oldGrade, getText("Quality", after->colorLevel),
           newGrade);
    addRow(text("Star"), getStars(before), oldGrade, getStars(after), newGrade);
    addNumber("CurLevel", &FrontCard::level);
    addNumber("MaxLevel", &FrontCard::maxGrade);
    // Either difference counts, because a new level can leave less experience than before: from
    // level 3 with 40 to level 4 with 5 is still progress. For the same reason the row shows the
    // new state alone, without an arrow.
    const bool trained = before->level != after->level || before->exp != after->exp;
    addRow(text("Exp"), getExperience(after), trained ? Risen : Color::White);
    addNumber("Health", &FrontCard::hp);
    addNumber("Attack", &FrontCard::atk);
    addNumber("Speed", &FrontCard::sp);
    addSkill("HeroSkill", &FrontCard::heroSkill);
    addSkill("FrontSkill", &FrontCard::activeSkill);
    addSkill("BackSkill", &FrontCard::assistSkill);
}

// The pointer to a member picks the same field from both cards, so a new row for a number needs
// just its key and field.
void CardUp::addNumber(const std::string& key, int FrontCard::*value) {
    const int before = beforeCard->*value;
    const int after = afterCard->*value;
    addRow(getDictText(baseInfo.textDict, key), intToString(before), Color::White, intToString(after),
           getColor(before, after));
}

void CardUp::addSkill(const std::string& key, FrontCard::_Skill FrontCard::*skill) {
    const FrontCard::_Skill& before = beforeCard->*skill;
    const FrontCard::_Skill& after = afterCard->*skill;
    // A skill that neither card has gets no row. One that only the new card has shows an arrow and
    // its name after an empty first value.
    if (before.skillId <= 0 && after.skillId <= 0) return;
    addRow(getDictText(baseInfo.textDict, key), getSkillText(before), Color::White, getSkillText(after),
           getColor(before.level, after.level));
}

void CardUp::addRow(const std::string& caption, const std::string& before, Color beforeColor, const std::string& after,
                    Color afterColor) {
    Point point(TableX, rowY);
    // Moved down before anything is drawn, so that the early return below still leaves the next
    // row in its place.
    rowY -= RowHeight;
    // The point is captured by reference: each text is drawn where the ones before it ended. With
    // a caption 80 wide the value starts at 620 + 80 + 20 = 720, and if that is 30 wide, the arrow
    // stands at 756.
    const auto add = [&](const std::string& text, Color color) {
        return addStrokeLabelAt(background, text, color, TextSize, point, 1)->getSize().width;
    };
    point.x += add(caption, CaptionColor) + 20;
    point.x += add(before, beforeColor) + 6;
    // An unchanged value is shown once, without an arrow.
    if (after.empty() || after == before) return;
    // If the arrow's picture is missing, the new value moves up into its place.
    if (Sprite* arrow = addImageSprite(background, "train/right.png", point, 1, false)) {
        arrow->setAnchor({0, 0.5f});
        point.x += arrow->getSize().width + 6;
    }
    add(after, afterColor);
}
