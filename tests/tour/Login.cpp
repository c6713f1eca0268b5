// From the title into the game: signing in, choosing a server, and creating a character.

#include "frame/app/FactorManage.h"
#include "platform/ChannelDialog.h"
#include "tour/Tour.h"

// Takes a player without a character from the title to the town, including a sign-in that is
// turned away once. The server is prepared before the first tap, and its replies are swapped just
// ahead of the step that asks for them. Each swapped reply is restored afterwards, or it would
// still be given to later requests. Registration is not on this way, so it is opened directly at
// the end.
void tourLogin(Tour& tour) {
    Game& game = tour.game;
    const protocol::Server home = World::makeServers().front();
    game.server.visit([&](World& world) {
        // An empty player is what leads to character creation further down.
        world.player.Clear();
        for (const char* name : {"Deepholm", "Lantern Spire"}) {
            // The added servers are copies of the first with their own name and address, so all
            // other fields stay valid.
            world.servers.push_back(home);
            world.servers.back().set_name(name);
            world.servers.back().set_address("127.0.0.1");
        }
    });

    game.wait(1);
    tour.stop("title");
    game.tap(Point(568, 320));
    // Two steps instead of a wait, to catch the loading picture before it is gone.
    game.step(2);
    tour.stop("title-loading");
    game.waitForPicture("login/name1.png");
    game.wait(0.5f);
    tour.stop("title-comes-alive");
    game.waitUntil("the channel's sign-in", [] { return ChannelDialog::getOpen() != nullptr; });
    game.wait(1);
    tour.stop("sign-in");
    game.answerChannel(false);
    game.wait(1);
    tour.stop("title-with-servers");
    game.tapText("Aldermoor");
    game.wait(1);
    tour.stop("server-list");
    game.tap(Point(100, 100));
    game.wait(1);

    // Holds until restore is called with the same pair, 9 and 928.
    game.server.refuse(9, 928, 7);
    game.tapText("Start");
    game.answerChannel(true);
    game.wait(1);
    tour.expectError();
    tour.stop("sign-in-expired");
    game.tapPicture("common/close.png");
    game.wait(1);
    game.server.restore(9, 928);

    game.tapText("Start");
    game.answerChannel(true);
    game.wait(1);
    // Start is needed twice: the first press brings the channel's sign-in, the second goes on to
    // the character.
    game.tapText("Start");
    game.waitForText("Create");
    game.wait(1);
    tour.stop("new-character");
    // The character is made on the server before Create is tapped, because the reply below copies
    // it.
    game.server.visit([](World& world) { world.player = World::makePlayer(); });
    game.server.answer(9, 900, [](World& world, const Request&, Response& reply) {
        reply.set_sid("session");
        *reply.mutable_gameuser() = world.player;
    });
    game.tapText("Create");
    game.waitForPicture("login/progress.png");
    game.step(2);
    tour.stop("cards-are-dealt");
    game.waitForScene(10);
    game.server.restore(9, 900);
    tour.stop("arrived");

    FactorManage::switchScene(NextScene::Register);
    game.waitForScene(int(NextScene::Register));
    tour.stop("registration");
    FactorManage::switchScene(NextScene::Main);
    game.waitForScene(int(NextScene::Main));
}
