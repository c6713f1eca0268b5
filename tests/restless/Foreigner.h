#pragma once

#include <string>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"
#include "restless/Dice.h"
#include "restless/Schema.h"
#include "server/GameServer.h"

/// Makes another program of the small server: as honest, but with habits of its own. What it says means the same, and
/// each game meets one that has half of them.
class Foreigner {
public:
    Foreigner(GameServer& server, unsigned seed);
    ~Foreigner();

    /// Ids as the small server knows them, wherever they stand in a text.
    static std::string translate(std::string text);

private:
    bool throwFor(const std::string& habit);
    /// On the server's threads, one at a time.
    int hear(Request& request);
    void say(Response& reply);
    void spell(google::protobuf::Message& owner, const google::protobuf::FieldDescriptor* field) const;

    GameServer& server;
    const unsigned seed;
    Dice dice;
    const bool leavesZerosOut = throwFor("leaves zeros and empty texts out");
    const bool writesZeros = !leavesZerosOut && throwFor("writes zeros and empty texts");
    const bool endsOldSessions = throwFor("ends a session when the next one begins");
    const bool forgetsSignIns = throwFor("forgets a sign-in after an hour");
    const bool namesAccounts = throwFor("has other ids for accounts than for characters");
    const bool spellsIds = throwFor("has ids that are no numbers");
    const bool mixesRows = throwFor("mixes rows");
    const bool hasOwnCodes = throwFor("refuses with codes of its own");
    const bool repeatsNews = throwFor("tells all news each time");
    const bool knowsNoBoss = throwFor("knows no boss");

    const Schema schema;
    std::string session;
    int sessions = 0;
    double sessionBegan = 0;
    double signedInAt = 0;
    google::protobuf::RepeatedPtrField<protocol::Notice> news;
};
