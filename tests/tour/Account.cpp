// The player's panel and sheet, the system screen and its settings.

#include "engine/text/Keyboard.h"
#include "frame/app/FactorManage.h"
#include "tour/Tour.h"

namespace {

// Taps on pop-ups are given as offsets from here: Middle + Point(182, -115) lands on 750, 205.
constexpr Point Middle{568, 320};

void tapAndWait(Game& game, Point point) {
    game.tap(point);
    game.wait(0.8f);
}

void tourSheet(Tour& tour) {
    Game& game = tour.game;
    tapAndWait(game, {60, 580});
    tour.stop("player-sheet");

    tapAndWait(game, {690, 527});
    tapAndWait(game, Middle + Point(40, -15));
    keyboard::type("Velma the Bold");
    tour.stop("rename");
    tapAndWait(game, Middle + Point(113, -80));
    tour.stop("rename-price");
    tapAndWait(game, Middle + Point(182, -115));
    // 14 characters were typed, but the wait is for the first 12 of them, the name without its
    // last two.
    game.waitForText("Velma the Bo");
    tour.stop("renamed");
    tapAndWait(game, {945, 562});
}

void tourSystem(Tour& tour) {
    Game& game = tour.game;
    FactorManage::switchScene(NextScene::Composite);
    game.waitForScene(int(NextScene::Composite));
    tour.stop("system");

    game.tapText("Settings");
    game.tap(Point(876, 300));
    tour.stop("settings");
    tapAndWait(game, {1088, 592});

    game.tapText("Gift code");
    game.wait(0.8f);
    tapAndWait(game, Middle + Point(0, 30));
    keyboard::type("SPRING-FAIR");
    tour.stop("gift-code");
    tapAndWait(game, Middle + Point(0, -104));
    // Waits for the text and not just for a time, so that the stop does not come before the gift
    // is on show.
    game.waitForText("x1000");
    game.wait(0.8f);
    tour.stop("gift");
    tapAndWait(game, Middle);
    tapAndWait(game, Middle + Point(254, 154));
}

}  // namespace

// The screen on show must be the one with the player's panel, for tourSheet taps fixed points on
// it. From tourSystem on the scene is Composite, and nothing here switches back.
void tourAccount(Tour& tour) {
    tour.stop("player-panel");
    tourSheet(tour);
    tourSystem(tour);
}
