#pragma once

#include <string>

namespace quovagamesdk {

/// The game SDK of the channel that brings the game to its players: it signs them in, takes their payments, and is
/// asked before they leave.
///
/// It is called on the UI thread and answers on a thread of its own. On a desktop a `ChannelDialog` stands in for the
/// channel's screens, and no payment costs anything.
class CQuovaGameSdk {
public:
    using Callback = void (*)(int code, const char* message);
    using PayCallback = void (*)(int code, const char* orderId, float amount, int payWayId, const char* payWayName);

    static constexpr int Success = 0;
    static constexpr int PayCancelled = -500;
    /// The last answer to every sign-in, whether the player signed in before it or not.
    static constexpr int LoginClosed = -600;
    static constexpr int ExitConfirmed = -702;
    static constexpr int ExitRefused = -703;

    static void setLogLevel(int level);
    static void setOrientation(int orientation);
    static void setLoginUISwitch(int loginScreen);
    static void setLogoutCallback(Callback callback);
    static void initSDK(bool debug, int logLevel, int developerId, int gameId, int serverId, const char* serverName,
                        bool payHistory, bool logout, Callback callback);

    static void login(Callback callback);
    /// Of the present sign-in; "" without one. From any thread.
    static std::string getSid();
    static void logout();

    /// The channel's own small menu, which floats over the game. A desktop has none.
    static void createFloatButton(Callback callback);
    static void showFloatButton(float x, float y, bool visible);

    static void notifyZone(const char* server, const char* zone, const char* player);
    static void submitExtendData(const char* kind, const char* record);

    static void pay(bool fixedRate, float amount, int goods, const char* userId, const char* userName,
                    const char* userLevel, const char* note, const char* notifyAddress, const char* kind,
                    PayCallback callback);

    static void exitSDK(Callback callback);
};

}  // namespace quovagamesdk
