#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The player's mail as this device keeps it: received mails are a copy of the inbox that the server last delivered,
/// sent mails are kept here alone. Mails are found by the player's name, and only on the server where he has them.
class MailBase {
public:
    /// Sent mails.
    FieldMapList getMailContent(std::string sendName);
    /// Received mails; "inbox_id" is the server's id of the mail.
    FieldMapList getInboxContent(std::string receiveName);

    void delOutboxMsg(std::string msgId, std::string msgType);
    void delInboxMsg(std::string inboxId);
    /// Also deletes what the player has received from themselves.
    void delAllOutboxMsg(std::string sendName);
    void delAllInboxMsg(std::string receiveName);

    /// Adds received mails; delete the old ones first.
    void copyFromServer(FieldMapList mails);
    /// Adds a sent mail.
    void InsertMsg(FieldMap mail);

    /// The player's mails follow him to his new name, also from one that the game did not see him give up.
    void rename(const std::string& oldName, const std::string& newName);

    /// Counts the received mails.
    int getMailCount(std::string receiveName);

    /// Version of the game's data, shown on the title.
    std::string getVersion();
};
