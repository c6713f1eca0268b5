#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class GroupBoard;
class StrokeLabel;

/// The player sheet: title, points, level and experience, and the current card group with what it is worth. The arena
/// has points and a card group of its own. Cards can change places here, and each change is saved at once, or taken
/// back when that fails. From here the player gets to the ladder of titles and to another name.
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
    StrokeLabel* addValue(const std::string& value, Point point);
    StrokeLabel* addRow(const std::string& key, const std::string& icon, float iconScale, const std::string& value,
                        float y);

    // The card group.
    void getGroup();
    void saveCards();
    void saveCardsCallback();
    void showTotals();
    void reviewGroupMessage();

    bool inArena = false;
    GroupBoard* board = nullptr;
    StrokeLabel* nameLabel = nullptr;
    /// Power, health, attack and speed.
    StrokeLabel* totalLabels[4] = {};
};
