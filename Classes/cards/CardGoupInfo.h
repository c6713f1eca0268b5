#pragma once

#include <string>

#include "frame/BasicPopLayer.h"

/// The player sheet: title, points, level and experience, and the current card group with what it is worth. The arena
/// has points and a card group of its own. From here the player gets to the ladder of titles and to another name.
class CardGoupInfo : public BasicPopLayer {
public:
    CardGoupInfo() { touchPriority = -135; }

    void onEnter() override;
    void onExit() override;

private:
    void addButtons();
    void menuCallback(Node* button);
    void addSection(const std::string& key, Point point);

    // The player.
    void updateData();
    void showExp(Point point);
    /// A caption; what stands after it begins at the point that comes back.
    Point addCaption(const std::string& key, float y);
    void addValue(const std::string& value, Point point);
    void addRow(const std::string& key, const std::string& icon, float iconScale, const std::string& value, float y);

    // The card group.
    void addBoard();
    void getGroup();
    void initCard(int slot, const std::string& ucardId);
    void calcGear(const FieldMap& group);
    /// Attack and speed count three times as much with the leader as in the front row.
    void addToTotals(int hp, int atk, int sp, int weight);
    void showTotals();

    bool inArena = false;
    int fightingPower = 0;
    int totalHp = 0;
    int totalAtk = 0;
    int totalSp = 0;
};
