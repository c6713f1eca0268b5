#pragma once

#include <string>

#include "battle/FrontCard.h"
#include "frame/screens/BasicPopLayer.h"

/// A card before and after a training: its face changes from one to the other, and a table shows what has risen and
/// what has fallen. A tap anywhere closes it. No screen opens it so far.
class CardUp : public BasicPopLayer {
public:
    /// Shows copies of both cards. With `warnMode` 1 it says that the card will be used up.
    CardUp(const FrontCard* before, const FrontCard* after, int warnMode);

    /// Green for a value that has risen, red for one that has fallen.
    static Color getColor(int before, int after);

    void onEnter() override;
    void onExit() override;
    void onTouchEnded(Touch*) override { exitAction(this); }

private:
    void changeFace();
    void addTable();
    void addNumber(const std::string& key, int FrontCard::*value);
    void addSkill(const std::string& key, FrontCard::_Skill FrontCard::*skill);
    /// The new value only where it differs.
    void addRow(const std::string& caption, const std::string& before, Color beforeColor = Color::White,
                const std::string& after = "", Color afterColor = Color::White);
    void levelUp();

    Ref<FrontCard> beforeCard;
    Ref<FrontCard> afterCard;
    int warnMode;
    Sprite* background = nullptr;
    float rowY = 650;
};
