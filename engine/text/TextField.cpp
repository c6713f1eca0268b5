/*
 * Hands keyboard events to the class on top and shows, through Label, the typed text in white or
 * else the placeholder in grey.
 */
#include "engine/text/TextField.h"

TextField::TextField(const std::string& font, float fontSize) {
    init("", font, fontSize, Size(), Align::Left, VerticalAlign::Top);
}

void TextField::setText(const std::string& text) {
    shown = text;
    refresh();
}

void TextField::setPlaceholder(const std::string& text) {
    placeholder = text;
    refresh();
}

void TextField::onExit() {
    closeKeyboard();
    Label::onExit();
}

void TextField::onTyped(const std::string& text) {
    onInsert(text, static_cast<int>(text.size()));
}

void TextField::onBackspace() {
    if (!shown.empty()) onDelete();
}

void TextField::refresh() {
    // Names Label's version, since the override here would call refresh again without end.
    Label::setText(shown.empty() ? placeholder : shown);
    setColor(shown.empty() ? Color(127, 127, 127) : Color::White);
}
