#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The guilds and their members as this device holds them, for the guild screen's local mode. The two list queries
/// leave their rows in `list`. No screen reads them so far: the guild hall asks the server.
class GuildBase {
public:
    /// Guilds whose name holds the text (all for ""), highest level first.
    void getSocietys(std::string searchText);
    /// Empty when there is none; so is getMemberByID.
    FieldMap getSocietyByID(std::string guildId);

    /// The chairman first, then the vice chairmen, then the members.
    void getMembers(std::string guildId);
    FieldMap getMemberByID(std::string userId);

    FieldMapList list;
};
