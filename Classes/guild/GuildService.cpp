#include "guild/GuildService.h"

#include "frame/TextHelpers.h"
#include "protocol/message.pb.h"

FieldMap GuildService::assembleZoneGuild(const protocol::ZoneGuild& guild) {
    return {
        {"zone_id", guild.zoneid()},
        {"guild_id", guild.guildid()},
        {"exploit", intToString(guild.exploit())},
        {"page", intToString(guild.page())},
        {"card_id", guild.cardid()},
        {"rank", intToString(guild.rank())},
        {"pic_file", guild.picfile()},
        {"name", guild.name()},
    };
}
