#include <algorithm>
#include <cmath>

#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"

// The actions that know what kind of node they run on; on any other they only take their time.

namespace {

class Progress : public TimedAction {
public:
    Progress(float seconds, float from, float to) : TimedAction(seconds), from(from), to(to) {}

private:
    void update(float share) override {
        if (auto* bar = dynamic_cast<ProgressBar*>(getNode())) bar->setPercentage(std::lerp(from, to, share));
    }

    float from, to;
};

class Animate : public Action {
public:
    Animate(FrameAnimation* animation, int rounds) : animation(animation), rounds(rounds) {}

private:
    void start() override {
        frame = 0;
        inFrame = 0;
        shown = nullptr;
        if (Sprite* sprite = getSprite()) {
            before = sprite->getTexture();
            partBefore = sprite->getPart();
        }
    }

    float advance(float seconds) override {
        const std::vector<Ref<Texture>>& frames = animation->getFrames();
        float frameSeconds = animation->getSecondsPerFrame();
        if (frames.empty() || frameSeconds <= 0 || rounds == 0) return seconds;

        inFrame += seconds;
        int passed = int((inFrame + 1e-5f) / frameSeconds);
        inFrame = std::max(0.0f, inFrame - float(passed) * frameSeconds);
        frame += passed;
        int count = int(frames.size());
        int beyond = frame - count * rounds;
        bool over = rounds > 0 && beyond >= 0;
        if (rounds < 0) frame %= count;
        show(frames[over ? count - 1 : frame % count]);
        return over ? float(beyond) * frameSeconds + inFrame : -1;
    }

    void stop() override {
        Sprite* sprite = getSprite();
        if (sprite && animation->restoresPicture()) sprite->showFrame(before, partBefore);
        before = nullptr;
    }

    void show(Texture* texture) {
        if (texture == shown) return;
        shown = texture;
        if (Sprite* sprite = getSprite()) sprite->showFrame(texture, {{}, animation->getSize()});
    }

    Sprite* getSprite() const { return dynamic_cast<Sprite*>(getNode()); }

    Ref<FrameAnimation> animation;
    int rounds;
    int frame = 0;
    float inFrame = 0;
    Texture* shown = nullptr;
    Ref<Texture> before;
    Rect partBefore;
};

}  // namespace

Action* Action::progress(float seconds, float fromPercent, float toPercent) {
    return make<Progress>(seconds, fromPercent, toPercent);
}

Action* Action::animate(FrameAnimation* animation, int rounds) {
    return animation ? make<Animate>(animation, rounds) : wait(0);
}
