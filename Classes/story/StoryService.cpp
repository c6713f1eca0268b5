#include "story/StoryService.h"

#include "data/StoryBase.h"
#include "protocol/message.pb.h"

int StoryService::iCount = 0;
FieldMap StoryService::result;

namespace {

constexpr int Service = 6;
constexpr const char* HeroTrials = "1999001";

}  // namespace

bool StoryService::GetStoryLevelsCount() {
    return ask(makeRequest(Service, 607), [](const Response& reply) { iCount = reply.userstorylevel().status(); });
}

bool StoryService::GetStoryLevels(const std::string& userId) {
    Request request = makeRequest(Service, 603);
    request.mutable_userstorylevel()->set_userid(userId);
    return ask(request, [](const Response& reply) {
        FieldMapList records;
        for (const protocol::UserStoryLevel& level : reply.useduserstorylevel())
            records.push_back({{"level_id", level.levelid()},
                               {"status", std::to_string(level.status())},
                               {"star", std::to_string(level.levelstar())},
                               {"modify_time", level.modifytime()}});
        StoryBase stories;
        stories.deleteStorys();
        stories.insertUserStorys(std::move(records));
    });
}

bool StoryService::GetMoveLevels() {
    Request request = makeRequest(Service, 610);
    request.mutable_story()->set_storyid(HeroTrials);
    return exchange(request, false, [](const Response& reply, int code) {
        result.clear();
        if (code != 0) return;
        for (const protocol::UserStoryLevel& level : reply.useduserstorylevel())
            result[level.levelid()] = std::to_string(level.carbonstate());
    });
}
