/*
 * Drives the system screen: gift codes, settings, logging in again and quitting. A code goes by
 * its length in bytes: ten bytes start with 9/938 at the login server and also need 9/939 and
 * 9/940, while the other lengths tried here go out as a single 9/932. The tests count these
 * requests to show which step is repeated after a lost answer and which is not. What a gift brings
 * is then read from baseInfo and UserCardInfo, the state that the whole game shares.
 */
#include <thread>
#include <utility>

#include "AccountTest.h"
#include "data/SetupBase.h"
#include "data/UserCardInfo.h"
#include "engine/text/Keyboard.h"
#include "frame/helpers/SoundManager.h"
#include "frame/network/ErrorCodes.h"
#include "login/CompositeLayer.h"
#include "platform/ChannelDialog.h"
#include "support/LostAnswer.h"

class AccountSystem : public AccountTest {
protected:
    // All the tests start from this scene, with the player signed in.
    AccountSystem() { game.goTo(NextScene::Composite); }

    // Leaves the box ready for typing, so it has to come before sendCode.
    void openGiftBox() {
        game.tapText("Gift code");
        game.wait(0.8f);
        tap(Middle + Point(0, 30));
    }
    // Adds to what the box already holds and does not replace it: H after ABCDEFGé sends
    // ABCDEFGéH.
    void sendCode(const std::string& code) {
        keyboard::type(code);
        tap(Middle + Point(0, -104));
    }
};

TEST_F(AccountSystem, GivesWhatACodeIsWorth) {
    game.server.answer(9, 932, [](World&, const Request&, Response& reply) {
        reply.mutable_gift()->set_gold(1000);
        reply.mutable_userdata()->set_gold(26400);
        for (const char* id : {"u8", "u9"}) {
            reply.add_usedgetucard()->set_ucardid(id);
            reply.mutable_usedgetucard()->rbegin()->set_cardid("10110");
        }
        reply.mutable_userwarehouse()->set_userequipmentid("e1");
        reply.mutable_userwarehouse()->set_equipmentid(501);
        reply.mutable_userwarehouse()->set_num(3);
    });
    openGiftBox();
    sendCode("SPRING-FAIR");
    ASSERT_EQ(game.countRequests(9, 932), 1);
    EXPECT_EQ(game.server.getRequests(9, 932)[0].giftcode(), "SPRING-FAIR");
    EXPECT_EQ(game.server.getRequests(9, 932)[0].gifttype(), 1);
    EXPECT_TRUE(game.showsText("x1000"));
    EXPECT_EQ(baseInfo.gameUserInfo["game_gold"], "26400");
    // Two cards come on top of those the world starts with, though both have the same card id;
    // their own ids u8 and u9 keep them apart.
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), int(World::makeCards().size()) + 2);
    EXPECT_EQ(UserCardInfo::getInstance()->findItem("u9").name, "Poacher Tamsin");
    EXPECT_EQ(baseInfo.userEquipments["e1"].number("nCount"), 3);

    tap(Middle);
    EXPECT_FALSE(game.showsText("x1000"));
    // Nothing is typed, but the code is still in the box, so it goes out a second time.
    sendCode("");
    EXPECT_EQ(game.countRequests(9, 932), 2) << "the box stays open for more";
    // The number in the answer is added to what is there, 3 + 3 = 6, whereas the gold is a total
    // and simply replaces the old one.
    EXPECT_EQ(baseInfo.userEquipments["e1"].number("nCount"), 6);
}

TEST_F(AccountSystem, ACodeWhoseAnswerIsLostIsSentAgain) {
    openGiftBox();
    keyboard::type("SPRING-FAIR");
    repeatAfterSilence(game, 9, 932, [this] { tap(Middle + Point(0, -104)); });
}

TEST_F(AccountSystem, TakesCodesOfTenBytesToTheLoginServer) {
    openGiftBox();
    // In UTF-8 the é takes two bytes, so these eight characters make 7 + 2 = 9 bytes, and the code
    // still goes to the game server. The H below makes it ten.
    sendCode("ABCDEFGé");
    EXPECT_EQ(game.countRequests(9, 932), 1) << "nine bytes";
    tap(Middle);
    sendCode("H");
    EXPECT_EQ(game.countRequests(9, 932), 1);
    ASSERT_EQ(game.countRequests(9, 940), 1);
    EXPECT_EQ(game.server.getRequests(9, 940)[0].token(), "gift-ABCDEFGéH");
    EXPECT_EQ(game.countRequests(9, 939), 1);
    EXPECT_TRUE(game.showsText("x50"));
}

TEST_F(AccountSystem, ACodeThatEndsAsTheSessionRunsOutGivesItsGift) {
    bool unheard = false;
    game.server.answer(9, 939, [&](World&, const Request&, Response& reply) {
        // The exchange returns the old value, so the first request is refused and those after it
        // are answered.
        if (!std::exchange(unheard, true)) refuse(reply, errors::SessionLost);
    });
    openGiftBox();
    sendCode("ABCDEFGHIJ");
    game.waitForText("x50");
    // Only the request that met the lost session is repeated; 9/940 must not go out twice.
    EXPECT_EQ(game.countRequests(9, 940), 1);
    EXPECT_EQ(game.countRequests(9, 939), 2);
}

/// The login server has heard it, and the game server cannot be reached.
TEST_F(AccountSystem, ACodeThatHasLeftThePhoneIsNotSentAgain) {
    openGiftBox();
    disconnect();
    sendCode("ABCDEFGHIJ");
    game.closeMessage();
    EXPECT_TRUE(game.server.getRequests(9, 940).empty());
    EXPECT_EQ(game.countRequests(9, 938), 1);
}

TEST_F(AccountSystem, AGiftThatComesWhileHeIsAwayIsThereToRead) {
    openGiftBox();
    game.server.slowDown(3);
    keyboard::type("SPRING-FAIR");
    // The answers are slow, so he leaves the game while this one is still on its way.
    game.tap(Middle + Point(0, -104));
    game.returnAfter(700);
    game.wait(5);
    EXPECT_TRUE(game.showsText("x1000"));
    tap(Middle);
    game.tapPicture("common/close.png");
    game.server.slowDown(0);
    // Fresh numbers are owed after so long an absence. They must come in the end, but not at the
    // cost of the gift, which is shown and closed first.
    game.waitUntil("the new numbers", [] { return !baseInfo.freshGameOwed; });
}

TEST_F(AccountSystem, AGiftThatIsNotHeardOfIsThereAllTheSame) {
    // The server gives the gift, and only its answer is spoilt.
    game.server.spoil(9, 940, [](std::string& reply) { reply.clear(); });
    openGiftBox();
    sendCode("ABCDEFGHIJ");
    game.closeMessage();
    // The 560 he had and the 50 of the gift.
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_money"), "610");
}

TEST_F(AccountSystem, TellsWhyACodeGivesNothing) {
    game.server.refuse(9, 938, 600);
    openGiftBox();
    sendCode("ABCDEFGHIJ");
    EXPECT_TRUE(game.showsText(getPlistText("plist/error.plist", "600")));
    // A refusal in the first step ends the matter: the later request is not sent and no card is
    // added.
    EXPECT_TRUE(game.server.getRequests(9, 940).empty());
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), int(World::makeCards().size()));
}

TEST_F(AccountSystem, SwitchesAtOnceAndRemembers) {
    SoundManager* sound = SoundManager::getInstance();
    baseInfo.showHelpButton = true;
    game.tapText("Settings");
    // Every row holds the state of all three switches after its tap, so the rows build on each
    // other and their order counts. The left button switches on and the right one off; the fifth
    // row taps on twice, and it stays on.
    struct {
        Point button;
        bool music, effect, help;
        const char* key;
        const char* stored;
    } const taps[] = {
        {{876, 460}, false, true, true, "music", "0"},  {{876, 300}, false, false, true, "effect", "0"},
        {{876, 140}, false, false, false, "help", "0"}, {{656, 460}, true, false, false, "music", "1"},
        {{656, 460}, true, false, false, "music", "1"}, {{656, 140}, true, false, true, "help", "1"},
    };
    for (const auto& [button, music, effect, help, key, stored] : taps) {
        game.tap(button);
        EXPECT_EQ(sound->musicOn, music);
        EXPECT_EQ(sound->effectOn, effect);
        EXPECT_EQ(baseInfo.showHelpButton, help);
        // Read through a new SetupBase, to see that the tap has stored the value and not only
        // changed the running game.
        EXPECT_EQ(SetupBase().getSetup(key), stored);
    }
    game.tap(Point(300, 210));  // over a button of the screen below
    EXPECT_TRUE(game.showsText("Sounds"));
    game.tap(Point(1088, 592));
    EXPECT_FALSE(game.showsText("Sounds"));
}

TEST_F(AccountSystem, LeavesNothingForTheNextPlayer) {
    // The choice of zone belongs to the phone and not to the player, so it must outlast the
    // clearing, as the server id does.
    SetupBase().setSetup("zone", "Dawnshore");
    game.tapText("Log in again");
    EXPECT_TRUE(baseInfo.gameUserInfo.empty());
    EXPECT_TRUE(baseInfo.accountInfo.empty());
    EXPECT_TRUE(baseInfo.userCards.empty());
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), 0);
    EXPECT_EQ(baseInfo.serverId, "Aldermoor");
    EXPECT_EQ(SetupBase().getSetup("zone"), "Dawnshore");
    game.waitForScene(int(NextScene::Login));
    // The pointer must be empty once the screen is gone, or it would lead to a dead object.
    EXPECT_FALSE(CompositeLayer::m_this);
}

TEST_F(AccountSystem, AsksTheChannelBeforeItQuits) {
    FactorManage::switchScene(NextScene::Composite);  // the old screen dies after the new one is there
    game.wait(1);
    // No comes first, since the game must go on to be asked again; yes ends it.
    for (bool sure : {false, true}) {
        game.tapText("Quit");
        game.waitUntil("the channel's question", [] { return ChannelDialog::getOpen(); });
        ChannelDialog::getOpen()->answer(sure);
        // The answer comes on a thread of its own.
        auto ends = [] {
            // The stepping may be faster than the other thread, so each check gives that thread a
            // moment of real time.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return Director::get().isEnding();
        };
        // After a no this runs until its time is up, because the game never ends. The result is
        // therefore judged on the next line and not here.
        stage::stepUntil(ends, 5);
        EXPECT_EQ(Director::get().isEnding(), sure);
    }
    EXPECT_TRUE(baseInfo.gameUserInfo.empty());
}
