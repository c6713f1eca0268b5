/*
 * Shows a form for account, password, repeated password and server, checks it on the device and
 * sends it to LoginService. The chosen server lives in baseInfo.gameServerHost, which
 * findServerName fills at the start and callMeBack changes when SelectService reports a choice.
 * singUp stops at the first problem with a message; otherwise the reply arrives in singUpOk, which
 * stores the account and server and returns to the title. Cancelling goes to the same scene
 * without storing an account.
 */
#include "login/RegisterLayer.h"

#include "data/SetupBase.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/EditBoxs.h"
#include "login/ForgetPlayer.h"
#include "login/LoginService.h"
#include "login/SelectService.h"

static constexpr int touchPriority = -1;
static constexpr int boxPriority = -2;
static constexpr int longestText = 12;

void RegisterLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    texts = Dictionary::fromFile("plist/login.plist");
    addImageSprite(this, "login/bgimage.jpg", {0, 0}, 0, false);
    addCaptions();
    // findServerName may also set the host, so a server is already chosen before the player
    // touches the button.
    serverLabel = addStrokeLabelAt(this, findServerName(), Color::White, 24, {160, 180}, 11);
    serverLabel->setAnchor({0.5f, 0.5f});
    shrinkToWidth(serverLabel, SelectService::NameRoom);

    Menu* menu = Menu::create();
    menu->setPosition(0, 0);
    addChild(menu, 10);
    MenuItem* server = createPngMenuItem(this, "login/sinput", &RegisterLayer::chooseServer, {40, 180});
    server->setAnchor({0, 0.5f});
    menu->addChild(server);
    menu->addChild(createDictTextButton(this, texts, "RegisterBtn", &RegisterLayer::singUp, {60, -160}, 0));
    menu->addChild(createDictTextButton(this, texts, "CancelBtn", &RegisterLayer::cancel, {220, -160}, 0));

    // The heights follow the captions, which start at 180 and go down by 80: 100, 20 and -60. The
    // first row, at 180, belongs to the server button.
    accountBox = addBox("NoAccount", 100);
    passwordBox = addBox("NoPassword", 20);
    confirmBox = addBox("NoPassword", -60);
    passwordBox->setPassword(true);
    confirmBox->setPassword(true);
}

void RegisterLayer::addCaptions() {
    float y = 180;
    for (const char* key : {"Service", "Account", "Password", "Password2"}) {
        addCenteredStrokeLabel(this, getDictText(texts, key), Color::White, 24, {-20, y});
        y -= 80;
    }
    addStrokeLabelAt(this, getDictText(texts, "ClickSelect"), Color::White, 17, {290, 180}, 11);
}

EditBox* RegisterLayer::addBox(const std::string& placeholderKey, float y) {
    return EditBoxs::editboxcreate(this, {321, 44}, "login/input.png", {215, y}, getDictText(texts, placeholderKey),
                                   boxPriority, longestText);
}

void RegisterLayer::onExit() {
    BaseLayer::onExit();
    // Undoes the registration made in onEnter.
    unregisterTouch();
}

/// The server of last time, or else the last of the list.
std::string RegisterLayer::findServerName() {
    for (const FieldMap& server : baseInfo.serverList)
        if (server.text("ip") == baseInfo.gameServerHost && !server.text("name").empty()) return server.text("name");
    // With an empty list the label stays blank and the host is left as it was.
    if (baseInfo.serverList.empty()) return "";
    // Stored along with returning the name, so that the host in use is the one the label shows.
    // This also happens when the remembered host is listed without a name.
    baseInfo.gameServerHost = baseInfo.serverList.back().text("ip");
    return baseInfo.serverList.back().text("name");
}

void RegisterLayer::chooseServer() {
    auto* list = new SelectService;
    // The list reports to this layer through callMeBack.
    list->m_target = this;
    list->setPosition(160, 210);
    addChild(list, 100);
}

void RegisterLayer::callMeBack(std::string ip, const char* name) {
    baseInfo.gameServerHost = ip;
    resetStrokeLabelText(serverLabel, name);
    // The new name may be longer than the last, so it has to be fitted again.
    shrinkToWidth(serverLabel, SelectService::NameRoom);
}

void RegisterLayer::singUp() {
    const std::string& password = passwordBox->getText();
    // The first match wins: an empty account comes before the passwords, and an empty password
    // before a comparison. "abc" with an empty repeat gives NoPasswordMsg, "abc" with "abd" gives
    // NoSameMsg.
    const char* problem = accountBox->getText().empty()                       ? "NoAccountMsg"
                          : password.empty() || confirmBox->getText().empty() ? "NoPasswordMsg"
                          : password != confirmBox->getText()                 ? "NoSameMsg"
                                                                              : nullptr;
    if (problem) return addChild(new CustomMessageBox(getDictText(texts, problem)), 100);
    ask(Asker::Player, &RegisterLayer::singUpOk, &LoginService::singUp, accountBox->getText(), password);
}

void RegisterLayer::singUpOk() {
    // After a refusal the form stays with its entries, and nothing is stored.
    if (LoginService::errorCode > 0) return ErrorManage::showErrorHere(LoginService::errorCode);
    // Runs before the two entries below are written, so whatever it clears, the new account and
    // server remain.
    forgetPlayer();
    SetupBase().setSetup("userid", accountBox->getText());
    SetupBase().setSetup("service", baseInfo.gameServerHost);
    FactorManage::switchScene(NextScene::Login);
}

void RegisterLayer::cancel() {
    // Empties the player's id in the session record before the title opens. The host chosen here
    // is kept.
    baseInfo.gameUserInfo["user_id"] = "";
    FactorManage::switchScene(NextScene::Login);
}
