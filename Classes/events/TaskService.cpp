/*
 * Asks the server for the task list, for a reward or for the number of finished tasks, and leaves
 * the answers in static fields. Every request writes the same iVal, so a caller has to read it
 * before the next one. The list of new tasks is separate from this and guarded by its own mutex.
 */
#include "events/TaskService.h"

#include <algorithm>

#include "battle/FightService.h"
#include "engine/base/Log.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

static bool bringsGroup(const protocol::Task& task) {
    return TaskRewardKind(task.rewardtype()) == TaskRewardKind::GroupLimit;
}

bool TaskService::getTaskList(int kind) {
    Request request = makeRequest(19, 1500);
    request.mutable_task()->set_tasktype(kind);
    // The old rows are cleared in here, not before the request, so they stay until a reply is
    // handled.
    return ask(request, [](const Response& reply) {
        iVal = reply.taskvalue().value();
        vresult.clear();
        for (const auto& task : reply.usedtask())
            vresult.push_back({{"task_id", intToString(task.taskid())},
                               {"left", intToString(task.count())},
                               {"sum", intToString(task.param())}});
    });
}

bool TaskService::getTaskReward(int taskType, int star) {
    Request request = makeRequest(19, 1501);
    request.mutable_task()->set_tasktype(taskType);
    request.mutable_task()->set_star(star);
    auto booking = [](const Response& reply) {
        FightService::bookUserInfo(reply);
        // One GroupLimit reward among the tasks is enough to have the groups learned anew.
        if (std::ranges::any_of(reply.usedtask(), bringsGroup)) learnAnew({Belonging::Groups});
    };
    return askAndBookFree(request, booking, [](const Response& reply) {
        getTask(reply);
        // With several tasks in the reply the last one decides iVal.
        for (const auto& task : reply.usedtask()) iVal = task.newtaskid();
        FightService::assembleUserInfo(reply);
    });
}

bool TaskService::getFinishTask() {
    return ask(makeRequest(19, 1502), [](const Response& reply) { iVal = reply.tasktips(); });
}

// The lock covers just this look at the list, so the answer can be out of date by the time the
// caller uses it.
bool TaskService::hasNewTask() {
    std::lock_guard lock(newTaskMutex);
    return !newTaskList.empty();
}

void TaskService::clearNewTaskList() {
    std::lock_guard lock(newTaskMutex);
    newTaskList.clear();
    logLine("%s %d", "clearNewTaskList", 191);
}
