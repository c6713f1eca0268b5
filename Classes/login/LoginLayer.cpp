/*
 * Runs the title screen from the first touch to the game login. The touch builds the panels and
 * asks for the server list; from then on `start` finds the next missing step: the channel's
 * sign-in, the login server's token, the server list or the game login. Requests go through
 * `LoginService`, and their handlers read its static `errorCode` and results, so a step waits
 * until the one before has finished. The channel's answer arrives by the flag `sdkLoginEnded`,
 * which `waitSdkOk` polls. A player without a character gets the create panel before he can go on.
 */
#include "login/LoginLayer.h"

#include <utility>

#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "data/StoryBase.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "engine/text/Utf8.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/EditBoxs.h"
#include "login/AndroidDeviceInfo.h"
#include "login/BaseSdk.h"
#include "login/ForgetPlayer.h"
#include "login/LoginService.h"
#include "login/SelectService.h"

namespace {

// Stands for a game login without a server address. It is negative, unlike the codes that the
// handlers below take for failures with `> 0`.
constexpr int NoServer = -200;

constexpr int TouchPriority = -1;
constexpr float SdkPollInterval = 0.1f;
// Limits both boxes of the create panel, and the channel's name is cut to it before it is proposed
// in `loginOk`.
constexpr size_t LongestName = 12;
constexpr Point ServerPlace(285, -140);
constexpr Point ManPlace(175, -40);
constexpr Point WomanPlace(315, -40);

void addCaption(Node* parent, const std::string& text, Point position) {
    addCenteredStrokeLabel(parent, text, Color::White, 24, position, 10);
}

Menu* addMenu(Node* parent) {
    Menu* menu = Menu::create();
    menu->setPosition(0, 0);
    parent->addChild(menu, 5);
    return menu;
}

}  // namespace

LoginLayer* LoginLayer::m_this = nullptr;

LoginLayer::LoginLayer() {
    m_this = this;
}

// From title to title the new one is there before the old one goes.
LoginLayer::~LoginLayer() {
    if (m_this == this) m_this = nullptr;
}

void LoginLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(TouchPriority, true);
    baseInfo.imagesLoaded = 0;
    texts = Dictionary::fromFile("plist/login.plist");

    addImageSprite(this, "login/bgimage.jpg", {0, 0}, 0, true);
    clickLabel = addCenteredStrokeLabel(this, getDictText(texts, "click"), Color::White, 48, {0, -200}, 1);
    clickLabel->runAction(Action::forever(Action::sequence({Action::scaleTo(1, 0.75f), Action::scaleTo(1, 1)})));
    // Armed last, when the label that `touchStart` hides exists. `touchStart` disarms it first, so
    // the panels are built once per visit.
    touchToStart = true;
    notices::observe(this, &LoginLayer::followCreation, ServiceBase::BookedNotice);
}

void LoginLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
    notices::stopObserving(this, ServiceBase::BookedNotice);
    releaseRememberedTextures();
}

bool LoginLayer::onTouchBegan(Touch*) {
    if (touchToStart) touchStart();
    return true;
}

// The order matters. The settings bring the host that `showServices` looks for in the list, the
// panels have to exist before `showPanel` and `setServer` use them, and `dataVersion` goes along
// with the request for the list.
void LoginLayer::touchStart() {
    touchToStart = false;
    clickLabel->setVisible(false);
    readSettings();
    addServerPanel();
    addCreatePanel();
    SoundManager::getInstance()->loadAudio(SwordSound);

    dataVersion = MailBase().getVersion();
    addCenteredStrokeLabel(this, getDictText(texts, "GameVersion") + dataVersion, Color::White, 18, {548, -300}, 20)
        ->setAnchor({1, 0.5f});

    showPanel(serverPanel);
    // The flag works once: `exchange` clears it, so a later visit to the title does not go on by
    // itself.
    if (std::exchange(baseInfo.signUpDone, false)) userLogin();
    imageLoad();
    getServices();
}

// A key that is not stored yields an empty string from the map: the host is then empty, and music,
// effects and the help button are off, since just "1" turns them on.
void LoginLayer::readSettings() {
    std::map<std::string, std::string> settings = SetupBase().getAllSetup();
    baseInfo.gameServerHost = settings["service"];
    baseInfo.showHelpButton = settings["help"] == "1";
    baseInfo.currentStoryId = settings["story_id"];
    SoundManager::getInstance()->musicOn = settings["music"] == "1";
    SoundManager::getInstance()->effectOn = settings["effect"] == "1";
}

void LoginLayer::addServerPanel() {
    serverPanel = Layer::create();
    addChild(serverPanel, 5);
    Menu* menu = addMenu(serverPanel);
    menu->addChild(createPngMenuItem(this, "login/sinput", &LoginLayer::chooseServer, ServerPlace));
    menu->addChild(
        createPngCaptionItem(this, "button/btn", &LoginLayer::start, getDictText(texts, "Start"), {284, -250}));
    addStrokeLabelAt(serverPanel, getDictText(texts, "ClickSelect"), Color::White, 17, {414, -140}, 30);
}

void LoginLayer::addCreatePanel() {
    createPanel = Layer::create();
    addChild(createPanel, 5);
    addGenderChoice();
    addCaption(createPanel, getDictText(texts, "Name"), {35, -110});
    nameBox = addCreateBox("NoName", {280, -110});
    addCaption(createPanel, getDictText(texts, "Invite"), {35, -180});
    inviteBox = addCreateBox("NoInvite", {280, -180});

    Menu* menu = addMenu(createPanel);
    menu->addChild(createDictTextButton(this, texts, "Create", &LoginLayer::createCharacter, {194, -250}, 0));
    menu->addChild(createDictTextButton(this, texts, "Cancel", &LoginLayer::cancelCreation, {374, -250}, 0));
}

// The picture and the word beside it are two menu items with the same callback, so a tap on either
// chooses. The word starts 34 to the right of its picture: for the man at (175, -40) that is (209,
// -40). The marker may be null if its image cannot be had, which is why it is tested before each
// use.
void LoginLayer::addGenderChoice() {
    genderMarker = addImageSprite(createPanel, "luckdraw/select.png", ManPlace, 0, false);
    if (genderMarker) {
        genderMarker->setScale(0.6f);
        genderMarker->setColor({240, 128, 254});
    }
    Menu* menu = addMenu(createPanel);
    const auto addChoice = [&](const char* key, Method<Node*> choose, Point place) {
        menu->addChild(createPngPressItem(this, "button/00", choose, place));
        StrokeLabel* word = createStrokeLabel(getPlistText("plist/draw.plist", key), Color::White, 24, 2);
        MenuItem* wordButton = MenuItem::create(word, word, nullptr, this, choose);
        wordButton->setAnchor({0, 0.5f});
        wordButton->setPosition(place + Point(34, 0));
        menu->addChild(wordButton);
    };
    addChoice("loginman", &LoginLayer::chooseMan, ManPlace);
    addChoice("loginwoman", &LoginLayer::chooseWoman, WomanPlace);
    addCaption(createPanel, getPlistText("plist/draw.plist", "loginsex"), {35, -40});
}

EditBox* LoginLayer::addCreateBox(const std::string& placeholderKey, Point position) {
    return EditBoxs::editboxcreate(createPanel, {321, 44}, "login/input.png", position,
                                   getDictText(texts, placeholderKey), Menu::DefaultPriority, LongestName);
}

// Shows one panel and hides the other. Both have to exist, so it cannot be called before
// `touchStart` has built them.
void LoginLayer::showPanel(Layer* panel) {
    serverPanel->setVisible(panel == serverPanel);
    createPanel->setVisible(panel == createPanel);
}

void LoginLayer::chooseMan() {
    gender = "0";
    if (genderMarker) genderMarker->setPosition(ManPlace);
}

void LoginLayer::chooseWoman() {
    gender = "1";
    if (genderMarker) genderMarker->setPosition(WomanPlace);
}

/// Takes the next step that is still missing.
void LoginLayer::start() {
    // Nothing may start while a request shows its loading sign, after the server has demanded an
    // update, or while the channel still owes its answer.
    if (loading || outdated || BaseSdk::isSignInOpen()) return;
    startPressed = true;
    closeMessages();
    if (!BaseSdk::tovinUser.getLoginState() || BaseSdk::tovinUser.getToken().empty()) return openSignIn();
    if (LoginService::strToken.empty()) {
        // The channel knows the player and the login server does not yet.
        sdkLoginEnded = true;
        // Goes through `waitSdkOk` as if the channel had just answered, because a request for the
        // server list may still occupy `LoginService`. The login server is asked on the first poll
        // that finds it free.
        return schedule(&LoginLayer::waitSdkOk, SdkPollInterval);
    }
    if (!baseInfo.serverList.empty()) return gameLogin();
    askAgainForServices();
    // Set just when a request is really under way; otherwise the flag would wait for an answer
    // that never comes and start the game after some later one.
    startAfterList = isPolling();
}

/// What has failed before the sign-in is asked for again now.
void LoginLayer::closeMessages() {
    for (const Ref<Node>& child : FactorManage::getScene()->getChildren())
        if (auto* message = dynamic_cast<CustomMessageBox*>(child.get())) message->exitAction(message);
}

void LoginLayer::getServices() {
    if (!baseInfo.serverList.empty()) return showServices();
    if (LoginService::getInstance()->getServices(dataVersion))
        startCheckState(&LoginLayer::getServicesOk, nullptr, LoginService::getInstance(), false);
}

// `getServices` may show a known list at once or fail to start a request. The loading sign is for
// the case that an answer is awaited.
void LoginLayer::askAgainForServices() {
    getServices();
    if (isPolling()) showLoad();
}

void LoginLayer::getServicesOk() {
    // Taken and cleared before the first return, so that a Start press counts for this one answer,
    // whether it is a failure or not.
    const bool goOn = std::exchange(startAfterList, false);
    const int code = LoginService::errorCode;
    hideLoad();
    // Without a list the server of last time will do.
    if (code > 0 && goOn && !baseInfo.gameServerHost.empty()) return gameLogin();
    if (code > 0 && sdkLoginEnded) return;  // the sign-in goes on, and asks again
    if (code > 0) return showFailure(code);
    // Two words in the session field mean that the client is too old. From then on `start`,
    // `chooseServer` and `serviceLogin` stop at `outdated`.
    outdated = LoginService::strSession == "force" || LoginService::strSession == "data";
    if (outdated) return showFailure(errors::UpdateNeeded);
    showServices();
    if (goOn) gameLogin();
}

// Chooses the server whose address was stored last time, or else the first in the list. `serverId`
// is emptied beforehand and tells afterwards whether one was found. With a stored host that is no
// longer listed, the first server is taken, and `setServer` drops the stories, as the address
// differs.
void LoginLayer::showServices() {
    baseInfo.serverId.clear();
    for (const FieldMap& server : baseInfo.serverList)
        if (server.text("ip") == baseInfo.gameServerHost) {
            setServer(server.text("ip"), server.text("name"));
            break;
        }
    if (baseInfo.serverId.empty() && !baseInfo.serverList.empty())
        setServer(baseInfo.serverList.front().text("ip"), baseInfo.serverList.front().text("name"));
}

void LoginLayer::setServer(const std::string& ip, const std::string& name) {
    // The account's characters on other servers have its id, too, and their own way through the story.
    if (ip != baseInfo.gameServerHost) StoryBase().deleteStorys();
    // Comes after the comparison above, which needs the former host. `serverId` receives the
    // server's name; the list's own "server_id" goes into `selectedServerId`, looked up by
    // address. An address that is not in the list leaves the former id there.
    baseInfo.gameServerHost = ip;
    baseInfo.serverId = name;
    for (const FieldMap& server : baseInfo.serverList)
        if (server.text("ip") == ip) {
            selectedServerId = server.text("server_id");
            break;
        }
    if (serverNameLabel)
        resetStrokeLabelText(serverNameLabel, name);
    else
        serverNameLabel = addCenteredStrokeLabel(serverPanel, name, Color::White, 24, ServerPlace, 30);
    shrinkToWidth(serverNameLabel, SelectService::NameRoom);
}

void LoginLayer::chooseServer() {
    if (loading || outdated) return;
    if (baseInfo.serverList.empty()) return askAgainForServices();
    auto* list = new SelectService;
    list->m_target = this;
    // That is (285, -86), just above the button that shows the chosen server.
    list->setPosition(ServerPlace + Point(0, 54));
    addChild(list, 100);
    // `loginOk` looks at it to see whether the player is still choosing.
    openList = list;
}

void LoginLayer::callMeBack(std::string ip, const char* name) {
    setServer(ip, name);
}

// The flag is cleared and the poll set up before the channel is called. An answer that came at
// once would otherwise be wiped out by the clearing, and the title would wait for good.
void LoginLayer::openSignIn() {
    sdkLoginEnded = false;
    schedule(&LoginLayer::waitSdkOk, SdkPollInterval);
    BaseSdk::loginSDK();
}

void LoginLayer::waitSdkOk() {
    if (!sdkLoginEnded) return;
    if (isPolling() || LoginService::bRun) return showLoad();  // the server list is still on its way
    // The poll ends here for a failed sign-in, too: the flag says that it is over, not how it
    // went. `serviceLogin` checks the login state and the token and does nothing without them.
    unschedule(&LoginLayer::waitSdkOk);
    sdkLoginEnded = false;
    hideLoad();
    serviceLogin();
}

void LoginLayer::serviceLogin() {
    const TovinUser& user = BaseSdk::tovinUser;
    if (outdated || !user.getLoginState() || user.getToken().empty()) return;
    closeMessages();
    if (LoginService::getInstance()->channelLogin())
        startCheckState(&LoginLayer::loginOk, nullptr, LoginService::getInstance(), true);
}

void LoginLayer::loginOk() {
    if (LoginService::errorCode > 0) {
        // Makes the next press of Start open the channel's sign-in again instead of repeating the
        // refused one.
        BaseSdk::tovinUser.setLoginState(false);
        return showFailure(LoginService::errorCode);
    }
    showPanel(serverPanel);
    nameBox->setText(utf8::cut(BaseSdk::tovinUser.getUserName(), LongestName));
    // Who is choosing another server presses Start afterwards.
    const bool choosing = openList && !openList->closed;
    // `exchange` stands first, so the flag is used up even when an open server list keeps the game
    // from going on by itself.
    if (std::exchange(baseInfo.firstLogin, false) && !choosing) start();
}

void LoginLayer::gameLogin() {
    if (isPolling()) return;
    if (baseInfo.gameServerHost.empty()) return showFailure(NoServer);
    // Has to come before `loginService`: it gives up whatever `LoginService` has under way and
    // empties its results. The login token is left alone, so the request can follow directly.
    forgetPlayer();
    reportDeviceInfo();
    if (LoginService::getInstance()->loginService())
        startCheckState(&LoginLayer::gameLoginOk, nullptr, LoginService::getInstance(), true);
}

void LoginLayer::reportDeviceInfo() {
    LoginService::loginParams.clientUuid = AndroidDeviceInfo::getDeviceName();
    LoginService::loginParams.channelCode = "velmora";
    LoginService::loginParams.clientVersion = "2.2.11";
    LoginService::loginParams.clientType = "android";
}

// `NoCharacter` is no failure here: the login goes on, and the empty name leads to the create
// panel. An expired sign-in or session also clears the login state, so that Start opens the
// channel again; after other errors Start can try the game login once more with the same sign-in.
void LoginLayer::gameLoginOk() {
    const int code = LoginService::errorCode;
    if (code > 0 && code != errors::NoCharacter) {
        if (code == LoginService::SignInExpired || code == errors::SessionOver) BaseSdk::tovinUser.setLoginState(false);
        return showFailure(code);
    }
    // `forgetPlayer` has emptied the record before the request, so the player's data is filled in
    // from the results here.
    baseInfo.accountInfo = LoginService::m_user;
    baseInfo.gameUserInfo = LoginService::m_gameuser;
    baseInfo.consumeLimits = LoginService::m_consume;
    // Stored after the login has worked, so that `readSettings` finds this host next time and
    // `showServices` selects it.
    SetupBase().setSetup("service", baseInfo.gameServerHost);
    BaseSdk::setUmChannel();
    userLogin();
}

void LoginLayer::showFailure(int code) {
    ErrorManage::showErrorHere(code);
}

/// Without a character the player is asked to create one.
bool LoginLayer::UserNoName() {
    // An empty name is the sign of a missing character; `createOk` and `followCreation` test the
    // same field.
    if (!baseInfo.gameUserInfo.text("user_name").empty()) return false;
    showPanel(createPanel);
    return true;
}

/// Where the first answer was lost, the character may be there already.
void LoginLayer::createCharacter() {
    if (loading) return;
    // While anything is unknown, a login asks first whether the character exists, and
    // `findCharacter` decides from the answer. Creating blindly could ask for the same character
    // twice.
    if (!baseInfo.unknown.empty()) return ask(Asker::Player, &LoginLayer::findCharacter, &LoginService::loginService);
    ask(Asker::Player, &LoginLayer::createOk, &LoginService::gameUserCreate, nameBox->getText(), inviteBox->getText(),
        gender);
}

void LoginLayer::findCharacter() {
    const int code = LoginService::errorCode;
    // Success and other errors are handled as after any game login. Just the clear answer that
    // there is no character leads back to creating one.
    if (code != errors::NoCharacter) return gameLoginOk();
    // Must be cleared before the call below, or `createCharacter` would ask for the login again
    // and never get to create.
    baseInfo.unknown.clear();
    createCharacter();
}

void LoginLayer::createOk() {
    baseInfo.currentStoryId.clear();
    const int code = LoginService::errorCode;
    // The name in the record decides, not the error code: with a name the login goes on. Without
    // one the error is shown, and a code of 0 becomes `NoReply`, so that the player is told
    // something in any case.
    if (baseInfo.gameUserInfo.text("user_name").empty()) return showFailure(code > 0 ? code : errors::NoReply);
    userLogin();
}

/// The server has created the character, but said so too late for `createOk`.
void LoginLayer::followCreation() {
    const bool created = !baseInfo.gameUserInfo.text("user_name").empty();
    // The panel does not exist before the first touch. While a request is under way its own
    // handler goes on, and acting here as well would log in twice.
    if (created && createPanel && createPanel->isVisible() && !loading && !isPolling()) userLogin();
}

void LoginLayer::cancelCreation() {
    if (loading) return;
    showPanel(serverPanel);
    // Without a sign-in there is nothing to take back, and the server panel is all he needs.
    if (!BaseSdk::tovinUser.getLoginState()) return;
    BaseSdk::logoutSDK();
    // `start` also tests for an empty token, so the next press opens the channel's sign-in, where
    // another account can be chosen.
    BaseSdk::tovinUser.setToken("");
}
