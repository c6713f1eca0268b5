#pragma once

#include <string>

#include "frame/BasicPopLayer.h"

class FrontCard;
class UserCardItem;

/// The player's cards to choose from: one picker for all screens, filled at the login. A card in its list tells it of
/// every tap.
class CardSelect : public BasicPopLayer {
public:
    static CardSelect* getInstance(int type);
    /// Before the cards' sprites change hands.
    static void deleteCardSelect();
    /// A new card of the player, for every picker whose list stands.
    static void addCard(const UserCardItem&) {}

    /// Starts to lay out `baseInfo.userCards`; `listBuilt` is true when all are there.
    void initCard();
    void initShow(int) {}

    /// 0 while the login fills it, 1 one card for a group, 2 browsing, 3 sale, 4 one card to train, 5 material
    int type = 1;
    bool listBuilt = false;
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

private:
    void createCard();
};
