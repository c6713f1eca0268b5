#pragma once

#include <string>

/// The player as the channel knows him.
class TovinUser {
public:
    /// Stays empty: the channel's session says enough.
    std::string getUserId() const { return {}; }
    /// The account's name, as the login server knows it.
    std::string getUserName() const { return userName; }
    void setUserName(std::string name) { userName = std::move(name); }
    /// The channel's session id, "" before the first sign-in. It opens the account: never to be written anywhere.
    std::string getToken() const { return token; }
    void setToken(std::string id) { token = std::move(id); }
    bool getLoginState() const { return signedIn; }
    void setLoginState(bool state) { signedIn = state; }

private:
    std::string userName;
    std::string token;
    bool signedIn = false;
};

/// The game's only contact with the channel that brings it to its players. Called on the UI thread; the channel answers
/// on any thread, and the answers are dealt with on the UI thread, also while the game is paused.
class BaseSdk {
public:
    static TovinUser tovinUser;

    static void loadSDK();

    /// Opens the channel's sign-in and pauses the game until it answers. The title screen learns the end of it by
    /// `LoginLayer::sdkLoginEnded`.
    static void loginSDK();
    static void loginSDKOk(int code, const char* message);
    /// The channel has been asked for a sign-in and has not answered yet.
    static bool isSignInOpen();
    static void logoutSDK();

    /// Asks the player whether he really wants to leave. Yes ends the game.
    static void exitSDK();
    static void exitSDKOk(int code, const char* message);

    /// Pauses the game until the payment is through; the open `RechargeValue` hears how it went.
    static void paySDK(bool fixedRate, float price, int goods, const std::string& userId, const std::string& userName,
                       const std::string& level, const std::string& note, const std::string& notifyAddress,
                       const std::string& kind);
    static void paySDKOk(int code, const char* orderId, float orderAmount, int payWayId, const char* payWayName);

    /// Tells the channel who plays, and on which game server.
    static void setExtendData(const std::string& zoneId, const std::string& zoneName);
    static void setUmChannel();
};
