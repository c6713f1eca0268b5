/*
 * Fills the session record with what a launch needs before anyone has logged in. Some texts come
 * from property lists, the settings are fixed here, and two maps get their starting fields. Those
 * maps are part of `PlayerRecord`, so a fresh one drops them, while the settings stay with the
 * device.
 */
#include "frame/session/BaseInfo.h"

#include "engine/base/Files.h"
#include "frame/helpers/TextHelpers.h"

BaseInfo& baseInfo = *new BaseInfo;

void BaseInfo::setStartValues() {
    writablePath = files::getWritablePath();
    if (loginServerHost.empty()) loginServerHost = getPlistText("settings.plist", "loginServerHost");
    textDict = Dictionary::fromFile("plist/common.plist");
    firstLogin = true;
    showBreak = true;
    firstFight = true;
    clientMode = 3;
    battleSpeed = 1;
    showHelpButton = true;
    fontName = "fz.ttf";
    preferSCardImages = true;

    // Assigning a whole map drops every field it held before, here and for `gameUserInfo` below.
    accountInfo = {
        {"user_id", ""},          {"email", ""},           {"phone_number", ""}, {"status", "1"},
        {"online_status", "1"},   {"client_version", "1"}, {"client_uuid", ""},  {"last_game_server", ""},
        {"last_login_time", ""},  {"last_login_ip", ""},   {"login_times", ""},  {"wizard_step", "0"},
        {"wizard_complete", "1"},
    };
    // Numbers are kept as texts and converted on reading: `number("max_move")` gives 60, and a
    // field left empty gives 0.
    gameUserInfo = {
        {"user_id", ""},
        {"race", "1"},
        {"user_name", ""},
        {"max_move", "60"},
        {"move", "10"},
        {"reel", "0"},
        {"max_card", "80"},
        {"max_card_group", "4"},
        {"game_gold", "0"},
        {"game_money", "0"},
        {"exploit_title", ""},
        {"exploit_point", "0"},
        {"arena_point", "0"},
        {"arena_usable_point", "0"},
        {"arena_title", ""},
        {"arena_battle_total", "0"},
        {"arena_battle_win", "0"},
        {"recruit_card_normal", "0"},
        {"recruit_card_knight", "0"},
        {"recruit_card_king", "0"},
        {"recruit_card_special", "0"},
        {"recruit_card_power", "0"},
        {"recruit_card_queen", "0"},
        {"user_group_id", ""},
        {"arena_group_id", ""},
        {"help_count", "0"},
        {"guild_id", ""},
    };
}
