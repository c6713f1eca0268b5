/*
 * Runs a pop-up from opening to closing. An entry calls enterPopup first, for touches and shade,
 * and enterAction last, which grows the node and holds answers back through entering until
 * openingEnded. exitAction works once: it drops the questions, gives up the touches and removes
 * the node when it has shrunk. If previousPopup is set, that one shrinks away and returns
 * alongside.
 */
#include "frame/screens/BasicPopLayer.h"

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "login/LearningLayer.h"

namespace {

/// The covered pop-up's stepping aside and coming back: one ends the other.
constexpr int StepAsideTag = 2901;
constexpr float ShadeWidth = 17.75f;
constexpr float ShadeHeight = 12;

}  // namespace

void BasicPopLayer::enterPopup() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    CreateShader();
}

void BasicPopLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
}

CustomMenu* BasicPopLayer::addPopupMenu(int z) {
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    addChild(menu, z);
    return menu;
}

CustomMenu* BasicPopLayer::addStageMenu(int z) {
    CustomMenu* menu = addPopupMenu(z);
    // A button at (600, 400) thus stands at (32, 80) from the pop-up's origin.
    menu->setPosition(-568, -320);
    return menu;
}

void BasicPopLayer::enterAction(Node* node) {
    entering = true;
    if (baseInfo.lostPurchase != 0) LearningLayer::oldOffer = this;
    node->setScale(0.2f);
    node->runAction(Action::sequence({Action::wait(0.05f), Action::scaleTo(0.2f, 1.04f), Action::scaleTo(0.2f, 1)}));
    if (previousPopup) {
        setZ(previousPopup->getZ() + 1);
        // The covered pop-up may still be growing back from an earlier close; without the stop
        // both scalings would run on it at once.
        previousPopup->stopActionByTag(StepAsideTag);
        previousPopup->runAction(Action::sequence({Action::scaleTo(0.3f, 0.1f), Action::hide()})->setTag(StepAsideTag));
    }
    scheduleOnce(&BasicPopLayer::openingEnded, 0.4f);
}

void BasicPopLayer::openingEnded() {
    entering = false;
    enterOk(0);
}

void BasicPopLayer::exitAction(Node* node) {
    if (closed) return;
    // With this set, ask takes no new question either, so none can follow those that stopAsking
    // drops.
    closed = true;
    stopAsking();
    RemoveShader();
    node->unregisterTouch();
    node->setClosedToTouches(true);
    node->runAction(
        Action::sequence({Action::scaleTo(0.15f, 1.04f), Action::scaleTo(0.15f, 0.2f), Action::removeSelf()}));
    if (previousPopup) {
        setZ(previousPopup->getZ() - 1);
        previousPopup->stopActionByTag(StepAsideTag);
        previousPopup->runAction(Action::sequence({Action::show(), Action::scaleTo(0.3f, 1)})->setTag(StepAsideTag));
    }
}

void BasicPopLayer::CreateShader() {
    shade = Sprite::create("effects/white.png");
    shade->setScale(2 * ShadeWidth, 2 * ShadeHeight);
    shade->setColor(Color::Black);
    shade->setOpacity(0);
    addChild(shade, -10);
    shade->runAction(Action::sequence({Action::wait(0.1f), Action::fadeTo(0.45f, 150)}));
    shade->runAction(Action::scaleTo(0.45f, ShadeWidth, ShadeHeight));
    shadeShown = true;
}

void BasicPopLayer::RemoveShader() {
    if (!shadeShown) return;
    shadeShown = false;
    // An opening cut short would otherwise go on darkening and shrinking the shade against the
    // fade-out.
    shade->stopAllActions();
    shade->setScale(2 * ShadeWidth, 2 * ShadeHeight);
    shade->runAction(Action::fadeTo(0.25f, 0));
}

void BasicPopLayer::createPicArray() {
    picArray.clear();
    picIndex = 0;
}

void BasicPopLayer::addPicChild(Node* child) {
    picArray.push_back(child);
}

// With three children, the fourth call ends the schedule and calls picFinish. picIndex then stays
// at 3, so createPicArray has to come before the next set.
void BasicPopLayer::picStep() {
    if (picIndex < picArray.size()) {
        picParent->addChild(picArray[picIndex++]);
        return;
    }
    unschedule(&BasicPopLayer::picStep);
    picArray.clear();
    picFinish();
}

// A sound asked for while another waits is dropped, not queued.
void BasicPopLayer::waitPlayAudio(const std::string& file, float delay) {
    if (!pendingAudio.empty() || file.empty()) return;
    pendingAudio = file;
    scheduleOnce(&BasicPopLayer::waitPlayAudioOk, delay);
}

void BasicPopLayer::waitPlayAudioOk() {
    SoundManager::getInstance()->playAudio(pendingAudio);
    pendingAudio.clear();
}
