#pragma once

#include <functional>
#include <set>
#include <string>

#include "support/Game.h"

class GuideLayer;

/// A player who does as he is told. He knows no place on any screen: he taps where the tutorial points, or anywhere
/// when it asks for that, and in between he reads dialogues, watches battles and closes results.
///
///     Newcomer player(game);
///     player.signUp();
///     player.followGuide();  // groups 1 to 3
///     player.fightLevel("A Wager");
class Newcomer {
public:
    explicit Newcomer(Game& game) : game(game) {}

    /// From the title to the opening, as a brand-new character of a new account.
    void signUp(Caller = {});
    /// From the title to the town, as a new character who has the opening behind him, and of the other groups all but
    /// these. `grow` may take him further.
    void comeBack(const std::set<int>& openGroups, const std::function<void(World&)>& grow = {}, Caller = {});
    /// From the title that he has gone back to, to wherever the game takes him.
    void signInAgain(Caller = {});

    /// One move, or one frame of waiting. False when there is nothing to follow, read or close. A message box is not
    /// his to close: he waits before it.
    bool play(Caller = {});
    /// Until there is nothing left of that.
    void followGuide(Caller = {});
    /// Until this holds.
    void playUntil(const std::string& what, const std::function<bool()>& holds, float seconds = 600, Caller = {});
    /// Until the tutorial waits for a tap in this group, and sub-step unless it is below 0.
    void playUntilTarget(int group, int subStep = -1, Caller = {});
    /// From the chapter on show to the end of the level's battle and of what comes with it. A tutorial that begins
    /// there is left waiting.
    void fightLevel(const std::string& name, Caller = {});
    /// Reads and closes whatever lies before the screen or the tutorial.
    void clearTheWay(Caller = {});

    /// Called before each tap on a target of the tutorial.
    std::function<void()> beforeTarget;

    /// The overlay of the group that runs; null when there is none.
    static GuideLayer* findGuide();
    /// It waits for a tap, and nothing lies before it.
    static bool seesTarget();

private:
    Game& game;
};
