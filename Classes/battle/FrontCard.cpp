/*
 * Makes and copies cards and works out what they are worth. A copy takes identity, values and
 * skills from its source, while place, buffs and board points start from their defaults.
 * isValuable and isEqual both compare skills by level through getSkillLevels, so a missing skill
 * and one at level 1 count alike.
 */
#include "battle/FrontCard.h"

#include <algorithm>
#include <array>

#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"

FrontCard::FrontCard(bool userFlag, bool autoreleased) : userFlag(userFlag) {
    if (autoreleased) autorelease();
}

// Side and lane fall back to their defaults, and a level below 1 becomes 1.
static FrontCard::_Skill copySkill(const FrontCard::_Skill& skill) {
    return {.skillId = skill.skillId, .level = std::max(skill.level, 1)};
}

// The source must not be null, as its userFlag is read before anything else.
FrontCard::FrontCard(const FrontCard* source, bool autoreleased) : FrontCard(source->userFlag, autoreleased) {
    ucardId = source->ucardId;
    cardId = source->cardId;
    name = source->name;
    description = source->description;
    raceId = source->raceId;
    baseHp = source->baseHp;
    baseAtk = source->baseAtk;
    baseSp = source->baseSp;
    hp = source->hp;
    atk = source->atk;
    sp = source->sp;
    exp = source->exp;
    heroSkill = copySkill(source->heroSkill);
    activeSkill = copySkill(source->activeSkill);
    assistSkill = copySkill(source->assistSkill);
    colorLevel = source->colorLevel;
    atkType = source->atkType;
    cost = source->cost;
    star = source->star;
    maxGrade = source->maxGrade;
    level = source->level;
    clothBroken = source->clothBroken;
    cardScale = 1;
    touchEnabled = source->touchEnabled;
    sellMode = source->sellMode;
    faceBuilt = source->faceBuilt;
}

const FrontCard::_Skill& FrontCard::getPlaceSkill(int place) const {
    return isLeaderPlace(place) ? heroSkill : isBackPlace(place) ? assistSkill : activeSkill;
}

// A card with colorLevel 1, one star and level 0 gives (1 + 2) * 5 + 10 + 0 + 10 = 35, and 35 * 10
// - 240 = 110.
int FrontCard::getValue() const {
    return ((colorLevel + star * (star + 1)) * 5 + 10 * colorLevel * colorLevel + level + 10) * 10 - 240;
}

/// Those that it does not have count as new.
static std::array<int, 3> getSkillLevels(const FrontCard* card) {
    const auto getLevel = [](const FrontCard::_Skill& skill) {
        return skill.skillId > 0 ? std::max(skill.level, 1) : 1;
    };
    return {getLevel(card->heroSkill), getLevel(card->activeSkill), getLevel(card->assistSkill)};
}

bool FrontCard::isValuable(int grade) const {
    return colorLevel == 0 || colorLevel > grade || star > 0 || level > 0 ||
           getSkillLevels(this) != std::array{1, 1, 1};
}

bool FrontCard::isEqual(const FrontCard* other) const {
    return cardId == other->cardId && colorLevel == other->colorLevel && star == other->star && level == other->level &&
           getSkillLevels(this) == getSkillLevels(other);
}

// Levels 0 and 1 get lime, and so does any value above 4.
Color FrontCard::getQualityColor(int colorLevel) {
    if (colorLevel == 2) return BaseInfo::colorSilver;
    return colorLevel == 3 || colorLevel == 4 ? BaseInfo::colorYellow2 : BaseInfo::colorLime;
}
