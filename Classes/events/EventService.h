#pragma once

#include <map>
#include <string>

#include "frame/network/ServiceBase.h"

namespace com::velmora::server::framework::token {
class Event;
class EventRewardRule;
class EventUser;
}  // namespace com::velmora::server::framework::token

/// What goes on in the game at present: the events, what they give, and who leads them.
class EventService : public NetworkService<EventService> {
public:
    /// What `getEventRule` asks for.
    enum RuleType { Prizes = 1, LoginDays = 11 };
    /// What `getEventRank` asks for.
    enum RankPage { AroundPlayer = -1, Top = 0 };

    /// Events, rules, days or places, as the last request asked; none after a failure.
    inline static FieldMapList vresult;
    inline static int iCount = 0;                           ///< 1 or more while an event makes some cards stronger
    inline static std::map<std::string, FieldMap> mresult;  ///< those cards, by card id
    // The player's own place and points in the last ranking; 0 when she has none.
    inline static int nRank = 0;
    inline static int activeExploit = 0;

    /// Fills `iCount`, and what the session record has of the event but for its cards.
    bool exsitEventCard();
    static void readEvent(const Response& reply);
    /// No card is stronger any more, nor offered in the hall.
    static void forgetEventCards();
    /// Fills `mresult` and `baseInfo.eventCards`.
    bool getEventCard();
    static void readEventCards(const Response& reply);
    bool getEvent();
    bool getEventRule(const std::string& eventId, int ruleType);
    /// The days of the sign-in calendar.
    bool getMonth();
    /// Days count from 1. Books what the day gives, and empties the player's "login_event_id".
    bool getSevenDayReward(const std::string& eventId, int day);
    bool getEventRank(const std::string& eventId, int page, const std::string& userId);

    static FieldMap assembleEvent(const protocol::Event& event);
    static FieldMap assembleEventCard(const protocol::EventCard& card);
    static FieldMap assembleRule(const protocol::EventRewardRule& rule);
    static FieldMap assemblRank(const protocol::EventUser& user);
    /// Books the cards and the equipment that an event gives.
    static void addItems(const Response& reply);

private:
    /// For a request that fills `vresult`.
    bool askForRows(Request request, void (*read)(const Response& reply));
    static void readRules(const Response& reply);
};
