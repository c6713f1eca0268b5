#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// Sends and receives chat lines. Both requests bring the new ones for the player, and the server tells each only once.
class ChatWithService : public NetworkService<ChatWithService> {
public:
    /// All that have come, however late, until the chat takes them: "chatype", "chatcontent", "chatsendname",
    /// "chatsendid", "chatreceivename", "chatreceiveid". Types are 2 notice, 3 world, 4 guild and 5 private.
    static FieldMapList m_chatresult;
    static int ichatcount;  ///< lines that the player may still send for nothing

    /// The receiver's name is for private lines.
    bool getChatWithSend(int type, const std::string& content, const std::string& receiveName);
    bool getChatWithReceive();

    static FieldMap assembleChat(const protocol::Msg& line);

private:
    static void takeLines(const Response& reply);
};
