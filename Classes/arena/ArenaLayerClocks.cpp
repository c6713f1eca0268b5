// The arena's two clocks: the round, and the player's rest between two fights.

#include <algorithm>

#include "arena/ArenaLayer.h"
#include "engine/base/Clock.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/BasicPopLayer.h"

namespace {

/// Between requests for a new round, once two have brought none.
constexpr int PauseSeconds = 30;
/// A battle tells the new rest as its result appears; the strip keeps still for that moment.
constexpr int ResultSeconds = 4;
constexpr float TimeRoom = 132;

bool holdsPopup(const Node* node) {
    return std::ranges::any_of(node->getChildren(),
                               [](const Ref<Node>& child) { return dynamic_cast<BasicPopLayer*>(child.get()); });
}

}  // namespace

// The round

void ArenaLayer::startRound(int seconds) {
    refresh.start(seconds);
    if (seconds > 0) fruitlessRequests = 0;
    showTime(refreshLabel, seconds, TimeRoom);
    scheduleRealTime(&ArenaLayer::step, 1);
}

void ArenaLayer::step() {
    showTime(refreshLabel, refresh.getLeft(), TimeRoom);
    if (newsAsked || !needsNews() || pause.getLeft() > 0 || isCovered()) return;
    if (++fruitlessRequests > 1) pause.start(PauseSeconds);
    getOpponents(Asker::Watcher);
}

/// By a battle, a question or a pop-up. A new round waits until they have gone.
bool ArenaLayer::isCovered() const {
    return holdsPopup(this) || holdsPopup(getParent());
}

// The rest

void ArenaLayer::reviewColdTime(int seconds) {
    if (coldLeft < 0 || seconds < 0) return endRest();
    coldByFight = true;
    startRest(seconds);
}

void ArenaLayer::startRest(int seconds) {
    cold.start(seconds);
    coldLeft = cold.seconds;
    if (!coldByFight) showTime(coldLabel, coldLeft, TimeRoom);
    scheduleRealTime(&ArenaLayer::ColdTimeStep, 1);
}

void ArenaLayer::ColdTimeStep() {
    coldLeft = cold.getLeft();
    if (coldByFight && clockSeconds() - cold.startedAt < ResultSeconds) return;
    if (coldLeft < 1) return endRest();
    showTime(coldLabel, coldLeft, TimeRoom);
}

void ArenaLayer::endRest() {
    coldLeft = 0;
    unschedule(&ArenaLayer::ColdTimeStep);
    showTime(coldLabel, 0, TimeRoom);
}
