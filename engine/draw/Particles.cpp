/*
 * Simulates and draws many short-lived pictures around one node. A factory fills in the settings,
 * entering the stage schedules a regular step, and each step moves the living particles, removes
 * the dead and then bears new ones. Birth settles a constant rate of change for colour, size and
 * spin, so later steps only add rate times seconds. Drawing leaves the particles as they are and
 * borrows the painter's transform and opacity, which it puts back at the end.
 */
#include "engine/draw/Particles.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/base/Clock.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/Painter.h"
#include "engine/stage/Director.h"

namespace {

constexpr const char* usualPicture = "particleplist/glow.png";

float radians(float degrees) {
    return degrees * 3.14159265f / 180;
}

/// Evenly between value - variance and value + variance.
float vary(float value, float variance) {
    // With a value of 90 and a variance of 5, a random number of 0.75 gives 92.5.
    return value + variance * (2 * randomFloat() - 1);
}

// Each part gets a random number of its own, so a variance can shift the hue as well as the
// brightness.
Particles::Tone vary(const Particles::Tone& tone, const Particles::Tone& variance) {
    return {vary(tone.r, variance.r), vary(tone.g, variance.g), vary(tone.b, variance.b), vary(tone.a, variance.a)};
}

// Limited before scaling, as variance can carry a part outside 0 to 1; 0.5 becomes 127.5 and
// rounds to 128.
int toByte(float part) {
    return int(std::lround(std::clamp(part, 0.f, 1.f) * 255));
}

/// Values of a particle file, each with what it is without its key.
class Values {
public:
    explicit Values(Dictionary* values) : values(values) {}

    float number(const char* key, float without) const { return values->has(key) ? values->getFloat(key) : without; }
    bool flag(const char* key, bool without) const { return values->has(key) ? values->getInt(key) != 0 : without; }
    Point point(const char* key) const {
        Point point;
        char comma;
        std::istringstream(values->getText(key)) >> point.x >> comma >> point.y;
        return point;
    }
    // When the text ends early, the remaining parts keep the values passed in: "1,0.5" sets red
    // and green and leaves blue and alpha alone.
    Particles::Tone tone(const char* key, Particles::Tone tone) const {
        char comma;
        std::istringstream(values->getText(key)) >> tone.r >> comma >> tone.g >> comma >> tone.b >> comma >> tone.a;
        return tone;
    }

private:
    Dictionary* values;
};

}  // namespace

Particles* Particles::create(const std::string& path) {
    Dictionary* dictionary = Dictionary::fromFile(path);
    // A file that yields no keys counts as unreadable, and this is settled before any effect is
    // made.
    if (dictionary->getKeys().empty()) return nullptr;

    Values values(dictionary);
    auto* effect = new Particles;
    effect->autorelease();
    effect->count = int(values.number("count", 50));
    effect->duration = values.number("duration", -1);
    effect->life = values.number("life", 1);
    effect->lifeVariance = values.number("lifeVariance", 0);
    // Without a rate of its own, the effect spreads its count over one lifetime and so stays about
    // full: 50 particles of 2 seconds make 25 births a second. Count and life must be read before
    // this. The floor of 0.01 prevents a division by zero.
    effect->emission = values.number("emission", effect->count / std::max(effect->life, 0.01f));
    effect->angle = values.number("angle", 90);
    effect->angleVariance = values.number("angleVariance", 0);
    effect->speed = values.number("speed", 0);
    effect->speedVariance = values.number("speedVariance", 0);
    effect->gravity = values.point("gravity");
    effect->positionVariance = values.point("positionVariance");
    effect->startSize = values.number("startSize", 32);
    effect->startSizeVariance = values.number("startSizeVariance", 0);
    effect->endSize = values.number("endSize", -1);
    effect->startColor = values.tone("startColor", {1, 1, 1, 1});
    effect->endColor = values.tone("endColor", {1, 1, 1, 0});
    // An effect from a file adds light unless told otherwise, whereas the presets below keep the
    // field's own default, Normal.
    effect->blend = values.flag("additive", true) ? Blend::Additive : Blend::Normal;
    effect->trail = values.flag("trail", false);
    effect->texture = textures::get(dictionary->has("texture") ? dictionary->getText("texture") : usualPicture);
    effect->setPosition(values.number("x", 0), values.number("y", 0));
    return effect;
}

Particles* Particles::rain() {
    auto* rain = new Particles;
    rain->autorelease();
    Size area = Director::get().getDesignSize();
    // The middle of the top edge, with half the width as variance, makes births cover the whole
    // width: 240 plus or minus 240 for a width of 480.
    rain->setPosition(area.width / 2, area.height);
    rain->positionVariance = Point(area.width / 2, 0);
    rain->count = 1000;
    rain->life = 4.5f;
    rain->emission = rain->count / rain->life;
    // Downwards. At 130 points a second a drop covers about 585 points in its 4.5 seconds, and
    // gravity adds about 100 more.
    rain->angle = -90;
    rain->angleVariance = 5;
    rain->speed = 130;
    rain->speedVariance = 30;
    rain->gravity = Point(10, -10);
    rain->startSize = 4;
    rain->startSizeVariance = 2;
    rain->startColor = rain->endColor = {0.7f, 0.8f, 1, 0.5f};
    rain->texture = textures::get(usualPicture);
    return rain;
}

Particles* Particles::smoke(int count) {
    auto* smoke = new Particles;
    smoke->autorelease();
    smoke->count = count;
    smoke->life = 4;
    smoke->lifeVariance = 1;
    smoke->emission = count / smoke->life;
    // The angle itself stays at its default of 90, so smoke rises between 85 and 95 degrees.
    smoke->angleVariance = 5;
    smoke->speed = 25;
    smoke->speedVariance = 10;
    smoke->positionVariance = Point(20, 0);
    smoke->startSize = 60;
    smoke->startSizeVariance = 10;
    smoke->startColor = {0.8f, 0.8f, 0.8f, 0.4f};
    smoke->endColor = {0.4f, 0.4f, 0.4f, 0};
    smoke->texture = textures::get(usualPicture);
    return smoke;
}

void Particles::stopBirths() {
    // Age is never below zero, so a duration of zero ends births at the next step. It also lets an
    // endless effect become over, which a negative duration rules out.
    duration = 0;
}

bool Particles::isOver() const {
    // An empty list alone proves nothing, since there are no particles before the first birth
    // either.
    return duration >= 0 && age >= duration && particles.empty();
}

void Particles::onEnter() {
    Node::onEnter();
    schedule(&Particles::advance);
}

void Particles::advance(float seconds) {
    for (Particle& particle : particles) {
        particle.left -= seconds;
        particle.velocity += gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.color.r += particle.colorChange.r * seconds;
        particle.color.g += particle.colorChange.g * seconds;
        particle.color.b += particle.colorChange.b * seconds;
        particle.color.a += particle.colorChange.a * seconds;
        particle.size += particle.sizeChange * seconds;
        particle.spin += particle.spinChange * seconds;
    }
    // The dead go before the births, so their places under the limit can be filled in the same
    // step.
    std::erase_if(particles, [](const Particle& particle) { return particle.left <= 0; });

    // Judged by the age before this step, so even a step longer than the whole duration still
    // bears particles.
    bool bearing = duration < 0 || age < duration;
    age += seconds;
    if (bearing) {
        unborn += emission * seconds;
        // The fraction below one is carried to the next step: 25 births a second at 60 steps a
        // second add about 0.42 each time, so the third step bears one and keeps 0.25. Births that
        // find the effect full are dropped, not saved up.
        for (; unborn >= 1; --unborn) {
            if (int(particles.size()) < count) particles.push_back(bear());
        }
    }
}

Particles::Particle Particles::bear() const {
    Particle particle;
    // The floor keeps the rates below, which divide by the lifetime, finite.
    float lifetime = std::max(vary(life, lifeVariance), 0.01f);
    float direction = radians(vary(angle, angleVariance));
    float pace = vary(speed, speedVariance);
    particle.left = lifetime;
    particle.position = Point(vary(0, positionVariance.x), vary(0, positionVariance.y));
    particle.velocity = Point(std::cos(direction), std::sin(direction)) * pace;
    // Stage coordinates, which drawing later turns back into the node's own.
    if (trail) particle.birthplace = toWorld(Point());

    particle.size = std::max(vary(startSize, startSizeVariance), 0.f);
    // A negative end size takes this particle's own varied start size, which makes the change
    // exactly zero.
    float lastSize = endSize < 0 ? particle.size : std::max(vary(endSize, endSizeVariance), 0.f);
    particle.sizeChange = (lastSize - particle.size) / lifetime;
    particle.spin = vary(startSpin, startSpinVariance);
    particle.spinChange = (vary(endSpin, endSpinVariance) - particle.spin) / lifetime;

    particle.color = vary(startColor, startColorVariance);
    Tone last = vary(endColor, endColorVariance);
    particle.colorChange = {(last.r - particle.color.r) / lifetime, (last.g - particle.color.g) / lifetime,
                            (last.b - particle.color.b) / lifetime, (last.a - particle.color.a) / lifetime};
    return particle;
}

void Particles::draw(Painter& painter) {
    if (!texture) return;
    const Transform place = painter.transform;
    const float opacity = painter.opacity;
    // A birthplace is fixed on the stage, so it is brought into the node's present coordinates. If
    // the node has moved from x = 100 to 150, the birthplace becomes -50 and the particle stays
    // behind. Without a trail the birthplace is the origin and adds nothing.
    const Transform fromStage = trail ? getWorldTransform().inverse() : Transform();
    const Rect whole(Point(), texture->getSize());
    for (const Particle& particle : particles) {
        Point center = particle.position + fromStage.apply(particle.birthplace);
        float sine = std::sin(radians(particle.spin));
        float cosine = std::cos(radians(particle.spin));
        painter.transform = place * Transform{cosine, -sine, sine, cosine, center.x, center.y};
        // Starts from the saved opacity, as the painter's current one still belongs to the
        // particle before.
        painter.opacity = opacity * std::clamp(particle.color.a, 0.f, 1.f);
        float size = particle.size;
        painter.drawTexture(texture, whole, Rect(-size / 2, -size / 2, size, size),
                            Color(toByte(particle.color.r), toByte(particle.color.g), toByte(particle.color.b)), blend);
    }
    // What is painted after this node relies on the transform and opacity it was given.
    painter.transform = place;
    painter.opacity = opacity;
}
