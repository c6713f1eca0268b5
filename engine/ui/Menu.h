#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/stage/Node.h"

/// Something to tap inside a menu. It shows one of three pictures, which lie centred in it and may be any nodes; one
/// node may serve for all. Colour and opacity go to the pictures, not to other children such as captions. Its touch
/// area follows its size and scale.
class MenuItem : public Node {
public:
    /// A missing picture shows nothing; the item exists all the same.
    static MenuItem* create(const std::string& normal, const std::string& selected, Object* target,
                            Method<Node*> method);
    static MenuItem* create(Node* normal, Node* selected, Node* disabled, Object* target, Method<Node*> method);

    void setAction(Object* target, Method<Node*> method) { action = Callback<Node*>(target, method); }
    bool hasAction() const { return bool(action); }
    /// Does what a tap would do.
    virtual void activate();

    bool isEnabled() const { return enabled; }
    virtual void setEnabled(bool enabled);
    /// The pressed look, also from code.
    virtual void select();
    virtual void unselect();
    bool isSelected() const { return selected; }

    Node* getNormalPicture() const { return normalPicture; }
    Node* getSelectedPicture() const { return selectedPicture; }
    void setPictures(Node* normal, Node* selected, Node* disabled);

    void setColor(Color color) override;
    void setOpacity(int opacity) override;

protected:
    MenuItem() = default;

private:
    std::array<Node*, 3> getPictures() const;
    void showPicture();

    Callback<Node*> action;
    Ref<Node> normalPicture;
    Ref<Node> selectedPicture;
    Ref<Node> disabledPicture;
    bool enabled = true;
    bool selected = false;
};

/// Holds items and decides which one a touch means. It claims a touch only over an enabled, visible item that has an
/// action, however transparent it is, the upper one where two overlap, and activates the item that the finger has
/// landed on, unless the finger has left it by more than a tremble or a list has scrolled with it (see
/// Touch::isScroll). One touch at a time, and none while it cannot be touched (see Node::canBeTouched). It stands in
/// the middle of the design area until it is placed.
class Menu : public Node {
public:
    static constexpr int DefaultPriority = -128;

    static Menu* create(const std::vector<Node*>& items = {});

    void setTouchPriority(int priority);
    /// The item under the finger. One that a screen sets and shows pressed, as tabs do, stays so until a touch takes
    /// another.
    MenuItem* getSelectedItem() const { return selectedItem; }
    void setSelectedItem(MenuItem* item) { selectedItem = item; }

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    Menu();
    void init(const std::vector<Node*>& items);

    MenuItem* itemAt(Point location) const;
    /// Whether it hides the touches it claims from those after it; taken when it enters.
    bool swallows = true;

private:
    void press(MenuItem* item);
    /// What the touch would activate if it ended here.
    MenuItem* getMeant(const Touch* touch) const;
    void letGo();

    Ref<MenuItem> selectedItem;
    /// While a finger is down.
    Ref<MenuItem> landedItem;
    int touchPriority = DefaultPriority;
};
