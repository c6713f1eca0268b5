// The story, from its map to a battle and back.

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "protocol/message.pb.h"
#include "story/HeroTrial.h"
#include "tour/Tour.h"

namespace {

void enterStory(Game& game) {
    game.goTo(NextScene::Story);
    game.waitForPicture("shop/leftarrow.png");
    game.wait(3);
}

void readStory(Tour& tour) {
    Game& game = tour.game;
    // The tap lands 45 units from the middle of the caption along y, not on the middle itself.
    game.tap(stage::centerOf(stage::findText("Hound Pack")) + Point(0, 45));
    game.wait(1);
    tour.stop("story-level");
    game.tapPicture("story/story.png");
    game.wait(1.5f);
    tour.stop("story-intro");
    for (int line = 0; line < 2; ++line) {
        game.tap(Point(300, 100));
        game.wait(1);
    }
    tour.stop("story-intro-answer");
    game.tapPicture("story/skip.png");
    game.wait(0.6f);
}

/// A level that was won may be fought again, and ended at once.
void fightLevel(Tour& tour) {
    Game& game = tour.game;
    game.tap(stage::centerOf(stage::findText("Hound Pack")) + Point(0, 45));
    game.wait(1);
    game.tapPicture("story/fight.png");
    game.waitForPicture("battle/start.png", 60);
    game.wait(2);
    tour.stop("story-battle");
    // Fetched while the battle is still running and used again after the result has been
    // photographed, when endBattle() leaves the battle. The fight must therefore still exist once
    // FightEnd has appeared.
    auto* fight = stage::find<Fight>();
    game.tap(Point(1060, 50));
    game.waitUntil(
        "the result", [] { return stage::find<FightEnd>() != nullptr; }, 60);
    game.wait(2.5f);
    tour.stop("story-battle-end");
    fight->endBattle();
    game.wait(1.5f);
    tour.stop("story-after-battle");
}

}  // namespace

// readStory() and fightLevel() both start by tapping the same level on the chapter's map, so the
// first has to skip the rest of the story and leave the map free for the second.
void tourStory(Tour& tour) {
    Game& game = tour.game;
    enterStory(game);
    tour.stop("story-open-level");
    game.tapPicture("story/level.png");
    game.wait(1);
    tour.stop("story-heroes");
    game.tapText("The Bridge");
    game.wait(0.5f);
    game.tapPicture("button/group.png");
    game.wait(2);
    tour.stop("story-chapter");
    readStory(tour);
    fightLevel(tour);
    game.tapPicture("shop/rightarrow.png");
    game.wait(0.25f);
    tour.stop("story-next-chapter");
    game.wait(0.6f);
}

void tourTower(Tour& tour) {
    Game& game = tour.game;
    // Set before the scene is entered, so that the tower is built with it.
    baseInfo.vipLevel = 10;
    game.goTo(NextScene::Demontower);
    game.wait(6);
    tour.stop("tower");
    // A tag of 2 alone may belong to some other node, so the type is checked as well.
    game.tap(stage::find([](Node* node) { return node->getTag() == 2 && dynamic_cast<CustomMenuItem*>(node); }));
    game.wait(1);
    tour.stop("tower-climb");
    game.waitForPicture("demontower/challengenormal.png");
    game.wait(1);
    tour.stop("tower-floor");
    game.tapPicture("common/close.png");
    game.wait(1);
    game.tapText("Rules");
    game.wait(1);
    tour.stop("tower-rules");

    game.goTo(NextScene::Main);
    // No button is used to get here: the popup is put onto the main screen by hand, which is why
    // the scene changes to Main first.
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(new HeroTrial(-132), 200);
    game.wait(1.5f);
    tour.stop("hero-trials");
}
