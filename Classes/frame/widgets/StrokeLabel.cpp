/*
 * Paints a label with an outline into a texture and shows that as a sprite, which can also act as
 * a button. `create` stores the colours and stroke before `drawOutline` uses them. On entering the
 * stage a label with `isTarget` registers for touches; a press inside `rect` is claimed, and its
 * end calls `action`.
 */
#include "frame/widgets/StrokeLabel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/draw/Painter.h"
#include "engine/stage/Touch.h"

namespace {

// Shorter texts get a texture as if they were this wide: 8 points with a stroke of 2 give 13 + 4 =
// 17.
constexpr float NarrowestText = 13;
constexpr int DegreesBetweenStamps = 15;

}  // namespace

StrokeLabel* StrokeLabel::create(Label* label, Color strokeColor, Color textColor, float strokeSize, bool isTarget) {
    auto* outlined = new StrokeLabel;
    outlined->autorelease();
    outlined->setIsTarget(isTarget);
    outlined->sourceLabel = label;
    outlined->strokeColor = strokeColor;
    outlined->textColor = textColor;
    outlined->strokeSize = strokeSize;
    outlined->drawOutline();
    outlined->sourceFontName = label->getFont();
    outlined->sourceFontSize = label->getFontSize();
    return outlined;
}

void StrokeLabel::drawOutline() {
    Size text = sourceLabel->getSize();
    Size size(std::floor(std::max(text.width, NarrowestText) + 2 * strokeSize),
              std::floor(text.height + 2 * strokeSize));
    // Captures values and not `this`, so the painting does not depend on the node's fields.
    auto paint = [label = sourceLabel, size, stroke = strokeColor, color = textColor,
                  radius = strokeSize](Painter& painter) {
        Point center(size.width / 2, size.height / 2);
        label->setAnchor({0.5f, 0.5f});
        label->setColor(stroke);
        label->setBlend(Blend::Additive);
        // Stamps the text 24 times on a circle around the centre, beginning straight above it;
        // together the stamps form the outline.
        for (int angle = 0; angle < 360; angle += DegreesBetweenStamps) {
            float radians = angle * std::numbers::pi_v<float> / 180;
            label->setPosition(center + Point(std::sin(radians), std::cos(radians)) * radius);
            label->visit(painter);
        }
        // The text itself comes last and with normal blending, so that it covers the stamps
        // beneath it.
        label->setColor(color);
        label->setBlend(Blend::Normal);
        label->setPosition(center);
        label->visit(painter);
    };
    RenderTexture* texture = RenderTexture::create(size, paint);
    // Without a texture the plain label is shown, with no outline.
    if (!texture) {
        addChild(sourceLabel);
        return;
    }
    texture->setNearest(true);
    outlineSprite = Sprite::create(texture);
    outlineSprite->setAnchor({0, 0});
    setSize(outlineSprite->getSize());
    addChild(outlineSprite);
}

// `isTarget` is read in `onEnter`, so a label already on the stage takes touches only after it
// enters again, unless it was a target before.
void StrokeLabel::setTarget(Object* target, Method<Node*> selector) {
    action = Callback<Node*>(target, selector);
    isTarget = true;
}

Rect StrokeLabel::rect() const {
    Size size = getSize();
    // Counted from the anchor, like the touch it is compared with: 100 by 40 with a centred anchor
    // begins at (-50, -20).
    return Rect(Point(-size.width * getAnchor().x, -size.height * getAnchor().y), size);
}

bool StrokeLabel::containsTouchLocation(const Touch* touch) const {
    return rect().contains(toLocalFromAnchor(touch->getLocation()));
}

void StrokeLabel::onEnter() {
    Node::onEnter();
    if (isTarget) registerTouch(0, true);
}

void StrokeLabel::onExit() {
    Node::onExit();
    unregisterTouch();
}

bool StrokeLabel::onTouchBegan(Touch* touch) {
    return containsTouchLocation(touch);
}

// The place of release is not checked: a finger that slid off the label still triggers the action.
void StrokeLabel::onTouchEnded(Touch*) {
    action(this);
}
