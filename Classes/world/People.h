#pragma once

#include <string>

#include "engine/draw/Sprite.h"

/// A figure that walks about: on the world map, and up the demon tower.
class People : public Sprite {
public:
    /// There are four, "1" to "4".
    static People* create(const std::string& id);

    /// Walks there and waits. The point is where its feet go.
    bool run(Point point);

private:
    void play(const std::string& movement);
    void changeFace(bool left);
    void wait() { play("wait"); }

    std::string id;
    Sprite* bodySprite = nullptr;
};
