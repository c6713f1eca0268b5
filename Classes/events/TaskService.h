#pragma once

#include <deque>
#include <mutex>

#include "frame/network/ServiceBase.h"

/// Tasks whose rewards the player claims herself, and those of the day, which give points.
enum TaskListKind { ClaimList = 0, PointsList = 1 };

/// The player's tasks and how far she is with them. What they say and promise is in TaskBase.
class TaskService : public NetworkService<TaskService> {
public:
    /// "task_id", "left" for what is reached, "sum" for what is asked.
    inline static FieldMapList vresult;
    /// After a list the task points, after a claim the id of the task that follows, after a count that count.
    inline static int iVal = 0;

    bool getTaskList(int kind);
    /// A task is known to the server by its line and its step in it. Fills `vmapTasklist`; a reply that leaves that
    /// empty leaves `iVal` as it was.
    bool getTaskReward(int taskType, int star);
    /// Counts the finished tasks.
    bool getFinishTask();

    bool hasNewTask();
    void clearNewTaskList();

private:
    std::deque<int> newTaskList;
    std::mutex newTaskMutex;
};
