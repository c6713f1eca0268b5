#include "data/MailBase.h"

#include <initializer_list>

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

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
                       "send_name = " + sqlQuote(sendName) + " AND msg_type = '2'");
}

FieldMapList MailBase::getInboxContent(std::string receiveName) {
    return selectMails({"msg_id", "msg_type", "title", "content", "user_id", "guild_id", "send_name", "receive_name",
                        "status", "create_time", "modify_time", "inbox_id"},
                       "receive_name = " + sqlQuote(receiveName) + " AND msg_type = '1'");
}

void MailBase::delOutboxMsg(std::string msgId, std::string msgType) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE msg_id = " + sqlQuote(msgId) +
                          " AND msg_type = " + sqlQuote(msgType));
}

void MailBase::delInboxMsg(std::string inboxId) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE inbox_id = " + sqlQuote(inboxId) + " AND msg_type = 1");
}

void MailBase::delAllOutboxMsg(std::string sendName) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE send_name = " + sqlQuote(sendName));
}

void MailBase::delAllInboxMsg(std::string receiveName) {
    SqliteHelper::execCmd("DELETE FROM gs_msg WHERE receive_name = " + sqlQuote(receiveName) + " AND msg_type = 1");
}

static std::string insertion(FieldMap& mail, const std::string& moreColumns, const std::string& moreValues) {
    return "INSERT INTO gs_msg (title, content, user_id, send_name, receive_name, " + moreColumns + ") VALUES (" +
           sqlQuote(mail["title"]) + ", " + sqlQuote(mail["content"]) + ", " + sqlQuote(mail["user_id"]) + ", " +
           sqlQuote(mail["send_name"]) + ", " + sqlQuote(mail["receive_name"]) + ", " + moreValues + ")";
}

void MailBase::copyFromServer(FieldMapList mails) {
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
    const auto follow = [&](const std::string& column, const char* type) {
        return "UPDATE gs_msg SET " + column + " = " + sqlQuote(newName) + " WHERE " + column + " = " +
               sqlQuote(oldName) + " AND msg_type = " + type + ";";
    };
    SqliteHelper::execCmd(follow("receive_name", "1") + follow("send_name", "2"));
}

void MailBase::claimSent(const std::string& userId, const std::string& name) {
    SqliteHelper::execCmd("UPDATE gs_msg SET send_name = " + sqlQuote(name) + " WHERE user_id = " + sqlQuote(userId) +
                          " AND msg_type = 2 AND send_name != " + sqlQuote(name));
}

int MailBase::getMailCount(std::string receiveName) {
    return stringToInt(SqliteHelper::selectRow("SELECT COUNT(*) AS mailcount FROM gs_msg WHERE receive_name = " +
                                               sqlQuote(receiveName) + " AND msg_type = 1")["mailcount"]);
}

std::string MailBase::getVersion() {
    return SqliteHelper::selectRow("SELECT version FROM gs_version")["version"];
}
