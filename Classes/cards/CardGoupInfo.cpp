#include "cards/CardGoupInfo.h"

#include "arena/ArenaService.h"
#include "battle/FrontCard.h"
#include "engine/draw/Shapes.h"
#include "frame/BaseInfo.h"
#include "frame/CustomMenu.h"
#include "frame/FactorManage.h"
#include "frame/ImageHelpers.h"
#include "frame/LabelHelpers.h"
#include "frame/MenuHelpers.h"
#include "home/RankList.h"
#include "login/PlayerInfo.h"
#include "login/Updataname.h"

namespace {

enum Button { Close = 1, Titles, Rename };
constexpr float CaptionX = 92;
constexpr int HpPerLevel = 45;
constexpr int LeaderWeight = 3;

/// The leader in front of two columns, each row a little further left than the one above: front row 1 to 3, back row
/// 4 to 6.
constexpr Point places[] = {{-294, -44}, {-19, 61}, {-39, -39}, {-59, -139}, {-104, 61}, {-124, -39}, {-144, -139}};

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
    inArena = FactorManage::getScene()->getTag() == int(NextScene::Arena);
    addPicture(this, "common/bg.png", {0, 0}, -1, 0.9f, 0.95f);
    addImageSprite(this, "playerinfo/3.jpg", {0, 0}, -1, false);
    addButtons();
    addSection("PlayerInfo", {218, 207});
    addSection("CardgroupInfo", {218, -32});
    updateData();
    addBoard();
    getGroup();
    showTotals();
    enterAction(this);
}

void CardGoupInfo::onExit() {
    BasicPopLayer::onExit();
    PlayerInfo::setOpenStatus(false);
}

void CardGoupInfo::addButtons() {
    CustomMenu* menu = addPopupMenu();
    menu->setPosition(-568, -320);
    const Method<Node*> tapped = &CardGoupInfo::menuCallback;
    menu->addChild(createPngPressItem(this, "common/close", tapped, {945, 562}), 0, Close);
    CustomMenuItem* titles = createPngPressItem(this, "ranklist/checksee", tapped, {870, 478});
    titles->setScale(0.7f);
    menu->addChild(titles, 0, Titles);
    CustomMenuItem* renaming = createPngPressItem(this, "playerinfo/cardgroup", tapped, {250, 525});
    menu->addChild(renaming, 0, Rename);
    StrokeLabel* caption = createStrokeLabel(getPlistText("plist/draw.plist", "updatename"), Color::White, 18, 2);
    caption->setPosition(renaming->getSize().width / 2, renaming->getSize().height / 2);
    renaming->addChild(caption, 1);
}

void CardGoupInfo::menuCallback(Node* button) {
    PlayerInfo::setOpenStatus(false);
    if (button->getTag() == Close) exitAction(this);
    if (button->getTag() == Rename) addChild(new Updataname, 50);
    if (button->getTag() != Titles) return;
    auto* titles = new RankList;
    titles->previousPopup = this;
    titles->setPosition(568, 320);
    getParent()->addChild(titles, 50);
}

void CardGoupInfo::addSection(const std::string& key, Point point) {
    StrokeLabel* title = createStrokeLabel(getDictText(getTexts(), key), Color::White, 20, 2);
    title->setPosition(point);
    addChild(title, 1);
}

// The player

void CardGoupInfo::updateData() {
    const FieldMap& player = baseInfo.gameUserInfo;
    const float step = inArena ? 30 : 36;
    float y = inArena ? 161 : 158;
    addValue(player.text(inArena ? "arena_title" : "exploit_title"), addCaption("ArenaName", y));
    if (inArena) {
        addRow("ArenaExploit", "common/007.png", 0.6f, player.text("arena_point"), y -= step);
        addValue(ArenaService::result.text("win_ratio") + "%", addCaption("WinRatio", y -= step));
    } else {
        addRow("Exploit", "common/005.png", 0.6f, player.text("exploit_point"), y -= step);
    }
    addValue(player.text("level"), addCaption("CurLevel", y -= step));
    showExp(addCaption("CurExp", y -= step));
    addRow("CurHP", "common/hp.png", 0.6f, intToString(player.number("level") * HpPerLevel), y -= step);
}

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

Point CardGoupInfo::addCaption(const std::string& key, float y) {
    StrokeLabel* caption = addStrokeLabelAt(this, getDictText(getTexts(), key), {255, 255, 0}, 20, {CaptionX, y}, 1);
    return {CaptionX + caption->getSize().width + 8, y};
}

void CardGoupInfo::addValue(const std::string& value, Point point) {
    addStrokeLabelAt(this, value, Color::White, 20, point, 1);
}

void CardGoupInfo::addRow(const std::string& key, const std::string& icon, float iconScale, const std::string& value,
                          float y) {
    Point point = addCaption(key, y);
    if (Sprite* picture = addPicture(this, icon, point, 1, iconScale, iconScale)) {
        picture->setAnchor({0, 0.5f});
        point.x += picture->getSize().width * iconScale + 2;
    }
    addValue(value, point);
}

// The card group

void CardGoupInfo::addBoard() {
    addPicture(this, "cards/border.png", places[0], 0, 0.5f, 0.5f);
    for (int row = 0; row < 3; ++row)
        addPicture(this, "battle/shield.png", {-74 - 20 * float(row), 56 - 100 * float(row)}, 0, 0.45f, 0.45f);
}

void CardGoupInfo::getGroup() {
    const int group = getCurrentCardGroupIndex(inArena);
    if (group < 0 || group >= int(baseInfo.groupCards.size())) return;
    if (Sprite* plate = addPicture(this, "playerinfo/title.png", {-186, 180}, 1, 0.7f, 0.7f)) {
        StrokeLabel* name = createStrokeLabel(baseInfo.cardGroups[group].text("name"), Color::White, 34, 2);
        name->setPosition(plate->getSize().width / 2, plate->getSize().height / 2);
        plate->addChild(name);
    }
    const std::vector<std::string>& cards = baseInfo.groupCards[group];
    for (size_t slot = 0; slot < std::min(cards.size(), std::size(places)); ++slot) initCard(int(slot), cards[slot]);
    calcGear(baseInfo.cardGroups[group]);
}

void CardGoupInfo::initCard(int slot, const std::string& ucardId) {
    auto owned = baseInfo.userCards.find(ucardId);
    if (owned == baseInfo.userCards.end()) return;
    const bool leads = slot == 0;
    const bool inFront = slot >= 1 && slot <= 3;
    auto* card = new FrontCard(owned->second, true);
    card->position = slot;
    card->initBorderCard(true, 0, false);
    card->setPosition(places[slot]);
    card->setScale(leads ? 0.5f : 0.35f);
    addChild(card, leads ? 1 : (slot - 1) % 3 + 1);

    const FrontCard::_Skill& skill = leads ? card->heroSkill : inFront ? card->activeSkill : card->assistSkill;
    fightingPower += 100 * (skill.level - 1);
    if (leads || inFront)
        addToTotals(card->hp, card->atk, card->sp, leads ? LeaderWeight : 1);
    else
        addToTotals(card->hp, 0, 0, 1);
}

void CardGoupInfo::calcGear(const FieldMap& group) {
    if (!baseInfo.userElves.empty()) {
        const FieldMap& elf = baseInfo.userElves.begin()->second;
        addToTotals(elf.number("hp"), elf.number("atk"), elf.number("sp"), LeaderWeight);
    }
    const FieldMap& owned = findRow(baseInfo.userEquipments, group.text("equipment_id"));
    const FieldMap& gear = findRow(baseInfo.equipmentCatalog, owned.text("strEId"));
    addToTotals(gear.number("hp_up"), gear.number("atk_up"), gear.number("sp_up"), LeaderWeight);
}

void CardGoupInfo::addToTotals(int hp, int atk, int sp, int weight) {
    fightingPower += hp + (3 * atk + 4 * sp) * weight;
    totalHp += hp;
    totalAtk += atk;
    totalSp += sp;
}

void CardGoupInfo::showTotals() {
    addRow("FightingPower", "common/power.png", 0.6f, intToString(fightingPower), -80);
    addRow("HP", "common/hp.png", 0.6f, intToString(totalHp), -113);
    addRow("AT", "common/at.png", 0.6f, intToString(totalAtk), -146);
    addRow("SP", "common/sp.png", 0.6f, intToString(totalSp), -179);
}
