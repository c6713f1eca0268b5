/*
 * Lets the player type a new name and pay for it. `confirm` checks the typed text and the money on
 * the device, then opens a price question; its callback leads to `sendata`, which sends the
 * request, and `sendataOK` handles the answer. The name travels between these steps in `newName`.
 * The label with the present name reads `baseInfo` and is refreshed by a notice, not by
 * `sendataOK`.
 */
#include "login/Updataname.h"

#include "engine/base/Notices.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/EditBoxs.h"
#include "login/LoginService.h"

namespace {

enum Button { Close = 1, Confirm };
constexpr int Price = 200;
constexpr float LeftEdge = -180;
constexpr int NoName = 1207;
constexpr int SameName = 1208;
constexpr int NotEnoughMoney = 1209;

void addPicture(Node* parent, const std::string& path, Point point) {
    if (Sprite* picture = addImageSprite(parent, path, point, -1, false)) picture->setScale(0.5f);
}

}  // namespace

void Updataname::onEnter() {
    enterPopup();
    addinterface();
    enterAction(this);
    // Observed only now, as `showName` writes to `nameLabel`, which `addinterface` creates.
    notices::observe(this, &Updataname::showName, ServiceBase::BookedNotice);
}

void Updataname::addinterface() {
    const Dictionary* texts = Dictionary::fromFile("plist/draw.plist");
    addPicture(this, "common/bg.png", {0, 0});
    addCenteredStrokeLabel(this, getDictText(texts, "updatename"), Color::White, 30, {0, 100}, 3);
    nameLabel = addStrokeLabelAt(this, "", Color::White, 24, {LeftEdge, 50}, 3);
    showName();
    addStrokeLabelAt(this, getDictText(texts, "newtname"), Color::White, 24, {LeftEdge, -15}, 3);
    nameEditBox = EditBoxs::editboxcreate(this, {275, 35}, "chatview/04.png", {40, -15}, getDictText(texts, "recename"),
                                          touchPriority - 1, 12);
    addPicture(this, "task/money.png", {-125, -80});
    addCenteredStrokeLabel(this, intToString(Price), Color::White, 28, {-65, -80}, 3);

    CustomMenu* menu = addPopupMenu();
    CustomMenuItem* closing = createPngPressItem(this, "common/close", &Updataname::close, {208, 124});
    closing->setScale(0.8f);
    menu->addChild(closing, 0, Close);
    CustomMenuItem* confirming = createPngPressItem(this, "button/btn", &Updataname::confirm, {113, -80});
    confirming->setScale(0.8f);
    menu->addChild(confirming, 0, Confirm);
    addCenteredStrokeLabel(this, getDictText(texts, "determine"), Color::White, 18, {113, -80}, 3);
}

void Updataname::showName() {
    resetStrokeLabelText(nameLabel,
                         getPlistText("plist/draw.plist", "currentname") + baseInfo.gameUserInfo.text("user_name"));
}

// The checks run from the name to the money and stop at the first that fails, with a message and
// the pop-up left open. Money equal to the price is enough: 200 passes, 199 does not.
void Updataname::confirm() {
    newName = nameEditBox->getText();
    if (newName.empty()) return ErrorManage::showErrorMsg(NoName);
    if (newName == baseInfo.gameUserInfo.text("user_name")) return ErrorManage::showErrorMsg(SameName);
    if (baseInfo.gameUserInfo.number("game_money") < Price) return ErrorManage::showErrorMsg(NotEnoughMoney);

    auto* question =
        new CustomConfirmBoxMoney(getPlistText("plist/draw.plist", "reallyupdate"),
                                  getDictText(baseInfo.textDict, "OperationCost"), Price, Currency::Money, -146);
    question->setPosition(568, 320);
    // The question hangs on the scene and not on this pop-up, so its position is in the scene's
    // coordinates, while the pictures here are placed around the pop-up's own origin.
    FactorManage::getScene()->addChild(question, 500);
    question->setConsumeCallback(this, &Updataname::consumeCallMeBack);
}

void Updataname::sendata() {
    ask(Asker::Player, &Updataname::sendataOK, &LoginService::updatenameService, newName);
}

void Updataname::sendataOK() {
    // A refusal leaves the pop-up open, so the player can try another name.
    if (LoginService::errorCode > 0) return ErrorManage::showErrorMsg(LoginService::errorCode);
    removeFromParent();
}
