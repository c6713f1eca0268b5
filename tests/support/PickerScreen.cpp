/*
 * Puts a bare screen with a borrowed card picker into the running scene and takes the picker's
 * calls as its owner, noting them in fields that a test can read. The picker field stays null
 * until onEntered has run.
 */
#include "support/PickerScreen.h"

#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"

PickerScreen* PickerScreen::open(int type) {
    Node* scene = FactorManage::getScene();
    scene->removeAllChildren();
    auto* screen = new PickerScreen(type);
    screen->setPosition(568, 320);
    scene->addChild(screen);
    return screen;
}

void PickerScreen::onEntered() {
    BaseLayer::onEntered();
    addImageSprite(this, "train/background.jpg", {0, 0}, -1, false);
    picker = CardSelect::borrow(type, this);
    picker->slideMode = type == CardSelect::Place;
    if (type == CardSelect::Place) picker->setPosition(980, -21);
    if (type == CardSelect::Training) picker->setPosition(10, -20);
    if (type == CardSelect::Sale) picker->setPosition(0, 0);
    picker->setVisible(type != CardSelect::Sale);
    addChild(picker, 100, CardSelect::Tag);
    picker->initShow(-135);
}

void PickerScreen::cardClick(const std::vector<std::string>& ucardIds) {
    sales.insert(sales.end(), ucardIds.begin(), ucardIds.end());
}

// 400 is 580 to the left of 980, the x that onEntered gives the picker of a place.
void PickerScreen::moveCardSelect(bool hide) {
    pickerHidden = hide;
    picker->setPosition(hide ? 980 : 400, -21);
}
