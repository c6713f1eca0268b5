#include "engine/text/Keyboard.h"

#include <mutex>

#include "engine/stage/Director.h"
#include "engine/text/Utf8.h"

static KeyboardReader* holder = nullptr;

KeyboardReader::~KeyboardReader() {
    if (holder == this) holder = nullptr;
}

void KeyboardReader::openKeyboard() {
    if (holder && holder != this) holder->closeKeyboard();
    holder = this;
    onKeyboardOpened();
}

void KeyboardReader::closeKeyboard() {
    if (holder != this) return;
    holder = nullptr;
    onKeyboardClosed();
}

bool KeyboardReader::holdsKeyboard() const { return holder == this; }

namespace keyboard {

/// Keys come between two frames, so they take the frame's lock themselves.
static std::unique_lock<std::recursive_mutex> lockFrame() {
    std::recursive_mutex* mutex = Director::get().getFrameLock();
    return mutex ? std::unique_lock(*mutex) : std::unique_lock<std::recursive_mutex>();
}

void type(const std::string& text) {
    const auto lock = lockFrame();
    for (const std::string& character : utf8::characters(text))
        if (holder) holder->onTyped(character);
}

void backspace() {
    const auto lock = lockFrame();
    if (holder) holder->onBackspace();
}

bool isOpen() { return holder != nullptr; }

}  // namespace keyboard
