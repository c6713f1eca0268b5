#pragma once

#include <functional>
#include <vector>

#include "frame/app/FactorManage.h"
#include "protocol/Protocol.h"

/// A scene, a pop-up or a page of one, and how the player gets there.
struct Place {
    /// One tap, which lets no time pass. It throws when its button is not there.
    using Tap = std::function<void()>;

    /// A list in the replies to one command.
    struct List {
        int service = 0;
        int command = 0;
        /// Repeats the rows of a reply until there are `LongList`; false when it has none.
        std::function<bool(Response& reply)> lengthen = nullptr;
    };
    static constexpr int LongList = 200;

    const char* name;
    NextScene scene;
    /// From the scene on; the last one opens the place.
    std::vector<Tap> taps = {};
    /// What the server fills here, if anything.
    List list = {};
    /// Until all of it has been seen.
    float seconds = 2;
};

/// Every scene behind the title, the larger pop-ups, and every list that the server fills.
const std::vector<Place>& getPlaces();
