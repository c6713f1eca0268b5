#pragma once

#include <string>

#include "engine/text/Keyboard.h"
#include "engine/text/Label.h"

/// A line of text that is typed into, with a placeholder while it is empty. It changes nothing by itself: a class on
/// top of it hears the keyboard and decides what is shown.
///
/// Backspace comes only while something is shown. The keyboard goes when the field leaves the stage.
class TextField : public Label, public KeyboardReader {
public:
    /// What is shown; empty brings the placeholder back.
    void setText(const std::string& text) override;
    const std::string& getShownText() const { return shown; }
    void setPlaceholder(const std::string& text);

    void onExit() override;

    /// Typed text and its length in bytes.
    virtual void onInsert(const std::string& text, int length) = 0;
    virtual void onDelete() = 0;

protected:
    TextField(const std::string& font, float fontSize);

private:
    void onTyped(const std::string& text) final;
    void onBackspace() final;
    void refresh();

    std::string shown;
    std::string placeholder;
};
