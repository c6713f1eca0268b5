#pragma once

#include "engine/stage/Action.h"

/// Shakes a node about the place where it stood at the start, ever harder up to the strengths in points, and puts it
/// back there, also when it is cut off.
class ShakeAction : public TimedAction {
public:
    static ShakeAction* create(float seconds, float strengthX, float strengthY);

protected:
    void start() override;
    void update(float share) override;
    void stop() override;

private:
    ShakeAction(float seconds, float strengthX, float strengthY)
        : TimedAction(seconds), strengthX(strengthX), strengthY(strengthY) {}

    float strengthX;
    float strengthY;
    Point initial;
};
