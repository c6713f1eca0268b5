#pragma once

#include <string>
#include <vector>

#include "engine/draw/Texture.h"

/// Pictures that follow one another on a sprite: see Action::animate.
class FrameAnimation : public Object {
public:
    static FrameAnimation* create(std::vector<Ref<Texture>> frames, float secondsPerFrame);

    const std::vector<Ref<Texture>>& getFrames() const { return frames; }
    /// That of the first picture. The others are cut to it, so that what plays them keeps its size.
    Size getSize() const;
    float getSecondsPerFrame() const { return secondsPerFrame; }
    /// At the end the sprite shows again what it showed before.
    bool restoresPicture() const { return restores; }
    void setRestoresPicture(bool restores) { this->restores = restores; }

    // Kept by name, for animations that many nodes play. `find` gives null for a name that nobody remembered.
    static void remember(const std::string& name, FrameAnimation* animation);
    static FrameAnimation* find(const std::string& name);
    static void forgetAll();

private:
    std::vector<Ref<Texture>> frames;
    float secondsPerFrame = 0;
    bool restores = false;
};
