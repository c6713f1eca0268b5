/*
 * Lets the player type a line and hands it to the delegate. onEnter builds the background, the
 * labels, the field and the menu, and the field is kept because the OK handler reads its text
 * later. That handler refuses an unwanted empty text first, then tells the delegate, and then
 * closes unless the opener has reserved that for itself.
 */
#include "frame/dialogs/CustomInputBox.h"

#include "engine/draw/Sprite.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CursorTextField.h"
#include "frame/widgets/CustomMenu.h"

CustomInputBox::CustomInputBox(std::string title, std::string subtitle, bool allowEmpty, int touchPriority)
    : m_title(std::move(title)), m_subtitle(std::move(subtitle)), m_allowEmpty(allowEmpty) {
    this->touchPriority = touchPriority;
}

void CustomInputBox::onEnter() {
    enterPopup();
    // A missing picture gives null, and the box then opens without a background.
    if (Sprite* background = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) background->setScale(0.6f);
    addCenteredStrokeLabel(this, m_title, baseInfo.colorOrange, 32, {0, 110}, 1);
    if (!m_subtitle.empty()) {
        addCenteredStrokeLabel(this, m_subtitle, Color::White, 24, {0, -38}, 1);
    }
    addField();
    CustomMenu* menu = addPopupMenu();
    menu->addChild(createPngCaptionItem(this, "draw/drawbtn", &CustomInputBox::okMenuItemCallback,
                                        getDictText(baseInfo.textDict, "OK"), {0, -104}));
    menu->addChild(createPngPressItem(this, "common/close", &CustomInputBox::cancelMenuItemCallback, {254, 154}));
    enterAction(this);
}

void CustomInputBox::addField() {
    addImageSprite(this, "common/input.png", {0, 30}, 0, false);
    // The field hears each touch before the box ends it.
    m_textField = CursorTextField::textFieldWithPlaceHolder(getDictText(baseInfo.textDict, "PleaseInput"),
                                                            baseInfo.fontName, 24, touchPriority - 1);
    m_textField->setInputMaxLength(24);
    m_textField->setInputWidth(360);
    m_textField->setPosition(0, 30);
    addChild(m_textField, 2);
}

void CustomInputBox::okMenuItemCallback() {
    std::string text = m_textField->getInputText();
    if (text.empty() && !m_allowEmpty) {
        // The box stays open beneath the message and keeps its field, so the player can go on
        // typing afterwards.
        addChild(new CustomMessageBox(getDictText(baseInfo.textDict, "NoMsg")), 1000);
        return;
    }
    // The delegate is held weakly and may be absent; OK then merely closes the box.
    if (m_delegate) m_delegate->callMeBack(text);
    // Read after the delegate has heard the text, so an opener can still switch it off during that
    // call.
    if (m_closeOnConfirm) exitAction(this);
}
