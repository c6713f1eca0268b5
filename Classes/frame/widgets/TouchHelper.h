#pragma once

#include "engine/stage/Layer.h"

class DropDownList;

/// Folds an open `DropDownList`, which no screen has so far, up when the player touches the lower right corner of the
/// screen. It is never on the stage.
class TouchHelper : public Layer {
public:
    static TouchHelper* create(DropDownList& list);
    void destroy() { unregisterTouch(); }

    bool onTouchBegan(Touch* touch) override;

private:
    explicit TouchHelper(DropDownList& list) : list(&list) {}

    Weak<DropDownList> list;
};
