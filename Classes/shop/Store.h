#pragma once

#include <string>

#include "frame/UnbuiltPopup.h"

/// What the player has in store.
class Store : public UnbuiltPopup {
public:
    explicit Store(bool selectMode) : UnbuiltPopup("Store", -132), selectMode(selectMode) {}
    /// Chooses equipment for the card group on the parent, which hears of it by `CardGroupLayer::selectEquipment`. The
    /// item is the one it carries now, a key of `baseInfo.userEquipments`, or "".
    Store(std::string itemKey, bool selectMode, int touchPriority)
        : UnbuiltPopup("Store", touchPriority), openItemId(std::move(itemKey)), selectMode(selectMode) {}

    /// So many of the chosen item have been sold.
    void updateGold(int /*soldCount*/) {}
    /// The elf has eaten.
    void reviewShow() {}

private:
    std::string openItemId;
    bool selectMode;
};
