/*
 * Shows an event's poster with buttons that lead to its ranking or to rule pages. Building takes
 * two steps: onEnter sets everything up hidden, and onEntered either reveals it or removes it,
 * depending on the poster file. Each button carries its event id and its tag, so menuCallback can
 * open the right page from the pressed item alone.
 */
#include "events/WorldNotice.h"

#include <utility>

#include "events/EventRanking.h"
#include "events/EventRule.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

WorldNotice::WorldNotice(std::string eventId, std::string parentEventId)
    : eventId(std::move(eventId)), parentEventId(std::move(parentEventId)) {
    touchPriority = BeforePanel;
}

void WorldNotice::onEnter() {
    enterPopup();
    // Keeps the frame and buttons out of sight until onEntered knows whether there is a poster.
    setVisible(false);
    eventTexts = Dictionary::fromFile("plist/event.plist");
    addImageSprite(this, "common/bg.png", {0, 0}, 0, false);
    CustomMenu* menu = addPopupMenu(10);
    createCButton(menu, {-240, -200}, ParentRules, "Reward7", parentEventId);
    createCButton(menu, {0, -200}, Ranking, "EventRank", eventId);
    createCButton(menu, {240, -200}, Rules, "RankLook", eventId);
    menu->addChild(createPngPressItem(this, "common/close", &WorldNotice::menuCallback, {425, 265}), 0, Close);
}

void WorldNotice::onEntered() {
    BasicPopLayer::onEntered();
    const std::string poster = "world/notice/" + eventId + ".jpg";
    // Leaves before enterAction, so nothing flashes up.
    if (!isFileKnown(poster)) return removeFromParent();
    addImageSprite(this, poster, {0, 0}, 5, true);
    setVisible(true);
    enterAction(this);
}

void WorldNotice::createCButton(CustomMenu* menu, Point point, BTNSELECT tag, const std::string& captionKey,
                                const std::string& id) {
    CustomMenuItem* button = createPngPressItem(this, "world/button", &WorldNotice::menuCallback, point);
    button->itemId = id;
    // A button shows one picture at a time, so both need the caption or it would vanish while
    // pressed.
    for (Node* picture : {button->getNormalPicture(), button->getSelectedPicture()})
        addCenteredStrokeLabel(picture, getDictText(eventTexts, captionKey), Color::White, 24, {79, 29}, 10);
    menu->addChild(button, 0, tag);
}

void WorldNotice::menuCallback(CustomMenuItem* item) {
    if (item->getTag() == Close) return exitAction(this);
    BasicPopLayer* next = nullptr;
    // Both rule buttons end in the else branch and differ just by the id they carry.
    if (item->getTag() == Ranking)
        next = new EventRanking(item->itemId);
    else
        next = new EventRule(item->itemId, "", -140);
    // Linked before it is added, so the new pop-up knows its predecessor when it enters. The
    // notice itself is not closed here.
    next->previousPopup = this;
    getParent()->addChild(next, 100);
}
