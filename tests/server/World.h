#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"
#include "server/Arena.h"
#include "server/Duel.h"
#include "server/Events.h"
#include "server/Tasks.h"
#include "server/War.h"

/// All that the game server remembers: one player and what is around him. Each subsystem adds what its commands need,
/// mostly the very messages that they answer with, and fills it in a file of its own.
///
/// The player is Velma, with some weeks of play behind her. A player without a name has no character yet.
struct World {
    // Login.cpp
    std::string address;  ///< of this server
    protocol::User account = makeAccount();
    protocol::GameUser player = makePlayer();
    std::vector<protocol::Server> servers = makeServers();           ///< without an address: this one
    std::string updateOption;                                        ///< "force" and "data" stop the game
    std::vector<protocol::UserGuide> guideSteps = makeGuideSteps();  ///< all behind her
    bool signInIsOld = false;      ///< no game login until the channel has signed her in again
    bool endsOldSessions = false;  ///< with each new one; what still comes with the old one is refused with 3
    std::string session;
    int logins = 0;
    int knightWait = 3600;     ///< seconds from the login until a recruitment is free
    long long signedInAt = 0;  ///< by the clock of the war
    int getSecondsSignedIn() const { return signedInAt ? int(war.clock() - signedInAt) : 0; }
    /// Before every request: move grows by that clock, up to its limit, midnight begins another day, and whatever the
    /// events promise for what the player has done is put aside.
    void goOn();
    long long grownAt = 0;  ///< up to when move has grown; 0 before the first request
    long long today = 0;    ///< days since 1970

    // Account.cpp
    std::set<std::string> usedCodes;  ///< whose gifts are given

    // Newcomer.cpp
    /// Another account, which has yet to create its character.
    void beginWithoutCharacter();
    /// A character of the first day, as every new player gets one.
    void createPlayer(const std::string& name, const std::string& sex);
    /// So long the tutorial leads the player.
    bool isBeginner() const { return player.level() <= 10; }
    /// What a beginner gets with each new level.
    void welcomeLevel(Response& reply);

    // Cards.cpp
    std::vector<protocol::UserCard> cards = makeCards();
    std::vector<protocol::UserCardGroup> groups = makeGroups(cards);
    int addedCards = 0;  ///< to number them

    // Shop.cpp
    std::vector<protocol::Warehouse> items = makeItems();
    protocol::UserElves elf = makeElf();
    std::vector<protocol::Mall> goods = makeGoods();
    std::map<std::string, int> orders;  ///< how often the game has asked for each
    void creditOrders();                ///< what was paid before the game was closed comes with the next sign-in
    int boughtMoney = 260;              ///< what she has paid for gems, in CNY

    // Home.cpp
    protocol::ConsumptionNum purchases;  ///< of each kind; the next one is dearer
    bool purchasesAreOld = false;        ///< yesterday's prices hold until the game hears of today's as it signs in
    std::vector<protocol::EventUserReward> rewards = makeRewards();
    int addedRewards = 0;                             ///< to number them
    std::vector<protocol::Notice> news = makeNews();  ///< not told yet

    // Ranks.cpp: where the player stands among all by exploits, and what that makes of her.
    int getExploitPlace() const;
    std::string getExploitTitle() const;

    // Events.cpp and Tasks.cpp
    EventState events;
    TaskState tasks;
    /// Another day for the player: what she has a number of each day is there again, and much greets her by itself: a
    /// day of the seven to take, new rewards, the day's tasks to do and the map's poster. Stories about other things do
    /// without.
    void beginDay();
    /// What the rankings have earned in it is paid.
    void endDay();

    // Letters.cpp
    std::vector<protocol::Msg> chat = makeChat();  ///< not heard yet
    int freeLines = 12;                            ///< that the player may still say to all for nothing
    std::vector<protocol::Msg> inbox = makeInbox();

    // Recruit.cpp
    bool freeLuckyDraw = true;
    int luckyDraws = 12;  ///< left today

    // Arena.cpp
    Arena arena;

    // Story.cpp
    static constexpr const char* HeroTrials = "1999001";  ///< a story whose levels can be won once a day
    int levelsBehind = 21;                                ///< of the story, won before the game starts
    int floorsBehind = 2;                                 ///< of the demon tower
    int towerTries = 3;
    int towerResets = 2;

    // Battles.cpp
    std::map<std::string, Duel> battles;    ///< by battle id
    std::map<std::string, int> levelStars;  ///< of the story levels and trials that were won

    // War.cpp
    War war;

    static protocol::User makeAccount();
    static protocol::GameUser makePlayer();
    static std::vector<protocol::Server> makeServers();
    static std::vector<protocol::UserGuide> makeGuideSteps();
    static std::vector<protocol::UserCard> makeCards();
    static std::vector<protocol::UserCardGroup> makeGroups(const std::vector<protocol::UserCard>& cards);
    static std::vector<protocol::Warehouse> makeItems();
    static protocol::UserElves makeElf();
    static std::vector<protocol::Mall> makeGoods();
    static std::vector<protocol::EventUserReward> makeRewards();
    static std::vector<protocol::Notice> makeNews();
    static std::vector<protocol::Msg> makeChat();
    static std::vector<protocol::Msg> makeInbox();
};
