/*
 * Slides a row of buttons out to the left when its toggle area is touched, and acts on the one
 * chosen. The touch leads to onOpen; onClose and leaving the stage both end in foldUp, which turns
 * the arrow back, drops the touch helper and parks the buttons. A choice goes to onSelected, where
 * a waiting nextTarget takes it over. Without one, the list stores the item's tag, leaves its
 * parent and either switches the scene or calls cardGroupTarget.
 */
#include "frame/widgets/DropDownList.h"

#include <array>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/ui/Menu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/Effects.h"
#include "frame/widgets/TouchHelper.h"

namespace {

constexpr int TouchPriority = -129;
// addMenuItem hands these out by position, so their order has to match that of the pictures in the
// constructor: barracks gets Draw, train gets Train, fight gets CardGroup.
constexpr std::array menuTags{NextScene::Draw, NextScene::Train, NextScene::CardGroup};
constexpr Rect ToggleButton{0, 0, 105, 80};
/// Right of the design area.
constexpr Point Parked{1246, 0};

}  // namespace

DropDownList* DropDownList::getInstance() {
    // The Ref keeps the list alive while it has no parent. Being allocated and never freed, it is
    // not destroyed at program exit either.
    static Ref<DropDownList>& shared = *new Ref<DropDownList>(
        create(Sprite::create("mainscene/bottom.png"), textures::getSize("downlist/barracks.png")));
    return shared;
}

DropDownList* DropDownList::create(Sprite* background, Size size) {
    auto* list = new DropDownList(background, size);
    list->autorelease();
    return list;
}

DropDownList::DropDownList(Sprite* background, Size size) {
    setSize(size);
    menu = Menu::create();
    menu->setPosition(size.width / 2, size.height / 2);
    menu->setTouchPriority(TouchPriority);
    addChild(menu);
    background->setPosition(size.width / 2 + 15, size.height / 2 - 27.5f);
    addChild(background);
    arrow = Sprite::create("mainscene/body.png");
    arrow->setPosition(background->getSize().width / 2, background->getSize().height / 2);
    arrow->setRotation(-90);
    background->addChild(arrow);

    for (const char* button : {"downlist/barracks", "downlist/train", "downlist/fight"})
        addMenuItem(std::string(button) + ".png", std::string(button) + "down.png");
}

void DropDownList::addMenuItem(const std::string& normal, const std::string& selected) {
    if (items.size() == menuTags.size()) return;
    auto* item = new CustomMenuItem(normal, selected);
    item->setAction(this, &DropDownList::onSelected);
    item->setPosition(Parked);
    menu->addChild(item, 0, int(menuTags[items.size()]));
    items.push_back(item);
}

void DropDownList::resortMenuItem(NextScene screen) {
    if (Node* item = selectedIndex ? menu->getChildByTag(selectedIndex) : nullptr) item->setVisible(true);
    if (Node* item = menu->getChildByTag(int(screen))) item->setVisible(false);
}

void DropDownList::showMenu() {
    menu->setVisible(true);
}

void DropDownList::hideMenu() {
    menu->setVisible(false);
}

void DropDownList::onEnter() {
    Layer::onEnter();
    registerTouch(TouchPriority, true);
}

void DropDownList::onExit() {
    Layer::onExit();
    unregisterTouch();
    foldUp();
}

bool DropDownList::onTouchBegan(Touch* touch) {
    if (open || !canBeTouched() || !ToggleButton.contains(toLocal(touch))) return false;
    onOpen();
    return true;
}

void DropDownList::onOpen() {
    open = true;
    playBoom();
    arrow->setRotation(90);
    touchHelper = TouchHelper::create(*this);
    float x = 0;
    for (CustomMenuItem* item : items) {
        item->setVisible(item->getTag() != curTag);
        // A hidden item takes up no step: in a list 100 wide with the first item hidden, the other
        // two go to -100 and -200.
        if (!item->isVisible()) continue;
        x -= getSize().width;
        item->runAction(Action::moveTo(0.1f, {x, 0}));
    }
}

void DropDownList::onClose() {
    playBoom();
    foldUp();
}

void DropDownList::foldUp() {
    open = false;
    arrow->setRotation(-90);
    if (touchHelper) touchHelper->destroy();
    touchHelper = nullptr;
    for (CustomMenuItem* item : items) {
        // A slide still running would carry the item back out of its parking place.
        item->stopAllActions();
        item->setPosition(Parked);
    }
}

void DropDownList::playBoom() {
    auto* boom = new Effects;
    boom->initEffect("boom", arrow->getSize().width / 2, arrow->getSize().height / 2);
    arrow->addChild(boom);
    boom->RunActionByPoint(0);
}

void DropDownList::onSelected(CustomMenuItem* item) {
    // Emptied before the call, so it serves one choice, and a new target set during the call is
    // kept.
    if (nextTarget) return std::exchange(nextTarget, {})(this);
    selectedTag = item->getTag();
    removeFromParent();
    if (saveMode)
        switchScene();
    else
        cardGroupTarget(this);
}
