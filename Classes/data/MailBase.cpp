/*
 * Stores received mails (msg_type 1) and sent ones (msg_type 2) side by side in gs_msg. Each new
 * mail is stamped with an owner made of server and user id, and hisWith tests it beside the
 * player's name or the inbox id. The owner is worked out anew from baseInfo at each call, so the
 * results depend on the server and player of the moment. Both ways of adding mail build their
 * statements with insertion.
 */
#include "data/MailBase.h"

#include <algorithm>
#include <initializer_list>

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

/// The player has the same id on all servers, and maybe the same name. Empty while the game does not know the server.
static std::string getOwner() {
    std::lock_guard lock(baseInfo.mutex);
    const auto server = std::ranges::find(baseInfo.serverList, baseInfo.gameServerHost,
                                          [](const FieldMap& each) { return each.text("ip"); });
    if (server == baseInfo.serverList.end()) return "";
    // A server_id of "3" and a user_id of "42" give "3/42"; the address stands in where the list
    // has no server_id.
    return server->text(server->text("server_id").empty() ? "ip" : "server_id") + "/" +
           baseInfo.gameUserInfo.text("user_id");
}

/// His mails with this value. Of mails from before there were owners only the name tells whose they are.
static std::string hisWith(const std::string& column, const std::string& value) {
    const std::string owner = getOwner();
    // For the column send_name, the value "Ann" and the owner "3/42" this gives send_name = 'Ann'
    // AND owner IN ('', '3/42'). Without an owner only the first part remains.
    return column + " = " + sqlQuote(value) + (owner.empty() ? "" : " AND owner IN ('', " + sqlQuote(owner) + ")");
}

// Every mail has every column, an empty one as "".
static FieldMapList selectMails(std::initializer_list<const char*> columns, const std::string& condition) {
    std::string list;
    for (const char* column : columns) list += (list.empty() ? "" : ", ") + std::string(column);
    FieldMapList mails = std::move(SqliteHelper::select("SELECT " + list + " FROM gs_msg WHERE " + condition));
    for (FieldMap& mail : mails)
        for (const char* column : columns) mail.try_emplace(column);
    return mails;
}

FieldMapList MailBase::getMailContent(std::string sendName) {
    return selectMails({"msg_id", "msg_type", "title", "content", "user_id", "guild_id", "send_name", "receive_name",
                        "status", "create_time", "modify_time"},
                       hisWith("send_name", sendName) + " AND msg_type = '2'");
}

FieldMapList MailBase::getInboxContent(std::string receiveName) {
    return selectMails({"msg_id", "msg_type", "title", "content", "user_id", "guild_id", "send_name", "receive_name",
                        "status", "create_time", "modify_time", "inbox_id"},
                       hisWith("receive_name", receiveName) + " AND msg_type = '1'");
}

void MailBase::delOutboxMsg(std::string msgId, std::string msgType) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE msg_id = " + sqlQuote(msgId) +
                          " AND msg_type = " + sqlQuote(msgType));
}

void MailBase::delInboxMsg(std::string inboxId) {
    // The server gives out inbox ids, so two servers may use the same one; the owner test tells
    // their mails apart.
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE " + hisWith("inbox_id", inboxId) + " AND msg_type = 1");
}

void MailBase::delAllOutboxMsg(std::string sendName) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE " + hisWith("send_name", sendName));
}

void MailBase::delAllInboxMsg(std::string receiveName) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE " + hisWith("receive_name", receiveName) + " AND msg_type = 1");
}

// Both extra texts go in as they are: they must list columns and values in the same order, with
// the values already quoted. A field that the mail lacks is stored as "".
static std::string insertion(FieldMap& mail, const std::string& moreColumns, const std::string& moreValues) {
    return "INSERT INTO gs_msg (title, content, user_id, send_name, receive_name, owner, " + moreColumns +
           ") VALUES (" + sqlQuote(mail["title"]) + ", " + sqlQuote(mail["content"]) + ", " +
           sqlQuote(mail["user_id"]) + ", " + sqlQuote(mail["send_name"]) + ", " + sqlQuote(mail["receive_name"]) +
           ", " + sqlQuote(getOwner()) + ", " + moreValues + ")";
}

void MailBase::copyFromServer(FieldMapList mails) {
    // Kept singly beside the joined batch: SQLite stops a batch at its first failing statement,
    // before the COMMIT, and each mail is then tried on its own.
    std::vector<std::string> insertions;
    std::string all = "BEGIN;";
    for (FieldMap& mail : mails) {
        insertions.push_back(insertion(mail, "msg_type, inbox_id", "'1', " + sqlQuote(mail["inbox_id"])));
        all += insertions.back() + ";";
    }
    // Every commit waits for the disk, so all mails share one. If one does not go in, the others still do.
    if (SqliteHelper::execCmd(all + "COMMIT"))
        for (const std::string& sql : insertions) SqliteHelper::execCmd(sql);
}

void MailBase::InsertMsg(FieldMap mail) {
    SqliteHelper::execCmd(insertion(mail, "msg_type", "'2'"));
}

void MailBase::rename(const std::string& oldName, const std::string& newName) {
    const std::string name = sqlQuote(newName);
    // An unknown owner becomes NULL here, and a comparison with NULL never holds. Otherwise ""
    // would match every mail stored without an owner and give them all the new name.
    const std::string isOwn = "owner = NULLIF(" + sqlQuote(getOwner()) + ", '')";
    // Changes one column in one kind of mail, so that the other party's name is not overwritten.
    // Mails with his owner follow whatever name they bear, the others only from the old name.
    const auto follow = [&](const std::string& column, const char* type) {
        return "UPDATE gs_msg SET " + column + " = " + name + " WHERE msg_type = " + type + " AND " + column +
               " != " + name + " AND (" + isOwn + " OR " + hisWith(column, oldName) + ");";
    };
    SqliteHelper::execCmd(follow("receive_name", "1") + follow("send_name", "2"));
}

int MailBase::getMailCount(std::string receiveName) {
    return stringToInt(SqliteHelper::selectRow("SELECT COUNT(*) AS mailcount FROM gs_msg WHERE " +
                                               hisWith("receive_name", receiveName) +
                                               " AND msg_type = 1")["mailcount"]);
}

std::string MailBase::getVersion() {
    return SqliteHelper::selectRow("SELECT version FROM gs_version")["version"];
}
