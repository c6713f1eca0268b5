#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/stage/Node.h"

/// Something that may be worth a touch.
struct Target {
    Point point;
    std::string name;
};

/// What the player sees at one glance. It holds for this frame only.
struct View {
    /// Things are of a class of their own, like cards and input fields.
    enum Sort { Buttons, Things, Pictures, SortCount };

    View();

    /// The pop-up that is drawn last, or the scene.
    Node* front;
    std::vector<Node*> popUps;
    /// What takes all touches at present, if anything.
    Node* cover = nullptr;
    /// With the pop-up or scene that each belongs to.
    std::vector<std::pair<Node*, Node*>> nodes[SortCount];

    static Target aimAt(Node* node, Node* owner);

private:
    void look(Node* node, Node* owner);
};
