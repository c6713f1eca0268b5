#pragma once

#include <map>
#include <string>

#include "frame/network/ServiceBase.h"

/// The player's account, from the list of game servers to a character on one of them, and what the game later tells
/// the servers about it.
///
/// The steps build on each other: the list, then the channel login (or a sign-up), which leaves a token, then the game
/// login with it. Error 105 of the game login is no failure: the account has no character on that server yet. The title
/// copies `m_user`, `m_gameuser` and `m_consume` into the session record itself.
class LoginService : public NetworkService<LoginService> {
public:
    /// The error code for a token that the server does not take any more.
    static constexpr int SignInExpired = 7;

    /// What requests carry besides their own arguments.
    struct _Login_Params {
        // This device, for every game login. The title screen fills it in.
        std::string clientUuid;
        std::string channelCode;
        std::string clientVersion;
        std::string clientType;
        /// Tutorial steps that this character has reached since the login, with their states.
        std::map<int, int> guideStepStates;
    };
    static _Login_Params loginParams;

    static std::string strToken;    ///< of the last channel login or sign-up; never to be written anywhere
    static std::string strSession;  ///< update option of the server list, or what `getSession` got
    static std::string strContent;  ///< the system notice
    static int iVal;                ///< the server's population, 0 when unknown
    static FieldMap m_user;
    static FieldMap m_gameuser;
    static FieldMap m_consume;

    // On the login server.
    /// Adds the servers to `baseInfo.serverList`.
    bool getServices(const std::string& version);
    bool login(const std::string& account, const std::string& password);   ///< unused: the channel signs players in
    bool singUp(const std::string& account, const std::string& password);  ///< for RegisterLayer, which no screen opens
    /// With the sign-in that `BaseSdk::tovinUser` holds.
    bool channelLogin();

    // On the chosen game server.
    bool loginService();
    /// The game login of a player who is in the game already. Books the new session and all that comes with it. Where
    /// the sign-in has expired, or is another account's, it ends as if the session were lost: the frame then signs in
    /// through the channel, and asks again. With the first login of a day all that the title asks for is learnt anew.
    bool renewLogin();
    /// The last one was of an earlier day.
    static bool isLoginOld();
    /// Books the character.
    bool gameUserCreate(const std::string& name, const std::string& inviteCode, const std::string& sex);
    bool getMyGameInfo(const std::string& userId);  ///< unused: the game login brings it, too
    bool getSystemNotice();                         ///< unused: NoticeService asks for the notices
    /// Reports every step reached so far, so that one lost report does no harm.
    bool setStep(int step, int state);
    bool getPopulation();
    /// Books the name and its price.
    bool updatenameService(const std::string& newName);
    /// Unused: the game login opens the session. Waits for the reply, so not for the UI thread, and not while another
    /// request of this service runs.
    bool getSession(const std::string& userId, const std::string& account, const std::string& password);

    // The records that all screens read the player from.
    static FieldMap assembleUser(const protocol::User& user);
    /// Also takes over the VIP level when the message names it.
    static FieldMap assembleGameUser(const protocol::GameUser& user);
    static FieldMap assembleConsumeNum(const protocol::ConsumptionNum& counters);

private:
    static Request makeGameLogin();
    static FieldMap assemblePlayer(const Response& reply);
    static void takeGameLogin(const Response& reply);
};
