/*
 * Builds menu items from picture files or nodes; the shorter constructors lead to the last, which
 * calls autorelease, so an item must be made with new.
 */
#include "frame/widgets/CustomMenuItem.h"

#include "engine/draw/Sprite.h"

CustomMenuItem::CustomMenuItem(const std::string& normal, const std::string& selected)
    : CustomMenuItem(Sprite::create(normal), Sprite::create(selected)) {}

CustomMenuItem::CustomMenuItem(Node* normal, Node* selected)
    : CustomMenuItem(normal, selected, nullptr, nullptr, nullptr) {}

CustomMenuItem::CustomMenuItem(Node* normal, Node* selected, Node* disabled, Object* target, Method<Node*> selector) {
    setPictures(normal, selected, disabled);
    setAction(target, selector);
    autorelease();
}
