#include "engine/text/EditBox.h"

#include "engine/draw/Shapes.h"
#include "engine/stage/Touch.h"
#include "engine/text/TextCursor.h"
#include "engine/text/Utf8.h"

/// Between the frame and the text.
static constexpr float Margin = 8;

EditBox* EditBox::create(Size size, const std::string& background, const std::string& font, float fontSize) {
    auto* box = new EditBox;
    box->autorelease();
    box->setSize(size);
    if (!background.empty()) {
        Node* frame = NineSlice::create(background, size);
        frame->setPosition(size.width / 2, size.height / 2);
        box->addChild(frame);
    }

    box->label = Label::create("", font, fontSize);
    box->label->setAnchor({0, 0.5f});
    box->label->setPosition(Margin, size.height / 2);
    box->addChild(box->label);

    box->cursor = createTextCursor({2, fontSize});
    box->addChild(box->cursor);
    box->refresh();
    return box;
}

void EditBox::setText(const std::string& text) {
    this->text = text;
    refresh();
}

void EditBox::setPlaceholder(const std::string& text) {
    placeholder = text;
    refresh();
}

void EditBox::setMaxLength(int characters) {
    maxLength = characters;
}

void EditBox::setPassword(bool password) {
    this->password = password;
    refresh();
}

void EditBox::setTouchPriority(int priority) {
    touchPriority = priority;
    changeTouchPriority(priority);
}

void EditBox::onEnter() {
    Node::onEnter();
    registerTouch(touchPriority, true);
}

void EditBox::onExit() {
    closeKeyboard();
    unregisterTouch();
    Node::onExit();
}

bool EditBox::onTouchBegan(Touch* touch) {
    if (canBeTouched() && getStageBox().contains(touch->getLocation())) return true;
    closeKeyboard();
    return false;
}

void EditBox::onTouchEnded(Touch* touch) {
    const bool isMeant = touch->onlyTrembles() || getStageBox().contains(touch->getLocation());
    if (isMeant && canBeTouched()) openKeyboard();
}

void EditBox::onKeyboardOpened() {
    schedule(&EditBox::closeWhenHidden);
    refresh();
}

void EditBox::onKeyboardClosed() {
    unschedule(&EditBox::closeWhenHidden);
    refresh();
}

/// Nobody types into a box that went out of sight with its panel.
void EditBox::closeWhenHidden() {
    if (!canBeTouched()) closeKeyboard();
}

void EditBox::onTyped(const std::string& typed) {
    if (typed == "\n" || !canBeTouched()) return closeKeyboard();
    if (maxLength == 0 || utf8::length(text) < maxLength) setText(text + typed);
}

void EditBox::onBackspace() {
    std::vector<std::string> characters = utf8::characters(text);
    if (!characters.empty()) setText(text.substr(0, text.size() - characters.back().size()));
}

void EditBox::refresh() {
    const bool empty = text.empty() && !holdsKeyboard();
    std::vector<std::string> characters = utf8::characters(empty ? placeholder : text);
    std::string line;
    const float room = getSize().width - 2 * Margin;
    // The end of a long text stays in sight, where the typing goes on.
    for (; !characters.empty(); characters.pop_back()) {
        const std::string longer = (password && !empty ? "*" : characters.back()) + line;
        if (Label::measure(longer, label->getFont(), label->getFontSize()) > room) break;
        line = longer;
    }
    label->setText(line);
    label->setColor(empty ? Color(127, 127, 127) : Color::White);
    cursor->setVisible(holdsKeyboard());
    cursor->setPosition(Margin + label->getSize().width + 2, getSize().height / 2);
}
