// The training of cards, with all its ways and ends.

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "tour/Tour.h"
#include "training/ElvesFeedLayer.h"
#include "training/ElvesShow.h"
#include "training/TrainPopLayer.h"

static void tourElf(Tour& tour) {
    Game& game = tour.game;
    game.goTo(NextScene::Main);
    game.wait(1);
    auto* feeding = new ElvesFeedLayer(-135, ElvesFeedLayer::Town);
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(feeding, 1000);
    game.wait(1);
    tour.stop("elf");
    // Max comes before Feed, so that the amount is chosen when the feeding starts. Both buttons
    // are looked up inside this layer, since their tags need not be unique on the stage.
    game.tap(stage::findTag(ElvesFeedLayer::Max, feeding));
    game.tap(stage::findTag(ElvesFeedLayer::Feed, feeding));
    game.wait(1.2f);
    tour.stop("elf-eats");
    game.wait(3);
    tour.stop("elf-has-grown");
    game.tap(Point(568, 320));
    game.wait(1);
    auto* details = new ElvesShow("1", 220, 36, 18, 4);
    details->setPosition(568, 320);
    FactorManage::getScene()->addChild(details, 1000);
    game.wait(0.5f);
    tour.stop("elf-details");
}

void tourTraining(Tour& tour) {
    Game& game = tour.game;
    // Looks for the button below the node tagged 1024 and does so afresh at each press, so no
    // pointer is kept while popups change. The second it waits counts towards the timing of the
    // next stop: new-values-fly is taken one second after the confirmation, success two.
    const auto press = [&](int button) {
        game.tap(stage::findTag(button, stage::findTag(1024)));
        game.wait(1);
    };
    game.goTo(NextScene::Train);
    game.wait(1);
    tour.stop("choose-a-card");
    game.tapText("Train");
    game.wait(1);
    tour.stop("levels");
    press(TrainPopLayer::BTN_MAX);
    press(TrainPopLayer::BTN_CONFIRM);
    tour.stop("new-values-fly");
    game.wait(1);
    tour.stop("success");
    game.wait(2);
    press(TrainPopLayer::BTN_STAR_UPGRADE);
    tour.stop("stars");
    press(TrainPopLayer::BTN_SOURCES);
    tour.stop("star-material");
    game.tap(Point(950, 585));
    game.wait(1);
    press(TrainPopLayer::BTN_CONFIRM);
    tour.stop("valuable-material");
    // The warning about valuable material holds up the upgrade until it is answered.
    game.tapText("OK");
    game.wait(5);
    tour.stop("new-star");
    press(TrainPopLayer::BTN_SKILL_UPGRADE);
    tour.stop("skills");
    press(TrainPopLayer::BTN_SOURCES);
    tour.stop("skill-material");
    game.tap(Point(950, 585));
    game.wait(1);
    // From here on the server's own answer to this command is replaced: the card goes back just as
    // the world holds it, with two fragments beside it. This gives the failed ending, and has to
    // be in place before the confirmation below sends the request.
    game.server.answer(4, 401, [](World& world, const Request& request, Response& reply) {
        for (const protocol::UserCard& card : world.cards)
            if (card.id() == request.usercard().id()) *reply.mutable_usercard() = card;
        reply.set_queenfragment(2);
    });
    game.tapText("Rowan x 1");
    press(TrainPopLayer::BTN_CONFIRM);
    game.tapText("OK");
    game.wait(4);
    tour.stop("failed");
    game.tap(Point(568, 320));
    game.wait(1);
    // Comes last because it leaves the training scene for Main.
    tourElf(tour);
}
