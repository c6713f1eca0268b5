/*
 * Keeps the typed text as a list of pieces, one for each insertion, and shows it from firstVisible
 * on. Typing and deleting change the pieces, the cursor index and firstVisible, then displayText
 * renews the label and the cursor from them. Taps move the cursor and open or close the keyboard.
 * In a memo, a full line passes new text to memoOwner instead of storing it.
 */
#include "frame/widgets/CursorTextField.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/stage/Touch.h"
#include "engine/text/TextCursor.h"

namespace {

constexpr float LongestTap = 40;
constexpr float CursorWidth = 4;
/// Fingers are thicker than a line of text.
constexpr float TouchHeights = 1.5f;

// In UTF-8 a common Chinese character takes three bytes and counts 2; anything else counts its
// bytes, so a Latin letter counts 1.
int unitsOf(const std::string& character) {
    return character.size() == 3 ? 2 : int(character.size());
}

}  // namespace

CursorTextField* CursorTextField::textFieldWithPlaceHolder(const std::string& placeholder, const std::string& font,
                                                           float fontSize, int touchPriority) {
    auto* field = new CursorTextField(font, fontSize);
    field->autorelease();
    field->setPlaceholder(placeholder);
    field->touchPriority = touchPriority;
    field->cursorSprite = createTextCursor({CursorWidth, std::floor(fontSize)});
    field->cursorSprite->setPosition(0, field->getSize().height / 2);
    field->addChild(field->cursorSprite);
    return field;
}

// The text goes to the label and not into the pieces, so getInputText is empty afterwards and the
// first stored insertion replaces what is shown.
void CursorTextField::setInpuntText(const std::string& text) {
    pieces.clear();
    firstVisible = cursorIndex = 0;
    setText(text);
    cursorSprite->setPosition(3, cursorSprite->getPosition().y);
}

std::string CursorTextField::join(int first, int end) const {
    return std::accumulate(pieces.begin() + first, pieces.begin() + end, std::string());
}

float CursorTextField::measure(const std::string& text) const {
    return Label::measure(text, getFont(), getFontSize());
}

int CursorTextField::getInputLength() const {
    return std::accumulate(pieces.begin(), pieces.end(), 0,
                           [](int sum, const std::string& piece) { return sum + unitsOf(piece); });
}

void CursorTextField::displayText() {
    setText(joinFrom(firstVisible));
    displaySprite();
}

void CursorTextField::displaySprite() {
    // join needs its first index to be no greater than its end, so a cursor left of the visible
    // part is put at 0 without calling it.
    float x = cursorIndex > firstVisible ? measure(join(firstVisible, cursorIndex)) : 0;
    cursorSprite->setPosition(x, cursorSprite->getPosition().y);
}

// Touches

void CursorTextField::onEnter() {
    TextField::onEnter();
    registerTouch(touchPriority, false);
}

void CursorTextField::onExit() {
    TextField::onExit();
    unregisterTouch();
}

void CursorTextField::onTouchEnded(Touch* touch) {
    Point moved = touch->getLocation() - touch->getStartLocation();
    if (std::floor(std::abs(moved.x)) > LongestTap || std::floor(std::abs(moved.y)) > LongestTap) return;
    if (!isInTextField(touch)) return closeIME();
    if (memoOwner) memoOwner->closeAllIME(lineIndex);
    openIME();
    moveCursorTo(toLocal(touch->getStartLocation()).x);
}

bool CursorTextField::isInTextField(const Touch* touch) const {
    Size area(inputWidth, getSize().height * TouchHeights);
    // The rectangle is laid around the anchor: a field 20 high, anchored in its middle, takes
    // touches from -15 to 15.
    Rect rect(Point(-area.width * getAnchor().x, -area.height * getAnchor().y), area);
    const auto holds = [&](Point point) { return rect.contains(toLocalFromAnchor(point)); };
    return holds(touch->getStartLocation()) && (touch->onlyTrembles() || holds(touch->getLocation()));
}

// Stops before the piece that reaches x: with pieces 10 wide and x at 25, the cursor goes after
// the second visible one.
void CursorTextField::moveCursorTo(float x) {
    cursorIndex = firstVisible;
    while (cursorIndex < int(pieces.size()) && measure(join(firstVisible, cursorIndex + 1)) < x) ++cursorIndex;
    displaySprite();
}

// The keyboard

void CursorTextField::onKeyboardOpened() {
    cursorSprite->setVisible(true);
}

void CursorTextField::onKeyboardClosed() {
    cursorSprite->setVisible(false);
}

void CursorTextField::onInsert(const std::string& text, int length) {
    const bool isAtLimit = getInputLength() >= inputMaxLength;
    if (text.empty() || (isAtLimit && !memoOwner)) return;
    if (text[0] == '\n') {
        if (memoOwner) memoOwner->changeLine(lineIndex, "", 0);
        return closeIME();
    }
    // Measured before the insertion, so the piece that crosses the width still comes into this
    // line; the next one scrolls the text or, in a memo, goes to the next line.
    const bool isWide = measure(joinFrom(0)) > inputWidth;
    if (memoOwner && (isAtLimit || isWide)) return memoOwner->changeLine(lineIndex, text.c_str(), length);

    pieces.insert(pieces.begin() + cursorIndex, text);
    ++cursorIndex;
    if (isWide)
        while (firstVisible + 1 < int(pieces.size()) && measure(joinFrom(firstVisible)) > inputWidth) ++firstVisible;
    displayText();
}

void CursorTextField::onDelete() {
    if (cursorIndex == 0) return;
    --cursorIndex;
    pieces.erase(pieces.begin() + cursorIndex);
    // If a hidden piece was erased, the visible ones have moved down by one index. The loop below
    // then brings back pieces on the left while the text still fits.
    if (cursorIndex < firstVisible) --firstVisible;
    while (firstVisible > 0 && measure(joinFrom(firstVisible - 1)) <= inputWidth) --firstVisible;
    displayText();
    if (memoOwner && cursorIndex == 0) memoOwner->upLine(lineIndex);
}
