#pragma once

#include <string>
#include <vector>

class Canvas;

/// One picture to draw in the place of the real one.
struct Picture {
    std::string path;  ///< below the assets
    int width = 0, height = 0;
    std::string look;           ///< what it looks like, a name of `lookNames`
    std::string shows;          ///< a symbol of `symbolNames`, or the words written on it
    int frame = 1, frames = 1;  ///< its place in an animation

    /// The button that a finger holds down is a darker copy of its neighbour.
    bool isPressed() const;
};

std::vector<std::string> lookNames();
std::vector<std::string> symbolNames();

/// Draws the picture over the whole canvas; throws when its look has no such name.
void draw(const Picture& picture, Canvas& canvas);
