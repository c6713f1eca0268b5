/*
 * Builds the pop-up for founding a guild and checks the input before the name is handed on. A tap
 * on an emblem takes effect at once in GuildLayer::picFile, while the name stays in its field
 * until the player confirms. Confirming runs through getRefusal: a reason opens a message, and
 * without one the listener gets the name and the pop-up closes.
 */
#include "guild/CreateGuildLayer.h"

#include "engine/draw/Sprite.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CursorTextField.h"
#include "frame/widgets/CustomMenu.h"
#include "guild/GuildLayer.h"
#include "guild/GuildService.h"
#include "guild/InputSlot.h"

namespace {

constexpr int Columns = 7;
constexpr Point FirstEmblem{123, 366};

}  // namespace

CreateGuildLayer::CreateGuildLayer(std::string createMsg, std::string createRemind, Listener<std::string>* msgScene)
    : createMsg(std::move(createMsg)), createRemind(std::move(createRemind)), msgScene(msgScene) {
    // Done in the constructor, because onEnter hands the value to the touch registration, the menu
    // and the name's field.
    touchPriority -= 2;
}

void CreateGuildLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    Sprite* background = Sprite::create("guild/createbg.png");
    addChild(background, 0);
    const float height = background->getSize().height;
    addStrokeLabelAt(background, createRemind, Color::White, 24, {100, 49}, 0);
    selectMark = Sprite::create("guild/selectcard.png");
    selectMark->setVisible(false);
    background->addChild(selectMark, 0);

    menu = CustomMenu::create(touchPriority);
    // At the background's origin, so that an emblem's position also fits selectMark, which hangs
    // on the background and not in the menu.
    menu->setPosition(0, 0);
    background->addChild(menu, 20);
    addEmblems();
    menu->addChild(createPngPressItem(this, "common/close", &CreateGuildLayer::cancelCallback, {835, height - 87}));
    menu->addChild(createPngMenuItem(this, "guild/create", &CreateGuildLayer::okMenuItemCallback, {798, height - 502}));

    addStrokeLabelAt(background, createMsg, baseInfo.colorYellow, 24, {78, height - 105}, 0);
    addInputSlot(background, {237, height - 127, 300, 44});
    // Asked before the menu, so that a tap on an emblem closes the keyboard.
    nameField = CursorTextField::textFieldWithPlaceHolder("Content", baseInfo.fontName, 24, touchPriority);
    nameField->setInputMaxLength(10);
    nameField->setAnchor({0, 0.5f});
    nameField->setPosition(247, height - 105);
    background->addChild(nameField, 0);
    enterAction(this);
}

void CreateGuildLayer::addEmblems() {
    const Size size = Sprite::create("guild/1.png")->getSize();
    const Point step(size.width + 10, -size.height - 12);
    // Fills rows of 7 from left to right and then downwards: i = 9 lands in column 2 of row 1,
    // shows guild/10.png and gets the tag 1010.
    for (int i = 0; i < EmblemCount; ++i) {
        const Point place = FirstEmblem + Point(float(i % Columns) * step.x, float(i / Columns) * step.y);
        menu->addChild(
            createPngPressItem(this, "guild/" + intToString(i + 1), &CreateGuildLayer::selectGuildImage, place), 0,
            EmblemTag + 1 + i);
    }
}

void CreateGuildLayer::selectGuildImage(CustomMenuItem* emblem) {
    selectMark->setPosition(emblem->getPosition());
    selectMark->setVisible(true);
    // Undoes the tag's offset, so 1010 becomes 10.png. The name is static and outlives the pop-up,
    // which is why picSelected records the choice separately.
    GuildLayer::picFile = intToString(emblem->getTag() - EmblemTag) + ".png";
    picSelected = true;
}

std::string CreateGuildLayer::getRefusal() const {
    // Only the first thing lacking is told, in the order gold, name, emblem.
    if (baseInfo.gameUserInfo.number("game_gold") < GuildService::FoundingPrice)
        return getPlistText("plist/error.plist", "600") + " (200,000)";
    if (nameField->getInputText().empty()) return getDictText(baseInfo.textDict, "NoMsg");
    return picSelected ? "" : getDictText(baseInfo.textDict, "NoPic");
}

void CreateGuildLayer::okMenuItemCallback() {
    const std::string refusal = getRefusal();
    // The pop-up stays open under the message, so the name and the emblem chosen so far are kept.
    if (!refusal.empty()) return addChild(new CustomMessageBox(refusal), 1000);
    // The reference is weak: if the opener is gone, the pop-up just closes.
    if (msgScene) msgScene->callMeBack(nameField->getInputText());
    exitAction(this);
}
