#pragma once

#include <functional>
#include <string>

#include "frame/app/FactorManage.h"
#include "frame/app/GameApplication.h"
#include "server/GameServer.h"
#include "support/Folders.h"
#include "support/Stage.h"

/// The real game in a test's hands, told like a player's story:
///
///     Game game;
///     game.launch();
///     game.tapText("Start");
///     game.waitForText("Welcome");
///
/// It has a writable folder and a server of its own. Time passes only in steps: requests are answered between two
/// frames, however fast the frames are, unless the test has the server hold a reply or slows the line down. What a
/// story waits for or taps in vain ends it, with its line and the texts on the screen. Singletons live as long as the
/// process, so each test has a process of its own (ctest sees to it).
class Game {
public:
    Game();
    ~Game();

    GameServer server;
    GameApplication application;

    /// With nothing drawn. Who opens a window launches the application through it.
    void launch();

    /// From the title to the first scene, as the player whom the server knows.
    void signIn(Caller = {});
    /// The game rests in the background for so long. The phone has frozen it: what was due meanwhile comes at once, and
    /// before the game hears that it is shown again.
    void returnAfter(int seconds, Caller = {});
    /// It rests until late in the evening, and then he plays until the next day has begun.
    void playOverMidnight(Caller = {});
    /// The channel asks for the sign-in, and the player agrees or not.
    void answerChannel(bool yes, Caller = {});

    void step(int frames = 1, Caller = {});
    void wait(float seconds, Caller = {});
    void waitUntil(const std::string& what, const std::function<bool()>& holds, float seconds = 20, Caller = {});
    /// Outlined or plain.
    void waitForText(const std::string& text, float seconds = 20, Caller = {});
    void waitForPicture(const std::string& path, float seconds = 20, Caller = {});
    /// Until the scene has this number and its fade is over.
    void waitForScene(int tag, float seconds = 20, Caller = {});
    /// Without a tap, and anew if it is the present one; until it stands. A changed team is not saved.
    void goTo(NextScene scene, Caller = {});

    void tap(Point point, Caller = {});
    /// The middle of the node.
    void tap(const Node* node, Caller = {});
    /// Once it can be seen.
    void tapText(const std::string& text, Caller = {});
    void tapPicture(const std::string& path, Caller = {});
    /// Until the game is not busy any more, under its cover.
    void waitUntilFree(Caller = {});
    /// Once it is open and in reach; until it is gone.
    void closeMessage(Caller = {});

    /// What the game has asked of the server so far.
    int countRequests(int service, int command) const { return int(server.getRequests(service, command).size()); }
    Request lastRequest(int service, int command) const { return server.getLastRequest(service, command); }

    static std::string getTexts() { return stage::getTexts(); }
    static bool showsText(const std::string& text) { return stage::findText(text) != nullptr; }

private:
    void awaitWorkers() const;

    WritableFolder folder;
    int secondsAway = 0;
};
