#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// A pop-up that is not built yet: it says what will stand here, and closes again.
class UnbuiltPopup : public BasicPopLayer {
public:
    UnbuiltPopup(std::string name, int touchPriority);

    void onEnter() override;

private:
    void close() { exitAction(this); }

    std::string name;
};
