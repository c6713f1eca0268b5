// What the game asks of the server about cards and card groups.

#include "cards/CardService.h"
#include "cards/GroupService.h"
#include "data/UserCardInfo.h"
#include "support/ScreenTest.h"

// Sends the card and group requests to a scripted server and checks both what was sent and what
// the game keeps of the reply. A service handles one request at a time: getRun() stays true until
// the reply is in, and another call meanwhile returns false. Tests therefore call waitFor() before
// they read errorCode, the result or baseInfo. A refusal must leave the player's cards and groups
// as they were.
class CardServiceTest : public ScreenTest {
protected:
    void waitFor(ServiceBase* service) {
        game.waitUntil("the reply", [=] { return !service->getRun(); });
    }
    CardService* cards = CardService::getInstance();
    GroupService* groups = GroupService::getInstance();
};

TEST_F(CardServiceTest, ListedCardsTakeThePlaceOfAllOthersOrOfNone) {
    ASSERT_TRUE(cards->getUserCards("1001"));
    // Turned down because the listing above is still under way.
    EXPECT_FALSE(cards->sellCardId());
    waitFor(cards);
    EXPECT_EQ(CardService::errorCode, 0);
    const int owned = UserCardInfo::getInstance()->getSize();
    EXPECT_EQ(owned, int(World::makeCards().size()));

    game.server.refuse(4, 410, 0);  // a refusal without a reason is none the less one
    cards->getUserCards("1001");
    waitFor(cards);
    // A refusal with code 0 would look like success, so it is stored as 10000.
    EXPECT_EQ(CardService::errorCode, 10000);
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), owned);

    game.server.answer(4, 410, [](World&, const Request&, Response&) {});
    cards->getUserCards("1001");
    waitFor(cards);
    // An accepted reply without cards counts as the whole truth and empties the collection, unlike
    // the refusal before it.
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), 0);
}

TEST_F(CardServiceTest, ASaleBringsGoldAndExperience) {
    // Set far above what the reply holds, so a lower figure afterwards proves that the value was
    // replaced and not added to.
    baseInfo.gameUserInfo["exp"] = "900000";
    cards->sellCards("1001", {"5020", "5021"});
    waitFor(cards);
    EXPECT_EQ(CardService::result.text("game_gold"), "120");
    EXPECT_LT(baseInfo.gameUserInfo.number("exp"), 900000);
    const Request sale = game.lastRequest(4, 1013);
    ASSERT_EQ(sale.usedusercard_size(), 2);
    EXPECT_EQ(sale.usedusercard(1).id(), "5021");
    EXPECT_EQ(sale.gameuser().userid(), "1001");

    game.server.refuse(4, 1013, 7);
    cards->sellCards("1001", {});
    waitFor(cards);
    EXPECT_EQ(CardService::errorCode, 7);
    // The gold of the sale before must not linger after a refusal.
    EXPECT_TRUE(CardService::result.empty());
}

TEST_F(CardServiceTest, CardsOfAGroupStandInTheirPlaces) {
    game.server.answer(10, 1011, [](World&, const Request&, Response& reply) {
        for (int group = 0; group < 2; ++group) {
            reply.add_usedusercardgroup()->set_groupid("g" + std::to_string(group));
            // The ids are "1" to "5" in this order. Only places 0 to 6 exist, so the cards for 7
            // and -1 are dropped, and of the two for 6 the later one stays, "5".
            for (int place : {0, 7, -1, 6, 6}) {
                protocol::UserCard& card = *reply.mutable_usedusercardgroup(group)->add_usedusercard();
                card.set_id(std::to_string(reply.usedusercardgroup(group).usedusercard_size()));
                card.set_position(place);
            }
        }
    });
    groups->GetCardGroups("1001");
    EXPECT_FALSE(groups->SetCardGroups({}, "g0", "", "", 0));
    waitFor(groups);
    const std::vector<std::string> places = {"1", "", "", "", "", "", "5"};
    EXPECT_EQ(baseInfo.groupCards, (std::vector{places, places}));

    // Empty places are not sent: the request carries two cards, and "8" keeps its place 2 although
    // it is second in the list.
    const std::vector<std::string> changed = {"1", "", "8", "", "", "", ""};
    game.server.answer(10, 1005, [](World&, const Request&, Response&) {});  // it does not know these cards
    groups->SetCardGroups(changed, "g1", "e5", "", 1);
    waitFor(groups);
    EXPECT_EQ(baseInfo.groupCards, (std::vector{places, changed}));
    const Request saved = game.lastRequest(10, 1005);
    ASSERT_EQ(saved.usedusergroupcard_size(), 2);
    EXPECT_EQ(saved.usedusergroupcard(1).ucardid(), "8");
    EXPECT_EQ(saved.usedusergroupcard(1).position(), 2);
    EXPECT_EQ(saved.usercardgroup().equipmentid(), "e5");

    game.server.refuse(10, 1005, 9);
    groups->SetCardGroups(places, "g1", "", "", 1);
    waitFor(groups);
    // The refused save leaves the group as it was last accepted.
    EXPECT_EQ(baseInfo.groupCards[1], changed);
}

TEST_F(CardServiceTest, GroupsThatComeLateAreThereButForWhatWasSavedMeanwhile) {
    groups->GetCardGroups("1001");
    waitFor(groups);
    // Forgets the second group, so that its return shows when the late reply has been taken in.
    baseInfo.cardGroups.pop_back();
    game.server.hold(10, 1011);
    groups->GetCardGroups("1001");
    game.step();
    // Frees the service while its request is still held back. Otherwise the save below would be
    // turned down.
    groups->setRun(false);
    const std::vector<std::string> team = {"5000", "", "", "", "", "", ""};
    groups->SetCardGroups(team, "1", "", "", 0);
    game.waitUntil("the save", [&] { return baseInfo.groupCards[0] == team; });
    game.server.release(10, 1011);
    game.waitUntil("the second group", [] { return baseInfo.cardGroups.size() == 2; });
    // The late reply brings back the missing group but must not overwrite the team saved in the
    // meantime.
    EXPECT_EQ(baseInfo.groupCards[0], team);
}

TEST_F(CardServiceTest, TheArenaHasAGroupOfItsOwn) {
    for (bool isUserGroup : {true, false}) {
        groups->setDefaultCardGroup("1001", "g2", isUserGroup);
        waitFor(groups);
        const protocol::GameUser player = game.lastRequest(9, 921).gameuser();
        // Only the id that is meant is filled in. The other stays empty, so one setting does not
        // touch the other.
        EXPECT_EQ(player.usergroupid(), isUserGroup ? "g2" : "");
        EXPECT_EQ(player.arenagroupid(), isUserGroup ? "" : "g2");
    }
}
