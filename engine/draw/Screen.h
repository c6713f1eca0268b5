#pragma once

#include <string>

#include "engine/base/Geometry.h"

class Node;

/// The window, or what stands for it. Opened by the program that starts the game; tests that need no pictures never
/// open it, and the same engine then runs with nothing drawn.
namespace screen {

/// False, with a log line, when there is no way to draw. With the environment's SDL_VIDEODRIVER=offscreen it needs no
/// display. A window that is open gives way to the new one, for which every picture loads or paints itself again.
bool open(const std::string& title, int width, int height);
void close();
bool isOpen();

/// The window's size in pixels changed.
void resize(int width, int height);
/// Pixels for a design point.
float getScale();
float getDotsPerInch();
/// From pixels of the window, y downwards, to design points.
Point toDesign(float x, float y);

/// Draws one frame with this node as the root.
void draw(Node* root);
/// The graphics context was lost and is back: every picture loads or paints itself again.
void restore();
/// What stands on the screen, as a PNG file.
bool savePicture(const std::string& path);

// For tests: a device of their own. Zero brings the real one back.
void setScale(float scale);
void setDotsPerInch(float dots);
/// Only one of so many frames is drawn; pictures and pixels still show the latest. Without a graphics card, drawing
/// takes far longer than playing.
void drawOneFrameIn(int frames);
/// What is seen at a design point.
Color getPixel(Point place);

}  // namespace screen
