#pragma once

#include <set>
#include <string>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

/// Where the player stands in the events. Velma has had all of today's greetings; see `World::beginDay`.
struct EventState {
    static constexpr const char* SevenDays = "42";

    int daysCome = 3;  ///< of the seven
    std::set<int> daysTaken{1, 2, 3};
    int daysSigned = 12;  ///< of the month
    int rank = 57;        ///< in the harvest hunt; 0 for none
    /// The world map has a poster for the hunt's event of the day.
    bool showsPoster = false;

    /// The event that the town opens by itself; empty when no day waits.
    std::string getLoginEventId() const { return int(daysTaken.size()) < daysCome ? SevenDays : ""; }
    /// For a new character: nothing is done, and the first day's reward comes tomorrow.
    void beginAnew();
};

/// What the running event adds to its heroes when they fight on the map.
void boost(protocol::Hero& side);
