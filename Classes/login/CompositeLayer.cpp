/*
 * Builds the system screen out of menu items that all report to one callback, which picks the
 * action by the item's tag. A gift code goes from the input box through `callMeBack` to one of two
 * shop requests, and `giftGetOk` shows the reward or the error. Signing in anew and ending the
 * game both empty the player's state first, before the scene changes or the engine stops.
 */
#include "login/CompositeLayer.h"

#include "engine/stage/Director.h"
#include "events/EventRule.h"
#include "events/RewardShow.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomInputBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "login/BaseSdk.h"
#include "login/ForgetPlayer.h"
#include "login/Setup.h"
#include "platform/MobClickCpp.h"
#include "shop/ShopService.h"
#include "tutorial/HelpLayer.h"

namespace {

// Tags of the menu items, which `menuCallback` switches on. Those without a number count on from
// the one before, so `Settings` is 4 and `Quit` is 7. A new button needs an entry here and a case
// there.
enum Button { Return = 1, LoginAgain, Help, Settings, Gift = 6, Quit, InviteRules = 9 };

constexpr size_t NewCodeLength = 10;

Dictionary* getTexts() {
    return Dictionary::fromFile("plist/composite.plist");
}

}  // namespace

CompositeLayer::CompositeLayer() {
    m_this = this;
}

void CompositeLayer::onEnter() {
    BaseLayer::onEnter();
    const Dictionary* texts = getTexts();
    addImageSprite(this, "composite/bg.jpg", {0, 0}, 0, true);
    if (Sprite* title = addImageSprite(this, "composite/composite.png", {-544, 276}, 2, true))
        title->setAnchor({0, 0.5f});
    // Between the title and the button of its rules, however long the code is.
    StrokeLabel* invitation = addCenteredStrokeLabel(
        this, getDictText(texts, "Invite") + baseInfo.gameUserInfo.text("invite_id"), Color::White, 36, {150, 248}, 2);
    // The right edge stays at x = 150 and the text grows to the left, as far as x = -350 at the
    // full 500.
    invitation->setAnchor({1, 0.5f});
    shrinkToWidth(invitation, 500);
    addButtons(texts);
}

void CompositeLayer::addButtons(const Dictionary* texts) {
    Menu* menu = Menu::create();
    menu->setPosition(0, 0);
    addChild(menu, 1);
    const Method<Node*> tapped = &CompositeLayer::menuCallback;
    menu->addChild(createPngPressItem(this, "common/return", tapped, {520, 272}), -1, Return);
    const std::string small = "button/arena";
    menu->addChild(createPngCaptionItemSized(this, small, tapped, getDictText(texts, "InviteRule"), {248, 248}, 24), 0,
                   InviteRules);
    menu->addChild(createPngCaptionItemSized(this, small, tapped, getDictText(texts, "help"), {0, -256}, 24), 0, Help);

    const std::pair<Button, const char*> grid[] = {
        {Gift, "gift"}, {Settings, "setup"}, {LoginAgain, "reload"}, {Quit, "quit"}};
    int index = 0;
    for (const auto& [tag, key] : grid) {
        CustomMenuItem* button =
            createPngCaptionItemSized(this, "composite/btn", tapped, getDictText(texts, key), {}, 48);
        const Size size = button->getSize();
        button->setAnchor({0, 0});
        // Two columns, filled row by row: `index % 2` is the column, `index / 2` the row. `Quit`
        // has index 3, so column 1 and row 1: x = width - 360, y = -30 - height.
        button->setPosition(-400 + float(index % 2) * (size.width + 40), 30 - float(index / 2) * (size.height + 60));
        menu->addChild(button, 100 + index++, tag);
    }
}

void CompositeLayer::menuCallback(Node* button) {
    switch (button->getTag()) {
        case Return:
            return FactorManage::switchScene(NextScene::Main);
        case LoginAgain:
            return loginAgain();
        case Help:
            return addChild(new HelpLayer, 2);
        case Settings:
            return addChild(new Setup, 2);
        case Gift:
            return askForGiftCode();
        case Quit:
            return BaseSdk::exitSDK();
        case InviteRules:
            return addChild(new EventRule("invitation", "", -140), 100);
    }
}

// Gift codes

// The box stays open, for one code after the other.
void CompositeLayer::askForGiftCode() {
    const Dictionary* texts = getTexts();
    auto* box = new CustomInputBox(getDictText(texts, "gifttitle"), getDictText(texts, "giftcontent"), false);
    box->m_delegate = this;
    box->m_closeOnConfirm = false;
    addChild(box, 100);
}

void CompositeLayer::callMeBack(std::string code) {
    // `size` counts bytes. A code of ten goes to `getNewGift` and is kept for `giftGetOk`, which
    // has to end it. Any other length empties `newCode`, so that an earlier code is not ended
    // again.
    newCode = code.size() == NewCodeLength ? code : "";
    ask(Asker::Player, &CompositeLayer::giftGetOk, newCode.empty() ? &ShopService::getGift : &ShopService::getNewGift,
        code, 1);
}

void CompositeLayer::giftGetOk() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    // Sent without a handler: the reward is shown at once, whatever becomes of this request.
    if (!newCode.empty()) ask(Asker::Watcher, nullptr, &ShopService::endNewGift, newCode);
    addChild(new RewardShow(ShopService::iresult), 100);
}

// The ways out

void CompositeLayer::loginAgain() {
    forgetPlayer();
    umeng::MobClickCpp::profileSignOff();
    BaseSdk::logoutSDK();
    FactorManage::switchScene(NextScene::Login);
}

// The engine goes last, as `forgetPlayer` still works with the current scene and the services.
void CompositeLayer::quit() {
    forgetPlayer();
    umeng::MobClickCpp::profileSignOff();
    umeng::MobClickCpp::end();
    Director::get().end();
}
