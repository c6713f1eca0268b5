#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "engine/stage/Node.h"

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Center, Bottom };

/// Text in a font file. Its size is known at once; text and colour change in place.
///
/// Without a box it is one line for each line of the text, as wide as it needs. A box of some width wraps; of height 0
/// it grows with its lines, otherwise what hangs over is cut off.
class Label : public Node {
public:
    static Label* create(const std::string& text, const std::string& font, float fontSize);
    static Label* create(const std::string& text, const std::string& font, float fontSize, Size box,
                         Align align = Align::Center, VerticalAlign verticalAlign = VerticalAlign::Top);

    const std::string& getText() const { return text; }
    virtual void setText(const std::string& text);
    const std::string& getFont() const { return font; }
    float getFontSize() const { return fontSize; }
    Size getBox() const { return box; }
    void setBlend(Blend blend) { this->blend = blend; }

    void draw(Painter& painter) override;

    /// How wide a line of text would be.
    static float measure(const std::string& text, const std::string& font, float fontSize);

protected:
    Label() = default;
    void init(const std::string& text, const std::string& font, float fontSize, Size box, Align align,
              VerticalAlign verticalAlign);

private:
    void layOut();

    std::string text;
    std::string font;
    float fontSize = 0;
    Size box;
    Align align = Align::Center;
    VerticalAlign verticalAlign = VerticalAlign::Top;
    Blend blend = Blend::Normal;
    /// The lines, drawn when they are first seen, and where they lie.
    Ref<Texture> picture;
    Rect area;
};
