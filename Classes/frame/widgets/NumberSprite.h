#pragma once

#include <string>
#include <vector>

#include "engine/stage/Node.h"

class Sprite;

/// A number in painted digits, such as damage, ranks and levels, with a sign, a short word or stars before it.
///
///     NumberSprite* number = NumberSprite::create();
///     number->createNum(-250, "red", false);
///     number->showBTS(0, 4, 1);
///
/// It is filled once, then laid out by one of the `show` operations. The digits come from a picture of 16 square cells
/// in the folder "number", which is called the font: 0 to 9, plus, minus and four cells of its own. Laid out from the
/// left, the first digit's middle stands on the node; `getSize` knows nothing of the digits, `getContentSize` does.
class NumberSprite : public Node {
public:
    static NumberSprite* create();

    /// Prefixes are "V", "LV", "HP", "ATK", "SP" and one to four stars ("***"). `fontSize` is a cell's side and
    /// `fontDis` how far neighbours overlap. A minus always shows.
    void createByNum(int value, const std::string& prefix, const std::string& font, int fontSize, int fontDis,
                     bool showPlus);
    void createNum(int value, const std::string& font, bool showPlus);
    // The painted words "HP", "Immune" and "Miss".
    void createByFont(const std::string& word, const std::string& font, int fontSize, int fontDis);
    void createFont(const std::string& word, const std::string& font) { createByFont(word, font, 64, 0); }
    /// An arrow and a second number, for "from 9 to 10". Needs a new layout.
    void addNum(int value);
    Sprite* getNumSprite(int cell);

    // For the cells that come after.
    void setFile(const std::string& font) { fontFile = "number/" + font + ".png"; }
    void setFontSize(int size) { fontSize = size; }
    void setFontDis(int overlap) { fontDis = overlap; }

    /// Centred on the node.
    void showNormal();
    void showLeft();
    void showJump() { showNormal(); }
    // The digits appear after the delay and change their size, but not their distance. `setScale` enlarges the whole.
    void showBTS(float delay, float fromScale, float toScale);
    void showLeftBTS(float delay, float fromScale, float toScale);
    /// Fades and goes.
    void fadeOutRemove(float delay);
    void lineRemove(float delay) { fadeOutRemove(delay); }

    /// Of the row of digits, at the node's scale.
    Size getContentSize() const;

private:
    NumberSprite() = default;

    Sprite* addCell(const std::string& file, int cell);
    void addCells(int first, int count);
    void addDigits(int value);
    void layOut(float start);
    void appear(float delay, float fromScale, float toScale);

    std::string fontFile;
    std::vector<Sprite*> cells;
    int fontSize = 0;
    int fontDis = 0;
};
