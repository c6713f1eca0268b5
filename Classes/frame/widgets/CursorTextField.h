#pragma once

#include <string>
#include <vector>

#include "engine/text/TextField.h"

/// A text of several lines, each of them a field: what a line tells it. Lines count from the lowest, 0.
class MemoOwner {
public:
    /// Typing goes on in the next line, with this text of so many bytes.
    virtual void changeLine(int from, const char* text, int length) = 0;
    virtual void upLine(int from) = 0;
    virtual void closeAllIME(int from) = 0;

protected:
    ~MemoOwner() = default;
};

/// A line to type into, with a blinking cursor. A tap on it opens the keyboard and puts the cursor where the finger
/// was; a tap anywhere else closes the keyboard.
///
/// Text longer than the visible width scrolls to the left. Lengths are in units: a Chinese character counts 2, a Latin
/// letter 1. The limit is looked at before a character comes in, so the last one may pass it by one unit. What is
/// shown may be less than the text: ask `getInputText`.
///
/// A line of a memo hands over to its neighbours when it is full, at Enter, and when backspace has reached its
/// start.
class CursorTextField : public TextField {
public:
    static CursorTextField* textFieldWithPlaceHolder(const std::string& placeholder, const std::string& font,
                                                     float fontSize, int touchPriority);

    void setInputWidth(float width) { inputWidth = width; }
    void setInputMaxLength(float units) { inputMaxLength = units; }
    std::string getInputText() const { return joinFrom(0); }
    /// Shown until the first key, and no part of the input.
    void setInpuntText(const std::string& text);
    void clearText() { setInpuntText(""); }

    void openIME() { openKeyboard(); }
    void closeIME() { closeKeyboard(); }
    bool isInTextField(const Touch* touch) const;

    // Set by the memo that this is a line of; line 0 is the lowest.
    MemoOwner* memoOwner = nullptr;
    int lineIndex = -1;
    /// Characters before the cursor.
    int cursorIndex = 0;
    void displaySprite();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return canBeTouched(); }
    void onTouchEnded(Touch* touch) override;
    void onKeyboardOpened() override;
    void onKeyboardClosed() override;
    void onInsert(const std::string& text, int length) override;
    void onDelete() override;

private:
    using TextField::TextField;

    std::string joinFrom(int first) const { return join(first, int(pieces.size())); }
    std::string join(int first, int end) const;
    float measure(const std::string& text) const;
    int getInputLength() const;
    void moveCursorTo(float x);
    void displayText();

    std::vector<std::string> pieces;
    /// Those before it have scrolled out on the left.
    int firstVisible = 0;
    float inputWidth = 240;
    float inputMaxLength = 10;
    int touchPriority = 0;
    Node* cursorSprite = nullptr;
};
