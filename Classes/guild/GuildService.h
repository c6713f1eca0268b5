#pragma once

#include "frame/ServiceBase.h"

/// Guilds, their members and their standing in the war.
class GuildService : public NetworkService<GuildService> {
public:
    static FieldMap assembleZoneGuild(const protocol::ZoneGuild& guild);
};
