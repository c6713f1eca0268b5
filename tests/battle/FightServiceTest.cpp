// What the fight service asks the server for, and what it makes of the answers.

#include "battle/FightService.h"

#include "events/EventService.h"
#include "server/Cards.h"
#include "server/Catalogue.h"
#include "support/ServerTest.h"

// The references bind to static members of the service, so a test writes the very parameters that
// the next request is made of and reads the record that the last answer left behind.
class FightThreads : public ServerTest {
protected:
    // Members are bound before this body runs, so the assignment empties the service's own static
    // parameters. Without it a battle id or a skill of one test would go into the requests of the
    // next.
    FightThreads() {
        std::lock_guard lock(baseInfo.mutex);
        params = {};
        params.userId = "1001";
    }

    // Hides the template of the base so that tests need not name the service. It takes what the
    // starting call returned and gives 0 or the error code of the server, such as 902.
    int finish(bool started) { return ServerTest::finish<FightService>(started); }
    /// Asks once more, the way a battle does when it has been watched.
    void watchToTheEnd() {
        // The id names the battle that is already on the server, and done asks for its outcome
        // instead of a new battle. The skill positions must go, or skills that were already fired
        // would be sent along.
        params.battleId = battle.battleid();
        params.strongStartRound = params.strongStartCardRound = params.done = 1;
        params.skillPositions.clear();
    }

    FightService* service = FightService::getInstance();
    _Fight_Params& params = FightService::fightParams;
    const protocol::Battle& battle = FightService::battle;
};

/// Health as the bars show it when every number of the record has been counted.
static std::pair<int, int> countHealth(const protocol::Battle& battle) {
    // Hero 2 is at index 0 and hero 1 at index 1, so that the flag of a turn can serve as an index
    // further down.
    int health[] = {battle.hero2().curhp(), battle.hero1().curhp()};
    for (const protocol::Round& round : battle.round()) {
        // At the beginning of a round damage1 is what hero 1 deals, so it is taken from hero 2.
        // The end of a round is the other way about: there the number tells who is cured or
        // poisoned.
        for (const auto& damage : round.begin().damage1()) health[0] -= damage.damagemagic();
        for (const auto& damage : round.begin().damage2()) health[1] -= damage.damagemagic();
        for (const protocol::Round_Card& turn : round.card())
            for (const protocol::Round_Damage& damage : turn.damage()) {
                // When hero 1 strikes, !true is 0 and the blow goes to hero 2, while index 1 gets
                // what he sucked and pays what was reflected. A blow of 300 and 20 that sucks 50
                // makes it 320 less for hero 2 and 50 more for hero 1.
                health[!turn.ishero1()] -= damage.damagephysical() + damage.damagemagic();
                health[turn.ishero1()] += damage.suckhp() - damage.reflectphysical() - damage.reflectmagic();
            }
        health[1] += round.end().curehp1() - round.end().damagepoison1();
        health[0] += round.end().curehp2() - round.end().damagepoison2();
    }
    // Turns the order round to hero 1 first. The last blow may take more than was left, so a
    // negative sum counts as 0, as the record has it.
    return {std::max(health[1], 0), std::max(health[0], 0)};
}

// Puts every way of starting a battle through the same check, in one test, because the wins are
// counted over all of them and a later fight uses the demon of an earlier one.
TEST_F(FightThreads, EveryKindOfBattleHasARecordThatAddsUp) {
    int wins = 0;
    // The battle has been started by the time this runs, as its argument is the starting call. A
    // failed ASSERT leaves only the lambda, so the remaining kinds are still tried.
    const auto check = [&](const char* kind, bool started) {
        SCOPED_TRACE(kind);
        ASSERT_EQ(finish(started), 0);
        EXPECT_FALSE(battle.battleid().empty());
        ASSERT_FALSE(battle.hero1().card().empty() || battle.hero2().card().empty());
        EXPECT_EQ(battle.hero1().card(0).position(), 0) << "the leader comes first";
        EXPECT_GE(battle.round_size(), 1);
        EXPECT_EQ(countHealth(battle), std::pair(battle.hero1().lefthp(), battle.hero2().lefthp()));
        // Whoever loses must have nothing left, so a battle cannot be decided while both still
        // stand.
        EXPECT_EQ(battle.ishero1win() ? battle.hero2().lefthp() : battle.hero1().lefthp(), 0);
        wins += battle.ishero1win();
    };
    params.targetId = "15140010101";
    check("story", service->StoryFight());
    params.targetId = "19990010102";
    check("trial", service->CarbonFight());
    params.targetId = "3";
    check("tower", service->DemoTowerFight());
    check("demonstration", service->DemoFight());
    params.strongAutoStart = 1;
    server.visit([](World& world) { world.war.roaming = {5}; });  // it lives to be attacked again
    for (int mode : {1, 2, 3, 4}) {
        params.mode = mode;
        params.targetId = "1";
        check("demon in a zone", service->WorldFight());
    }
    // The last zone fight left the id of its demon in the reward. Mode 5 takes that id where modes
    // 1 to 4 take a zone, and it has to be read before the next battle replaces the reward.
    params.targetId = FightService::reward.text("fight_id");
    params.mode = 5;
    check("known demon", service->WorldFight());
    check("assault", service->AssaultFight());
    check("boss", service->BossFight());
    for (int opponent : {1, 2, 3}) {
        check("arena", service->challengePlayer(opponent));
        // Ends the rest after a challenge, so that the next opponent can be challenged at once.
        server.visit([](World& world) { world.arena.restEnd = 0; });
    }
    check("another player", service->PKFight("1002"));
    check("replay", service->startReplay("1"));
    // Sixteen battles are counted. The bounds are wide, but they fail if one side wins nearly
    // everything.
    EXPECT_GE(wins, 4);
    EXPECT_LE(wins, 12);
}

TEST_F(FightThreads, TheEventsHeroesAreStrongerOnTheMap) {
    server.visit([](World& world) { world.player.set_usergroupid("2"); });
    // Expects rather than asserts, because ASSERT returns nothing and cannot be used in a lambda
    // that gives a value. The id makes sure that it is the event's hero who is compared.
    const auto getLeader = [&](bool started) {
        EXPECT_EQ(finish(started), 0);
        EXPECT_EQ(battle.hero1().card(0).id(), "15132");
        return std::pair(battle.hero1().card(0).hp(), battle.hero1().card(0).atk());
    };
    params.targetId = "15140010101";
    const auto [hp, atk] = getLeader(service->StoryFight());
    params.targetId = "1";
    params.mode = 1;
    const auto onMap = getLeader(service->WorldFight());
    ASSERT_EQ(ServerTest::finish<EventService>(EventService::getInstance()->getEventCard()), 0);
    const FieldMap& boost = EventService::mresult.at("15132");
    // The boosts are percentages of the whole value and not additions: an hp_up of 150 makes 450
    // out of 300. The story fight gives the plain values to compare with.
    EXPECT_EQ(onMap, std::pair(hp * boost.number("hp_up") / 100, atk * boost.number("atk_up") / 100));
    EXPECT_GT(onMap.first, hp);
}

TEST_F(FightThreads, BigSkillsChangeOnlyWhatTheyFollow) {
    params.targetId = "15140010203";
    ASSERT_EQ(finish(service->StoryFight()), 0);
    // This has to be a copy, as battle refers to the static record that the next answer
    // overwrites.
    const protocol::Battle before = battle;

    params.battleId = battle.battleid();
    // Rounds are counted from 1, so this is round(1) of the record. The 3 is the number of turns
    // that have been seen: card(0) to card(2) must stay as they were, and the first big skill
    // becomes card(3).
    params.strongStartRound = 2;
    params.strongStartCardRound = 3;
    params.skillPositions = {2, 1};
    ASSERT_EQ(finish(service->battleSkill()), 0);
    EXPECT_EQ(battle.round(0).SerializeAsString(), before.round(0).SerializeAsString());
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(battle.round(1).card(i).SerializeAsString(), before.round(1).card(i).SerializeAsString());
    const protocol::Round_Card& first = battle.round(1).card(3);
    // The first of the skills that strike together carries their number. They come in the order in
    // which they were asked for, 2 before 1, and not by place.
    EXPECT_EQ(first.strongattackcount(), 2);
    EXPECT_TRUE(first.ishero1() && first.cardposition() == 2 && battle.round(1).card(4).cardposition() == 1);
    EXPECT_EQ(countHealth(battle), std::pair(battle.hero1().lefthp(), battle.hero2().lefthp()));

    const protocol::Battle seen = battle;
    watchToTheEnd();
    ASSERT_EQ(finish(service->StoryFight()), 0);
    // Asking for the outcome must not fight the battle anew, or the player would be told another
    // end than he has watched.
    EXPECT_EQ(battle.SerializeAsString(), seen.SerializeAsString());
    ASSERT_TRUE(battle.ishero1win());
    EXPECT_EQ(FightService::reward.text("status"), "1");
    EXPECT_EQ(FightService::reward.text("user_id"), "1001");
    EXPECT_EQ(FightService::vmapUserLevelList.size(), 1u);

    params.battleId = "none";
    EXPECT_EQ(finish(service->battleSkill()), 902);
    EXPECT_EQ(battle.SerializeAsString(), seen.SerializeAsString()) << "a refusal leaves the record alone";
}

class NewcomersThreads : public FightThreads {
protected:
    struct Card {
        const char* cardId;
        int level;
    };

    /// Of the first thirty levels, with these cards by place.
    int countWins(const std::vector<Card>& group) {
        // Works on the server's world directly, so the cards need not be won or trained by
        // requests.
        server.visit([&](World& world) {
            world.createPlayer("Robin", "0");
            protocol::UserCardGroup& places = world.groups.front();
            places.clear_usedusercard();
            for (const Card& card : group) {
                protocol::UserCard& owned = addCard(world, card.cardId);
                setCard(owned, card.cardId, card.level);
                protocol::UserCard& place = *places.add_usedusercard();
                place.set_id(owned.id());
                // The place has been added already, so the size less one is its index: the first
                // card of the group gets 0, which is the leader's place.
                place.set_position(places.usedusercard_size() - 1);
            }
        });
        params.strongAutoStart = 1;
        params.targetId = "15140010101";
        int wins = 0;
        for (int level = 1; level <= 30; ++level) {
            EXPECT_EQ(finish(service->StoryFight()), 0);
            wins += battle.ishero1win();
            // Goes on to the next level whether this one was won or lost, so the result is out of
            // thirty for each group and a single defeat does not cut the count short.
            params.targetId =
                lookUp("SELECT victory_level_id FROM gs_story_level WHERE level_id = ?", params.targetId).at(0);
        }
        return wins;
    }
};

TEST_F(NewcomersThreads, WinTheStoryByTrainingAndNotByLeavingCardsAtHome) {
    const int three = countWins({{"15110", 0}, {"10910", 0}, {"10110", 0}});
    const int seven =
        countWins({{"15110", 0}, {"10910", 0}, {"10110", 0}, {"10710", 0}, {"10210", 0}, {"19110", 0}, {"19210", 0}});
    const int trained = countWins(
        {{"15112", 30}, {"10911", 20}, {"10111", 20}, {"10711", 20}, {"10210", 10}, {"19110", 10}, {"19210", 10}});
    EXPECT_GE(three, 7) << "so far the tutorial leads him before it has him train";
    EXPECT_GT(seven, three);
    EXPECT_LT(seven, 25);
    EXPECT_EQ(trained, 30);
}

TEST_F(FightThreads, AWorldFightIsAskedForByItsStrength) {
    // Gives back the request and not the result, since it does not matter here how the fight ends.
    // The end flag is set for each mode to show which of them sends it.
    const auto ask = [&](int mode, int fightType, int command) {
        params.mode = mode;
        params.fightType = fightType;
        params.targetId = "3";
        params.end = 1;
        finish(service->WorldFight());
        return server.getLastRequest(11, command);
    };
    // The commands run against the modes, from 1112 for mode 1 down to 1109 for mode 4. All four
    // send FIGHT_TYPE_4 though the parameters say 1; only mode 5 below passes its own type on.
    for (auto [mode, command] : {std::pair(1, 1112), {2, 1111}, {3, 1110}, {4, 1109}}) {
        const Request request = ask(mode, 1, command);
        EXPECT_EQ(request.zone().zoneid(), "3") << mode;
        EXPECT_EQ(request.fighttype(), protocol::FIGHT_TYPE_4) << mode;
        EXPECT_EQ(request.has_end(), mode == 4) << mode;
    }
    const Request known = ask(5, 2, 1122);
    EXPECT_EQ(known.zonefight().fightid(), "3");
    EXPECT_EQ(known.zonefight().fightuserid(), "1001");
    EXPECT_FALSE(known.has_zone());
    EXPECT_EQ(known.fighttype(), protocol::FIGHT_TYPE_2);

    server.answer(11, 1122,
                  [](World&, const Request&, Response& reply) { reply.mutable_zonefight()->set_fight("77"); });
    ask(5, 3, 1122);
    EXPECT_EQ(FightService::reward.text("fight_id"), "77") << "some replies have the id in another place";
}

TEST_F(FightThreads, ABusyServiceChangesNothing) {
    // Keeping the answer back leaves the service running, so the next calls meet it while it is
    // busy.
    server.hold(9, 924);
    ASSERT_TRUE(service->DemoFight());
    EXPECT_FALSE(service->PKFight("1002"));
    EXPECT_FALSE(service->getAllMyAidInfo("1002", 1));
    // The refused calls named player 1002. They must return before they touch the parameters,
    // which belong to the battle that is still under way.
    EXPECT_EQ(params.userId, "1001");
    service->setRun(false);
    ASSERT_EQ(finish(service->PKFight("1002")), 0) << "free again once the battle was given up";
    const std::string duel = battle.SerializeAsString();
    server.release(9, 924);
    // The late worker has to be through with its answer before the records are compared, otherwise
    // the comparison would prove nothing.
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    EXPECT_EQ(battle.SerializeAsString(), duel) << "the late answer is dropped";
}

TEST_F(FightThreads, TheTowerGivesFruitToWhatThePlayerHas) {
    server.answer(24, 2100, [](World&, const Request&, Response& reply) {
        reply.mutable_demontowerlevel()->set_money(5);
        reply.mutable_userwarehouse()->set_userequipmentid("9501");
        reply.mutable_userwarehouse()->set_equipmentid(501);
        reply.mutable_userwarehouse()->set_num(2);
        reply.add_useduserlevel()->set_level(13);
    });
    // Three are there and the reply brings two, which makes five. The type is not in the reply and
    // must survive, while the equipment id is added.
    baseInfo.userEquipments = {{"9501", {{"nCount", "3"}, {"nType", "2"}}}};
    ASSERT_EQ(finish(service->DemoTowerFight()), 0);
    EXPECT_EQ(baseInfo.userEquipments["9501"], FieldMap({{"nCount", "5"}, {"nType", "2"}, {"strEId", "501"}}));
    // Equipment goes to the player's store and not into the reward, which keeps the money alone.
    EXPECT_EQ(FightService::reward, FieldMap({{"money", "5"}}));
    EXPECT_EQ(FightService::vmapUserLevelList.size(), 1u);

    ASSERT_EQ(finish(service->PKFight("1002")), 0);
    EXPECT_TRUE(FightService::vmapUserLevelList.empty()) << "the next result must not show this level again";
    EXPECT_TRUE(FightService::reward.empty()) << "nor has a duel the music of the last demon";
}

TEST_F(FightThreads, ARankingIsOfGuildsOrOfPlayers) {
    // The reply names guilds and players at once, so the result tells which of them the service
    // has read. The zone number is 2 only if the request had one.
    server.answer(11, 1120, [](World&, const Request& request, Response& reply) {
        reply.mutable_zone()->set_zonenum(request.zoneuser().has_zonenum() ? 2 : 0);
        reply.mutable_zoneguild()->set_name("Lanterns");
        reply.add_usedzoneguild()->set_name("Millers");
        reply.mutable_gameuser()->set_username("Velma");
        reply.mutable_gameuser()->set_rank(12);
        reply.add_usedgameuser()->set_username("Grim");
    });
    ASSERT_EQ(finish(service->getCurrentZoneInfo(2, -1, "1001", 0, 2)), 0);
    EXPECT_EQ(FightService::result.text("name"), "Lanterns");
    EXPECT_EQ(FightService::vresult.at(0).text("name"), "Millers");
    EXPECT_EQ(FightService::iVal, 2);
    ASSERT_EQ(finish(service->getCurrentZoneInfo(2, 0, "1001", 0, 3)), 0);
    EXPECT_EQ(FightService::result.text("user_name"), "Velma");
    EXPECT_EQ(FightService::vresult.at(0).text("user_name"), "Grim");
    ASSERT_EQ(finish(service->getCurrentZoneRank("1001", -1, 5)), 0);
    // The -1 is not sent as a period; the field is left out.
    EXPECT_FALSE(server.getLastRequest(11, 1120).zoneuser().has_period());
    EXPECT_EQ(FightService::vmapRankInfoList.at(0).text("nRank"), "12");
}

TEST_F(FightThreads, ARefusalEmptiesWhatTheMapListsAndKeepsTheRest) {
    server.answer(11, 1132, [](World&, const Request&, Response& reply) {
        reply.mutable_zone()->set_zoneid("1");
        reply.add_usedgameuser()->set_username("Grim");
        reply.set_isnewhelp(4);
    });
    // The list is static and may hold people from other tests. Asking twice afterwards shows that
    // the same name is not entered a second time.
    FightService::mnpcs.clear();
    ASSERT_EQ(finish(service->getCurrentZonesInfo(1, 0)), 0);
    ASSERT_EQ(finish(service->getCurrentZonesInfo(1, 0)), 0);
    EXPECT_EQ(FightService::mnpcs.size(), 1u) << "everybody who was met, once";
    ASSERT_EQ(FightService::vresult.size(), 1u);

    server.refuse(11, 1116, 1301);
    EXPECT_EQ(finish(service->getCurrentZonesInfo1()), 1301);
    EXPECT_TRUE(FightService::result.has("skill_time"));
    server.refuse(11, 1117, 105);
    EXPECT_EQ(finish(service->getAllMyAidInfo("1001", 1)), 105);
    EXPECT_TRUE(FightService::vresult.empty());
    EXPECT_EQ(FightService::iHelpCount, 4);
}

TEST_F(FightThreads, ALevelThatIsWonAfterTheWaitWasGivenUpIsThePlayers) {
    baseInfo.gameUserInfo["level"] = "12";
    server.answer(16, 1306, [](World&, const Request&, Response& reply) {
        reply.mutable_userdata()->set_gold(900);
        reply.add_useduserlevel()->set_level(13);
    });
    baseInfo.gameUserInfo["fight_times"] = "5";
    server.hold(16, 1306);
    ASSERT_TRUE(service->challengePlayer(1));
    // Waits until the server has the request. If the wait were given up earlier, the challenge
    // might never be fought and there would be no late answer to look at.
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
    service->setRun(false);
    server.release(16, 1306);
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));

    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "900");
    // One of the five fights is used up although nobody waited for the answer, because the server
    // did fight it.
    EXPECT_EQ(baseInfo.gameUserInfo.text("fight_times"), "4");
    EXPECT_EQ(baseInfo.gameUserInfo.text("level"), "13");
    // Reading uses the old level up: the first call gives 12, and from then on it is the present
    // level, 13.
    EXPECT_EQ(FightService::takeLevelBefore(), 12) << "it is still to be celebrated";
    EXPECT_EQ(FightService::takeLevelBefore(), 13);
}

TEST_F(FightThreads, ACallForHelpPaysTheTaskThatItFinishes) {
    server.answer(11, 1118, [](World&, const Request&, Response& reply) {
        reply.add_usedtask()->set_taskid(22);
        reply.mutable_userdata()->set_gold(900);
    });
    ASSERT_EQ(finish(service->getHelp(1118, "7")), 0);
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "900");
}
