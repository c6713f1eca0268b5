/*
 * Keeps the choices behind a ranking (zone, kind, period, and first page or the player's own) and
 * asks for the list that fits them. A new choice of any of them ends in `getData`, which empties
 * the sheet and sends the request; `getCurrentZoneInfoCallback` takes the reply. `onEnter` must
 * build the list, the layers and the menus before `setZoneNum`, because that already holds a tab
 * and starts the first request.
 */
#include "world/Situsation.h"

#include "battle/FightService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "world/ZoneRewardInfo.h"

namespace {

/// The newcomers' zone, number 0, is not among those that the arrows go through.
constexpr int LastZone = 3;
constexpr int SheetZ = 30;
constexpr int ContentZ = 40;

}  // namespace

Situsation::Situsation() : WorldPopLayer(-140, Over::Map) {}

void Situsation::onEnter() {
    WorldPopLayer::onEnter();
    if (Sprite* background = addImageSprite(this, "rank/spbg.png", {0, 0}, SheetZ, false))
        background->setScale(0.9f, 1);
    infoLayer = Layer::create();
    addChild(infoLayer, ContentZ);
    list = RowList::create(RankWindow, touchPriority);
    addChild(list, ContentZ);

    addSideButtons();
    addButtons();
    rewardMenu = addStageMenu(ContentZ);
    rewardLayer = Layer::create();
    // Shares the menu's place, so that a reward's button and its amount can use the same
    // coordinates.
    rewardLayer->setPosition(rewardMenu->getPosition());
    addChild(rewardLayer, ContentZ);
    addMenuItem();

    zoneNum = baseInfo.currentZoneId;
    setZoneNum();
}

void Situsation::onEntered() {
    WorldPopLayer::onEntered();
    enterAction(this);
}

/// They stick out from behind the sheet.
void Situsation::addSideButtons() {
    CustomMenu* sideMenu = addStageMenu(SheetZ - 10);
    auto add = [&](BTNSELECT tag, const std::string& picture, const std::string& caption, Point point) {
        MenuItem* item = createPngIconCaptionItem(this, picture, &Situsation::rankCallback, caption, point, 24);
        sideMenu->addChild(item, 0, tag);
        return item;
    };
    Node* pressed = add(Rule, "worldrank/rule", "", {1018, 378})->getSelectedPicture();
    pressed->setRotation(10);
    pressed->setPosition(pressed->getPosition() - Point(10, 0));
    add(Top, "worldrank/myrank", getText("Top"), {1028, 200});
    add(MyRank, "worldrank/myrank", getText("MyRank"), {1028, 100});
}

void Situsation::addButtons() {
    const Method<Node*> tapped = &Situsation::cancelCallback;
    buttonMenu = addStageMenu(ContentZ);
    buttonMenu->addChild(createPngPressItem(this, "common/close", tapped, {938, 538}), 0, Close);
    buttonMenu->addChild(createDarkeningItem("worldrank/leftarrow", tapped, {280, 571}), 0, LeftArrow);
    buttonMenu->addChild(createDarkeningItem("worldrank/rightarrow", tapped, {534, 569}), 0, RightArrow);
    auto addPeriod = [&](BTNSELECT tag, const std::string& key) {
        buttonMenu->addChild(createPngIconCaptionItem(this, "worldrank/time", tapped, getText(key), {118, 485}, 28), 0,
                             tag);
    };
    addPeriod(PreviousPeriod, "PostZone");
    addPeriod(CurrentPeriod, "CurZone");
    // Both period buttons share one spot, so one has to be hidden from the start. This sends no
    // request; the first comes from `setZoneNum`.
    setPeriod(Current);
}

void Situsation::addMenuItem() {
    kindMenu = addStageMenu(60);
    addRankTabs(kindMenu, 130, this, &Situsation::menuCallback);
}

// Choices

void Situsation::menuCallback(Node* tab) {
    holdItem(kindMenu, tab);
    const auto kind = RankKind(tab->getTag());
    // A tap on the tab already chosen asks again only while its list has not come, so a failed
    // request can be repeated.
    if (kind != rankKind || !loaded) selectKind(kind);
}

void Situsation::rankCallback(Node* button) {
    // The side button opens the rules with rank 0, the value of a player who is not ranked.
    if (button->getTag() == Rule) return openRules(0, 320);
    topMode = button->getTag() == Top;
    getData();
}

void Situsation::cancelCallback(Node* button) {
    switch (const int tag = button->getTag()) {
        case LeftArrow:
        case RightArrow:
            getZoneNum(BTNSELECT(tag));
            return setZoneNum();
        case CurrentPeriod:
        case PreviousPeriod:
            setPeriod(tag == CurrentPeriod ? Current : Previous);
            return getData();
        // Comes from the reward icons and cards, which carry this tag; they open the rules at the
        // player's own rank.
        case Rule:
            openRules(myRank, 400);
            return logEvent("zone", "zonerewardlook");
        case Close:
            return exitAction(this);
    }
}

void Situsation::getZoneNum(BTNSELECT arrow) {
    // Goes round: 3 and one more gives 1, 1 and one less gives 3. From zone 0 the right arrow
    // leads to 1 and the left one to 3.
    zoneNum += arrow == LeftArrow ? -1 : 1;
    if (zoneNum < 1) zoneNum = LastZone;
    if (zoneNum > LastZone) zoneNum = 1;
}

/// The same ranking, for the zone that is chosen now.
void Situsation::setZoneNum() {
    holdItem(kindMenu, kindMenu->getChildByTag(int(rankKind)));
    selectKind(rankKind);
}

/// Another ranking begins at the player's own page.
void Situsation::selectKind(RankKind kind) {
    rankKind = kind;
    topMode = false;
    logEvent("zone", "changesitusation_" + intToString(int(kind)));
    getData();
}

/// The button on show leads to the other one.
void Situsation::setPeriod(Period to) {
    period = to;
    buttonMenu->getChildByTag(CurrentPeriod)->setVisible(period != Current);
    buttonMenu->getChildByTag(PreviousPeriod)->setVisible(period == Current);
}

void Situsation::openRules(int rank, int z) {
    getParent()->addChild(new ZoneRewardInfo(zoneNum, rankKind, rank), z);
}

void Situsation::getData() {
    loaded = false;
    // Has to be empty before the reply comes: rows still to be made would be filled from `items`,
    // which the reply replaces.
    list->clear();
    for (Node* part : std::initializer_list<Node*>{infoLayer, rewardLayer, rewardMenu}) part->removeAllChildren();
    // After the clearing, because the zone's name stands on `infoLayer`.
    setZoneLabelName(zoneNum);
    // The period goes out as -1 or 0, and the page as 0 for the first or -1 for the one that holds
    // the player.
    ask(Asker::Screen, &Situsation::getCurrentZoneInfoCallback, &FightService::getCurrentZoneInfo, zoneNum, period,
        baseInfo.gameUserInfo.text("user_id"), topMode ? 0 : -1, int(rankKind));
}
