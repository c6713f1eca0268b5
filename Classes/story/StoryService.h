#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// How far the server says that the player has come in the stories and in the hero trials.
class StoryService : public NetworkService<StoryService> {
public:
    /// Levels that the server knows as reached. Where it differs from the own copy, that is out of date.
    static int iCount;
    /// The login for which the own copy was renewed last, by its `baseInfo.loginClockTime`. The number of levels says
    /// nothing of stars that were won on another phone.
    static long long renewedFor;
    /// The trials' states by level id; "1" has been passed today.
    static FieldMap result;

    bool GetStoryLevelsCount();
    /// Renews the own copy, which StoryBase reads.
    bool GetStoryLevels(const std::string& userId);
    bool GetMoveLevels();

    /// Takes what a battle has made of a level into the own copy, with the one that it opens.
    static void bookLevel(const Response& reply);
};
