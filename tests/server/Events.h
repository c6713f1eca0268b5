#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

struct World;

/// The event that makes some heroes stronger, and has others in the recruitment hall.
struct HeroEvent {
    std::string id = "31";  ///< empty while there is none
    std::vector<std::string> boosted{"15132", "10722"};
    /// By card, in special vouchers.
    std::vector<std::pair<std::string, int>> prices{{"15132", 20}, {"10730", 10}, {"16121", 5}};
};

/// Where the player stands in the events. Velma has had all of today's greetings; see `World::beginDay`.
struct EventState {
    static constexpr const char* SevenDays = "42";

    HeroEvent heroes;
    int daysCome = 3;  ///< of the seven
    std::set<int> daysTaken{1, 2, 3};
    int daysSigned = 12;      ///< of the month
    int friends = 3;          ///< who have signed up with her code
    int points = 1967;        ///< of the harvest hunt
    int pointsBefore = 1967;  ///< when the day began
    int gemsBought = 0;       ///< this week
    /// The conditions that she has been paid for, as "event/value".
    std::set<std::string> met{"40/500", "45/10", "47/1514001", "invitation/1"};
    /// The world map has a poster for the hunt's event of the day.
    bool showsPoster = false;

    /// The event that the town opens by itself; empty when no day waits.
    std::string getLoginEventId() const { return int(daysTaken.size()) < daysCome ? SevenDays : ""; }
    /// For a new character: nothing is done, and the first of the seven days' rewards comes tomorrow.
    void beginAnew();
};

/// What the running event adds to its heroes when they fight on the map.
void boost(const HeroEvent& event, protocol::Hero& side);
/// The calendar gets its stamp for today, whose gift waits among the town's rewards. After its last one the month's
/// places are honoured, and it begins anew.
void stampCalendar(World& world);
/// So do the prizes for whatever condition of an event the player has met.
void payForDeeds(World& world);
