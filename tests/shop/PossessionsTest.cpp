/*
 * Spends and receives through the client's own services against the test server, then checks what
 * the client holds afterwards. The checks rest on two pictures of the shared baseInfo: spend tells
 * how gameUserInfo changed through one request, and listPossessions gathers a wider view to
 * compare before and after a new sign-in. Requests have to finish one by one, since a service
 * reports its end and its error through static members. World is changed directly to set up
 * balances, days and rewards.
 */
#include "arena/ArenaReward.h"
#include "battle/FrontCard.h"
#include "data/UserCardInfo.h"
#include "engine/base/Clock.h"
#include "events/EventService.h"
#include "frame/helpers/TextHelpers.h"
#include "home/ConsumeService.h"
#include "home/MainService.h"
#include "recruit/Draw.h"
#include "recruit/DrawService.h"
#include "recruit/DrawType.h"
#include "shop/EquipmentService.h"
#include "shop/ShopService.h"
#include "shop/Store.h"
#include "support/Newcomer.h"
#include "support/ScreenTest.h"

/// A player who spends a lot, and comes back the next day to look at it.
class PossessionsTest : public ScreenTest {
protected:
    // The balance is set on both sides, because the client keeps its own copy and a gap between
    // the two could show up as a change. Without an elf at the start, the one bought later is the
    // only one.
    PossessionsTest() {
        game.server.visit([](World& world) {
            world.player.set_gamemoney(9000);
            world.player.set_viplevel(12);
            world.elf.Clear();
        });
        baseInfo.gameUserInfo["game_money"] = "9000";
    }

    // A failed ASSERT leaves only this method; the caller goes on.
    template <class Service>
    void finish(bool started) {
        ASSERT_TRUE(started);
        game.waitUntil("the reply", [] { return !Service::bRun; });
        ASSERT_EQ(Service::errorCode, 0);
    }
    /// Tells what has changed.
    template <class Service, class... Parameters, class... Arguments>
    FieldMap spend(bool (Service::*request)(Parameters...), Arguments... arguments) {
        const FieldMap before = baseInfo.gameUserInfo;  // the answer may come at once
        finish<Service>((Service::getInstance()->*request)(arguments...));
        FieldMap changes;
        // Values are compared as text, and the difference is taken as a number: 9000 that becomes
        // 8980 gives -20. What stayed the same gets no entry, and a key that vanished goes
        // unnoticed, as only the new map is walked.
        for (const auto& [key, value] : baseInfo.gameUserInfo)
            if (value != before.text(key)) changes[key] = std::to_string(stringToInt(value) - before.number(key));
        return changes;
    }
    FieldMap buy(const std::string& goods) { return spend(&ShopService::buyGoods, goods); }

    // One flat map lets a single comparison cover everything. The prefixes keep an item, an elf
    // and a card with the same id apart.
    static FieldMap listPossessions() {
        FieldMap all = baseInfo.consumeLimits;
        for (const char* key : {"game_gold", "game_money", "exp", "move", "reel", "max_card", "max_card_group",
                                "recruit_card_knight", "recruit_card_king", "recruit_card_queen", "recruit_card_power"})
            all[key] = baseInfo.gameUserInfo.text(key);
        for (const auto& [id, item] : baseInfo.userEquipments)
            all["item " + id] = item.text("strEId") + " x" + item.text("nCount");
        for (const auto& [id, elf] : baseInfo.userElves) all["elf " + id] = elf.text("level");
        UserCardInfo& cards = *UserCardInfo::getInstance();
        for (int i = 0; i < cards.getSize(); ++i) {
            const UserCardItem card = cards.getItem(i);
            for (int value : {card.card_id, card.hp, card.atk, card.sp, card.hero_skill_level})
                all["card " + card.ucard_id] += std::to_string(value) + " ";
        }
        return all;
    }
};

TEST_F(PossessionsTest, WhatWasPaidForComesAndStays) {
    EXPECT_EQ(buy("104").text("move"), "60");
    EXPECT_EQ(buy("105").text("reel"), "5");
    EXPECT_EQ(buy("110").text("recruit_card_power"), "10");
    EXPECT_EQ(buy("111").text("recruit_card_queen"), "10");
    EXPECT_EQ(spend(&EquipmentService::SellEquipment, "9502", "502", 1, "2").text("game_gold"), "500");
    buy("107");
    EXPECT_EQ(baseInfo.userElves.size(), 1u);
    const size_t items = baseInfo.userEquipments.size();
    buy("109");
    EXPECT_EQ(baseInfo.userEquipments.size(), items + 1);
    const int cards = UserCardInfo::getInstance()->getSize();
    buy("108");
    game.step();
    EXPECT_TRUE(std::ranges::any_of(baseInfo.userCards,
                                    [](const auto& card) { return card.second->name == "Commodore Isolde"; }));
    finish<DrawService>(DrawService::getInstance()->MoneyDraw(10));
    // One card came with goods 108 and ten with the draw.
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), cards + 11);

    // Each step as the game prices it.
    const std::pair<Consumption, const char*> purchases[] = {{Consumption::ArenaFights, "-20"},
                                                             {Consumption::ArenaFights, "-30"},
                                                             {Consumption::CardRoom, "-100"},
                                                             {Consumption::CardGroup, "-100"}};
    const auto pay = [this](Consumption kind) {
        return spend(&ConsumeService::consumeMoney, int(kind)).text("game_money");
    };
    // The order of the list matters: the second purchase of the same kind is dearer, 30 after 20.
    for (const auto& [kind, price] : purchases) EXPECT_EQ(pay(kind), price);

    const FieldMap before = listPossessions();
    game.goTo(NextScene::Login);
    Newcomer(game).signInAgain();
    EXPECT_EQ(listPossessions(), before);
    // The next step after 20 and 30, so the count of purchases has outlived the sign-in too.
    EXPECT_EQ(pay(Consumption::ArenaFights), "-40");
}

TEST_F(PossessionsTest, NoEquipmentIsBoughtInVain) {
    game.server.visit([](World& world) { world.player.set_arenausablepoint(99999); });
    for (const char* goods : {"106", "109"}) buy(goods);
    for (const FieldMap& offer : baseInfo.equipmentList) {
        const std::string& id = offer.text("id");
        if (ArenaReward::bIsHaveEquipment(id)) continue;
        finish<EquipmentService>(EquipmentService::getInstance()->BuyEquipment(id));
        // A new store after each purchase shows what she owns by now, and the search stays inside
        // it, so the name cannot be found elsewhere on the screen.
        auto* store = new Store(false);
        screen->addChild(store);
        game.wait(0.5f);
        EXPECT_TRUE(stage::findText(findRow(baseInfo.equipmentCatalog, id).text("equipment_name"), store)) << id;
        store->removeFromParent();
    }
}

TEST_F(PossessionsTest, VouchersComeInAmountsThatRecruit) {
    constexpr int CheapestEventCard = 5;
    // Vouchers have to come in whole draws: at a price of 3, a gain of 6 counts as two draws and a
    // gain of 4 fails. The three kinds together have to make at least one draw; the special
    // vouchers are checked but do not count towards it.
    const auto expectDraws = [](const char* source, const FieldMap& changes) {
        const std::pair<const char*, int> draws[] = {{"recruit_card_normal", DrawType::NormalFirst},
                                                     {"recruit_card_knight", DrawType::KnightFirst},
                                                     {"recruit_card_king", DrawType::KingFirst}};
        EXPECT_EQ(changes.number("recruit_card_special") % CheapestEventCard, 0) << source;
        int count = 0;
        for (const auto& [voucher, draw] : draws) {
            const int price = Draw::find(draw)->getPrice();
            EXPECT_EQ(changes.number(voucher) % price, 0) << source << ", " << voucher;
            count += changes.number(voucher) / price;
        }
        EXPECT_GT(count, 0) << source;
    };
    for (const char* goods : {"101", "102", "103"}) expectDraws("the shop", buy(goods));
    for (int draws = 0; draws < 2; ++draws) expectDraws("the lucky draw", spend(&ShopService::getPrize, "Velma", 10));

    // Of those that wait in the town only these.
    const auto receive = [this](int title) {
        // Whatever waits is received at once, so rewards with another rulenum are removed on the
        // server first; otherwise the change would mix several sources.
        game.server.visit([title](World& world) {
            std::erase_if(world.rewards, [title](const auto& reward) { return reward.rulenum() != title; });
        });
        return spend(&MainService::receiveAllRewards, "1001");
    };
    game.server.visit([](World& world) {
        world.events.beginAnew();
        world.rewards.clear();
        for (int day = 0; day < 25; ++day) world.beginDay();
    });
    expectDraws("the calendar", receive(4));
    for (int exploits : {300, 1800, 2000, 2200, 9999}) {
        game.server.visit([exploits](World& world) {
            world.war.theatres[1].exploit = exploits;
            world.endDay();
        });
        expectDraws("a theatre's ranking", receive(2));
    }
    game.server.visit([](World& world) { world.events.points = 2000; });
    // The amount is compared directly, because expectDraws would also demand a normal, knight or
    // king draw.
    EXPECT_EQ(receive(1).number("recruit_card_special"), CheapestEventCard) << "the harvest hunt";
    for (int day : {3, 5, 7}) expectDraws("the seven days", spend(&EventService::getSevenDayReward, "42", day));
}

TEST_F(PossessionsTest, ANewDaysPricesComeWithItsFirstSignIn) {
    const auto pay = [this] { return spend(&ConsumeService::consumeMoney, int(Consumption::Move)).text("game_money"); };
    EXPECT_EQ(pay(), "-20");
    EXPECT_EQ(pay(), "-40");
    game.server.visit([](World& world) { world.war.clock = [] { return clockSeconds() + 86400; }; });
    // The server's clock is already a day ahead, yet the row of 20, 40, 60 goes on until the next
    // sign-in.
    EXPECT_EQ(pay(), "-60") << "as the game has asked";
    game.goTo(NextScene::Login);
    Newcomer(game).signInAgain();
    EXPECT_EQ(baseInfo.consumeLimits["move_num"], "0");
    EXPECT_EQ(pay(), "-20");
}

TEST_F(PossessionsTest, PrizesAndGiftsAreAsTheyAreShown) {
    const std::map<std::string, std::string> kinds = {
        {"money", "game_money"},           {"cardexp", "exp"},
        {"knight", "recruit_card_knight"}, {"king", "recruit_card_king"},
        {"queen", "recruit_card_queen"},   {"power", "recruit_card_power"}};
    const auto expectRewards = [&](const FieldMap& changes, const std::vector<ShopService::Rewards>& rewards,
                                   int price) {
        for (const auto& [kind, key] : kinds) {
            // The price leaves the same balance that money prizes enter, so 100 won at a price of
            // 270 has to show as -170.
            int sum = kind == "money" ? -price : 0;
            for (const ShopService::Rewards& reward : rewards) sum += reward.at(kind);
            EXPECT_EQ(changes.number(key), sum) << kind;
        }
    };
    expectRewards(spend(&ShopService::getPrize, "Velma", 10), ShopService::viresult, 270);
    // This needs a statement of its own: the list below copies iresult while the arguments are
    // evaluated, in no fixed order, and might otherwise copy the result from before the request.
    const FieldMap gift = spend(&ShopService::getNewGift, "0123456789", 1);
    expectRewards(gift, {ShopService::iresult}, 0);
    // A gift that shows nothing and brings nothing would also pass the comparison.
    EXPECT_GT(ShopService::iresult["knight"], 0);
}

TEST_F(PossessionsTest, AGiftCodeWorksOnce) {
    constexpr int TakenAlready = 1511;
    ShopService* service = ShopService::getInstance();
    // Each of the two requests accepts the same code once, so the expected errors are 0, 1511, 0,
    // 1511. The helper finish cannot be used here, as it demands error code 0.
    for (const auto ask : {&ShopService::getGift, &ShopService::getNewGift})
        for (int code : {0, TakenAlready}) {
            ASSERT_TRUE((service->*ask)("SPRINGFAIR", 1));
            game.waitUntil("the reply", [] { return !ShopService::bRun; });
            EXPECT_EQ(ShopService::errorCode, code);
        }
}
