/*
 * Shows the ranking by damage in two views, around the player and from the top. Each is asked for
 * when first chosen and kept, so that later switches need no request. The view around the player
 * comes first and brings his own rank, which marks his row in both; if it comes back empty, the
 * top takes its place.
 */
#include "world/Ranking.h"

#include <algorithm>

#include "battle/FightService.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

using namespace rowParts;

namespace {

constexpr int ByDamage = 5;
constexpr int FirstPage = 0;
constexpr int AroundPlayer = -1;
/// The list around the player begins so many places before his own, or with the first.
constexpr int PlacesBefore = 50;
constexpr int MostRows = 100;

}  // namespace

Ranking::Ranking() : WorldPopLayer(BeforePanel, Over::Map) {}

void Ranking::onEnter() {
    WorldPopLayer::onEnter();
    addRankSheet(this);

    CustomMenu* menu = addStageMenu(20);
    menu->addChild(createPngPressItem(this, "common/close", &Ranking::cancelCallback, {938, 538}));
    auto addTab = [&](Tab tab, const std::string& key, Point point) {
        Node* item = createPngIconCaptionItem(this, "worldrank/time", &Ranking::menuCallback, getText(key), point, 24);
        item->setAnchor({0, 0});
        menu->addChild(item, 0, tab);
    };
    addTab(Top, "Top", {968, 200});
    addTab(MyRanking, "MyRanking", {968, 100});

    list = RowList::create(RankWindow, touchPriority);
    addChild(list, 2);
}

void Ranking::onEntered() {
    WorldPopLayer::onEntered();
    enterAction(this);
    select(MyRanking);
}

/// The other list is not waited for any more.
void Ranking::select(Tab tab) {
    stopAsking();
    // What counts is whether a reply has come, not whether it had rows: an empty one is kept too
    // and not asked for again.
    if (tab == Top) return topRows ? getTopDataOk() : getTopData();
    return myRows ? getRankDataOk() : getRankData();
}

// Around the player

void Ranking::getRankData() {
    ask(Asker::Screen, &Ranking::getCurrentZoneRankCallback, &FightService::getCurrentZoneRank,
        baseInfo.gameUserInfo.text("user_id"), AroundPlayer, ByDamage);
}

void Ranking::getCurrentZoneRankCallback() {
    if (!hasAnswer()) return;
    myRows = FightService::vresult;
    if (myRows->empty()) return select(Top);
    // A negative rank becomes 0. The row worked out from it is then -1, which matches no index, so
    // no row is coloured.
    ownRank = std::max(0, FightService::nRank);
    showPlayerInfo();
    getRankDataOk();
}

void Ranking::getRankDataOk() {
    if (myRows->empty()) return list->clear();
    // Rank 7 is in row 6, as the list starts with the first place. Rank 200 is in row 50, as the
    // list starts with place 150.
    const int ownRow = std::min(ownRank - 1, PlacesBefore);
    showRows(*myRows, ownRow);
    // The clamp turns the -1 of a player without a rank into the first row, and keeps to the last
    // if the list is shorter than expected. Empty lists have left above, so the upper bound is not
    // below 0.
    list->scrollRowIntoView(std::clamp(ownRow, 0, list->getCount() - 1));
}

// The best

void Ranking::getTopData() {
    ask(Asker::Screen, &Ranking::getCurrentZoneRankTopCallback, &FightService::getCurrentZoneRank,
        baseInfo.gameUserInfo.text("user_id"), FirstPage, ByDamage);
}

void Ranking::getCurrentZoneRankTopCallback() {
    if (!hasAnswer()) return;
    topRows = FightService::vresult;
    getTopDataOk();
}

void Ranking::getTopDataOk() {
    // This list starts at the first place, so the row is the rank less one. Rank 120 would be row
    // 119, beyond the 100 rows shown, and nothing is coloured.
    if (!topRows->empty()) showRows(*topRows, ownRank - 1);
}

// What they show

void Ranking::showRows(const FieldMapList& players, int ownRow) {
    list->show("worldrank/row.png", 3, std::min(int(players.size()), MostRows),
               [&players, ownRow](Sprite* row, int index) {
                   if (index == ownRow) row->setColor(OwnRow);
                   createRow(row, players[index]);
               });
}

void Ranking::createRow(Sprite* row, const FieldMap& player) {
    const float middle = row->getSize().height / 2;
    const Point place{74, middle - 4};
    addRankBadge(row, player.number("rank"), place, place);
    addHead(row, player.text("card_id"), {205, middle});
    addName(row, player.text("username"), {205, 15}, 160);

    auto add = [&](const char* caption, const char* key, Point point, Color color, float room) {
        addValue(row, getText(caption), player.text(key), point, Color::White, color, room);
    };
    add("GuildName", "guildname", {288, middle + 20}, Lime, 196);
    add("Title", "title", {288, middle - 30}, {255, 83, 7}, 196);
    add("KillTimes", "times", {490, middle + 20}, ValueGreen, 236);
    add("Damage", "damage", {490, middle - 30}, {255, 173, 25}, 236);
}

// Adds a new panel at each call. It is therefore called from the reply and not from getRankDataOk,
// which runs again whenever the player returns to his tab.
void Ranking::showPlayerInfo() {
    Node* panel = addOwnRankPanel(this);
    const FieldMap& player = baseInfo.gameUserInfo;
    // Read while the reply is being handled, because FightService shares this list between
    // requests.
    const FieldMapList& standing = FightService::vmapRankInfoList;
    auto add = [&](const char* caption, const std::string& value, Point point, Color color) {
        addValue(panel, getText(caption), value, point, Color::White, color, 252);
    };
    add("NickName", player.text("user_name"), {213, 481}, baseInfo.colorYellow);
    add("Rank", intToString(ownRank), {472, 481}, Lime);
    // Without an entry for the player the damage is shown as 0, as front() must not be called on
    // an empty list.
    add("Damage", standing.empty() ? "0" : standing.front().text("bossDamage"), {213, 442}, Lime);
    add("Title", player.text("exploit_title"), {472, 442}, baseInfo.colorYellow);
}
