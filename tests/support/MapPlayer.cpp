/*
 * Plays on the world map through taps and drags of `Game`. `attackDemon` combines the rest: it
 * walks from zone to zone until there is a living demon, taps it and watches the battle, whose
 * result stays open until `leaveResult`. Nodes are looked up afresh before a tap, since the map
 * changes between steps.
 */
#include "support/MapPlayer.h"

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "engine/ui/Menu.h"
#include "frame/app/FactorManage.h"
#include "home/MainLayer.h"

void MapPlayer::comeFromTown(Caller) {
    auto getGate = [] { return stage::centerOf(stage::findTag(MainLayer::WorldGate)); };
    // The gate counts as in reach at least 100 from either side of the 1136 wide screen. Each drag
    // covers 300, to the right if the gate lies too far left, otherwise to the left.
    for (int tries = 0; tries < 5 && (getGate().x < 100 || getGate().x > 1036); ++tries) {
        stage::drag({568, 330}, {getGate().x < 100 ? 868.f : 268.f, 330});
        game.wait(1);
    }
    game.tap(getGate());
    game.waitForScene(int(NextScene::World));
    game.wait(1);
}

void MapPlayer::press(WorldLayer::Button button, Caller) {
    game.waitUntil("button " + std::to_string(button), [=] { return findButton(button) != nullptr; });
    game.tap(findButton(button));
    game.wait(1);
}

void MapPlayer::pressPicture(const std::string& path, Caller) {
    game.waitForPicture(path);
    const std::vector<BasicPopLayer*> popups = stage::findAll<BasicPopLayer>();
    // Searched from the back, so that of several pop-ups with the same picture the last one found
    // gets the tap. If none has it, the whole stage is searched.
    const auto top = std::find_if(popups.rbegin(), popups.rend(),
                                  [&](BasicPopLayer* popup) { return stage::findPicture(path, popup) != nullptr; });
    game.tap(top == popups.rend() ? stage::findPicture(path) : stage::findPicture(path, *top));
    game.wait(1);
}

void MapPlayer::visitBoss(Caller) {
    press(WorldLayer::SmallMapButton);
    pressPicture("world/fontboss.png");
}

void MapPlayer::attackDemon(Caller) {
    while (getDemons().empty()) walkOverEdge();
    game.tap(getDemons().back());
    watchBattle();
}

void MapPlayer::watchBattle(Caller) {
    game.waitUntil("a battle", [] { return stage::find<Fight>() != nullptr; });
    // The battle is played out in game time, hence far more than the usual 20 seconds.
    game.waitUntil(
        "its result", [] { return stage::find<FightEnd>() != nullptr; }, 400);
    game.wait(5);
}

/// What comes after the result, a new level or a finished task, goes at a tap as well.
void MapPlayer::leaveResult(Caller) {
    for (int taps = 0; taps < 20 && stage::find<Fight>(); ++taps) {
        game.tap(Point(1000, 136));
        game.wait(1);
    }
    game.waitUntil("the battle to go", [] { return stage::find<Fight>() == nullptr; });
}

void MapPlayer::walkOverEdge(Caller) {
    // The figure goes with its zone, so this reference turning empty is the sign that the next
    // zone has come.
    const Weak<People> before = getFigure();
    for (int tries = 0; tries < 20 && before; ++tries) {
        // A demon met on the way starts a battle, which must be over before walking on can work.
        if (stage::find<Fight>()) {
            watchBattle();
            leaveResult();
        }
        // Along the lower rim, where few demons hover.
        game.tap(Point(1020, 90));
        stage::stepUntil([&] { return !before || stage::find<Fight>(); }, 6);
    }
    game.waitUntil("the next zone", [&] { return !before; });
    game.wait(1.2f);
}

// Needs the map on the stage, as `getMap()` is null without it. Tags are not unique across the
// screen, so a match must also be a menu item and lie under an untagged child of the map.
Node* MapPlayer::findButton(WorldLayer::Button button) {
    auto fits = [=](Node* node) { return node->getTag() == button && dynamic_cast<MenuItem*>(node); };
    for (const Ref<Node>& child : getMap()->getChildren()) {
        // The resource bar, the player's panel, the chat and pop-ups have tags of their own.
        if (dynamic_cast<BaseLayer*>(child.get()) || child->getTag() != Node::NoTag) continue;
        if (Node* found = stage::find(fits, child)) return found;
    }
    return nullptr;
}

std::vector<TouchTarget*> MapPlayer::getDemons() {
    std::vector<TouchTarget*> demons = stage::findAll<TouchTarget>();
    // The dead can still be on the stage, where a tap on them would start no battle.
    std::erase_if(demons, [](const TouchTarget* demon) { return demon->bDeath; });
    return demons;
}
