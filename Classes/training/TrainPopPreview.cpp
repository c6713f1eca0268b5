// What a training would change, beside the card's present values.

#include <algorithm>

#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "training/Materials.h"
#include "training/TrainPopLayer.h"

namespace {

// Skills at this level get no preview, since there is no step left for them.
constexpr int HighestSkillLevel = 10;

/// In percent, from one level to the next.
int getSuccessRate(int level, bool paired) {
    const int next = level + 1;
    // Each step costs ten percent, and the one to level 8 five more. From level 1 it is 110 - 20 =
    // 90, from 6 it is 40, from 7 only 25 and from 9 just 5. A pair adds 20, so 90 becomes 100,
    // not 110.
    const int rate = (next < 8 ? 110 : 105) - 10 * next;
    return paired ? std::min(100, rate + 20) : rate;
}

}  // namespace

void TrainPopLayer::clearUpValues() {
    m_upValuesLayer->removeAllChildren();
    // The labels are the children removed above, and the index counts through them, so all three
    // start anew together.
    m_changeLabels.clear();
    m_changeIndex = 0;
}

void TrainPopLayer::createUpValues(int levels) {
    clearUpValues();
    // Zero levels just clear the preview.
    if (!m_card || levels == 0) return;
    const FieldMap row = CardBase::getInstance()->getCardById(m_card->cardId);
    const int level = m_card->level + levels;
    // Counted from the base value, not from the present one; the growth is in tenths per level.
    // With hp 500, hp_up 35 and level 12 it is 35 * 12 / 10 + 500 = 542.
    const auto grown = [&](const std::string& key) { return row.number(key + "_up") * level / 10 + row.number(key); };
    changeValShow(m_levelValue, level, m_card->level);
    changeValShow(m_lifeValue, grown("hp"), m_card->hp);
    changeValShow(m_attackValue, grown("atk"), m_card->atk);
    changeValShow(m_speedValue, grown("sp"), m_card->sp);
}

void TrainPopLayer::changeValShow(const StrokeLabel* valueLabel, int newValue, int oldValue) {
    // An unchanged value gets neither an arrow nor a label to fly.
    if (newValue == oldValue) return;
    // A value at x 380 that is 60 wide ends at 440; the arrow then starts at 452 and the new value
    // at 480.
    const Point end = valueLabel->getPosition() + Point(valueLabel->getSize().width, 0);
    createArrow(end + Point(12, 0));
    addChange(createStrokeLabel(intToString(newValue), newValue < oldValue ? Red : Green, 40, 4), end + Point(40, 0));
}

/// Painted large, since it grows as it flies to the card.
void TrainPopLayer::addChange(Node* label, Point point) {
    // Half of size 40 looks like 20, the size of the value labels.
    label->setScale(0.5f);
    label->setAnchor({0, 0.5f});
    label->setPosition(point);
    m_upValuesLayer->addChild(label, 10);
    m_changeLabels.push_back(label);
}

void TrainPopLayer::createArrow(Point point) {
    Sprite* arrow = addImageSprite(m_upValuesLayer, "common/actarrow.png", point, 0, false);
    if (!arrow) return;
    arrow->setScale(0.25f, 0.15f);
    arrow->setOpacity(0);
    // Both loops take 0.9 seconds and so stay in step: the arrow has faded out by 0.8 and moves
    // back unseen in the last 0.1.
    arrow->runAction(Action::forever(
        Action::sequence({Action::wait(0.2f), Action::moveBy(0.6f, {20, 0}), Action::moveBy(0.1f, {-20, 0})})));
    arrow->runAction(Action::forever(
        Action::sequence({Action::fadeTo(0.2f, 255), Action::wait(0.3f), Action::fadeOut(0.3f), Action::wait(0.1f)})));
}

/// What the chosen material does: a star more, the next grade after the last star, or higher skills.
void TrainPopLayer::showNextUp() {
    clearUpValues();
    const std::vector<const Material*> chosen = getSelectedMCards();
    if (!m_card || chosen.empty()) return;
    // For a pair this is just the upper row; the pair is then judged by its number, not by this
    // card's skills.
    const FrontCard* material = chosen.front()->card;
    const bool skillTab = m_tabItem == TAB_SKILL_UPGRADE;
    const bool sameCard = material->cardId.substr(0, 4) == m_card->cardId.substr(0, 4);
    // The same card can do both.
    const bool canRise = UserCardInfo::getInstance()->canStarUpgrade(m_card->ucardId);
    // On the skill tab a star comes along only if the card can rise and the single material is the
    // same card, by the first four characters of its id.
    const bool star = !skillTab || (canRise && chosen.size() == 1 && sameCard);
    const FieldMap next = star ? showNextStar() : FieldMap();

    int row = 0;
    for (int slot = 0; slot < 3; ++slot) {
        const FrontCard::_Skill& skill = getSkill(m_card, slot);
        if (!isShown(skill)) continue;
        // Counts the row before the level is checked: a skill at the highest level still takes up
        // a line, while a hidden slot takes none. Skills in slots 0 and 2 thus use rows 0 and 1.
        const float y = getSkillY(row++);
        if (skill.level >= HighestSkillLevel) continue;
        const bool paired = skillTab && chosen.size() > 1;
        // Single material helps a skill only with the same one in the same slot, unless it carries
        // AnySkill. A pair helps every skill.
        const bool helps = material->heroSkill.skillId == AnySkill || getSkill(material, slot).skillId == skill.skillId;
        if (!paired && !helps) continue;
        const int nextSkill = next.number(SkillColumns[slot]);
        // If the risen card has another skill in this slot, that one replaces the old for certain
        // and starts at level 1. Otherwise the skill may gain one level, at its rate.
        if (star && nextSkill > 0 && nextSkill != skill.skillId)
            showNextSkill(slot, {nextSkill, 1}, 100, y);
        else
            showNextSkill(slot, {skill.skillId, skill.level + 1}, getSuccessRate(skill.level, paired), y);
    }
}

/// Hands back the card that this one becomes.
FieldMap TrainPopLayer::showNextStar() {
    // A grade has room for colorLevel + 1 stars. With colorLevel 2, a card of 2 stars gets its
    // third; one that has 3 moves on to grade 3.
    const bool newStar = m_card->star <= m_card->colorLevel;
    const int grade = m_card->colorLevel + (newStar ? 0 : 1);
    const StrokeLabel* label = newStar ? m_starLevelValue : m_qualityValue;
    const std::string text = getDictText(
        baseInfo.textDict, newStar ? "Star" + intToString(m_card->star + 1) : "QualityI" + intToString(grade));
    const Point end = label->getPosition() + Point(label->getSize().width, 0);
    createArrow(end + Point(12, 0));
    addChange(createStrokeLabel(text, FrontCard::getQualityColor(grade), 40, 4), end + Point(40, 0));

    const int nextCard = UserCardItem::getNextCard(stringToInt(m_card->cardId), m_card->star, m_card->colorLevel);
    const FieldMap next = CardBase::getInstance()->getCardById(intToString(nextCard));
    // The formula of createUpValues for level 1, where the risen card starts again: hp 500 with
    // hp_up 40 gives 504. Values may therefore fall, and show in red.
    const auto first = [&](const std::string& key) { return next.number(key) + next.number(key + "_up") / 10; };
    changeValShow(m_levelValue, 1, m_card->level);
    changeValShow(m_lifeValue, first("hp"), m_card->hp);
    changeValShow(m_attackValue, first("atk"), m_card->atk);
    changeValShow(m_speedValue, first("sp"), m_card->sp);
    return next;
}

/// A higher level is told by its number; only another skill needs its name.
void TrainPopLayer::showNextSkill(int slot, FrontCard::_Skill next, int rate, float y) {
    // m_skillEnds must fit the names now listed. The arrow comes 12 after the end and the new
    // value 40, as in changeValShow.
    float x = m_skillEnds[slot] + 40;
    createArrow({x - 28, y});
    const bool sameSkill = next.skillId == getSkill(m_card, slot).skillId;
    if (!sameSkill) {
        auto* icon = new SkillSprite(next.skillId, next.level, touchPriority - 1);
        addChange(icon, {x, y});
        // Half the width, because addChange shows the icon at half size: one of 80 takes up 40,
        // and the text follows 44 further on.
        x += icon->getSize().width / 2 + 4;
    }
    const std::string text = sameSkill ? intToString(next.level) : getSkillText(next.skillId, next.level);
    StrokeLabel* label = createStrokeLabel(text, getSkillColor(slot), 40, 4);
    addChange(label, {x, y});
    // Added without addChange: the rate vanishes with the preview but does not fly to the card.
    addText(m_upValuesLayer, getText("success") + intToString(rate) + "%", Green, 20,
            {x + label->getSize().width / 2 + 10, y}, false);
}
