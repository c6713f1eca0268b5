#include "home/ConsumeService.h"

#include "frame/helpers/TextHelpers.h"
#include "protocol/message.pb.h"

std::string ConsumeService::strLeftTime;
FieldMap ConsumeService::userinfo;

bool ConsumeService::consumeMoney(int type) {
    Request request = makeRequest(22, 1800);
    request.set_consumptiontype(type);
    return ask(request, [](const Response& reply) {
        strLeftTime = reply.skilltime();
        assembleUserInfo(reply);
    });
}

void ConsumeService::assembleUserInfo(const Response& reply) {
    const protocol::UserData& data = reply.userdata();
    userinfo = {
        {"game_gold", intToString(data.gold())},
        {"money", intToString(data.money())},
        {"move", intToString(data.move())},
        {"arena_point", intToString(data.arenapoint())},
        {"arena_usable_point", intToString(data.arenausablepoint())},
        {"exploit_point", intToString(data.exploitpoint())},
        {"recruit_card_normal", intToString(data.normal())},
        {"recruit_card_knight", intToString(data.knight())},
        {"recruit_card_king", intToString(data.king())},
        {"recruit_card_special", intToString(data.special())},
        {"recruit_card_power", intToString(data.power())},
        {"recruit_card_queen", intToString(data.queen())},
        {"max_card", intToString(data.maxcard())},
        {"max_card_group", intToString(data.maxcardgroup())},
        {"arena_fight_tiems", intToString(data.arenafighttimes())},
        {"tower_num", intToString(data.towertimes())},
    };
}
