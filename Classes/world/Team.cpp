/*
 * Asks who has taken part against one demon and lists them in a pop-up, ordered by their part. The
 * request goes out once the pop-up has entered; the reply runs through `filterData`, which sorts
 * it into `fighters`, and `showTeam`, which ties them to the row list. The list calls `createRow`
 * frame by frame, so `fighters` must not change while it is shown.
 */
#include "world/Team.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "battle/FightService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

using namespace rowParts;

namespace {

constexpr float RowGap = 4;

bool isFinder(const FieldMap& fighter) {
    return fighter.text("isfind") == "1";
}

bool isKiller(const FieldMap& fighter) {
    return fighter.text("iskill") == "1";
}

}  // namespace

Team::Team(std::string helpId) : WorldPopLayer(BeforePanel - 4, Over::Popup), helpId(std::move(helpId)) {}

void Team::onEnter() {
    WorldPopLayer::onEnter();
    Sprite* background = addSheet({0, 0}, "world/teamtitle.png");
    background->setScale(0.88f, 1);
    addCorners(background);
    addPopupMenu(20)->addChild(createPngPressItem(this, "common/close", &Team::cancelCallback, {356, 210}));

    list = RowList::create({-375, -260, 727, 385}, touchPriority);
    addChild(list, 2);
}

void Team::onEntered() {
    WorldPopLayer::onEntered();
    enterAction(this);
    getData();
}

void Team::getData() {
    ask(Asker::Screen, &Team::getTeamsOk, &FightService::getDemonsUserInfo, helpId);
}

void Team::getTeamsOk() {
    // Without an answer the list stays empty.
    if (!hasAnswer()) return;
    filterData(FightService::vresult);
    showTeam();
}

// Appends to `fighters`, so it counts on being called once, on an empty list. From a striker, the
// killer, the finder and one whose `join_times` is 0 it makes finder, killer, striker, and then
// the last.
void Team::filterData(const FieldMapList& rows) {
    auto takeFirst = [&](auto fits) {
        if (auto found = std::ranges::find_if(rows, fits); found != rows.end()) fighters.push_back(*found);
    };
    takeFirst(isFinder);
    // A finder who also killed is not taken twice; `createRow` gives that row both marks.
    takeFirst([](const FieldMap& row) { return isKiller(row) && !isFinder(row); });
    for (bool joined : {true, false})
        std::ranges::copy_if(rows, std::back_inserter(fighters), [=](const FieldMap& row) {
            // Within each of the two passes the order of the reply is kept.
            return !isFinder(row) && !isKiller(row) && (row.number("join_times") != 0) == joined;
        });
}

void Team::showTeam() {
    list->show("world/teamrow.png", RowGap, int(fighters.size()),
               [this](Sprite* row, int index) { createRow(row, fighters[index]); });
}

void Team::createRow(Sprite* row, const FieldMap& fighter) {
    const float pitch = row->getSize().height + RowGap;
    // Two lines around the row's middle: at a pitch of 100 they lie at 71 and 29.
    const float upper = pitch * 3 / 4 - 4;
    const float lower = pitch / 4 + 4;
    addHead(row, fighter.text("card_id"), {20, pitch / 2}, {0, 0.5f});
    addName(row, fighter.text("use_name"), {72, 18}, 122);

    addValue(row, getText("ExploitTitle"), fighter.text("exploit_title"), {134, upper}, LightYellow, Color::White, 200);
    addImageSprite(row, "common/005.png", {360, upper}, 0, false);
    addText(row, fighter.text("exploit_point"), Color::White, {390, upper}, 144);
    if (isFinder(fighter)) addText(row, getText("IsFind"), Green, {540, upper}, 76);
    if (isKiller(fighter)) addText(row, getText("IsKill"), Red, {620, upper}, 96);

    addValue(row, getText("JoinsCount"), fighter.text("join_times"), {134, lower}, LightYellow, Color::White, 260);
    addValue(row, getText("Damage"), fighter.text("damage"), {400, lower}, LightYellow, Red, 310);
}
