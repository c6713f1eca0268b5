// What a reply puts on the sheet of a zone's situation: the player's own line and the page of the ranking.

#include <algorithm>
#include <cstdlib>

#include "battle/FightService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/RowList.h"
#include "world/Situsation.h"

using namespace rowParts;

namespace {

// Places on one page of the ranking; `getOwnRow` divides by it to find the player's row.
constexpr int PageRows = 10;
constexpr float RowGap = 3;
constexpr float UpperLine = 186;
constexpr float LowerLine = 146;
constexpr float SecondColumn = -85;

/// Gives back where the text after it begins.
float addArenaCaption(Node* parent, const std::string& key, Color color, float y) {
    return getRight(addText(parent, getPlistText("plist/arena.plist", key), color, {SecondColumn, y}, 100)) + 10;
}

void addKindIcon(Node* parent, RankKind kind, Point point) {
    if (Sprite* icon = addImageSprite(parent, getFacts(kind).icon, point, 0, false)) icon->setScale(0.5f);
}

}  // namespace

// Runs on the reply to `getData`. Without an answer `loaded` stays false, so a tap on the same tab
// asks again. The rank is settled before the rest is drawn, because `showPlayer` and `showList`
// both find the player's row from it.
void Situsation::getCurrentZoneInfoCallback() {
    if (!hasAnswer()) return;
    loaded = true;
    items = FightService::vresult;
    // A reply for the first page leaves the rank known from the player's own page as it was. A
    // negative rank counts as not ranked.
    if (!topMode) myRank = std::max(0, FightService::result.number("rank"));

    addRewardType(FightService::vmapRewardList);
    addAlignedStrokeLabelAt(infoLayer, getText("rewardRule"), Color::White, TextSize, {410, -14}, {56, 52}, Align::Left,
                            VerticalAlign::Center, 0);
    showPlayer(FightService::result);
    showList();
}

void Situsation::setZoneLabelName(int zone) {
    shrinkToWidth(addCenteredStrokeLabel(infoLayer, getZoneName(zone), Color::White, 36, {-155, 245}), 190);
}

void Situsation::showPlayer(const FieldMap& summary) {
    const FieldMap& player = baseInfo.gameUserInfo;
    addHead(infoLayer, baseInfo.headCardId, {-310, 175});
    addText(infoLayer, player.text("user_name"), Color::White, {-240, UpperLine}, 150);

    const Point rankPoint{addArenaCaption(infoLayer, "WorldRankNoblank", {51, 206, 208}, UpperLine), UpperLine};
    if (myRank == 0) {
        addText(infoLayer, getText("NoRanking"), Color::White, rankPoint, 130);
    } else {
        // When this is above 0, the rank gets a width of 38 instead of 130, as the change begins
        // 40 points to its right.
        const int postrank = summary.number("postrank");
        addText(infoLayer, intToString(myRank), Color::White, rankPoint, postrank > 0 ? 38 : 130);
        if (postrank > 0) showRankChange(postrank, rankPoint + Point(40, 0));
    }

    const int ownRow = getOwnRow();
    // Guards `items` against -1 and against a page that ends before the player's row.
    const bool listed = ownRow >= 0 && ownRow < int(items.size());
    addKindIcon(infoLayer, rankKind, {-218, LowerLine});
    addText(infoLayer, listed ? items[ownRow].text(getFacts(rankKind).valueKey) : "0", ValueGreen, {-188, LowerLine},
            98);

    const float titleX = addArenaCaption(infoLayer, "ArenaNameNoblank", Color::White, LowerLine);
    // The title may reach to 116, whatever the width of the caption before it.
    addText(infoLayer, player.text("exploit_title"), {250, 250, 49}, {titleX, LowerLine}, 116 - titleX);
}

/// The arrows are drawn upside down, so that the one of a greater number points down the list.
void Situsation::showRankChange(int postrank, Point point) {
    // From 5 to 8 is a fall: green, the flipped up.png and a 3.
    const bool fallen = myRank > postrank;
    const Color color = fallen ? Color(2, 236, 2) : Color(237, 28, 36);
    Sprite* arrow = Sprite::create(fallen ? "cards/up.png" : "cards/down.png");
    arrow->setFlippedY(true);
    arrow->setAnchor({0, 0.5f});
    arrow->setPosition(getRight(addText(infoLayer, getText("As"), color, point, 60)) + 10, point.y + 10);
    infoLayer->addChild(arrow);
    addName(infoLayer, intToString(std::abs(myRank - postrank)), {getRight(arrow) + 20, point.y + 10}, 40);
}

/// On the page; -1 when it is not the player's.
int Situsation::getOwnRow() const {
    // Ranks count from 1 and rows from 0: rank 23 stands in row 2 of its page, rank 10 in row 9.
    return topMode || myRank == 0 ? -1 : (myRank - 1) % PageRows;
}

// Brings the player's row into view on his own page. On a full page row 9 is held to 7, which has
// two rows below it, so the list does not come to rest past its end. An empty page is left out, as
// the clamp's upper bound would be -1.
void Situsation::showList() {
    const int count = int(items.size());
    list->show("worldrank/row.png", RowGap, count, [this](Sprite* row, int index) { createRow(row, index); });
    // The page's last two rows fill the room below.
    if (!topMode && count > 0) list->scrollRowIntoView(std::clamp(getOwnRow(), 0, std::min(count, PageRows - 2) - 1));
}

void Situsation::createRow(Sprite* row, int index) const {
    const FieldMap& entry = items[index];
    const float pitch = row->getSize().height + RowGap;
    const float middle = pitch / 2 - 4;
    const float upper = pitch / 4 + 47;
    const float lower = pitch / 4 + 7;
    if (index == getOwnRow()) row->setColor(OwnRow);

    // The first rank of a page follows from the player's: rank 23 in row 2 puts 20 places before
    // the page, so row 0 shows 21. Without a row of his own the count starts from 1. The `min`
    // below keeps the sum from passing INT_MAX.
    const int placesBefore = getOwnRow() < 0 ? 0 : myRank - 1 - getOwnRow();
    addRankBadge(row, std::min(placesBefore, INT_MAX - 1 - index) + index + 1, {74, middle + 8}, {64, middle + 8});
    addKindIcon(row, rankKind, {436, middle + 22});
    addText(row, entry.text(getFacts(rankKind).valueKey), ValueGreen, {471, upper}, 250);

    const bool isGuild = rankKind == RankKind::Guild;
    addText(row, entry.text(isGuild ? "name" : "user_name"), Color::White, {234, upper}, 174);
    if (isGuild) {
        const std::string& emblem = entry.text("pic_file");
        if (!emblem.empty()) addImageSprite(row, "guild/" + emblem, {174, middle + 5}, 0, false);
        // The head and the title that follow are for players only.
        return;
    }
    addHead(row, entry.text("card_id"), {174, middle + 5});
    const float titleX = getRight(addText(row, getText("nemoname"), Color::White, {234, lower}, 100)) + 10;
    addText(row, entry.text("exploit_title"), {253, 253, 49}, {titleX, lower}, 720 - titleX);
}
