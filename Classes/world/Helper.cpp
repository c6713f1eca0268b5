/*
 * Shows calls for help on two tabs that share one row list. Choosing a tab either shows the stored
 * calls or, if there are none at all, asks the server; the reply is sorted into both stored lists,
 * decides which tabs get sparks, and then fills the rows. The type of the tab on show is kept in a
 * field that the request and the display both read. Buttons in the rows carry the ids that their
 * callbacks need.
 */
#include "world/Helper.h"

#include <algorithm>

#include "battle/FightService.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "events/RewardShow.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/FireParticle.h"
#include "frame/widgets/RowList.h"
#include "home/MainService.h"
#include "world/Team.h"

namespace {

constexpr int HelpReward = 1;
constexpr float RightButtonX = 782;

}  // namespace

Helper::Helper()
    : DemonList(BeforePanel, "helpbattle_",
                {.head = 170,
                 .zone = 283,
                 .count = 400,
                 .hp = 283,
                 .fate = 510,
                 .cost = 585,
                 .countdown = 560,
                 .attack = RightButtonX,
                 .closeInset = 90}) {}

void Helper::onEnter() {
    DemonList::onEnter();
    Sprite* captions = addFrame({50, 0}, "world/helptitle.png");
    addCaption(captions, "discover", 84);
    addCaption(captions, "demoInfo", 405.5f);
    addCaption(captions, "operation", 768);
    emptyLabel = addEmptyLabel("NoHelpMsg", {-5, -100});
    emptyLabel->setVisible(false);

    tabMenu = addMenu();
    addTab("world/worldhelp", {6, 348}, WorldTab);
    // Without a guild this tab does not exist, so a lookup by GuildTab may give null, and the code
    // that looks for it has to check.
    if (!baseInfo.gameUserInfo.text("guild_id").empty()) addTab("world/guildhelp", {6, 261}, GuildTab);
    // Goes straight to the request, past getData, which would be content with the calls already
    // stored.
    notices::observe(this, &Helper::getHelpers, ServiceBase::LateNotice);
}

void Helper::onEntered() {
    DemonList::onEntered();
    enterAction(this);
    Node* guildTab = tabMenu->getChildByTag(GuildTab);
    Node* initialTab = guildTab ? guildTab : tabMenu->getChildByTag(WorldTab);
    // This starts the first request too, by way of getData, since both lists are still empty.
    menuCallback(initialTab);
}

// Tabs

void Helper::addTab(const std::string& picture, Point point, BTNSELECT tag) {
    tabMenu->addChild(createPngMenuItem(this, picture, &Helper::menuCallback, point), 0, tag);
}

void Helper::menuCallback(Node* tab) {
    holdItem(tabMenu, tab);
    // Has to be set before getData, as the request and showHelp go by it.
    helpType = tab->getTag() == WorldTab ? WorldHelp : GuildHelp;
    getData();
}

/// Sparks that run round a tab behind which a demon lives, while the other tab is on show.
void Helper::createPatricle(BTNSELECT tag) {
    Node* tab = tabMenu->getChildByTag(tag);
    Node* fire = tab ? FireParticle::create("particleplist/fireflow.plist") : nullptr;
    if (!fire) return;
    const auto [width, height] = tab->getSize();
    fire->setPosition(0, 0);
    // The last move ends at (15, 10), where the first of the next round sets out, so only the very
    // first leg starts from (0, 0). One round takes 1.5 seconds.
    fire->runAction(Action::forever(Action::sequence({
        Action::moveTo(0.25f, {15, height - 20}),
        Action::moveTo(0.5f, {width - 25, height - 20}),
        Action::moveTo(0.25f, {width - 25, 10}),
        Action::moveTo(0.5f, {15, 10}),
    })));
    // The sparks get the same tag as their tab, which is how findPatricle reaches them: first the
    // tab in the menu, then the sparks in the tab.
    tab->addChild(fire, 1, tag);
}

Node* Helper::findPatricle(BTNSELECT tag) const {
    Node* tab = tabMenu->getChildByTag(tag);
    return tab ? tab->getChildByTag(tag) : nullptr;
}

void Helper::showPatricle(BTNSELECT tag) {
    if (Node* fire = findPatricle(tag)) fire->setVisible(true);
}

void Helper::hildPatricle(BTNSELECT tag) {
    if (Node* fire = findPatricle(tag)) fire->setVisible(false);
}

// The lists

void Helper::getData() {
    list->clear();
    // As one reply fills both lists, a single call in either shows that the reply has come. An
    // empty tab next to a filled one is therefore shown as empty without asking again.
    if (guildList.empty() && worldList.empty()) return getHelpers();
    showHelp();
}

void Helper::getHelpers() {
    ask(Asker::Screen, &Helper::getAllMyAidInfoCallback, &FightService::getAllMyAidInfo,
        baseInfo.gameUserInfo.text("user_id"), helpType);
}

/// One reply fills both tabs.
void Helper::getAllMyAidInfoCallback() {
    if (!hasAnswer()) return;
    // Comes before the rows are built, because the seconds in this reply start to run now.
    startCountdowns();
    worldList.clear();
    guildList.clear();
    // Old sparks go first. Otherwise a second reply would put another set with the same tag on the
    // tab, and a tab whose demons have died meanwhile would keep its own.
    for (BTNSELECT tag : {WorldTab, GuildTab})
        if (Node* fire = findPatricle(tag)) fire->removeFromParent();
    // Whatever is not marked as WorldHelp lands in the guild's list.
    for (const FieldMap& call : FightService::vresult)
        (call.number("help_type") == WorldHelp ? worldList : guildList).push_back(call);
    // Both tabs may get sparks here; showHelp then hides those of the tab on show.
    if (std::ranges::any_of(guildList, isAlive)) createPatricle(GuildTab);
    if (std::ranges::any_of(worldList, isAlive)) createPatricle(WorldTab);
    showHelp();
}

void Helper::showHelp() {
    const FieldMapList& items = helpType == WorldHelp ? worldList : guildList;
    hildPatricle(helpType == WorldHelp ? WorldTab : GuildTab);
    showPatricle(helpType == WorldHelp ? GuildTab : WorldTab);

    auto isOpen = [](const FieldMap& call) { return call.number("hp") > 0 && call.number("expire_time") > 0; };
    // On the first showing, a guild tab without an open call gives way to the world tab. The
    // switch runs through getData, so with both lists empty the server is asked once more; by then
    // helpType is WorldHelp, and this condition cannot hold again.
    if (firstShow && helpType == GuildHelp && std::ranges::none_of(items, isOpen))
        return menuCallback(tabMenu->getChildByTag(WorldTab));
    // Reached only when a list is really put on show, so isFilled stays false during the switch
    // above.
    firstShow = false;

    // The row builder refers to the stored list itself, a field that outlives this call. A local
    // copy would be gone if a row were built later.
    list->show("world/helprow.png", 3, int(items.size()),
               [this, &items](Sprite* row, int index) { createRow(row, items[index]); });
    emptyLabel->setVisible(items.empty());
}

void Helper::createRow(Sprite* row, const FieldMap& call) {
    row->setScale(0.95f, 1);
    rowParts::addHead(row, call.text("card_id"), {25, row->getSize().height / 2}, {0, 0.5f});
    rowParts::addName(row, call.text("use_name"), {77, 24}, 146);
    addDemon(row, call, call.text("demon_id"));
    addState(row, call, "HelpCount", call.number("join_times"));

    // The reward is offered for a dead demon with a count_id. That id travels in itemValue to the
    // request and later finds the call again in the stored lists.
    if (call.number("residue_hp") <= 0 && !call.text("count_id").empty())
        addButton(row, "world/reward", RightButtonX, &Helper::getCallback)->itemValue = call.text("count_id");
    addButton(row, "world/team", 682, &Helper::helpCallback)->itemId = call.text("help_id");
}

// Buttons of the rows

void Helper::helpCallback(CustomMenuItem* item) {
    auto* team = new Team(item->itemId);
    team->previousPopup = this;
    getParent()->addChild(team);
    logEvent("zone", "teamlook");
}

void Helper::getCallback(CustomMenuItem* item) {
    // The reply does not say which button it belongs to, so getCallbackOk takes the button and its
    // id from here.
    rewardButton = item;
    ask(Asker::Player, &Helper::getCallbackOk, &MainService::receiveReward, baseInfo.gameUserInfo.text("user_id"),
        item->itemValue, HelpReward);
}

void Helper::getCallbackOk() {
    // After an error the button stays visible and the stored calls keep their count_id, so the
    // player can try again.
    if (MainService::errorCode != 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    rewardButton->setVisible(false);
    // Or the button would be back after a look at the other tab.
    for (FieldMapList* calls : {&worldList, &guildList})
        for (FieldMap& call : *calls)
            if (call.text("count_id") == rewardButton->itemValue) call.erase("count_id");
    getParent()->addChild(new RewardShow(MainService::iresult), 400);
    logEvent("zone", "gethelp");
}
