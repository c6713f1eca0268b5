#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// The player's mailbox on the server. What is sent and deleted there is booked in this device's own copy.
class MailService : public NetworkService<MailService> {
public:
    /// The received mails: "inbox_id", "title", "content", "send_name", "receive_name", "user_id", "guild_id",
    /// "msg_type", "msg_count". Empty after a refusal.
    static FieldMapList vmapResult;
    static int nCount;  ///< mails received, as `getMsgCount` found

    bool getInbox(const std::string& userId);
    /// A mail with "title", "content", "user_id", "guild_id", "send_name" and "receive_name".
    bool sendMsg(const FieldMap& mail);
    /// By its "inbox_id".
    bool delMsg(const std::string& mailId);
    bool delAllMsg(const std::string& userId);
    bool getMsgCount(const std::string& userId);

    static FieldMap assemblMailInbox(const protocol::Msg& mail);
};
