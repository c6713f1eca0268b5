// The second of two quick taps on one place is not for what has come to lie there meanwhile.

#include <gtest/gtest.h>

#include <functional>
#include <ostream>

#include "frame/app/FactorManage.h"
#include "guild/GuildLayer.h"
#include "home/Mail.h"
#include "home/MainLayer.h"
#include "recruit/Luckdraw.h"
#include "server/Guilds.h"
#include "support/MapPlayer.h"

namespace {

constexpr Point Cross{804, 452};  // of a message
constexpr Point Corner{1088, 592};

struct Case {
    const char* name;
    /// To the place where she taps.
    std::function<void(Game&)> come;
    Point place;
    /// From one tap to the other.
    int frames;
    /// Grows with each tap there that is for what lies beneath, or opens.
    std::function<int(Game&)> count;
};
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

void comeToApplicants(Game& game) {
    game.goTo(NextScene::Guild);
    game.wait(1);
    press(game, stage::findTag(GuildLayer::Applications));
    pressInVain(game, stage::findTag(GuildLayer::Refuse), 2, 215);
}
void comeToGuilds(Game& game) {
    game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });  // a leader may not quit
    game.goTo(NextScene::Guild);
    game.wait(1);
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
    press(game, stage::findPicture("arena/bechallenger.png"));
    pressInVain(game, stage::findPicture("arena/replay.png"), 14, 708);
}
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

std::function<int(Game&)> countRequests(int service, int command) {
    return [=](Game& game) { return game.countRequests(service, command); };
}
const Case cases[] = {
    {"AnApplicantUnderAMessage", comeToApplicants, Cross, 5, countRequests(2, 215)},
    {"AGuildUnderAMessage", comeToGuilds, Cross, 5, countRequests(2, 211)},
    {"ARivalUnderAMessage", comeToRivals, Cross, 5, countRequests(16, 1302)},
    {"AReplayUnderAMessage", comeToReplays, Cross, 5, countRequests(14, 708)},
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
};

class QuickTap : public testing::Test {
protected:
    QuickTap() {
        game.server.visit([](World& world) { world.knightWait = 0; });
        game.launch();
        game.signIn();
        game.wait(2);
    }
    Game game;
};

class QuickTaps : public QuickTap, public testing::WithParamInterface<Case> {};

}  // namespace

TEST_P(QuickTaps, AreOne) {
    const auto& [name, come, place, frames, count] = GetParam();
    come(game);
    const int before = count(game);
    stage::tap(place);
    game.step(frames);
    game.tap(place);
    game.wait(2);
    EXPECT_EQ(count(game), before);
    game.tap(place);
    game.wait(2);
    EXPECT_EQ(count(game), before + 1) << "she has seen what lies there";
}

/// They come down from above.
TEST_F(QuickTap, HitNoButtonThatFliesBy) {
    game.goTo(NextScene::Draw);
    game.wait(1);
    constexpr Point knightsTile(568, 420);
    stage::tap(knightsTile);
    game.step(3);
    game.tap(knightsTile);
    game.wait(2);
    EXPECT_EQ(game.countRequests(4, 408), 0);
}

INSTANTIATE_TEST_SUITE_P(, QuickTaps, testing::ValuesIn(cases), testing::PrintToStringParamName());
