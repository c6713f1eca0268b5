/*
 * Draws the strip of the player's resources above a scene and reacts to taps on it. nextScene
 * decides in create which icons, bars, buttons and figures exist; labels that are not built stay
 * null. The figures are read from baseInfo.gameUserInfo and redrawn when ServiceBase::BookedNotice
 * arrives, so the purchase callbacks need only report errors. Taps from both menus come to
 * menuCallBack, which tells the buttons apart by tag.
 */
#include "home/ResourceLayer.h"

#include <iterator>

#include "engine/base/Notices.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ConsumeService.h"
#include "home/MainLayer.h"
#include "home/MoneyService.h"
#include "home/RankList.h"
#include "shop/RechargeValue.h"
#include "shop/Shop.h"

namespace {

// Values run on from -19 to -14, and Figure begins at -13. A further button at the end would share
// a tag with PointsFigure.
enum Button { ExploitBar = -19, MoveBar, PlusGold, PlusReel, PlusMove, PlusMoney };
enum Figure { PointsFigure = -13, GoldFigure, MoveFigure, MoneyFigure };
enum Column { MoveColumn = 1, MoneyColumn, GoldColumn, PointsColumn };

constexpr float LineY = 270;
constexpr float PlusY = 260;
constexpr int IconZ = 20;
constexpr int BarZ = 19;

constexpr float RefreshSeconds = 600;
constexpr float ReadSeconds = 2;
constexpr float FadeSeconds = 0.2f;

constexpr int FewMove = 20;
constexpr int MuchMove = 60;

/// The VIP level that each further purchase of move needs.
constexpr int VipLevels[] = {0, 0, 2, 4, 6, 8, 10, 12, 13, 14, 15};
// Handed to showErrorMsg as an error code when the VIP level does not allow the next purchase.
constexpr int VipLevelTooLow = -400;

float getIconX(int column) {
    // Columns are 190 apart: 1 to 4 give -275, -85, 105 and 295. The x values of plus buttons and
    // figures are written out in create and have to be moved by hand when this changes.
    return -465 + 190.0f * column;
}

/// Over whatever the current scene shows.
void openOnScene(BaseLayer* popUp, int z) {
    popUp->setPosition(568, 320);
    FactorManage::getScene()->addChild(popUp, z);
}

}  // namespace

ResourceLayer::ResourceLayer(NextScene nextScene) : nextScene(nextScene) {
    handOver();
}

void ResourceLayer::onEnter() {
    BaseLayer::onEnter();
    scene = FactorManage::getScene();
    if (scene) scene->resourceLayer = this;
    // Paired with stopObserving in onExit, so a layer off the stage is not called.
    notices::observe(this, &ResourceLayer::changeAll, ServiceBase::BookedNotice);
    // Leaving while the help panel is up could otherwise keep the flag false and the move bar
    // without effect.
    bMoveHelpReady = true;
    create();
}

void ResourceLayer::onExit() {
    BaseLayer::onExit();
    notices::stopObserving(this, ServiceBase::BookedNotice);
    // Another layer may have put itself here since, and its entry must stay.
    if (scene && scene->resourceLayer == this) scene->resourceLayer = nullptr;
}

void ResourceLayer::create() {
    removeAllChildren();
    // The labels were children and have just been removed, so the old pointers must not be used
    // again. showMove also relies on null to know that there is no move figure, as in the arena.
    goldLabel = moneyLabel = pointsLabel = moveLabel = maxMoveLabel = nullptr;
    barMenu = addMenu(-129, BarZ);
    buttonMenu = addMenu(-130, 30);

    const FieldMap& player = baseInfo.gameUserInfo;
    const bool town = nextScene == NextScene::Main;
    const bool arena = nextScene == NextScene::Arena;
    const bool story = nextScene == NextScene::Story;
    if (story) {
        addIcon(MoveColumn, "reel");
        addBar(MoveColumn);
        addPlus(-260, PlusReel);
        // Starts empty; the changeMove call below fills in text and colour.
        moveLabel = addFigure("", -192, MoveFigure);
    } else if (!arena) {
        addIcon(MoveColumn, "003");
        addBarButton(MoveColumn, MoveBar);
        addPlus(-260, PlusMove);
        moveLabel = addFigure("", -212, MoveFigure);
        // The x of 0 is only a start, since showMove puts this label behind the current figure.
        maxMoveLabel = addFigure(" / " + player.text("max_move"), 0, NoTag);
        schedule(&ResourceLayer::moveSetp, RefreshSeconds);
    }
    // Has to follow the creation of both labels, whose text and place it sets.
    changeMove();

    addIcon(MoneyColumn, "001");
    addIcon(GoldColumn, "002");
    if (!arena) {
        addBar(MoneyColumn);
        addBar(GoldColumn);
    }
    addPlus(-70, PlusMoney);
    // Only in town, as the shop that this button opens is given the parent as a MainLayer.
    if (town) addPlus(123, PlusGold);
    moneyLabel = addFigure(player.text("game_money"), -2, MoneyFigure);
    goldLabel = addFigure(player.text("game_gold"), 188, GoldFigure);

    // Town and story have no points column, so pointsLabel stays null there.
    if (town || story) return;
    addIcon(PointsColumn, arena ? "007" : "005");
    // In the arena there is no bar to tap, so the title ladder cannot be opened from this strip.
    if (!arena) addBarButton(PointsColumn, ExploitBar);
    pointsLabel = addFigure(player.text(arena ? "arena_usable_point" : "exploit_point"), 378, PointsFigure);
}

CustomMenu* ResourceLayer::addMenu(int touchPriority, int z) {
    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    addChild(menu, z);
    return menu;
}

void ResourceLayer::addIcon(int column, const std::string& name) {
    addImageSprite(this, "common/" + name + ".png", {getIconX(column), LineY}, IconZ, false);
}

void ResourceLayer::addBar(int column) {
    Sprite* bar = addImageSprite(this, "common/area.png", {getIconX(column) + 62, LineY}, BarZ, false);
    if (bar) bar->setColor(getBarColor());
}

void ResourceLayer::addBarButton(int column, int tag) {
    CustomMenuItem* bar =
        createPngPressItem(this, "common/area", &ResourceLayer::menuCallBack, {getIconX(column) + 62, LineY});
    bar->setColor(getBarColor());
    barMenu->addChild(bar, 0, tag);
}

void ResourceLayer::addPlus(float x, int tag) {
    CustomMenuItem* plus = createPngPressItem(this, "common/+", &ResourceLayer::menuCallBack, {x, PlusY});
    plus->setScale(0.75f);
    buttonMenu->addChild(plus, 0, tag);
}

StrokeLabel* ResourceLayer::addFigure(const std::string& text, float x, int tag) {
    StrokeLabel* figure = addCenteredStrokeLabel(this, text, Color::White, 24, {x, LineY}, IconZ);
    figure->setTag(tag);
    return figure;
}

/// The town is bright, so its bars are darker.
Color ResourceLayer::getBarColor() const {
    return nextScene == NextScene::Main ? Color(150, 150, 150) : Color::White;
}

void ResourceLayer::changeGold() {
    resetStrokeLabelText(goldLabel, baseInfo.gameUserInfo.text("game_gold"));
}

void ResourceLayer::changeMoney() {
    resetStrokeLabelText(moneyLabel, baseInfo.gameUserInfo.text("game_money"));
}

void ResourceLayer::changeMove() {
    int move = baseInfo.gameUserInfo.number(getMoveKey());
    // Below 20 is pink, 20 to 60 white, and from 61 on sky blue. In a story the same bounds apply
    // to the reel.
    showMove(move < FewMove ? baseInfo.colorPink : move <= MuchMove ? Color::White : baseInfo.colorSkyBlue);
}

void ResourceLayer::changeExploit() {
    BasicScene* now = FactorManage::getScene();
    // Goes by the tag of the running scene, not by nextScene as create does; without a scene
    // exploit_point is shown.
    bool arena = now && now->getTag() == int(NextScene::Arena);
    resetStrokeLabelText(pointsLabel, baseInfo.gameUserInfo.text(arena ? "arena_usable_point" : "exploit_point"));
}

void ResourceLayer::changeAll() {
    changeGold();
    changeMoney();
    changeMove();
    changeExploit();
}

std::string ResourceLayer::getMoveKey() const {
    return nextScene == NextScene::Story ? "reel" : "move";
}

void ResourceLayer::showMove(Color color) {
    // changeAll and changeMove come here in the arena too, where no move figure is built.
    if (!moveLabel) return;
    moveLabel->textColor = color;
    resetStrokeLabelText(moveLabel, baseInfo.gameUserInfo.text(getMoveKey()));
    // Comes after the new text is set, because the width depends on it. The figure is centred, so
    // half its width leads to its right edge: at -212 and 40 wide, the maximum goes to -212 + 20 +
    // 29 = -163.
    if (maxMoveLabel)
        maxMoveLabel->setPosition(moveLabel->getPosition().x + moveLabel->getSize().width / 2 + 29, LineY);
}

/// The move refresh has changed the record in the meantime.
void ResourceLayer::moveSetp() {
    // Green marks a refreshed figure from 20 on. It lasts until the next changeMove picks white or
    // sky blue again.
    showMove(baseInfo.gameUserInfo.number("move") < FewMove ? baseInfo.colorPink : Color(0, 255, 0));
}

void ResourceLayer::menuCallBack(Node* button) {
    switch (button->getTag()) {
        case ExploitBar:
            return openOnScene(new RankList, 200);
        case MoveBar:
            return showMoveHelp();
        case PlusGold:
            // Added to the parent, beside this layer, so it does not vanish when create removes
            // the children.
            return getParent()->addChild(new Shop(dynamic_cast<MainLayer*>(getParent())), 100);
        case PlusReel:
            return openOnScene(new CustomMessageBox(getDictText(baseInfo.textDict, "GetReel")), 1);
        case PlusMove:
            return buyMove();
        case PlusMoney:
            RechargeValue::open();
            return;
    }
}

void ResourceLayer::showMoveHelp() {
    // A second tap while the panel is up does nothing.
    if (!bMoveHelpReady) return;
    bMoveHelpReady = false;
    // Due after 2 + 0.2 seconds, just when the panel's own actions have run out; both use the same
    // constants and should go on doing so.
    scheduleOnce(&ResourceLayer::schedulecallfunback, ReadSeconds + FadeSeconds);

    Sprite* panel = Sprite::create("levelup/bg.png");
    addChild(panel, IconZ);
    float y = 180;
    for (const char* key : {"showmove1", "showmove2", "showmove3"}) {
        Label* line = createLabel(getPlistText("plist/arena.plist", key), Color::White, 24);
        line->setPosition(250, y);
        // The line waits and fades in step with the panel, which removes itself at the end and
        // takes its lines along.
        line->runAction(Action::sequence({Action::wait(ReadSeconds), Action::fadeOut(FadeSeconds)}));
        panel->addChild(line);
        y -= 60;
    }
    panel->runAction(Action::sequence({Action::wait(ReadSeconds), Action::fadeOut(FadeSeconds), Action::removeSelf()}));
}

void ResourceLayer::buyMove() {
    const int bought = ConsumeService::getBought(Consumption::Move);
    // The count of purchases made is the index for the next one, so the table's 11 entries allow
    // 11 purchases, and this check keeps the index in range.
    if (bought >= int(std::size(VipLevels))) return ErrorManage::showErrorMsg(errors::NoMorePurchases);
    // After 3 purchases entry 3 applies, so the fourth needs level 4; the first two need none.
    if (baseInfo.vipLevel < VipLevels[bought]) return ErrorManage::showErrorMsg(VipLevelTooLow);
    // The request goes out only from consumeCallMeBack, which is handed over here.
    askToBuy(Consumption::Move, {this, &ResourceLayer::consumeCallMeBack});
}

void ResourceLayer::consumeCallMeBack() {
    ask(Asker::Player, &ResourceLayer::consumeMoneyCallback, &ConsumeService::consumeMoney, int(Consumption::Move));
}

void ResourceLayer::consumeMoneyCallback() {
    ErrorManage::reportError(ConsumeService::errorCode);
}

void ResourceLayer::callMeBack(int choice) {
    if (choice == 2) ErrorManage::showMsg(getDictText(baseInfo.textDict, "Waiting"));
    // Only choice 0 goes on to the exchange; 2 has shown its message above, and other values do
    // nothing.
    if (choice != 0) return;
    ask(Asker::Player, &ResourceLayer::moneyToMoveCallback, &MoneyService::moneyToMove,
        baseInfo.gameUserInfo.text("user_id"));
}

void ResourceLayer::moneyToMoveCallback() {
    // The changed amounts are booked in MoneyService, so nothing is redrawn here.
    ErrorManage::reportError(MoneyService::errorCode);
}
