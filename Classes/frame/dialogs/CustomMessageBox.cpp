/*
 * Holds two pop-ups that share the look of their text: one to be read and closed, one to be
 * answered with OK or close. Both enter, add the message and the menu, and then start the opening
 * action. Their handlers tell the weakly held delegate, if there is one, before they start to
 * close. The first box also holds the time scale for as long as it is on the stage.
 */
#include "frame/dialogs/CustomMessageBox.h"

#include "engine/draw/Sprite.h"
#include "engine/stage/TimeScale.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

// One place for the close button of both boxes, whose backgrounds have the same size.
constexpr Point ClosePosition{236, 132};

void addMessage(Node* box, const std::string& text) {
    if (Sprite* background = addImageSprite(box, "common/bg.png", {0, 0}, 0, false)) background->setScale(0.56f, 0.52f);
    // The text area is 380 wide and begins at -190, so it reaches to 190 and lies evenly about the
    // middle of the box.
    addAlignedStrokeLabelAt(box, text, Color::White, 24, {-190, 6}, {380, 100}, Align::Left, VerticalAlign::Center, 1);
}

}  // namespace

CustomMessageBox::CustomMessageBox(std::string text, int touchPriority) : m_text(std::move(text)) {
    this->touchPriority = touchPriority;
}

void CustomMessageBox::onEnter() {
    enterPopup();
    addMessage(this, m_text);
    addPopupMenu()->addChild(
        createPngPressItem(this, "common/close", &CustomMessageBox::okMenuItemCallback, ClosePosition));
    enterAction(this);
    TimeScale::hold(this, 1);  // or it would open and close as slowly as what it lies over
}

void CustomMessageBox::onExit() {
    BasicPopLayer::onExit();
    // Done on leaving the stage rather than in the button's handler, so the hold also ends when
    // the box is removed in another way.
    TimeScale::release(this);
}

void CustomMessageBox::okMenuItemCallback() {
    if (m_delegate) m_delegate->callMeBack();
    exitAction(this);
}

CustomConfirmBox::CustomConfirmBox(std::string text, int touchPriority) : m_text(std::move(text)) {
    this->touchPriority = touchPriority;
}

void CustomConfirmBox::onEnter() {
    enterPopup();
    addMessage(this, m_text);
    CustomMenu* menu = addPopupMenu();
    menu->addChild(createPngCaptionItem(this, "draw/drawbtn", &CustomConfirmBox::okMenuItemCallback,
                                        getDictText(baseInfo.textDict, "OK"), {0, -94}));
    menu->addChild(createPngPressItem(this, "common/close", &CustomConfirmBox::cancelMenuItemCallback, ClosePosition));
    enterAction(this);
}

void CustomConfirmBox::okMenuItemCallback() {
    if (m_delegate) m_delegate->callMeBack();
    exitAction(this);
}

void CustomConfirmBox::cancelMenuItemCallback() {
    if (m_delegate) m_delegate->callMeBack2();
    exitAction(this);
}
