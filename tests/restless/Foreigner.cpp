#include "restless/Foreigner.h"

#include <functional>
#include <iterator>
#include <set>
#include <sstream>

#include "engine/base/Clock.h"
#include "frame/network/ErrorCodes.h"
#include "guild/GuildService.h"
#include "login/LoginService.h"
#include "restless/Diary.h"

namespace pb = google::protobuf;
using Field = pb::FieldDescriptor;
using Names = std::set<std::string>;

namespace {

const std::string AccountMark = "account-", IdMark = "id-";

/// Fields go by name, or with their message where others of that name are something else.
Names split(const std::string& names) {
    std::istringstream words(names);
    return {std::istream_iterator<std::string>(words), {}};
}

const Names ids = split(
    "applyId arenaGroupId battleId fight fightId fightUserId groupId guildId helpId msgId opponentId ucardId "
    "userEquipmentId userGroupId userId UserCard.id BattlePlayBack.countId EventUserReward.countId "
    "ZoneHelpUser.countId");

/// Whose rows say themselves where they belong.
const Names looseLists = split(
    "Hero.card usedArenaPkUser usedArenaPkUserList usedEventCard usedStoryCard usedUserCard usedUserGuide "
    "usedUserStoryLevel usedWareHouse");

/// What is left out there says something else than 0.
const Names telling =
    split("Damage.cardPosition GameUser.vipLevel guildApplyCount noticeCount rewardCount taskGift taskTips UserData");

/// The game acts upon these. For all others it has a text at most.
const std::set<int> commonCodes{errors::SessionOver,  errors::SessionLost, errors::NoCharacter,
                                errors::ZoneTaken,    errors::ZoneClosed,  LoginService::SignInExpired,
                                GuildService::NoGuild};

bool contains(const Names& names, const Field* field) {
    const std::string message(field->containing_type()->name()), name(field->name());
    return names.contains(name) || names.contains(message) || names.contains(message + "." + name);
}

/// Each field, also of the messages within.
void visit(pb::Message& message, const std::function<void(pb::Message&, const Field*)>& visitor) {
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const Field* field = message.GetDescriptor()->field(i);
        visitor(message, field);
        for (pb::Message* within : Schema::getMessages(message, field)) visit(*within, visitor);
    }
}

}  // namespace

Foreigner::Foreigner(GameServer& server, unsigned seed) : server(server), seed(seed), dice({seed, 3}) {
    server.translate([this](Request& request) { return hear(request); }, [this](Response& reply) { say(reply); });
}

Foreigner::~Foreigner() {
    server.translate([](Request&) { return 0; }, [](Response&) {});
}

bool Foreigner::throwFor(const std::string& habit) {
    const bool hasIt = dice.percent(50);
    if (hasIt) diary.noteMischief("the server " + habit);
    return hasIt;
}

std::string Foreigner::translate(std::string text) {
    for (const std::string& mark : {AccountMark, IdMark})
        for (size_t at; (at = text.find(mark)) != std::string::npos;) text.erase(at, mark.size());
    return text;
}

int Foreigner::hear(Request& request) {
    constexpr int Hour = 3600;
    const double now = clockTime();
    if (forgetsSignIns && request.cmd() == protocol::CMD_928 && now > signedInAt + Hour)
        return LoginService::SignInExpired;
    // What comes within the same frame may have been sent before the login.
    if (endsOldSessions && !request.sid().empty() && request.sid() != session && now > sessionBegan)
        return errors::SessionOver;
    schema.open(request, [](pb::Message& opened) {
        visit(opened, [](pb::Message& owner, const Field* field) {
            const pb::Reflection& access = *owner.GetReflection();
            if (field->cpp_type() == Field::CPPTYPE_STRING && !field->is_repeated() && access.HasField(owner, field))
                access.SetString(&owner, field, translate(access.GetString(owner, field)));
        });
    });
    return 0;
}

void Foreigner::say(Response& reply) {
    if (hasOwnCodes && reply.errorcode() != 0 && !commonCodes.contains(reply.errorcode()))
        reply.set_errorcode(reply.errorcode() + 50000);
    if (reply.service() == protocol::SERVICE_1 && reply.has_token()) signedInAt = clockTime();
    if (reply.has_sid()) {
        if (endsOldSessions) reply.set_sid("session-" + std::to_string(++sessions));
        session = reply.sid();
        sessionBegan = clockTime();
    }
    if (repeatsNews && reply.cmd() == protocol::CMD_1203) {
        news.MergeFrom(reply.usednotice());
        *reply.mutable_usednotice() = news;
    }
    if (knowsNoBoss) reply.clear_enchantment();
    schema.open(reply, [this, order = Dice({seed, unsigned(reply.cmd())})](pb::Message& opened) mutable {
        visit(opened, [&](pb::Message& owner, const Field* field) {
            if (!field->is_repeated()) return spell(owner, field);
            if (!mixesRows || !contains(looseLists, field)) return;
            for (int rows = owner.GetReflection()->FieldSize(owner, field); rows > 1; --rows)
                owner.GetReflection()->SwapElements(&owner, field, rows - 1, order.below(rows));
        });
    });
}

void Foreigner::spell(pb::Message& owner, const Field* field) const {
    const pb::Reflection& access = *owner.GetReflection();
    // None of these is added: where one is absent, it may mean that all is as before.
    if (leavesZerosOut && field->cpp_type() == Field::CPPTYPE_INT64 && access.GetInt64(owner, field) == 0)
        access.ClearField(&owner, field);
    const bool isNumber = field->cpp_type() == Field::CPPTYPE_INT32;
    if ((!isNumber && field->cpp_type() != Field::CPPTYPE_STRING) || field->is_required()) return;
    const std::string text = isNumber ? "" : access.GetString(owner, field);
    if (!text.empty()) {
        const bool isAccount = namesAccounts && field->containing_type()->name() == "User";
        if (contains(ids, field) && (isAccount || spellsIds))
            access.SetString(&owner, field, (isAccount ? AccountMark : IdMark) + text);
    } else if ((!isNumber || access.GetInt32(owner, field) == 0) && !contains(telling, field)) {
        if (leavesZerosOut) access.ClearField(&owner, field);
        if (writesZeros) isNumber ? access.SetInt32(&owner, field, 0) : access.SetString(&owner, field, "");
    }
}
