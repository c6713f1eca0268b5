#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

class CustomMenuItem;
class Node;
class Sprite;

// What the screens of the arena have in common: their texts, and the parts of a row that tells of a player. What the
// server names, and its numbers, are made to fit the room that they are given.

std::string getArenaText(const std::string& key);

inline constexpr Color ArenaTitleColor{255, 83, 7};
inline constexpr Color ArenaGuildColor{159, 255, 34};
inline constexpr Color ArenaRatioColor{255, 173, 25};

/// The empty row, and the heights of its two lines of text.
struct PlayerRow {
    PlayerRow();

    Sprite* picture;
    float middle;
    float upperLine;
    float lowerLine;

    /// A medal or the number, at the left end.
    void addRank(int rank) const;
    /// The head with its middle at `x`, and the name under it.
    void addPlayer(const std::string& cardId, const std::string& name, float x, float nameY) const;
    /// The text of a key, and a value beside it.
    void addField(const std::string& key, const std::string& value, Color color, Point point, float room,
                  Color captionColor = Color::White) const;
    /// An icon, and a number beside it.
    void addFigure(const std::string& icon, const std::string& value, Point point, float gap, float room) const;
    /// One that fades in as the row arrives; for the row's menu.
    CustomMenuItem* createButton(Object* target, const std::string& base, Method<Node*> selector, float x) const;
};
