/*
 * Builds the guild hall, decides which of its three tabs is visible and turns button tags into
 * actions. onEnter creates the tabs and buttons, and onEntered then calls getData, which needs
 * them. The guild_id in baseInfo steers the way: if it is set, the own guild opens; if not, the
 * server is asked first and its answer is stored there. Taps arrive in menuCallBack, which either
 * switches tabs or passes the command on. A late notice runs reload, which refreshes the tab in
 * use and starts again from getData only if that tab no longer fits the player's state.
 */
#include "guild/GuildLayer.h"

#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/draw/Texture.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "guild/CreateGuildLayer.h"
#include "guild/GuildService.h"
#include "home/Mail.h"

namespace {

constexpr int MenuPriority = -130;
constexpr float ButtonX = 452;
constexpr float ButtonY = 165;

CustomMenu* addMenu(Node* parent, int z) {
    CustomMenu* menu = CustomMenu::create(MenuPriority);
    menu->setPosition(0, 0);
    parent->addChild(menu, z);
    return menu;
}

}  // namespace

void GuildLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    logLine("1: nPageCount: %d", nPageCount);
    rowSize = Sprite::create("guild/row.png")->getSize();
    // A row's height and a gap of 6. The scroll view is four of these high and rows place their
    // contents by it, so it must be known before any list is built.
    rowPitch = rowSize.height + 6;
    scrollView = BarScrollView::create({rowSize.width, rowPitch * 4});
    scrollView->setTouchPriority(touchPriority - 2);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setDelegate(this);
    guildDict = Dictionary::fromFile("plist/guild.plist");

    addImageSprite(this, "guild/bg.jpg", {0, 0}, 0, false);
    CustomMenuItem* back = createPngPressItem(this, "common/return", &GuildLayer::menuCallBack, {520, 272});
    // This menu hangs on the screen and not on a tab, so the way back stays whichever tab is
    // shown.
    addMenu(this, 20)->addChild(back, -1, Return);
    addTabs();
    // Comes last, since reload uses the tabs and buttons that addTabs makes.
    notices::observe(this, &GuildLayer::reload, ServiceBase::LateNotice);
}

void GuildLayer::addTabs() {
    allLayer = addTab("All", baseInfo.colorYellow);
    myLayer = addTab("My", baseInfo.colorYellow);
    applyLayer = addTab("Apply", Color::White);
    // The title is the tab's only child at this point. Anything added to myLayer earlier would
    // make this cast pick the wrong node.
    myTitleLabel = static_cast<StrokeLabel*>(myLayer->getChildren().front().get());
    memberCountLabel = addCenteredStrokeLabel(myLayer, "", Color::White, 24, {270, 218}, 1);

    Node* menu = addMenu(allLayer, 0);
    myGuildButton = addTabButton(menu, "myguild", ButtonY, MyGuild);
    const float step = myGuildButton->getSize().height + 10;
    addTabButton(menu, "guildseek", ButtonY - step, Search);
    createButton = addTabButton(menu, "createguild", ButtonY + 5, Create);
    // Both stay hidden until it is known whether the player has a guild. They lie only 5 apart,
    // and openAllGuilds shows the one that fits.
    myGuildButton->setVisible(false);
    createButton->setVisible(false);

    menu = addMenu(myLayer, 0);
    addTabButton(menu, "allguild", ButtonY, AllGuilds);
    addTabButton(menu, "notice", ButtonY - step, Notice);
    managerModeButton = addTabButton(menu, "managermode", ButtonY - 2 * step, ManagerMode);
    // Lies exactly on managerModeButton, so showing both would stack them.
    normalModeButton = addTabButton(menu, "normalmode", ButtonY - 2 * step, NormalMode);
    applyButton = addTabButton(menu, "apply", ButtonY - 3 * step, Applications);
    applyButton->setVisible(false);
    exitButton = addTabButton(menu, "exitguild", 100 - 4 * step, Quit);
    markApplications(baseInfo.tipCounts["guildapply_count"]);

    addTabButton(addMenu(applyLayer, 0), "myguild", ButtonY, MyGuild);
    showTab(allLayer);
}

Layer* GuildLayer::addTab(const char* title, Color titleColor) {
    Layer* tab = Layer::create();
    addChild(tab, 0);
    addCenteredStrokeLabel(tab, text(title), titleColor, 40, {0, 280}, 1);
    return tab;
}

CustomMenuItem* GuildLayer::addTabButton(Node* menu, const char* picture, float y, Button tag) {
    CustomMenuItem* button =
        createPngPressItem(this, std::string("guild/") + picture, &GuildLayer::menuCallBack, {ButtonX, y});
    menu->addChild(button, 0, tag);
    return button;
}

void GuildLayer::onEntered() {
    BasicPopLayer::onEntered();
    getData();
}

void GuildLayer::onExit() {
    BasicPopLayer::onExit();
    for (const char* picture : {"noticec", "messagebox", "bg", "createbg"})
        textures::remove(std::string("cardgroup/") + picture + ".jpg");
    releaseRememberedTextures();
}

void GuildLayer::getData() {
    const FieldMap& player = baseInfo.gameUserInfo;
    if (!player.text("guild_id").empty()) return openMyGuild();
    ask(Asker::Screen, &GuildLayer::getMyGuildCallback, &GuildService::getMyGuild, player.text("user_id"));
}

/// What he is using stays, unless he has come to a guild or left it.
void GuildLayer::reload() {
    // The guild may have come or gone since the tabs were filled, so the state is read anew.
    const bool hasGuild = !baseInfo.gameUserInfo.text("guild_id").empty();
    if (hasGuild && myLayer->isVisible()) return getMembers();
    if (hasGuild && applyLayer->isVisible()) return reviewAnswers();
    // The button that fits the present state tells whether the list was opened in that state. If
    // he was taken into a guild meanwhile, createButton is still the visible one, so the check
    // fails and getData leads him to his guild.
    const Node* ownButton = hasGuild ? myGuildButton : createButton;
    if (allLayer->isVisible() && ownButton->isVisible()) return reviewJoins(1);
    // Must come before getData, because openAllGuilds sets the buttons and loads the list only
    // while vGuilds is empty.
    dropGuilds();
    getData();
}

// NoGuild counts as an answer and not as a failure: the condition then skips wasRefused, so no
// error is reported and the code below goes on.
void GuildLayer::getMyGuildCallback() {
    // As far as the game knows he has none, so he may found one.
    if (GuildService::errorCode != GuildService::NoGuild && wasRefused()) return createButton->setVisible(true);
    // Stored before a tab opens, as openMyGuild takes the title from baseInfo and openAllGuilds
    // the id.
    baseInfo.gameUserInfo["guild_id"] = GuildService::result.text("guild_id");
    baseInfo.gameUserInfo["guild_name"] = GuildService::result.text("name");
    if (baseInfo.gameUserInfo["guild_id"].empty())
        openAllGuilds();
    else
        openMyGuild();
}

bool GuildLayer::wasRefused() {
    return ErrorManage::reportError(GuildService::errorCode);
}

void GuildLayer::menuCallBack(CustomMenuItem* item) {
    // Outlives this call: changeAnswerCallback turns it back into Accept or Refuse to find the
    // button that was tapped.
    nLastTag = item->getTag();
    switch (nLastTag) {
        case Return:
            return FactorManage::switchScene(NextScene::Main);
        case MyGuild:
            return openMyGuild();
        case AllGuilds:
            return openAllGuilds();
        case Applications:
            return openApplications();

        case Search:
            return seekGuild();
        case Join:
            return joinGuild(item);
        case Create:
            // The screen passes itself as the listener, so the name comes back through the
            // callMeBack that takes a text.
            return addChild(new CreateGuildLayer(text("CreateMsg"), text("CreateRemind"), this), 100);

        case ManagerMode:
            return switchMode(1);
        case NormalMode:
            return switchMode(0);
        case HandOver:
            return memberCommond(item, "TransferMsg");
        case Demote:
            return memberCommond(item, "DownMsg");
        case Promote:
            return memberCommond(item, "UpMsg");
        case Expel:
            return memberCommond(item, "KickMsg");
        case Quit:
            return askPlayer(text("QuitMsg"));
        case WriteMail:
            return addChild(new Mail(true, item->itemText), 1000);
        case Notice:
            return showNotice();

        // Both go the same way, since an earlier answer without a reply has to be settled before
        // either is sent; answerApplicant tells them apart by the tag.
        case Accept:
        case Refuse:
            return answerApplicant(item);
    }
}

void GuildLayer::showTab(Layer* tab) {
    Director::get().getTouches().changeMeaning();
    // Sets all three, so that exactly one is visible. reload relies on this to see what the player
    // is using.
    for (Layer* each : {allLayer, myLayer, applyLayer}) each->setVisible(each == tab);
}

void GuildLayer::openMyGuild() {
    showTab(myLayer);
    resetStrokeLabelText(myTitleLabel, baseInfo.gameUserInfo.text("guild_name"));
    // Each opening starts in mode 0, the one that the NormalMode button chooses.
    switchMode(0);
}

void GuildLayer::openAllGuilds() {
    const bool hasGuild = !baseInfo.gameUserInfo.text("guild_id").empty();
    // Until a list of members has been completed once, a member's tap is ignored while the rows
    // are being built. Later the building may be broken off, as the next line does.
    if (hasGuild && isScheduled(&GuildLayer::createMRow) && !bMembersReady) return;
    unschedule(&GuildLayer::createMRow);
    // A list that is already loaded is kept with its buttons, so switching between the tabs asks
    // the server nothing.
    if (vGuilds.empty()) {
        myGuildButton->setVisible(hasGuild);
        createButton->setVisible(!hasGuild);
        setGuildsView("");
    }
    // The pages that follow are those of the full list.
    bPagingOn = strSearchName.empty();
    // Has to follow the block above, which shows the button as long as guild_id is empty.
    if (bGuildCreated) createButton->setVisible(false);
    showTab(allLayer);
}

void GuildLayer::openApplications() {
    // Asks for the applications at each opening, unlike the list of guilds, which is kept.
    setApplysView();
    showTab(applyLayer);
}
