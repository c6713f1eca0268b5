#pragma once

#include <string>
#include <vector>

#include "cards/CardSelectOwner.h"
#include "frame/screens/BaseLayer.h"
#include "home/TaskDirector.h"

class CustomMenu;
class Dictionary;
class StrokeLabel;

/// The recruit hall: a button for each way to recruit, which opens a `DrawType`, and the sale of cards.
class DrawLayer : public BaseLayer, public CardSelectOwner {
public:
    /// Tags. The first six are the kinds of `DrawType`.
    enum Button { Normal, King, Knight, Money, Chips, EventCards, Back = -10, Sell = -19, MoreRoom = -57 };

    void menuCallBack(Node* button);
    /// Takes the badge from a button and looks again for what is due.
    void changeTask(int tag);
    /// After cards have come or gone.
    void changeNum();
    /// Sells them.
    void cardClick(const std::vector<std::string>& ucardIds) override;

    /// The player's cards and the room for them: "28 / 120".
    static std::string getCardCount();
    static bool hasRoomFor(int cards);

    void onEnter() override;
    void onEntered() override;
    void onExit() override;

private:
    void addRecruitMenuitem(CustomMenu* menu);
    void addCardCount();
    void showDirector();
    void setDirector(ObserverSubType_DrawCard kind);
    void sellOk();
    void guide();
    void followNextAction();
    void askForRoom();
    void consumeCallMeBack();
    void consumeMoneyCallback();

    Ref<Dictionary> drawTexts;
    CustomMenu* recruitMenu = nullptr;
    StrokeLabel* countLabel = nullptr;
};
