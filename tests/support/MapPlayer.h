#pragma once

#include <string>
#include <vector>

#include "support/Game.h"
#include "world/TouchTarget.h"
#include "world/WorldLayer.h"

/// What a player does on the world map, by taps alone.
class MapPlayer {
public:
    explicit MapPlayer(Game& game) : game(game) {}

    /// From the town, until the theatre stands.
    void comeFromTown(Caller = {});
    /// Once it can be seen; then she looks at what comes of it for a second.
    void press(WorldLayer::Button button, Caller = {});
    /// A button of the topmost pop-up, likewise.
    void pressPicture(const std::string& path, Caller = {});
    void closePopup(Caller = {}) { pressPicture("common/close.png"); }
    void visitBoss(Caller = {});

    /// Taps a demon and watches the battle to its result. Where none is left she looks in the next zone.
    void attackDemon(Caller = {});
    void watchBattle(Caller = {});
    void leaveResult(Caller = {});
    /// To the right, until she stands in the next zone.
    void walkOverEdge(Caller = {});

    static Node* findButton(WorldLayer::Button button);
    static WorldLayer* getMap() { return stage::find<WorldLayer>(); }
    static People* getFigure() { return TouchTarget::pPeople; }
    /// The living ones.
    static std::vector<TouchTarget*> getDemons();

private:
    Game& game;
};
