#pragma once

#include <string>

#include "frame/BasicPopLayer.h"

class FrontCard;
class UserCardItem;

/// The player's cards to choose from. A card in its list tells it of every tap.
class CardSelect : public BasicPopLayer {
public:
    /// A new card of the player, for every picker whose list stands.
    static void addCard(const UserCardItem&) {}
    /// Empties the picker that the screens share.
    static void deleteCardSelect() {}

    int type = 1;  ///< 1 one card for a group, 2 browsing, 3 sale, 4 one card to train, 5 material
    int selectNum = 0;
    FrontCard* currentCard = nullptr;

    void setCard(FrontCard* card) { currentCard = card; }
    void changeCard(const std::string&, bool) {}
    void selectCard(const std::string&, bool) {}
    /// A selected card passes -1, a deselected one 1.
    void setSelectNum(int change) { selectNum -= change; }
    void changeSelectNum(int change) { setSelectNum(change); }
    void setGold(FrontCard*, bool) {}
    void changeGold(FrontCard*, bool) {}
    void calculateCharge(FrontCard*, bool) {}
    void changeTip(FrontCard*, bool) {}
};
