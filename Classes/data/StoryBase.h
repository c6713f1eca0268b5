#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The stories and how far the player has come in them. A story has nodes (chapters), a node has levels (battles), a
/// level has lines of dialogue; those come with the game. For every level that a player has reached there is one more
/// row, a copy of what the server knows: "status" 0 while the level is open, else how the battle ended, and "star".
///
/// The hero trials are the levels of a story of their own, 1999001, that the story queries leave out.
class StoryBase {
public:
    /// Forgets everybody's progress; deleteMoveStorys only that in the hero trials.
    void deleteStorys();
    void deleteMoveStorys();

    /// Adds the current player's progress as the server lists it: "level_id", "status", "star", "modify_time".
    void insertUserStorys(FieldMapList records);
    /// Adds a level that the user of the record has now reached. One that was reached before stays as it is.
    void insertUserStory(FieldMap record);
    void updateStoryLevelStatus(std::string userId, std::string levelId, std::string status, std::string star);

    /// Counts the levels reached by a user, and by the current player in one story.
    int getStoryCount(std::string userId);
    int getUseStoryCount(std::string storyId);
    /// Where the current player's open level lies, "" when none is open.
    std::string getCurNodeId();

    /// The stories that the user has reached. Here "status" is 0 when a level of the story is open, else 1.
    FieldMapList getStorys(std::string userId);
    FieldMap getStory(std::string storyId);
    FieldMap getStoryByID(std::string storyId);

    /// The nodes that the user has reached: of one story, and of all stories in the order of the map.
    FieldMapList getNodes(std::string userId, std::string storyId);
    FieldMapList getTempNodes(std::string userId);
    FieldMap getNodeByID(std::string nodeId);

    /// All levels of a node; "status" is -1 for one that the user has not reached.
    FieldMapList getStoryLevels(std::string userId, std::string nodeId);
    /// Only the levels that the user has reached.
    FieldMapList getLevels(std::string userId, std::string nodeId);
    /// "type" tells which of the trials' locks holds a level.
    FieldMapList getHeroTrials();
    FieldMap getLevelByID(std::string levelId);
    /// Empty when the user has not reached the level.
    FieldMap getUserLevelByID(std::string userId, std::string levelId);

    FieldMapList getDatas(std::string levelId);
    /// The name of a story's last level.
    std::string getLastStoryNameByStoryId(std::string storyId);
};
