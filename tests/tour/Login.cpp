// From the title into the game: signing in, choosing a server, and creating a character.

#include "platform/ChannelDialog.h"
#include "tour/Tour.h"

void tourLogin(Tour& tour) {
    Game& game = tour.game;
    game.server.visit([](World& world) {
        for (const char* name : {"Deepholm", "Lantern Spire"}) {
            world.servers.push_back(world.servers.front());
            world.servers.back().set_name(name);
            world.servers.back().set_address("127.0.0.1");
        }
    });
    game.wait(1);
    tour.stop("title");
    game.tap(Point(568, 320));
    game.step(2);
    tour.stop("title-loading");
    game.waitForPicture("login/name1.png");
    game.wait(0.5f);
    tour.stop("title-animation");
    game.waitUntil("the channel's sign-in", [] { return ChannelDialog::getOpen() != nullptr; });
    game.wait(1);
    tour.stop("sign-in");
    ChannelDialog::getOpen()->answer(false);
    game.wait(1);
    tour.stop("server-panel");
}
