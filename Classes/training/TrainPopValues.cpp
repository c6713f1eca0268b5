// What the card to train is like, and the levels to buy for it.

#include <algorithm>

#include "cards/SkillSprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "training/TrainPopLayer.h"

namespace {

constexpr float SkillDistance = 40;

// The member pointer lets code reach a card's three skills by slot number. The loops over slots
// run from 0 to 2 and rely on the table having three entries.
struct SkillSlot {
    const char* caption;
    FrontCard::_Skill FrontCard::*skill;
    Color color;
};
constexpr SkillSlot Slots[] = {
    {"HeroSkill", &FrontCard::heroSkill, {24, 175, 254}},
    {"FrontSkill", &FrontCard::activeSkill, {255, 215, 0}},
    {"BackSkill", &FrontCard::assistSkill, {13, 230, 143}},
};

// Without a colour given, the label goes back to white, whatever it had before.
void setText(StrokeLabel*& label, const std::string& text, Color color = Color::White) {
    label->textColor = color;
    resetStrokeLabelText(label, text);
}

int getExperience() {
    return baseInfo.gameUserInfo.number("exp");
}

}  // namespace

// Needs a chosen card, since m_card is used without a check.
void TrainPopLayer::flushCardInfoValues() {
    const FrontCard& card = *m_card;
    const Color color = FrontCard::getQualityColor(card.colorLevel);
    resetStrokeLabelText(m_nameValue, card.name);
    setText(m_qualityValue, getDictText(baseInfo.textDict, "QualityI" + intToString(card.colorLevel)), color);
    setText(m_starLevelValue, getDictText(baseInfo.textDict, "Star" + intToString(card.star)), color);
    setText(m_levelValue, intToString(card.level));
    setText(m_lifeValue, intToString(card.hp));
    setText(m_attackValue, intToString(card.atk));
    setText(m_speedValue, intToString(card.sp));
    flushSkills();

    const int levels = getMaxLevelOfUpgrade();
    setText(m_levelGoldLabel, levels > 0 ? intToString(getLevelUpgradeGold()) : " ");
    setText(m_maxLevelLabel, intToString(levels));
    // Starts with one level chosen, or with 0 for a card at its limit, which goldUpgrade then
    // answers with "MaxLevel".
    flushGoldUpgradeNumber(levels > 0 ? 1 : 0);
}

void TrainPopLayer::flushAllValue() {
    resetStrokeLabelText(m_goldLabel, baseInfo.gameUserInfo.text("game_gold"));
    resetStrokeLabelText(m_expLabel, baseInfo.gameUserInfo.text("exp"));
}

// Skills

const FrontCard::_Skill& TrainPopLayer::getSkill(const FrontCard* card, int slot) {
    return card->*Slots[slot].skill;
}

Color TrainPopLayer::getSkillColor(int slot) {
    return Slots[slot].color;
}

// A skill is left out if its level lies outside 1 to 10 or the skill table has no name for it.
bool TrainPopLayer::isShown(const FrontCard::_Skill& skill) {
    return skill.skillId > 0 && skill.level >= 1 && skill.level <= 10 &&
           !findRow(baseInfo.skillInfo, skill.skillId).text("name").empty();
}

std::string TrainPopLayer::getSkillText(int skillId, int level) {
    return findRow(baseInfo.skillInfo, skillId).text("name") + " " + intToString(level);
}

float TrainPopLayer::getSkillY(int row) const {
    int count = 0;
    for (int slot = 0; slot < 3; ++slot) count += isShown(getSkill(m_card, slot));
    // The rows are centred on 140: three lie at 180, 140 and 100, two at 160 and 120, a single one
    // at 140. The row counts shown skills only, so it can be smaller than the slot.
    return 140 + SkillDistance * (float(count - 1) / 2 - float(row));
}

void TrainPopLayer::flushSkills() {
    // The rows are built anew each time; without this the old ones would lie beneath them.
    m_skillLayer->removeAllChildren();
    int row = 0;
    for (int slot = 0; slot < 3; ++slot) {
        const FrontCard::_Skill& skill = getSkill(m_card, slot);
        if (!isShown(skill)) continue;
        const float y = getSkillY(row++);
        addText(m_skillLayer, getDictText(baseInfo.textDict, Slots[slot].caption), CaptionColor, 20, {42, y}, false);
        auto* icon = new SkillSprite(skill.skillId, skill.level, touchPriority - 1);
        icon->setPosition(152, y);
        icon->setScale(0.8f);
        m_skillLayer->addChild(icon);
        const StrokeLabel* name =
            addText(m_skillLayer, getSkillText(skill.skillId, skill.level), Slots[slot].color, 20, {174, y}, false);
        // The x where the text ends, kept by slot and not by row. Slots that aren't shown keep
        // their former value.
        m_skillEnds[slot] = 174 + name->getSize().width;
    }
}

// Levels to buy

int TrainPopLayer::getLevelUpgradeGold() const {
    // The price of one level: star 3 and colour level 2 give (3 + 2) * 200 = 1000. Without a card
    // it is 0.
    return m_card ? (m_card->star + m_card->colorLevel) * 200 : 0;
}

int TrainPopLayer::getMaxLevelOfUpgrade() const {
    // A card already above its maxGrade gives 0, not a negative number.
    return m_card ? std::max(0, m_card->maxGrade - m_card->level) : 0;
}

// Keeps the count that goldUpgrade will buy in step with the labels, so changes to it should go
// through here.
void TrainPopLayer::flushGoldUpgradeNumber(int levels) {
    m_levelCount = levels;
    const int cost = levels * getLevelUpgradeGold();
    resetStrokeLabelText(m_levelCountLabel, intToString(levels));
    resetStrokeLabelText(m_goldConsumeLabel, cost > 0 ? intToString(cost) : " ");
    if (m_tabItem == TAB_GOLD_UPGRADE) createUpValues(levels);
}

void TrainPopLayer::increaseGoldUpgradeLevel() {
    const int next = m_levelCount + 1;
    // The limit and the purse must both allow the next level. With 3500 experience at 1000 a
    // level, the third passes and the fourth doesn't.
    if (next <= getMaxLevelOfUpgrade() && getExperience() >= next * getLevelUpgradeGold()) flushGoldUpgradeNumber(next);
}

void TrainPopLayer::decreaseGoldUpgradeLevel() {
    // One is the least to choose, and a count of 0 stays 0.
    if (m_levelCount > 1) flushGoldUpgradeNumber(m_levelCount - 1);
}

/// As many as the player can pay for, but never fewer than are chosen.
void TrainPopLayer::maxGoldUpgradeLevel() {
    const int cost = getLevelUpgradeGold();
    // Without a card the price is 0, and the division below would fail.
    if (cost <= 0) return;
    // Whole division drops what isn't enough for a level: 3500 / 1000 gives 3, even if 5 are left
    // to the limit.
    const int most = std::min(getMaxLevelOfUpgrade(), getExperience() / cost);
    if (m_levelCount < most) flushGoldUpgradeNumber(most);
}
