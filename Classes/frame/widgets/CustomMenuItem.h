#pragma once

#include <string>

#include "engine/ui/Menu.h"

/// A button that remembers what it stands for: the row, player or card that its handler will ask about.
class CustomMenuItem : public MenuItem {
public:
    CustomMenuItem(const std::string& normal, const std::string& selected);
    /// Any nodes as pictures; one may serve for all states.
    CustomMenuItem(Node* normal, Node* selected);
    CustomMenuItem(Node* normal, Node* selected, Node* disabled, Object* target, Method<Node*> selector);

    std::string itemId;
    std::string itemValue;
    std::string itemExtra;
    std::string itemText;
    int itemNumber = 0;
    Node* itemNode = nullptr;
};
