#pragma once

#include "frame/network/ServiceBase.h"

/// The server's announcements. Screens get them from AnounceReader, which asks here for all of them.
class NoticeService : public NetworkService<NoticeService> {
public:
    /// "notice_id", "notice_type", "content", "user_name", "user_id", "card_id"; a notice about another player's card
    /// has its id, and "content" then tells what happened: "1" or "2" when it was raised, else it was gained.
    static FieldMapList vresult;

    bool getNotices();

    static FieldMap assembleNotice(const protocol::Notice& notice);
};
