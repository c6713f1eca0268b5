#include "frame/screens/ErrorManage.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "tutorial/GuideLayer.h"

namespace {

/// Over every pop-up, beneath the loading cover.
constexpr int BoxZ = 1900;
/// Over a notice that comes at the same time, or nobody would read it.
constexpr int ToastZ = BoxZ - 1;

constexpr float GrowSeconds = 0.2f;
constexpr float ReadSeconds = 1;
constexpr float ToastMargin = 20;

std::string errorText(int code) {
    std::string key = intToString(code);
    std::string text = getPlistText("plist/error.plist", key);
    return text.empty() ? getPlistText("plist/error.plist", "9999") + "(" + key + ")" : text;
}

/// An error ends the tutorial: its next step could wait for ever, unless the game asks again.
void stopGuide() {
    BasicScene* scene = FactorManage::getScene();
    Node* screen = scene ? scene->getChildByTag(BasicScene::ScreenTag) : nullptr;
    Node* guide = screen ? screen->getChildByTag(GuideLayer::Tag) : nullptr;
    if (auto* overlay = dynamic_cast<GuideLayer*>(guide)) overlay->breakOff();
}

}  // namespace

int ErrorManage::nErrorCode = 0;

ErrorManage* ErrorManage::getInstance() {
    static ErrorManage* display = new ErrorManage;
    return display;
}

void ErrorManage::showErrorMsg(int code, Node* parent, int touchPriority) {
    if (code == errors::ZoneTaken || code == errors::ZoneClosed) return FactorManage::switchScene(NextScene::World);
    showErrorHere(code, parent, touchPriority);
}

void ErrorManage::showErrorHere(int code, Node* parent, int touchPriority) {
    BasicScene* scene = FactorManage::getScene();
    if ((!parent && !scene) || isUnseen) return;
    if (code == errors::SessionLost) return scene->renewSession();
    tell(code, parent, touchPriority);
    if (!comesAgain) stopGuide();
    if (errors::saysTaken(code)) tellUnseen(ServiceBase::LateNotice);  // whoever still offers it looks again
}

void ErrorManage::tell(int code, Node* parent, int touchPriority) {
    // Several requests may fail of one cause, and it is told once.
    Node* place = parent ? parent : FactorManage::getScene();
    if (code == nErrorCode && lastBox && !lastBox->closed && lastBox->getParent() == place) return;

    auto* box = new CustomMessageBox(errorText(code), touchPriority);
    box->handOver();  // its scene may never come to be shown
    lastBox = box;
    box->m_delegate = getInstance();
    if (!parent) box->setPosition(568, 320);
    place->addChild(box, BoxZ);
    if (nErrorCode != errors::UpdateNeeded) nErrorCode = code;  // nothing that comes later makes up for it
}

void ErrorManage::callMeBack() {
    if (nErrorCode == errors::UpdateNeeded) Director::get().end();
}

bool ErrorManage::reportError(int code) {
    if (code > 0) showErrorMsg(code);
    return code > 0;
}

void ErrorManage::showMsg(const std::string& text, Node* parent) {
    getInstance()->show(text, parent);
}

void ErrorManage::show(const std::string& text, Node* parent) {
    if (!parent) parent = FactorManage::getScene();
    if (toastShowing || !parent) return;
    toastShowing = true;

    StrokeLabel* label = createStrokeLabel(text, baseInfo.colorYellow, 32, 2);
    label->setPosition(568, 420);
    label->setScale(0.2f);
    parent->addChild(label, ToastZ);
    label->runAction(Action::sequence({
        Action::scaleTo(GrowSeconds, 1),
        Action::wait(ReadSeconds),
        Action::scaleTo(GrowSeconds, 0.2f),
        Action::call(this, &ErrorManage::showMsgEnd),
        Action::removeSelf(),
    }));

    Sprite* backing = addImageSprite(parent, "anounce/background.png", {568, 420}, ToastZ - 1, false);
    if (!backing) return;
    // A long text gets a longer bar.
    backing->setScale(std::max(1.f, (label->getSize().width + 2 * ToastMargin) / backing->getSize().width), 1);
    backing->setOpacity(0);
    backing->runAction(Action::sequence({
        Action::fadeIn(GrowSeconds),
        Action::wait(ReadSeconds),
        Action::fadeOut(GrowSeconds),
        Action::removeSelf(),
    }));
}
