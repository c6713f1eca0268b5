/*
 * Runs the demon tower screen: it asks the server how the tower stands, marks the floors on the
 * painted tower and follows the figure that SelectFight moves. When the figure arrives at a floor,
 * that floor's data is fetched and shown in a pop-up, from which a challenge comes back as a
 * notice. Answers are left in static fields of DemontowerService, and the callbacks read them
 * there. Resets and bookings arrive as notices too. showTower sets levelIndex to -1, by which
 * later answers see that their floor is gone.
 */
#include "story/DemontowerLayer.h"

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "engine/base/Notices.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ConsumeService.h"
#include "login/PlayerInfo.h"
#include "protocol/message.pb.h"
#include "story/DemonHeroCard.h"
#include "story/DemontowerService.h"

namespace {

// Tags by which menuCallBack tells the buttons apart; the later ones count on from 2.
enum Button { Reset = 2, AddTry, Rules, Return };
// Finds an open pop-up again: getRoundInfoFromServer asks for nothing while there is one, and
// showTower removes it.
constexpr int FloorPopup = 2048;
/// From here on the tower offers its reset.
constexpr int ResettingVipLevel = 10;
constexpr Color PassedColor{63, 155, 81};

/// The floors of the tower that is painted on the left, from below.
constexpr float FloorY[] = {53.4f, 99.3f, 144, 191.1f, 238.9f, 285.3f, 332.2f, 379.3f, 426.5f};

std::string getText(const std::string& key) {
    return getPlistText("plist/demontower.plist", key);
}

}  // namespace

void DemontowerLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(-1, true);
    notices::observe(this, &DemontowerLayer::onChallenge, "onChallenge");
    notices::observe(this, &DemontowerLayer::followBooking, ServiceBase::BookedNotice);
    notices::observe(this, &DemontowerLayer::beginAnew, DemontowerService::ResetNotice);
    addPictures();
    addButtons();
    createSelectFight();
}

void DemontowerLayer::onEntered() {
    BaseLayer::onEntered();
    // The look that was taken at sign-in may have no answer yet.
    if (isRead(DemontowerService::getInstance())) DemontowerService::getInstance()->setRun(false);
    getMyTowerFromServer();
}

void DemontowerLayer::onExit() {
    // Each observer from onEnter is taken off here, so a new one needs a line in both places.
    notices::stopObserving(this, "onChallenge");
    notices::stopObserving(this, ServiceBase::BookedNotice);
    notices::stopObserving(this, DemontowerService::ResetNotice);
    BaseLayer::onExit();
    unregisterTouch();
    releaseRememberedTextures();
}

void DemontowerLayer::addPictures() {
    addImageSprite(this, "demontower/background.jpg", {0, 0}, 1, true);
    addImageSprite(this, "demontower/title.png", {0, 276}, 100, true);
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 102, 0);
    panel->setPosition(-563, 315);

    currentLevelTip = Sprite::create("demontower/currentlevel.png");
    currentLevelTip->setVisible(false);
    addChild(currentLevelTip, 99);
    // One hidden mark for each floor is made in advance, so flushPassTips only has to fade them in
    // and out.
    for (int floor = 0; floor < SelectFight::FloorCount; ++floor) {
        passTips[floor] = Sprite::create("demontower/currentlevel.png");
        passTips[floor]->setColor(PassedColor);
        passTips[floor]->setVisible(false);
        // FloorY counts from the lower edge, this layer from its centre: 53.4 becomes -266.6.
        passTips[floor]->setPosition(-520, FloorY[floor] - 320);
        addChild(passTips[floor], 98);
    }
}

void DemontowerLayer::addButtons() {
    menu = CustomMenu::create(-128);
    menu->setPosition(0, 0);
    addChild(menu, 101);
    const Method<Node*> tapped = &DemontowerLayer::menuCallBack;
    menu->addChild(createPngPressItem(this, "common/return", tapped, {520, 272}), 0, Return);
    menu->addChild(createPngCaptionItem(this, "worldrank/myrank", tapped, getText("Rule"), {-318, 118}), 0, Rules);
    remainderLabel = addCount("RemainderCount", -270);
    const Point besideTries = remainderLabel->getPosition() + Point(40, 0);
    menu->addChild(createPngPressItem(this, "common/+", tapped, besideTries), 0, AddTry);
    addReset();
}

/// As soon as his level brings it, which he may pay for in the tower.
void DemontowerLayer::addReset() {
    // Called on entry and again after each booking. The label doubles as the sign that the button
    // exists, so it is added once, as soon as the level reaches 10.
    if (resetLabel || baseInfo.vipLevel < ResettingVipLevel) return;
    resetLabel = addCount("ResetCount", -230);
    menu->addChild(
        createPngCaptionItem(this, "worldrank/time", &DemontowerLayer::menuCallBack, getText("Reset"), {-318, -150}), 0,
        Reset);
}

StrokeLabel* DemontowerLayer::addCount(const std::string& key, float y) {
    StrokeLabel* caption = addStrokeLabelAt(this, getText(key), {255, 255, 0}, 24, {-378, y}, 100);
    // The number follows its caption: one 120 wide puts it at -372 + 120 = -252. It stays blank
    // until showCounts fills it in.
    return addStrokeLabelAt(this, " ", Color::White, 24, {-372 + caption->getSize().width, y}, 100);
}

void DemontowerLayer::createSelectFight() {
    // Nothing to remove at the first call; later ones come from showTower, which starts with a new
    // figure each time.
    if (selectFight) selectFight->removeFromParent();
    selectFight = make<SelectFight>();
    selectFight->setPosition(-130, -320);
    addChild(selectFight, 99);
    selectFight->setLevelChange(this, &DemontowerLayer::onLevelChange);
}

void DemontowerLayer::menuCallBack(Node* button) {
    // Leaving and reading the rules need no answer from the server, so both come before the check
    // of isKnown.
    if (button->getTag() == Return) return FactorManage::switchScene(NextScene::Main);
    if (button->getTag() == Rules) return showRule();
    if (!isKnown) return getMyTowerFromServer();  // nobody knows what is left of tries and resets
    if (button->getTag() == Reset) return sureDialog();
    // Only AddTry is left by now.
    addChallengeTimes();
}

void DemontowerLayer::showRule() {
    FactorManage::showRule(getText("RuleTitle"), getText("RuleContent"));
}

// Floors

void DemontowerLayer::getMyTowerFromServer() {
    ask(Asker::Screen, &DemontowerLayer::getMyTowerCallback, &DemontowerService::getMyTower);
}

void DemontowerLayer::getMyTowerCallback() {
    // After an error isKnown keeps its value. If it was still false, the next tap on reset or on
    // the plus asks the server again.
    if (ErrorManage::reportError(DemontowerService::errorCode)) return;
    // She may be on her way up or down.
    if (isUnseen && isKnown && DemontowerService::getNextTowerInfo().levelId == nextLevelId) return showCounts();
    isKnown = true;
    showTower();
    if (DemontowerService::towerList.empty())
        addChild(new CustomMessageBox(getDictText(baseInfo.textDict, "towerSizeError")), 1000);
}

/// Only the arrival counts; on the way there the mark just follows.
void DemontowerLayer::onLevelChange(const SelectFight::LevelChange& change) {
    // A negative floor means that the figure is at none, so the mark is hidden and FloorY is not
    // read.
    currentLevelTip->setVisible(change.floor >= 0);
    if (change.floor >= 0) currentLevelTip->setPosition(-458.5f, FloorY[change.floor] - 320);
    if (!change.arrived) return;
    // This and levelIndex must be set before the request, since getRoundInfoCallback builds the
    // pop-up from both.
    isNextLevel = change.isNext;
    levelIndex = change.floor;
    getRoundInfoFromServer(DemontowerService::getLevelId(levelIndex));
}

void DemontowerLayer::getRoundInfoFromServer(const std::string& levelId) {
    // An open pop-up stays as it is, and a floor without an id has nothing to ask for.
    if (getChildByTag(FloorPopup) || levelId.empty()) return;
    ask(Asker::Player, &DemontowerLayer::getRoundInfoCallback, &DemontowerService::getRoundInfo, levelId);
}

void DemontowerLayer::getRoundInfoCallback() {
    if (ErrorManage::reportError(DemontowerService::errorCode)) return;
    // If the tower was shown anew while the request was under way, levelIndex is -1 and the answer
    // is dropped.
    if (levelIndex >= 0) addChild(new DemonHeroCard(!isNextLevel, levelIndex), 103, FloorPopup);
}

// Battles

void DemontowerLayer::onChallenge() {
    // Kept in a member because callBack logs it after the battle, when the next floor may already
    // be another one.
    levelId = DemontowerService::getNextTowerInfo().levelId;
    Fight* fight = (new Fight)->openOverScene(this, "battle/bg/demontower.jpg");
    fight->Start(Fight::Tower, levelId, protocol::FIGHT_TYPE_1, 0);
}

void DemontowerLayer::callBack(bool won) {
    // Broken off, or the tower was shown anew meanwhile: only the server knows how it stands.
    if (FightService::errorCode > 0 || levelIndex < 0) return getMyTowerFromServer();
    logEvent("tower", (won ? "battlewin_" : "battlelose_") + levelId);
    // The standing figure is kept here, unlike in showTower; only marks and floor states are
    // brought up to date.
    flushPassTips();
    if (!DemontowerService::towerList.empty()) selectFight->flushTowerStatus(false);
}

// Beginning again below

void DemontowerLayer::sureDialog() {
    auto* box = new CustomConfirmBox(getDictText(baseInfo.textDict, "SureReset"));
    // The box answers through this delegate, and callMeBack then sends the request.
    box->m_delegate = this;
    addChild(box, 1000);
}

void DemontowerLayer::callMeBack() {
    ask(Asker::Player, &DemontowerLayer::resetTowerCallback, &DemontowerService::resetTowerInfo);
}

void DemontowerLayer::resetTowerCallback() {
    // Only errors are handled here. What a reset changes on the screen is left to beginAnew, which
    // follows ResetNotice.
    ErrorManage::reportError(DemontowerService::errorCode);
}

void DemontowerLayer::beginAnew() {
    // The veil comes first, so the tower is rebuilt beneath it.
    showTransitionLayer();
    showTower();
    logEvent("tower", "reset");
}

void DemontowerLayer::showTransitionLayer() {
    // Hung on the parent, so the position counts from that node's origin: 568, 320 is the middle
    // of 1136 by 640.
    Sprite* veil = addImageSprite(getParent(), "effects/white.png", {568, 320}, 2000, false);
    if (!veil) return;
    // Stretches the picture over the whole area: one of 8 by 8 is scaled by 142 and 80.
    veil->setScale(1136 / veil->getSize().width, 640 / veil->getSize().height);
    veil->setColor({32, 32, 32});
    veil->setOpacity(0);
    // Darkens to about half within 0.1 seconds, holds for 0.58 and clears in 0.59, 1.27 in all. It
    // then removes itself, so no pointer to it is kept.
    veil->runAction(Action::sequence(
        {Action::fadeTo(0.1f, 128), Action::wait(0.58f), Action::fadeTo(0.59f, 0), Action::removeSelf()}));
}

// Buying a try

void DemontowerLayer::addChallengeTimes() {
    // Only asks the question; the purchase itself is sent by consumeCallMeBack.
    askToBuy(Consumption::TowerChallenges, {this, &DemontowerLayer::consumeCallMeBack}, 300);
}

void DemontowerLayer::consumeCallMeBack() {
    ask(Asker::Player, &DemontowerLayer::consumeMoneyCallback, &ConsumeService::consumeMoney,
        int(Consumption::TowerChallenges));
}

/// The tries on show follow the booking, which may come later than this.
void DemontowerLayer::consumeMoneyCallback() {
    // reportError returns true on a failure, so only a purchase that went through is logged.
    if (!ErrorManage::reportError(ConsumeService::errorCode)) logEvent("tower", "consume");
}

// What the screen tells

void DemontowerLayer::followBooking() {
    // The booking may have raised the VIP level far enough for the reset button.
    addReset();
    // Before the first answer the counts mean nothing yet, so the labels stay blank.
    if (isKnown) showCounts();
    if (DemontowerService::outdated) getMyTowerFromServer();
}

/// The floor that the figure had reached goes with its pop-up, also when that is still on its way.
void DemontowerLayer::showTower() {
    // Set first, so that a floor answer still under way opens no pop-up, and a battle that ends
    // later asks the server instead of updating this tower.
    levelIndex = -1;
    removeChildByTag(FloorPopup);
    // Must come before the calls on selectFight below, which are meant for the new figure.
    createSelectFight();
    showCounts();
    flushPassTips();
    // Without floors there is no state to draw, so only the player's figure appears.
    if (DemontowerService::towerList.empty()) return selectFight->showPlayer();
    selectFight->flushTowerStatus(true);
}

void DemontowerLayer::showCounts() {
    // A negative number of tries is shown as 0.
    resetStrokeLabelText(remainderLabel, intToString(std::max(DemontowerService::resurrectionTimes, 0)));
    resetStrokeLabelText(resetLabel, intToString(std::max(DemontowerService::resetTimes, 0)));
}

void DemontowerLayer::flushPassTips() {
    // Remembers which floor was next when the marks were drawn. getMyTowerCallback compares it
    // with a later answer to decide whether the counts alone need refreshing.
    nextLevelId = DemontowerService::getNextTowerInfo().levelId;
    const std::vector<MyTower>& floors = DemontowerService::towerList;
    for (size_t floor = 0; floor < passTips.size(); ++floor) {
        // The list may be shorter than the tower: with three entries, floors 3 to 8 count as not
        // passed.
        const bool passed = floor < floors.size() && floors[floor].status == MyTower::Passed;
        // One that is just fading out after a reset has to come back.
        const bool stands = passTips[floor]->isVisible() && passTips[floor]->getActionCount() == 0;
        // Starts a fade only where something changes: a passed floor whose mark is hidden or still
        // moving fades in, a floor not passed whose mark is visible fades out. A mark that already
        // stands is left alone, so repeated calls do not make it flicker.
        if (passed ? !stands : passTips[floor]->isVisible()) SelectFight::fade(passTips[floor], passed, 1);
    }
}
