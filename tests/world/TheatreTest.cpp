// The map of a theatre: its zone, the advisor, the boss and the world notice.

#include <algorithm>
#include <climits>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "events/WorldNotice.h"
#include "frame/helpers/RewardKinds.h"
#include "support/LostAnswer.h"
#include "support/Newcomer.h"
#include "world/Helper.h"
#include "world/MapTest.h"

namespace {

// Plays the map of a theatre through taps and waits, then checks what stands on the stage. velma
// acts as the player, game.server decides how the other side behaves, and changeWar reaches into
// the war the server keeps, so a test can compare both ends. On service 11, command 1132 brings a
// theatre, 1126 the boss's price and 1125 a fight against him. A reply scripted with refuse or
// answer stays until it is replaced or restored, so the order of scripting, tapping and waiting
// decides what a test sees. Theatres are indexed by zone number, and 1 is the map she starts on.
class Theatre : public MapTest {
protected:
    // Makes the advisor speak on one topic at once instead of waiting for its turn. The map must
    // be on show already, and the half second leaves room for topics that ask the server first.
    void hear(Map::Topic topic) {
        baseInfo.gameUserInfo["level"] = "15";  // too old for advice
        MapPlayer::getMap()->addPeopleSpeak(topic);
        game.wait(0.5f);
    }
    // Leaves for the town and returns. HomeButton must be on show, so the boss's view, which hides
    // it, has to be left first.
    void comeAgain() {
        velma.press(Map::HomeButton);
        velma.comeFromTown();
    }
    // Empties the reply after the server has handled the request, so whatever the command changes
    // has happened although the client learns nothing of it. A fight silenced this way still
    // counts and raises the next price.
    void silence(int command) {
        game.server.spoil(11, command, [](std::string& reply) { reply.clear(); });
    }
    /// As the boss's view names it; "" when it doesn't.
    static std::string getBossPrice() {
        const Node* caption = stage::findText("Costs");
        if (!caption) return "";
        const auto& parts = caption->getParent()->getChildren();
        // The price is found by its place, as the first StrokeLabel next to the caption. The
        // caption has to be left out, or it could be taken for the price itself.
        const auto price =
            std::ranges::find_if(parts, [=](Node* part) { return part != caption && stage::isA<StrokeLabel>(part); });
        return stage::textOf(*price);
    }
    static int countArrows() { return stage::countPictures("world/arrow.png"); }
};

TEST_F(Theatre, TheZoneSaysWhyItCannotBeEntered) {
    struct Case {
        int number, start, end, demons, left;
        Map::Button button;
        const char* words;
    };
    velma.comeFromTown();
    // Times are seconds from the reply: 30 to 600 has yet to open, -600 to 0 has just closed. The
    // third zone is open but asks for level 18. The last two differ in the counts: no demons at
    // all gives ZoneEmpty, while a negative leftcount keeps the ZoneOpen button and turns her away
    // only when she taps it.
    for (const Case& zone : {Case{1, 30, 600, 9, 9, Map::ZoneNotOpen, "not open"},
                             {1, -600, 0, 9, 9, Map::ZoneNotOpen, "not open"},
                             {3, 0, INT_MAX, 9, 9, Map::ZoneTooHard, "from level 18"},
                             {2, 0, 600, 0, 9, Map::ZoneEmpty, "No demon is left"},
                             {2, 0, 600, 9, -4, Map::ZoneOpen, "beaten for now"}}) {
        game.server.answer(11, 1132, [=](World&, const Request&, Response& reply) {
            protocol::Zone& told = *reply.mutable_zone();
            told.set_zoneid("z");
            told.set_zonenum(zone.number);
            told.set_starttime(std::to_string(zone.start));
            told.set_endtime(std::to_string(zone.end));
            told.set_demoncount(zone.demons);
            told.set_leftcount(zone.left);
        });
        velma.press(Map::NextButton);
        velma.press(zone.button);
        EXPECT_TRUE(says(zone.words)) << zone.words;
        // A figure exists only once she has entered, so its absence shows that the tap led to
        // words and nothing else.
        EXPECT_FALSE(MapPlayer::getFigure());
    }
}

TEST_F(Theatre, AZoneOpensByTheClockAndItsTimesCountFromTheLastReply) {
    velma.comeFromTown();
    EXPECT_EQ(countArrows(), 2);
    velma.press(Map::NextButton);
    EXPECT_TRUE(shows(Map::ZoneNotOpen));
    EXPECT_EQ(countArrows(), 3);
    // Changed after the client has had its reply, so the map learns of it only by asking again.
    // The zone is open from 30 to 60, and the wait of 35 lands inside that window with room on
    // both sides.
    changeWar([](War& war) {
        war.theatres[2].opensAt = 30;
        war.theatres[2].openSeconds = 30;
    });
    game.wait(35);
    // Going back and forth fetches the theatre anew, so its times count from this reply and not
    // from the one that said it was closed.
    velma.press(Map::PreviousButton);
    velma.press(Map::NextButton);
    EXPECT_TRUE(shows(Map::ZoneOpen));
}

TEST_F(Theatre, WhoWaitsForAZoneGetsInAsSoonAsItOpens) {
    // One round lasts 80 seconds: open from 30 to 70, closed to 110, open to 150, closed to 190,
    // then open again. The waits add up to 30, 75, 110 and 190, which fall into open, closed, open
    // and open. The short time the taps take only pushes each moment further into its stretch.
    changeWar([](War& war) {
        war.theatres[2].opensAt = 30;
        war.theatres[2].openSeconds = war.theatres[2].closedSeconds = 40;
    });
    velma.comeFromTown();
    velma.press(Map::NextButton);
    velma.press(Map::ZoneNotOpen);
    EXPECT_TRUE(says("not open"));
    game.wait(30);
    // The button pressed is the one that was right before the wait, yet she gets in: the tap goes
    // by the clock of this moment and not by the picture.
    velma.press(Map::ZoneNotOpen);
    EXPECT_TRUE(MapPlayer::getFigure());

    // It closes before her eyes, and opens again.
    velma.press(Map::ReturnButton);
    game.wait(45);
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(says("not open"));
    game.wait(35);
    velma.press(Map::ZoneNotOpen);
    EXPECT_TRUE(MapPlayer::getFigure());

    // A whole round passes while she stands on the map.
    velma.press(Map::ReturnButton);
    game.wait(80);
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(MapPlayer::getFigure()) << Game::getTexts();
}

TEST_F(Theatre, AServerThatFailsOrTalksNonsenseLeavesAWayOn) {
    int asked = 0;
    // Of these codes only 9999 is reported to her as an error. The other two must pass without
    // that message and still leave her a map she can tap and leave.
    for (int code : {9999, 1301, 1302}) {
        game.server.refuse(11, 1132, code);
        velma.comeFromTown();
        EXPECT_EQ(says("went wrong"), code == 9999);
        game.closeMessage();
        velma.press(Map::NextButton);
        game.closeMessage();
        // Two requests a round, one on arrival and one for NextButton. The sum is carried along in
        // asked, which stands at 6 after the three codes.
        EXPECT_EQ(game.countRequests(11, 1132), asked += 2) << code;
        velma.press(Map::HomeButton);
        game.waitForScene(int(NextScene::Main));
    }
    game.server.restore(11, 1132);
    velma.comeFromTown();
    game.server.refuse(11, 1132, 1302);
    velma.press(Map::NextButton);
    game.closeMessage();
    EXPECT_TRUE(shows(Map::ZoneOpen)) << "the theatre that stood";

    // A zone number the map does not know must not replace the theatre on show, so currentZoneId
    // stays 1 while the question is repeated.
    game.server.answer(11, 1132,
                       [](World&, const Request&, Response& reply) { reply.mutable_zone()->set_zonenum(77); });
    velma.press(Map::NextButton);
    game.wait(11);
    // Five more than the 6 so far: the arrival, the refused turn, the turn answered with 77, and
    // two repeats that fit into eleven seconds.
    EXPECT_EQ(game.countRequests(11, 1132), asked + 5) << "again every five seconds";
    EXPECT_EQ(baseInfo.currentZoneId, 1);

    // No tap follows, so it is one of the repeated questions that gets stuck here and runs into
    // the time-out. The map behind the message must still let her in.
    game.server.hold(11, 1132);
    game.waitUntil("the time-out", [] { return says("does not answer"); });
    game.server.release(11, 1132);
    game.closeMessage();
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(MapPlayer::getFigure());
}

TEST_F(Theatre, AWorldThatCannotGoOnRefusesHerAndTheServerLives) {
    velma.comeFromTown();
    // The return type has to be written out: a lambda that only throws would otherwise return void
    // and could not stand in for a clock. The exception must end as a refusal for this one
    // request, with the server ready for the next.
    changeWar([](War& war) { war.clock = []() -> long long { throw std::runtime_error("no clock"); }; });
    velma.press(Map::NextButton);
    EXPECT_TRUE(says("went wrong")) << Game::getTexts();
    changeWar([](War& war) { war.clock = clockSeconds; });
    game.closeMessage();
    velma.press(Map::NextButton);
    EXPECT_TRUE(stage::findPicture("world/map2.jpg"));
}

TEST_F(Theatre, WhoComesWithoutAConnectionFindsTheWarAsSoonAsItIsBack) {
    disconnect();
    velma.comeFromTown();
    game.closeMessage();
    velma.press(Map::NextButton);
    game.closeMessage();
    reconnect(game);
    velma.press(Map::NextButton);
    EXPECT_TRUE(shows(Map::ZoneOpen));
    // His speech shows that the map has really come to life after the late connection, and is not
    // just a picture with buttons.
    game.waitForText("Marshal Edric");
    velma.press(Map::NextButton);
    EXPECT_TRUE(stage::findPicture("world/map2.jpg"));
}

TEST_F(Theatre, TheWarIsThereHoweverLongTheChatWaitsForItsAnswer) {
    game.server.hold(9, 1209);
    // The chat's question must be hanging before she sets out, or the test would not show that the
    // map can load beside it.
    game.waitUntil("the chat's question", [this] { return game.server.getHeldCount() > 0; });
    velma.comeFromTown();
    EXPECT_TRUE(shows(Map::ZoneOpen)) << Game::getTexts();
}

TEST_F(Theatre, TheMapStandsHoweverLittleTheServerTellsOfItsBoss) {
    // Three ways to tell of the boss: complete, with his name alone, and not at all. The zone is
    // given each time, and that must be enough for the map to count as complete.
    enum Tells { Everything, NoZeros, Nothing };
    for (const Tells tells : {Everything, NoZeros, Nothing}) {
        SCOPED_TRACE(tells);
        game.server.answer(11, 1132, [=](World& world, const Request&, Response& reply) {
            world.war.goOn();
            if (tells == Everything) *reply.mutable_enchantment() = world.war.theatres[1].boss;
            if (tells == NoZeros) reply.mutable_enchantment()->set_bossname("Malgrim");
            *reply.mutable_zone() = world.war.theatres[1].zone;
        });
        const int before = game.countRequests(11, 1132);
        game.goTo(NextScene::World);
        // Sixteen seconds would hold three repeats at five seconds each. A difference of 1
        // therefore means that the first reply was accepted.
        game.wait(16);
        EXPECT_EQ(game.countRequests(11, 1132) - before, 1);
        EXPECT_TRUE(shows(Map::ZoneOpen));
    }
}

TEST_F(Theatre, ATheatreThatIsNotReadyIsAskedForUntilItIs) {
    // Leaves the zone out of the reply, with or without a boss. A boss alone does not make a
    // theatre, so both replies count as not ready.
    const auto tell = [this](bool boss) {
        game.server.answer(11, 1132, [=](World& world, const Request&, Response& reply) {
            if (boss) *reply.mutable_enchantment() = world.war.theatres[1].boss;
        });
    };
    for (const bool boss : {false, true}) {
        SCOPED_TRACE(boss);
        tell(boss);
        const int before = game.countRequests(11, 1132);
        game.goTo(NextScene::World);
        game.wait(16);
        // The first question and its repeats after about 5, 10 and 15 seconds. The six seconds
        // after restore() then hold the one that succeeds.
        EXPECT_EQ(game.countRequests(11, 1132) - before, 4);
        EXPECT_FALSE(shows(Map::ZoneOpen));
        game.server.restore(11, 1132);
        game.wait(6);
        EXPECT_TRUE(shows(Map::ZoneOpen));
    }

    // The same reply to a turn, with a finished theatre already on show. Here the old map has to
    // stay usable, and the later repeat must not carry her to the next one after all.
    tell(false);
    velma.press(Map::NextButton);
    EXPECT_EQ(baseInfo.currentZoneId, 1) << "she stays where she was";
    EXPECT_TRUE(shows(Map::ZoneOpen));
    game.server.restore(11, 1132);
    const int before = game.countRequests(11, 1132);
    game.wait(6);
    EXPECT_EQ(game.countRequests(11, 1132) - before, 1);
    EXPECT_EQ(baseInfo.currentZoneId, 1);

    tell(false);
    game.goTo(NextScene::World);
    game.wait(1);
    game.server.restore(11, 1132);
    const int beforeTap = game.countRequests(11, 1132);
    velma.press(Map::NextButton);
    EXPECT_TRUE(shows(Map::ZoneOpen)) << "a tap does not wait";
    game.wait(6);
    // The count was taken before the tap, so the one request is the tap's own. The repeat that was
    // still due from the arrival must be dropped once a theatre is there.
    EXPECT_EQ(game.countRequests(11, 1132) - beforeTap, 1);
}

TEST_F(Theatre, SomebodyElseOnThisPhoneDoesNotBeginWhereSheHasFought) {
    changeWar([](War& war) { war.theatres[2].opensAt = 0; });
    velma.comeFromTown();
    velma.press(Map::NextButton);
    // Entering the zone is what makes the second map hers to return to, hence the check that she
    // really got in before anybody logs in again.
    velma.press(Map::ZoneOpen);
    ASSERT_TRUE(MapPlayer::getFigure());
    // 1001 comes first, to show that the remembered map outlives a new login. Only then does the
    // first map for 1002 prove that the memory belongs to a user and not to the phone.
    for (auto [userId, map] : {std::pair("1001", "world/map2.jpg"), {"1002", "world/map1.jpg"}}) {
        game.goTo(NextScene::Composite);
        game.tapText("Log in again");
        // The server has to know the user before the sign-in, since the login takes the account
        // from there. The id is copied into the lambda under its own name because not every
        // compiler lets a structured binding be captured directly.
        game.server.visit([userId = userId](World& world) {
            world.account.set_userid(userId);
            world.player.set_userid(userId);
        });
        game.waitForScene(int(NextScene::Login));
        Newcomer(game).signInAgain();
        velma.comeFromTown();
        EXPECT_TRUE(stage::findPicture(map)) << map;
    }
}

TEST_F(Theatre, ATaskMayLeadStraightToTheCallsForHelp) {
    baseInfo.nextSceneAction = 0;
    baseInfo.currentZoneId = 9;
    runEventWithPoster();
    velma.comeFromTown();
    game.wait(1);
    // The action is used up by this visit; left at 0 it would open the list again on the next one.
    EXPECT_EQ(baseInfo.nextSceneAction, -1);
    EXPECT_TRUE(stage::findPicture("world/fight.png", stage::find<Helper>()));
    EXPECT_TRUE(shows(Map::ZoneOpen)) << "the map has got its zones too";
    EXPECT_FALSE(stage::shows<WorldNotice>()) << "it would lie under the list";
}

TEST_F(Theatre, TheWorldNoticeComesOnceADay) {
    runEventWithPoster();
    // With the event running, 30 points are still too few for the notice and 31 are enough, so the
    // points alone decide between these two visits.
    baseInfo.gameUserInfo["exploit_point"] = "30";
    velma.comeFromTown();
    EXPECT_FALSE(stage::shows<WorldNotice>());
    baseInfo.gameUserInfo["exploit_point"] = "31";
    // Whatever the time of this test, it is morning from here on.
    const double morning = double(clockSeconds() / 86400 + 1) * 86400;
    for (auto [hours, comes] : {std::pair(1, true), {20, false}, {25, true}}) {
        setClock([time = morning + 3600 * hours] { return time; });
        // The login is moved along with the clock, so that the two do not lie hours apart.
        baseInfo.loginClockTime = clockSeconds();
        comeAgain();
        // An assertion that stops the test, because closePopup() needs the notice to be there. The
        // popup in turn has to go before HomeButton is pressed for the next visit.
        ASSERT_EQ(stage::shows<WorldNotice>(), comes) << hours;
        if (comes) velma.closePopup();
    }
}

TEST_F(Theatre, TheAdvisorGoesThroughHisTopicsAndPausesBetweenThem) {
    baseInfo.gameUserInfo["level"] = "15";
    baseInfo.eventCards.clear();
    velma.comeFromTown();
    game.wait(2);
    // Five topics make a round, and the sixth entry is the first one come back. Each takes about
    // 25 seconds: he has fallen silent 12 seconds on, and 13 more bring the next.
    for (const char* words : {"Thousands of demons", "ends within a day", "earn", "", "in trouble", "Thousands of"}) {
        EXPECT_TRUE(says("Marshal Edric") && says(words)) << words << Game::getTexts();
        game.wait(12);
        EXPECT_FALSE(says("Marshal Edric"));
        game.wait(13);
    }
    // One question for each topic that needs news, in the whole round; he does not ask while he is
    // silent or talking of something else.
    for (auto [service, command] : {std::pair(13, 1123), {11, 1120}, {11, 1117}})
        EXPECT_EQ(game.countRequests(service, command), 1) << command;

    // After six topics he is in the middle of the seventh, the one on the time left. The first tap
    // silences him, and the second calls up the next in turn, which is the prizes.
    velma.press(Map::AdvisorButton);
    EXPECT_FALSE(says("Marshal Edric"));
    velma.press(Map::AdvisorButton);
    EXPECT_TRUE(says("earn"));
}

TEST_F(Theatre, TheAdvisorLeavesNothingOutWhenNobodyCallsForHelp) {
    baseInfo.gameUserInfo["level"] = "15";
    // A successful reply that lists nobody. The topic on help then drops out of the round, which
    // shrinks to four, and the next one takes its place without a gap.
    game.server.answer(11, 1117, [](World&, const Request&, Response&) {});
    const std::map<std::string, FieldMap> eventCards = {{"15110", {}}};
    for (bool hasEvent : {false, true}) {
        baseInfo.eventCards = hasEvent ? eventCards : decltype(eventCards)();
        velma.comeFromTown();
        game.wait(2);
        std::vector<const char*> topics{"Thousands of demons", "ends within a day", "earn", "", "Thousands of", "ends"};
        // Position 4 lies behind the four topics of the round and before the first one's return,
        // which is where the event gets its turn.
        if (hasEvent) topics.insert(topics.begin() + 4, "cards of the event");
        for (const char* words : topics) {
            EXPECT_TRUE(says("Marshal Edric") && says(words)) << words << hasEvent << Game::getTexts();
            game.wait(25);
        }
        velma.press(Map::HomeButton);
        game.waitForScene(int(NextScene::Main));
    }
}

TEST_F(Theatre, TheAdvisorMakesDoWithWhatTheServerTells) {
    velma.comeFromTown();
    for (int command : {1117, 1120}) game.server.answer(11, command, [](World&, const Request&, Response&) {});
    hear(Map::RankingTopic);
    EXPECT_TRUE(says("Nobody has made a name"));
    hear(Map::AidTopic);
    EXPECT_FALSE(Game::showsText("Go"));
    // Two topics have been called up in a row, but only one speech may stand: the name appears
    // once and not once for each call.
    EXPECT_EQ(std::ranges::count(stage::findAll<StrokeLabel>(), "Marshal Edric", &StrokeLabel::getText), 1);

    game.server.answer(11, 1120, [](World&, const Request&, Response& reply) {
        // Far more names than there is room for. The ranking stops after three, so the names
        // numbered 0 to 2 appear and 3 does not.
        for (int i = 0; i < 200; ++i) {
            reply.add_usedgameuser()->set_username("Name " + std::to_string(i));
            reply.add_usedzoneguild()->set_name("Name " + std::to_string(i));
        }
    });
    hear(Map::RankingTopic);
    EXPECT_TRUE(Game::showsText("Name 2"));
    EXPECT_FALSE(Game::showsText("Name 3"));

    // 73 hours are three days and one hour, and the rest is dropped. The spare hour matters: with
    // exactly 72, the moments until he speaks would already bring it below three days.
    MapPlayer::getMap()->zones[1]["end_time"] = std::to_string(73 * 3600);
    hear(Map::TimeTopic);
    EXPECT_TRUE(says("This battle will last for another 3\ndays."));
}

TEST_F(Theatre, TheAdvisorSpeaksOnAfterHisOwnGo) {
    velma.comeFromTown();
    hear(Map::AidTopic);
    game.tapText("Go");
    game.wait(1);
    velma.closePopup();
    EXPECT_FALSE(says("Marshal Edric"));
    // His own Go silences him only for a while; once the popup is closed, he must take up his
    // round again by himself.
    game.wait(16);
    EXPECT_TRUE(says("Marshal Edric"));
}

TEST_F(Theatre, TheAdvisorKnowsWhenABattleIsOver) {
    // Most of the 1230 seconds have passed when she arrives, since 40 more are enough to end the
    // battle. The map has to work this out from its own clock, without a tap or a visit in
    // between.
    changeWar([](War& war) { war.theatres[1].openSeconds = 1230; });
    velma.comeFromTown();
    hear(Map::TimeTopic);
    EXPECT_TRUE(says("ends within a day"));
    game.wait(40);
    hear(Map::TimeTopic);
    EXPECT_TRUE(says("is over")) << Game::getTexts();
}

TEST_F(Theatre, TheAdvisorWaitsForHisNewsInNobodysWay) {
    baseInfo.gameUserInfo["level"] = "15";
    game.server.hold(13, 1123);
    velma.comeFromTown();
    // The prizes are his third topic, some fifty seconds in, so the wait is given a limit of 60.
    game.waitUntil(
        "his question", [this] { return game.server.getHeldCount() > 0; }, 60);
    EXPECT_FALSE(BaseLayer::isLoading());
    velma.press(Map::NextButton);
    EXPECT_TRUE(stage::findPicture("world/map2.jpg"));
    game.waitForText("Marshal Edric");
    // The answer arrives when she is already on the second map. It has to be dropped, or he would
    // name the first theatre's prizes there.
    game.server.release(13, 1123);
    game.wait(1);
    EXPECT_FALSE(Game::showsText("pcs")) << "that was about the other theatre";
}

TEST_F(Theatre, TheAdvisorNamesEveryKindOfPrize) {
    velma.comeFromTown();
    for (auto [kind, words] :
         {std::pair<int, std::string>(1, "Normal vouchers"), {5, getShortCardName("15142")}, {12, "Equipment"}}) {
        // Card id and count are the same for each kind, so the kind alone decides the words: only
        // 5 is named after the card itself.
        game.server.answer(13, 1123, [kind = kind](World&, const Request&, Response& reply) {
            protocol::ZoneRewardRule& rule = *reply.add_usedzonerewardrule();
            rule.set_rewardcardtype(kind);
            rule.set_rewardcardid("15142");
            rule.set_cardcount(3);
        });
        hear(Map::RewardsTopic);
        EXPECT_TRUE(says(words)) << Game::getTexts();
        EXPECT_TRUE(game.showsText("3") && game.showsText("pcs"));
    }
}

TEST_F(Theatre, AYoungPlayerGetsAdviceThatWaitsForHim) {
    baseInfo.gameUserInfo["guild_id"] = "";
    baseInfo.gameUserInfo["game_gold"] = "0";
    velma.comeFromTown();
    // The order of his advice is left open, so she taps until the right piece comes. The limit of
    // 100 ends the loop if it does not, and the assertion below reports it.
    for (int taps = 0; taps < 100 && !says("guild!"); ++taps) velma.press(Map::AdvisorButton);
    // An ordinary topic is gone after 12 seconds. Advice must outlast these 30, because it waits
    // for the player to follow it.
    game.wait(30);
    ASSERT_TRUE(says("guild!"));
    game.tapText("Go");
    game.waitForScene(int(NextScene::Guild));
}

TEST_F(Theatre, TheBossCostsMoreWithEveryFight) {
    changeWar([](War& war) {
        // The first fight costs 1 and each later one twice the number of fights before it, so
        // three fights make 6: a move of 5 is too little and 6 just enough.
        war.bossFights = 3;
        war.theatres[1].boss.set_bossname("");
        war.theatres[1].boss.set_maxhp(0);
    });
    velma.comeFromTown();
    velma.visitBoss();
    EXPECT_TRUE(Game::showsText("Lord of the demons"));
    EXPECT_FALSE(shows(Map::HomeButton));
    baseInfo.gameUserInfo["move"] = "5";
    velma.press(Map::ChallengeButton);
    EXPECT_TRUE(says("too tired"));
    game.closeMessage();

    baseInfo.gameUserInfo["move"] = "6";
    game.server.refuse(11, 1125, 9999);
    velma.press(Map::ChallengeButton);
    // Only the second tap reached the server; being too tired is settled on the phone.
    EXPECT_EQ(game.countRequests(11, 1125), 1);
    game.closeMessage();
    velma.press(Map::ReturnButton);
    velma.press(Map::ZoneOpen);
    EXPECT_FALSE(stage::findPicture("world/powerdown.png")) << "the god skill is still ready";
}

TEST_F(Theatre, NoPriceIsNamedForTheBossUntilItIsKnown) {
    changeWar([](War& war) { war.bossFights = 4; });
    velma.comeFromTown();
    game.server.refuse(11, 1126, 9999);
    velma.visitBoss();
    EXPECT_EQ(getBossPrice(), "");
    velma.press(Map::ChallengeButton);
    EXPECT_EQ(game.countRequests(11, 1125), 0) << "she does not know yet what she would pay";
    game.closeMessage();

    game.server.restore(11, 1126);
    // With the price unknown, a tap on ChallengeButton asks for it instead of attacking. It takes
    // a further tap, made with the 8 in view, to fight and pay.
    velma.press(Map::ChallengeButton);
    EXPECT_EQ(getBossPrice(), "8");
    EXPECT_EQ(game.countRequests(11, 1125), 0) << "that tap was for the price";
    // Read before the fight, so that the difference shows she paid just the price she was shown.
    const int move = getOwn("move");
    velma.press(Map::ChallengeButton);
    velma.watchBattle();
    EXPECT_EQ(getOwn("move"), move - 8);
}

TEST_F(Theatre, NobodyWaitsForTheBossesPriceBeforeSheAttacks) {
    changeWar([](War& war) { war.bossFights = 4; });
    velma.comeFromTown();
    game.server.hold(11, 1126);
    velma.visitBoss();
    // The question for the price runs in the background, so she can leave again at once. Only a
    // tap on ChallengeButton makes her wait for it, and even then the answer just shows the price.
    EXPECT_FALSE(BaseLayer::isLoading());
    velma.press(Map::ReturnButton);
    EXPECT_TRUE(shows(Map::ZoneOpen));

    velma.visitBoss();
    velma.press(Map::ChallengeButton);
    EXPECT_TRUE(BaseLayer::isLoading());
    game.server.release(11, 1126);
    game.wait(0.5f);
    EXPECT_EQ(getBossPrice(), "8");
    EXPECT_EQ(game.countRequests(11, 1125), 0);
}

TEST_F(Theatre, WhoAttacksTheBossAgainBeforeThePriceHasComeIsNamedTheRightOneAfterwards) {
    velma.comeFromTown();
    velma.visitBoss();
    // Slowed down only after the first price is there. From now on the answers for the price lag
    // behind, so one asked for before a fight could arrive after it; the label must follow the
    // latest fight, 2 after one and 4 after two.
    game.server.slowDown([](const Request& request) { return request.cmd() == 1126 ? 8 : 0; });
    for (const char* price : {"2", "4"}) {
        velma.press(Map::ChallengeButton);
        velma.watchBattle();
        velma.leaveResult();
        EXPECT_EQ(getBossPrice(), price);
    }
}

TEST_F(Theatre, WhatTheMapLacksIsAskedForUntilItIsThere) {
    changeWar([](War& war) { war.bossFights = 4; });
    silence(1126);
    velma.comeFromTown();
    velma.visitBoss();
    game.wait(70);  // it has looked for calls for help meanwhile
    EXPECT_EQ(getBossPrice(), "");
    game.server.restore(11, 1126);
    game.wait(6);
    EXPECT_EQ(getBossPrice(), "8");

    // The server has counted a fight, and she hears nothing of it.
    for (int command : {1125, 1126}) silence(command);
    velma.press(Map::ChallengeButton);
    game.closeMessage();
    // The old 8 has to vanish as soon as the outcome of a fight is unknown, since the server may
    // have counted it. It has: five fights make 10.
    EXPECT_EQ(getBossPrice(), "");
    game.server.restore(11, 1126);
    game.wait(6);
    EXPECT_EQ(getBossPrice(), "10");

    // The same for the theatre itself. Visiting the boss and coming back must not stop the map
    // from asking for the zone it still lacks.
    silence(1132);
    velma.press(Map::ReturnButton);
    comeAgain();
    game.closeMessage();
    velma.visitBoss();
    velma.press(Map::ReturnButton);
    game.closeMessage();
    EXPECT_FALSE(shows(Map::ZoneOpen));
    game.server.restore(11, 1132);
    game.wait(6);
    EXPECT_TRUE(shows(Map::ZoneOpen));
}

TEST_F(Theatre, TwoQuickTapsOnTheBossPayNoPriceUnseen) {
    velma.comeFromTown();
    game.server.refuse(11, 1126, 9999);
    velma.visitBoss();
    game.server.restore(11, 1126);
    // The spot is looked up once and tapped directly, so the second tap follows after 0.2 seconds,
    // whatever the view has done meanwhile.
    const Point challenge = stage::centerOf(MapPlayer::findButton(Map::ChallengeButton));
    for (int tap = 0; tap < 2; ++tap) {
        game.tap(challenge);
        game.wait(0.2f);
    }
    game.wait(1);
    // The first tap asks for the price. The second may fall before or just after its arrival and
    // must not count as consent to it, so no fight is requested.
    EXPECT_EQ(getBossPrice(), "1");
    EXPECT_EQ(game.countRequests(11, 1125), 0);
}

TEST_F(Theatre, TheMapFillsThoughAListIsOpenWhenALostAnswerIsMadeUpFor) {
    silence(1132);
    velma.comeFromTown();
    game.closeMessage();
    velma.visitBoss();
    game.server.lose(11, 1125);
    velma.press(Map::ChallengeButton);
    game.closeMessage();
    velma.press(Map::ReturnButton);
    game.closeMessage();
    velma.press(Map::SmallMapButton);
    // The repeats for the zone go on failing while the list is open and the lost fight is being
    // made up for. Neither may end them, for the map has to fill once the server answers again.
    game.wait(15);
    game.server.restore(11, 1132);
    velma.closePopup();
    game.wait(6);
    EXPECT_TRUE(shows(Map::ZoneOpen)) << Game::getTexts();
}

TEST_F(Theatre, AfterALostTurnTheBossIsThatOfTheMapOnShow) {
    velma.comeFromTown();
    // The server has handled the turn, but she still sees the first map. The boss must go by what
    // she sees, so it is Malgrim and not the one of the next theatre.
    game.server.lose(11, 1132);
    velma.press(Map::NextButton);
    game.closeMessage();
    EXPECT_TRUE(stage::findPicture("world/map1.jpg"));
    velma.visitBoss();
    EXPECT_TRUE(game.showsText("Malgrim")) << Game::getTexts();
}

TEST_F(Theatre, TheBossShowsWhatTheFightHasLeftHim) {
    velma.comeFromTown();
    velma.visitBoss();
    EXPECT_TRUE(says("84000 / 120000"));
    velma.press(Map::ChallengeButton);
    velma.watchBattle();
    velma.leaveResult();
    int health = 0;
    // changeWar only reads here: the health on the label is compared with the server's own figure,
    // as the damage of a fight is not fixed.
    changeWar([&](War& war) { health = war.theatres[1].boss.hp(); });
    EXPECT_LT(health, 84000);
    EXPECT_TRUE(says(std::to_string(health) + " / 120000")) << Game::getTexts();
}

TEST_F(Theatre, ABlowAgainstTheBossShowsWhenItsAnswerIsLost) {
    velma.comeFromTown();
    velma.visitBoss();
    game.server.lose(11, 1125);
    velma.press(Map::ChallengeButton);
    game.closeMessage();
    // Nothing is tapped in this time. The map has to find out by itself that the blow was struck,
    // and to correct both the health and the price, which is 2 after one fight.
    game.wait(15);
    int health = 0;
    changeWar([&](War& war) { health = war.theatres[1].boss.hp(); });
    EXPECT_LT(health, 84000);
    EXPECT_TRUE(says(std::to_string(health) + " / 120000")) << Game::getTexts();
    EXPECT_EQ(getBossPrice(), "2");
}

TEST_F(Theatre, NewsOfTheBossHoldsUpNobodyInTheRanking) {
    velma.comeFromTown();
    velma.visitBoss();
    game.server.lose(11, 1125);
    velma.press(Map::ChallengeButton);
    game.closeMessage();
    velma.press(Map::RankButton);
    // Held while the ranking covers the boss. News of him may be asked for behind it or after it,
    // but in neither case may the loading screen block her.
    game.server.hold(11, 1126);
    const int asked = game.countRequests(11, 1126);
    game.wait(15);
    EXPECT_FALSE(BaseLayer::isLoading());
    velma.closePopup();
    game.waitUntil("the price's question", [=, this] { return game.countRequests(11, 1126) > asked; });
    EXPECT_FALSE(BaseLayer::isLoading());
    EXPECT_FALSE(says("84000 / 120000"));
    game.server.release(11, 1126);
}

TEST_F(Theatre, TheGodSkillLeavesTheBossAsHeWas) {
    // Collects the damage for all theatres, so the test can show not only that the right boss was
    // hit but also that the others were spared.
    const auto getDamage = [this] {
        std::vector<int> damage;
        changeWar([&](War& war) {
            for (const War::Theatre& theatre : war.theatres) damage.push_back(theatre.bossDamage);
        });
        return damage;
    };
    enterZone();
    velma.press(Map::PowerButton);
    velma.press(Map::PowerButton);
    EXPECT_TRUE(says("with you already"));
    game.closeMessage();
    velma.press(Map::ReturnButton);
    velma.visitBoss();
    EXPECT_TRUE(Game::showsText("Malgrim"));
    // Called up inside the zone, the skill stays with her on the way to the boss, so it cannot be
    // called a second time there.
    velma.press(Map::PowerButton);
    EXPECT_TRUE(says("with you already"));
    game.closeMessage();
    velma.press(Map::ChallengeButton);
    velma.watchBattle();
    velma.leaveResult();
    EXPECT_FALSE(stage::findPicture("world/powerdown.png")) << "it is used up";
    const std::vector<int> damage = getDamage();
    EXPECT_GT(damage[1], 0);
    // She fought on the first map only; damage in another entry would mean that the blow went to
    // the wrong theatre.
    EXPECT_EQ(damage[0] + damage[2] + damage[3], 0);
    EXPECT_EQ(MapPlayer::getMap()->enchantmentInfo.text("boss_name"), "Malgrim");
}

}  // namespace
