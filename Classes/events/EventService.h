#pragma once

#include <map>
#include <string>

#include "frame/network/ServiceBase.h"

/// What goes on in the game at present.
class EventService : public NetworkService<EventService> {
public:
    static int iCount;                               ///< 1 or more while an event makes some cards stronger
    static std::map<std::string, FieldMap> mresult;  ///< those cards, by card id

    /// Fills `iCount`, `baseInfo.eventId` and `baseInfo.fEventId`.
    bool exsitEventCard();
    /// Fills `mresult`.
    bool getEventCard();

    static FieldMap assembleEventCard(const protocol::EventCard& card);
};
