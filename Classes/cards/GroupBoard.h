#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "battle/FrontCard.h"
#include "engine/base/Method.h"
#include "engine/stage/Layer.h"

/// The seven places of a card group and the cards that stand there: the leader, 1 to 3 in front, 4 to 6 behind. A card
/// that the player drags to another place changes places with the one there. Places open with the player's level.
///
/// It holds the cards' ids, and its figures follow when a card is trained or goes.
///
/// Screens build it after they have registered for touches themselves, so that it is asked before them:
///
///     board = make<GroupBoard>(layout, touchPriority);
///     board->moved = {this, &CardGoupInfo::saveCards};
///     addChild(board, 1);
///     board->showCurrentGroup(false);
class GroupBoard : public Layer {
public:
    static constexpr int PlaceCount = 7;
    static constexpr int None = -1;

    /// How a screen lays it out.
    struct Layout {
        std::array<Point, PlaceCount> places;
        float leaderScale;
        float cardScale;
        /// Where a finger finds a place, counted from its point.
        Rect leaderArea;
        Rect cardArea;
        /// The first of three shields, one for each row.
        Point shield{};
        float shieldScale = 1;
        float lockScale = 1;
        /// Without them every place is open.
        bool locks = true;
        /// Places open one by one, in the player's sight (`openNext`), and not as soon as the level allows.
        bool opensInSight = false;
        /// Heads around the leader's picture, on no ground, in the place of figures on their stands.
        bool heads = false;
        /// Where a place takes a card that is let go, if not where a finger finds it.
        std::optional<Rect> dropArea{};
        /// Where a dragged card stands, counted from the finger.
        Point grip{};
    };

    /// What a card group is worth.
    struct Worth {
        long long fightingPower = 0;
        long long hp = 0;
        long long atk = 0;
        long long sp = 0;
    };

    GroupBoard(const Layout& layout, int touchPriority);

    /// Cards have changed places.
    Callback<Node*> moved;
    /// A card that stands here was trained or has gone, so the group is worth something else. No doing of the player's
    /// on this board.
    Callback<Node*> renewed;
    /// The player taps a place, whether a card stands there or not.
    Callback<int> tapped;
    /// While off, cards stay where they are, and those on their way go back.
    bool movable = true;

    /// A group as the server has it. The board follows when an answer that comes late changes it, unless the player has
    /// moved cards here.
    void showGroup(const std::string& groupId);
    /// The one that the player fights with, also when that becomes another.
    void showCurrentGroup(bool arena);
    /// Saves the cards as they stand here. False while the service is busy.
    bool save() const;
    /// By place, "" for an empty one; the same goes for `getCardIds`, which never names a card that is gone.
    void setCards(const std::vector<std::string>& ucardIds);
    /// In the place of the card there. Empties it when the player has no such card.
    void initCard(int place, const std::string& ucardId);
    FrontCard* getCard(int place) const { return cards[place]; }
    std::vector<std::string> getCardIds() const;
    /// Marks the place that the player is about to fill; `None` ends it.
    void choose(int place);

    /// With the player's elf, and with a piece of equipment, a key of `baseInfo.userEquipments` or "".
    Worth calcGroup(const std::string& equipmentId) const { return calcGroup(getCardIds(), equipmentId); }
    /// The same for cards, by place, that stand on no board.
    static Worth calcGroup(const std::vector<std::string>& ucardIds, const std::string& equipmentId);

    // Closed places.
    static int countUnlocked(int level);
    /// Where groups are built, and one place opens with each visit.
    static bool isLocked(int place);
    /// On this board.
    bool isClosed(int place) const;
    /// Opens the next place if the player's level allows one more.
    void openNext();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

private:
    using Places = std::array<std::string, PlaceCount>;

    void addGround();
    void showCard(int place);
    void renewCards();
    bool followGroup();
    void showLocked(int place);
    void showFace(FrontCard* card) const;
    int findPlace(Point point, std::optional<Rect> area = {}) const;
    void swap(int from, int to);
    void goHome(int place);
    void showMark(bool on);

    Layout layout;
    int touchPriority;
    std::string groupId;
    /// Which current group it shows, if it does.
    std::optional<bool> arena;
    Places ucardIds;
    /// By the player, also when he has put everything back.
    bool changed = false;
    std::array<FrontCard*, PlaceCount> cards{};
    /// The player's sprites that the figures were made after.
    std::array<Ref<FrontCard>, PlaceCount> models;
    std::array<Node*, PlaceCount> locks{};
    /// Where the finger has landed.
    int heldPlace = None;
    int chosenPlace = None;
    /// Marks a chosen place without a card.
    Node* frame = nullptr;
};
