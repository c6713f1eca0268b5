#pragma once

class Game;

/// Puts a player in the middle of the game into the session record, as a login would: Velma, level 12, VIP 3, with
/// seven cards in two card groups. After the launch.
void signIn(Game& game);
