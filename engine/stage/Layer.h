#pragma once

#include "engine/stage/Node.h"

/// A plain sheet to put things on: placed by its origin, of size (0, 0) until it is given one, so that it grows about
/// its own origin. Its opacity weakens all that it holds.
class Layer : public Node {
public:
    static Layer* create();

    /// The phone's back key goes to the layer that asked for it last.
    void takeBackKey();
    virtual void onBackKey() {}

protected:
    Layer();
};

/// A screen of its own, as large as the design area. One runs at a time: see Director.
class Scene : public Node {
public:
    static Scene* create();

protected:
    Scene();
};
