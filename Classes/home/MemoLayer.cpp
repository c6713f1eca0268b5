/*
 * Builds a text area from single-line fields stacked upward and joins them into one text. Each
 * field is given this layer as its owner and its own index; changeLine and upLine take such an
 * index and move typing to the neighbour. A touch goes to the first field it hits, which is
 * remembered for the end of the touch.
 */
#include "home/MemoLayer.h"

#include "frame/session/BaseInfo.h"
#include "frame/widgets/CursorTextField.h"

namespace {

constexpr float LowestLine = 160;
constexpr float LineHeight = 36;

}  // namespace

MemoLayer::MemoLayer(int lineCount, int lineWidth, int lineLength, std::string initialText)
    : lineCount(lineCount), lineWidth(lineWidth), lineLength(lineLength), initialText(std::move(initialText)) {}

void MemoLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(0, true);
    for (int i = int(lines.size()); i < lineCount; ++i) {
        CursorTextField* line = CursorTextField::textFieldWithPlaceHolder(" ", baseInfo.fontName, 24, -1);
        line->setInputWidth(lineWidth);
        line->setInputMaxLength(lineLength);
        line->memoOwner = this;
        line->lineIndex = i;
        line->setAnchor({0, 0.5f});
        line->setPosition(0, LowestLine + LineHeight * i);
        if (i == 0) line->setInpuntText(initialText);
        addChild(line);
        lines.push_back(line);
    }
}

std::string MemoLayer::getAllContent() const {
    std::string text;
    // Walks backwards because the top line has the highest index.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) text += (*line)->getInputText() + "\r\n";
    return text;
}

void MemoLayer::changeLine(int from, const char* text, int length) {
    // There is no line below the lowest, so text that runs over there is dropped.
    if (from == 0) return;
    CursorTextField* next = lines[from - 1];
    next->openIME();
    // With the cursor at the start, the text goes in ahead of what the line already holds.
    next->cursorIndex = 0;
    next->displaySprite();
    next->onInsert(std::string(text, length), length);
}

void MemoLayer::upLine(int from) {
    if (from + 1 < lineCount) lines[from + 1]->openIME();
}

void MemoLayer::closeAllIME(int) {
    for (CursorTextField* line : lines) line->closeIME();
}

bool MemoLayer::onTouchBegan(Touch* touch) {
    for (int i = int(lines.size()) - 1; i >= 0; --i) {
        if (!lines[i]->isInTextField(touch)) continue;
        activeLine = i;
        return lines[i]->onTouchBegan(touch);
    }
    return false;
}

void MemoLayer::onTouchEnded(Touch* touch) {
    if (activeLine != -1) lines[activeLine]->onTouchEnded(touch);
}
