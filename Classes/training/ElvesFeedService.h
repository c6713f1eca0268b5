#pragma once

/// What the elves eat.
class ElvesFeedService {
public:
    static bool hasNotMaxLevelElves() { return false; }
    /// A bit for each of the three kinds of fruit that the player has.
    static int hasElevesFruit() { return 0; }
};
