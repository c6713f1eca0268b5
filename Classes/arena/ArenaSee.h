#pragma once

#include <array>
#include <set>
#include <string>

#include "arena/ArenaGroupEditor.h"

class ArenaLayer;

/// A look at an opponent before the fight: on the left the player's own group, to be rearranged, on the right what he
/// has seen of the other's. Each further card costs twice the gold of the one before; the leader stays hidden.
///
/// The server remembers what was shown, and takes the price of the first look when this opens: the opener asks first.
class ArenaSee : public ArenaGroupEditor {
public:
    enum Button { Return, Battle };
    /// With its place added: the mark of a hidden card, and the circle round it.
    static constexpr int MarkerTag = 100;
    static constexpr int CircleTag = 200;

    /// The opponent is "1" to "3".
    ArenaSee(std::string opponentNo, ArenaLayer* arenaLayer);

    /// Of one more card, after so many were paid for.
    static int getCost_(int paidCards);
    /// Of the opponent's six, as the last reply names them.
    static std::set<int> getSeenPlaces();

    void onEnter() override;
    void onEntered() override;
    bool onTouchBegan(Touch* touch) override;

private:
    Layer* addPanel(float x, bool mirrored, int z);
    void addOpponentGround();
    void playSound();
    void showReturnMenu();
    void menuCallback(Node* button);
    void moveToHide();

    void look();
    void getTwoRandomCardCallback();
    void addSeeCard(const FieldMap& seen);
    void addCircle();
    void getViewNumCallback();
    void consumeCallMeBack();
    void getOneCardWithPosCallback();
    void catchUp();
    void catchUpCallback();

    std::string opponentNo;
    Weak<ArenaLayer> arenaLayer;
    Layer* ownPanel = nullptr;
    Layer* opponentPanel = nullptr;
    CustomMenu* buttonMenu = nullptr;
    std::array<bool, GroupBoard::PlaceCount> revealedPositions{};
    /// The hidden place that was tapped last.
    int selectedSlot = 0;
    /// Once for each tap: a server that never answers is not begged.
    bool mayCatchUp = true;
};
