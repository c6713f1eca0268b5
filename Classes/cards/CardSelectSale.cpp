// Selling cards from the picker.

#include <algorithm>

#include "cards/CardSelect.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int GoldPerValue = 3;
constexpr int TotalTag = 200;

}  // namespace

// A card is sold for three times its value: one worth 20 adds 60 when chosen and takes 60 off when
// released. The sum is kept in goldTotal, the same total that calculateCharge uses for the cost of
// training.
void CardSelect::setGold(FrontCard* card, bool selected) {
    goldTotal += (selected ? GoldPerValue : -GoldPerValue) * card->getValue();
}

void CardSelect::changeGold(FrontCard* card, bool selected) {
    setGold(card, selected);
    resetStrokeLabelText(panel.goldLabel, intToString(goldTotal));
}

void CardSelect::selectMenuItemCallback(Node* button) {
    const int grade = button->getTag() == SelectBButton ? 1 : 2;
    selectGrade(grade, !panel.grades[grade - 1].check->isVisible());
}

void CardSelect::selectGrade(int colorLevel, bool on) {
    for (FrontCard* card : shownCards)
        if (card->colorLevel == colorLevel && card->selected != on) card->selectMe(false, false, false);
    panel.grades[colorLevel - 1].check->setVisible(on);
    showSelectNum();
}

// Asks first only if a chosen card is valuable. Otherwise the sale goes straight on, and
// callMeBack drops an empty choice.
void CardSelect::confirmSellCards() {
    const bool valuable =
        std::ranges::any_of(shownCards, [](const FrontCard* card) { return card->selected && card->isValuable(); });
    if (!valuable) return callMeBack();
    auto* question = new CustomConfirmBox(getDictText(baseInfo.textDict, "HaveUpCardMsg"));
    question->m_delegate = this;
    addChild(question, 1000);
}

/// The cards go when the server has bought them: see `removeCards`.
void CardSelect::callMeBack() {
    const std::vector<std::string> ids = getChosenIds();
    if (ids.empty()) return;
    if (ownerLayer) ownerLayer->cardClick(ids);
    rebuildInPlace();
}

// Mode 1 builds the row anew, mode 2 only writes the new total into the row that mode 1 made, and
// other modes take the row away.
void CardSelect::TPtotalshow(int mode) {
    const std::string& total = baseInfo.gameUserInfo.text("exp");
    if (mode == 2) return resetStrokeLabelText(panel.totalLabel, total);
    removeChildByTag(TotalTag);
    // The label went with the row, so the pointer must not outlive it.
    panel.totalLabel = nullptr;
    if (mode != 1) return;
    Layer* row = Layer::create();
    row->setPosition(30, 290);
    addChild(row, 0, TotalTag);
    addImageSprite(row, "common/010.png", {}, 0, false);
    addStrokeLabelAt(row, getDictText(baseInfo.textDict, "CardExp"), Color::White, 24, {-30, 0}, 0)
        ->setAnchor({1, 0.5f});
    panel.totalLabel = addStrokeLabelAt(row, total, Color::White, 24, {50, 0}, 0);
}
