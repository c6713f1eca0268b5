/*
 * Looks up tasks by id, one or several, with a shared column list. The content comes out twice, as
 * "content" and as "memo".
 */
#include "data/TaskBase.h"

#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

static const std::string selectTasks =
    "SELECT A.task_id, A.type, A.name, A.content, A.gold, A.money, A.normal, A.knight, A.king, A.special, A.power, "
    "A.queen, A.move, A.reel, A.card_exp, A.arena_point, A.card_id, A.card_num, A.reward_type, A.value, "
    "A.description, A.star, A.param, A.task_type, A.content AS memo, A.seek FROM gs_task A ";

// The map sorts ids as text, so "10" comes before "9". Empty ids give "in ()", which SQLite
// accepts and which matches nothing.
std::map<std::string, FieldMap> TaskBase::getTaskContents(std::string ids) {
    std::map<std::string, FieldMap> tasks;
    for (FieldMap& row :
         SqliteHelper::select(selectTasks + "WHERE A.task_id in (" + sqlIdList(ids) + ") ORDER BY task_type")) {
        const std::string id = row["task_id"];
        tasks[id] = std::move(row);
    }
    return tasks;
}

FieldMap TaskBase::getTaskContent(int id) {
    return SqliteHelper::selectRow(selectTasks + "Where A.task_id = " + intToString(id));
}
