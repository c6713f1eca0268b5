/*
 * Checks that replies which come late, out of order or after the screen has given up are booked
 * into the shared player record once and for the right player. The services send from worker
 * threads, while the test server can hold a reply and release it later, which fixes the order of
 * events. A test holds a command, starts the request, waits until the server has it, and then lets
 * something newer happen before the release. The record is compared only after the workers have
 * finished.
 */
#include "arena/ArenaService.h"
#include "battle/FightService.h"
#include "guild/GuildService.h"
#include "home/ConsumeService.h"
#include "home/RoutineService.h"
#include "login/LoginService.h"
#include "shop/EquipmentService.h"
#include "shop/ShopService.h"
#include "story/DemontowerService.h"
#include "support/ServerTest.h"
#include "training/ElvesFeedService.h"

class BookingThreads : public ServerTest {
protected:
    // Game and server start from the same 560 gems, so that a difference later on comes from
    // booking alone.
    BookingThreads() {
        baseInfo.gameUserInfo["game_money"] = "560";
        server.visit([](World& world) { world.player.set_gamemoney(560); });
    }

    /// The screen has waited in vain.
    void buyAndGiveUp(Consumption kind) {
        // The request must have arrived at the server before the screen gives up. Otherwise the
        // test would not be about a reply that is late. Code 10000 stands in the service
        // afterwards, as after a wait in vain.
        server.hold(22, 1800);
        ASSERT_TRUE(service->consumeMoney(int(kind)));
        ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
        service->setRun(false);
        service->setErrorCode(10000);
    }
    void letReplyCome() {
        server.release(22, 1800);
        // No worker left means that the late reply has been dealt with, so the record can be read
        // without a thread still writing to it.
        ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    }

    ConsumeService* service = ConsumeService::getInstance();
    FieldMap& player = baseInfo.gameUserInfo;
};

TEST_F(BookingThreads, EveryPurchaseIsBookedOnceHoweverLate) {
    const char* counters[] = {"max_card_group_num", "max_card_num", "skill_num", "jjc_num",
                              "jjc_time_num",       "move_num",     "tower_num"};
    // Each purchase takes 20 gems on the server, and the reply names the new balance, but no gold.
    server.answer(22, 1800, [](World& world, const Request&, Response& reply) {
        world.player.set_gamemoney(world.player.gamemoney() - 20);
        reply.mutable_userdata()->set_money(world.player.gamemoney());
        reply.mutable_userdata()->set_arenafighttimes(6);
        reply.mutable_userdata()->set_towertimes(4);
    });
    player["max_card_group"] = "3";
    player["game_gold"] = "900";
    // Each kind is bought twice, once answered late and once in time. That costs 40, so 520 are
    // left after the first kind and 280 after the seventh, and each counter stands at 2.
    for (int kind = 1; kind <= 7; ++kind) {
        buyAndGiveUp(Consumption(kind));
        letReplyCome();
        // The late reply books the purchase but leaves the error code alone, which by then belongs
        // to the screen that gave up.
        EXPECT_EQ(ConsumeService::errorCode, 10000);
        EXPECT_EQ(finish<ConsumeService>(service->consumeMoney(kind)), 0);
        EXPECT_EQ(player.number("game_money"), 560 - 40 * kind);
        EXPECT_EQ(baseInfo.consumeLimits.text(counters[kind - 1]), "2");
    }
    // Two purchases raise the 3 by one each.
    EXPECT_EQ(player.text("max_card_group"), "5");
    EXPECT_EQ(player.text("fight_times"), "6");
    EXPECT_EQ(DemontowerService::resurrectionTimes, 4);
    EXPECT_EQ(player.text("game_gold"), "900") << "no reply has named it";
}

TEST_F(BookingThreads, NothingIsBookedForWhoComesNext) {
    buyAndGiveUp(Consumption::Move);
    // The player changes while the reply is held, so what it says belongs to somebody else's
    // record.
    player["user_id"] = "1002";
    letReplyCome();

    // The same id, as on another server.
    buyAndGiveUp(Consumption::Move);
    // Here the id does not change, so comparing ids would not be enough. Forgetting the player has
    // to cut off the replies still on their way.
    ServiceBase::forgetPlayer();
    letReplyCome();

    EXPECT_EQ(player.text("game_money"), "560");
    EXPECT_TRUE(baseInfo.consumeLimits.empty());
}

TEST_F(BookingThreads, ARenewedSessionIsTheSamePlayer) {
    buyAndGiveUp(Consumption::Move);
    // Only the session id changes and the user id stays, so the late reply must be booked.
    player["sid"] = "s-2";
    letReplyCome();
    EXPECT_LT(player.number("game_money"), 560);
}

TEST_F(BookingThreads, AnOverdueBalanceDoesNotReplaceANewerOne) {
    server.answer(22, 1800, [](World&, const Request&, Response& reply) {
        // The reply was asked for before the equipment was bought, so its 500 points are out of
        // date once 120 have been spent. Its 60 moves have no newer rival and are taken.
        reply.mutable_userdata()->set_arenausablepoint(500);
        reply.mutable_userdata()->set_move(60);
    });
    player["arena_usable_point"] = "500";
    baseInfo.equipmentCatalog["101"] = {{"arena_point_price", "120"}};
    buyAndGiveUp(Consumption::Move);
    EXPECT_EQ(finish<EquipmentService>(EquipmentService::getInstance()->BuyEquipment("101")), 0);
    letReplyCome();

    EXPECT_EQ(player.text("arena_usable_point"), "380");
    EXPECT_EQ(player.text("move"), "60");
    EXPECT_EQ(findRow(baseInfo.userEquipments, EquipmentService::result.text("user_equipmentid")).text("strEId"),
              "101");
}

TEST_F(BookingThreads, AnOverdueVipLevelDoesNotReplaceAHigherOne) {
    // The older request answers with level 1 after the newer one has brought level 2.
    server.answer(22, 1800, [](World&, const Request&, Response& reply) { reply.mutable_userdata()->set_viplevel(1); });
    server.answer(20, 1610, [](World&, const Request&, Response& reply) { reply.mutable_userdata()->set_viplevel(2); });
    buyAndGiveUp(Consumption::Move);
    EXPECT_EQ(finish<ShopService>(ShopService::getInstance()->buyGoods("1")), 0);
    letReplyCome();
    EXPECT_EQ(baseInfo.vipLevel, 2);
}

TEST_F(BookingThreads, PricesAddUpInWhateverOrderTheyAreHeardOf) {
    EquipmentService* items = EquipmentService::getInstance();
    player["arena_usable_point"] = "500";
    baseInfo.equipmentCatalog["101"] = {{"arena_point_price", "120"}};
    server.hold(18, 1402);
    for (int purchase = 1; purchase <= 4; ++purchase) {
        ASSERT_TRUE(items->BuyEquipment("101"));
        // The wait lets each purchase reach the server before the next is made, so that all four
        // are under way together.
        ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == purchase; }));
        items->setRun(false);
    }
    server.release(18, 1402);
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    // Four times 120 is 480, which leaves 20 of 500. Prices worked out from the balance at the
    // time of asking would overwrite each other and leave 380.
    EXPECT_EQ(player.text("arena_usable_point"), "20");
}

TEST_F(BookingThreads, ASlowLoginUndoesNoPurchase) {
    LoginService* login = LoginService::getInstance();
    server.answer(9, 928, [](World&, const Request&, Response& reply) {  // as the player was when it was asked
        reply.mutable_gameuser()->set_userid("1001");
        reply.mutable_gameuser()->set_gamemoney(560);
        reply.mutable_gameuser()->set_level(13);
        reply.mutable_gameuser()->set_viplevel(1);
        reply.set_buymoney(90);
        reply.set_sid("s-2");
    });
    server.answer(23, 1901, [](World&, const Request&, Response& reply) {
        reply.mutable_order()->set_status(1);
        reply.set_buymoney(120);
    });
    player["first_pay"] = "0";
    baseInfo.vipLevel = 1;
    baseInfo.buyMoney = 90;
    // The login is asked first and answered last. What is paid and bought in between is newer than
    // the record it brings.
    server.hold(9, 928);
    ASSERT_TRUE(login->renewLogin());
    ASSERT_EQ(finish<ShopService>(ShopService::getInstance()->getDataByOrder("order-1")), 0);
    ASSERT_EQ(finish<ConsumeService>(service->consumeMoney(int(Consumption::Move))), 0);
    const std::string left = player.text("game_money");
    ASSERT_NE(left, "560");
    server.release(9, 928);
    // The request is already running, so finish gets true in place of the result of a call and
    // only waits for the end.
    ASSERT_EQ(finish<LoginService>(true), 0);
    EXPECT_EQ(player.text("game_money"), left);
    // Level and session id were changed by nothing newer, so the login's values are taken even
    // though its balance is not.
    EXPECT_EQ(player.text("level"), "13");
    EXPECT_EQ(player.text("sid"), "s-2");
    EXPECT_EQ(player.text("first_pay"), "1");
    EXPECT_EQ(baseInfo.buyMoney, 120);
    EXPECT_EQ(baseInfo.vipLevel, 2);
}

/// It was on its way before the login, and is answered meanwhile. The server knows what that makes.
TEST_F(BookingThreads, ASlowLoginCountsAPurchaseOnce) {
    const struct {
        const char* before;
        int told;
        const char* why;
    } cases[] = {{"0", 1, "the first"}, {"3", 4, "the same day"}, {"11", 1, "a new day"}, {"11", 0, "yesterday"}};
    // The login's count has the purchase in it already. In the second case 3 becomes 4 by the
    // purchase and must stay 4; adding it again to the count of the login would make 5. After a
    // change of day the count may also fall, from 12 to 1 or 0.
    for (const auto& [before, told, why] : cases) {
        server.answer(9, 928, [=](World&, const Request&, Response& reply) {
            reply.mutable_gameuser()->set_userid("1001");
            reply.mutable_consumptionnum()->set_move_num(told);
        });
        baseInfo.consumeLimits["move_num"] = before;
        // The purchase is sent before the login and answered before it, so it is booked while the
        // login is still under way.
        server.hold(22, 1800);
        ASSERT_TRUE(service->consumeMoney(int(Consumption::Move)));
        ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
        server.hold(9, 928);
        ASSERT_TRUE(LoginService::getInstance()->renewLogin());
        server.release(22, 1800);
        ASSERT_EQ(finish<ConsumeService>(true), 0);
        server.release(9, 928);
        ASSERT_EQ(finish<LoginService>(true), 0);
        EXPECT_EQ(baseInfo.consumeLimits.number("move_num"), told) << why;
    }
}

TEST_F(BookingThreads, ARenewedRecordHasOverduePricesInItAlready) {
    server.answer(9, 928, [](World&, const Request&, Response& reply) {
        reply.mutable_gameuser()->set_userid("1001");
        reply.mutable_gameuser()->set_gamegold(50000);
        reply.mutable_consumptionnum()->set_move_num(1);
    });
    // These replies name no balance, so whatever is booked for them would have to come from the
    // game's own reckoning.
    for (auto [service, command] : {std::pair{2, 201}, {22, 1800}})
        server.answer(service, command, [](World&, const Request&, Response&) {});
    player["game_gold"] = "250000";
    server.hold(2, 201);
    ASSERT_TRUE(GuildService::getInstance()->createGuild("1001", "Dawn", "1"));
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
    GuildService::getInstance()->setRun(false);
    server.hold(22, 1800);
    ASSERT_TRUE(service->consumeMoney(int(Consumption::Move)));
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 2; }));
    service->setRun(false);

    // The login is asked after both purchases have reached the server, so its record includes
    // them. Their replies come only now, and taking off the price or counting the move once more
    // would make the record wrong.
    ASSERT_EQ(finish<LoginService>(LoginService::getInstance()->renewLogin()), 0);
    server.release(2, 201);
    letReplyCome();
    EXPECT_EQ(player.text("game_gold"), "50000");
    EXPECT_EQ(baseInfo.consumeLimits.text("move_num"), "1");
}

TEST_F(BookingThreads, TheLastMealTellsHowTheElfHasGrown) {
    baseInfo.userElves["801"] = {{"level", "3"}};
    baseInfo.userEquipments["f1"] = {{"strEId", "501"}, {"nCount", "50"}};
    server.answer(25, 2400, [](World&, const Request& request, Response& reply) {
        // The level in the reply grows with the fruit in its own request: one fruit makes it 4,
        // two make it 5.
        reply.add_useduserelves()->set_level(3 + request.userwarehouse().num());
    });
    // Only the first meal is held. The second passes, so the replies arrive in reverse order.
    server.hold(25, 2400, 1);
    ElvesFeedService* meals = ElvesFeedService::getInstance();
    ASSERT_TRUE(meals->feed("801", 0, 1));
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
    meals->setRun(false);
    ASSERT_EQ(finish<ElvesFeedService>(meals->feed("801", 0, 2)), 0);
    server.release(25, 2400);
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    EXPECT_EQ(baseInfo.userElves["801"].number("level"), 5) << "as the second says, which was answered first";
    // Both meals are paid for whatever the order of their replies: 50 - 1 - 2 = 47.
    EXPECT_EQ(ElvesFeedService::getFruit(0).count, 47);
}

/// A server writes a 0, or leaves it out: what a record does not name is 0. Only the gold of a look may be no news.
TEST_F(BookingThreads, AZeroIsHeardOfHoweverItIsTold) {
    const struct {
        const char* what;
        int service, command;
        std::function<bool()> ask;
        // A null value means that the field is left out, although the rest of the reply is still
        // filled in.
        void (*tell)(Response& reply, const int* value);
        FieldMap& record;
        const char* key;
        // What the field must hold after a reply with 5, with a written 0, with the field left
        // out, and with nothing in it at all.
        const char *five, *zero, *leftOut, *noRecord;
    } cases[] = {
        {"stamina", 9, 922, [] { return RoutineService::getInstance()->getMove(); },
         [](Response& reply, const int* value) {
             if (value) reply.set_move(*value);
         },
         player, "move", "5", "0", "0", "0"},
        {"money after a purchase", 22, 1800, [this] { return service->consumeMoney(int(Consumption::Move)); },
         [](Response& reply, const int* value) {
             reply.mutable_userdata()->set_move(60);
             if (value) reply.mutable_userdata()->set_money(*value);
         },
         player, "game_money", "5", "0", "0", "7"},
        {"experience after a battle", 6, 602, [] { return FightService::getInstance()->StoryFight(); },
         [](Response& reply, const int* value) {
             protocol::UserLevel& level = *reply.add_useduserlevel();
             level.set_level(13);
             if (value) level.set_currentexp(*value);
         },
         player, "cur_exp", "5", "0", "0", "7"},
        {"the elf's experience after a meal", 25, 2400,
         [] { return ElvesFeedService::getInstance()->feed("801", 0, 1); },
         [](Response& reply, const int* value) {
             protocol::UserElves& elf = *reply.add_useduserelves();
             elf.set_level(4);
             if (value) elf.set_currentexp(*value);
         },
         baseInfo.userElves["801"], "current_exp", "5", "0", "0", "7"},
        {"arena points at the gate", 16, 1305, [] { return ArenaService::getInstance()->getOpponent(); },
         [](Response& reply, const int* value) {
             reply.mutable_gameuser()->set_rank(3);
             if (value) reply.mutable_gameuser()->set_arenausablepoint(*value);
         },
         player, "arena_usable_point", "5", "0", "0", "7"},
        {"gold after a look that may be free", 16, 1310,
         [] { return ArenaService::getInstance()->getTwoRandomCard(1, ArenaService::AnyPosition); },
         [](Response& reply, const int* value) {
             if (value) reply.set_gold(*value);
         },
         player, "game_gold", "5", "7", "7", "7"},
        {"gold after a card that is paid for", 16, 1309,
         [] { return ArenaService::getInstance()->getOneCardWithPos(1, 3); },
         [](Response& reply, const int* value) {
             if (value) reply.set_gold(*value);
         },
         player, "game_gold", "5", "0", "7", "7"},
    };
    baseInfo.userElves["801"]["elvesid"] = "2";
    baseInfo.userEquipments["f1"] = {{"strEId", "501"}, {"nCount", "50"}};
    for (const auto& one : cases) {
        const auto hear = [&](const GameServer::Answer& answer) {
            server.answer(one.service, one.command, answer);
            // Each reply meets a 7. If 7 is still there afterwards, the reply was taken as no
            // news; a 0 means that it was booked.
            one.record[one.key] = "7";
            EXPECT_TRUE(one.ask());
            EXPECT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
            return one.record.text(one.key);
        };
        const auto say = [&](const int* value) {
            // The function and the pointer are copied into the answer, because the server keeps it
            // beyond this call.
            return hear([=, tell = one.tell](World&, const Request&, Response& reply) { tell(reply, value); });
        };
        // Static, so that the pointers handed to the server's answers stay valid for as long as it
        // may use them.
        static constexpr int five = 5, zero = 0;
        EXPECT_EQ(say(&five), one.five) << one.what;
        EXPECT_EQ(say(&zero), one.zero) << one.what << ", written";
        EXPECT_EQ(say(nullptr), one.leftOut) << one.what << ", left out";
        EXPECT_EQ(hear([](World&, const Request&, Response&) {}), one.noRecord) << one.what << ", not told of at all";
    }
    // The replies to the meals name no elvesid. Here, unlike with the experience, the missing
    // value must not be booked as a 0.
    EXPECT_EQ(baseInfo.userElves["801"].text("elvesid"), "2") << "a meal makes no other elf of her";
}
