#pragma once

#include "engine/base/Object.h"
#include "frame/network/ServiceBase.h"

/// Tells the player of finished tasks, one after the other, over whatever scene she is in:
///
///     if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
///
/// The notice on show holds the queue, so it goes with the last one. If their scene goes first, the next one comes
/// where she is then; only the title ends them.
class ShowReward : public Object {
public:
    /// Takes over the tasks and the cards that the last reply told of; the cards are the player's at once.
    static ShowReward* create();

    /// The next task, if there is one.
    void showReward();

private:
    ShowReward() = default;

    void setTaskList();
    void insertCard();
    void callBack() { showReward(); }

    FieldMapList taskQueue;
};
