/*
 * Lists players who can be fought and keeps each row's score current. Once the page has been
 * entered it asks for the guild mates; after that the taps arrive in menuCallBack, which either
 * asks for another list through getData or begins a fight. Both answers meet in showData, which
 * fills records and sets guildList, and createRow reads the two together, so they have to change
 * together and before showRecords. challengedId bridges the time of the fight until callMeBack
 * corrects the one row concerned without asking the server.
 */
#include "arena/ArenaChallenge.h"

#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "battle/Fight.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/EditBoxs.h"
#include "frame/widgets/RowList.h"
#include "protocol/message.pb.h"

namespace {

constexpr const char* RowPicture = "guild/row.png";
constexpr int LongestName = 10;
constexpr Color DimColor{96, 96, 96};

// The two columns of a row.
constexpr float LeftX = 303;
constexpr float RightX = 543;
constexpr float ColumnRoom = 205;

bool hasGuild() {
    return !baseInfo.gameUserInfo.text("guild_id").empty();
}

// The record holds text, so the count is turned into a number and back: "4" becomes "5".
void countOne(FieldMap& record, const std::string& key) {
    record[key] = intToString(record.number(key) + 1);
}

}  // namespace

void ArenaChallenge::onEnter() {
    enterPage("composite/bg.jpg", "arena/chanlenge.png");
    const Size pitch = getPitch(RowPicture);
    list = addList({0, 30, pitch.width, 3 * pitch.height + 90});
    addSearchBand();
}

void ArenaChallenge::onEntered() {
    ArenaPage::onEntered();
    getData(GuildMates);
}

void ArenaChallenge::addSearchBand() {
    Sprite* band = Sprite::create("arena/messageshow.png");
    band->setAnchor({0, 0});
    band->setPosition(-197, 192);
    band->setScale(0.8f, 1);
    addChild(band);
    const float y = 192 + band->getSize().height / 2;
    searchBox = EditBoxs::editboxcreate(this, {179, 45}, "arena/input.png", {-62, y}, getArenaText("QueryPlayer"),
                                        touchPriority - 3, LongestName);

    // The tag is a Button value, which menuCallBack turns back into the kind of list to ask for.
    // The button is returned because the next one is placed by its width: if Query is 100 wide,
    // Guild stands at 883.
    const auto add = [&](Button tag, const char* key, float x, Color color) {
        CustomMenuItem* button = createPngCaptionItem(this, "button/arena", &ArenaChallenge::menuCallBack,
                                                      getArenaText(key), {x, 320 + y}, {0.5f, 0.5f}, color);
        topMenu->addChild(button, 0, tag);
        return button;
    };
    const float width = add(Search, "Query", 772, Color::White)->getSize().width;
    // Without a guild the button is only dim at first; the request made by onEntered then hides
    // it.
    add(GuildMates, "Guild", 783 + width, hasGuild() ? Color::White : DimColor);
}

void ArenaChallenge::menuCallBack(CustomMenuItem* button) {
    if (button->getTag() != Challenge) return getData(Button(button->getTag()));
    // Kept because callMeBack learns how the fight ended but not whom it was against.
    challengedId = button->itemId;
    Fight* fight = (new Fight(this))->openOverScene(getParent(), "bg/arena.jpg");
    fight->Start(Fight::Duel, challengedId, protocol::FIGHT_TYPE_1, 0);
}

void ArenaChallenge::callMeBack(bool won) {
    for (int index = 0; index < int(records.size()); ++index) {
        // The row is found by the player's id, not by a remembered index, since records may hold
        // another list by then. If nobody matches, nothing is changed.
        if (records[index].text("userd_id") != challengedId) continue;
        countOne(records[index], "count");
        // Every fight counts, a win in both figures: "2 / 5" becomes "3 / 6" after a win and "2 /
        // 6" after a defeat. The row is renewed last because createRow reads these counts.
        if (won) countOne(records[index], "wincount");
        return list->renew(index);
    }
}

// Guild mates already held in records are shown again without a request. A successful search
// replaces them and clears guildList, so the next tap on the guild button asks the server anew.
void ArenaChallenge::getData(Button kind) {
    if (kind == Search) {
        const std::string& name = searchBox->getText();
        if (name.empty()) return ErrorManage::showMsg(getPlistText("plist/error.plist", "-105"));
        ask(Asker::Screen, &ArenaChallenge::getQueryPlayerCallback, &ArenaService::getQueryPlayer, name);
    } else if (!hasGuild()) {
        topMenu->getChildByTag(GuildMates)->setVisible(false);
    } else if (guildList) {
        stopAsking();  // a search without an answer would still come
        showRecords();
    } else {
        ask(Asker::Screen, &ArenaChallenge::getGuildPlayerCallback, &ArenaService::getGuildPlayer);
    }
}

void ArenaChallenge::showData(Button kind) {
    // Returning before anything is assigned leaves the former rows in place, with guildList still
    // true to them.
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    guildList = kind == GuildMates;
    records = ArenaService::vresult;
    showRecords();
}

void ArenaChallenge::showRecords() {
    list->show(getPitch(RowPicture).height, int(records.size()), [this](int index) { return createRow(index); });
    list->slideIn();
}

Node* ArenaChallenge::createRow(int index) {
    const FieldMap& player = records[index];
    const PlayerRow row;
    row.addRank(player.number("arena_rank"));
    row.addPlayer(player.text("card_id"), player.text("user_name"), 225, 20);
    row.addField("Title", player.text("arena_title"), ArenaTitleColor, {LeftX, row.upperLine}, ColumnRoom + 25);
    // Guild mates need no guild field, so their score stands at the lower left and their power at
    // the lower right. For players found by a search the guild takes the lower left, which moves
    // the power up and the score to the right.
    const Point powerPoint = guildList ? Point(RightX, row.lowerLine) : Point(RightX + 14, row.upperLine);
    row.addFigure("common/power.png", player.text("fight_power"), powerPoint, 10, ColumnRoom - 14);
    if (!guildList)
        row.addField("Guild", player.text("guild_name"), ArenaGuildColor, {LeftX, row.lowerLine}, ColumnRoom + 25);
    const std::string score = player.text("wincount") + " / " + player.text("count");
    row.addField("VS", score, Color::White, {guildList ? LeftX : RightX, row.lowerLine}, ColumnRoom);

    CustomMenuItem* button = row.createButton(this, "arena/pk", &ArenaChallenge::menuCallBack, 806);
    button->itemId = player.text("userd_id");
    list->addRowMenu(row.picture)->addChild(button, 0, Challenge);
    return row.picture;
}
