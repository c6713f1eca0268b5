#pragma once

/// What the server knows of the player's climb.
class DemontowerService {
public:
    /// The player may enter a level of the tower now.
    static bool hasChallengeCount() { return false; }
};
