/*
 * Sends the mailbox requests and keeps this device's copy of the mails and the session's mail
 * count in step with the answers. getInbox just leaves its mails in vmapResult, from which the
 * screen updates the copy; sending and deleting change the copy in their own bookings.
 */
#include "home/MailService.h"

#include <algorithm>

#include "data/MailBase.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

FieldMapList MailService::vmapResult;
int MailService::nCount = 0;

static Request makeBoxRequest(int command, const std::string& userId) {
    Request request = makeRequest(12, command);
    request.mutable_msg()->set_receiveuserid(userId);
    return request;
}

bool MailService::getInbox(const std::string& userId) {
    return exchange(makeBoxRequest(1204, userId), false, [](const Response& reply, int code) {
        // Cleared before the code is looked at, so a failed request leaves no mails of an earlier
        // one. Mail::startGetInbox relies on this when the code means an empty inbox.
        vmapResult.clear();
        if (code != 0) return;
        for (const auto& mail : reply.usedmsg()) vmapResult.push_back(assemblMailInbox(mail));
    });
}

bool MailService::sendMsg(const FieldMap& mail) {
    Request request = makeRequest(12, 1202);
    protocol::Msg& letter = *request.mutable_msg();
    letter.set_title(mail.text("title"));
    letter.set_content(mail.text("content"));
    letter.set_userid(mail.text("user_id"));
    letter.set_guildid(mail.text("guild_id"));
    letter.set_sendname(mail.text("send_name"));
    letter.set_receivename(mail.text("receive_name"));
    // The record is captured by value, since the caller's own may be gone when the reply comes.
    return askAndBookFree(request, [mail](const Response&) { MailBase().InsertMsg(mail); });
}

bool MailService::delMsg(const std::string& mailId) {
    Request request = makeRequest(12, 1205);
    request.mutable_msg()->set_msgid(mailId);
    const Read booking = [mailId](const Response&) {
        MailBase().delInboxMsg(mailId);
        // Overdue, the mail may be missing in the count already.
        const int left = MailBase().getMailCount(baseInfo.gameUserInfo.text("user_name"));
        // With a count of 3 and 2 mails left, it becomes 2. If the deleted mail was not in the
        // count and 3 are left, it stays 3.
        baseInfo.mailCount = std::max(baseInfo.mailCount - 1, left);
    };
    return askToTake(request, booking);
}

bool MailService::delAllMsg(const std::string& userId) {
    return askAndBookFree(makeBoxRequest(1206, userId), [](const Response&) {
        MailBase().delAllInboxMsg(baseInfo.gameUserInfo.text("user_name"));
        baseInfo.mailCount = 0;
    });
}

bool MailService::getMsgCount(const std::string& userId) {
    return ask(makeBoxRequest(1207, userId), [](const Response& reply) { nCount = reply.msg().value(); });
}

FieldMap MailService::assemblMailInbox(const protocol::Msg& mail) {
    return {
        {"msg_type", intToString(mail.msgtype())},
        {"title", mail.title()},
        {"content", mail.content()},
        {"user_id", mail.userid()},
        {"guild_id", mail.guildid()},
        {"send_name", mail.sendname()},
        {"receive_name", mail.receivename()},
        {"inbox_id", mail.msgid()},
        {"msg_count", intToString(mail.value())},
    };
}
