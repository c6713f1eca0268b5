#pragma once

#include "frame/network/ServiceBase.h"

/// Guilds, their members and who wants to become one. Who may do what is the server's decision.
///
/// Roles are 1 for the chairman, 2 for a vice-chairman and 3 for a member.
class GuildService : public NetworkService<GuildService> {
public:
    static constexpr int NoGuild = 202;           ///< the error code for a player who is in none
    static constexpr int FoundingPrice = 200000;  ///< in gold

    /// The player's own guild, after `getMyGuild`.
    inline static FieldMap result;
    /// Guilds, members or applications: whatever list was asked for last. Who applies is told like a member, with an
    /// "apply_id".
    inline static FieldMapList vresult;
    /// The id of the guild that was founded.
    inline static std::string name;
    inline static std::string notice;
    inline static std::string desc;
    /// Pages of the guild list, as the last `getAllGuilds` told.
    inline static int nMaxPage = 0;

    /// What the guild tells the world (`desc`) and its members (`notice`).
    bool getNotice(const std::string& userId);
    bool changeNotice(const std::string& userId, const std::string& guildId, const std::string& notice,
                      const std::string& description);

    /// Ends with `NoGuild` for a player without a guild.
    bool getMyGuild(const std::string& userId);
    /// Books the price, and the guild as the player's own.
    bool createGuild(const std::string& userId, const std::string& name, const std::string& emblemFile);
    /// Books that the player has none.
    bool quitGuild(const std::string& userId, const std::string& guildId);
    /// The first page of the guilds with this name, of all when it is empty.
    bool getAllGuilds(const std::string& userId, const std::string& name);
    /// Pages count from 1.
    bool getLimitAllGuilds(int page, const std::string& userId);

    bool joinGuild(const std::string& userId, const std::string& guildId);
    bool getApplys(const std::string& guildId);
    bool passApply(const std::string& applyId, const std::string& guildId, const std::string& userId);
    bool delApply(const std::string& applyId, const std::string& guildId, const std::string& userId);

    bool getMembers(const std::string& guildId, const std::string& userId);
    bool upRole(const std::string& userId, const std::string& guildId, const std::string& memberId);
    bool downRole(const std::string& userId, const std::string& memberId);
    bool delMember(const std::string& guildId, const std::string& userId, const std::string& memberId);
    bool transferGuild(const std::string& guildId, const std::string& userId, const std::string& memberId);

    static FieldMap assembleZoneGuild(const protocol::ZoneGuild& guild);

private:
    bool change(Request request);
    bool askForGuilds(Request search, bool firstPage);
    bool askForMembers(Request request);
    bool answerApply(const std::string& applyId, const std::string& guildId, const std::string& userId, bool accept);
};
