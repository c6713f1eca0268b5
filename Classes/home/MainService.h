#pragma once

#include <map>
#include <string>

#include "frame/helpers/RewardKinds.h"
#include "frame/network/ServiceBase.h"

/// What waits for the player in the town: the numbers behind its badges, and the rewards of events.
class MainService : public NetworkService<MainService> {
public:
    /// After `getBaseData` "reward_count", "notice_count", "task_tips", "guildapply_count" and "task_gift", each -1
    /// when the server did not tell; after a reward for help against a demon its amounts, as the reward display takes
    /// them.
    static std::map<std::string, int> iresult;
    /// Waiting rewards, notices, or after receiving the cards that came: "ucard_id", "card_id".
    static FieldMapList vresult;
    /// Of the listed rewards that still wait, by "count_id": the reply to taking one may not tell of a raised limit.
    inline static std::map<std::string, RewardCardKind> waitingKinds;

    bool getBaseData();
    bool getRewards(const std::string& userId);
    /// State 0 for one of the reward centre, 1 for one that helping against a demon has earned.
    bool receiveReward(const std::string& userId, const std::string& countId, int state);
    bool receiveAllRewards(const std::string& userId);
    bool getNotices();  ///< unused: NoticeService asks for the notices

    static FieldMap assembleEventUserReward(const protocol::EventUserReward& reward);
    static FieldMap assembleEventCardReward(const protocol::GetUcard& card);
    static FieldMap assembleNotice(const protocol::Notice& notice);

private:
    bool receive(Request request, int state, std::map<std::string, RewardCardKind> taken);
};
