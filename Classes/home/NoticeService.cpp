/*
 * Fetches the notices into the static vresult, which is emptied just before it is filled, so rows
 * of two replies do not mix.
 */
#include "home/NoticeService.h"

#include "frame/helpers/TextHelpers.h"
#include "protocol/message.pb.h"

FieldMapList NoticeService::vresult;

bool NoticeService::getNotices() {
    return ask(makeRequest(12, 1203), [](const Response& reply) {
        vresult.clear();
        for (const auto& notice : reply.usednotice()) vresult.push_back(assembleNotice(notice));
    });
}

// MainService builds its notices with this too, so a changed key reaches both lists.
FieldMap NoticeService::assembleNotice(const protocol::Notice& notice) {
    return {
        {"notice_id", notice.noticeid()}, {"notice_type", intToString(notice.noticetype())},
        {"content", notice.content()},    {"user_name", notice.username()},
        {"user_id", notice.userid()},     {"card_id", notice.cardid()},
    };
}
