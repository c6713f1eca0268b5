/*
 * Builds frame animations and keeps the named ones in a map for the process, whose references hold
 * them until they are replaced or `forgetAll` clears it.
 */
#include "engine/draw/FrameAnimation.h"

#include <map>

namespace {

// Never destroyed, so its references are not given up while the process ends.
std::map<std::string, Ref<FrameAnimation>>& remembered() {
    static auto& animations = *new std::map<std::string, Ref<FrameAnimation>>;
    return animations;
}

}  // namespace

FrameAnimation* FrameAnimation::create(std::vector<Ref<Texture>> frames, float secondsPerFrame) {
    auto* animation = make<FrameAnimation>();
    animation->frames = std::move(frames);
    animation->secondsPerFrame = secondsPerFrame;
    return animation;
}

Size FrameAnimation::getSize() const {
    return frames.empty() || !frames.front() ? Size() : frames.front()->getSize();
}

void FrameAnimation::remember(const std::string& name, FrameAnimation* animation) {
    remembered()[name] = animation;
}

// The caller gets no reference of its own.
FrameAnimation* FrameAnimation::find(const std::string& name) {
    auto found = remembered().find(name);
    return found == remembered().end() ? nullptr : found->second.get();
}

void FrameAnimation::forgetAll() {
    remembered().clear();
}
