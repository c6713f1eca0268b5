#pragma once

#include <string>

#include "frame/helpers/LabelHelpers.h"

class FrontCard;

/// What the rows of lists are made of. Texts have size 24, and one that is wider than its room is made
/// smaller, so that no name and no number runs into its neighbour.
namespace rowParts {

inline constexpr int TextSize = 24;

inline constexpr Color LightYellow{255, 255, 50};
inline constexpr Color Red{255, 0, 0};
inline constexpr Color Green{0, 255, 0};
/// Of what a ranking goes by.
inline constexpr Color ValueGreen{161, 255, 37};
/// Of places and guilds.
inline constexpr Color Lime{159, 255, 34};
inline constexpr Color OwnRow{20, 255, 20};

/// With its left end at the point.
StrokeLabel* addText(Node* row, const std::string& text, Color color, Point point, float room);
/// Centred under a head.
void addName(Node* row, const std::string& text, Point point, float room);
/// The room is for both; the caption keeps its size.
void addValue(Node* row, const std::string& caption, const std::string& value, Point point, Color captionColor,
              Color valueColor, float room);
/// Three texts in a line.
void addThree(Node* row, const std::string (&texts)[3], const Color (&colors)[3], Point point, float room);
/// A coin, which is pale where none is paid, and right of it the amount.
void addCoins(Node* row, const std::string& picture, int amount, Color color, Point point, float room);
/// Where a text that was added ends.
float getRight(const Node* text);

/// A card's head in its frame; it takes no touches.
FrontCard* createHead(const std::string& cardId);
FrontCard* addHead(Node* row, const std::string& cardId, Point point, Point anchor = {0.5f, 0.5f});
/// Only the two pictures, which costs less.
void addPlainHead(Node* row, const std::string& cardId, Point point);

}  // namespace rowParts
