// What all screens share, each thing once: dialogs, lists, numbers, short films, texts.

#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomBox.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/CustomInputBox.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/DropDownList.h"
#include "frame/widgets/Effects.h"
#include "frame/widgets/FireParticle.h"
#include "frame/widgets/NumberSprite.h"
#include "tour/Tour.h"

namespace {

// Shows the shared building blocks without the screens that use them: first the dialogs one by
// one, then the widgets together on a single board. Dialogs are laid over the current scene and
// closed again before the next opens. The board is opaque and carries its widgets as children, so
// taking it away clears nearly everything at once. Only the shared drop-down list has to be taken
// off separately.
constexpr Point Middle{568, 320};

/// Opens a pop-up, shows it, and presses its close button.
void showPopup(Tour& tour, const std::string& name, BasicPopLayer* popup) {
    popup->setPosition(Middle);
    FactorManage::getScene()->addChild(popup, 1000);
    tour.game.wait(1);
    tour.stop(name);
    // Calls the close action directly with the pop-up as its own sender, so the button's place,
    // which differs between dialogs, does not matter.
    popup->exitAction(popup);
    tour.game.wait(0.5f);
}

void showDialogs(Tour& tour) {
    // The purse is filled before the dialogs are built: with 30 money the price of 20 can be paid
    // and the price of 200 cannot, which gives both looks of the same box.
    baseInfo.gameUserInfo["game_gold"] = "12500";
    baseInfo.gameUserInfo["game_money"] = "30";
    tour.expectError();
    showPopup(tour, "message", new CustomMessageBox("Squire Rowan has reached his highest level."));
    showPopup(tour, "question", new CustomConfirmBox("Leave the guild Silver Harbour? Your merits there are lost."));
    showPopup(tour, "input", new CustomInputBox("Gift code", "Capital and small letters are the same.", false));
    showPopup(tour, "quantity", new CustomBox(20, 450, 12500, 3, Currency::Gold, -200));
    showPopup(tour, "price", new CustomConfirmBoxMoney("One more card group", "It costs", 20, Currency::Money, -173));
    showPopup(tour, "price-too-high",
              new CustomConfirmBoxMoney("Ten attempts", "They cost", 200, Currency::Money, -173));

    // showRule puts up its own pop-up and hands nothing back, so showPopup cannot serve here and
    // the close button is tapped.
    FactorManage::showRule("Arena rules",
                           "Five fights a day are free.\nWin, and you take the place of the player you beat.\n"
                           "挑战胜利后，双方交换名次。\nRewards come at nine in the evening.");
    tour.game.wait(1);
    tour.stop("rules");
    tour.game.tapPicture("common/close.png");
    tour.game.wait(0.5f);

    ErrorManage::showMsg("Settings saved");
    tour.game.wait(0.7f);
    tour.stop("notice");
    // The notice has no button to press; it gets this time to pass before the widgets come.
    tour.game.wait(1.5f);
}

void addButtons(Node* board) {
    Menu* menu = Menu::create({
        createPngPressItem(board, "common/close", nullptr, {80, 560}),
        createTextButton(board, "plist/common.plist", "OK", nullptr, {220, 560}, 0),
        createTextButton(board, "plist/common.plist", "OK", nullptr, {400, 560}, 3),
    });
    // With the menu at the origin, the positions of its items are positions on the board.
    menu->setPosition(0, 0);
    board->addChild(menu);
    // Index 1 is the first of the two OK buttons; the badge moves to another if the order above
    // changes.
    addAlertBadge(menu->getChildren()[1], 10);
}

void addTexts(Node* board) {
    Point point{60, 480};
    for (int size : {16, 20, 24, 32, 48}) {
        addStrokeLabelAt(board, "Level 12 等级", baseInfo.colorYellow, size, point, 0);
        // Each line drops by its own size plus 14, so y runs 480, 450, 416, 378, 332. After the
        // last it would be 270, just where the three-part label is put.
        point.y -= size + 14.0f;
    }
    addThreeStrokeLabels(board, "Gold", "12500", "+300", {60, 270}, Color::White, baseInfo.colorYellow,
                         baseInfo.colorOrange, 24);
}

void addNumbers(Node* board) {
    float y = 560;
    // A negative number, one of four digits and one of two, at y 560, 490 and 420.
    for (int value : {-250, 1024, 77}) {
        NumberSprite* number = NumberSprite::create();
        number->createNum(value, "red", true);
        number->showNormal();
        number->setPosition(680, y);
        board->addChild(number);
        y -= 70;
    }
}

void addList(Node* board) {
    constexpr int Rows = 12;
    BarScrollView* list = BarScrollView::create({300, 230}, nullptr);
    // Twelve rows of 50 make 600, far more than the 230 in view, so there is something to scroll.
    list->setContentSize({300, Rows * 50});
    list->setDirection(BarScrollViewDirection::Vertical);
    list->setTouchPriority(-200);
    // Heights grow upwards, so rows are counted down from the top: row 1 is centred at 600 - 25 =
    // 575, row 12 at 25.
    for (int row = 0; row < Rows; ++row)
        addStrokeLabelAt(list->getContainer(), "Row " + intToString(row + 1), Color::White, 24,
                         {20, (Rows - row) * 50 - 25.0f}, 0);
    list->setPosition(800, 330);
    // Starts the list at row 1. The first row lies at the upper end of the content, so offset zero
    // would show the last rows instead.
    list->setContentOffset(list->minContainerOffset(), false);
    board->addChild(list);
}

void addEffect(Node* board, const std::string& name, Point point) {
    auto* effect = new Effects;
    effect->initEffect(name, point.x, point.y);
    board->addChild(effect, 1);
    // Started only once the effect is prepared and on the board.
    effect->RunActionByPoint(0);
}

void showWidgets(Tour& tour) {
    ColorLayer* board = ColorLayer::create({38, 44, 62}, 255, {1136, 640});
    FactorManage::getScene()->addChild(board, 900);
    addButtons(board);
    addTexts(board);
    addNumbers(board);
    addList(board);
    addEffect(board, "boom", {120, 130});
    addEffect(board, "levelup", {330, 130});
    // Without its particle file there is no fire, and the remaining widgets are still shown.
    if (Particles* fire = FireParticle::create("particleplist/fireflow.plist")) {
        fire->setPosition(540, 120);
        board->addChild(fire);
    }
    // One instance is shared by the whole game, so it is only borrowed for this board.
    DropDownList* shortcuts = DropDownList::getInstance();
    shortcuts->setPosition(1030, 20);
    board->addChild(shortcuts);
    // Short on purpose: the effects are to be seen while they play.
    tour.game.wait(0.4f);
    tour.stop("widgets");

    // Begins and ends inside the list, which covers x 800 to 1100 and y 330 to 560, and pulls it
    // up by 120.
    stage::drag({950, 380}, {950, 500});
    tour.game.tap(Point(1060, 50));
    tour.game.wait(0.3f);
    tour.stop("widgets-moved");
    // Taken off first, so that the shared list does not go down with the board.
    shortcuts->removeFromParent();
    board->removeFromParent();
}

}  // namespace

void tourFrame(Tour& tour) {
    tour.game.wait(1);
    showDialogs(tour);
    showWidgets(tour);
}
