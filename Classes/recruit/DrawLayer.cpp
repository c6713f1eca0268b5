/*
 * Builds the recruit hall and leads each button to what it opens: a draw pop-up, the sale of
 * cards, the purchase of room or the way back. Buttons carry their Button value as tag, and
 * badges, the forwarded action and changeTask() find them by it, so the menu has to stand before
 * those run. The count of cards is a label that is written again whenever BookedNotice arrives.
 * Selling and buying room go through a service, whose answer comes back to a callback here.
 */
#include "recruit/DrawLayer.h"

#include "cards/CardSelect.h"
#include "cards/CardService.h"
#include "engine/base/Notices.h"
#include "engine/draw/Texture.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ConsumeService.h"
#include "recruit/CardSale.h"
#include "recruit/DrawType.h"
#include "tutorial/GameHelp.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int MostRoomBought = 2;
constexpr int NoMoreRoom = 608;
/// Clear of the frames of the pop-ups, over which the count stays in sight.
constexpr Point CaptionPlace{200, 298};

/// What the card screens leave behind.
constexpr const char* heavyPictures[] = {"cardgroup/bg.jpg",     "cardgroup/cardbg.jpg", "cardgroup/drawbg.jpg",
                                         "cardgroup/goldbg.jpg", "cardgroup/redbg.jpg",  "cardgroup/siliverbg.jpg"};

}  // namespace

std::string DrawLayer::getCardCount() {
    return intToString(int(baseInfo.userCards.size())) + " / " + baseInfo.gameUserInfo.text("max_card");
}

// A draw may fill the last place: with 118 cards and room for 120, two more fit and three do not.
bool DrawLayer::hasRoomFor(int cards) {
    return int(baseInfo.userCards.size()) + cards <= baseInfo.gameUserInfo.number("max_card");
}

void DrawLayer::onEnter() {
    BaseLayer::onEnter();
    drawTexts = Dictionary::fromFile("plist/draw.plist");
    addImageSprite(this, "draw/bg.jpg", {0, 0}, 0, false);
    addChild(new GameHelp(-1, "draw"), 20);

    CustomMenu* backMenu = CustomMenu::create();
    backMenu->setPosition(0, 0);
    addChild(backMenu, 20);
    backMenu->addChild(createPngPressItem(this, "common/return", &DrawLayer::menuCallBack, {520, 272}), 0, Back);

    // Kept as a member because badges and followNextAction() look for their buttons in it.
    recruitMenu = CustomMenu::create();
    recruitMenu->setPosition(0, 0);
    addChild(recruitMenu, 0);
    addRecruitMenuitem(recruitMenu);
    const auto addButton = [&](const char* picture, Point point, Button tag) {
        recruitMenu->addChild(createPngPressItem(this, picture, &DrawLayer::menuCallBack, point), 0, tag);
    };
    addButton("draw/specialdraw", {-360, -235}, Chips);
    // Without an event this button is missing, so whoever looks for its tag has to cope with
    // finding nothing.
    if (baseInfo.hasEventCard) addButton("draw/activedraw", {-480, -235}, EventCards);
    addButton("draw/sell", {360, -235}, Sell);
    if (ConsumeService::getBought(Consumption::CardRoom) < MostRoomBought)
        addButton("common/+", {410, CaptionPlace.y}, MoreRoom);

    // The label has to exist before the notice is observed, since changeNum() writes into it.
    addCardCount();
    notices::observe(this, &DrawLayer::changeNum, ServiceBase::BookedNotice);
    showDirector();
    guide();
    // Comes last, as it may open a pop-up at once, over a hall that is complete.
    followNextAction();
}

void DrawLayer::addRecruitMenuitem(CustomMenu* menu) {
    // The four share one blank button. The picture of the kind is laid on both its normal and its
    // selected face, so it stays there while the button is pressed.
    constexpr struct {
        Button tag;
        const char* picture;
        Point point;
    } kinds[] = {
        {Normal, "draw/normaldraw.png", {-300, 0}},
        {King, "draw/kingdraw.png", {300, 0}},
        {Knight, "draw/knightdraw.png", {0, 160}},
        {Money, "draw/moneydraw.png", {0, -160}},
    };
    for (const auto& kind : kinds) {
        CustomMenuItem* item = createPngPressItem(this, "draw/blank", &DrawLayer::menuCallBack, kind.point);
        const Point middle(item->getSize().width / 2, item->getSize().height / 2);
        addImageSprite(item->getNormalPicture(), kind.picture, middle, 0, false);
        addImageSprite(item->getSelectedPicture(), kind.picture, middle, 0, false);
        menu->addChild(item, 0, kind.tag);
    }
}

void DrawLayer::addCardCount() {
    constexpr Color green(0, 255, 0);
    // Above the draw pop-ups and the card picker at 100 and the guide at 200.
    constexpr int z = 1010;
    StrokeLabel* caption = addStrokeLabelAt(this, getDictText(drawTexts, "GetCard"), green, 24, CaptionPlace, z);
    // The count starts 6 points after the caption, whose width depends on its text: a caption 90
    // wide puts it at x 296.
    const Point next(CaptionPlace.x + caption->getSize().width + 6, CaptionPlace.y);
    countLabel = addStrokeLabelAt(this, getCardCount(), Color::White, 24, next, z);
}

// Another screen can leave a wish for which draw to open here. It is turned into a place in the
// table: FirstDrawPage + 2 gives King, and both of the last two places give Chips. A number
// outside the table, or a button that is not there, opens nothing.
void DrawLayer::followNextAction() {
    constexpr int actions[] = {Normal, Knight, King, EventCards, Chips, Chips};
    const int action = baseInfo.nextSceneAction - sceneAction::FirstDrawPage;
    // Cleared before anything is opened, so that coming back to the hall does not open the same
    // pop-up again.
    baseInfo.nextSceneAction = sceneAction::None;
    if (action < 0 || action >= int(std::size(actions))) return;
    if (Node* button = recruitMenu->getChildByTag(actions[action])) menuCallBack(button);
}

void DrawLayer::onEntered() {
    BaseLayer::onEntered();
    // The picker is borrowed and prepared here but stays hidden; the Sell button later fetches it
    // with getInstance() and shows it.
    CardSelect* picker = CardSelect::borrow(CardSelect::Sale, this);
    picker->setPosition(0, 0);
    picker->setVisible(false);
    addChild(picker, 100, CardSelect::Tag);
    picker->initShow(-135);
}

void DrawLayer::onExit() {
    BaseLayer::onExit();
    // Undoes the registration made in onEnter(); the two must name the same notice.
    notices::stopObserving(this, ServiceBase::BookedNotice);
    for (const char* picture : heavyPictures) textures::remove(picture);
    releaseRememberedTextures();
}

void DrawLayer::menuCallBack(Node* button) {
    const int tag = button->getTag();
    switch (tag) {
        case Normal:
        case King:
        case Knight:
        case Money:
        case Chips:
        case EventCards:
            // The tag is handed on as the kind, and DrawType uses it as an index into its own
            // table. The first six values of Button must therefore keep their order.
            return addChild(new DrawType(tag), 100);
        case MoreRoom:
            return askForRoom();
        case Sell: {
            CardSelect* picker = CardSelect::getInstance(CardSelect::Sale);
            picker->showCard();
            picker->TPtotalshow(1);
            return picker->toTabItem(0);
        }
        case Back:
            return FactorManage::switchScene(NextScene::Main);
    }
}

// Badges

void DrawLayer::showDirector() {
    // This adds badges but takes none away; changeTask() clears a button before it calls this.
    std::deque<ObserverSubType_DrawCard> due;
    TaskDirector::getInstance()->getTaskState(ObserverType::DrawCard, due);
    for (ObserverSubType_DrawCard kind : due) setDirector(kind);
}

void DrawLayer::setDirector(ObserverSubType_DrawCard kind) {
    // Kinds 8 and 16 share the Chips button. When both are due, the search for MarkTag keeps the
    // second from being laid over the first. Money and EventCards have no entry and get no badge
    // here.
    constexpr struct {
        int kind;
        Button button;
        Point point;
    } badges[] = {
        {1, Normal, {213, 14}}, {2, Knight, {213, 14}},  {4, King, {213, 14}},
        {8, Chips, {100, 100}}, {16, Chips, {100, 100}},
    };
    for (const auto& badge : badges) {
        Node* button = badge.kind == kind ? recruitMenu->getChildByTag(badge.button) : nullptr;
        if (button && !button->getChildByTag(MarkTag)) addAlertBadgeAt(button, 0, 0, badge.point);
    }
}

// DrawType calls this with its kind when it closes. A badge whose task is still due comes back at
// once through showDirector().
void DrawLayer::changeTask(int tag) {
    if (Node* button = recruitMenu->getChildByTag(tag)) removeTaggedChildren(button);
    showDirector();
}

// Does nothing if a guide is already up, so it can be called again.
void DrawLayer::guide() {
    if (baseInfo.guideStep > 0 && !getChildByTag(GuideLayer::Tag))
        addChild(new GuideLayer(GuideLayer::Priority), 200, GuideLayer::Tag);
}

// The player's cards

void DrawLayer::changeNum() {
    resetStrokeLabelText(countLabel, getCardCount());
}

void DrawLayer::cardClick(const std::vector<std::string>& ucardIds) {
    ask(Asker::Player, &DrawLayer::sellOk, &CardService::sellCards, baseInfo.gameUserInfo.text("user_id"), ucardIds);
}

void DrawLayer::sellOk() {
    reportSale();
}

void DrawLayer::askForRoom() {
    // Asked again although onEnter() leaves the button out at this limit: the button stays up
    // after a purchase made during the same visit.
    if (ConsumeService::getBought(Consumption::CardRoom) >= MostRoomBought)
        return ErrorManage::showErrorMsg(NoMoreRoom);
    // Agreeing leads to consumeCallMeBack(), which sends the purchase, and its answer to
    // consumeMoneyCallback().
    askToBuy(Consumption::CardRoom, {this, &DrawLayer::consumeCallMeBack});
}

void DrawLayer::consumeCallMeBack() {
    ask(Asker::Player, &DrawLayer::consumeMoneyCallback, &ConsumeService::consumeMoney, int(Consumption::CardRoom));
}

void DrawLayer::consumeMoneyCallback() {
    if (ConsumeService::errorCode > 0) ErrorManage::showErrorMsg(ConsumeService::errorCode);
}
