/*
 * Builds numbers and short words out of cells cut from a font picture, one child sprite for each
 * cell. The `create...` methods and `addNum` append cells in reading order to `cells`, and
 * `layOut` then spaces them along the x axis by `fontSize - fontDis`. The font and both sizes must
 * be set before a cell is cut or placed. Nothing empties `cells`, so a second fill adds to the
 * first.
 */
#include "frame/widgets/NumberSprite.h"

#include <cstdlib>
#include <map>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/TextHelpers.h"

namespace {

// Cells count from the top left, row by row: cell 14 is column 2 of row 3, so at 64 points its
// corner is (128, 192).
constexpr int CellsInRow = 4;
constexpr int PlusCell = 10;
constexpr int MinusCell = 11;
constexpr int ArrowCell = 14;

struct Word {
    int firstCell;
    int count;
};
// Cells from 12 on differ from font to font, so a prefix shows properly only with a font painted
// for it. "V" is the second cell of "LV".
const std::map<std::string, Word> prefixes{
    {"*", {12, 1}},  {"**", {12, 2}}, {"***", {12, 3}}, {"****", {12, 4}}, {"V", {13, 1}},
    {"LV", {12, 2}}, {"HP", {12, 2}}, {"ATK", {12, 3}}, {"SP", {12, 2}},
};
const std::map<std::string, Word> words{{"HP", {12, 2}}, {"Immune", {12, 2}}, {"Miss", {14, 2}}};

}  // namespace

NumberSprite* NumberSprite::create() {
    auto* number = new NumberSprite;
    number->autorelease();
    return number;
}

void NumberSprite::createByNum(int value, const std::string& prefix, const std::string& font, int fontSize, int fontDis,
                               bool showPlus) {
    setFile(font);
    setFontSize(fontSize);
    setFontDis(fontDis);
    if (auto found = prefixes.find(prefix); found != prefixes.end())
        addCells(found->second.firstCell, found->second.count);
    // Zero gets neither sign, even with `showPlus`.
    if (value < 0) getNumSprite(MinusCell);
    if (value > 0 && showPlus) getNumSprite(PlusCell);
    addDigits(value);
}

// The font's name doubles as the prefix: "red" is not in the table and adds nothing, while a font
// named like a prefix brings its word along.
void NumberSprite::createNum(int value, const std::string& font, bool showPlus) {
    createByNum(value, font, font, 64, 24, showPlus);
}

void NumberSprite::createByFont(const std::string& word, const std::string& font, int fontSize, int fontDis) {
    setFile(font);
    setFontSize(fontSize);
    setFontDis(fontDis);
    if (auto found = words.find(word); found != words.end()) addCells(found->second.firstCell, found->second.count);
}

// The arrow is cut from its own picture at the current `fontSize`; the digits after it use the
// current font.
void NumberSprite::addNum(int value) {
    addCell("number/lv.png", ArrowCell)->setRotation(90);
    addDigits(value);
}

// Each call appends a new sprite to the row.
Sprite* NumberSprite::getNumSprite(int cell) {
    return addCell(fontFile, cell);
}

Sprite* NumberSprite::addCell(const std::string& file, int cell) {
    Point corner(cell % CellsInRow * fontSize, cell / CellsInRow * fontSize);
    Sprite* sprite = Sprite::create(file, Rect(corner, Size(fontSize, fontSize)));
    addChild(sprite);
    cells.push_back(sprite);
    return sprite;
}

void NumberSprite::addCells(int first, int count) {
    for (int cell = first; cell < first + count; ++cell) getNumSprite(cell);
}

void NumberSprite::addDigits(int value) {
    // The minus is skipped because `createByNum` has already placed its cell. Going through text
    // also spares negating the value, which would overflow for the smallest int.
    for (char digit : intToString(value))
        if (digit != '-') getNumSprite(digit - '0');
}

void NumberSprite::layOut(float start) {
    int step = fontSize - fontDis;
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->setPosition(start + float(step * int(i)), 0);
}

void NumberSprite::showNormal() {
    int step = fontSize - fontDis;
    // Four cells at step 40 start at -160 / 2 + 20 = -60 and stand at -60, -20, 20 and 60.
    layOut(float(-step * int(cells.size())) / 2 + float(step / 2));
}

void NumberSprite::showLeft() {
    layOut(0);
}

void NumberSprite::showBTS(float delay, float fromScale, float toScale) {
    showNormal();
    appear(delay, fromScale, toScale);
}

void NumberSprite::showLeftBTS(float delay, float fromScale, float toScale) {
    showLeft();
    appear(delay, fromScale, toScale);
}

void NumberSprite::appear(float delay, float fromScale, float toScale) {
    for (Sprite* cell : cells) {
        // The scale is set on each cell and not on the node, so the distances between cells stay
        // as laid out.
        cell->setScale(fromScale);
        cell->setVisible(false);
        cell->runAction(Action::sequence({Action::wait(delay), Action::show(), Action::scaleTo(0.2f, toScale)}));
    }
}

void NumberSprite::fadeOutRemove(float delay) {
    for (Sprite* cell : cells) cell->runAction(Action::sequence({Action::wait(delay), Action::fadeOut(1)}));
    // The extra second is the length of the cells' fade, so the node goes when they are gone.
    runAction(Action::sequence({Action::wait(delay + 1), Action::removeSelf()}));
}

Size NumberSprite::getContentSize() const {
    double count = double(cells.size());
    return {float((count * fontSize - (count - 0.5) * fontDis) * getScaleX()), float(fontSize) * getScaleY()};
}
