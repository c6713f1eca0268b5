#pragma once

#include <string>

/// What hears the keyboard: one reader at a time holds it.
class KeyboardReader {
public:
    /// Opens the keyboard for this reader; whoever held it loses it first.
    void openKeyboard();
    /// Does nothing for a reader that does not hold it.
    void closeKeyboard();
    bool holdsKeyboard() const;

    virtual void onKeyboardOpened() {}
    virtual void onKeyboardClosed() {}
    /// Typed text in UTF-8, one character or a whole phrase; Enter comes as "\n".
    virtual void onTyped(const std::string& text) = 0;
    virtual void onBackspace() = 0;

protected:
    KeyboardReader() = default;
    virtual ~KeyboardReader();
    KeyboardReader(const KeyboardReader&) = delete;
    KeyboardReader& operator=(const KeyboardReader&) = delete;
};

/// From the program that runs the game, or a test.
namespace keyboard {

void type(const std::string& text);
void backspace();
bool isOpen();

}  // namespace keyboard
