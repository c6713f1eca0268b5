/*
 * Handles touches on a card and its selection. A touch that passes the tests of onTouchBegan and
 * does not turn into a drag either toggles the selection or opens the details. selectMe splits by
 * sellMode: selling only toggles a mark on the card, while the other way also reports to the
 * picker. In both, selected is flipped first, and marks and messages follow from it.
 */
#include <algorithm>

#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "cards/CardSelect.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "frame/app/FactorManage.h"
#include "frame/session/PlayerCards.h"
#include "training/TrainPopLayer.h"

namespace {

/// Where screens show their lists.
constexpr Rect ListArea(160, 60, 780, 450);

}  // namespace

void FrontCard::addTouch() {
    // Guards against registering twice; onExit clears the flag, so the card can be registered
    // again later.
    if (touchRegistered) return;
    touchRegistered = true;
    registerTouch(touchPriority, true);
}

void FrontCard::onExit() {
    unregisterTouch();
    touchRegistered = false;
    // The card may leave before its scheduled endSlowMotion has run, and the game would then stay
    // slow.
    endSlowMotion();
    Sprite::onExit();
}

Size FrontCard::getTouchSize() const {
    if (!fullTouchRect) return {100, 103};
    if (valuePlate) return {184, 103};
    // A whole card takes its own width, but at least 200 in height, so a low picture can still be
    // hit.
    return {getSize().width, std::max(getSize().height, 200.f)};
}

Rect FrontCard::getRect() const {
    const Point center = getPosition();
    // Heads are centred on 48, 48, so a card at 200, 300 gives a rectangle from 152, 252. A whole
    // card goes by its anchor instead.
    if (!fullTouchRect || valuePlate) return Rect(center - Point(48, 48), getTouchSize());
    const Point corner(getSize().width * getAnchor().x, getSize().height * getAnchor().y);
    return Rect(center - corner, getTouchSize());
}

bool FrontCard::onTouchBegan(Touch* touch) {
    const Point location = touch->getLocation();
    // A clip with no width or no height means there is no clipping.
    const bool clipped = touchClip.width != 0 && touchClip.height != 0;
    if (!touchEnabled || !canBeTouched()) return false;
    if (clipped && !touchClip.contains(location)) return false;
    // Cards with the small touch area react only inside the list, so parts scrolled out of it stay
    // dead.
    if (!fullTouchRect && !ListArea.contains(location)) return false;
    return Rect(Point(), getTouchSize()).contains(toLocal(touch));
}

void FrontCard::onTouchEnded(Touch* touch) {
    // Dragging a list must not select the card under the finger.
    if (touch->isDrag()) return;
    // Without a picker or sellMode nothing could take the choice, so the touch opens the details.
    const bool selectable = faceMode != 0 && selectType != 0 && (picker || sellMode);
    if (selectable)
        selectMe(true, true, valuePlate != nullptr);
    else
        showMsg();
}

bool FrontCard::showMsg() {
    Node* scene = Director::get().getRunningScene();
    // One details window at a time; false tells the caller that none was opened.
    if (scene->getChildByTag(CardInfo::Tag)) return false;
    auto* info = new CardInfo(this, false, detailValue);
    info->inBattle = forceFullFace;
    // Skill icons take the card's priority minus 1, so with minus 2 the window shares its value
    // with neither.
    info->touchPriority = touchPriority - 2;
    info->setPosition(568, -320);
    scene->addChild(info, 1000, CardInfo::Tag);
    return true;
}

bool FrontCard::showMsg(Point point) {
    const Size size = getSize();
    // Only the upper left part counts: on a card of 480 by 640, x up to 160 and y between 320 and
    // 640. The window opens only if the tests before it hold.
    const bool hit = point.x <= size.width / 3 && point.y > size.height / 2 && point.y < size.height;
    return isLeaderPlace(position) && hit && showMsg();
}

void FrontCard::levelUp(Node*) {
    Node* screen = FactorManage::getScene() ? FactorManage::getScene()->getChildByTag(1025) : nullptr;
    if (!screen) return;
    auto* training = new TrainPopLayer(-201, -1);
    screen->addChild(training, 1024, 1024);
    training->cardClick(ucardId);
}

void FrontCard::selectMe(bool showPreview, bool refreshLabels, bool previewFlag) {
    if (sellMode)
        sellSelectMe(showPreview, refreshLabels, previewFlag);
    else
        cardSelectMe(showPreview, refreshLabels, previewFlag);
}

void FrontCard::sellSelectMe(bool, bool, bool) {
    // The mark is made on first use and afterwards only shown or hidden.
    if (!selectMark) {
        selectMark = Sprite::create("cards/selecthero.png");
        selectMark->setPosition(getSize().width / 2, getSize().height / 2);
        selectMark->setScale(2.9f);
        addChild(selectMark, 5);
    }
    selected = !selected;
    selectMark->setVisible(selected);
}

Sprite* FrontCard::addSelectionMark(const std::string& path, int z) {
    Sprite* mark = Sprite::create(path);
    mark->setScale(markScaleX, markScaleY);
    mark->setPosition(markX, 46);  // the card may be selected before its face is built
    addChild(mark, z);
    return mark;
}

// Each call flips the state, so a second call undoes the first. showPreview brings up the extra
// mark and tells the picker which card to preview, an empty id meaning none.
void FrontCard::cardSelectMe(bool showPreview, bool refreshLabels, bool previewFlag) {
    if (!selectMark) selectMark = addSelectionMark("cards/selectcard.png", 5);
    selected = !selected;
    selectMark->setVisible(selected);
    if (picker) tellPicker(refreshLabels);
    if (selected && showPreview && !showMark) showMark = addSelectionMark("cards/show.png", -5);
    // Deselecting hides the extra mark even without showPreview; selecting without it leaves the
    // mark as it is.
    if (showMark && (showPreview || !selected)) showMark->setVisible(selected);
    if (picker && showPreview) picker->changeCard(selected ? ucardId : "", previewFlag);
}

// Needs a picker, which the caller checks, and reads selected after it was flipped. refreshLabels
// picks between two picker methods for the same news.
void FrontCard::tellPicker(bool refreshLabels) {
    // The picker counts down by what it is told.
    const int change = selected ? -1 : 1;
    if (refreshLabels)
        picker->changeSelectNum(change);
    else
        picker->setSelectNum(change);
    if (selected) {
        if (picker->type == CardSelect::Place && refreshLabels) picker->selectCard(ucardId, false);
        picker->setCard(this);
    }
    if (picker->type == CardSelect::Sale) {
        if (refreshLabels)
            picker->changeGold(this, selected);
        else
            picker->setGold(this, selected);
    }
    if (picker->type == CardSelect::Material) {
        if (refreshLabels)
            picker->changeTip(this, selected);
        else
            picker->calculateCharge(this, selected);
    }
}
