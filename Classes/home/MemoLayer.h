#pragma once

#include <string>
#include <vector>

#include "frame/screens/BasicPopLayer.h"
#include "frame/widgets/CursorTextField.h"

/// A text of several lines to type, as the body of a mail. Each line is a field of its own; typing goes on in the next
/// line when one is full or at Enter, and back in the one above when backspace has reached a line's start.
///
/// Lines count from the lowest, 0, to the top. They exist once the layer has entered. Its owner hands it the touches.
class MemoLayer : public BasicPopLayer, public MemoOwner {
public:
    /// The initial text stands in the lowest line and is no part of the input.
    MemoLayer(int lineCount, int lineWidth, int lineLength, std::string initialText);

    /// From the top, each line ended by "\r\n".
    std::string getAllContent() const;

    void changeLine(int from, const char* text, int length) override;
    void upLine(int from) override;
    void closeAllIME(int from) override;

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

private:
    int lineCount;
    int lineWidth;
    int lineLength;
    std::string initialText;
    std::vector<CursorTextField*> lines;
    int activeLine = -1;
};
