#pragma once

#include <array>
#include <string>

#include "arena/ArenaGroupEditor.h"

class StrokeLabel;

/// The arena's card group as a circle round its leader, with the player's standing and what the group is worth. It
/// slides in from the left; a touch that moves no card closes it. No screen opens it so far.
///
///     auto* sheet = new ArenaInfo;
///     arena->addChild(sheet, 200);
///     sheet->getData("Duellist", "310", "4300", "63%");
class ArenaInfo : public ArenaGroupEditor {
public:
    /// Fills the side of the sheet. The power shown is the one reckoned here, which follows the player's moves.
    void getData(const std::string& title, const std::string& points, const std::string& fightPower,
                 const std::string& winRatio);
    /// Grade and stars weigh the attack and speed of the leader and the front row; equipment and elf do not count.
    GroupBoard::Worth calcGroup() const;

    void onEnter() override;
    void onEntered() override;
    void onTouchEnded(Touch*) override { close(); }

private:
    void addNamePlate();
    Point addCaption(const std::string& key, int line);
    void reviewGroupMessage() override;
    void close();

    /// Power, health, attack and speed.
    std::array<StrokeLabel*, 4> totalLabels{};
};
