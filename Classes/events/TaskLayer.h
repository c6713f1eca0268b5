#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// The player's tasks.
class TaskLayer : public UnbuiltPopup {
public:
    /// 0 lists all tasks, 1 those of the day.
    explicit TaskLayer(int listKind) : UnbuiltPopup(listKind == 0 ? "Tasks" : "Daily tasks", -135) {}
};
