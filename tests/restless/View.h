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
    /// The points that the phone is wider than the game, on each side.
    static constexpr int Bar = 143;

    /// Things are of a class of their own, like cards and input fields. What is hidden lies beyond the game's edge,
    /// where his phone has black bars.
    enum Sort { Buttons, Things, Pictures, Hidden, SortCount };

    View();

    /// The pop-up that is drawn last, or the scene.
    Node* front;
    std::vector<Node*> popUps;
    /// What takes all touches at present, if anything.
    Node* cover = nullptr;
    /// With the pop-up or scene that each belongs to.
    std::vector<std::pair<Node*, Node*>> nodes[SortCount];

    /// Some of what is in front lies within the game.
    bool showsFront() const;

    static Target aimAt(Node* node, Node* owner);

private:
    void look(Node* node, Node* owner);
};
