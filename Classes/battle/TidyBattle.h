#pragma once

#include "protocol/Protocol.h"

/// Makes a record that came from the server safe to play: what lies outside the board goes, a hit of a round's start
/// without a place gets the one it is listed at, strong turns end with their round, and amounts stay within what adds
/// up.
void tidyBattle(protocol::Battle& battle);
