#pragma once

/// What the game tells the channel's SDK when it starts.
struct QuovaSdk {
    static constexpr int s_loglevel = 2;
    static constexpr int s_orientation = 1;
    static constexpr int s_loginUISwitch = 0;
    static constexpr bool s_debugMode = false;
    static constexpr int s_serverid = 0;
    static constexpr const char* s_servername = "dornveil";
    static constexpr bool s_enablePayHistory = true;
    static constexpr bool s_enableLogout = false;

    // The developer's and the game's number at the channel, from "settings.plist".
    static inline int s_cpid = 0;
    static inline int s_gameid = 0;
    /// Before the SDK is started.
    static void readSettings();
};

/// Hears what the SDK reports and no screen needs to know.
struct QuovaSdkCallback {
    static void init_callback(int code, const char* message);
    static void logout_callback(int code, const char* message);
    static void floatMenu_callback(int code, const char* message);
};
