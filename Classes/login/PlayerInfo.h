#pragma once

/// The panel with the player's head, name, level and VIP mark.
class PlayerInfo {
public:
    static PlayerInfo* getInstance() {
        static PlayerInfo* panel = new PlayerInfo;
        return panel;
    }

    /// Shows the present VIP level.
    void addVip() {}
};
