/*
 * Queries guilds and their members in the local database. The statements share their column lists,
 * and the alias A in them binds the member count to the guild at hand.
 */
#include "data/GuildBase.h"

#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

static const std::string guildColumns = "A.guild_id, A.name, A.creator, A.pic_file, A.level, A.max_user, A.description";
static const std::string userCount =
    "(SELECT COUNT(*) FROM gs_guild_member B WHERE B.guild_id = A.guild_id) AS user_count";
static const std::string selectMembers =
    "SELECT guild_id, user_id, exploit, exploit_title, role, usename, help_count, fighting_power, arena_rank, card_id "
    "FROM gs_guild_member WHERE ";

// Only a number can name a guild.
static std::string equalsGuild(const std::string& guildId) {
    // The number goes into the statement without quotes. Any other text turns into the condition
    // 0, which holds for no row, so the query comes back empty.
    return isWholeNumber(guildId) ? "guild_id = " + guildId : "0";
}

void GuildBase::getSocietys(std::string searchText) {
    // Takes the rows over from the helper's list and replaces those of the former search or member
    // query.
    list = std::move(SqliteHelper::select("SELECT " + guildColumns + ", 0 AS mine, " + userCount + " FROM gs_guild A" +
                                          (searchText.empty() ? "" : " WHERE A.name LIKE " + sqlLike(searchText)) +
                                          " ORDER BY A.level DESC"));
}

FieldMap GuildBase::getSocietyByID(std::string guildId) {
    return SqliteHelper::selectRow("SELECT " + guildColumns + ", A.notice, " + userCount + " FROM gs_guild A WHERE " +
                                   equalsGuild(guildId));
}

void GuildBase::getMembers(std::string guildId) {
    list = std::move(SqliteHelper::select(selectMembers + equalsGuild(guildId) + " ORDER BY role"));
}

FieldMap GuildBase::getMemberByID(std::string userId) {
    return SqliteHelper::selectRow(selectMembers + "user_id = " + sqlQuote(userId));
}
