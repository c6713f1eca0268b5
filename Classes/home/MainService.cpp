/*
 * Asks the server for the town's badge numbers and waiting event rewards, and books rewards as
 * they are taken. Replies land in the static iresult and vresult, which the requests share, so a
 * caller has to read them before another request overwrites them. getRewards also notes each
 * reward's kind in waitingKinds; the receiving calls look the kinds up there, so that a limit can
 * be raised when the reply has left it as it was. Both ways of taking rewards meet in receive,
 * which hands over one step for booking and one for the results.
 */
#include "home/MainService.h"

#include <algorithm>
#include <utility>

#include "events/EventService.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "home/NoticeService.h"
#include "protocol/message.pb.h"

std::map<std::string, int> MainService::iresult;
FieldMapList MainService::vresult;

namespace {

std::map<std::string, int> getAmounts(const protocol::EventUserReward& reward) {
    std::map<std::string, int> amounts{
        {"type", 0},
        {"gold", reward.rewardgold()},
        {"money", reward.rewardmoney()},
        {"move", reward.move()},
        {"reel", reward.reel()},
    };
    const auto kind = RewardCardKind(reward.rewardcardtype());
    // A voucher gets an entry under the name from getVoucherName; a card of another kind leaves no
    // trace here.
    if (isVoucher(kind)) amounts[getVoucherName(kind)] = reward.cardcount();
    return amounts;
}

/// Those that the reply has not raised itself.
void raiseLimits(const std::map<std::string, RewardCardKind>& taken, const FieldMap& playerBefore) {
    // Adds count * step only while the value is still what it was before the request. Three
    // CardRoom rewards give max_card 3 * 10 = 30 more, but nothing if the reply has changed
    // max_card already, as the raise would then count twice.
    const auto raise = [&](RewardCardKind kind, const char* key, int step) {
        const int count = int(std::ranges::count_if(taken, [kind](const auto& one) { return one.second == kind; }));
        if (count > 0 && baseInfo.gameUserInfo.text(key) == playerBefore.text(key))
            ServiceBase::addUserInfo(key, count * step);
    };
    raise(RewardCardKind::CardRoom, "max_card", 10);
    raise(RewardCardKind::CardGroup, "max_card_group", 1);
    // It may have come with a reward that was never listed.
    if (baseInfo.gameUserInfo.text("max_card_group") != playerBefore.text("max_card_group"))
        ServiceBase::learnAnew({Belonging::Groups});
}

}  // namespace

bool MainService::getBaseData() {
    return ask(makeRequest(9, 933), [](const Response& reply) {
        // The -1 keeps a missing number apart from a true 0. Keys are set one by one, so amounts
        // that receiveReward left in iresult stay beside them.
        iresult["reward_count"] = reply.has_rewardcount() ? reply.rewardcount() : -1;
        iresult["notice_count"] = reply.has_noticecount() ? reply.noticecount() : -1;
        iresult["task_tips"] = reply.has_tasktips() ? reply.tasktips() : -1;
        iresult["guildapply_count"] = reply.has_guildapplycount() ? reply.guildapplycount() : -1;
        iresult["task_gift"] = reply.has_taskgift() ? reply.taskgift() : -1;
    });
}

bool MainService::getRewards(const std::string& userId) {
    Request request = makeRequest(3, 314);
    request.mutable_eventuserreward()->set_userid(userId);
    return exchange(request, false, [](const Response& reply, int code) {
        // Emptied even on failure, so rows of an earlier listing do not linger; waitingKinds is
        // cleared only after the code check and keeps the last good listing.
        vresult.clear();
        if (code != 0) return;
        waitingKinds.clear();
        for (const auto& reward : reply.usedeventuserreward()) {
            vresult.push_back(assembleEventUserReward(reward));
            waitingKinds[reward.countid()] = RewardCardKind(reward.rewardcardtype());
        }
    });
}

bool MainService::receiveReward(const std::string& userId, const std::string& countId, int state) {
    Request request = makeRequest(3, 312);
    protocol::EventUserReward& reward = *request.mutable_eventuserreward();
    reward.set_userid(userId);
    reward.set_countid(countId);
    reward.set_state(state);
    std::map<std::string, RewardCardKind> taken;
    // With state 1 or a countId that was not listed, taken stays empty. raiseLimits then adds
    // nothing itself but still looks for a changed max_card_group.
    if (const auto waiting = waitingKinds.find(countId); state == 0 && waiting != waitingKinds.end())
        taken.insert(*waiting);
    return receive(request, state, taken);
}

bool MainService::receiveAllRewards(const std::string& userId) {
    Request request = makeRequest(3, 313);
    request.mutable_eventuserreward()->set_userid(userId);
    // The map goes over by value, so receive can walk its own copy while it erases from
    // waitingKinds.
    return receive(request, 0, waitingKinds);
}

bool MainService::receive(Request request, int state, std::map<std::string, RewardCardKind> taken) {
    // Leaves before vresult is cleared, so a refused call does not wipe the results that are
    // there.
    if (bRun) return false;
    vresult.clear();
    // playerBefore is a copy made before the request goes out, as raiseLimits needs the old values
    // to tell whether the reply changed them. For the same reason user data and items are taken in
    // ahead of it. The kinds are erased inside this step, so they stay in waitingKinds until the
    // reply is booked.
    const Read booking = [taken = std::move(taken), playerBefore = baseInfo.gameUserInfo](const Response& reply) {
        getUserData(reply.userdata());
        EventService::addItems(reply);
        raiseLimits(taken, playerBefore);
        for (const auto& reward : taken) waitingKinds.erase(reward.first);
    };
    return askAndBookFree(std::move(request), booking, [state](const Response& reply) {
        for (const auto& card : reply.usedgetucard()) vresult.push_back(assembleEventCardReward(card));
        // Replaces the whole map, so the badge numbers from getBaseData are gone until it is asked
        // again.
        if (state == 1) iresult = getAmounts(reply.eventuserreward());
    });
}

bool MainService::getNotices() {
    return ask(makeRequest(12, 1203), [](const Response& reply) {
        vresult.clear();
        for (const auto& notice : reply.usednotice()) vresult.push_back(assembleNotice(notice));
    });
}

FieldMap MainService::assembleEventUserReward(const protocol::EventUserReward& reward) {
    // Numbers are stored as text like the other values. The "reward_card_count" entry reads
    // cardcounts, another field than the cardcount in getAmounts.
    return {
        {"count_id", reward.countid()},
        {"event_id", reward.eventid()},
        {"user_id", reward.userid()},
        {"rule_id", reward.ruleid()},
        {"reward_card_type", intToString(reward.rewardcardtype())},
        {"reward_card_id", reward.rewardcardid()},
        {"reward_card_count", intToString(reward.cardcounts())},
        {"reward_gold", intToString(reward.rewardgold())},
        {"reward_money", intToString(reward.rewardmoney())},
        {"reel", intToString(reward.reel())},
        {"move", intToString(reward.move())},
        {"user_integral", intToString(reward.userintegral())},
        {"state", intToString(reward.state())},
        {"rule_num", intToString(reward.rulenum())},
        {"description", reward.description()},
        {"normal", intToString(reward.normal())},
        {"knight", intToString(reward.knight())},
        {"king", intToString(reward.king())},
        {"queen", intToString(reward.queen())},
        {"power", intToString(reward.power())},
        {"special", intToString(reward.special())},
        {"cardexp", intToString(reward.cardexp())},
    };
}

FieldMap MainService::assembleEventCardReward(const protocol::GetUcard& card) {
    return {{"ucard_id", card.ucardid()}, {"card_id", card.cardid()}};
}

FieldMap MainService::assembleNotice(const protocol::Notice& notice) {
    // Shares the assembly with NoticeService, so both services give a notice the same keys.
    return NoticeService::assembleNotice(notice);
}
