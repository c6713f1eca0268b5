#pragma once

#include <string>
#include <vector>

#include "battle/FrontCard.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"
#include "recruit/DrawCardOwner.h"

/// Reveals the cards that the player has just got, in lightning: one large, or several in a list. A tap has the reveal
/// run faster. From here the player draws the same again or sells what is not worth keeping: the buttons open after the
/// reveal, but not beneath a finger that goes on tapping.
///
///     auto* popup = new DrawCard(cards, 10, DrawCard::Money, -168);
///     popup->owner = this;
///     addChild(popup, 100);
///
/// Each card has to be in `baseInfo.userCards` by then: see `bookNewCard`. What moves is in
/// DrawCardReveal.cpp.
class DrawCard : public BasicPopLayer, public MsgBaseScene {
public:
    /// How the player came by the cards.
    enum Kind { Battle = -1, Normal = 1, Knight = 2, King = 3, Exchange = 4, Money = 5, WorldExchange = 10 };

    /// The rows have "ucard_id". `count` is the size of the draw, for the next one.
    DrawCard(FieldMapList cards, int count, int kind, int touchPriority);
    DrawCard(const FieldMap& card, int count, int kind, int touchPriority)
        : DrawCard(FieldMapList{card}, count, kind, touchPriority) {}

    Weak<DrawCardOwner> owner;
    const int drawCount;
    const int drawKind;

    /// Reveals others in their place.
    void changeCards(const FieldMapList& cards);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    /// Sells the chosen cards.
    void callMeBack() override;

private:
    bool hasSeveral() const { return cardRows.size() > 1; }
    /// Null for one that the player does not have.
    FrontCard* createCard(const FieldMap& row) const;

    void initCard();
    void addButtons();
    void showOneCard();
    void showGrid();
    void addButton(Node* menu, const char* key, Method<Node*> selector, float x);
    void springOpen(Node* node, float delay);
    void finishReveal();
    void openButtons();

    // The reveal
    void repeatEffects();
    void addBolt(int corner, int bolt, int last);
    void stopTimeScale();
    void revealOne(FrontCard* card);
    void coverFirstCards();
    void showCard();
    void playSound();

    // Buttons
    void close();
    void menuAgain();
    void getExp();
    void sellOk();
    void toggleAll();
    void selectAll(bool on);
    std::vector<FrontCard*> getChosen() const;
    static bool showTasks();

    FieldMapList cardRows;
    std::vector<FrontCard*> shownCards;
    std::vector<FrontCard*> revealQueue;
    std::vector<Node*> buttons;
    size_t revealIndex = 0;
    int boltWaves = 0;
    /// The reveal is over: a tap has nothing to hurry.
    bool speedLocked = false;
    bool opened = false;
    Node* background = nullptr;
    Node* grid = nullptr;
    Node* selectMark = nullptr;
};
