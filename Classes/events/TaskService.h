#pragma once

#include "frame/network/ServiceBase.h"

/// The player's tasks.
class TaskService : public NetworkService<TaskService> {
public:
    bool hasNewTask() { return false; }
    void clearNewTaskList() {}
};
