// The arena: a look at an opponent and a fight, what money buys, and all its lists; at last with the longest names.

#include "arena/ArenaInfo.h"
#include "battle/FightEnd.h"
#include "engine/text/Keyboard.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "login/PlayerInfo.h"
#include "tour/Tour.h"

namespace {

constexpr Point Back(1088, 592);

// Without a name the tap is only a step on the way, and no stop is made.
void tap(Tour& tour, Point point, const char* name = nullptr) {
    tour.game.tap(point);
    tour.game.wait(1);
    if (name) tour.stop(name);
}

// The base goes without its ending: "arena/rank" looks for "arena/rank.png". The wait comes first
// because centerOf throws when it is given null.
void press(Tour& tour, const std::string& base, const char* name = nullptr) {
    tour.game.waitForPicture(base + ".png");
    tap(tour, stage::centerOf(stage::findPicture(base + ".png")), name);
}

void pressText(Tour& tour, const std::string& text, const char* name = nullptr) {
    tour.game.waitForText(text);
    tap(tour, stage::centerOf(stage::findText(text)), name);
}

// Each drag takes the finger 340 points along y in ten moves of 34, with a frame after each. The
// pause keeps one drag apart from the next.
void scroll(Tour& tour, int times, const char* name) {
    for (int i = 0; i < times; ++i) {
        stage::drag({500, 80}, {500, 420}, 10);
        tour.game.wait(0.5f);
    }
    tour.stop(name);
}

// How long a battle lasts is not fixed, so this waits until a FightEnd is visible. The tap comes
// after the stop, so that it cannot take the result away too early.
void watchBattle(Tour& tour, const char* name) {
    const auto isOver = [] { return stage::find<FightEnd>(); };
    tour.game.waitUntil("the battle's result", isOver, 200);
    tour.game.wait(4);
    tour.stop(name);
    tap(tour, {568, 100});
}

// The order matters: the look is paid for before the preview can be used, the fight starts from
// the preview, and the rest follows the fight. Each price is agreed to with the same button,
// common/sure.
void lookAndFight(Tour& tour) {
    tap(tour, {297, 280}, "price-of-a-look");
    press(tour, "common/sure", "preview");
    tap(tour, {677, 470}, "price-of-a-card");
    press(tour, "common/sure");
    stage::drag({442, 425}, {402, 315});
    tour.game.wait(1);
    tour.stop("preview-rearranged");
    pressText(tour, "Fight");
    watchBattle(tour, "won");
    tour.stop("resting");
    press(tour, "common/-", "price-of-the-rest");
    press(tour, "common/sure");
    tap(tour, {575, 40}, "price-of-a-fight");
    press(tour, "common/sure");
}

void read(Tour& tour) {
    pressText(tour, "Rules", "rules");
    press(tour, "common/close");
    tap(tour, stage::centerOf(PlayerInfo::getInstance()), "player-sheet");
    press(tour, "common/close");
    // Not reached by a tap but put up by hand, and filled with the values given here.
    auto* sheet = new ArenaInfo;
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(sheet, 200);
    sheet->getData("Duellist", "330", "4300", "63%");
    tour.game.wait(1);
    tour.stop("group-sheet");
    tap(tour, {900, 100});
}

void challenge(Tour& tour) {
    press(tour, "arena/fight", "guild-mates");
    tap(tour, {506, 547});
    keyboard::type("Ysolt");
    pressText(tour, "Search", "search");
    tap(tour, Back);
    // Attacks and defences share one way out: there is no Back between them, only after the
    // second.
    press(tour, "arena/playback", "attacks");
    press(tour, "arena/bechallenger", "defences");
    tap(tour, Back);
}

void rankAndShop(Tour& tour) {
    press(tour, "arena/rank", "own-rank");
    pressText(tour, "Top", "top");
    scroll(tour, 3, "top-second-page");
    press(tour, "arena/reward", "rewards");
    scroll(tour, 1, "rewards-of-ranges");
    press(tour, "common/close");
    tap(tour, Back);
    press(tour, "arena/change", "shop");
    press(tour, "button/equipment", "shop-question");
    pressText(tour, "OK", "shop-bought");
    tap(tour, Back);
}

// Has to come last: the rivals lose their old names in the server's world, and nothing puts them
// back. The lists are opened anew after the change. The one character typed into the search is the
// fifth of the twelve in the new name, so each rival has it.
void showLongNames(Tour& tour) {
    tour.game.server.visit([](World& world) {
        for (Arena::Rival& rival : world.arena.rivals) rival.name = rival.guild = "晨曦林间风石头欢迎每一位";
    });
    press(tour, "arena/fight");
    tap(tour, {506, 547});
    keyboard::type("风");
    pressText(tour, "Search", "long-names-found");
    tap(tour, Back);
    press(tour, "arena/playback", "long-names-fought");
    tap(tour, Back);
    press(tour, "arena/rank", "long-names-ranked");
    tap(tour, Back);
}

}  // namespace

// The VIP level is kept both by the client, in baseInfo, and by the server, in its world, so it is
// set in both before the arena is entered. Ends in the Main scene.
void tourArena(Tour& tour) {
    baseInfo.vipLevel = 8;
    PlayerInfo::getInstance()->addVip();
    baseInfo.battleSpeed = 3;
    tour.game.server.visit([](World& world) { world.player.set_viplevel(8); });
    FactorManage::switchScene(NextScene::Arena);
    tour.game.waitForScene(int(NextScene::Arena));
    tour.game.wait(2);
    tour.stop("opponents");
    lookAndFight(tour);
    read(tour);
    challenge(tour);
    rankAndShop(tour);
    showLongNames(tour);
    tap(tour, Back);
    tour.game.waitForScene(int(NextScene::Main));
}
