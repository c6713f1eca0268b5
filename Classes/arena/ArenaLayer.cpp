/*
 * Builds the arena screen once and then refills it from the server's answers and from battles.
 * onEnter makes the labels, columns and buttons and asks for the opponents; AllReviewCallback
 * fills everything through addCardCallback if the screen is bare or outdated, and otherwise renews
 * just the round, the looks and the fights left. A battle goes round this path: it writes
 * fightInfo and opponentList itself and then calls reviewInfo.
 */
#include "arena/ArenaLayer.h"

#include <algorithm>
#include <utility>

#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "battle/FightService.h"
#include "engine/base/Notices.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ResourceLayer.h"
#include "login/PlayerInfo.h"

namespace {

constexpr int FightBuyingVipLevel = 6;
constexpr int RestBuyingVipLevel = 8;
constexpr int ResourceBarTag = 2001;
constexpr float StripY = -280;

/// The first record of a difficulty level, an empty one when there is none.
FieldMap findLevel(const FieldMapList& records, const std::string& key, int level) {
    const auto found = std::ranges::find(records, level, [&](const FieldMap& record) { return record.number(key); });
    return found == records.end() ? FieldMap() : *found;
}

}  // namespace

void ArenaLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(-1, true);
    addImageSprite(this, "arena/arena.jpg", {0, 0}, 0, true);
    addImageSprite(this, "arena/arena.png", {0, 287}, 1, true);
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 3, 0);
    panel->setPosition(-563, 315);
    addStrip();
    // Has to come before addBtn, because it measures pictureWidth, on which getColumnX depends.
    // With a picture 300 wide the columns begin at 0, 320 and 640; unmeasured they would be just
    // 20 apart.
    addPanels();
    addBtn();
    // The starting point for showPurchases, which ends the rest when this count has grown. It is
    // taken before the notices are observed, so rests bought earlier do not pass for new ones.
    restsBought = baseInfo.consumeLimits.number("jjc_time_num");
    notices::observe(this, &ArenaLayer::showPurchases, ServiceBase::BookedNotice);
    // This notice and the next do no more than set a flag; the request for news is left to the
    // tick of the round's clock.
    notices::observe(this, &ArenaLayer::markOutdated, FightService::ArenaNotice);
    notices::observe(this, &ArenaLayer::markOutdated, ServiceBase::LateNotice);
    getOpponents();
}

void ArenaLayer::onEntered() {
    BaseLayer::onEntered();
    if (baseInfo.gameUserInfo.text("user_group_id") != baseInfo.gameUserInfo.text("arena_group_id"))
        ErrorManage::showMsg(getArenaText("NoSameGroup"));
}

void ArenaLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
    notices::stopObserving(this, ServiceBase::BookedNotice);
    notices::stopObserving(this, FightService::ArenaNotice);
    releaseRememberedTextures();
}

/// The gaps between captions and values are for the buttons that buy more.
void ArenaLayer::addStrip() {
    addImageSprite(this, "arena/limitshow.png", {0, StripY}, 0, true);
    float x = -368;
    const auto add = [&](const char* key, float toValue, float toNext) {
        // Each value is placed from the measured end of its caption, so a longer text pushes all
        // that follows to the right. If the first caption is 80 wide, x becomes -288, its value
        // stands at -276 and the next caption begins at -138.
        x += addStrokeLabelAt(this, getArenaText(key), Color::White, 24, {x, StripY}, 2)->getSize().width;
        StrokeLabel* value = addStrokeLabelAt(this, "", BaseInfo::colorYellow, 24, {x + toValue, StripY}, 2);
        x += toNext;
        return value;
    };
    refreshLabel = add("Times", 12, 150);
    fightTimesLabel = add("FightTimes", 38, 104);
    coldLabel = add("ColdTimes", 58, 0);
}

void ArenaLayer::addPanels() {
    Sprite* infoPanel = Sprite::create("arena/messageshow.png");
    infoPanel->setAnchor({0, 0});
    infoPanel->setPosition(-398, 145);
    addChild(infoPanel, 2);
    const float middle = infoPanel->getSize().height / 2;
    if (Sprite* icon = addImageSprite(infoPanel, "common/rank.png", {55, middle}, 0, false)) icon->setAnchor({0, 0.5f});
    rankLabel = addStrokeLabelAt(infoPanel, "", Color::White, 24, {103, middle}, 0);

    pictureWidth = textures::getSize("arena/1.jpg").width;
    for (int column = 0; column < OpponentCount; ++column) {
        addImageSprite(this, "arena/1.jpg", {-388 + getColumnX(column) + pictureWidth / 2, -55}, 1, true);
        // The texts of an opponent get a node of their own, so that addPlayerInfo can clear them
        // without removing the picture behind.
        columns[column] = Node::create();
        columns[column]->setPosition(-288 + getColumnX(column), 0);
        addChild(columns[column], 2);
    }
}

// Buttons count from the upper right corner.
void ArenaLayer::addBtn() {
    arenaMenu = CustomMenu::create();
    addChild(arenaMenu, 3);
    const Method<Node*> tapped = &ArenaLayer::menuCallBack;
    const auto add = [&](const std::string& base, Point point, int tag) {
        CustomMenuItem* button = createPngPressItem(this, base, tapped, point);
        arenaMenu->addChild(button, 0, tag);
        return button;
    };
    add("common/return", {-48, -48}, Home);
    arenaMenu->addChild(createPngCaptionItem(this, "worldrank/myrank", tapped, getArenaText("Rule"), {-1056, -520}), 0,
                        Rules);

    // The doors are spaced by the height of the first: at 60 high the pitch is 68, and they stand
    // at -190, -258, -326 and -394.
    const float doorPitch = add("arena/fight", {-82, -190}, Challenges)->getSize().height + 8;
    add("arena/playback", {-82, -190 - doorPitch}, Replays);
    add("arena/rank", {-82, -190 - 2 * doorPitch}, Ranking);
    add("arena/change", {-82, -190 - 3 * doorPitch}, PointShop);

    for (int column = 0; column < OpponentCount; ++column) {
        // The tag is the opponent's level, 1 to 3, which menuCallBack hands to fightStart as it
        // is.
        add("arena/challenge", {-763 + getColumnX(column), -555}, column + 1)->setAnchor({0.5f, 0});
        // All look buttons share one tag, so the opponent's number travels in itemNumber.
        CustomMenuItem* look = add("cards/card", {-839 + getColumnX(column), -360}, Look);
        look->itemNumber = column + 1;
        addCenteredStrokeLabel(look, getArenaText("SeeCards"), Color::White, 24, {look->getSize().width / 2, 36}, 1);
    }
    addVipButtons();
}

/// As soon as his level brings them, which he may pay for in the arena.
void ArenaLayer::addVipButtons() {
    const auto add = [this](int vipLevel, const char* base, float x, Button tag) {
        // This runs again after each purchase, as the level may have risen. A button that is
        // already in the menu is found by its tag and not added twice.
        if (baseInfo.vipLevel < vipLevel || arenaMenu->getChildByTag(tag)) return;
        arenaMenu->addChild(createPngPressItem(this, base, &ArenaLayer::menuCallBack, {x, -600}), 0, tag);
    };
    const float plusX = -821 + getColumnX(1);
    add(FightBuyingVipLevel, "common/+", plusX, BuyFight);
    add(RestBuyingVipLevel, "common/-", plusX + 206, ClearCoolDown);
}

void ArenaLayer::getOpponents(Asker asker) {
    // Set before the request goes out, so that the clock's tick does not send a second one while
    // this is under way.
    newsAsked = true;
    ask(asker, &ArenaLayer::AllReviewCallback, &ArenaService::getOpponent);
}

/// In a new round the looks must be paid for again. The opponents stay.
void ArenaLayer::AllReviewCallback() {
    newsAsked = ArenaService::errorCode == errors::NoReply;  // it is asked again, unseen
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    // The exchange stands first so that the flag is cleared even when the screen is bare; in the
    // other order the first filling would leave it set and the clock would soon ask again. After
    // an error this line is not reached, and the arena stays outdated.
    if (std::exchange(outdated, false) || isBare()) return addCardCallback();
    resortVmapNum(ArenaService::vNumresult);
    startRound(stringToInt(ArenaService::leftTime));
    showFightTimes();
}

bool ArenaLayer::isBare() const {
    // The bar is added with the first successful answer and not before, so its absence shows that
    // none has come.
    return !getChildByTag(ResourceBarTag);
}

void ArenaLayer::addCardCallback() {
    if (isBare()) {
        auto* bar = new ResourceLayer(NextScene::Arena);
        bar->setPosition(-110, -90);
        addChild(bar, 2, ResourceBarTag);
    }
    if (BasicScene* scene = FactorManage::getScene()) scene->changeAll();
    const std::string& rank = ArenaService::result.text("exploit_rank");
    // The server sends "0" for a player without a rank, which is shown as words.
    showRank(rank == "0" ? getArenaText("NoRank") : rank);
    startRound(stringToInt(ArenaService::leftTime));
    startRest(stringToInt(ArenaService::coldTime));
    showFightTimes();
    opponentList = ArenaService::vresult;
    resortVmapNum(ArenaService::vNumresult);
    // Comes after opponentList has been replaced, since the columns are drawn from it.
    addPlayerInfo();
}

void ArenaLayer::reviewInfo(bool won) {
    logEvent("arena", (won ? "battlewin_" : "battlelose_") + intToString(lastTag));
    // The battle has brought the news itself, so a mark set by its notice is taken back; otherwise
    // the clock would ask for the same again.
    outdated = false;
    startRound(fightInfo.number("arena_time"));
    showFightTimes();
    // The round and the fights left are renewed for every outcome. With any other status the rank
    // and the opponents stay as they are.
    if (fightInfo.text("status") != "1") return;
    if (BasicScene* scene = FactorManage::getScene()) scene->changeAll();
    PlayerInfo::getInstance()->freshlabel();
    showRank(fightInfo.text("exploit_rank"));
    addPlayerInfo();
}

void ArenaLayer::showRank(const std::string& rank) {
    resetStrokeLabelText(rankLabel, rank);
    shrinkToWidth(rankLabel, 72);
}

void ArenaLayer::showFightTimes() {
    // A missing number leaves the label empty, so that it is not mistaken for no fights left. A
    // negative one is shown as 0.
    const bool isKnown = baseInfo.gameUserInfo.has("fight_times");
    const int left = std::max(baseInfo.gameUserInfo.number("fight_times"), 0);
    resetStrokeLabelText(fightTimesLabel, isKnown ? intToString(left) : "");
    shrinkToWidth(fightTimesLabel, 60);
}

/// Each opponent's power, and the points and the gold that a win brings.
void ArenaLayer::addPlayerInfo() {
    for (int level = 1; level <= OpponentCount; ++level) {
        Node* column = columns[level - 1];
        // Cleared before the opponent is looked up, so a level the server no longer names leaves
        // an empty column and not the old figures.
        column->removeAllChildren();
        const FieldMap opponent = findLevel(opponentList, "DifficultyLevel", level);
        if (opponent.empty()) continue;
        shrinkToWidth(addStrokeLabelAt(column, opponent.text("FightingPower"), {255, 219, 50}, 24, {0, 104}, 0), 124);
        addStrokeLabelAt(column, "20", {51, 255, 187}, 20, {0, -188}, 0);
        addStrokeLabelAt(column, "2000", {55, 255, 187}, 20, {0, -213}, 0);
    }
}

void ArenaLayer::resortVmapNum(const FieldMapList& counts) {
    // The records are put in order of level, whatever order they came in: level 2 goes to index 1.
    // A level without a record becomes an empty map, which isNeedTips takes as a sign to ask for
    // the arena.
    for (int level = 1; level <= OpponentCount; ++level) viewCounts[level - 1] = findLevel(counts, "level", level);
}
