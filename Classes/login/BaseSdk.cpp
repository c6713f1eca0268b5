/*
 * Links the game to the channel's SDK for signing in and out, leaving, paying and reporting the
 * player. The SDK answers through static callbacks, which hand their work to the UI thread before
 * they touch layers or the session. loginSDK and paySDK pause the Director, and their callbacks
 * resume it whatever the result. loadSDK has to run before the rest, as it sets up the SDK.
 */
#include "login/BaseSdk.h"

#include <Poco/JSONString.h>

#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "login/CompositeLayer.h"
#include "login/LoginLayer.h"
#include "login/LoginService.h"
#include "platform/CQuovaGameSdk.h"
#include "platform/MobClickCpp.h"
#include "platform/QuovaSdk.h"
#include "shop/RechargeValue.h"

using quovagamesdk::CQuovaGameSdk;

TovinUser BaseSdk::tovinUser;

static bool signInOpen = false;

void BaseSdk::loadSDK() {
    // Must come first, because every call below passes on values that it reads.
    QuovaSdk::readSettings();
    CQuovaGameSdk::setLogLevel(QuovaSdk::s_loglevel);
    CQuovaGameSdk::setOrientation(QuovaSdk::s_orientation);
    CQuovaGameSdk::setLoginUISwitch(QuovaSdk::s_loginUISwitch);
    CQuovaGameSdk::setLogoutCallback(QuovaSdkCallback::logout_callback);
    CQuovaGameSdk::initSDK(QuovaSdk::s_debugMode, QuovaSdk::s_loglevel, QuovaSdk::s_cpid, QuovaSdk::s_gameid,
                           QuovaSdk::s_serverid, QuovaSdk::s_servername, QuovaSdk::s_enablePayHistory,
                           QuovaSdk::s_enableLogout, QuovaSdkCallback::init_callback);
}

void BaseSdk::loginSDK() {
    // Set before the SDK is called and taken back only on the UI thread, so isSignInOpen stays
    // true until the answer has been dealt with.
    signInOpen = true;
    Director::get().pause();
    CQuovaGameSdk::login(loginSDKOk);
}

static void takeSignIn() {
    LoginService::strToken.clear();  // this may be another account
    BaseSdk::tovinUser.setToken(CQuovaGameSdk::getSid());
    BaseSdk::tovinUser.setLoginState(true);
    CQuovaGameSdk::createFloatButton(QuovaSdkCallback::floatMenu_callback);
    CQuovaGameSdk::showFloatButton(100, 30, true);
    CQuovaGameSdk::notifyZone("dornveil", "service1", "user1");
}

void BaseSdk::loginSDKOk(int code, const char*) {
    // Only the code is carried over; the text that comes with it is not used.
    Director::get().postToUiThread([code] {
        signInOpen = false;
        if (code == CQuovaGameSdk::Success) takeSignIn();
        // Tells the login screen, if it still exists, that the player closed the window without
        // signing in. Other failures change nothing here, but the game resumes all the same.
        if (code == CQuovaGameSdk::LoginClosed && LoginLayer::m_this) LoginLayer::m_this->sdkLoginEnded = true;
        Director::get().resume();
    });
}

bool BaseSdk::isSignInOpen() {
    return signInOpen;
}

void BaseSdk::logoutSDK() {
    // Forgets the token and the login state before the SDK is told, so neither depends on how its
    // logout ends.
    LoginService::strToken.clear();
    tovinUser.setLoginState(false);
    CQuovaGameSdk::logout();
}

void BaseSdk::exitSDK() {
    CQuovaGameSdk::exitSDK(exitSDKOk);
}

void BaseSdk::exitSDKOk(int code, const char*) {
    Director::get().postToUiThread([code] {
        // Any other answer, such as a player who changes his mind, leaves the game running.
        if (code == CQuovaGameSdk::ExitConfirmed && CompositeLayer::m_this) CompositeLayer::m_this->quit();
    });
}

void BaseSdk::paySDK(bool fixedRate, float price, int goods, const std::string& userId, const std::string& userName,
                     const std::string& level, const std::string& note, const std::string& notifyAddress,
                     const std::string& kind) {
    // The game stands still until paySDKOk resumes it, which it does on both of its ways out.
    Director::get().pause();
    CQuovaGameSdk::pay(fixedRate, price, goods, userId.c_str(), userName.c_str(), level.c_str(), note.c_str(),
                       notifyAddress.c_str(), kind.c_str(), paySDKOk);
}

void BaseSdk::paySDKOk(int code, const char* orderId, float orderAmount, int payWayId, const char* payWayName) {
    OrderItem paid;  // the channel's texts are gone when the UI thread comes to it
    // Building a std::string from a null pointer is undefined, so missing texts become empty ones.
    paid.order_id = orderId ? orderId : "";
    paid.channel_id = payWayName ? payWayName : "";
    paid.amount = static_cast<int>(orderAmount);
    paid.memo = intToString(payWayId);
    Director::get().postToUiThread([code, paid] {
        // The channel may say it twice.
        if (code == CQuovaGameSdk::Success && RechargeValue::paidOrders.contains(paid.order_id))
            return Director::get().resume();
        RechargeValue* recharge = RechargeValue::m_this;
        // The player has not waited for the channel's answer, but paid is paid.
        const bool hasLeft = !recharge || recharge->closed;
        const bool signedIn = !baseInfo.gameUserInfo.text("sid").empty();
        // payOk is a method of the recharge screen, so a success that finds it gone or closed
        // opens a new one. A failure opens none.
        if (code == CQuovaGameSdk::Success && hasLeft && signedIn) recharge = RechargeValue::open();
        if (recharge) {
            if (code == CQuovaGameSdk::Success) {
                // payOk takes no arguments, so the order has to be filled in before the call.
                recharge->m_order.order_id = paid.order_id;
                recharge->m_order.channel_id = paid.channel_id;
                recharge->m_order.amount = paid.amount;
                recharge->m_order.memo = paid.memo;
                recharge->m_orderId = paid.order_id;
                recharge->payOk();
            } else {
                recharge->m_enabled = true;
            }
        }
        Director::get().resume();
    });
}

// JSON allows no leading zero in a number: "0" and "12" pass, while "012", "-3" and the empty text
// do not.
static bool isJsonNumber(const std::string& text) {
    const bool digits = !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
    return digits && (text.front() != '0' || text.size() == 1);
}

// toJSON quotes and escapes the texts, so a name with a quotation mark cannot break the record. A
// zoneId of "7" goes out as the number 7, one of "s7" as a quoted text.
void BaseSdk::setExtendData(const std::string& zoneId, const std::string& zoneName) {
    const FieldMap& player = baseInfo.gameUserInfo;
    const std::string record = "{\"roleLevel\":" + Poco::toJSON(player.text("level")) +
                               ",\"roleId\":" + Poco::toJSON(player.text("user_id")) +
                               ",\"roleName\":" + Poco::toJSON(player.text("user_name")) +
                               ",\"zoneId\":" + (isJsonNumber(zoneId) ? zoneId : Poco::toJSON(zoneId)) +
                               ",\"zoneName\":" + Poco::toJSON(zoneName) + "}";
    CQuovaGameSdk::submitExtendData("loginGameRole", record.c_str());
}

void BaseSdk::setUmChannel() {
    // The session record must hold the user_id by now, since the sign-in is counted under it.
    umeng::MobClickCpp::profileSignIn("Quova", baseInfo.gameUserInfo.text("user_id"));
}
