/*
 * Routes typed characters and backspaces to the one reader that holds the keyboard, kept in a
 * static pointer that opening, closing and destruction update.
 */
#include "engine/text/Keyboard.h"

#include "engine/stage/Director.h"
#include "engine/text/Utf8.h"

static KeyboardReader* holder = nullptr;
static int openings = 0;

KeyboardReader::~KeyboardReader() {
    // No `onKeyboardClosed` here: the derived part of the reader is already gone.
    if (holder == this) holder = nullptr;
}

void KeyboardReader::openKeyboard() {
    if (holder && holder != this) holder->closeKeyboard();
    holder = this;
    ++openings;
    onKeyboardOpened();
}

void KeyboardReader::closeKeyboard() {
    if (holder != this) return;
    // Cleared before the callback, so that a reader that opens the keyboard again from there keeps
    // it.
    holder = nullptr;
    onKeyboardClosed();
}

bool KeyboardReader::holdsKeyboard() const {
    return holder == this;
}

namespace keyboard {

void type(const std::string& text) {
    const auto lock = Director::get().lockFrame();
    for (const std::string& character : utf8::characters(text))
        if (holder) holder->onTyped(character);
}

void backspace() {
    const auto lock = Director::get().lockFrame();
    if (holder) holder->onBackspace();
}

bool isOpen() {
    return holder != nullptr;
}

int getOpening() {
    return holder ? openings : 0;
}

}  // namespace keyboard
