// The guild hall: as one who leads a guild, as a plain member, and on the way to a guild of one's own.

#include "engine/text/Keyboard.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "guild/CreateGuildLayer.h"
#include "server/Guilds.h"
#include "tour/Tour.h"

namespace {

// Goes through the guild hall in one run, with the player's standing changing on the way: leader,
// plain member, without a guild, and at last the founder of a new one. The parts cannot be
// reordered, because each needs the standing the previous one leaves. Where play alone would not
// bring a change about, it is made on the server, and the next screen opened shows it.
void press(Tour& tour, const std::string& picture, const char* name = nullptr) {
    tour.game.tapPicture(picture);
    tour.game.wait(1);
    if (name) tour.stop(name);
}

void pressText(Tour& tour, const std::string& text, const char* name = nullptr) {
    tour.game.tapText(text);
    tour.game.wait(1);
    if (name) tour.stop(name);
}

void lead(Tour& tour) {
    tour.stop("members");
    press(tour, "guild/managermode.png", "manager-mode");
    pressText(tour, "Expel", "expel");
    pressText(tour, "OK", "expelled");
    press(tour, "guild/notice.png", "notice-to-write");
    press(tour, "common/close.png");
    press(tour, "guild/apply.png", "applications");
    pressText(tour, "Accept");
    pressText(tour, "Refuse", "applications-answered");
    press(tour, "guild/myguild.png");
}

void lookAround(Tour& tour) {
    press(tour, "guild/allguild.png", "all-guilds");
    // Three drags of 400 each carry the list to its end, and the two seconds after them leave time
    // for more guilds to arrive.
    for (int i = 0; i < 3; ++i) stage::drag({300, 100}, {300, 500});
    tour.game.wait(2);
    tour.stop("all-guilds-second-page");
    press(tour, "guild/guildseek.png");
    tour.game.tap(Point(568, 350));
    keyboard::type("Lan");
    tour.stop("search");
    pressText(tour, "OK", "search-found");
}

void leave(Tour& tour) {
    // Takes the lead away behind the client's back. The first member is taken to be the player,
    // and the hall shows the new role once myguild is opened again.
    tour.game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });
    press(tour, "guild/myguild.png", "as-a-member");
    press(tour, "guild/notice.png", "notice-to-read");
    press(tour, "common/close.png");
    press(tour, "guild/exitguild.png", "leave");
    pressText(tour, "OK", "without-a-guild");
    // Applying does not make the player a member yet, so a guild can still be founded afterwards.
    pressText(tour, "Join", "applied");
}

void found(Tour& tour) {
    press(tour, "guild/createguild.png", "found-a-guild");
    press(tour, "guild/create.png");
    // The first attempt fails for want of gold, and the message is expected before the stop that
    // shows it.
    tour.expectError();
    tour.stop("found-without-gold");
    tour.game.tap(Point(568 + 236, 320 + 132));
    tour.game.wait(1);
    // The same sum goes to both sides, as text to the client and as a number to the server, so
    // that neither turns the purchase down.
    baseInfo.gameUserInfo["game_gold"] = "250000";
    tour.game.server.visit([](World& world) { world.player.set_gamegold(250'000); });
    tour.game.tap(Point(400, 485));
    keyboard::type("Dawn");
    // Emblems are tagged upwards from EmblemTag, and this one is 12 further on.
    tour.game.tap(stage::findTag(CreateGuildLayer::EmblemTag + 12));
    tour.stop("found-emblem");
    press(tour, "guild/create.png", "own-guild");
}

}  // namespace

void tourGuild(Tour& tour) {
    FactorManage::switchScene(NextScene::Guild);
    tour.game.waitForScene(int(NextScene::Guild));
    tour.game.wait(1);
    lead(tour);
    lookAround(tour);
    leave(tour);
    found(tour);
    press(tour, "common/return.png");
    // Hands over only when the town stands, so that what follows can tap there at once.
    tour.game.waitForScene(int(NextScene::Main));
}
