#pragma once

#include "engine/base/Geometry.h"

/// Geometry, random numbers and values written as text. Angles are in radians, from 0 up to a full turn.
class Tools {
public:
    /// The direction from the first point to the second, clockwise from the right.
    static double getUIAngle(float x1, float y1, float x2, float y2);
    static double getUIAngle(Point a, Point b) { return getUIAngle(a.x, a.y, b.x, b.y); }
    /// The same counter-clockwise.
    static double getMathAngle(float x1, float y1, float x2, float y2);
    static double getMathAngle(Point a, Point b) { return getMathAngle(a.x, a.y, b.x, b.y); }

    /// How far a step of `radius` along an angle goes to the right, and up (or down, with `flip`).
    static float getNewX(double angle, float radius);
    static float getNewY(double angle, float radius, bool flip);
    /// Where a point comes to lie when everything is scaled about the anchor.
    static Point getScaledPosition(Point anchor, float scaleX, float scaleY, Point point);
    static float getDistance(Point a, Point b) { return a.distanceTo(b); }

    /// "12.5,-3"; what is no number counts as 0.
    static Point getPosByStr(const char* text);
    static bool getBoolByStr(const char* text);

    /// From `lo` up to `hi` - 1. `lo` when both are equal, 0 when they are the wrong way round.
    static int getRandom(int lo, int hi);
};
