#pragma once

#include <map>
#include <string>

#include "frame/session/BaseInfo.h"

/// What the tasks say and promise. Which of them a player has, and how far they are, the server knows.
class TaskBase {
public:
    /// The listed tasks by id; ids are separated by commas.
    std::map<std::string, FieldMap> getTaskContents(std::string ids);
    /// Empty when there is no such task.
    FieldMap getTaskContent(int id);
};
