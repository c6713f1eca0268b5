// A tap is for what the player saw when he decided on it, and not for what has come to lie there since.

#include <gtest/gtest.h>

#include <functional>
#include <ostream>

#include "battle/FightEnd.h"
#include "events/RewardShow.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "guild/GuildLayer.h"
#include "home/Mail.h"
#include "home/MainLayer.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "recruit/Luckdraw.h"
#include "server/Guilds.h"
#include "shop/Shop.h"
#include "shop/ShopConfirmBox.h"
#include "support/MapPlayer.h"

namespace {

// Points where a tap on the upper layer also lies over something below. Four rows share the cross;
// three rows and the test of the brightening screen share the corner.
constexpr Point Cross{804, 452};  // of a message
constexpr Point Corner{1088, 592};

// AreOne unpacks the fields by position, so their order must stay as it is there. A row that
// leaves out service and command keeps zeros, and then no answer is held back.
struct Case {
    const char* name;
    /// To the place where she taps.
    std::function<void(Game&)> come;
    Point place;
    /// From one tap to the other.
    int frames;
    /// Grows with each tap there that is for what lies beneath, or opens.
    std::function<int(Game&)> count;
    /// What the first tap asks of the server, if its answer comes just before the second.
    int service = 0;
    int command = 0;
};
// Prints the bare name, which also becomes the test's name through PrintToStringParamName; so a
// row's name may hold letters, digits and underscores, and must be unique.
void PrintTo(const Case& row, std::ostream* out) {
    *out << row.name;
}

void press(Game& game, Node* button) {
    game.tap(button);
    game.wait(1);
}
/// A message tells so.
void pressInVain(Game& game, Node* button, int service, int command) {
    game.server.refuse(service, command, 9999);
    press(game, button);
    game.server.restore(service, command);
}

void comeToHall(Game& game) {
    game.goTo(NextScene::Guild);
    game.wait(1);
}
void comeToApplicants(Game& game) {
    comeToHall(game);
    press(game, stage::findTag(GuildLayer::Applications));
    pressInVain(game, stage::findTag(GuildLayer::Refuse), 2, 215);
}
// The role is changed before the hall is entered. After the confirmed quit there are guilds to
// join, and the first attempt at one is refused to bring up the message.
void comeToGuilds(Game& game) {
    game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });  // a leader may not quit
    comeToHall(game);
    press(game, stage::findTag(GuildLayer::Quit));
    press(game, stage::findText("OK"));
    pressInVain(game, stage::findTag(GuildLayer::Join), 2, 211);
}
void comeToChallenges(Game& game) {
    game.goTo(NextScene::Arena);
    game.wait(1);
    press(game, stage::findPicture("arena/fight.png"));
}
void comeToRivals(Game& game) {
    comeToChallenges(game);
    pressInVain(game, stage::findPicture("arena/pk.png"), 16, 1302);
}
void comeToReplays(Game& game) {
    game.goTo(NextScene::Arena);
    game.wait(1);
    press(game, stage::findPicture("arena/playback.png"));
}
void comeToDefences(Game& game) {
    comeToReplays(game);
    press(game, stage::findPicture("arena/bechallenger.png"));
    pressInVain(game, stage::findPicture("arena/replay.png"), 14, 708);
}
// The second tap goes to the same point that the row taps again later, so the wheel lies beneath
// its own prize.
void comeToPrize(Game& game) {
    press(game, stage::findTag(MainLayer::LuckyDrawButton));
    game.tap(Point(648, 90));
    game.waitUntil("the prize", stage::shows<Luckdraw>);
    game.wait(1);
}
void comeToZone(Game& game) {
    MapPlayer velma(game);
    velma.comeFromTown();
    velma.press(WorldLayer::ZoneOpen);
}
void askForStamina(Game& game) {
    constexpr int Plus = -15;
    press(game, stage::findTag(Plus));
}
void comeToDrawnCard(Game& game) {
    game.goTo(NextScene::Draw);
    game.wait(1);
    press(game, stage::findTag(DrawLayer::King));
    game.tap(stage::findTag(DrawType::KingFirst));
    game.wait(5);
}
// The story is chosen before its screen is entered. The tap goes 45 points along y from the centre
// of the name, not onto the name itself.
void comeToBattle(Game& game) {
    baseInfo.currentStoryId = "1514001";
    game.goTo(NextScene::Story);
    game.waitForText("Burning Mill");
    game.wait(1);
    game.tap(stage::centerOf(stage::findText("Burning Mill")) + Point(0, 45));
    game.wait(0.6f);
    game.tapPicture("story/fight.png");
    game.waitForPicture("battle/fightright2.png");
    game.wait(4);
}
// Puts a popup straight onto the current screen, without the buttons that would lead to it, and
// gives it 1.5 seconds to settle.
void openInTown(Game& game, Node* popup) {
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(popup, 100);
    game.wait(1.5f);
}
void comeToLetter(Game& game) {
    openInTown(game, new Mail(false, ""));
    press(game, stage::findText("Write"));
}
void comeToOffer(Game& game) {
    openInTown(game, new Shop(nullptr));
    press(game, stage::findPicture("common/itemfront.png"));
}
void comeToTasks(Game& game) {
    press(game, stage::findTag(MainLayer::DailyTaskButton));
}

// The numbers are captured by copy, because the row calls the function long after this one has
// returned.
std::function<int(Game&)> countRequests(int service, int command) {
    return [=](Game& game) { return game.countRequests(service, command); };
}
// Yields 0 or 1. As AreOne wants one more at the end, the button must be absent after the first
// tap and present after the third.
std::function<int(Game&)> isOffered(int button) {
    return [=](Game&) { return int(stage::findTag(button) != nullptr); };
}
// Each row names a spot where two things lie over one another in turn, and how many frames part
// the first two taps. The last three hold back an answer as well, so that the new thing appears
// just before the second tap.
const Case cases[] = {
    {"AnApplicantUnderAMessage", comeToApplicants, Cross, 5, countRequests(2, 215)},
    {"AGuildUnderAMessage", comeToGuilds, Cross, 5, countRequests(2, 211)},
    {"ARivalUnderAMessage", comeToRivals, Cross, 5, countRequests(16, 1302)},
    {"AReplayUnderAMessage", comeToDefences, Cross, 5, countRequests(14, 708)},
    {"TheWayBackUnderAllGuilds", comeToHall, {1020, 485}, 5, isOffered(GuildLayer::AllGuilds)},
    {"TheWayBackUnderManagerMode", comeToHall, {1020, 337}, 5, isOffered(GuildLayer::ManagerMode)},
    {"TheWayBackUnderChallenges", comeToReplays, {1068, 430}, 5, countRequests(16, 1307)},
    {"TheWayOutUnderAPageOfTheArena", comeToChallenges, Corner, 5,
     [](Game&) { return int(!FactorManage::isAt(NextScene::Arena)); }},
    {"TheWheelUnderItsPrize", comeToPrize, {648, 90}, 10, countRequests(9, 935)},
    {"TheWheelOverItsIcon", [](Game&) {}, {600, 75}, 14, countRequests(9, 935)},
    {"ThePostOfficeUnderAQuestion", askForStamina, {750, 205}, 5, [](Game&) { return int(stage::shows<Mail>()); }},
    {"TheWayOutUnderAZone", comeToZone, Corner, 5, [](Game&) { return int(!FactorManage::isAt(NextScene::World)); }},
    {"AZoneUnderItsButton",
     [](Game& game) { MapPlayer(game).comeFromTown(); },
     {368, 290},
     5,
     [](Game&) { return int(MapPlayer::getFigure() && MapPlayer::getFigure()->getPosition().x > -300); }},
    {"TheNextCardUnderAgain", comeToDrawnCard, {468, 40}, 5, countRequests(4, 409)},
    {"SkipUnderAuto", comeToBattle, {1060, 50}, 5, [](Game&) { return int(stage::shows<FightEnd>()); }},
    {"TheWayOutUnderALetter", comeToLetter, Corner, 5, [](Game&) { return int(!stage::shows<Mail>()); }},
    {"TheNextGoodsUnderBuy",
     comeToOffer,
     {568, 100},
     24,
     [](Game&) { return int(stage::shows<ShopConfirmBox>()); },
     20,
     1610},
    {"AGiftThatSheHasNotSeen",
     comeToTasks,
     {904, 535},
     24,
     [](Game&) { return int(!stage::shows<RewardShow>()); },
     9,
     932},
    {"ThePostOfficeUnderSure",
     askForStamina,
     {750, 205},
     24,
     [](Game&) { return int(stage::shows<Mail>()); },
     22,
     1800},
};

class QuickTap : public testing::Test {
protected:
    // The world is set before the launch, as the game reads it while signing in. Two seconds more
    // let the town settle before a row begins its way.
    QuickTap() {
        game.server.visit([](World& world) {
            world.knightWait = 0;
            world.player.set_recruitcardking(1000);
        });
        game.launch();
        game.signIn();
        game.wait(2);
    }
    Game game;
};

// Adds the parameter to the same set-up, so that the single tests below can use QuickTap without
// one.
class QuickTaps : public QuickTap, public testing::WithParamInterface<Case> {};

}  // namespace

// Three taps on one point. The first changes what lies there, the second comes too soon and must
// do nothing, the third comes two seconds later and must work. If the count is 1 after the first
// tap, it must be 1 after the second and 2 after the third.
TEST_P(QuickTaps, AreOne) {
    const auto& [name, come, place, frames, count, service, command] = GetParam();
    come(game);
    // Held before the first tap, or the answer could be there before the frames have passed. It is
    // let go after them, so that what it brings is new when the second tap falls.
    if (command) game.server.hold(service, command);
    stage::tap(place);
    game.step(frames);
    if (command) game.server.release(service, command);
    game.waitUntilFree();
    // Read after the first tap and whatever that has done, so only the later two taps are
    // measured.
    const int before = count(game);
    game.tap(place);
    game.wait(2);
    EXPECT_EQ(count(game), before);
    game.tap(place);
    game.wait(2);
    EXPECT_EQ(count(game), before + 1) << "she has seen what lies there";
}

/// They come down from above.
TEST_F(QuickTap, HitNoButtonThatFliesBy) {
    // The second tap falls three frames after the first, while the buttons are still on their way
    // through that point. A request 408 would mean that one of them was hit in passing.
    game.goTo(NextScene::Draw);
    game.wait(1);
    constexpr Point knightsTile(568, 420);
    stage::tap(knightsTile);
    game.step(3);
    game.tap(knightsTile);
    game.wait(2);
    EXPECT_EQ(game.countRequests(4, 408), 0);
}

/// It was for what lies there still.
TEST_F(QuickTap, IsHeardWhereOnlyAWaitHasTakenTheOneBefore) {
    const Point all(820, 504);
    // The first tap on this point falls while 314 is held, the second right after the wait ends,
    // with no pause between. Exactly one 313 must go out: the tap that the wait swallowed must not
    // make the next one count as too quick.
    game.server.hold(3, 314);
    game.tap(stage::findTag(MainLayer::RewardButton));
    game.wait(0.6f);
    game.tap(all);
    game.wait(0.2f);
    game.server.release(3, 314);
    game.waitUntilFree();
    game.tap(all);
    EXPECT_EQ(game.countRequests(3, 313), 1);
}

TEST_F(QuickTap, TakesOneRewardAfterTheOther) {
    press(game, stage::findTag(MainLayer::RewardButton));
    // Each button contributes two pictures, so 0 belongs to the first reward and 2 to the second.
    const auto buttons = stage::collect(stage::isPicture("event/receive.png"));
    ASSERT_EQ(buttons.size(), 4u) << "two, each with its pressed picture";
    game.server.hold(3, 312);
    game.tap(buttons[0]);
    game.wait(0.3f);
    // Falls while the first reward's answer is held. Together with the tap on the same button
    // after the release it may send one request, which makes two with that of the first reward.
    game.tap(buttons[2]);
    game.server.release(3, 312);
    game.waitUntilFree();
    game.wait(0.2f);
    game.tap(buttons[2]);
    EXPECT_EQ(game.countRequests(3, 312), 2);
}

// The tap at 0.45 seconds comes during the change of scenes, and the guild must still be reached
// after it. The next one, 0.2 seconds after the arrival, must lead back to the town.
TEST_F(QuickTap, TurnsBackFromAScreenThatWasStillBrightening) {
    FactorManage::switchScene(NextScene::Guild);
    game.wait(0.45f);
    game.tap(Corner);
    game.waitForScene(int(NextScene::Guild));
    game.wait(0.2f);
    game.tap(Corner);
    EXPECT_TRUE(FactorManage::isAt(NextScene::Main));
}

// With an empty prefix the tests are called QuickTaps.AreOne/ and the row's name.
INSTANTIATE_TEST_SUITE_P(, QuickTaps, testing::ValuesIn(cases), testing::PrintToStringParamName());
