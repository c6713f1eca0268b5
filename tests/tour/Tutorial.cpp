// What a new player is shown, and the help pages.

#include <set>

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Newcomer.h"
#include "tour/Tour.h"

namespace {

/// Once the bubble stands.
void stopAtTarget(Tour& tour) {
    tour.game.wait(1.5f);
    tour.stop("group-" + std::to_string(baseInfo.guideStep) + "-at-" + std::to_string(baseInfo.guideSubStep));
}

void goTo(Game& game, NextScene scene) {
    FactorManage::switchScene(scene);
    game.step();
    game.waitForScene(int(scene));
    game.wait(1);
}

}  // namespace

void tourOpening(Tour& tour) {
    Newcomer player(tour.game);
    player.signUp();
    tour.game.wait(7);
    player.beforeTarget = [&] { stopAtTarget(tour); };
    player.followGuide();
    tour.stop("on-his-own");
}

void tourLessons(Tour& tour) {
    Game& game = tour.game;
    Newcomer player(game);
    player.beforeTarget = [&] { stopAtTarget(tour); };
    player.comeBack({5, 6, 7, 8, 9, 10, 11, 12, 21, 22, 27}, [](World& world) { world.knightWait = 9999; });
    goTo(game, NextScene::Story);
    for (const char* level : {"A Wager", "Chapel Yard", "The Wounded", "Hound Pack", "The Old Road", "Watch Tower", "Night Camp", "The Bridge"}) {
        player.fightLevel(level);
        player.followGuide();
        tour.stop("after");
    }
}

void tourHelp(Tour& tour) {
    Game& game = tour.game;
    baseInfo.showHelpButton = true;
    goTo(game, NextScene::Main);
    game.tapPicture("common/wy.png");
    tour.stop("town");
    game.tap(Point(568, 320));

    goTo(game, NextScene::Composite);
    game.tapText("Help");
    game.wait(0.5f);
    tour.stop("browser");
    game.tapPicture("composite/help/train.jpg");
    game.wait(0.7f);
    tour.stop("large");
    game.tap(Point(568, 320));
    game.wait(0.7f);
    game.tapPicture("draw/arrowright.png");
    tour.stop("second-page");
}
