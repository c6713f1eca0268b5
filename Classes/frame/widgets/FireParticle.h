#pragma once

#include <string>

#include "engine/draw/Particles.h"

/// Flames, stars and lights: they brighten what lies beneath them.
class FireParticle {
public:
    /// Null for a file that cannot be read.
    static Particles* create(const std::string& file);
};
