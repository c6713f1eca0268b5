/*
 * Shows up to three rankings in one scroll view, each with a container of its own that is swapped
 * in when its tab is chosen. A press ends the work for the tab before, then shows the finished
 * container or asks the server. The reply fills buildRows, from which a scheduled step builds one
 * row at a time until the ranking counts as loaded. currentTab decides which Kind the rows and the
 * player's panel are drawn by, so it has to change before either is built.
 */
#include "home/TotalRank.h"

#include <algorithm>

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RowParts.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/RankService.h"

/// What makes a ranking: its tab, how the server calls it, and what it tells of each player.
struct TotalRank::Kind {
    ENUM_TOTARANK_ tab;
    const char* picture;
    float y;
    // What the request sends, which is not the tab's tag: the arena has tag 2 but type 3, power
    // has tag 4 but type 2.
    int type;
    const char* icon;
    // The key of the ranked figure in a player's record.
    const char* value;
    // The caption's key in the text list; text below is the key in the player's record for what
    // stands beside it.
    const char* caption;
    const char* text;
};

namespace {

constexpr const char* Texts = "plist/totalrank.plist";
constexpr float RowGap = 4.5f;
constexpr float PlaceX = 76;
/// A long name pushes the value to the right, as far as the row allows.
constexpr float NameRoom = 290;
constexpr float OwnNameRoom = 251;

}  // namespace

const TotalRank::Kind& TotalRank::getKind(int tab) {
    static constexpr Kind kinds[] = {
        {TOTARANK_EXPLOIT, "rank/exploit", 45, 1, "common/005.png", "exploitPoint", "Title", "exploitTitle"},
        {TOTARANK_ARENA, "rank/arena", -42, 3, "common/007.png", "arenaPoint", "Title", "arenaTitle"},
        {TOTARANK_POWER, "rank/power", -129, 2, "common/009.png", "power", "Guild", "guild"},
    };
    // Any tag other than exploit and arena gets the power ranking.
    return tab == TOTARANK_EXPLOIT ? kinds[0] : tab == TOTARANK_ARENA ? kinds[1] : kinds[2];
}

TotalRank::TotalRank(int touchPriority, bool fromHome) : fromHome(fromHome) {
    this->touchPriority = touchPriority;
}

void TotalRank::onEnter() {
    enterPopup();
    addFrame();
    initialize();
    createScrollView();
    enterAction(this);
    // Opens the first ranking as if its tab had been pressed. The tabs, their containers and the
    // scroll view must exist by now, as the callback uses all three.
    menuCallback(tabMenu->getChildByTag(fromHome ? TOTARANK_EXPLOIT : TOTARANK_ARENA));
}

void TotalRank::addFrame() {
    addRankSheet(this);
    rowSize = textures::getSize("worldrank/row.png");
    addPopupMenu(20)->addChild(createPngPressItem(this, "common/close", &TotalRank::close, {370, 218}));
}

void TotalRank::initialize() {
    tabMenu = addPopupMenu(60);
    for (int tab : {TOTARANK_EXPLOIT, TOTARANK_ARENA, TOTARANK_POWER}) {
        const Kind& kind = getKind(tab);
        CustomMenuItem* button = createPngMenuItem(this, kind.picture, &TotalRank::menuCallback, {-439, kind.y});
        // Without the town the tabs are hidden but still made, because menuCallback reads the
        // ranking from a button's tag.
        button->setVisible(fromHome);
        tabMenu->addChild(button, 0, tab);
        // The Ref keeps a container and its rows alive while another one is in the scroll view.
        rankings[tab].container = Layer::create();
    }
}

void TotalRank::createScrollView() {
    scrollView = BarScrollView::create({RankWindow.width, RankWindow.height});
    scrollView->setDelegate(this);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setTouchPriority(touchPriority - 1);
    scrollView->setPosition(RankWindow.x, RankWindow.y);
    addChild(scrollView, 10);
}

void TotalRank::menuCallback(Node* item) {
    getDataOk(ENUM_TOTARANK_(item->getTag()));
    auto* button = static_cast<MenuItem*>(item);
    tabMenu->setSelectedItem(button);
    button->select();
    // A ranking left half built is not loaded, so it is asked for anew when the player returns to
    // it.
    if (rankings[currentTab].loaded)
        setScrollContainerAndOffset(currentTab);
    else
        ask(Asker::Screen, &TotalRank::getTotalRankByTypeCallback, &RankService::getTotalRankByType,
            getKind(currentTab).type);
}

/// For a tab that the player leaves nothing is asked or built any more.
void TotalRank::getDataOk(ENUM_TOTARANK_ tab) {
    // Pressing the open tab again does not stop its request or its building.
    if (tab == currentTab) return;
    stopAsking();
    unschedule(&TotalRank::createSpriteRow);
    currentTab = tab;
}

void TotalRank::getTotalRankByTypeCallback() {
    // The list of the tab before would pass for this one's.
    if (ErrorManage::reportError(RankService::errorCode)) return setScrollContainerAndOffset(currentTab);
    // A copy, since the rows are built over many ticks and the service's result may change with
    // the next request.
    buildRows = RankService::vresult;
    nextRow = 0;
    Ranking& ranking = rankings[currentTab];
    ranking.player = RankService::playerInfo;
    ranking.loaded = false;
    // Removes rows that an earlier, unfinished build left behind, which would otherwise lie under
    // the new ones.
    ranking.container->removeAllChildren();
    // The full height is set before any row stands, so the scroll range is right from the start.
    // Ten rows of height 60 need (60 + 4.5) * 10 = 645.
    ranking.container->setSize({rowSize.width, (rowSize.height + RowGap) * float(buildRows.size())});
    setScrollContainerAndOffset(currentTab);
    schedule(&TotalRank::createSpriteRow, 0.002f);
}

void TotalRank::setScrollContainerAndOffset(ENUM_TOTARANK_ tab) {
    const Ranking& ranking = rankings[tab];
    showPlayerInfo(ranking.player);
    scrollView->setContainer(ranking.container);
    // The first row stands at the upper end of the container, so the lowest offset shows the
    // beginning of the list.
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y}, false);
}

void TotalRank::createSpriteRow() {
    Ranking& ranking = rankings[currentTab];
    // The end is noticed one tick after the last row. An empty list thus becomes loaded at the
    // first tick.
    if (nextRow == buildRows.size()) {
        ranking.loaded = true;
        unschedule(&TotalRank::createSpriteRow);
        return;
    }
    const FieldMap& player = buildRows[nextRow];
    const float height = rowSize.height + RowGap;
    Sprite* row = Sprite::create("worldrank/row.png");
    row->setAnchor({0, 0.5f});
    // Rows are placed from the top down, while y grows upwards. With three rows and a height of
    // 60, the first has its middle at 3 * 60 - 30 = 150 and the last at 30.
    row->setPosition(0, float(buildRows.size() - nextRow) * height - height / 2);
    ranking.container->addChild(row);

    const Kind& kind = getKind(currentTab);
    const float upper = rowSize.height / 2 + 22;
    const float lower = rowSize.height / 2 - 23;
    addRankBadge(row, player.number("rank"), {PlaceX, rowSize.height / 2}, {54, rowSize.height / 2 + 4});
    rowParts::addPlainHead(row, player.text("cardID"), {174, rowSize.height / 2});
    StrokeLabel* name = addStrokeLabelAt(row, player.text("userName"), Color::White, 24, {242, upper}, 0);
    shrinkToWidth(name, NameRoom);
    // Values line up at 405 unless the name reaches too far: one that ends at 380 leaves the value
    // at 405, one that ends at 450 moves it to 458.
    addValue(row, player, {std::max(405.f, name->getBoundingBox().right() + 8), upper});
    addPlistCaptionRow(row, Texts, kind.caption, player.text(kind.text), {241, lower}, Color::White,
                       baseInfo.colorYellow);
    ++nextRow;
}

void TotalRank::showPlayerInfo(const FieldMap& player) {
    // The panel is built anew at each change of tab or data, so the old one must go first. The
    // name comes from the session, the other values from the ranking's record of the player.
    if (playerLayer) playerLayer->removeFromParent();
    playerLayer = addOwnRankPanel(this);

    const Kind& kind = getKind(currentTab);
    // With an exploit or arena figure of "0" the title stays blank. The power ranking shows the
    // guild, which does not hang on the figure.
    const bool untitled = currentTab != TOTARANK_POWER && player.text(kind.value) == "0";
    rowParts::addValue(playerLayer, getPlistText(Texts, "NickName"), baseInfo.gameUserInfo.text("user_name"),
                       {213, 481}, Color::White, baseInfo.colorYellow, OwnNameRoom);
    addPlistCaptionRow(playerLayer, Texts, "Rank", player.text("rank"), {472, 481}, Color::White, rowParts::Lime);
    addValue(playerLayer, player, {210, 442});
    addPlistCaptionRow(playerLayer, Texts, kind.caption, untitled ? "" : player.text(kind.text), {472, 442},
                       Color::White, baseInfo.colorYellow);
}

/// What the ranking goes by, behind its icon.
void TotalRank::addValue(Node* parent, const FieldMap& player, Point point) {
    const Kind& kind = getKind(currentTab);
    if (Sprite* icon = addImageSprite(parent, kind.icon, point, 0, false)) {
        icon->setAnchor({0, 0.5f});
        icon->setScale(0.8f);
        // Only an icon that was found pushes the figure to the right; otherwise the figure starts
        // at the point itself.
        point.x += icon->getSize().width + 6;
    }
    addStrokeLabelAt(parent, player.text(kind.value), rowParts::ValueGreen, 24, point, 0);
}
