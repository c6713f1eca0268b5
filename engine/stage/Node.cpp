#include "engine/stage/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/draw/Painter.h"
#include "engine/stage/ActionRunner.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "engine/stage/TimerRunner.h"

Node* Node::create() {
    Node* node = new Node;
    node->autorelease();
    return node;
}

Node::~Node() {
    for (Ref<Node>& child : std::exchange(children, {})) {
        child->parent = nullptr;
        child->leave();
    }
    stopAllActions();
    unscheduleAll();
    unregisterTouch();
}

/// The function may add and remove children; those that are gone by their turn are left out.
template <class Function>
void Node::forEachChild(Function function) {
    if (children.empty()) return;
    sortChildren();
    for (const Ref<Node>& child : std::vector<Ref<Node>>(children))
        if (child->parent == this) function(child.get());
}

// The tree

void Node::addChild(Node* child) {
    if (!child) return;
    Ref<Node> held = child;
    child->removeFromParent(false);
    static unsigned lastAge = 0;
    child->age = ++lastAge;
    child->parent = this;
    if (!children.empty() && children.back()->z > child->z) childrenUnsorted = true;
    children.push_back(held);
    if (!running) return;
    child->enter();
    if (!child->isFadingIn()) child->finishEntering();
}

void Node::addChild(Node* child, int z) {
    if (!child) return;
    child->z = z;
    addChild(child);
}

void Node::addChild(Node* child, int z, int tag) {
    if (!child) return;
    child->tag = tag;
    addChild(child, z);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (!child || child->parent != this) return;
    // It may be the child's own callback that removes it: it stays valid until the frame ends.
    child->retain();
    child->autorelease();
    child->leave();
    if (cleanup) child->cleanup();
    if (child->parent != this) return;
    child->parent = nullptr;
    children.erase(std::ranges::find(children, child, &Ref<Node>::get));
}

void Node::removeChildByTag(int tag) {
    removeChild(getChildByTag(tag));
}

void Node::removeAllChildren() {
    forEachChild([this](Node* child) { removeChild(child); });
}

void Node::removeFromParent(bool cleanup) {
    if (parent) parent->removeChild(this, cleanup);
}

Node* Node::getChildByTag(int tag) const {
    auto child = std::ranges::find(getChildren(), tag, [](const Ref<Node>& child) { return child->tag; });
    return child == children.end() ? nullptr : child->get();
}

const std::vector<Ref<Node>>& Node::getChildren() const {
    sortChildren();
    return children;
}

void Node::setZ(int z) {
    if (parent && z != this->z) parent->childrenUnsorted = true;
    this->z = z;
}

void Node::sortChildren() const {
    if (!std::exchange(childrenUnsorted, false)) return;
    std::ranges::sort(children, [](Node* left, Node* right) {
        return left->z != right->z ? left->z < right->z : left->age < right->age;
    });
}

// Coming and going

void Node::enter() {
    if (std::exchange(onStage, true)) return;
    entered = false;
    onEnter();
}

void Node::finishEntering() {
    if (!onStage || std::exchange(entered, true)) return;
    onEntered();
    // For a class that keeps this hook from the base.
    forEachChild([](Node* child) { child->finishEntering(); });
}

void Node::leave() {
    if (std::exchange(onStage, false)) onExit();
}

void Node::cleanup() {
    stopAllActions();
    unscheduleAll();
    forEachChild([](Node* child) { child->cleanup(); });
}

bool Node::isFadingIn() const {
    Director& director = Director::get();
    if (!director.isFading()) return false;
    const Node* root = this;
    while (root->parent) root = root->parent;
    return root == director.getRunningScene();
}

void Node::onEnter() {
    running = true;
    forEachChild([](Node* child) { child->enter(); });
}

void Node::onEntered() {
    forEachChild([](Node* child) { child->finishEntering(); });
}

void Node::onExit() {
    running = false;
    forEachChild([](Node* child) { child->leave(); });
}

// Place, size and look

void Node::setPosition(Point position) {
    this->position = position;
    transformStale = true;
}

void Node::setAnchor(Point anchor) {
    this->anchor = anchor;
    transformStale = true;
}

void Node::setSize(Size size) {
    this->size = size;
    transformStale = true;
}

void Node::setScale(float x, float y) {
    scaleX = x;
    scaleY = y;
    transformStale = true;
}

void Node::setRotation(float degrees) {
    rotation = degrees;
    transformStale = true;
}

void Node::setOpacity(int opacity) {
    this->opacity = uint8_t(std::clamp(opacity, 0, 255));
}

void Node::setColor(Color color) {
    this->color = color;
}

// Coordinates

const Transform& Node::getTransform() const {
    if (!std::exchange(transformStale, false)) return transform;
    float cosine = 1;
    float sine = 0;
    if (rotation != 0) {
        float angle = rotation * std::numbers::pi_v<float> / 180;
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    Point pivot(anchor.x * size.width, anchor.y * size.height);
    Point place = placedByOrigin ? position + pivot : position;
    transform = {cosine * scaleX, -sine * scaleX, sine * scaleY, cosine * scaleY, 0, 0};
    Point corner = place - transform.apply(pivot);
    transform.tx = corner.x;
    transform.ty = corner.y;
    return transform;
}

Transform Node::getWorldTransform() const {
    return parent ? parent->getWorldTransform() * getTransform() : getTransform();
}

Point Node::toWorld(Point local) const {
    return getWorldTransform().apply(local);
}

Point Node::toLocal(Point world) const {
    return getWorldTransform().inverse().apply(world);
}

Point Node::toLocalFromAnchor(Point world) const {
    return toLocal(world) - Point(anchor.x * size.width, anchor.y * size.height);
}

Point Node::toLocal(const Touch* touch) const {
    return toLocal(touch->getLocation());
}

Rect Node::getBoundingBox() const {
    return getTransform().apply(Rect({}, size));
}

// Actions

Action* Node::runAction(Action* action) {
    if (!action) return nullptr;
    hadActions = true;
    ActionRunner::get().run(action, this);
    return action;
}

void Node::stopAction(Action* action) {
    if (action) ActionRunner::get().stop(action);
}

void Node::stopActionByTag(int tag) {
    stopAction(getActionByTag(tag));
}

void Node::stopAllActions() {
    if (std::exchange(hadActions, false)) ActionRunner::get().stopAll(this);
}

Action* Node::getActionByTag(int tag) const {
    return hadActions ? ActionRunner::get().find(this, tag) : nullptr;
}

int Node::getActionCount() const {
    return hadActions ? ActionRunner::get().count(this) : 0;
}

// Timers

void Node::schedule(Method<float> method, float interval, int calls, float delay) {
    scheduleFor(this, method, interval, calls, delay);
}

void Node::scheduleOnce(Method<float> method, float delay) {
    scheduleFor(this, method, delay, 1);
}

void Node::scheduleRealTime(Method<float> method, float interval, int calls) {
    hadTimers = true;
    TimerRunner::get().arm(this, this, method, interval, calls, 0, true);
}

void Node::unschedule(Method<float> method) {
    unscheduleFor(this, method);
}

void Node::unscheduleAll() {
    if (std::exchange(hadTimers, false)) TimerRunner::get().disarmAll(this);
}

bool Node::isScheduled(Method<float> method) const {
    return TimerRunner::get().isArmed(this, this, method);
}

void Node::scheduleFor(Object* target, Method<float> method, float interval, int calls, float delay) {
    hadTimers = true;
    TimerRunner::get().arm(this, target, method, interval, calls, delay, false);
}

void Node::unscheduleFor(Object* target, Method<float> method) {
    TimerRunner::get().disarm(this, target, method);
}

// Touches

void Node::registerTouch(int priority, bool swallows) {
    hadTouches = true;
    Director::get().getTouches().add(this, priority, swallows, coversStage && swallows);
}

void Node::unregisterTouch() {
    if (std::exchange(hadTouches, false)) Director::get().getTouches().remove(this);
}

void Node::changeTouchPriority(int priority) {
    Director::get().getTouches().setPriority(this, priority);
}

bool Node::onTouchBegan(Touch*) {
    return false;
}
void Node::onTouchMoved(Touch*) {}
void Node::onTouchEnded(Touch*) {}
void Node::onTouchCancelled(Touch*) {}

bool Node::canBeTouched() const {
    for (const Node* node = this; node; node = node->parent)
        if (!node->onStage || !node->visible || node->closedToTouches) return false;
    return true;
}

bool Node::isDrawnOver(const Node* other) const {
    const auto listFromRoot = [](const Node* node) {
        std::vector<const Node*> path;
        for (; node; node = node->parent) path.insert(path.begin(), node);
        return path;
    };
    const std::vector<const Node*> mine = listFromRoot(this);
    const std::vector<const Node*> theirs = listFromRoot(other);
    const auto [me, it] = std::ranges::mismatch(mine, theirs);
    if (me == mine.begin() || me == mine.end()) return false;
    if (it == theirs.end()) return true;
    return (*me)->z != (*it)->z ? (*me)->z > (*it)->z : (*me)->age > (*it)->age;
}

// Drawing

void Node::visit(Painter& painter) {
    if (!visible) return;
    const Transform outside = painter.transform;
    const float outsideOpacity = painter.opacity;
    const float ownOpacity = outsideOpacity * float(opacity) / 255;
    const float childrenOpacity = fadesChildren ? ownOpacity : outsideOpacity;

    painter.transform = outside * getTransform();
    painter.opacity = childrenOpacity;
    sortChildren();
    size_t next = 0;
    while (next < children.size() && children[next]->z < 0) children[next++]->visit(painter);
    painter.opacity = ownOpacity;
    draw(painter);
    painter.opacity = childrenOpacity;
    while (next < children.size()) children[next++]->visit(painter);

    painter.transform = outside;
    painter.opacity = outsideOpacity;
}
