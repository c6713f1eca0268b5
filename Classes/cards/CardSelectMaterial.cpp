// Choosing cards that another one, the card beside the list, is trained with.

#include <algorithm>

#include "cards/CardSelect.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "training/Materials.h"
#include "training/TrainPopLayer.h"

// One sign serves both ways: a card added and later taken back leaves the totals where they were,
// as long as its charge and value have not changed in between.
void CardSelect::calculateCharge(FrontCard* card, bool selected) {
    const int sign = selected ? 1 : -1;
    goldTotal += sign * TrainPopLayer::calculateCharge(card);
    // Training materials cost gold like other cards but bring no experience.
    if (!isMaterial(card->cardId)) expTotal += sign * card->getValue();
}

// The order matters: the check compares the player's gold with the new goldTotal, and it sets the
// successRate that the last label reads.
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

// Sorts the chosen cards into stones, charms and the rest for one kind of upgrade. A skill stone
// counts among the others when star is true.
CardSelect::Choice CardSelect::getSelectedCard(bool star) const {
    Choice choice;
    for (const FrontCard* card : shownCards) {
        if (!card->selected) continue;
        if (card->cardId == (star ? StarStone : SkillStone))
            ++choice.materials;
        else if (card->cardId == (star ? StarCharm : SkillCharm))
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
    // Without a preview card, or with a star outside the table, the base rate is 0. Star 3 gives
    // 50, and one stone with one charm makes it 70; star 0 would reach 120 and is capped at 100.
    const int rate = star >= 0 && star < 5 ? rates[star] : 0;
    return std::min(rate + (choice.materials == 1 && choice.paired == 1 ? 20 : 0), 100);
}

// Passes with exactly one card or stone, and a charm only beside a stone. One card with one charm
// fails, since 1 charm does not match 0 stones. The rate is zeroed first, so a refused choice
// shows none.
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

// Cards and stones may be mixed in any number, but charms may not outnumber stones. A lone charm
// therefore gets mcardError5, not the hint to select. On success the key is left as it came.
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

// Without a materialCheck the choice is refused and the key stays untouched.
bool CardSelect::validateSelectItems(std::string& key) {
    return materialCheck && (this->*materialCheck)(key);
}
