// A new day in town: the seven days, the events with their rules and their ranking, the calendar, the rewards that
// wait; and the tasks.

#include "events/ChestShow.h"
#include "events/ShowReward.h"
#include "events/WorldNotice.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "tour/Tour.h"

namespace {

// Walks through the events of a new day and then the tasks, pressing pictures and texts, giving
// each screen time to settle and stopping where a name is passed. The day has to begin on the
// server before the player signs in again, as the seven days then open without a tap. After that
// the order is fixed, since each step starts from the screen the step before it left behind.
// Pop-ups that no button in the tour leads to are built by hand and laid over the town.
void press(Tour& tour, const std::string& picture, const char* name = nullptr) {
    tour.game.tapPicture(picture);
    tour.game.wait(1.5f);
    if (name) tour.stop(name);
}

void pressText(Tour& tour, const std::string& text, const char* name = nullptr) {
    tour.game.tapText(text);
    tour.game.wait(1.5f);
    if (name) tour.stop(name);
}

void close(Tour& tour) {
    press(tour, "common/close.png");
}

// Taps near the left edge at half height, beside the pop-up and not on it, for those that close
// this way.
void tapAway(Tour& tour) {
    tour.game.tap(Point(60, 320));
    tour.game.wait(0.6f);
}

/// Drags the list until the row is in sight.
void chooseEvent(Tour& tour, const std::string& name) {
    // There must be at least one such picture. The row is kept by pointer while the list moves, so
    // its place can be read afresh after each drag.
    const Node* row = stage::collect(stage::isPicture("events/" + name + ".png")).at(0);
    // Each drag lifts the list by about 100, so a row at y -130 passes -30 and 70 and is accepted
    // at 170. Scrolling goes one way only: ask for events from the top down. After 30 drags the
    // tap is made regardless.
    for (int drags = 0; drags < 30 && stage::centerOf(row).y < 120; ++drags) {
        stage::drag({380, 200}, {380, 300}, 10);
        // The list must come to rest, or the next reading and the tap would use a place the row
        // has already left.
        tour.game.wait(0.7f);
    }
    tour.game.tap(row);
    tour.game.wait(0.4f);
}

void showOnTown(Tour& tour, BasicPopLayer* popup, const char* name) {
    // The pop-up hangs on the town screen itself, not on the scene, and so goes when the town
    // goes.
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(popup, 300);
    tour.game.wait(1);
    tour.stop(name);
}

void takeDay(Tour& tour) {
    tour.game.wait(1.5f);
    tour.stop("seven-days");
    // Has to precede the press, because pressText makes the stop itself and the message is on
    // screen by then.
    tour.expectError();
    pressText(tour, "Take", "day-taken");
    tour.game.tap(Point(568 + 236, 320 + 132));
    tour.game.wait(0.6f);
    close(tour);
}

void readEvents(Tour& tour) {
    press(tour, "mainscene/009.png", "list");
    pressText(tour, "Prizes", "rules-of-points");
    close(tour);
    pressText(tour, "Ranks", "ranking-around-me");
    pressText(tour, "Top", "ranking-top");
    close(tour);
    chooseEvent(tour, "firstpay");
    tour.stop("first-recharge");
    // The first word picks the row by its picture, the second names the stop.
    const std::pair<const char*, const char*> pages[] = {
        {"places", "rules-of-places"}, {"stories", "rules-of-stories"}, {"recharges", "rules-of-recharges"}};
    for (const auto& [event, name] : pages) {
        chooseEvent(tour, event);
        pressText(tour, "Details", name);
        close(tour);
    }
    chooseEvent(tour, "chronicle");
    tour.stop("long-page");
    close(tour);
}

void takeRewards(Tour& tour) {
    press(tour, "mainscene/001.png");
    press(tour, "event/receive.png", "rewards");
    stage::drag({400, 100}, {400, 440}, 10);
    tour.game.wait(1.5f);
    tour.stop("rewards-further-down");
    press(tour, "event/allreceive.png");
}

}  // namespace

void tourEvents(Tour& tour) {
    Game& game = tour.game;
    // Both changes are made on the server and before signIn, so that the new session starts out
    // with them.
    game.server.visit([](World& world) {
        world.beginDay();
        world.player.set_firstpay(0);
    });
    game.wait(1);
    game.signIn();
    takeDay(tour);
    readEvents(tour);
    press(tour, "mainscene/003.png", "calendar");
    tapAway(tour);
    takeRewards(tour);
    showOnTown(tour, new ChestShow({{"gold", 300}, {"card_exp", 50}, {"type", 3}, {"goods", 10720}, {"goods_num", 1}}),
               "chest");
    tapAway(tour);
    showOnTown(tour, new WorldNotice("41", "40"), "poster");
    close(tour);
    press(tour, "mainscene/008.png");
    // The label is read from the game's own texts, so the tap still finds the button when the
    // wording changes.
    pressText(tour, getPlistText("plist/composite.plist", "InviteRule"), "invitation");
}

void tourTasks(Tour& tour) {
    tour.game.wait(1);
    press(tour, "mainscene/007.png", "list");
    press(tour, "task/get.png", "claimed-a-place");
    // The claimed reward covers the list and has to go before the next tab can be pressed.
    pressText(tour, "Tap to close");
    pressText(tour, "Storyteller", "rewards");
    press(tour, "task/get.png", "claimed");
    pressText(tour, "Tap to close", "next-step");
    close(tour);

    press(tour, "mainscene/006.png", "daily");
    tour.game.tap(Point(568 + 336, 320 + 215));
    tour.game.wait(1.5f);
    tour.stop("gift");
    tapAway(tour);
    tour.stop("gift-taken");
    close(tour);

    // showReward takes no argument, so the shared task list is cut down to this one task first.
    ServiceBase::vmapTasklist = {{{"task_id", "136"}}};
    ShowReward::create()->showReward();
    tour.game.wait(1);
    tour.stop("lesson");
}
