#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "platform/GameHost.h"
#include "restless/Mischief.h"
#include "restless/Patience.h"
#include "support/Game.h"

/// Signs in and then taps, drags, types and leaves the game at random. He knows no screen by name, only what can be
/// seen in the tree of nodes, so new screens are played as well.
class Player {
public:
    Player(unsigned seed, Mode mode);
    void takeStep();
    bool isWorried() const { return patience.isWorried(); }
    /// Left alone, the game comes to rest as well: nothing is covered for long, and it knows what the server knows.
    void rest();

private:
    /// As the server's own player, as one who can afford everything, as a new character, or as one who has the opening
    /// behind him and all other lessons to come.
    void signIn();

    /// Workers run only here, so that they never race with a finger.
    void betweenFrames();

    /// The line is never gone for so long that an honest server seems silent. At the title he can begin anew at any
    /// time, and hears of it at once. Nor does an honest server throw anybody out.
    void readMessages() const;

    /// One that opens behind another is often where being stuck began.
    void noteNewPopUps(const View& view);
    /// On his phone, also in the black bars beside the game.
    Point anywhere() { return {float(dice.between(-View::Bar, 1136 + View::Bar)), float(dice.below(640))}; }

    /// Mostly a button of what is in front, and rather one that was seldom tried.
    Target choose(const View& view);
    static std::string describe(const Target& target);

    /// The channel's dialog gets no touches: one of its buttons would end the game.
    void press(Point point, int finger = 0);
    /// The finger has come so far.
    void slide(Point from, Point to, float share, int finger = 0);
    void lift(Point point, int finger = 0);
    void tap(const Target& target, const std::string& how = "taps");
    void tapTwice(const Target& target) { tapBoth(target, target); }

    void tapBoth(const Target& first, const Target& second);
    void useTwoFingers(const Target& first, const Target& second);
    void drag(const Target& from, Target to);
    void holdDown(const Target& target);
    void type();
    void pressBack();
    void answerChannel();

    /// After a long absence the game builds its screen anew, which would free a player who is stuck.
    void goAway();
    void idle();

    Game game;
    GameHost phone{game.application};
    Dice dice;
    std::optional<Mischief> mischief;
    Patience patience;
    std::function<void()> letWorkersRun;
    std::unique_lock<std::recursive_mutex> lock;
    /// Seconds of frames, without the absences.
    double played = 0;
    std::vector<Weak<Node>> knownPopUps;
    bool wasWorried = false;
    /// How often, by name. A worried player tries everything anew.
    std::map<std::string, int> tried;
};
