#pragma once

#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

struct World;

/// The guilds that the game server knows. Like its world they are changed between two requests only:
///
///     game.server.visit([](World&) { Guilds::get().members.clear(); });
struct Guilds {
    static Guilds& get();

    std::vector<protocol::Guild> guilds = makeGuilds();
    std::vector<protocol::GuildMember> members = makeMembers();  ///< of the player's guild, the player among them
    std::vector<protocol::GuildMember> applicants = makeApplicants();

    static std::vector<protocol::Guild> makeGuilds();
    static std::vector<protocol::GuildMember> makeMembers();
    static std::vector<protocol::GuildMember> makeApplicants();
};

/// A guild that the player has applied to takes him in. His other applications are forgotten.
void joinGuild(World& world);
