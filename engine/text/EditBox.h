#pragma once

#include <string>

#include "engine/text/Keyboard.h"
#include "engine/text/Label.h"

/// A framed line to type into that does all by itself: a tap opens the keyboard, Enter or a tap elsewhere closes it.
/// Takes no touch while it cannot be touched (see Node::canBeTouched).
class EditBox : public Node, public KeyboardReader {
public:
    /// The background stretches; an empty path means none.
    static EditBox* create(Size size, const std::string& background, const std::string& font, float fontSize);

    const std::string& getText() const { return text; }
    void setText(const std::string& text);
    void setPlaceholder(const std::string& text);
    /// In characters; 0 for no limit.
    void setMaxLength(int characters);
    void setPassword(bool password);
    void setTouchPriority(int priority);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onKeyboardOpened() override;
    void onKeyboardClosed() override;
    void onTyped(const std::string& text) override;
    void onBackspace() override;

private:
    EditBox() = default;
    void closeWhenHidden();
    void refresh();

    std::string text;
    std::string placeholder;
    int maxLength = 0;
    int touchPriority = -128;
    bool password = false;
    Label* label = nullptr;
    Node* cursor = nullptr;
};
