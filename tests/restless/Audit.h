#pragma once

class GameServer;

/// Holds the game to what it shows of the player: his purse and vouchers, his limits and purchases, cards, items and
/// card groups, his guild, the tower and the arena have to be as the server knows them. A difference is thrown, with
/// both values, unless time alone has made it and the game has yet to be told. At the title there is nothing to
/// compare. It is too early, and the result false, while a request is on its way or a paid order has not arrived, and
/// before the game has learnt what a lost answer would have told.
bool audit(GameServer& server);
