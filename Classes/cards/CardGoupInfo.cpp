/*
 * Lays out the player's figures and his card group on one pop-up sheet. The figures are read from
 * the session once, on entering, while the group's name and totals are written anew by
 * reviewGroupMessage whenever the board reports a change or a save is answered. A move on the
 * board starts a save, and its callback either puts the old group back or takes over the new
 * leader's picture. Whether the arena is open is noted first, because it decides which figures and
 * which group are shown.
 */
#include "cards/CardGoupInfo.h"

#include "cards/GroupBoard.h"
#include "cards/GroupService.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "home/RankList.h"
#include "login/PlayerInfo.h"
#include "login/Updataname.h"

namespace {

enum Button { Close = 1, Titles, Rename };
constexpr float CaptionX = 92;
// Health is worked out from the level and not read from the session: level 10 shows 450.
constexpr int HpPerLevel = 45;

// Places 4 to 6 stand 85 to the left of 1 to 3, which share their lanes. Each lane is 100 lower
// than the one before and 20 further left.
constexpr GroupBoard::Layout boardLayout{
    .places = {Point(-294, -44), {-19, 61}, {-39, -39}, {-59, -139}, {-104, 61}, {-124, -39}, {-144, -139}},
    .leaderScale = 0.5f,
    .cardScale = 0.35f,
    .leaderArea = {-44, -44, 88, 88},
    .cardArea = {-44, -44, 88, 88},
    .shield = {-74, 56},
    .shieldScale = 0.45f,
    .lockScale = 0.8f,
};

// Null when there is no sprite for the path, so callers check before they use it.
Sprite* addPicture(Node* parent, const std::string& path, Point point, int z, float scaleX, float scaleY) {
    Sprite* picture = addImageSprite(parent, path, point, z, false);
    if (picture) picture->setScale(scaleX, scaleY);
    return picture;
}

const Dictionary* getTexts() {
    return Dictionary::fromFile("plist/arena.plist");
}

}  // namespace

void CardGoupInfo::onEnter() {
    enterPopup();
    PlayerInfo::setOpenStatus(true);
    // Read before anything is built, since the rows and the choice of group depend on it.
    inArena = FactorManage::isAt(NextScene::Arena);
    addPicture(this, "common/bg.png", {0, 0}, -1, 0.9f, 0.95f);
    addImageSprite(this, "playerinfo/3.jpg", {0, 0}, -1, false);
    addButtons();
    addSection("PlayerInfo", {218, 207});
    addSection("CardgroupInfo", {218, -32});
    updateData();
    // Must come before showTotals, which asks the board what the group is worth.
    getGroup();
    showTotals();
    enterAction(this);
}

void CardGoupInfo::onExit() {
    BasicPopLayer::onExit();
    PlayerInfo::setOpenStatus(false);
}

void CardGoupInfo::addButtons() {
    CustomMenu* menu = addStageMenu();
    // One handler serves all three buttons and tells them apart by tag.
    const Method<Node*> tapped = &CardGoupInfo::menuCallback;
    menu->addChild(createPngPressItem(this, "common/close", tapped, {945, 562}), 0, Close);
    CustomMenuItem* titles = createPngPressItem(this, "ranklist/checksee", tapped, {870, 478});
    titles->setScale(0.7f);
    menu->addChild(titles, 0, Titles);
    CustomMenuItem* renaming = createPngPressItem(this, "playerinfo/cardgroup", tapped, {690, 527});
    menu->addChild(renaming, 0, Rename);
    const Size size = renaming->getSize();
    addCenteredStrokeLabel(renaming, getPlistText("plist/draw.plist", "updatename"), Color::White, 18,
                           {size.width / 2, size.height / 2}, 1);
}

void CardGoupInfo::menuCallback(Node* button) {
    PlayerInfo::setOpenStatus(false);
    if (button->getTag() == Close) exitAction(this);
    if (button->getTag() == Rename) addChild(new Updataname, 50);
    if (button->getTag() != Titles) return;
    auto* titles = new RankList;
    // The ladder is added beside this sheet and not inside it, and gets a pointer back to it.
    titles->previousPopup = this;
    titles->setPosition(568, 320);
    getParent()->addChild(titles, 50);
}

void CardGoupInfo::addSection(const std::string& key, Point point) {
    addCenteredStrokeLabel(this, getDictText(getTexts(), key), Color::White, 20, point, 1);
}

// The player

void CardGoupInfo::updateData() {
    const FieldMap& player = baseInfo.gameUserInfo;
    // The arena has six rows, from 161 down to 11 in steps of 30. Elsewhere there are five, from
    // 158 to 14 in steps of 36, so both fill about the same height.
    const float step = inArena ? 30 : 36;
    float y = inArena ? 161 : 158;
    addValue(player.text(inArena ? "arena_title" : "exploit_title"), addCaption("ArenaName", y));
    if (inArena) {
        addRow("ArenaExploit", "common/007.png", 0.6f, player.text("arena_point"), y -= step);
        // The step is taken inside the call, so each row moves y on for the next one.
        addValue(intToString(player.number("win_ratio")) + "%", addCaption("WinRatio", y -= step));
    } else {
        addRow("Exploit", "common/005.png", 0.6f, player.text("exploit_point"), y -= step);
    }
    addValue(player.text("level"), addCaption("CurLevel", y -= step));
    showExp(addCaption("CurExp", y -= step));
    addRow("CurHP", "common/hp.png", 0.6f, intToString(player.number("level") * HpPerLevel), y -= step);
}

// Three layers at one point: the background at z 1, the bar at 9 and the numbers at 20. Background
// and bar are anchored at their left edge, so both begin at the point whatever their width.
void CardGoupInfo::showExp(Point point) {
    Sprite* back = addPicture(this, "demontower/elvesfeed/progressbackground.png", point, 1, 0.55f, 0.6f);
    if (back) back->setAnchor({0, 0.5f});
    ProgressBar* bar = ProgressBar::create("demontower/elvesfeed/progress.png");
    bar->setAnchor({0, 0.5f});
    bar->setPosition(point + Point(2, 0));
    bar->setScale(0.55f, 0.6f);
    bar->setPercentage(PlayerInfo::getExpPercentage());
    addChild(bar, 9);
    const FieldMap& player = baseInfo.gameUserInfo;
    addStrokeLabelAt(
        this,
        PlayerInfo::getKUnit(player.text("cur_exp")) + " / " + PlayerInfo::getKUnit(player.text("cur_requiredexp")),
        Color::White, 18, point + Point(10, 0), 20);
}

// Values follow the width of the caption, which differs by text: one 80 wide puts its value at 92
// + 80 + 8 = 180.
Point CardGoupInfo::addCaption(const std::string& key, float y) {
    StrokeLabel* caption = addStrokeLabelAt(this, getDictText(getTexts(), key), {255, 255, 0}, 20, {CaptionX, y}, 1);
    return {CaptionX + caption->getSize().width + 8, y};
}

StrokeLabel* CardGoupInfo::addValue(const std::string& value, Point point) {
    return addStrokeLabelAt(this, value, Color::White, 20, point, 1);
}

// The icon pushes the value on by its scaled width and a gap of 2, so one 50 wide at 0.6 takes 32.
// Without a picture the value stands right after the caption. The label is returned so that
// showTotals can keep it for later changes.
StrokeLabel* CardGoupInfo::addRow(const std::string& key, const std::string& icon, float iconScale,
                                  const std::string& value, float y) {
    Point point = addCaption(key, y);
    if (Sprite* picture = addPicture(this, icon, point, 1, iconScale, iconScale)) {
        picture->setAnchor({0, 0.5f});
        point.x += picture->getSize().width * iconScale + 2;
    }
    return addValue(value, point);
}

// The card group

void CardGoupInfo::getGroup() {
    board = make<GroupBoard>(boardLayout, touchPriority);
    // A move leads to a save, whose callback refreshes the totals; a renewal only refreshes them.
    board->moved = {this, &CardGoupInfo::saveCards};
    board->renewed = {this, &CardGoupInfo::reviewGroupMessage};
    addChild(board);
    // Unpacking seven cards fills a frame of its own, and the sheet is still small then.
    board->setVisible(false);
    board->runAction(Action::sequence({Action::wait(0.05f), Action::show()}));
    // Begins at 1, so the leader gets no border, and neither does a closed place.
    for (int place = 1; place < GroupBoard::PlaceCount; ++place)
        if (!board->isClosed(place))
            addPicture(this, "cards/borders.png", boardLayout.places[place], -1, boardLayout.cardScale,
                       boardLayout.cardScale);
    board->showCurrentGroup(inArena);
    // Without a group there is no name plate, and nameLabel stays null, which reviewGroupMessage
    // allows for.
    if (getCurrentCardGroup(inArena).empty()) return;
    if (Sprite* plate = addPicture(this, "playerinfo/title.png", {-186, 180}, 1, 0.7f, 0.7f)) {
        const Size size = plate->getSize();
        nameLabel = addCenteredStrokeLabel(plate, "", Color::White, 34, {size.width / 2, size.height / 2});
    }
}

void CardGoupInfo::saveCards() {
    ask(Asker::Player, &CardGoupInfo::saveCardsCallback, GroupService::getInstance(), [this] { return board->save(); });
}

// On an error the board shows the session's group again, which undoes the move. Otherwise the card
// on place 0, the leader, becomes the player's head. The totals are refreshed in both cases, as
// the cards on the board may differ from those last counted.
void CardGoupInfo::saveCardsCallback() {
    if (const int code = GroupService::getInstance()->getErrorCode(); code > 0) {
        board->showCurrentGroup(inArena);
        ErrorManage::showErrorMsg(code);
    } else {
        PlayerInfo::setHead(board->getCardIds()[0]);
    }
    PlayerInfo::getInstance()->setGroup();
    reviewGroupMessage();
}

void CardGoupInfo::showTotals() {
    // The order must match that of totals in reviewGroupMessage, because both go by index. The
    // rows stand at -80, -113, -146 and -179.
    const std::pair<const char*, const char*> rows[] = {{"FightingPower", "common/power.png"},
                                                        {"HP", "common/hp.png"},
                                                        {"AT", "common/at.png"},
                                                        {"SP", "common/sp.png"}};
    for (int i = 0; i < 4; ++i) totalLabels[i] = addRow(rows[i].first, rows[i].second, 0.6f, "0", -80 - 33 * float(i));
    reviewGroupMessage();
}

void CardGoupInfo::reviewGroupMessage() {
    const FieldMap group = getCurrentCardGroup(inArena);
    if (nameLabel) {
        // The text is set before the label is shrunk, since the width to fit is that of the new
        // name. It leaves 20 of the plate's width free.
        resetStrokeLabelText(nameLabel, group.text("name"));
        shrinkToWidth(nameLabel, nameLabel->getParent()->getSize().width - 20);
    }
    const GroupBoard::Worth worth = board->calcGroup(group.text("equipment_id"));
    const long long totals[] = {worth.fightingPower, worth.hp, worth.atk, worth.sp};
    for (int i = 0; i < 4; ++i) resetStrokeLabelText(totalLabels[i], std::to_string(totals[i]));
}
