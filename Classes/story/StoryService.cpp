/*
 * Asks the server how far the player is and keeps StoryBase in step with the answers. A full fetch
 * replaces the stored levels and notes in renewedFor for which login that was, while bookLevel
 * changes single records after a battle. The count and the trials' states stay in static members,
 * where callers read them once the answer is in.
 */
#include "story/StoryService.h"

#include <algorithm>

#include "data/StoryBase.h"
#include "protocol/message.pb.h"

int StoryService::iCount = 0;
// Zero differs from a real login clock, so the first visit to the story fetches.
long long StoryService::renewedFor = 0;
FieldMap StoryService::result;

namespace {

constexpr int Service = 6;
constexpr const char* HeroTrials = "1999001";

}  // namespace

bool StoryService::GetStoryLevelsCount() {
    // The number of levels arrives in the status field.
    return ask(makeRequest(Service, 607), [](const Response& reply) { iCount = reply.userstorylevel().status(); });
}

bool StoryService::GetStoryLevels(const std::string& userId) {
    Request request = makeRequest(Service, 603);
    request.mutable_userstorylevel()->set_userid(userId);
    // The login is captured when the request leaves. If the clock moves before the answer comes,
    // renewedFor gets the old value and the next visit fetches again.
    return ask(request, [login = baseInfo.loginClockTime](const Response& reply) {
        FieldMapList records;
        for (const protocol::UserStoryLevel& level : reply.useduserstorylevel())
            records.push_back({{"level_id", level.levelid()},
                               {"status", std::to_string(level.status())},
                               {"star", std::to_string(level.levelstar())},
                               {"modify_time", level.modifytime()}});
        StoryBase stories;
        stories.deleteStorys();
        stories.insertUserStorys(std::move(records));
        renewedFor = login;
    });
}

/// A lost battle may tell of no level. Hero trials have no part in it.
void StoryService::bookLevel(const Response& reply) {
    enum Status { Won = 1, Lost = 2, LostAndLedOn = 3 };
    const protocol::StoryLevel& level = reply.storylevel();
    if (level.levelid().empty()) return;
    StoryBase stories;
    const std::string& userId = baseInfo.gameUserInfo.text("user_id");
    const FieldMap known = stories.getUserLevelByID(userId, level.levelid());
    if (known.empty() || known.text("story_id") == HeroTrials) return;
    // Stars never drop: 3 known and 1 won now stays 3.
    const int stars = std::max(level.levelstar(), known.number("star"));
    // A plain loss is written only over an open level, so a level once won keeps its "1". The
    // other outcomes are written whatever was known.
    if (level.status() != Lost || known.text("status") == "0")
        stories.updateStoryLevelStatus(userId, level.levelid(), std::to_string(level.status()), std::to_string(stars));
    const std::string next = level.status() == Won            ? level.victorylevelid()
                             : level.status() == LostAndLedOn ? level.failurelevelid()
                                                              : "";
    stories.insertUserStory({{"user_id", userId}, {"level_id", next}, {"status", "0"}, {"star", "0"}});
}

bool StoryService::GetMoveLevels() {
    Request request = makeRequest(Service, 610);
    request.mutable_story()->set_storyid(HeroTrials);
    return exchange(request, false, [](const Response& reply, int code) {
        // Cleared before the code is looked at, so a failed request leaves no states from an
        // earlier one.
        result.clear();
        if (code != 0) return;
        for (const protocol::UserStoryLevel& level : reply.useduserstorylevel())
            result[level.levelid()] = std::to_string(level.carbonstate());
    });
}
