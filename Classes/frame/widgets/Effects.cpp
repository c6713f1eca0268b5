/*
 * Plays picture films by name, from a table that gives each name its folder, picture count, way of
 * playing and scale. An owner stores name and place with `initEffect`, may change `frameDelay`,
 * and then calls `RunActionByPoint`, which looks the name up and starts a loop, a loop on a child,
 * or a single run through `playOnce`. "vs" has no row in the table and goes to `playSign`.
 * `initHeadEffect` and `getAnimate` work without the table: one starts its film itself, the other
 * prepares pictures for the owner to run.
 */
#include "frame/widgets/Effects.h"

#include <algorithm>
#include <map>

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"

namespace {

enum class Play {
    Once,
    /// Not seen before it begins.
    HiddenOnce,
    /// Keeps its last picture.
    OnceStays,
    Loop,
    /// On a child in its middle.
    ChildLoop,
};

// The rows of the table fill these fields by position, so their order matters. A row that ends
// after `play` gets scale 1 and no blank size.
struct Film {
    std::string folder;
    int count;
    Play play;
    float scale = 1;
    /// Of an effect that shows nothing itself until it plays.
    Size blank = {};
};

const std::map<std::string, Film> films{
    {"bigskill", {"bigskill/light", 9, Play::HiddenOnce, 2}},
    {"skill", {"skill", 18, Play::Once, 1, {512, 288}}},
    {"breakcloth1", {"breakcloth/front", 25, Play::HiddenOnce, 2.219f}},
    {"breakcloth2", {"breakcloth/back", 10, Play::HiddenOnce, 2.219f}},
    {"zone", {"battle", 14, Play::Loop, 1, {256, 256}}},
    {"target", {"target", 7, Play::ChildLoop, 1.5f, {64, 64}}},
    {"mainenchantment", {"main/enchantment", 29, Play::Loop, 6.4f, {256, 100}}},
    {"enchantment", {"enchantment", 30, Play::ChildLoop, 1, {170, 128}}},
    {"bird", {"bird", 24, Play::ChildLoop, 1, {23, 16}}},
    {"circle", {"circle", 6, Play::Loop}},
    {"click", {"click", 8, Play::Loop, 1, {256, 256}}},
    {"drawcard", {"light/draw", 21, Play::HiddenOnce, 2}},
    {"god", {"light/god", 16, Play::HiddenOnce, 2}},
    {"thunder", {"thunder/thunder", 2, Play::HiddenOnce}},
    {"boom", {"boom", 3, Play::HiddenOnce, 2}},
    {"effects/injured/start", {"injured/start", 11, Play::HiddenOnce}},
    {"story", {"story", 20, Play::Loop, 2}},
    {"lock", {"lock", 12, Play::Once, 1.6f}},
    {"levelup", {"levelup", 14, Play::OnceStays, 2}},
    {"encheffect", {"encheffect", 14, Play::HiddenOnce}},
    {"uplight", {"uplight", 10, Play::Once}},
};

constexpr float ZoneFrameDelay = 0.05f;
constexpr float SwordDelay = 0.4f;

FrameAnimation* beginAfter(FrameAnimation* animation, int frame) {
    // This is a copy, so the rotation leaves the given animation as it was. With frame 3 of 24 the
    // loop begins at the fourth picture and ends with the third; 0 and 24 both keep the order.
    auto frames = animation->getFrames();
    std::ranges::rotate(frames, frames.begin() + std::clamp(frame, 0, int(frames.size())));
    return FrameAnimation::create(frames, animation->getSecondsPerFrame());
}

}  // namespace

void Effects::initEffect(const std::string& name, float x, float y) {
    effectName = name;
    point = {x, y};
}

void Effects::initEffect(const std::string& name, int variant, float x, float y) {
    initEffect(name, x, y);
    frameCount = variant;
}

void Effects::RunActionByPoint(float delay) {
    if (effectName == "vs") return playSign();
    auto found = films.find(effectName);
    if (found == films.end()) return;
    // A copy, because "thunder" changes folder and count below while the table is const.
    Film film = found->second;
    if (effectName == "thunder") {
        film.folder += intToString(frameCount);
        // Variant 1 has four pictures, variant 2 has 2 * 3 = 6 and variant 3 has eight, each in a
        // folder that ends in its number.
        film.count *= frameCount + 1;
        setAnchor({0.5f, 1});
    }
    FrameAnimation* frames =
        createAnimation("effects/" + film.folder, film.count, effectName == "zone" ? ZoneFrameDelay : frameDelay);
    // Here the delay counts pictures, not seconds; the loop starts without a wait.
    if (effectName == "bird") frames = beginAfter(frames, int(delay));

    setPosition(point);
    // Without a blank size the first picture is set at once. A blank size keeps the node empty but
    // still gives it a middle, which the child of a ChildLoop film is placed on.
    if (film.blank == Size())
        setPicture("effects/" + film.folder + "/00001.png");
    else
        setSize(film.blank);

    if (film.play == Play::ChildLoop) {
        Sprite* child = Sprite::create("effects/" + film.folder + "/00001.png");
        child->setPosition(getSize().width / 2, getSize().height / 2);
        child->setScale(film.scale);
        addChild(child, 1);
        child->runAction(Action::animate(frames, Forever));
        return;
    }
    setScale(film.scale);
    if (film.play == Play::Loop) {
        runAction(Action::animate(frames, Forever));
        return;
    }
    setVisible(film.play != Play::HiddenOnce);
    // With a null ending `playOnce` adds no step after the film, so the node stays with its last
    // picture.
    Action* ending = film.play == Play::OnceStays ? nullptr : Action::removeSelf();
    // Fades for the time of four pictures, 0.32 seconds at the default `frameDelay`, before it is
    // removed.
    if (effectName == "breakcloth2") ending = Action::sequence({Action::fadeTo(4 * frameDelay, 0), ending});
    playOnce(frames, delay, ending);
    if (effectName == "levelup") scheduleOnce(&Effects::playLevelup, delay + SwordDelay);
}

// The `show` step reveals a film that was made invisible before the wait; without it a HiddenOnce
// film would play unseen.
void Effects::playOnce(FrameAnimation* frames, float delay, Action* ending) {
    std::vector<Ref<Action>> steps{Action::wait(delay), Action::show(), Action::animate(frames)};
    if (ending) steps.push_back(ending);
    runAction(Action::sequence(steps));
}

/// The battle's VS: one sign that burns before itself and behind itself.
void Effects::playSign() {
    setPicture("battle/vs.png");
    setPosition(point);
    struct Flame {
        const char* folder;
        int z;
        int tag;
    };
    for (Flame flame : {Flame{"effects/fire/fontf", 1, 85}, Flame{"effects/fire/fontb", -1, 86}}) {
        Sprite* sprite = Sprite::create("battle/vs.png");
        sprite->setPosition(125, 125);
        addChild(sprite, flame.z, flame.tag);
        sprite->runAction(Action::animate(createAnimation(flame.folder, 8, frameDelay), Forever));
    }
}

void Effects::playLevelup() {
    SoundManager::getInstance()->playAudio("audio/effect/sword/start.mp3");
}

// Needs no `initEffect`. Ten pictures at the default `frameDelay` take 0.8 seconds after the
// delay, and then the node removes itself.
void Effects::initHeadEffect(const std::string& name, int count, Point point, float delay) {
    std::string folder = "effects/" + name;
    setPicture(folder + "/00001.png");
    setPosition(point);
    setScale(2);
    setVisible(false);
    playOnce(createAnimation(folder, count, frameDelay), delay, Action::removeSelf());
}

// Needs `initEffect` with "flag" first; with another name nothing changes. The film is not started
// here: its ninth and last picture stands still until the owner runs `animFrames`.
void Effects::getAnimate() {
    if (effectName != "flag") return;
    setPicture("effects/flag/00009.png");
    setPosition(point);
    animFrames = createAnimation("effects/flag", 9, frameDelay);
}

// An owner that puts the flag back on the stage must call `getAnimate` again before it uses
// `animFrames`.
void Effects::onExit() {
    Sprite::onExit();
    animFrames = nullptr;
}
