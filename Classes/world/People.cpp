/*
 * Gives an actor a name, a hidden light and a line of speech. The name label is made once and then
 * only changes its text, while bubble and words are made anew for each line. A flag bars the next
 * line until the words of the last are gone.
 */
#include "world/People.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int TextSize = 18;
constexpr int NameZ = 10;
constexpr int DialogZ = 20;

StrokeLabel* createText(const std::string& text, Size box) {
    return createAlignedStrokeLabel(text, Color::White, TextSize, box, Align::Left, VerticalAlign::Top);
}

}  // namespace

People::People(const std::string& id) : Actor(id), lightSprite(Sprite::create()) {
    lightSprite->setPosition(0, 80);
    lightSprite->setScale(0.7f);
    lightSprite->setVisible(false);
    addChild(lightSprite);
}

People* People::create(const std::string& id) {
    auto* people = new People(id);
    // The figure is left to the release pool, so the caller has to put it on a parent to keep it.
    people->autorelease();
    people->setScale(1.25f);
    return people;
}

People* People::createPlayer() {
    // Any value other than "0" gives figure "4".
    return create(baseInfo.gameUserInfo.text("sex") == "0" ? "2" : "4");
}

void People::setRegion(int left, int top, int right, int bottom) {
    setMaxLeft(float(left));
    setMaxTop(float(top));
    setMaxRight(float(right));
    setMaxBottom(float(bottom));
}

void People::changeName(const std::string& to) {
    name = to.empty() ? "Guard" : to;
    if (nameLabel) return resetStrokeLabelText(nameLabel, name);
    nameLabel = createText(name, {});
    nameLabel->setPosition(58, 140);
    addChild(nameLabel, NameZ);
}

void People::changeDialog(const std::string& text) {
    dialog = text;
    setDialog(2);
}

void People::setDialog(float seconds) {
    if (bDialog) return;
    bDialog = true;
    if (Sprite* dialogBubble = addImageSprite(this, "mainscene/dialog1.png", {-60, 180}, DialogZ, false)) {
        dialogBubble->setScale(1.1f, 0.8f);
        // The bubble outlasts the words by its fade: at two seconds the words go, at two and a
        // half the bubble.
        dialogBubble->runAction(
            Action::sequence({Action::wait(seconds), Action::fadeTo(0.5f, 0), Action::removeSelf()}));
    }
    StrokeLabel* dialogLabel = createText(dialog, {200, 200});
    dialogLabel->setScale(0.95f);
    dialogLabel->setPosition(-58, 110);
    addChild(dialogLabel, DialogZ);
    // The flag is cleared before the label removes itself, as removal ends its actions and the
    // flag would stay set.
    dialogLabel->runAction(
        Action::sequence({Action::wait(seconds), Action::call(this, &People::stopDialog), Action::removeSelf()}));
}
