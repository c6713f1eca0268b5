// The recruit hall and everything that brings cards.

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "recruit/CardExchange.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "recruit/LuckdrawLayer.h"
#include "tour/Tour.h"

namespace {

// Opens the ways of drawing cards in the recruit hall, then the sale, and then two trades laid
// over the town. The purse is filled first, on the server and in the client, or the draws could
// not be paid. Each window is closed before the next, because the hall's buttons lie beneath it.
// Buttons are looked up below the current screen only, so the same tags elsewhere in the scene do
// not interfere.
Node* findButton(int tag) {
    return stage::findTag(tag, FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
}

// The kind of draw doubles as the tag of its button in the hall.
void open(Tour& tour, int kind, const char* name) {
    tour.game.tap(findButton(kind));
    tour.game.wait(1);
    tour.stop(name);
}

void close(Tour& tour) {
    tour.game.tapPicture("common/close.png");
    tour.game.wait(0.6f);
}

void fillPurse(Game& game) {
    // These amounts match the text entries below, so what the hall shows is what the server will
    // accept. The queen's 130 are fragments here and recruit_card_queen there.
    game.server.visit([](World& world) {
        world.player.set_gamemoney(2500);
        world.player.set_recruitcardnormal(620);
        world.player.set_recruitcardking(60);
        world.player.set_recruitcardspecial(25);
        world.player.set_queenfragment(130);
    });
    FieldMap& player = baseInfo.gameUserInfo;
    player["game_money"] = "2500";
    player["recruit_card_normal"] = "620";
    player["recruit_card_king"] = "60";
    player["recruit_card_special"] = "25";
    player["recruit_card_queen"] = "130";
    baseInfo.hasEventCard = true;
    baseInfo.guideStep = 0;
    // Above zero, so the knight draw is still waiting when its window first opens.
    baseInfo.knightDrawTime = 3725;
}

void tourDraws(Tour& tour) {
    Game& game = tour.game;
    open(tour, DrawLayer::Normal, "normal-draw");
    game.tap(findButton(DrawType::NormalFirst));
    // Two stops in one draw: the lightning after 2 seconds, and the ten cards after 2 + 6 = 8.
    game.wait(2);
    tour.stop("lightning");
    game.wait(6);
    tour.stop("ten-new-cards");
    game.tapText("Close");
    game.wait(0.6f);
    close(tour);

    open(tour, DrawLayer::King, "king-draw");
    game.tap(findButton(DrawType::KingFirst));
    // Timed to catch the card on its way; a longer wait would show it already lying there.
    game.wait(1.9f);
    tour.stop("one-card-comes");
    game.wait(4);
    tour.stop("one-new-card");
    game.tapText("Close");
    game.wait(0.6f);
    close(tour);

    open(tour, DrawLayer::Knight, "knight-draw");
    // Run out while the window is open. The 1.5 seconds that follow let the window notice and
    // change its look.
    baseInfo.knightDrawTime = 0;
    game.wait(1.5f);
    tour.stop("knight-is-free");
    close(tour);
    open(tour, DrawLayer::Money, "money-draw");
    close(tour);
    open(tour, DrawLayer::Chips, "chip-cards");
    close(tour);
    open(tour, DrawLayer::EventCards, "event-cards");
    close(tour);
}

/// Over the town: the world map opens the trades.
void tourTrades(Tour& tour) {
    Game& game = tour.game;
    game.goTo(NextScene::Main);
    // Looked up after goTo, because the screen before it was the hall. Both trades are hung on
    // this town.
    Node* town = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
    town->addChild(new CardExchange, 500);
    game.wait(1);
    tour.stop("cards-for-vouchers");
    close(tour);

    auto* wheel = new LuckdrawLayer(-140);
    town->addChild(wheel, 100);
    game.wait(1);
    tour.stop("lucky-draw");
    // Searched inside the wheel, so the tag cannot match a node of the town.
    game.tap(stage::findTag(LuckdrawLayer::FreeDraw, wheel));
    game.wait(4);
    tour.stop("lucky-draw-runs");
    // Waits for the prize itself instead of guessing how long the wheel runs.
    game.waitForPicture("common/getluckok.png");
    game.wait(1.2f);
    tour.stop("lucky-draw-prize");
    // The prize has to be tapped away before the button for ten draws can be reached.
    game.tap(Point(568, 320));
    game.wait(1);
    game.tap(stage::findTag(LuckdrawLayer::TenDraws, wheel));
    game.wait(2);
    tour.stop("ten-prizes");
}

}  // namespace

void tourRecruit(Tour& tour) {
    Game& game = tour.game;
    fillPurse(game);
    game.goTo(NextScene::Draw);
    game.wait(1);
    tour.stop("recruit-hall");
    tourDraws(tour);
    // Comes before the trades, while the hall with its sell button is still the current screen.
    game.tap(findButton(DrawLayer::Sell));
    game.wait(1);
    tour.stop("sell-cards");
    game.tapPicture("common/close.png");
    game.wait(0.6f);
    tourTrades(tour);
}
