#pragma once

#include <string>

/// What hears the keyboard: one reader at a time holds it.
class KeyboardReader {
public:
    /// Opens the keyboard for this reader; whoever held it loses it first. A reader that holds it already hears
    /// `onKeyboardOpened` once more, so that a second tap can move its cursor.
    void openKeyboard();
    /// Does nothing for a reader that does not hold it.
    void closeKeyboard();
    bool holdsKeyboard() const;

    virtual void onKeyboardOpened() {}
    virtual void onKeyboardClosed() {}
    /// One character in UTF-8; Enter comes as "\n".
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

/// One character or a whole phrase, which reaches the reader character by character: it may hand the keyboard on in
/// between, as a full line does.
void type(const std::string& text);
void backspace();
bool isOpen();
/// Tells one opening from the next, also by the reader that holds it already; 0 while it is closed.
int getOpening();

}  // namespace keyboard
