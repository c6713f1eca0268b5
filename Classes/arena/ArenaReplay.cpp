/*
 * Lists battles by two choices, the mode and the side. A press on a mode or side button changes
 * one of them in `menuCallBack` and asks the server again, but only the mode is sent: `filterData`
 * then picks the side out of the answer. `loadData` shows the records, and the buttons of a row,
 * handled by `menuCallBack2`, carry in `itemId` the battle to watch or the player to fight.
 */
#include "arena/ArenaReplay.h"

#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "battle/Fight.h"
#include "battle/FightService.h"
#include "engine/stage/Director.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "protocol/message.pb.h"

namespace {

constexpr const char* RowPicture = "arena/rankrow.png";

/// The "state" of a battle that its challenger has won.
constexpr int ChallengerWon = 1;

// The two columns of a row.
constexpr float LeftX = 291;
constexpr float RightX = 491;

}  // namespace

void ArenaReplay::onEnter() {
    enterPage("composite/bg.jpg", "arena/replaytitle.png");
    // The buttons and the label come before `showMode`, which finds the buttons by tag and writes
    // to the label.
    addBtn();
    const Size pitch = getPitch(RowPicture);
    list = addList({0, 20, pitch.width, 4 * pitch.height});
    modeLabel = addStrokeLabelAt(this, "", Color::White, 24, {-281, 248}, 0);
    showMode();
    getData();
}

void ArenaReplay::addBtn() {
    const auto add = [this](const char* base, float y, BTNSELECT tag) {
        topMenu->addChild(createPngPressItem(this, base, &ArenaReplay::menuCallBack, {1068, y}), 0, tag);
    };
    add("arena/challenger", 160, Challenger);
    add("arena/bechallenger", 275, Challenged);
    add("arena/arenasence", 430, ArenaFights);
    add("arena/fight", 430, Challenges);
}

void ArenaReplay::menuCallBack(Node* button) {
    // The condition picks the variable that is assigned, so a side button leaves the mode as it
    // is, and the other way round.
    const auto tag = BTNSELECT(button->getTag());
    (tag == Challenger || tag == Challenged ? filterTab : modeTab) = tag;
    showMode();
    getData();
}

/// The two modes share one place, which offers the other one.
void ArenaReplay::showMode() {
    Director::get().getTouches().changeMeaning();
    for (BTNSELECT mode : {ArenaFights, Challenges}) topMenu->getChildByTag(mode)->setVisible(mode != modeTab);
    resetStrokeLabelText(modeLabel, getArenaText(modeTab == ArenaFights ? "Arena" : "PK"));
}

void ArenaReplay::getData() {
    const auto kind = modeTab == ArenaFights ? ArenaService::ArenaFights : ArenaService::Challenges;
    ask(Asker::Screen, &ArenaReplay::getDataCallback, &ArenaService::getReplayData, kind);
}

void ArenaReplay::getDataCallback() {
    // After an error the old records and rows stay, although `filterTab` or `modeTab` may already
    // name the new choice.
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    filterData();
    loadData();
}

void ArenaReplay::filterData() {
    // Taken over with the records and not at the press, as rows made later read it to tell who won
    // and whom to fight.
    asChallenger = filterTab == Challenger;
    records = ArenaService::vresult;
    std::erase_if(records, [this](const FieldMap& battle) {
        // As the challenger the player stands in "userId", as the challenged one in "opponentId";
        // battles without the player there go.
        return battle.text(asChallenger ? "userId" : "opponentId") != baseInfo.gameUserInfo.text("user_id");
    });
}

/// The button of the side that is not listed steps back.
void ArenaReplay::loadData() {
    list->show(getPitch(RowPicture).height, int(records.size()), [this](int index) { return createRow(index); });
    list->slideIn();
    for (BTNSELECT side : {Challenger, Challenged})
        topMenu->getChildByTag(side)->setColor(side == filterTab ? Color::White : Color{150, 150, 150});
}

Node* ArenaReplay::createRow(int index) {
    const FieldMap& battle = records[index];
    const PlayerRow row;
    // Both sides read one state: 1 is a win for the challenger and a loss for the challenged, and
    // another value turns that round.
    const bool won = (battle.number("state") == ChallengerWon) == asChallenger;
    addImageSprite(row.picture, won ? "arena/win.png" : "arena/lose.png", {80, row.middle}, 0, false);
    row.addPlayer(battle.text("cardId"), battle.text("playerName"), 223, 20);
    row.addField("Title", battle.text("arenaTitle"), ArenaTitleColor, {LeftX, row.upperLine}, 192);
    row.addField("WinRatio", battle.text("winRatio") + "%", ArenaRatioColor, {RightX, row.upperLine}, 170);
    row.addField("Guild", battle.text("guildName"), ArenaGuildColor, {LeftX, row.lowerLine}, 192);
    row.addFigure("common/power.png", battle.text("opponentFightPower"), {RightX, row.lowerLine}, 10, 170);

    CustomMenu* menu = list->addRowMenu(row.picture);
    const auto add = [&](const char* base, float x, BTNSELECT tag, const char* idKey) {
        CustomMenuItem* button = row.createButton(this, base, &ArenaReplay::menuCallBack2, x);
        button->itemId = battle.text(idKey);
        menu->addChild(button, 0, tag);
    };
    add("arena/replay", 826, Watch, "countId");
    // The id of the other player: the side that `filterData` did not compare.
    add("arena/pk", 716, StrikeBack, asChallenger ? "opponentId" : "userId");
    return row.picture;
}

void ArenaReplay::menuCallBack2(CustomMenuItem* button) {
    if (button->getTag() == StrikeBack) {
        // A duel opens its fight at once, while a replay waits for `startReplayCallback` and opens
        // one only without an error.
        Fight* fight = (new Fight)->openOverScene(getParent(), "bg/arena.jpg");
        return fight->Start(Fight::Duel, button->itemId, protocol::FIGHT_TYPE_1, 0);
    }
    ask(Asker::Player, &ArenaReplay::startReplayCallback, &FightService::startReplay, button->itemId);
}

void ArenaReplay::startReplayCallback() {
    if (!ErrorManage::reportError(FightService::errorCode)) (new Fight(Fight::Duel))->openOverScene(getParent());
}
