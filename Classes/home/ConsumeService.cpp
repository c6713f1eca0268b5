/*
 * Spends the player's money on one kind of purchase and books the result in the session. A reply
 * goes through bookPurchase first, then for the zone skill through bookSkill, and assembleUserInfo
 * last copies the updated session record into userinfo. The counters raised on the way are the
 * ones getBought reads for the next price.
 */
#include "home/ConsumeService.h"

#include <algorithm>

#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "story/DemontowerService.h"

std::string ConsumeService::strLeftTime;
FieldMap ConsumeService::userinfo;

static const char* getCounterKey(Consumption kind) {
    switch (kind) {
        case Consumption::CardGroup:
            return "max_card_group_num";
        case Consumption::CardRoom:
            return "max_card_num";
        case Consumption::ZoneSkill:
            return "skill_num";
        case Consumption::ArenaFights:
            return "jjc_num";
        case Consumption::ArenaCoolDown:
            return "jjc_time_num";
        case Consumption::Move:
            return "move_num";
        case Consumption::TowerChallenges:
            return "tower_num";
    }
    // consumeMoney casts whatever number it is given, so one outside 1 to 7 ends here, and
    // bookPurchase then raises no counter.
    return nullptr;
}

int ConsumeService::getBought(Consumption kind) {
    // A counter below zero reads as nothing bought: -1 gives 0.
    return std::max(0, baseInfo.consumeLimits.number(getCounterKey(kind)));
}

bool ConsumeService::consumeMoney(int type) {
    Request request = makeRequest(22, 1800);
    request.set_consumptiontype(type);
    return askAndBook(
        request,
        [type](const Response& reply) {
            bookPurchase(Consumption(type), reply);
            if (Consumption(type) == Consumption::ZoneSkill) bookSkill(reply);
        },
        assembleUserInfo);
}

void ConsumeService::bookSkill(const Response& reply) {
    // Stored before the notice is queued, so that an observer on the UI thread finds the new time.
    strLeftTime = reply.skilltime();
    Director::get().postToUiThread([] { notices::post(SkillNotice); });
}

/// The session record has been booked by now, and knows what the reply leaves out.
void ConsumeService::assembleUserInfo(const Response& reply) {
    const FieldMap& player = baseInfo.gameUserInfo;
    const protocol::UserData& data = reply.userdata();
    userinfo = {
        {"money", player.text("game_money")},
        {"arena_fight_tiems",
         data.has_arenafighttimes() ? intToString(data.arenafighttimes()) : player.text("fight_times")},
        {"tower_num", intToString(data.has_towertimes() ? data.towertimes() : DemontowerService::resurrectionTimes)},
    };
    for (const char* key : {"game_gold", "move", "arena_point", "arena_usable_point", "exploit_point",
                            "recruit_card_normal", "recruit_card_knight", "recruit_card_king", "recruit_card_special",
                            "recruit_card_power", "recruit_card_queen", "max_card", "max_card_group"})
        userinfo[key] = player.text(key);
}

void ConsumeService::bookPurchase(Consumption kind, const Response& reply) {
    const protocol::UserData& data = reply.userdata();
    // A field that the reply leaves out reads as its default, so a missing sum gives 0 below.
    getUserData(data);
    // The price has changed it. So it is named, unless nothing is left.
    setUserInfo(reply.has_userdata(), "game_money", intToString(data.money()));
    // Counted here by one for each booked purchase: after a third Move, "move_num" goes from 2 to
    // 3.
    if (const char* key = getCounterKey(kind)) add(baseInfo.consumeLimits, key, 1);

    if (kind == Consumption::CardGroup) {
        // One group is added by hand just when the reply does not name the new maximum; doing both
        // would count it twice.
        if (!data.has_maxcardgroup()) addUserInfo("max_card_group", 1);
        learnAnew({Belonging::Groups});  // no reply holds the new one
    }
    if (kind == Consumption::ArenaFights)
        setUserInfo(data.has_arenafighttimes(), "fight_times", intToString(data.arenafighttimes()));
    // Without the test for presence, a reply that does not name the tries would set them to 0.
    if (kind == Consumption::TowerChallenges && data.has_towertimes())
        DemontowerService::resurrectionTimes = data.towertimes();
}
