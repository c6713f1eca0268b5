#include "engine/stage/Touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/stage/Director.h"
#include "engine/stage/Node.h"

/// As far as the second of two quick taps strays.
static constexpr float EchoReach = 30;
static constexpr float EchoSeconds = 0.5f;

Touch* Touch::create(int id, Point location) {
    Touch* touch = new Touch(id, location);
    touch->autorelease();
    return touch;
}

void Touch::moveTo(Point to) {
    constexpr float TapReach = 30;
    previous = location;
    location = to;
    const Point way = to - start;
    if (std::abs(way.x) > TapReach || std::abs(way.y) > TapReach) drag = true;
    if (Point(way.x * listAxes.x, way.y * listAxes.y).length() > Tremble) scroll = true;
}

// Slower than that, the player sees what he means.
void Touch::landOnList(float speed, Point axes) {
    constexpr float SlowestRun = 5;
    if (std::abs(speed) > SlowestRun) scroll = true;
    listAxes = {std::max(listAxes.x, axes.x), std::max(listAxes.y, axes.y)};
}

void TouchDispatcher::began(Touch* touch) {
    auto lock = Director::get().lockFrame();
    if (closed || (!delivering && !land(touch))) return;
    Ref<Touch> heldTouch = touch;
    for (const Handler& asked : listReachable()) {
        // Gone, or registered again since: then it is asked from the next touch on.
        if (!std::ranges::count(handlers, asked.age, &Handler::age)) continue;
        Ref<Node> node = asked.node;
        if (!node->onTouchBegan(touch)) continue;
        bool registered = std::ranges::count(handlers, asked.node, &Handler::node);
        if (registered) claims.push_back({touch, asked.node, node->canBeTouched()});
        if (asked.swallows) return;
    }
}

void TouchDispatcher::moved(Touch* touch) {
    deliver(touch, &Node::onTouchMoved);
}

void TouchDispatcher::ended(Touch* touch) {
    deliver(touch, &Node::onTouchEnded);
    std::erase_if(claims, [&](const Claim& claim) { return claim.touch == touch; });
}

void TouchDispatcher::cancelled(Touch* touch) {
    deliver(touch, &Node::onTouchCancelled);
    std::erase_if(claims, [&](const Claim& claim) { return claim.touch == touch; });
}

// Told later: this may be the middle of a handler, or of a node's entry.
void TouchDispatcher::cover() {
    for (Claim& claim : claims) claim.covered = true;
}

void TouchDispatcher::changeMeaning() {
    cover();
    for (Landing& landing : landings) landing.sight = Gone;
}

void TouchDispatcher::setClosed(bool closed) {
    this->closed = closed;
    if (closed) cover();
}

void TouchDispatcher::cancelAll() {
    while (!claims.empty()) cancelled(Ref<Touch>(claims.front().touch));
}

bool TouchDispatcher::canReach(const Node* node, const std::function<bool(const Node*)>& ignored) const {
    return node->canBeTouched() && std::ranges::none_of(handlers, [&](const Handler& handler) {
               if (ignored && ignored(handler.node)) return false;
               return handler.isOpenCover() && handler.node->isDrawnOver(node);
           });
}

void TouchDispatcher::passTime(float seconds) {
    if (landings.empty()) return;
    const int sight = getSight();
    const Handler* top = findTopCover();
    const bool waits = closed || (top && top->node->isWait());
    for (Landing& landing : landings)
        if (!waits || landing.sight < sight) landing.seconds += seconds;
    std::erase_if(landings, [](const Landing& landing) { return landing.seconds >= EchoSeconds; });
}

void TouchDispatcher::add(Node* node, int priority, bool swallows, bool covers) {
    if (covers) cover();
    std::erase_if(handlers, [&](const Handler& handler) { return handler.node == node; });
    const auto place = std::ranges::lower_bound(handlers, priority, {}, &Handler::priority);
    handlers.insert(place, {node, priority, ++lastAge, swallows, covers});
}

void TouchDispatcher::remove(Node* node) {
    std::erase_if(handlers, [&](const Handler& handler) { return handler.node == node; });
    std::erase_if(claims, [&](const Claim& claim) { return claim.node == node; });
}

void TouchDispatcher::setPriority(Node* node, int priority) {
    for (Handler& handler : handlers)
        if (handler.node == node) handler.priority = priority;
    sort();
}

bool TouchDispatcher::Handler::isOpenCover() const {
    return covers && priority < 0 && node->canBeTouched();
}

bool TouchDispatcher::Claim::isLost() const {
    return covered || (wasTouchable && !node->canBeTouched());
}

const TouchDispatcher::Handler* TouchDispatcher::findTopCover(bool orWait) const {
    const Handler* top = nullptr;
    for (const Handler& handler : handlers) {
        if (!handler.isOpenCover() || (!orWait && handler.node->isWait())) continue;
        if (!top || handler.node->isDrawnOver(top->node)) top = &handler;
    }
    return top;
}

int TouchDispatcher::getSight() const {
    const Handler* top = findTopCover(false);
    return top ? top->age : 0;
}

std::vector<TouchDispatcher::Handler> TouchDispatcher::listReachable() const {
    std::vector<Handler> reachable = handlers;
    if (const Handler* top = findTopCover())
        std::erase_if(reachable, [=](const Handler& handler) { return top->node->isDrawnOver(handler.node); });
    return reachable;
}

bool TouchDispatcher::land(const Touch* touch) {
    const Landing now{touch->getLocation(), getSight()};
    for (const Landing& landing : landings)
        if (landing.point.distanceTo(now.point) < EchoReach && landing.sight != now.sight) return false;
    landings.push_back(now);
    return true;
}

void TouchDispatcher::sort() {
    std::ranges::sort(handlers, [](const Handler& left, const Handler& right) {
        return left.priority != right.priority ? left.priority < right.priority : left.age > right.age;
    });
}

void TouchDispatcher::deliver(Touch* touch, void (Node::*hook)(Touch*)) {
    auto lock = Director::get().lockFrame();
    Ref<Touch> heldTouch = touch;
    const bool outer = std::exchange(delivering, true);
    std::vector<Node*> nodes;
    for (const Claim& claim : claims)
        if (claim.touch == touch) nodes.push_back(claim.node);
    for (Node* claimer : nodes) {
        const auto claim = std::ranges::find_if(
            claims, [&](const Claim& each) { return each.touch == touch && each.node == claimer; });
        if (claim == claims.end()) continue;
        Ref<Node> node = claimer;
        if (claim->isLost()) {
            claims.erase(claim);
            node->onTouchCancelled(touch);
        } else {
            (node->*hook)(touch);
        }
    }
    delivering = outer;
}
