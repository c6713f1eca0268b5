#pragma once

/// The player's tasks.
class TaskService {
public:
    static TaskService* getInstance() {
        static TaskService service;
        return &service;
    }
    bool hasNewTask() { return false; }
    void clearNewTaskList() {}
};
