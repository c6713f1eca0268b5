/*
 * Shows one of two lists that are filled from the same service. A tab goes through `showTab`,
 * which asks for a list's data the first time; the callback checks `hasFailed`, and `takeRows`
 * numbers the players and hands them to the list. Touch moves near the end of the top list fetch
 * its further pages through `addTopContainer`. `tabsReady` blocks the tabs while a first page is
 * under way, until 0.2 seconds after its rows have slid in.
 */
#include "arena/ArenaRank.h"

#include <algorithm>

#include "arena/ArenaRewardRuler.h"
#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

namespace {

constexpr const char* RowPicture = "arena/rankrow.png";
// Ranks are worked out from this, so it must match the number of players in one answer of the
// server.
constexpr int PageSize = 10;
constexpr int LastPage = 10;
constexpr int RowsInSight = 4;
/// The next page is asked for when less than this is left to scroll.
constexpr float PagingReach = 360;

constexpr Color PagedCaptionColor{255, 255, 0};
// The first two columns of a row.
constexpr float LeftX = 288;
constexpr float MiddleX = 520;

}  // namespace

void ArenaRank::onEnter() {
    enterPage("composite/bg.jpg", "arena/dayrank.png");
    addStrokeLabelAt(this, getArenaText("RankTime"), Color::White, 24, {-283, 248}, 0);
    const Method<Node*> tapped = &ArenaRank::menuCallBack;
    const auto addTab = [&](const char* key, float y, Button tag) {
        topMenu->addChild(createPngIconCaptionItem(this, "worldrank/myrank", tapped, getArenaText(key), {1068, y}, 24),
                          0, tag);
    };
    addTab("Top", 375, Top);
    addTab("MyRank", 265, MyRank);
    topMenu->addChild(createPngPressItem(this, "arena/reward", tapped, {1068, 100}), 0, Rewards);
    const Size pitch = getPitch(RowPicture);
    for (Ranking* ranking : {&topContainer, &myRankContainer})
        ranking->list = addList({0, 15, pitch.width, RowsInSight * pitch.height});
}

void ArenaRank::onEntered() {
    ArenaPage::onEntered();
    showTab(MyRank);
}

void ArenaRank::menuCallBack(Node* button) {
    if (button->getTag() == Rewards)
        addChild(new ArenaRewardRuler(touchPriority - 3), getZ() + 100);
    else if (tabsReady)
        showTab(Button(button->getTag()));
}

/// A player without a rank sees the top list on both tabs.
void ArenaRank::showTab(Button tab) {
    topShown = tab == Top;
    // Until the own rank has loaded, 0 only means unknown, so `loaded` is tested as well;
    // otherwise the first visit would never ask for it.
    const bool showsTop = topShown || (myRankContainer.loaded && ownRank == 0);
    topContainer.list->setVisible(showsTop);
    myRankContainer.list->setVisible(!showsTop);
    if (showsTop) {
        topContainer.list->scrollRowToTop(0);
        if (!topContainer.loaded) getTopData();
    } else if (myRankContainer.loaded) {
        scrollToOwnRank();
    } else {
        getRankData();
    }
}

void ArenaRank::getRankData() {
    tabsReady = false;
    ask(Asker::Screen, &ArenaRank::getCurrentZoneRankCallback, &ArenaService::getCurrentArenaRank,
        ArenaService::OwnPage);
}

void ArenaRank::getTopData() {
    tabsReady = false;
    ask(Asker::Screen, &ArenaRank::getCurrentZoneRankTopCallback, &ArenaService::getCurrentArenaRank, 1);
}

// The list leaves its touches to the pop-up, too.
void ArenaRank::onTouchMoved(Touch*) {
    if (topShown && topContainer.list->getOffset() > -PagingReach) addTopContainer();
}

void ArenaRank::addTopContainer() {
    // `page` moves on only when an answer is taken, so without the polling test the many touch
    // moves of one drag could ask for the same page again.
    if (topContainer.loaded && morePages && page < LastPage && !isPolling())
        ask(Asker::Screen, &ArenaRank::addTopContainerCallback, &ArenaService::getCurrentArenaRank, page + 1);
}

/// Says so, and lets the player try again.
bool ArenaRank::hasFailed() {
    if (!ErrorManage::reportError(ArenaService::errorCode)) return false;
    // The assignment also yields the true that is returned. `loaded` and `page` are still
    // unchanged here, so the next tap or drag repeats the request.
    return tabsReady = true;
}

void ArenaRank::getCurrentZoneRankCallback() {
    if (hasFailed()) return;
    myRankContainer.loaded = true;
    ownRank = std::max(ArenaService::nRank, 0);
    if (ownRank == 0) {
        // Set first, because `showTab` takes it back if the top list must still be fetched.
        tabsReady = true;
        return showTab(Top);
    }
    // For rank 47 the base is 40, so the rows are numbered from 41.
    takeRows(myRankContainer, ownRank / PageSize * PageSize, false);
    scrollToOwnRank();
}

void ArenaRank::getCurrentZoneRankTopCallback() {
    if (hasFailed()) return;
    topContainer.loaded = true;
    takeRows(topContainer, 0, false);
}

void ArenaRank::addTopContainerCallback() {
    if (hasFailed()) return;
    morePages = !ArenaService::vresult.empty();
    // The second page finds `page` at 1: its base is 10, it starts with rank 11, and `page`
    // becomes 2.
    if (morePages) takeRows(topContainer, PageSize * page++, true);
}

/// The server tells no ranks, only an order.
void ArenaRank::takeRows(Ranking& ranking, int rankBase, bool paged) {
    // The entries must be there before the list hears of them, since it looks them up by index
    // when it makes a row.
    for (const FieldMap& player : ArenaService::vresult) ranking.entries.push_back({++rankBase, player, paged});
    const int count = int(ArenaService::vresult.size());
    if (paged) return ranking.list->append(count);
    ranking.list->show(getPitch(RowPicture).height, count,
                       [this, &ranking](int index) { return createRow(ranking.entries[index]); });
    ranking.list->slideIn({this, &ArenaRank::waitForLastRow});
}

/// The player's row is the first in sight.
void ArenaRank::scrollToOwnRank() {
    // Rank 47 is row 6 of its ten.
    myRankContainer.list->scrollRowToTop(std::max(ownRank % PageSize - 1, 0));
}

Node* ArenaRank::createRow(const Entry& entry) const {
    const FieldMap& player = entry.player;
    const PlayerRow row;
    // Ranks start at 1, so an `ownRank` of 0 colours no row.
    if (entry.rank == ownRank) row.picture->setColor(rowParts::OwnRow);
    row.addRank(entry.rank);
    row.addPlayer(player.text("cardId"), player.text("userName"), 215, 15);

    const Color caption = entry.paged ? PagedCaptionColor : Color::White;
    const float ratioX = entry.paged ? 680 : 710;
    row.addField("GuildName", player.text("guildName"), ArenaGuildColor, {LeftX, row.upperLine}, 224, caption);
    // The title ends 8 short of the next column: it is 182 wide, or 152 in a paged row, where that
    // column starts at 680.
    row.addField("Title", player.text("arenaTitle"), ArenaTitleColor, {MiddleX, row.upperLine}, ratioX - MiddleX - 8,
                 caption);
    row.addField("WinRatio", player.text("winRatio") + "%", ArenaRatioColor, {ratioX, row.upperLine}, 180, caption);
    row.addFigure("common/007.png", player.text("arenaPoint"), {LeftX, row.lowerLine}, 6, 224);
    row.addFigure("common/power.png", player.text("fightPower"), {MiddleX, row.lowerLine}, 6, 224);
    return row.picture;
}
