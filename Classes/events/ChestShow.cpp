/*
 * Lists the contents of a chest in one panel, amounts first and goods after them, and closes on a
 * touch once waitTouch has run.
 */
#include "events/ChestShow.h"

#include <utility>

#include "events/RewardStrip.h"

ChestShow::ChestShow(RewardMap rewards, int touchPriority) : rewards(std::move(rewards)) {
    this->touchPriority = touchPriority;
}

void ChestShow::onEnter() {
    enterPopup();
    chestshow();
    scheduleOnce(&ChestShow::waitTouch, 0.5f);
    enterAction(this);
}

void ChestShow::chestshow() {
    std::vector<RewardEntry> entries = listAmounts(rewards, {"gold", "money", "move", "reel", "card_exp", "normal",
                                                             "knight", "king", "special", "power", "queen"});
    appendGoods(entries, rewards, "goods_num");
    addRewardPanel(this, entries);
}

bool ChestShow::onTouchBegan(Touch*) {
    // An earlier touch does nothing, but true is still returned for it.
    if (closable) exitAction(this);
    return true;
}
