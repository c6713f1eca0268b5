#pragma once

#include <vector>

#include "battle/FrontCard.h"
#include "frame/screens/BasicPopLayer.h"

class BarScrollView;
class CustomMenu;
class Sprite;

/// The card handbook: every card that there is, those of the kingdom and all others on a page of their own. Kingdom
/// cards that the player has never had show only their back. A tap on a card tells all about it.
class CheckCard : public BasicPopLayer {
public:
    enum Button { Close = 10, OthersTab, KingdomTab };

    CheckCard() { touchPriority = -135; }

    void onEnter() override;
    void onEntered() override;

private:
    void addButtons();
    void cancelCallback(Node* button);
    void initCardOk();
    void getData();
    void createRow();

    /// Kept while the page is turned.
    std::vector<Ref<FrontCard>> kingdomCards;
    std::vector<Ref<FrontCard>> otherCards;
    bool entered = false;
    bool loaded = false;
    Button tab = KingdomTab;
    /// How many of the tab's cards are in the list.
    size_t cardIndex = 0;
    Sprite* background = nullptr;
    BarScrollView* scrollView = nullptr;
};
