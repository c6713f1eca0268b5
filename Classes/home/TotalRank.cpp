#include "home/TotalRank.h"

#include <algorithm>

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/RankService.h"

/// What makes a ranking: its tab, how the server calls it, and what it tells of each player.
struct TotalRank::Kind {
    ENUM_TOTARANK_ tab;
    const char* picture;
    float y;
    int type;
    const char* icon;
    const char* value;
    const char* caption;
    const char* text;
};

namespace {

constexpr const char* Texts = "plist/totalrank.plist";
constexpr Size ListSize{737, 350};
constexpr Point ListPlace{-371, -251};
constexpr Point PlayerPlace{-438, -295};
constexpr float RowGap = 4.5f;
constexpr float PlaceX = 76;
/// A long name pushes the value to the right, as far as the row allows.
constexpr float NameRoom = 290;
constexpr float OwnLineEnd = 464;

constexpr Color ValueColor{161, 255, 37};
constexpr Color PlaceColor{159, 255, 34};

std::string getFrame(const std::string& cardId) {
    return std::string("cards/headborder") + (cardId.size() < 4 ? '1' : cardId[3]) + ".png";
}

}  // namespace

const TotalRank::Kind& TotalRank::getKind(int tab) {
    static constexpr Kind kinds[] = {
        {TOTARANK_EXPLOIT, "rank/exploit", 45, 1, "common/005.png", "exploitPoint", "Title", "exploitTitle"},
        {TOTARANK_ARENA, "rank/arena", -42, 3, "common/007.png", "arenaPoint", "Title", "arenaTitle"},
        {TOTARANK_POWER, "rank/power", -129, 2, "common/009.png", "power", "Guild", "guild"},
    };
    return tab == TOTARANK_EXPLOIT ? kinds[0] : tab == TOTARANK_ARENA ? kinds[1] : kinds[2];
}

TotalRank::TotalRank(int touchPriority, bool fromHome) : fromHome(fromHome) {
    this->touchPriority = touchPriority;
}

void TotalRank::onEnter() {
    enterPopup();
    addFrame();
    initialize();
    createScrollView();
    enterAction(this);
    menuCallback(tabMenu->getChildByTag(fromHome ? TOTARANK_EXPLOIT : TOTARANK_ARENA));
}

void TotalRank::addFrame() {
    Sprite* background = Sprite::create("rank/spbg.png");
    background->setScale(0.9f, 1);
    addChild(background);
    backgroundSize = background->getSize();
    rowSize = Sprite::create("worldrank/row.png")->getSize();
    addImageSprite(background, "rank/wordrank.png", {backgroundSize.width / 2 - 174, backgroundSize.height / 2 + 245},
                   0, false);
    addPopupMenu(20)->addChild(createPngPressItem(this, "common/close", &TotalRank::close, {370, 218}));
}

void TotalRank::initialize() {
    tabMenu = addPopupMenu(60);
    for (int tab : {TOTARANK_EXPLOIT, TOTARANK_ARENA, TOTARANK_POWER}) {
        const Kind& kind = getKind(tab);
        CustomMenuItem* button = createPngMenuItem(this, kind.picture, &TotalRank::menuCallback, {-439, kind.y});
        button->setVisible(fromHome);
        tabMenu->addChild(button, 0, tab);
        rankings[tab].container = Layer::create();
    }
}

void TotalRank::createScrollView() {
    scrollView = BarScrollView::create(ListSize);
    scrollView->setDelegate(this);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setTouchPriority(touchPriority - 1);
    scrollView->setPosition(ListPlace);
    addChild(scrollView, 10);
}

void TotalRank::menuCallback(Node* item) {
    getDataOk(ENUM_TOTARANK_(item->getTag()));
    auto* button = static_cast<MenuItem*>(item);
    tabMenu->setSelectedItem(button);
    button->select();
    if (rankings[currentTab].loaded)
        setScrollContainerAndOffset(currentTab);
    else
        request();
}

/// Rows of a tab that the player leaves are built no further.
void TotalRank::getDataOk(ENUM_TOTARANK_ tab) {
    if (tab == currentTab) return;
    unschedule(&TotalRank::createSpriteRow);
    currentTab = tab;
}

void TotalRank::request() {
    RankService* service = RankService::getInstance();
    if (!service->getTotalRankByType(getKind(currentTab).type)) return;
    requestedTab = currentTab;
    startCheckState(&TotalRank::getTotalRankByTypeCallback, nullptr, service, true);
}

void TotalRank::getTotalRankByTypeCallback() {
    if (RankService::errorCode > 0) return ErrorManage::showErrorMsg(RankService::errorCode);
    if (requestedTab != currentTab) {
        // The player has gone on to another tab, which could not be asked for meanwhile.
        if (!rankings[currentTab].loaded) request();
        return;
    }
    buildRows = RankService::vresult;
    nextRow = 0;
    Ranking& ranking = rankings[currentTab];
    ranking.player = RankService::playerInfo;
    ranking.loaded = false;
    ranking.container->removeAllChildren();
    ranking.container->setSize({rowSize.width, (rowSize.height + RowGap) * float(buildRows.size())});
    setScrollContainerAndOffset(currentTab);
    schedule(&TotalRank::createSpriteRow, 0.002f);
}

void TotalRank::setScrollContainerAndOffset(ENUM_TOTARANK_ tab) {
    const Ranking& ranking = rankings[tab];
    addChild(showPlayerInfo(ranking.player), 10);
    scrollView->setContainer(ranking.container);
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y}, false);
}

void TotalRank::createSpriteRow() {
    Ranking& ranking = rankings[currentTab];
    if (nextRow == buildRows.size()) {
        ranking.loaded = true;
        unschedule(&TotalRank::createSpriteRow);
        return;
    }
    const FieldMap& player = buildRows[nextRow];
    const float height = rowSize.height + RowGap;
    Sprite* row = Sprite::create("worldrank/row.png");
    row->setAnchor({0, 0.5f});
    row->setPosition(0, float(buildRows.size() - nextRow) * height - height / 2);
    ranking.container->addChild(row);

    const Kind& kind = getKind(currentTab);
    const float upper = rowSize.height / 2 + 22;
    const float lower = rowSize.height / 2 - 23;
    addRankBadge(row, player.number("rank"), {PlaceX, rowSize.height / 2}, {54, rowSize.height / 2 + 4});
    addHead(row, player.text("cardID"));
    StrokeLabel* name = addStrokeLabelAt(row, player.text("userName"), Color::White, 24, {242, upper}, 0);
    shrinkToWidth(name, NameRoom);
    addValue(row, player, {std::max(405.f, name->getBoundingBox().right() + 8), upper});
    addPlistCaptionRow(row, Texts, kind.caption, player.text(kind.text), {241, lower}, Color::White,
                       baseInfo.colorYellow);
    ++nextRow;
}

void TotalRank::addHead(Node* row, const std::string& cardId) {
    Sprite* frame = addImageSprite(row, getFrame(cardId), {174, rowSize.height / 2}, 0, false);
    if (frame && cardId.size() >= 4) addImageSprite(frame, getCardHeadPath(cardId, false), {48, 48}, -1, false);
}

Layer* TotalRank::showPlayerInfo(const FieldMap& player) {
    if (playerLayer) playerLayer->removeFromParent();
    playerLayer = Layer::create();
    playerLayer->setPosition(PlayerPlace);

    auto* card = new FrontCard(false, true);
    card->cardId = baseInfo.headCardId;
    card->setPosition(backgroundSize.width / 2 - 358, backgroundSize.height / 2 + 174);
    card->initShowCard(true, 0, false);
    card->setScale(1.2f);
    playerLayer->addChild(card);

    const Kind& kind = getKind(currentTab);
    const bool untitled = currentTab != TOTARANK_POWER && player.text(kind.value) == "0";
    StrokeLabel* name =
        addStrokePairValue(playerLayer, getPlistText(Texts, "NickName"), baseInfo.gameUserInfo.text("user_name"),
                           {213, 481}, Color::White, baseInfo.colorYellow, 24);
    shrinkToWidth(name, OwnLineEnd - name->getPosition().x);
    addPlistCaptionRow(playerLayer, Texts, "Rank", player.text("rank"), {472, 481}, Color::White, PlaceColor);
    addValue(playerLayer, player, {210, 442});
    addPlistCaptionRow(playerLayer, Texts, kind.caption, untitled ? "" : player.text(kind.text), {472, 442},
                       Color::White, baseInfo.colorYellow);
    return playerLayer;
}

/// What the ranking goes by, behind its icon.
void TotalRank::addValue(Node* parent, const FieldMap& player, Point point) {
    const Kind& kind = getKind(currentTab);
    if (Sprite* icon = addImageSprite(parent, kind.icon, point, 0, false)) {
        icon->setAnchor({0, 0.5f});
        icon->setScale(0.8f);
        point.x += icon->getSize().width + 6;
    }
    addStrokeLabelAt(parent, player.text(kind.value), ValueColor, 24, point, 0);
}
