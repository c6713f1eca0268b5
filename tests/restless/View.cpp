/*
 * Walks the running scene's node tree once and sorts the nodes whose centre lies on the phone's
 * screen, pairing them with the pop-up or scene that owns them. The constructor starts at the
 * scene, and look calls itself for the children; an open pop-up that covers becomes both front and
 * owner of what lies below it. showsFront then reads these pairs, and aimAt turns a node into a
 * touch point with a name. On its way the walk notes scenes, layers and battles in the diary.
 */
#include "restless/View.h"

#include <algorithm>
#include <span>

#include "engine/ui/Menu.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/LoadingLayer.h"
#include "restless/Diary.h"
#include "restless/Words.h"
#include "support/Stage.h"

View::View() : front(Director::get().getRunningScene()) {
    diary.scenes.insert(classOf(front));
    look(front, front);
}

bool View::showsFront() const {
    // Hidden comes after the three visible sorts, so a span of that length leaves it out.
    return std::ranges::any_of(std::span(nodes, Hidden), [this](const auto& sort) {
        return std::ranges::count(sort, front, &std::pair<Node*, Node*>::second) > 0;
    });
}

Target View::aimAt(Node* node, Node* owner) {
    const Point point = stage::centerOf(node);
    Node* text = stage::find([](Node* part) { return !stage::textOf(part).empty(); }, node);
    Node* picture = stage::find([](Node* part) { return dynamic_cast<Sprite*>(part) != nullptr; }, node);
    return {point, classOf(owner) + "/" + classOf(node) +
                       (picture ? " " + static_cast<Sprite*>(picture)->getPath() : "") +
                       (text ? " " + quote(stage::textOf(text)) : "")};
}

void View::look(Node* node, Node* owner) {
    if (!node->isVisible()) return;
    const Rect game = Director::get().getVisibleRect();
    const Rect phone(-Bar, 0, game.width + 2 * Bar, game.height);
    if (auto* layer = dynamic_cast<BaseLayer*>(node)) {
        diary.layers.insert(classOf(node));
        if (classOf(node) == "FightEnd") diary.battles.insert(classOf(Director::get().getRunningScene()));
        auto* popUp = dynamic_cast<BasicPopLayer*>(layer);
        // The deck's card picker waits beyond the edge and covers nothing.
        const bool covers = !Director::get().getTouches().canReach(node->getParent());
        if (popUp && !popUp->closed && covers) {
            // The owner is this call's own copy, so the pop-up's siblings keep theirs.
            front = owner = node;
            popUps.push_back(node);
        }
    } else if (dynamic_cast<LoadingLayer*>(node) || dynamic_cast<NoTouchLayer*>(node)) {
        cover = node;
    } else if (node != owner && node->getSize().width > 0 && phone.contains(stage::centerOf(node))) {
        const std::type_info& type = typeid(*node);
        const bool plain = type == typeid(Sprite) || type == typeid(Label) || type == typeid(StrokeLabel);
        // The edge is tested first: a menu item beyond it is Hidden, and then its children are
        // walked too, unlike those of a button.
        const Sort sort = !game.contains(stage::centerOf(node)) ? Hidden
                          : dynamic_cast<MenuItem*>(node)       ? Buttons
                          : plain                               ? Pictures
                                                                : Things;
        nodes[sort].emplace_back(node, owner);
        if (sort == Buttons) return;
    }
    for (const Ref<Node>& child : node->getChildren()) look(child, owner);
}
