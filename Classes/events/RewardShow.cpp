/*
 * Turns the received rewards into entries, the goods after the amounts, and has `addRewardPanel`
 * draw them.
 */
#include "events/RewardShow.h"

#include <utility>

RewardShow::RewardShow(RewardMap rewards, int touchPriority) : rewards(std::move(rewards)) {
    this->touchPriority = touchPriority;
}

void RewardShow::onEnter() {
    enterPopup();
    addContent();
    enterAction(this);
}

void RewardShow::addContent() {
    // The order of the kinds is their order on the screen; those that are 0 get no entry.
    std::vector<RewardEntry> entries =
        listAmounts(rewards, {"gold", "money", "move", "reel", "cardexp", "normal", "knight", "king", "special",
                              "power", "queen", "power1", "queen1"});
    appendGoods(entries, rewards, "goodsnum");
    addRewardPanel(this, entries);
}

bool RewardShow::onTouchBegan(Touch*) {
    exitAction(this);
    return true;
}
