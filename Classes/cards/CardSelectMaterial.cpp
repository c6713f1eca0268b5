// Choosing cards that another one, the card beside the list, is trained with.

#include <algorithm>

#include "cards/CardSelect.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int SkillMaterial = 10010;
constexpr int PairedSkillMaterial = 10020;
constexpr int StarMaterial = 10030;
constexpr int PairedStarMaterial = 10040;

}  // namespace

void CardSelect::calculateCharge(FrontCard* card, bool selected) {
    const int sign = selected ? 1 : -1;
    switch (stringToInt(card->cardId)) {
        case SkillMaterial:
        case PairedSkillMaterial:
            goldTotal += sign * 1000;
            return;
        case StarMaterial:
        case PairedStarMaterial:
            goldTotal += sign * 10000;
            return;
    }
    goldTotal += sign * 10 * getValue(card);
    expTotal += sign * getValue(card);
}

void CardSelect::changeTip(FrontCard* card, bool selected) {
    calculateCharge(card, selected);
    resetStrokeLabelText(panel.goldLabel, intToString(goldTotal));
    std::string key;
    validateSelectItems(key);
    resetStrokeLabelText(panel.tipLabel, getDictText(trainTexts, key));
    resetStrokeLabelText(
        panel.rateLabel,
        successRate < 1 ? "  " : getDictText(trainTexts, "successrate") + intToString(successRate) + "%");
}

CardSelect::Choice CardSelect::getSelectedCard(bool star) const {
    Choice choice;
    for (const FrontCard* card : shownCards) {
        if (!card->selected) continue;
        const int cardId = stringToInt(card->cardId);
        if (cardId == (star ? StarMaterial : SkillMaterial))
            ++choice.materials;
        else if (cardId == (star ? PairedStarMaterial : PairedSkillMaterial))
            ++choice.paired;
        else
            ++choice.others;
    }
    return choice;
}

int CardSelect::starUpgradeSuccessRate(const Choice& choice) const {
    constexpr int rates[] = {100, 90, 80, 50, 20};
    if (choice.others + choice.materials < 1) return 0;
    const int star = previewCard ? previewCard->star : -1;
    const int rate = star >= 0 && star < 5 ? rates[star] : 0;
    return std::min(rate + (choice.materials == 1 && choice.paired == 1 ? 20 : 0), 100);
}

bool CardSelect::validateStarUpgrade(std::string& key) {
    successRate = 0;
    const Choice choice = getSelectedCard(true);
    const int chosen = choice.others + choice.materials;
    if (baseInfo.gameUserInfo.number("game_gold") < goldTotal)
        key = "mcardError4";
    else if (choice.others >= 1 && choice.materials >= 1)
        key = "mcardError1";
    else if (choice.paired >= 1 && choice.paired != choice.materials)
        key = "mcardError2";
    else if (chosen != 1)
        key = "mcardStarUpgradeSelectTip";
    else
        key = "mcardNoError";
    if (key != "mcardNoError") return false;
    successRate = starUpgradeSuccessRate(choice);
    return true;
}

bool CardSelect::validateSkillUpgrade(std::string& key) {
    successRate = 0;
    const Choice choice = getSelectedCard(false);
    if (baseInfo.gameUserInfo.number("game_gold") < goldTotal)
        key = "mcardError4";
    else if (choice.materials < choice.paired)
        key = "mcardError5";
    else if (choice.others == 0 && choice.materials == 0)
        key = "mcardSkillUpgradeSelectTip";
    else
        return true;
    return false;
}

bool CardSelect::validateSelectItems(std::string& key) {
    return materialCheck && (this->*materialCheck)(key);
}
