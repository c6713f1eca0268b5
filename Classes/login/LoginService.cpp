/*
 * Sends the account's requests, first to the login server and then to the game server, and turns
 * the replies into text records of the player. A login leaves its token in `strToken`, and the
 * game login and the creation of a character send it on, so they depend on an earlier success.
 * Most results wait in static fields for the screen that asked. A renewed login during play takes
 * another way: it merges its reply into the session record value by value, so that newer changes
 * survive an older answer.
 */
#include "login/LoginService.h"

#include <algorithm>
#include <utility>

#include "data/MailBase.h"
#include "engine/base/Clock.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/session/BaseInfo.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "protocol/message.pb.h"
#include "recruit/DrawService.h"

LoginService::_Login_Params LoginService::loginParams;
std::string LoginService::strToken;
std::string LoginService::strSession;
std::string LoginService::strContent;
int LoginService::iVal = 0;
FieldMap LoginService::m_user;
FieldMap LoginService::m_gameuser;
FieldMap LoginService::m_consume;

// Marks a login by the channel's sign-in. The login with name and password uses the same message
// and leaves the type unset.
static constexpr int throughChannel = 3;

// Appends to the list of servers, so entries from an earlier answer stay unless the caller has
// removed them. In the `exchange` calls of this class, true goes with the login server and false
// with the chosen game server.
bool LoginService::getServices(const std::string& version) {
    Request request = makeRequest(1, 104);
    request.mutable_versionupdate()->set_type("android");
    request.mutable_versionupdate()->set_version(version);
    return exchange(request, true, [](const Response& reply, int code) {
        m_gameuser.clear();
        if (code != 0) return;
        for (const auto& server : reply.usedserver())
            baseInfo.serverList.push_back(
                {{"ip", server.address()}, {"name", server.name()}, {"server_id", server.serverid()}});
        // With several updates in the reply the last one counts; with none, `strSession` keeps its
        // old value.
        for (const auto& update : reply.usedversionupdate()) strSession = update.updateoption();
    });
}

// The two records are emptied even on failure, so nobody from an earlier login remains in them.
// The token is replaced on success alone, so a filled `strToken` does not prove that this login
// worked.
bool LoginService::login(const std::string& account, const std::string& password) {
    Request request = makeRequest(1, 99);
    request.mutable_user()->set_username(account);
    request.mutable_user()->set_password(password);
    return exchange(request, true, [](const Response& reply, int code) {
        m_user.clear();
        m_gameuser.clear();
        if (code == 0) strToken = reply.token();
    });
}

bool LoginService::singUp(const std::string& account, const std::string& password) {
    Request request = makeRequest(1, 100);
    request.mutable_user()->set_username(account);
    request.mutable_user()->set_password(password);
    request.mutable_user()->set_lastgameserver(baseInfo.gameServerHost);
    return exchange(request, true, [](const Response& reply, int code) {
        m_user.clear();
        if (code != 0) return;
        baseInfo.signUpDone = true;
        strToken = reply.token();
    });
}

// Needs a finished sign-in, as the channel's token and user id are read when the request is built.
// The reply names the account, and that name goes back into `tovinUser`.
bool LoginService::channelLogin() {
    Request request = makeRequest(1, 99);
    request.mutable_user()->set_sid(BaseSdk::tovinUser.getToken());
    request.mutable_user()->set_channelid(BaseSdk::tovinUser.getUserId());
    request.mutable_user()->set_logintype(throughChannel);
    return exchange(request, true, [](const Response& reply, int code) {
        m_user.clear();
        m_gameuser.clear();
        if (code != 0) return;
        strToken = reply.token();
        BaseSdk::tovinUser.setUserName(reply.user().username());
    });
}

// Shared by the first game login and its renewal, so both describe the device alike. Token, server
// and device data are read at the time of the call and have to be set before it.
Request LoginService::makeGameLogin() {
    Request request = makeRequest(9, 928);
    request.set_token(strToken);
    protocol::User& user = *request.mutable_user();
    user.set_lastgameserver(baseInfo.gameServerHost);
    user.set_clientuuid(loginParams.clientUuid);
    user.set_channelcode(loginParams.channelCode);
    user.set_clientversion(loginParams.clientVersion);
    user.set_clienttype(loginParams.clientType);
    return request;
}

bool LoginService::loginService() {
    return exchange(makeGameLogin(), false, [](const Response& reply, int code) {
        m_gameuser.clear();
        // NoCharacter passes, because its reply still names the account, whose id is needed to go
        // on.
        if (code != 0 && code != errors::NoCharacter) return;
        m_user = assembleUser(reply.user());
        if (code == errors::NoCharacter) {
            // The record then holds the id and nothing else, so it has no name, level or session
            // of a character.
            m_gameuser = {{"user_id", m_user.text("user_id")}};
            return;
        }
        m_gameuser = assemblePlayer(reply);
        m_consume = assembleConsumeNum(reply.consumptionnum());
        // takeGameLogin keeps the steps it finds here if they are further on than the server's.
        // Without this line the progress of a character played before would pass to this one.
        baseInfo.guideSteps.clear();
        takeGameLogin(reply);
    });
}

/// The channel may have changed the account meanwhile. A character may have an id of its own.
static bool isForSomebodyElse(const Response& reply) {
    std::lock_guard lock(baseInfo.mutex);
    // Ids differ only if both are known. A failed reply without ids therefore counts as the same
    // player, and its own error code is kept.
    const auto isOther = [](const std::string& id, const FieldMap& known) {
        const std::string& own = known.text("user_id");
        return !id.empty() && !own.empty() && id != own;
    };
    return isOther(reply.user().userid(), baseInfo.accountInfo) ||
           isOther(reply.gameuser().userid(), baseInfo.gameUserInfo);
}

// The start time also serves as the renewal's mark, and 0 means that none is open.
static double beginRenewal() {
    std::lock_guard lock(baseInfo.mutex);
    return baseInfo.renewalStart = clockTime();
}

static void endRenewal(double start) {
    std::lock_guard lock(baseInfo.mutex);
    // Clears its own mark only. If one renewal began at 10 and the next at 25, the end of the
    // first finds 25 and leaves it alone.
    if (baseInfo.renewalStart == start) baseInfo.renewalStart = 0;
}

bool LoginService::renewLogin() {
    // Copies of the values as they are when the request is made. Against them the reply's booking
    // can tell what has changed in between.
    const Read booking = [before = baseInfo.gameUserInfo, vip = baseInfo.vipLevel,
                          paid = baseInfo.buyMoney](const Response& reply) {
        baseInfo.accountInfo = assembleUser(reply.user());
        // What has changed while the login was on its way is newer than its reply.
        const int vipNow = baseInfo.vipLevel;
        // Both levels have to be read before the reply is unpacked: assemblePlayer may overwrite
        // the VIP level, and takeGameLogin overwrites the money. The end of this function puts
        // back what changed on the way: VIP 2 at the start, 3 by now and 2 in the reply gives 3.
        const int paidNow = baseInfo.buyMoney;
        for (const auto& [key, value] : assemblePlayer(reply)) {
            std::string& now = baseInfo.gameUserInfo[key];
            // With a move of 10 at the start, 8 now and 10 in the reply, the 8 stays. The session
            // id is exempt, since an old one would be of no use after a new login.
            const bool hasChanged = now != before.text(key) && key != "sid";  // of sessions the last login's counts
            if (hasChanged || !isNews(key)) continue;
            // Taken without an answer.
            if (key == "user_name" && now != value) MailBase().rename(now, value);
            // Comes after the rename above, which still needs the old name in `now`.
            now = value;
        }
        // Most begin anew each day. Nothing is bought until a login is answered or given up. A late one knows nothing
        // of what was bought since: then it takes another.
        bool knowsAll = true;
        for (const auto& [key, count] : assembleConsumeNum(reply.consumptionnum())) {
            const bool isNew = isNews(key);
            if (isNew) baseInfo.consumeLimits[key] = count;
            // One counter that is not news makes this false for good, but the loop goes on, as the
            // others may still be booked.
            knowsAll &= isNew;
        }
        if (knowsAll) baseInfo.unknown.erase(Belonging::Day);
        // The phone's own clock may be a second late.
        const bool isNewDay = isLoginOld() || reply.severtime() < baseInfo.serverTimeAtLogin;
        // Overwrites the two times that `isNewDay` is worked out from, so it has to come after it.
        takeGameLogin(reply);
        if (isNewDay) RoutineService::learnAll();
        if (vipNow != vip) baseInfo.vipLevel = vipNow;
        if (paidNow != paid) baseInfo.buyMoney = paidNow;
    };
    // The request is built, and `isCertain` taken, before the thread starts. If another change was
    // under way at that moment, the reply may or may not contain it, and the values stay marked as
    // unknown.
    const Worker worker = [request = makeGameLogin(), booking, isCertain = !isChanging()]() -> Publish {
        const double start = beginRenewal();
        const Response reply = sendRequest(request, false);
        int code = getResultCode(reply);
        // Both cases become a lost session before `book` gets the code, so another account's reply
        // is not passed on as a success.
        if (code == SignInExpired || isForSomebodyElse(reply)) code = errors::SessionLost;
        book(code, [&] { booking(reply); });
        // The renewal stays open in one case: the request has left the phone and no reply came.
        // The server may have carried it out all the same.
        if (code != errors::NoReply || !hasLeftPhone()) endRenewal(start);
        return [code, isCertain] {
            if (code == 0 && isCertain) baseInfo.unknown.erase(Belonging::Values);
            // He plays on in the old day, and the town asks again.
            if (code != 0 && code != errors::NoReply) baseInfo.unknown.erase(Belonging::Day);
            return code;
        };
    };
    return startThread(worker, Effect::Learns, protocol::CMD_928);
}

// Adds the seconds passed on this device to the server's time at login, which counts within the
// day. A login at 80000 is old after 7000 seconds, as 87000 is over 86400, but not after 6000.
bool LoginService::isLoginOld() {
    constexpr int Day = 86400;
    return baseInfo.serverTimeAtLogin + nowSeconds() - baseInfo.loginClockTime > Day;
}

// Adds to the character's record three values that the reply carries outside it. Through
// assembleGameUser it may also change the VIP level in the session.
FieldMap LoginService::assemblePlayer(const Response& reply) {
    FieldMap player = assembleGameUser(reply.gameuser());
    player["sid"] = reply.sid();
    player["skill_time"] = reply.skilltime();
    player["login_event_id"] = reply.logineventid();
    return player;
}

/// Nothing that comes late takes a step back.
static void keepSteps(const std::map<int, int>& steps) {
    for (const auto& [step, state] : steps) {
        // A step not seen before starts at 0 here. A known state of 2 stays 2 when a report with 1
        // arrives late.
        int& now = baseInfo.guideSteps[step];
        now = std::max(now, state);
    }
}

/// What the reply tells besides its three records.
void LoginService::takeGameLogin(const Response& reply) {
    const bool isTold = reply.has_knighttime() && isNews("knighttime");
    // Without a usable time in the reply, the wait still running in DrawService is kept, and never
    // one below 0.
    baseInfo.knightDrawTime = isTold ? int(reply.knighttime() / 1000) : std::max(DrawService::getKnightWait(), 0);
    baseInfo.buyMoney = static_cast<int>(reply.buymoney());
    // This and the server's time belong together: isLoginOld measures from the one and adds to the
    // other, so they must come from the same login.
    baseInfo.loginClockTime = nowSeconds();
    baseInfo.serverTimeAtLogin = reply.severtime();
    // Takes the known steps out and leaves an empty map for the server's list, then merges them
    // back. If the server says 0 for a step that is known as 1, the 1 remains.
    const auto learnt = std::exchange(baseInfo.guideSteps, {});
    for (const auto& step : reply.useduserguide()) baseInfo.guideSteps[step.wizardstep()] = step.wizardcomplete();
    keepSteps(learnt);  // the server may not have heard of all
}

bool LoginService::gameUserCreate(const std::string& name, const std::string& inviteCode, const std::string& sex) {
    Request request = makeRequest(9, 900);
    request.set_token(strToken);
    request.mutable_user()->set_lastgameserver(baseInfo.gameServerHost);
    protocol::GameUser& player = *request.mutable_gameuser();
    player.set_username(name);
    player.set_inviteid(inviteCode);
    player.set_race("1");
    player.set_sex(sex);
    const Read booking = [](const Response& reply) {
        // Replaces the whole record, unlike a renewal, since a new character has no older values
        // to keep.
        baseInfo.gameUserInfo = assembleGameUser(reply.gameuser());
        baseInfo.gameUserInfo["sid"] = reply.sid();
        baseInfo.gameUserInfo["skill_time"] = reply.skilltime();
    };
    // Copies what `booking` has put into the session record, so it relies on `booking` having run
    // before it. On failure the copy is empty.
    const Hear hear = [](const Response&, int code) { m_gameuser = code == 0 ? baseInfo.gameUserInfo : FieldMap(); };
    return exchange(request, false, hear, booking, Effect::Gives);
}

// The record it leaves has no "sid" or "skill_time", as these come from outside the character's
// message.
bool LoginService::getMyGameInfo(const std::string& userId) {
    Request request = makeRequest(9, 901);
    request.mutable_gameuser()->set_userid(userId);
    return exchange(request, false, [](const Response& reply, int code) {
        m_gameuser.clear();
        if (code == 0) m_gameuser = assembleGameUser(reply.gameuser());
    });
}

bool LoginService::getSystemNotice() {
    return ask(makeRequest(9, 930), [](const Response& reply) { strContent = reply.notice().content(); });
}

bool LoginService::setStep(int step, int state) {
    // False means that the step was neither noted nor sent. The test stands before the note, so a
    // refused call changes nothing.
    if (bRun) return false;
    loginParams.guideStepStates[step] = state;
    Request request = makeRequest(9, 105);
    for (const auto& [reached, value] : loginParams.guideStepStates) {
        protocol::UserGuide& guide = *request.add_useduserguide();
        guide.set_wizardstep(reached);
        guide.set_wizardcomplete(value);
    }
    // The steps are copied into the handler, so the reply confirms what this request carried and
    // not a step noted later.
    return askAndLearn(request, [steps = loginParams.guideStepStates](const Response&) { keepSteps(steps); });
}

// A failure gives 0, so no number from an earlier server is left behind.
bool LoginService::getPopulation() {
    return exchange(makeRequest(9, 923), false,
                    [](const Response& reply, int code) { iVal = code == 0 ? reply.population() : 0; });
}

bool LoginService::updatenameService(const std::string& newName) {
    Request request = makeRequest(9, 937);
    request.mutable_gameuser()->set_username(newName);
    return askAndBook(request, [newName](const Response& reply) {
        getUserData(reply.userdata());
        // std::exchange stores the new name and hands back the old one, so the mail moves from old
        // to new in one step. It happens on the reply, and until then the old name stands.
        MailBase().rename(std::exchange(baseInfo.gameUserInfo["user_name"], newName), newName);
    });
}

// Runs on the caller's thread and returns true even after a failure: the outcome is in
// `errorCode`.
bool LoginService::getSession(const std::string& userId, const std::string& account, const std::string& password) {
    Request request = makeRequest(1, 106);
    request.mutable_user()->set_userid(userId);
    request.mutable_user()->set_username(account);
    request.mutable_user()->set_password(password);
    const Response reply = sendRequest(request, false);

    // Taken only after the reply is there, so that nobody waits for the session record as long as
    // the network takes.
    std::lock_guard lock(baseInfo.mutex);
    errorCode = getResultCode(reply);
    if (errorCode == 0) strSession = reply.sid();
    return true;
}

// Numbers become texts, and every key is present: a field that the message leaves out arrives as
// "0" or as an empty text.
FieldMap LoginService::assembleUser(const protocol::User& user) {
    return {
        {"user_id", user.userid()},
        {"email", user.email()},
        {"invite_id", user.inviteid()},
        {"phone_number", user.phonenumber()},
        {"status", intToString(user.status())},
        {"online_status", intToString(user.onlinestatus())},
        {"client_version", user.clientversion()},
        {"client_uuid", user.clientuuid()},
        {"last_game_server", user.lastgameserver()},
        {"last_login_time", user.lastlogintime()},
        {"last_login_ip", user.lastloginip()},
        {"login_times", intToString(user.logintimes())},
        {"wizard_step", intToString(user.wizardstep())},
        {"wizard_complete", intToString(user.wizardcomplete())},
    };
}

FieldMap LoginService::assembleGameUser(const protocol::GameUser& user) {
    // Asks for presence first, because a level that was not sent would read as 0 and wipe out the
    // known one.
    if (user.has_viplevel()) baseInfo.vipLevel = user.viplevel();
    // Some keys differ from the message's names: "exp" is the card experience, while "cur_exp" is
    // the current one. renewLogin compares these texts with the stored ones, so a changed format
    // would look like a changed value.
    return {
        {"user_id", user.userid()},
        {"race", user.race()},
        {"user_name", user.username()},
        {"max_move", intToString(user.maxmove())},
        {"move", intToString(user.move())},
        {"reel", intToString(user.reel())},
        {"max_card", intToString(user.maxcard())},
        {"max_card_group", intToString(user.maxcardgroup())},
        {"user_group_id", user.usergroupid()},
        {"arena_group_id", user.arenagroupid()},
        {"game_gold", intToString(user.gamegold())},
        {"game_money", intToString(user.gamemoney())},
        {"exp", intToString(user.cardexp())},
        {"exploit_title", user.exploittitle()},
        {"exploit_point", intToString(user.exploitpoint())},
        {"arena_usable_point", intToString(user.arenausablepoint())},
        {"arena_title", user.arenatitle()},
        {"arena_point", intToString(user.arenapoint())},
        {"arena_battle_total", intToString(user.arenabattletotal())},
        {"arena_battle_win", intToString(user.arenabattlewin())},
        {"recruit_card_normal", intToString(user.recruitcardnormal())},
        {"recruit_card_knight", intToString(user.recruitcardknight())},
        {"recruit_card_king", intToString(user.recruitcardking())},
        {"recruit_card_special", intToString(user.recruitcardspecial())},
        {"recruit_card_queen", intToString(user.queenfragment())},
        {"recruit_card_power", intToString(user.powerfragment())},
        {"page", intToString(user.page())},
        {"rank", intToString(user.rank())},
        {"postrank", intToString(user.yesterdayrank())},
        {"card_id", user.cardid()},
        {"guild_id", user.guildid()},
        {"guild_name", user.guildname()},
        {"kill_count", intToString(user.killcount())},
        {"help_count", intToString(user.helpcount())},
        {"invite_id", user.inviteid()},
        {"sex", user.sex()},
        {"level", intToString(user.level())},
        {"cur_exp", intToString(user.currentexp())},
        {"cur_requiredexp", intToString(user.requiredexp())},
        {"sign_state", intToString(user.signstate())},
        {"first_pay", intToString(user.firstpay())},
    };
}

// renewLogin looks these keys up in isNews and stores the counts in `consumeLimits` under them, so
// a renamed key has to change there as well.
FieldMap LoginService::assembleConsumeNum(const protocol::ConsumptionNum& counters) {
    return {
        {"max_card_group_num", intToString(counters.max_card_group_num())},
        {"max_card_num", intToString(counters.max_card_num())},
        {"skill_num", intToString(counters.skill_num())},
        {"jjc_num", intToString(counters.jjc_num())},
        {"jjc_time_num", intToString(counters.jjc_time_num())},
        {"move_num", intToString(counters.move_num())},
        {"tower_num", intToString(counters.tower_num())},
    };
}
