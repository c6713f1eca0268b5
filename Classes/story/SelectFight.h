#pragma once

#include <array>

#include "engine/base/Method.h"
#include "frame/widgets/BarScrollView.h"

class People;
class Sprite;

/// The way up the demon tower: a foot and nine floors, each with a lock until it is passed. The player's figure climbs
/// to the floor that is tapped, at most to the first one still locked, and the owner hears where it stands.
///
/// Floors count from 0; the foot of the tower is -1.
class SelectFight : public Layer {
public:
    static constexpr int FloorCount = 9;
    struct LevelChange {
        int floor;
        bool arrived;
        bool isNext;  ///< the floor to be fought next
    };

    void setLevelChange(Object* target, Method<const LevelChange&> handler);
    /// Takes the locks from the service. With `place` the figure is put on the highest floor passed.
    void flushTowerStatus(bool place);
    /// At the foot of the tower.
    void showPlayer();
    /// Shows a floor's lock or mark, or hides it.
    static void fade(Node* mark, bool in, float seconds);

    void onEnter() override;

private:
    void createLadder();
    void addPlayer();
    void placePlayer();
    void menuHandler(Node* step);
    void runTo(int floor);
    void run();
    void showTarget(int floor);
    void report(bool arrived, bool isNext);

    Callback<const LevelChange&> levelChange;
    Node* container = nullptr;
    People* people = nullptr;
    std::array<Sprite*, FloorCount> locks{};
    int lastPassed = -1;
    int nextIndex = -1;  ///< the figure goes no higher
    int runTarget = -1;
    int mark = -1;  ///< where the figure stands
    bool running = false;
};
