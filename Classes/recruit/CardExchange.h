#pragma once

#include <vector>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"
#include "recruit/DrawCardOwner.h"

class Dictionary;
class StrokeLabel;

/// On the world map normal recruit vouchers buy cards: up to three offers, which the server changes from time to time.
class CardExchange : public BasicPopLayer, public DrawCardOwner {
public:
    /// Tags of the buttons; the second and third offer come after the first.
    enum Button { Close = -100, FirstOffer = -99 };

    CardExchange() { touchPriority = -139; }

    void drawAgain(DrawCard* cards) override;

    void onEnter() override;
    void onExit() override;

private:
    void CreateInterface();
    void getOffers();
    void GetInterfaceOK();
    void showTimes(const FieldMapList& offers);
    void CreateCard(size_t index, float x);
    void CommonCard(const FieldMap& offer, float x);
    StrokeLabel* addText(const std::string& text, Point point);
    void MenuCallBack(Node* button);
    bool LimitCondition() const;
    void GetCard();
    void GetCardOK();
    void showHoldings();

    Ref<Dictionary> drawTexts;
    FieldMapList exchangeRows;
    /// How often the player has taken each offer.
    std::vector<StrokeLabel*> timesLabels;
    StrokeLabel* countLabel = nullptr;
    StrokeLabel* normalLabel = nullptr;
    /// The offer taken last.
    size_t chosen = 0;
    Weak<DrawCard> againCard;
};
