/*
 * Builds one long-lived panel from the session record and redraws parts of it as the record
 * changes. The constructor makes all the parts once; later calls write to baseInfo first and then
 * refresh the labels, bar or head from it, so the record stays the source of what is shown.
 * Notices trigger the same refreshes. Screens pass the panel on through addToParent, which changes
 * title and card group if the scene's tag has changed. Static setters work without a panel, too:
 * they update the record and skip the drawing.
 */
#include "login/PlayerInfo.h"

#include <algorithm>

#include "battle/FrontCard.h"
#include "cards/CardGoupInfo.h"
#include "cards/CardGroupLayer.h"
#include "engine/base/Notices.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/NumberSprite.h"

namespace {

constexpr int TouchPriority = -130;
/// From where the name and the title begin to the end of their plate.
constexpr float NameRoom = 130;
// The largest scale for a name; longer names get a smaller one from fitName.
constexpr float NameScale = 0.95f;
enum Tag { HeadTag, TitleTag, VipTag, NameTag };

int sceneTag() {
    BasicScene* scene = FactorManage::getScene();
    return scene ? scene->getTag() : Node::NoTag;
}

bool isArena() {
    return FactorManage::isAt(NextScene::Arena);
}

const std::string& titleText() {
    return baseInfo.gameUserInfo.text(isArena() ? "arena_title" : "exploit_title");
}

// A label 200 wide gets 130 / 200 = 0.65, while one 100 wide would get 1.3 and is held at 0.95.
// Short names are thus never blown up to fill the plate.
void fitName(Node* label) {
    label->setScale(std::min(NameScale, NameRoom / label->getSize().width));
}

Point middleOf(const Node* node) {
    return {node->getSize().width / 2, node->getSize().height / 2};
}

/// Shows the panel on the screen that it has just left, while that one still fades out.
class PanelEcho : public Node {
public:
    // The reference is weak, so an echo that outlives the panel draws nothing instead of reaching
    // for a dead node.
    explicit PanelEcho(Node* panel) : panel(panel) {}

    void visit(Painter& painter) override {
        if (panel) panel->visit(painter);
    }

private:
    Weak<Node> panel;
};

}  // namespace

PlayerInfo* PlayerInfo::getInstance() {
    // The reference that comes with `new` is held until removeself releases it, which is why the
    // panel survives without a parent.
    if (!pRet) pRet = new PlayerInfo;
    return pRet;
}

void PlayerInfo::removeself() {
    if (!pRet) return;
    pRet->removeFromParent();
    pRet->release();
    // Cleared so that the next getInstance builds a new panel from the record of that moment.
    pRet = nullptr;
}

// It counts as running from here on, whatever parents come and go: its own hooks do not reach the parts.
PlayerInfo::PlayerInfo() : titleSceneTag(sceneTag()) {
    registerTouch(TouchPriority, true);
    notices::observe(this, &PlayerInfo::addVip, ServiceBase::VipNotice);
    notices::observe(this, &PlayerInfo::freshlabel, ServiceBase::BookedNotice);
    notices::observe(this, &PlayerInfo::setGroup, CardsNotice);
    // Called on the base directly, because this class overrides onEnter with an empty body.
    Sprite::onEnter();
    setPicture("playerinfo/playerhead.png");
    setAnchor({0, 1});
    setTag(0);
    // The order matters: addHead writes the deck's name on the button made here, and addProgress
    // fills the level label made in addPart.
    addMenu();
    addPart();
    addHead();
    addProgress();
}

void PlayerInfo::addMenu() {
    CustomMenu* menu = CustomMenu::create(TouchPriority - 1);
    menu->setPosition(getSize().width / 2, 0);
    addChild(menu, 100);
    deckButton = createPngMenuItem(this, "playerinfo/cardgroup", &PlayerInfo::menuCallback, {-24, -2});
    deckButton->setAnchor({0, 0.5f});
    menu->addChild(deckButton);
}

void PlayerInfo::addPart() {
    const Point middle = middleOf(this);
    Sprite* plate = Sprite::create("playerinfo/playername.png");
    plate->setPosition(middle + Point(102, 12));
    addChild(plate, -1);
    nameLabel = addCenteredStrokeLabel(plate, baseInfo.gameUserInfo.text("user_name"), Color::White, 22,
                                       middleOf(plate) + Point(-40, 10), 50);
    nameLabel->setAnchor({0, 0.5f});
    // Fitted right after the text is set, because the scale depends on the label's width.
    fitName(nameLabel);
    nameLabel->setTag(NameTag);
    addVip();
    titleLabel = addCenteredStrokeLabel(plate, titleText(), {255, 255, 0}, 18, middleOf(plate) + Point(-40, -18), 0);
    titleLabel->setAnchor({0, 0.5f});
    titleLabel->setTag(TitleTag);
    shrinkToWidth(titleLabel, NameRoom);

    Sprite* badge = Sprite::create("playerinfo/level.png");
    badge->setPosition(middle + Point(-38, -38));
    addChild(badge, 100);
    levelLabel =
        addCenteredStrokeLabel(badge, baseInfo.gameUserInfo.text("level"), Color::White, 24, middleOf(badge), 0);
}

void PlayerInfo::addVip() {
    if (baseInfo.vipLevel < 1) return;
    // This runs again with every notice it observes and with every freshlabel, so the old number
    // has to go or the new one would lie on top of it.
    removeChildByTag(VipTag);
    NumberSprite* number = NumberSprite::create();
    number->createByNum(baseInfo.vipLevel, "", "lv", 64, 12, false);
    number->setPosition(174, -2);
    number->setScale(0.32f);
    addChild(number, 50, VipTag);
    number->showLeft();
    if (Sprite* badge = addImageSprite(number, "shop/vip.png", {-94, -6}, 1, false)) badge->setScale(1.75f);
}

void PlayerInfo::addHead() {
    const FieldMap group = getCurrentCardGroup(isArena());
    // Without a card group the panel starts with neither head nor deck name; setGroup can add them
    // later.
    if (group.empty()) return;
    updateHead();
    addDeckName(group.text("name"));
}

void PlayerInfo::addDeckName(const std::string& name) {
    deckNameLabel = addCenteredStrokeLabel(deckButton, name, Color::White, 18, middleOf(deckButton), 1);
    // Leaves 5 units free on either side of the button.
    shrinkToWidth(deckNameLabel, deckButton->getSize().width - 10);
}

void PlayerInfo::addProgress() {
    const Point middle = middleOf(this);
    if (Sprite* icon = addImageSprite(this, "common/006.png", middle + Point(38, -31), 10, false)) icon->setScale(0.6f);
    if (Sprite* bar =
            addImageSprite(this, "demontower/elvesfeed/progressbackground.png", middle + Point(100, -32), 0, false))
        bar->setScale(0.55f, 0.6f);
    // Placed and scaled exactly like its background above, which lies at 0. The bar is at 9, and
    // the icon and the numbers at 10 stay in front of both.
    expBar = ProgressBar::create("demontower/elvesfeed/progress.png");
    expBar->setPosition(middle + Point(100, -32));
    expBar->setScale(0.55f, 0.6f);
    addChild(expBar, 9);
    expLabel = addCenteredStrokeLabel(this, "", Color::White, 18, middle + Point(110, -31), 10);
    showProgress();
}

void PlayerInfo::addToParent(Node* node, int zOrder, int tag) {
    if (!node) return;
    node->addChild(this, zOrder, tag);
    // Comes after the panel has its new parent. On a scene with the same tag as before it leaves
    // title and deck as they are.
    updateTitle();
}

// What it shows

void PlayerInfo::freshlabel() {
    resetStrokeLabelText(nameLabel, baseInfo.gameUserInfo.text("user_name"));
    // A new text has a new width, so the scale is worked out afresh.
    fitName(nameLabel);
    resetStrokeLabelText(titleLabel, titleText());
    shrinkToWidth(titleLabel, NameRoom);
    addVip();
    showProgress();
}

void PlayerInfo::updateTitle() {
    // The tag stands for the screen last shown. Equal tags mean the same title and group, which
    // saves rebuilding the head and the deck name.
    if (titleSceneTag == sceneTag()) return;
    titleSceneTag = sceneTag();
    resetStrokeLabelText(titleLabel, titleText());
    shrinkToWidth(titleLabel, NameRoom);
    setGroup();
}

void PlayerInfo::setGroup() {
    if (deckNameLabel) deckNameLabel->removeFromParent();
    // Reset before the early return below, so that the pointer does not outlive the label when
    // there is no current group.
    deckNameLabel = nullptr;
    const int index = getCurrentCardGroupIndex(isArena());
    if (index < 0) return;
    const FrontCard* leader = findGroupLeader(index);
    // An empty id stands for a group without a leader; setHead then clears the head card in the
    // record.
    setHead(leader ? leader->ucardId : "");
    addDeckName(getCardGroup(index).text("name"));
}

void PlayerInfo::updateHead() {
    // The head is replaced, not changed: the old one is found by its tag and removed first.
    removeChildByTag(HeadTag);
    FrontCard* head = rowParts::createHead(baseInfo.headCardId);
    head->setPosition(middleOf(this));
    head->setScale(1.2f);
    addChild(head, 0, HeadTag);
}

void PlayerInfo::setHead(const std::string& ucardId) {
    const FrontCard* leader = findUserCard(ucardId);
    // Translates the id of the player's own card into the id of the card it shows. An id that
    // findUserCard does not know gives "", and the record is updated even if there is no panel.
    baseInfo.headCardId = leader ? leader->cardId : "";
    if (pRet) pRet->updateHead();
}

void PlayerInfo::updateExpProgressAndLevel(const std::string& level, const std::string& curExp,
                                           const std::string& requiredExp) {
    FieldMap& player = baseInfo.gameUserInfo;
    player["level"] = level;
    player["cur_exp"] = curExp;
    player["cur_requiredexp"] = requiredExp;
    // Reads the three values back from the record, so they have to be stored before this call.
    showProgress();
}

void PlayerInfo::showProgress() {
    const FieldMap& player = baseInfo.gameUserInfo;
    resetStrokeLabelText(levelLabel, player.text("level"));
    expBar->setPercentage(getExpPercentage());
    resetStrokeLabelText(expLabel, getKUnit(player.text("cur_exp")) + " / " + getKUnit(player.text("cur_requiredexp")));
}

std::string PlayerInfo::getGroupID() {
    return baseInfo.gameUserInfo.text(isArena() ? "arena_group_id" : "user_group_id");
}

void PlayerInfo::setGroupID(const std::string& groupId) {
    // Arena and ordinary play keep separate entries, so a change in one leaves the other's group
    // alone.
    baseInfo.gameUserInfo[isArena() ? "arena_group_id" : "user_group_id"] = groupId;
    const FrontCard* leader = findGroupLeader(getCurrentCardGroupIndex(isArena()));
    setHead(leader ? leader->ucardId : "");
    // setHead has already drawn the head; this call also renews the deck's name on the button.
    if (pRet) pRet->setGroup();
}

// Cuts off and does not round: 999 stays "999", 1250 gives "1.2K", 1999 gives "1.9K", 9050 gives
// "9K" as its hundreds are 0, and 15300 gives "15K" as the decimal is kept below 10000 alone.
std::string PlayerInfo::getKUnit(const std::string& number) {
    const int value = stringToInt(number);
    if (value <= 999) return number;
    std::string thousands = intToString(value / 1000);
    const int hundreds = value % 1000 / 100;
    if (value <= 9999 && hundreds != 0) thousands += "." + intToString(hundreds);
    return thousands + "K";
}

float PlayerInfo::getExpPercentage() {
    const float required = float(baseInfo.gameUserInfo.number("cur_requiredexp"));
    // A requirement of 0 or less counts as a full bar and avoids the division. Otherwise 150 of
    // 600 gives 25; the result is not capped here, so more experience than required gives over
    // 100.
    return required > 0 ? float(baseInfo.gameUserInfo.number("cur_exp")) * 100 / required : 100;
}

// Touches

Rect PlayerInfo::rect() const {
    // The anchor is the upper left corner, so the panel reaches from minus its height up to 0.
    return {0, -getSize().height, getSize().width, getSize().height};
}

bool PlayerInfo::containsTouchLocation(const Touch* touch) const {
    return rect().contains(toLocalFromAnchor(touch->getLocation()));
}

bool PlayerInfo::onTouchBegan(Touch* touch) {
    if (!canBeTouched() || !containsTouchLocation(touch)) return false;
    BasicScene* scene = FactorManage::getScene();
    // The touch is still claimed when a sheet is open or there is no scene, but nothing opens.
    if (openStatus || !scene) return true;
    auto* sheet = new CardGoupInfo;
    sheet->setPosition(568, 320);
    scene->addChild(sheet, 400);
    return true;
}

void PlayerInfo::menuCallback() {
    // The layer hangs beside the panel and ten levels above it, so the panel needs a parent at
    // this moment.
    getParent()->addChild(new CardGroupLayer(TouchPriority - 2), getZ() + 10);
}

// The next screen takes the panel as the fade begins, and the old one would be without it for its last moments.
void PlayerInfo::onExit() {
    // An echo is needed during a fade alone; at other times the old screen does not stay in view.
    if (!getParent() || !Director::get().isFading()) return;
    const Node* root = getParent();
    while (root->getParent()) root = root->getParent();
    // The topmost ancestor tells which scene is being left. If it is not the running one, the echo
    // takes the panel's place there at the same height.
    if (root != Director::get().getRunningScene()) getParent()->addChild(make<PanelEcho>(this), getZ());
}
