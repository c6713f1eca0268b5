/*
 * Lays text out in lines and draws them as one white texture, tinted with the label's colour. A
 * new text leads to layOut, which cleans it, splits and wraps it, sets the node's size and places
 * `area` inside that. TextPicture opens the font a second time, at the screen's scale, when it is
 * filled: the line breaks stay those of the layout while the letters get the finer pixels.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Screen.h"
#include "engine/text/Font.h"
#include "engine/text/Utf8.h"

namespace {

/// Room on both sides for strokes that reach over a letter's width.
constexpr float margin = 1;

/// 0 at the left or top, 1 at the right or bottom.
float shareOf(Align align) {
    // The order of the enum counts: 0, 1 and 2 become 0, 0.5 and 1.
    return float(align) / 2;
}
float shareOf(VerticalAlign align) {
    return float(align) / 2;
}

int measureLine(TTF_Font* font, const std::string& line) {
    int width = 0;
    TTF_SizeUTF8(font, line.c_str(), &width, nullptr);
    return width;
}

bool isPartOfWord(const std::string& character) {
    // A character of several bytes is never part of a word here, so a line may break on either
    // side of it.
    return character.size() == 1 && character != " ";
}

std::string join(const std::vector<std::string>& characters, size_t first, size_t end) {
    std::string text;
    for (size_t i = first; i < end; ++i) text += characters[i];
    return text;
}

/// How many characters from the first on fit into the width. Measures little more than those, however many follow.
size_t countFitting(TTF_Font* font, const std::vector<std::string>& characters, size_t first, int width) {
    // If 100 characters fit, all of the first 64 do, so 128 are tried and the answer is 100.
    for (size_t tried = 64;; tried *= 2) {
        const size_t end = std::min(first + tried, characters.size());
        int fitting = 0;
        TTF_MeasureUTF8(font, join(characters, first, end).c_str(), width, nullptr, &fitting);
        if (size_t(fitting) < tried || end == characters.size()) return fitting;
    }
}

/// Latin words stay whole where they can; Chinese breaks anywhere.
void wrap(TTF_Font* font, const std::string& paragraph, int width, std::vector<std::string>& lines) {
    const std::vector<std::string> characters = utf8::characters(paragraph);
    size_t first = 0;
    // Runs once even for an empty paragraph, which so keeps its blank line.
    do {
        const size_t fitting = countFitting(font, characters, first, width);
        // Takes at least one character, even where the width is too small for it; otherwise
        // `first` would stand still and the loop would never end.
        size_t end = std::min(first + std::max<size_t>(fitting, 1), characters.size());
        if (end < characters.size()) {
            // Moves the break back to the start of a word. With "ab cde" and five characters
            // fitting, `cut` goes from 5 to 3, and "cde" starts the next line. A word that fills
            // the whole line takes `cut` back to `first`, and is then split at `end`.
            size_t cut = end;
            while (cut > first && isPartOfWord(characters[cut - 1]) && isPartOfWord(characters[cut])) --cut;
            if (cut > first) end = cut;
        }
        lines.push_back(join(characters, first, end));
        while (end < characters.size() && characters[end] == " ") ++end;
        first = end;
    } while (first < characters.size());
}

/// Broken bytes become the sign for them, so that they count and show as one character each. Lines may end as on other
/// systems, with a carriage return.
std::string readable(const std::string& text) {
    std::string readable;
    for (const std::string& character : utf8::characters(text)) {
        if (character == "\r") continue;
        // A whole character beyond ASCII has at least two bytes, so a single byte with the high
        // bit set is a broken one.
        bool broken = character.size() == 1 && (character[0] & 0x80);
        readable += broken ? "\uFFFD" : character;
    }
    return readable;
}

std::vector<std::string> splitLines(TTF_Font* font, const std::string& text, float width) {
    std::vector<std::string> lines;
    // With `<=`, "a\n" gives "a" and an empty line, and an empty text gives one empty line. So
    // there is always a line, which the `lines.size() - 1` in layOut relies on.
    for (size_t start = 0; start <= text.size();) {
        size_t end = std::min(text.find('\n', start), text.size());
        std::string paragraph = text.substr(start, end - start);
        if (width > 0)
            wrap(font, paragraph, int(width), lines);
        else
            lines.push_back(paragraph);
        start = end + 1;
    }
    return lines;
}

/// Lines of text in white, ready to be tinted.
class TextPicture : public Texture {
public:
    TextPicture(Size size, std::vector<std::string> lines, const std::string& font, float fontSize, float lineHeight,
                float top, Align align)
        : Texture(size, true),
          lines(std::move(lines)),
          font(font),
          fontSize(fontSize),
          lineHeight(lineHeight),
          top(top),
          align(align) {}

private:
    Picture fill() override {
        float scale = screen::getScale();
        TTF_Font* fine = openFont(font, fontSize * scale);
        SDL_Surface* sheet =
            SDL_CreateRGBSurfaceWithFormat(0, int(std::ceil(getSize().width * scale)),
                                           int(std::ceil(getSize().height * scale)), 32, SDL_PIXELFORMAT_ARGB8888);
        if (!fine || !sheet) return upload(sheet);
        // Transparent, yet white: the blit mixes colours by the letters' alpha, and over black
        // their soft edges would turn grey.
        SDL_FillRect(sheet, nullptr, 0x00FFFFFF);
        for (size_t i = 0; i < lines.size(); ++i) {
            const float lineTop = top + i * lineHeight;
            if (lineTop > getSize().height || lineTop + 2 * lineHeight < 0) continue;  // cut off by the box
            SDL_Surface* line = TTF_RenderUTF8_Blended(fine, lines[i].c_str(), {255, 255, 255, 255});
            // SDL_ttf gives null for a line without width; its place stays blank.
            if (!line) continue;
            float left = margin * scale + (sheet->w - 2 * margin * scale - line->w) * shareOf(align);
            SDL_Rect place{int(std::lround(left)), int(std::lround(lineTop * scale)), 0, 0};
            SDL_BlitSurface(line, nullptr, sheet, &place);
            SDL_FreeSurface(line);
        }
        return upload(pictureFile::premultiply(sheet));
    }

    std::vector<std::string> lines;
    std::string font;
    float fontSize;
    float lineHeight;
    /// Where the first line begins, below the upper edge.
    float top;
    Align align;
};

}  // namespace

Label* Label::create(const std::string& text, const std::string& font, float fontSize) {
    return create(text, font, fontSize, Size());
}

Label* Label::create(const std::string& text, const std::string& font, float fontSize, Size box, Align align,
                     VerticalAlign verticalAlign) {
    auto* label = new Label;
    label->autorelease();
    label->init(text, font, fontSize, box, align, verticalAlign);
    return label;
}

void Label::init(const std::string& text, const std::string& font, float fontSize, Size box, Align align,
                 VerticalAlign verticalAlign) {
    this->text = text;
    this->font = font;
    this->fontSize = fontSize;
    this->box = box;
    this->align = align;
    this->verticalAlign = verticalAlign;
    layOut();
}

void Label::setText(const std::string& text) {
    if (text == this->text) return;
    this->text = text;
    layOut();
}

/// Everything is measured at one pixel a point, so that screens look the same on every device.
void Label::layOut() {
    // Dropped first, so that a missing font or a text without width leaves nothing to draw.
    picture = nullptr;
    // Open no other font before the last use of `measure`, since that may close this one.
    TTF_Font* measure = openFont(font, fontSize);
    if (!measure) {
        setSize(box);
        return;
    }
    std::vector<std::string> lines = splitLines(measure, readable(text), box.width);
    int width = 0;
    for (const std::string& line : lines) width = std::max(width, measureLine(measure, line));
    float lineHeight = TTF_FontLineSkip(measure);
    // The last line counts with the font's full height, the others with the line skip: three lines
    // of height 24 and skip 20 make 64.
    float height = TTF_FontHeight(measure) + lineHeight * (lines.size() - 1);
    setSize(Size(box.width > 0 ? box.width : width, box.height > 0 ? box.height : height));
    if (width == 0) return;

    float shownHeight = std::min(height, getSize().height);
    // y grows upwards, hence `1 - shareOf` for the lower edge. Text 60 by 64, centred both ways in
    // a box of 100 by 40, gets left 19, low 0 and a height of 40; its first line begins at -12, so
    // that 12 are cut off at the top and at the bottom.
    float left = (getSize().width - width) * shareOf(align) - margin;
    float low = (getSize().height - shownHeight) * (1 - shareOf(verticalAlign));
    area = Rect(left, low, width + 2 * margin, shownHeight);
    picture = make<TextPicture>(area.size(), std::move(lines), font, fontSize, lineHeight,
                                (shownHeight - height) * shareOf(verticalAlign), align);
}

void Label::draw(Painter& painter) {
    if (picture) painter.drawTexture(picture, Rect(Point(), area.size()), area, getColor(), blend);
}

float Label::measure(const std::string& text, const std::string& font, float fontSize) {
    TTF_Font* measure = openFont(font, fontSize);
    return measure ? measureLine(measure, text) : 0;
}
