#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "restless/View.h"

/// Notices that the player gets nowhere: first the server is given a rest, and if that does not help the run fails.
class Patience {
public:
    /// Once a step, with the seconds that the game has run.
    void watch(const View& view, double seconds);
    bool isWorried() const;

    /// How often the server was asked each service and command.
    using Requests = std::map<std::pair<int, int>, int>;

    /// Once a frame, with the number of replies that are on their way, a missing line among them, and all requests so
    /// far: some are answered within the frame. The screen is covered for them alone, and for no longer than the server
    /// is silent. The server has many players, so no game asks it the same over and over.
    void watchServer(int repliesDue, const Requests& requests);

private:
    static constexpr double WorrySeconds = 20;
    static constexpr int WorrySteps = 300;
    static constexpr int MostSteps = 1200;

    /// How many steps a scene or pop-up has been in front.
    struct Stay {
        Weak<Node> place;
        int steps = 0;
    };

    static std::string findObstacle(const View& view);
    [[noreturn]] static void fail(const std::string& why);

    double freeAt = 0;
    double blockedSeconds = 0;
    int repliesDue = 0;
    float silentSeconds = 0;
    /// As they stood after each of its frames, by the game's clock.
    std::map<double, Requests> lastSecond{{0, {}}};
    std::vector<Stay> stays;
};
