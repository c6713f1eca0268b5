/*
 * Pins the messages to their exact bytes, written as hex text, and checks what the parser takes
 * and refuses. The byte tests build a message, compare its bytes and read them back; the others
 * feed in replies that are extended, incomplete, cut off or damaged. Partial calls leave out the
 * check for required fields, while the plain ones insist on it. One complete fight reply serves as
 * the sound starting point that later tests clear, break or damage.
 */
#include "protocol/message.pb.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <sstream>

using namespace com::velmora::server::framework::token;

namespace {

// "0a 07" as two bytes.
std::string bytes(const std::string& hex) {
    std::istringstream in(hex);
    std::string result;
    // Stops at the end of the text or at the first thing that is not hex, so a typing error
    // shortens the result without a word. Empty text gives no bytes.
    for (unsigned value; in >> std::hex >> value;) {
        result += static_cast<char>(value);
    }
    return result;
}

// The message is written as these bytes, and they give the same message back.
template <class M>
M travels(const M& message, const std::string& hex) {
    // Partial, so that a message can hold just the fields under test though required ones are
    // unset.
    EXPECT_EQ(message.SerializePartialAsString(), bytes(hex)) << message.GetTypeName();
    M received;
    EXPECT_TRUE(received.ParsePartialFromString(bytes(hex))) << hex;
    EXPECT_EQ(received.SerializePartialAsString(), bytes(hex)) << message.GetTypeName();
    return received;
}

// Wants all required fields. A failure is reported, but the message is still returned, so the
// checks after it run as well.
template <class M>
M parsed(const std::string& hex) {
    M message;
    EXPECT_TRUE(message.ParseFromString(bytes(hex))) << hex;
    return message;
}

// True for malformed bytes and for missing required fields alike; the caller must see to it that
// just one thing is wrong.
template <class M>
bool refused(const std::string& hex) {
    return !M().ParseFromString(bytes(hex));
}

// Collects all accepted values in a wide range, so that comparing the set finds a value too many
// as well as one too few.
template <class Check>
std::set<int> valid(Check check) {
    std::set<int> values;
    for (int value = -3000; value <= 30000; ++value) {
        if (check(value)) {
            values.insert(value);
        }
    }
    return values;
}

// A reply with something in every kind of place: lists, nested records, text, long and negative numbers.
Response fightReply() {
    Response reply;
    reply.set_service(SERVICE_11);
    reply.set_cmd(CMD_1112);
    reply.set_status(STATUS_1);
    reply.mutable_gameuser()->set_username("Anna");
    Battle& battle = *reply.mutable_battle();
    // Zero and empty text count as set here. Without these calls the required fields would be
    // missing and the reply incomplete.
    for (Hero* hero : {battle.mutable_hero1(), battle.mutable_hero2()}) {
        hero->set_name("side");
        hero->set_maxhp(1000);
        hero->set_curhp(1000);
        hero->set_lefthp(0);
        hero->add_card()->set_id("10010");
        hero->mutable_equipment()->set_id(0);
        hero->mutable_userelves()->set_id("");
    }
    Round& round = *battle.add_round();
    round.mutable_begin()->add_damage1()->add_enemyfrontskill()->set_skillid(41);
    Round::Card& turn = *round.add_card();
    turn.set_ishero1(1);
    turn.set_cardposition(2);
    turn.add_waitingcardid("10010");
    turn.add_damage()->set_damagephysical(-5);
    round.mutable_end()->set_curehp1(-30);
    Battle::Enchantment& enchantment = *battle.mutable_enchantment();
    enchantment.set_atk(1);
    enchantment.set_hp(2);
    enchantment.set_sp(3);
    enchantment.set_roundcure(4);
    // Each add makes a new entry: the first holds only a card id, the second only a ucard id.
    reply.add_usedgetucard()->set_cardid("10010");
    reply.add_usedgetucard()->set_ucardid("77");
    // Too large for 32 bits, so a narrower field would show.
    reply.set_knighttime(86'400'000'000);
    return reply;
}

}  // namespace

TEST(Message, TravelsAsTheServerExpects) {
    UserGuide guide;
    guide.set_wizardstep(3);
    guide.set_wizardcomplete(1);
    // A key is the field number times 8 plus the kind of value: 08 is field 1 and 10 is field 2,
    // both plain numbers.
    travels(guide, "08 03 10 01");

    Mall mall;
    mall.set_proptype(1);
    travels(mall, "48 01");

    Task task;
    task.set_tasktype(2);
    task.set_star(3);
    // Keys from field 16 on take two bytes, low seven bits first: 88 01 is 8 + 128 = 136, which is
    // field 17, and 98 01 is 152, field 19.
    travels(task, "88 01 02 98 01 03");
    task.Clear();
    task.set_newtaskid(2);
    task.set_arenapoint(1);
    // Fields are written by number, not in the order they were set: 33 comes before 34.
    travels(task, "88 02 01 90 02 02");

    VersionUpdate update;
    update.set_type("android");
    travels(update, "0a 07 61 6e 64 72 6f 69 64");

    User user;
    user.set_logintype(3);
    travels(user, "b8 01 03");

    Government government;
    government.set_populationup(1.5);
    // 51 is 81, field 10 as eight fixed bytes, lowest byte first.
    EXPECT_EQ(travels(government, "51 00 00 00 00 00 00 f8 3f").populationup(), 1.5);

    ArenaPkUser opponent;
    opponent.set_difficultylevel(2);
    opponent.set_position(-1);
    // A negative number is widened to 64 bits before it is written, so -1 takes ten bytes.
    EXPECT_EQ(travels(opponent, "18 02 68 ff ff ff ff ff ff ff ff ff 01").position(), -1);
}

TEST(Message, RequestKeepsWhatWasSetToNothing) {
    Request login;
    login.set_service(SERVICE_1);
    login.set_cmd(CMD_99);
    travels(login, "08 01 10 63");

    Request opponents;
    opponents.set_loginuserid("7");
    opponents.set_sid("");
    opponents.set_cmd(CMD_1305);
    opponents.set_service(SERVICE_16);
    // The empty sid is still sent, as 1a 00, and the token that was never set is not. The command
    // 1305 is 99 0a: 25 + 10 * 128.
    Request received = travels(opponents, "08 10 10 99 0a 1a 00 a2 04 01 37");
    EXPECT_TRUE(received.has_sid());
    EXPECT_FALSE(received.has_token());

    Request payload;
    for (const char* id : {"a", "b", "c"}) {
        payload.add_usedusercard()->set_id(id);
    }
    payload.set_end(0);
    payload.mutable_normalex();
    // Every list entry repeats its key, ca 02. A zero and an empty record, set on purpose, are
    // sent too: a0 07 00 and aa 09 00.
    travels(payload, "ca 02 03 0a 01 61 ca 02 03 0a 01 62 ca 02 03 0a 01 63 a0 07 00 aa 09 00");
}

TEST(Message, BattleSendsThePlayersChoices) {
    Battle battle;
    battle.set_strongautostart(1);
    battle.set_done(0);
    battle.set_battleid("");
    travels(battle, "52 00 70 00 78 01");

    battle.Clear();
    battle.add_strongstartcardposition(2);
    battle.add_strongstartcardposition(5);
    battle.add_hero1skilltargetposition(1);
    battle.add_hero2skilltargetposition(1);
    // The list goes out with one key for each number, 68 02 68 05.
    travels(battle, "68 02 68 05 80 01 01 88 01 01");

    // The packed form, one key 6a and a length of two bytes, must be read into the same list.
    Battle packed = parsed<Battle>("6a 02 02 05");
    ASSERT_EQ(packed.strongstartcardposition_size(), 2);
    EXPECT_EQ(packed.strongstartcardposition(1), 5);

    Round quiet;
    quiet.mutable_end();
    quiet.mutable_begin();
    // Begin and end are enough for a complete round, even when both are empty.
    EXPECT_TRUE(travels(quiet, "12 00 1a 00").IsInitialized());
}

TEST(Message, EnumsHoldTheAgreedValues) {
    const std::pair<int, int> rows[] = {
        {99, 108},    {201, 223},   {301, 321},   {400, 401},   {403, 418},   {601, 612},
        {701, 709},   {800, 803},   {900, 902},   {919, 940},   {1004, 1006}, {1011, 1015},
        {1100, 1133}, {1202, 1209}, {1301, 1311}, {1400, 1405}, {1500, 1503}, {1900, 1902},
    };
    // Both ends of a row belong to it. Only the listed commands are checked; an additional one
    // would go unnoticed, unlike with the two sets below.
    for (const auto& [first, last] : rows) {
        for (int value = first; value <= last; ++value) EXPECT_TRUE(Command_IsValid(value)) << value;
    }
    for (int value : {1, 500, 1600, 1610, 1700, 1710, 1800, 2000, 2100, 2200, 2300, 2400, 2410, 2420, 2500}) {
        EXPECT_TRUE(Command_IsValid(value)) << value;
    }
    for (int value = 1; value <= 27; ++value) {
        EXPECT_TRUE(Service_IsValid(value)) << value;
    }
    EXPECT_FALSE(Command_IsValid(0));
    EXPECT_FALSE(Service_IsValid(0));
    EXPECT_EQ(valid(Status_IsValid), (std::set<int>{1, 2, 3, 4}));
    EXPECT_EQ(valid(FightType_IsValid), (std::set<int>{1, 2, 3, 4}));
}

TEST(Message, DefaultsHoldNewAndCleared) {
    Request request;
    EXPECT_EQ(request.service(), SERVICE_1);
    // An unset field reads as its default, yet it counts as missing and is not written.
    EXPECT_EQ(request.cmd(), CMD_99);
    EXPECT_EQ(request.fighttype(), FIGHT_TYPE_1);
    EXPECT_FALSE(request.IsInitialized());
    EXPECT_EQ(request.SerializePartialAsString(), "");

    Response reply = fightReply();
    reply.set_fighttype(FIGHT_TYPE_4);
    reply.Clear();
    EXPECT_EQ(reply.service(), SERVICE_1);
    EXPECT_EQ(reply.cmd(), CMD_99);
    EXPECT_EQ(reply.status(), STATUS_1);
    EXPECT_EQ(reply.fighttype(), FIGHT_TYPE_1);
    EXPECT_FALSE(reply.has_status());
    // Reading through a battle that is not there gives defaults and does not create it, as the
    // last check shows.
    EXPECT_EQ(reply.battle().hero1().name(), "");
    EXPECT_FALSE(reply.has_battle());
}

TEST(Message, ReplyIsReadPastWhatTheGameDoesNotKnow) {
    // Service 9, command 922 (26 + 7 * 128), status 1, and move 57 in field 79. The space at the
    // end keeps the next bytes apart.
    const std::string move = "08 09 10 9a 07 18 01 f8 04 39 ";
    // Unknown numbers, a known number of another kind, and a kind of fight that does not exist.
    for (std::string more : {"", "88 01 05", "fa 03 01 61", "a9 07 01 02 03 04 05 06 07 08", "22 01 07", "d0 04 05"}) {
        // The bytes 22 01 07 bring field 4 as text, though the error code is a number there, 20 in
        // the check below. Fight type 5 is put aside as unknown, so the field stays unset and the
        // reply can still be read.
        Response reply = parsed<Response>(move + more);
        EXPECT_EQ(reply.move(), 57) << more;
        EXPECT_FALSE(reply.has_errorcode()) << more;
        EXPECT_FALSE(reply.has_fighttype()) << more;
        EXPECT_EQ(reply.usedserver_size(), 0) << more;
    }
    EXPECT_EQ(parsed<Response>("08 09 10 9a 07 18 04 20 90 4e").errorcode(), 10000);
}

TEST(Message, IncompleteRepliesAreRefused) {
    const std::string head = "08 09 10 9a 07 18 01 ";
    const std::string card = "0a 01 31 10 01 18 01 20 01 ";
    // The same card with an empty name, 9 + 2 = 11 bytes or 0b, is accepted. So it is the missing
    // name that gets the cards below refused.
    EXPECT_FALSE(refused<Response>(head + "3a 0b " + card + "2a 00"));
    // An unknown value of an enum counts as not set, which is fatal for the required service,
    // command and status. The last three are malformed in themselves: a group ends that never
    // began, a number runs past ten bytes, and a text promises five bytes but has one.
    const std::map<std::string, std::string> replies = {
        {"nothing", ""},
        {"no status", "08 09 10 9a 07"},
        {"status 5", "08 09 10 9a 07 18 05"},
        {"service 0", "08 00 10 9a 07 18 01"},
        {"unknown service", "08 7f 10 9a 07 18 01"},
        {"unknown command", "08 09 10 8f 4e 18 01"},
        {"card without a name", head + "3a 09 " + card},
        {"card without a name in a list", head + "b2 04 09 " + card},
        {"battle with a round that lacks its end", head + "ba 04 04 3a 02 12 00"},
        {"stray end of a group", head + "0c"},
        {"number without an end", head + "20 ff ff ff ff ff ff ff ff ff ff ff 01"},
        {"text longer than the reply", head + "2a 05 61"},
    };
    for (const auto& [fault, reply] : replies) {
        EXPECT_TRUE(refused<Response>(reply)) << fault;
    }
}

TEST(Message, EachPartOfABattleMustBeComplete) {
    // Without this the checks below would pass even if the reply had been incomplete from the
    // start.
    ASSERT_TRUE(fightReply().IsInitialized());
    const std::map<std::string, void (*)(Battle&)> faults = {
        {"side", [](Battle& battle) { battle.mutable_hero2()->clear_lefthp(); }},
        {"card", [](Battle& battle) { battle.mutable_hero1()->add_card(); }},
        {"equipment", [](Battle& battle) { battle.mutable_hero1()->mutable_equipment()->clear_id(); }},
        {"elf", [](Battle& battle) { battle.mutable_hero1()->mutable_userelves()->clear_id(); }},
        {"turn", [](Battle& battle) { battle.mutable_round(0)->mutable_card(0)->clear_ishero1(); }},
        {"skill", [](Battle& battle) { battle.mutable_round(0)->mutable_end()->add_validskill()->set_ishero1(1); }},
        {"answer",
         [](Battle& battle) { battle.mutable_round(0)->mutable_card(0)->add_damage()->add_enemyheroskill(); }},
        {"enchantment", [](Battle& battle) { battle.mutable_enchantment()->clear_roundcure(); }},
    };
    for (const auto& [part, fault] : faults) {
        // A fresh reply for each fault, or the first one would keep all later replies incomplete.
        Response reply = fightReply();
        fault(*reply.mutable_battle());
        EXPECT_FALSE(reply.IsInitialized()) << part;
    }
}

TEST(Message, CutOffAndDamagedRepliesDoNoHarm) {
    const std::string whole = fightReply().SerializeAsString();
    Response reply;
    ASSERT_TRUE(reply.ParseFromString(whole));
    EXPECT_EQ(reply.battle().round(0).end().curehp1(), -30);
    EXPECT_EQ(reply.usedgetucard(1).ucardid(), "77");
    EXPECT_EQ(reply.knighttime(), 86'400'000'000);

    // The same index serves as the length of the cut and as the place of the damaged byte, so
    // every byte has its turn.
    for (size_t length = 0; length < whole.size(); ++length) {
        const std::string cut = whole.substr(0, length);
        // A cut between two fields can be read; it must not make anything up.
        if (reply.ParsePartialFromString(cut)) {
            EXPECT_EQ(reply.SerializePartialAsString(), cut);
        }
        // Odd masks always flip the lowest bit, so the byte does change; 128 of them are tried at
        // each place.
        for (int damage = 1; damage < 256; damage += 2) {
            std::string damaged = whole;
            damaged[length] = static_cast<char>(damaged[length] ^ damage);
            // The result does not matter, since a damaged reply may still be readable. The parser
            // just has to come through it. Parsing clears the message first, so nothing is left
            // from the round before.
            reply.ParsePartialFromString(damaged);
        }
    }
}
