#pragma once

#include <string>

#include "engine/draw/Sprite.h"
#include "engine/stage/Layer.h"

/// A picture whose corners keep their size while its middle stretches.
class NineSlice : public Node {
public:
    /// `middle` is the part that stretches, in points from the upper left corner; empty for the middle third.
    static NineSlice* create(const std::string& path, Size size, Rect middle = {});

    void draw(Painter& painter) override;

private:
    Ref<Texture> texture;
    Rect middle;
};

/// A layer filled with one colour.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color color, int opacity, Size size);

    void draw(Painter& painter) override;
};

/// Shows a picture up to a percentage, from the side where its midpoint lies.
class ProgressBar : public Node {
public:
    static ProgressBar* create(const std::string& path);
    static ProgressBar* create(Sprite* picture);

    float getPercentage() const { return percentage; }
    /// Kept within 0 to 100.
    void setPercentage(float percentage);
    /// (0, 0) fills from the left, (1, 0) from the right, (0.5, 0) from the middle.
    void setMidpoint(Point midpoint) { this->midpoint = midpoint; }

    void setColor(Color color) override;
    void draw(Painter& painter) override;

private:
    Ref<Sprite> picture;
    float percentage = 0;
    Point midpoint;
};

/// Shows of its children only what lies within its own size.
class ClipNode : public Node {
public:
    static ClipNode* create(Size size);

    void visit(Painter& painter) override;

protected:
    ClipNode() = default;
};
