/*
 * Turns touches into taps on items, and shows each item by one of up to three pictures.
 * onTouchBegan settles `landedItem` for the whole touch; each move then asks getMeant whether the
 * finger still means it, and press shows the answer. The end of the touch asks once more and
 * activates the item. letGo closes each touch by clearing both `landedItem` and the pressed look.
 */
#include "engine/ui/Menu.h"

#include <ranges>

#include "engine/draw/Sprite.h"
#include "engine/stage/Director.h"

MenuItem* MenuItem::create(const std::string& normal, const std::string& selected, Object* target,
                           Method<Node*> method) {
    return create(Sprite::create(normal), Sprite::create(selected), nullptr, target, method);
}

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, Object* target, Method<Node*> method) {
    auto* item = new MenuItem;
    item->autorelease();
    item->setPictures(normal, selected, disabled);
    item->setAction(target, method);
    return item;
}

void MenuItem::activate() {
    if (enabled) action(this);
}

void MenuItem::setEnabled(bool enabled) {
    this->enabled = enabled;
    showPicture();
}

void MenuItem::select() {
    selected = true;
    showPicture();
}

void MenuItem::unselect() {
    selected = false;
    showPicture();
}

void MenuItem::setPictures(Node* normal, Node* selected, Node* disabled) {
    for (Node* old : getPictures())
        if (old && old != normal && old != selected && old != disabled) old->removeFromParent();
    normalPicture = normal;
    selectedPicture = selected;
    disabledPicture = disabled;

    // The normal picture alone decides the size, and with it the touch area.
    setSize(normal ? normal->getSize() : Size());
    for (Node* picture : getPictures()) {
        if (!picture) continue;
        // A node that serves for several states, or served before, is added only once.
        if (picture->getParent() != this) addChild(picture);
        picture->setPosition(getSize().width / 2, getSize().height / 2);
    }
    showPicture();
}

void MenuItem::setColor(Color color) {
    Node::setColor(color);
    for (Node* picture : getPictures())
        if (picture) picture->setColor(color);
}

void MenuItem::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (Node* picture : getPictures())
        if (picture) picture->setOpacity(getOpacity());
}

std::array<Node*, 3> MenuItem::getPictures() const {
    return {normalPicture, selectedPicture, disabledPicture};
}

void MenuItem::showPicture() {
    // The later test wins: a disabled look goes before a selected one, and a missing picture falls
    // back to the normal one. Comparing nodes keeps one visible that serves for several states.
    Node* now = normalPicture;
    if (selected && selectedPicture) now = selectedPicture;
    if (!enabled && disabledPicture) now = disabledPicture;
    for (Node* picture : getPictures())
        if (picture) picture->setVisible(picture == now);
}

Menu* Menu::create(const std::vector<Node*>& items) {
    auto* menu = new Menu;
    menu->autorelease();
    menu->init(items);
    return menu;
}

Menu::Menu() {
    placedByOrigin = true;
    fadesChildren = true;
    const Size design = Director::get().getDesignSize();
    setPosition(design.width / 2, design.height / 2);
}

void Menu::init(const std::vector<Node*>& items) {
    for (Node* item : items) addChild(item);
}

void Menu::setTouchPriority(int priority) {
    // Kept as well, since each onEnter registers with it.
    touchPriority = priority;
    changeTouchPriority(priority);
}

void Menu::onEnter() {
    Node::onEnter();
    registerTouch(touchPriority, swallows);
}

void Menu::onExit() {
    // Without this `landedItem` would outlast the touch, and onTouchBegan would refuse all touches
    // after the menu comes back.
    if (landedItem) letGo();
    unregisterTouch();
    Node::onExit();
}

bool Menu::onTouchBegan(Touch* touch) {
    if (landedItem || !canBeTouched()) return false;
    landedItem = itemAt(touch->getLocation());
    if (!landedItem) return false;
    // For a touch that already counts as a scroll this presses nothing, though the menu still
    // claims it.
    press(getMeant(touch));
    return true;
}

void Menu::onTouchMoved(Touch* touch) {
    if (landedItem) press(getMeant(touch));
}

void Menu::onTouchEnded(Touch* touch) {
    if (!landedItem) return;
    // The action may take this menu down, or leave its item selected.
    const Ref<MenuItem> item = getMeant(touch);
    // Comes after getMeant, which compares with `landedItem`, and before the action, which so
    // finds no touch under way.
    letGo();
    // Asked again, as the menu may have become untouchable since the finger landed.
    if (item && canBeTouched()) item->activate();
}

void Menu::onTouchCancelled(Touch*) {
    if (landedItem) letGo();
}

MenuItem* Menu::itemAt(Point location) const {
    // From the last child to the first, so that the upper item wins; children that are not items
    // are passed over.
    for (const Ref<Node>& child : std::views::reverse(getChildren())) {
        auto* item = dynamic_cast<MenuItem*>(child.get());
        if (item && item->isVisible() && item->isEnabled() && item->hasAction() &&
            item->getStageBox().contains(location))
            return item;
    }
    return nullptr;
}

void Menu::press(MenuItem* item) {
    if (selectedItem && selectedItem != item) selectedItem->unselect();
    selectedItem = item;
    if (item) item->select();
}

// Gives `landedItem` or null, never a neighbour: a finger that slides onto another item presses
// nothing, and one that comes back presses the first again.
MenuItem* Menu::getMeant(const Touch* touch) const {
    if (touch->isScroll()) return nullptr;
    // The item may have moved with the finger, or the finger alone.
    const bool isMeant = itemAt(touch->getLocation()) == landedItem ||
                         (touch->onlyTrembles() && itemAt(touch->getStartLocation()) == landedItem);
    return isMeant ? landedItem.get() : nullptr;
}

void Menu::letGo() {
    landedItem = nullptr;
    press(nullptr);
}
