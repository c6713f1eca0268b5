#include "home/MainService.h"

#include "cards/CardBooking.h"
#include "events/RewardKinds.h"
#include "frame/helpers/TextHelpers.h"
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
    if (isVoucher(kind)) amounts[getVoucherName(kind)] = reward.cardcount();
    return amounts;
}

}  // namespace

bool MainService::getBaseData() {
    return ask(makeRequest(9, 933), [](const Response& reply) {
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
        vresult.clear();
        if (code != 0) return;
        for (const auto& reward : reply.usedeventuserreward()) vresult.push_back(assembleEventUserReward(reward));
    });
}

bool MainService::receiveReward(const std::string& userId, const std::string& countId, int state) {
    Request request = makeRequest(3, 312);
    protocol::EventUserReward& reward = *request.mutable_eventuserreward();
    reward.set_userid(userId);
    reward.set_countid(countId);
    reward.set_state(state);
    return receive(request, state);
}

bool MainService::receiveAllRewards(const std::string& userId) {
    Request request = makeRequest(3, 313);
    request.mutable_eventuserreward()->set_userid(userId);
    return receive(request, 0);
}

bool MainService::receive(Request request, int state) {
    if (bRun) return false;
    vresult.clear();
    const Read booking = [](const Response& reply) {
        getUserData(reply.userdata());
        bookNewCards(reply);
    };
    return askAndBook(std::move(request), booking, [state](const Response& reply) {
        for (const auto& card : reply.usedgetucard()) vresult.push_back(assembleEventCardReward(card));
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
    return NoticeService::assembleNotice(notice);
}
