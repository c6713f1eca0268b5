// What a new player is shown, and the help pages.

#include <algorithm>
#include <string>

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "server/Cards.h"
#include "story/StoryLayer.h"
#include "support/MapPlayer.h"
#include "support/Newcomer.h"
#include "tour/Tour.h"
#include "tutorial/GuideLayer.h"

using enum GuideLayer::Lesson;

namespace {

/// Once the bubble stands.
void stopAtTarget(Tour& tour) {
    // The picture is named after the guide's position: step 3 and substep 2 give group-3-at-2.
    tour.game.wait(1.5f);
    tour.stop("group-" + std::to_string(baseInfo.guideStep) + "-at-" + std::to_string(baseInfo.guideSubStep));
}

/// And not at the targets of which nothing is said.
void stopAtEachBubble(Tour& tour, Newcomer& player) {
    // The callback keeps a reference to the tour, so the tour must outlive the player's use of it.
    // A target without a bubble below the guide gets no picture.
    player.beforeTarget = [&tour] {
        constexpr int BubbleTag = 257;
        if (stage::findTag(BubbleTag, Newcomer::findGuide())) stopAtTarget(tour);
    };
}

void goTo(Game& game, NextScene scene) {
    game.goTo(scene);
    game.wait(1);
}

}  // namespace

void tourOpening(Tour& tour) {
    Newcomer player(tour.game);
    player.signUp();
    tour.game.wait(7);
    // Set after signing up and the wait, so that it is in place when followGuide() starts. Unlike
    // stopAtEachBubble(), it takes a picture without looking for a bubble.
    player.beforeTarget = [&] { stopAtTarget(tour); };
    player.followGuide();
    tour.stop("on-his-own");
}

void tourLessons(Tour& tour) {
    Game& game = tour.game;
    Newcomer player(game);
    stopAtEachBubble(tour, player);
    player.comeBack({TownWalk, LeaderTraining, NewHealer, NewDuellist, ChapterEnd, WorldOpens, ArenaOpens, GuildOpens,
                     FourthCard, FreeRecruitment, LevelStars, FirstStar, Knighthood, TaskReward},
                    [](World& world) {
                        world.player.set_level(10);
                        world.player.set_gamegold(20000);
                        world.player.set_cardexp(50000);
                        addCard(world, "10710");
                        addCard(world, "19110");
                    });
    // The first round starts where the player came back; the other four enter Main afresh before
    // they follow the guide.
    for (int due = 0; due < 5; ++due) {
        if (due > 0) goTo(game, NextScene::Main);
        player.followGuide();
    }

    // The stories of the tests earn these; here they are only looked at.
    const auto show = [&](int group, NextScene scene) {
        goTo(game, NextScene::Composite);
        GuideLayer::offer(group);
        goTo(game, scene);
        player.followGuide();
    };
    show(TownWalk, NextScene::Main);
    for (int group : {NewHealer, NewDuellist, ChapterEnd, LevelStars, LeaderTraining}) show(group, NextScene::Story);
    goTo(game, NextScene::Main);
    player.followGuide();
    game.server.visit([](World& world) {
        // Card 15111 must be in the world, as the result of the search is used directly. These
        // changes are made on the server's side, so the player signs in again before the next
        // lesson for the game to learn of them.
        setCard(*std::ranges::find(world.cards, "15111", &protocol::UserCard::cardid), "15112", 30);
        addCard(world, "10030");
    });
    goTo(game, NextScene::Login);
    player.signInAgain();
    show(Knighthood, NextScene::Main);

    goTo(game, NextScene::Story);
    GuideLayer::offer(TaskReward);
    // Here the lesson is offered when the scene already stands, so the guide is started by hand.
    // The cast relies on Story being the current scene.
    static_cast<StoryLayer*>(stage::findTag(BasicScene::ScreenTag))->guide();
    player.followGuide();
}

void tourMapLessons(Tour& tour) {
    Game& game = tour.game;
    Newcomer player(game);
    MapPlayer soldier(game);
    player.beforeTarget = [&] { stopAtTarget(tour); };
    player.comeBack({MapTasks, FirstZone, ZoneDefeat, Situation, NextTheatre, CallForHelp, Assault}, [](World& world) {
        world.player.set_level(5);
        world.player.set_requiredexp(5000);
        world.war.roaming = {5, 1, 1, 5, 1};
        // Keeps the first four digits of the card's id and makes the last one 2: 15111 becomes
        // 15112.
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid().substr(0, 4) + "2", 30);
    });
    baseInfo.battleSpeed = 3;
    // The level lives in two places, as a number in the server's world and as text in the game's
    // copy. Both change together, and before the scene is entered or the battle fought that
    // depends on them.
    const auto reach = [&](int level) {
        game.server.visit([=](World& world) { world.player.set_level(level); });
        baseInfo.gameUserInfo["level"] = std::to_string(level);
    };
    const auto fight = [&] {
        soldier.attackDemon();
        player.followGuide();
    };
    soldier.comeFromTown();
    player.followGuide();
    fight();

    reach(7);
    goTo(game, NextScene::World);
    soldier.press(WorldLayer::PreviousButton);
    soldier.press(WorldLayer::ZoneOpen);
    player.followGuide();
    soldier.press(WorldLayer::ZoneOpen);
    baseInfo.helpCount = 1;
    for (int battle = 0; battle < 3; ++battle) {
        fight();
        soldier.closePopup();
    }
    reach(10);
    fight();
}

void tourHelp(Tour& tour) {
    Game& game = tour.game;
    // Set before Main is entered, so that the scene is built with the button.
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
