#pragma once

#include <string>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/stage/Node.h"

/// Many small pictures that are born, fly and fade: sparks, smoke, rain.
///
/// What it does is told by its public values, read from a property list (see Resources/particleplist) or preset, and
/// free to change afterwards. Colours are red, green, blue and alpha from 0 to 1; larger values are limited when drawn.
class Particles : public Node {
public:
    struct Tone {
        float r = 1, g = 1, b = 1, a = 1;
    };

    /// Null, and a log line, when the file cannot be read.
    static Particles* create(const std::string& path);
    static Particles* rain();
    static Particles* smoke(int count);

    int count = 0;
    /// Seconds of giving birth; below zero for ever.
    float duration = -1;
    /// Births a second.
    float emission = 0;
    float life = 1, lifeVariance = 0;
    /// Degrees, counter-clockwise from the right.
    float angle = 90, angleVariance = 0;
    float speed = 0, speedVariance = 0;
    Point gravity;
    Point positionVariance;
    float startSize = 10, startSizeVariance = 0;
    /// Below zero: as large as at the start.
    float endSize = -1, endSizeVariance = 0;
    float startSpin = 0, startSpinVariance = 0;
    float endSpin = 0, endSpinVariance = 0;
    Tone startColor, startColorVariance{0, 0, 0, 0};
    Tone endColor, endColorVariance{0, 0, 0, 0};
    Blend blend = Blend::Normal;
    /// What flies stays behind when the node moves.
    bool trail = false;
    Ref<Texture> texture;

    /// Nothing is born any more; what flies ends its life.
    void stopBirths();
    bool isOver() const;

    void onEnter() override;
    void draw(Painter& painter) override;

protected:
    Particles() = default;

private:
    struct Particle {
        /// Counted from where the node stood on the stage at birth.
        Point position, velocity, birthplace;
        Tone color, colorChange;
        float size, sizeChange, spin, spinChange, left;
    };
    void advance(float seconds);
    Particle bear() const;

    std::vector<Particle> particles;
    float unborn = 0;
    float age = 0;
};
