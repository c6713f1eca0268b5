#pragma once

#include <string>
#include <vector>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"
#include "recruit/Draw.h"
#include "recruit/DrawCardOwner.h"

class CustomMenu;
class CustomMenuItem;
class DrawLayer;
class StrokeLabel;

/// One way to recruit, over the recruit hall: what the player has for it, and a button for each size of draw. It runs
/// the draws itself and shows the new cards in a `DrawCard`.
///
/// The pop-up and what stands on it are in DrawType.cpp, the slots with the buttons in DrawTypeSlots.cpp, the draws in
/// DrawTypeDraws.cpp.
class DrawType : public BasicPopLayer, public DrawCardOwner, public MsgBaseScene {
public:
    /// One of the first six buttons of the recruit hall.
    explicit DrawType(int kind) : popupKind(kind) {}

    /// Tags of the buttons.
    enum BTNSELECT {
        NormalFirst = -32,
        NormalSecond = -33,
        NormalThird = -31,
        KnightFirst = -41,
        KnightSecond = -42,
        KnightThird = -43,
        KingFirst = -51,
        KingSecond = -52,
        KingThird = -53,
        QueenCard = -58,
        PowerCard = -59,
        EventCard = -60,  ///< and the two below it
        MoneyOnce = -100,
        MoneyTenTimes = -101,
    };

    /// `kind` is one of `DrawCard`. Another draw of the same goes into the pop-up that asked for it.
    void typeDraw(DrawCard* againCard, int count, int kind);
    void drawAgain(DrawCard* cards) override;
    /// He agrees to the price of another one.
    void callMeBack() override;

    void onEnter() override;
    void onEntered() override;
    void onExit() override;

private:
    struct Slot {
        float x;
        std::string title = "";
        std::string amount = "";
        std::string icon;
        std::string caption = "";
        int tag;
        bool badge;
        float iconScale = 1;
        int payZ = 235;  ///< of amount and icon
    };

    DrawLayer* getScreen() const;

    // The pop-up
    void addBackground(Node* parent, Point point, int z, int tag);
    void addTitle();
    StrokeLabel* addHolding(const std::string& picture, const std::string& resource, float x);
    void showHoldings();
    void addHint();
    void getSpecialEventCallback();
    void menuCallback();

    // The free knight
    void startCountdown();
    void changeTime();

    // Slots
    CustomMenuItem* addSlot(const Slot& slot);
    void createDrawLayer();
    void createMoneyLayer();
    void createChipLayer();
    void createSpecialLayer();
    void addCardSlot(Slot slot, const std::string& cardId, int payment, const std::string& price);

    // Draws
    void menuDrawCallBack(CustomMenuItem* button);
    void MoneyDraw();
    void consumeCallMeBack();
    void CardDraw();
    void SpecialDraw(int payment, const std::string& cardId, int price);
    void showCards();
    void showMessage(const std::string& key);

    int popupKind;
    Ref<Dictionary> drawTexts;
    /// Its origin is half a screen below the pop-up's lower left corner.
    Node* panelLayer = nullptr;
    CustomMenu* panelMenu = nullptr;
    StrokeLabel* holdingLabel = nullptr;
    StrokeLabel* powerHoldingLabel = nullptr;
    StrokeLabel* freeTimeLabel = nullptr;
    Point freeMarkPoint;

    // The draw that runs, or ran last.
    Weak<DrawCard> againCard;
    Draw draw{};  ///< for a card of the player's choice the count is its price
    /// What it is paid with, by its name among the player's resources.
    std::string paidWith;
    bool wasFree = false;
};
