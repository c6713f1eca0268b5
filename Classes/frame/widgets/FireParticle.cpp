/*
 * Loads particles and makes them blend additively; null passes through.
 */
#include "frame/widgets/FireParticle.h"

Particles* FireParticle::create(const std::string& file) {
    Particles* fire = Particles::create(file);
    if (fire) fire->blend = Blend::Additive;
    return fire;
}
