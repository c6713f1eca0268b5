#include "restless/Patience.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/stage/TimeScale.h"
#include "frame/screens/BaseLayer.h"
#include "platform/ChannelDialog.h"
#include "restless/Words.h"
#include "support/Game.h"

using std::to_string;

void Patience::watch(const View& view, double seconds) {
    const std::string obstacle = findObstacle(view);
    if (obstacle.empty()) freeAt = seconds;
    blockedSeconds = seconds - freeAt;
    if (blockedSeconds > WorrySeconds + 60) fail(obstacle + " for " + to_string(int(blockedSeconds)) + " seconds");

    std::erase_if(stays, [](const Stay& stay) { return !stay.place; });
    auto stay = std::ranges::find_if(stays, [&](const Stay& each) { return each.place == view.front; });
    if (stay == stays.end()) stay = stays.insert(stay, {view.front});
    if (++stay->steps > MostSteps) fail("no way out of " + classOf(view.front));
    // A pop-up that the game keeps for the next time starts afresh then.
    std::erase_if(stays, [](const Stay& each) { return !each.place->isRunning(); });
}

bool Patience::isWorried() const {
    return blockedSeconds > WorrySeconds ||
           std::ranges::any_of(stays, [](const Stay& stay) { return stay.steps > WorrySteps; });
}

void Patience::watchServer(int due, const Requests& requests) {
    constexpr float LongestWait = 8, Breath = 1;
    constexpr int MostRepeats = 5;
    const bool isAsking = lastSecond.rbegin()->second != requests;
    const bool isSilent = std::exchange(repliesDue, due) == due && !isAsking;
    silentSeconds = isSilent && BaseLayer::isLoading() ? silentSeconds + stage::FrameSeconds : 0;
    if (silentSeconds > Breath + (due > 0 ? LongestWait : 0))
        fail("the screen stays covered, with " + to_string(due) + " replies on their way");

    const double now = clockTime();
    lastSecond[now] = requests;
    lastSecond.erase(lastSecond.begin(), lastSecond.lower_bound(now - 1));
    for (const auto& [command, count] : requests) {
        const int repeats = count - lastSecond.begin()->second[command];
        if (repeats > MostRepeats)
            throw std::runtime_error("the game has sent " + to_string(command.first) + "/" + to_string(command.second) +
                                     " " + to_string(repeats) + " times within a second");
    }
}

std::string Patience::findObstacle(const View& view) {
    if (view.cover) return classOf(view.cover) + " has covered the screen";
    if (!view.showsFront()) return classOf(view.front) + " has opened out of sight";
    if (TimeScale::get() < 0.01f) return "time has stood still";
    if (Director::get().isPaused() && !ChannelDialog::getOpen()) return "the director has been paused";
    return "";
}

void Patience::fail(const std::string& why) {
    throw std::runtime_error("stuck: " + why + "; the screen says:\n" + Game::getTexts().substr(0, 1500));
}
