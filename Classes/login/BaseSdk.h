#pragma once

/// The game's only contact with the channel that brings it to its players.
class BaseSdk {
public:
    static void loadSDK() {}
};
