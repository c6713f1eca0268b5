#pragma once

/// Leaves nothing of the player's behind for whoever signs in next: his part of the session record, his cards, the
/// windows that went with him from screen to screen, his requests and their results. The title runs it before every
/// game login, also for the same player, who may have played elsewhere meanwhile. On the UI thread.
///
/// A new member of `PlayerRecord` is forgotten by itself. Any other static state of a player's needs its line in
/// ForgetPlayer.cpp.
void forgetPlayer();
