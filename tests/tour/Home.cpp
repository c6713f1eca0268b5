// The home town from one end to the other, by day and by level.

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/MainLayer.h"
#include "login/PlayerInfo.h"
#include "tour/Tour.h"
#include "tutorial/GuideLayer.h"

namespace {

// Shows the town at its scroll positions, then its talk and news, and then once more as a
// low-level player finds it. The scroll position lives in baseInfo: the standing town is moved to
// it, and a newly entered one starts from it. The lookup gives null when another screen is up, so
// the town must be there before scrolling.
MainLayer* getTown() {
    return dynamic_cast<MainLayer*>(FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
}

void enterTown(Game& game) {
    game.goTo(NextScene::Main);
    game.wait(1);
}

void scrollTo(Tour& tour, float x, const char* name) {
    baseInfo.mainSceneOffsetX = x;
    getTown()->moveScene(1);
    // A little longer than the move, which is given 1, so the stop shows the town at rest.
    tour.game.wait(1.1f);
    tour.stop(name);
}

}  // namespace

void tourHome(Tour& tour) {
    Game& game = tour.game;
    game.wait(1);
    tour.stop("town");
    scrollTo(tour, 568, "town-west");
    scrollTo(tour, 0, "town-middle");
    scrollTo(tour, -568, "town-east");

    game.tap(stage::findTag(MainLayer::BarToggle));
    // The bubble's picture must already be on stage; it counts as shown at full opacity, 255.
    game.waitUntil(
        "the speech bubble", [] { return stage::findPicture("mainscene/dialog.png")->getOpacity() == 255; }, 30);
    tour.stop("town-talks");
    game.wait(16);
    tour.stop("town-news");

    // Level, guide step and scroll position are set before the town is entered again, so that it
    // is built from them.
    PlayerInfo::getInstance()->updateExpProgressAndLevel("4", "60", "200");
    baseInfo.guideSteps[GuideLayer::GuildOpens] = 1;
    baseInfo.mainSceneOffsetX = 300;
    enterTown(game);
    game.tap(stage::findTag(MainLayer::GuildHall));
    game.wait(0.5f);
    tour.stop("town-of-a-beginner");
}
