#pragma once

#include <string>

#include "engine/draw/Sprite.h"

/// The sprite of one card, on every card screen and in battle: what the card is, and the picture of it.
///
/// A new one holds no picture and the values of no card. Who makes one without `autoreleased` owns it; the player's own
/// cards are kept that way in baseInfo.userCards.
class FrontCard : public Sprite {
public:
    struct _Skill {
        int skillId = -1;  ///< -1: none
        int level = 1;
    };

    FrontCard(bool userFlag, bool autoreleased);

    std::string ucardId;
    std::string cardId;
    std::string see;  ///< "1" in the handbook for a card that the player has had
    std::string name;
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
    int colorLevel = 1;
    int cost = 0;
    int star = 1;
    int maxGrade = 0;
    int level = 0;

    float cardScale = 1.5f;
    bool userFlag;
};
