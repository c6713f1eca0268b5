/*
 * Builds the two chat requests and turns the lines of either reply into string records. Both go
 * through the same reader, so sending a line also picks up what has come for the player since the
 * last request.
 */
#include "home/ChatWithService.h"

#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

FieldMapList ChatWithService::m_chatresult;
int ChatWithService::ichatcount = 0;

bool ChatWithService::getChatWithSend(int type, const std::string& content, const std::string& receiveName) {
    // The sender's name, id and guild come from the session record, so a caller supplies no more
    // than the line itself and its receiver.
    Request request = makeRequest(9, 1208);
    protocol::Msg& line = *request.mutable_msg();
    line.set_msgtype(type);
    line.set_content(content);
    line.set_sendname(baseInfo.gameUserInfo.text("user_name"));
    line.set_senduserid(baseInfo.gameUserInfo.text("user_id"));
    line.set_receivename(receiveName);
    line.set_guildid(baseInfo.gameUserInfo.text("guild_id"));
    return askAndLearn(request, takeLines);
}

bool ChatWithService::getChatWithReceive() {
    return askAndLearn(makeRequest(9, 1209), takeLines);
}

void ChatWithService::takeLines(const Response& reply) {
    ichatcount = reply.state();  // left out when there are none
    // Appended, not assigned: a new list here would lose lines that the chat has not taken yet.
    for (const auto& line : reply.usedmsg()) m_chatresult.push_back(assembleChat(line));
}

FieldMap ChatWithService::assembleChat(const protocol::Msg& line) {
    return {
        {"chatype", intToString(line.msgtype())}, {"chatcontent", line.content()},
        {"chatsendname", line.sendname()},        {"chatsendid", line.senduserid()},
        {"chatreceivename", line.receivename()},  {"chatreceiveid", line.receiveuserid()},
    };
}
