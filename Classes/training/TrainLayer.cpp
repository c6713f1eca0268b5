/*
 * Sets up the training screen around a borrowed card picker, which reports to this layer as its
 * owner. The background and the return button are built on entering; the picker, the hint and the
 * guide follow once the layer has entered. The hint hangs on a card and not on this screen, so it
 * has to be taken off separately on leaving.
 */
#include "training/TrainLayer.h"

#include "cards/CardSelect.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"
#include "tutorial/GuideLayer.h"

void TrainLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(0, true);
    addImageSprite(this, "train/background.jpg", {0, 0}, 0, true);
    addImageSprite(this, "train/traintitle.png", {0, 289}, 31, false);
    CustomMenu* menu = CustomMenu::create(-142);
    menu->setPosition(0, 0);
    addChild(menu, 30);
    menu->addChild(createPngPressItem(this, "common/return", &TrainLayer::menuCallBack, {520, 272}));
}

void TrainLayer::onEntered() {
    BaseLayer::onEntered();
    CardSelect* picker = CardSelect::borrow(CardSelect::Training, this);
    picker->setPosition(10, -20);
    picker->setVisible(true);
    addChild(picker, 50, CardSelect::Tag);
    picker->initShow(-135);
    picker->toTabItem(0);
    if (baseInfo.nextSceneAction == sceneAction::HintAtTraining) markCardToTrain();
    guide();
}

/// The first of the current card group that has not reached its highest level.
void TrainLayer::markCardToTrain() {
    // The request is used up even if no card is found, so the next visit shows no hand.
    baseInfo.nextSceneAction = sceneAction::None;
    for (const std::string& ucardId : getGroupCards(getCurrentCardGroupIndex(false))) {
        FrontCard* card = findUserCard(ucardId);
        // A card at level 20 of 20 is passed over; one at 19 of 20 gets the hand.
        if (!card || card->level >= card->maxGrade) continue;
        auto* hand = new Effects;
        hand->initEffect("click", 48, 48);
        card->addChild(hand, 200);
        hand->RunActionByPoint(0);
        hint = hand;
        return;
    }
}

void TrainLayer::guide() {
    // At most one guide, and only from step 1 on.
    if (!getChildByTag(GuideLayer::Tag) && baseInfo.guideStep >= 1)
        addChild(new GuideLayer(GuideLayer::Priority), 200, GuideLayer::Tag);
}

void TrainLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
    // Otherwise the hand would still be on the card wherever it is shown next.
    if (hint) hint->removeFromParent();
    releaseRememberedTextures();
}

void TrainLayer::menuCallBack() {
    FactorManage::switchScene(NextScene::Main);
}
