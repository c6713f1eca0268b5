#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "events/RewardStrip.h"
#include "frame/session/FieldMap.h"

class Sprite;

/// Lays out one row in a list of rewards: a heading line, which is its owner's business, and under it four columns of
/// amounts. What finds no column is left out.
class RewardRow {
public:
    /// From one row to the next.
    static Size getSize();

    RewardRow();

    Sprite* getSprite() const { return sprite; }
    float getHeadingY() const { return size.height * 3 / 4 - 10; }

    /// A card with its name, beside the columns; it comes first, for they make room. Tapped inside the list's window,
    /// which counts from the middle of the stage, it opens its details.
    void addCard(const std::string& cardId, const std::string& count, int popupPriority, Rect window);
    /// Those of the kinds that are not 0.
    void addAmounts(const FieldMap& reward, RewardKindList kinds);
    void addAmount(const std::string& picture, const std::string& amount);
    /// For what has no picture.
    void addWords(const std::string& text);

private:
    float getItemsY() const { return size.height / 4 + 2; }

    Size size = getSize();
    Sprite* sprite;
    size_t nextColumn = 0;
    bool hasCard = false;
    bool isCrowded = false;
};
