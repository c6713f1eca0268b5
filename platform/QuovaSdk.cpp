/*
 * Loads the channel's two numbers from the settings file into static fields, and logs what the SDK
 * reports back.
 */
#include "platform/QuovaSdk.h"

#include "engine/base/Log.h"
#include "engine/base/PropertyList.h"

void QuovaSdk::readSettings() {
    const Dictionary* settings = Dictionary::fromFile("settings.plist");
    s_cpid = settings->getInt("channelDeveloperId");
    s_gameid = settings->getInt("channelGameId");
}

// Fits CQuovaGameSdk::Callback, which is answered away from the UI thread, so it touches nothing
// but the log.
void QuovaSdkCallback::init_callback(int code, const char* message) {
    logLine("channel: start %d, %s", code, message);
}

void QuovaSdkCallback::logout_callback(int code, const char* message) {
    logLine("channel: sign-out %d, %s", code, message);
}

void QuovaSdkCallback::floatMenu_callback(int code, const char* message) {
    logLine("channel: floating menu %d, %s", code, message);
}
