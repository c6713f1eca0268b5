#pragma once

#include <string>

#include "engine/base/Method.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

/// A text with a coloured outline, as nearly every caption, number and name of the game is shown.
///
/// It is a picture made once from a plain label, so another text means another label: `resetStrokeLabelText`. Screens
/// make it through the functions of LabelHelpers.
class StrokeLabel : public Node {
public:
    /// `isTarget` makes it take touches, see `setTarget`.
    static StrokeLabel* create(Label* label, Color strokeColor, Color textColor, float strokeSize, bool isTarget);

    const std::string& getText() const { return sourceLabel->getText(); }
    float getStrokeSize() const { return strokeSize; }
    /// For the next one that is made from this; does not draw again.
    void setStrokeSize(float size) { strokeSize = size; }

    /// A tap calls the method with this label.
    virtual void setTarget(Object* target, Method<Node*> selector);
    virtual bool getIsTarget() const { return isTarget; }
    virtual void setIsTarget(bool isTarget) { this->isTarget = isTarget; }
    /// Its bounds, counted from its anchor.
    Rect rect() const;
    bool containsTouchLocation(const Touch* touch) const;

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

    // What it was made of, for `resetStrokeLabelText`.
    float sourceFontSize = 0;
    std::string sourceFontName;
    Sprite* outlineSprite = nullptr;
    Ref<Label> sourceLabel;
    Color strokeColor;
    Color textColor;
    float strokeSize = 0;

protected:
    StrokeLabel() { fadesChildren = true; }

private:
    void drawOutline();

    bool isTarget = false;
    Callback<Node*> action;
};
