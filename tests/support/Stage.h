#pragma once

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "engine/text/Label.h"
#include "frame/widgets/StrokeLabel.h"

/// The line that calls a helper. Every helper that can fail takes one as its last argument, which nobody passes. When
/// helpers call one another, the first line counts: it is the story's.
class Caller {
public:
    // std::source_location is unknown to the clangd of Debian 12.
    Caller(const char* file = __builtin_FILE(), int number = __builtin_LINE()) : isFirst(line.empty()) {
        if (isFirst) line = file + (":" + std::to_string(number)) + ": ";
    }
    ~Caller() {
        if (isFirst) line.clear();
    }
    Caller(const Caller&) = delete;

    static inline std::string line;

private:
    bool isFirst;
};

/// The stage in a test's hands: it steps the frames, looks for things as a player would, and taps them. Points are
/// design points. Nothing waits for the clock.
namespace stage {

inline constexpr float FrameSeconds = 1 / 30.0f;

/// What happens besides: a clock that goes on, workers that get their turn.
inline std::function<void()> betweenFrames;

inline void stepFrames(int count = 1) {
    while (count-- > 0) {
        if (betweenFrames) betweenFrames();
        Director::get().step(FrameSeconds);
    }
}

/// In frames of the usual length.
inline void stepSeconds(float seconds) {
    stepFrames(int(seconds / FrameSeconds + 0.5f));
}

/// False when it does not come true within these seconds.
inline bool stepUntil(const std::function<bool()>& holds, float seconds = 10) {
    for (float passed = 0; !holds(); passed += FrameSeconds) {
        if (passed > seconds) return false;
        stepFrames();
    }
    return true;
}

/// The first in drawing order that fits, of all that is visible; from the running scene down unless told otherwise.
inline Node* find(const std::function<bool(Node*)>& fits, Node* in = Director::get().getRunningScene()) {
    if (!in || !in->isVisible()) return nullptr;
    if (fits(in)) return in;
    for (const Ref<Node>& child : in->getChildren())
        if (Node* found = find(fits, child)) return found;
    return nullptr;
}

/// One of these.
template <class... Kinds>
bool isA(Node* node) {
    return (dynamic_cast<Kinds*>(node) || ...);
}

template <class Kind>
Kind* find(Node* in = Director::get().getRunningScene()) {
    return static_cast<Kind*>(find(isA<Kind>, in));
}

/// Something to wait for.
template <class Kind>
bool shows() {
    return find<Kind>() != nullptr;
}

/// All that are visible, in drawing order.
template <class Kind>
std::vector<Kind*> findAll(Node* in = Director::get().getRunningScene()) {
    std::vector<Kind*> found;
    const auto note = [&](Node* node) {
        if (isA<Kind>(node)) found.push_back(static_cast<Kind*>(node));
        return false;
    };
    find(note, in);
    return found;
}

/// All that fit, also what is hidden, as the rows outside the window of a list are.
inline std::vector<Node*> collect(const std::function<bool(Node*)>& fits,
                                  Node* in = Director::get().getRunningScene()) {
    std::vector<Node*> found;
    if (fits(in)) found.push_back(in);
    for (const Ref<Node>& child : in->getChildren())
        for (Node* node : collect(fits, child)) found.push_back(node);
    return found;
}

inline Node* findTag(int tag, Node* in = Director::get().getRunningScene()) {
    return find([&](Node* node) { return node->getTag() == tag; }, in);
}

/// What a node says; "" for one that is no text.
inline std::string textOf(Node* node) {
    if (auto* label = dynamic_cast<Label*>(node)) return label->getText();
    if (auto* label = dynamic_cast<StrokeLabel*>(node)) return label->getText();
    return "";
}

// What to look for.
inline auto isText(const std::string& text) {
    return [text](Node* node) { return textOf(node) == text; };
}
inline auto isPicture(const std::string& path) {
    return [path](Node* node) { return isA<Sprite>(node) && static_cast<Sprite*>(node)->getPath() == path; };
}

inline Node* findText(const std::string& text, Node* in = Director::get().getRunningScene()) {
    return find(isText(text), in);
}

inline Sprite* findPicture(const std::string& path, Node* in = Director::get().getRunningScene()) {
    return static_cast<Sprite*>(find(isPicture(path), in));
}

/// Of those that are visible.
inline int countPictures(const std::string& path, Node* in = Director::get().getRunningScene()) {
    return int(std::ranges::count_if(findAll<Sprite>(in), isPicture(path)));
}

/// Every text that can be seen, one a line.
inline std::string getTexts() {
    std::string texts;
    for (Node* node : findAll<Node>())
        if (const std::string text = textOf(node); !text.empty()) texts += text + "\n";
    return texts;
}

/// Ends the test, with the caller's line and all that can be read on the screen.
[[noreturn]] inline void fail(const std::string& why) {
    throw std::runtime_error(Caller::line + why + "; the screen says:\n" + getTexts());
}

inline Point centerOf(const Node* node, Caller = {}) {
    if (!node) fail("it is not there");
    return node->toWorld(Point(node->getSize().width / 2, node->getSize().height / 2));
}

/// One finger from one point to another, in some moves with a frame after each.
inline void drag(Point from, Point to, int moves = 5) {
    TouchDispatcher& touches = Director::get().getTouches();
    Ref<Touch> touch = Touch::create(0, from);
    touches.began(touch);
    for (int i = 1; i <= moves; ++i) {
        touch->moveTo(from + (to - from) * (float(i) / float(moves)));
        touches.moved(touch);
        stepFrames();
    }
    touches.ended(touch);
}

inline void tap(Point point) {
    drag(point, point, 0);
}
inline void tap(const Node* node, Caller = {}) {
    tap(centerOf(node));
}

}  // namespace stage
