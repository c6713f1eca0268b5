#include "battle/FrontCard.h"

#include <algorithm>

#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"

FrontCard::FrontCard(bool userFlag, bool autoreleased) : userFlag(userFlag) {
    if (autoreleased) autorelease();
}

static FrontCard::_Skill copySkill(const FrontCard::_Skill& skill) {
    return {.skillId = skill.skillId, .level = std::max(skill.level, 1)};
}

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

Color FrontCard::getGradeColor() const {
    if (colorLevel == 2) return BaseInfo::colorSilver;
    return colorLevel == 3 || colorLevel == 4 ? BaseInfo::colorYellow2 : BaseInfo::colorLime;
}
