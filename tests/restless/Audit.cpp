#include "restless/Audit.h"

#include <algorithm>
#include <initializer_list>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "data/UserCardInfo.h"
#include "frame/app/FactorManage.h"
#include "frame/network/UtilThread.h"
#include "frame/session/BaseInfo.h"
#include "login/LoginService.h"
#include "restless/Foreigner.h"
#include "server/GameServer.h"
#include "shop/LateOrder.h"
#include "shop/RechargeValue.h"
#include "story/DemontowerService.h"
#include "support/Stage.h"

namespace {

/// What one side says, by names that both use.
using Account = std::map<std::string, std::string>;

/// What only a login or the visit to a screen tells anew.
const std::set<std::string> oldNews{
    "arena_battle_total", "arena_battle_win", "arena_title", "card_id",  "exploit_title", "first_pay", "guild_name",
    "help_count",         "kill_count",       "page",        "postrank", "rank",          "sign_state"};

/// What begins anew each day.
const std::set<std::string> ofTheDay{"arena fights", "tower resets", "tower tries"};

std::string join(std::initializer_list<int> numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : " ") + std::to_string(number);
    return text;
}

void tellPlayer(const FieldMap& player, const FieldMap& purchases, Account& account) {
    for (const auto& [key, _] : LoginService::assembleGameUser({}))
        if (!oldNews.contains(key)) account[key] = player.text(key);
    for (const auto& [kind, _] : LoginService::assembleConsumeNum({}))
        account["bought " + kind] = std::to_string(purchases.number(kind));
}

/// A group keeps the places of cards that are gone, which nobody sees.
void tellPlace(const std::string& groupId, int place, const std::string& ucardId, Account& account) {
    if (account.contains("card " + ucardId)) account["group " + groupId + ", place " + std::to_string(place)] = ucardId;
}

void tellItem(const std::string& id, int equipmentId, int count, Account& account) {
    if (count > 0) account["item " + id] = join({equipmentId, count});
}

Account askGame() {
    Account account;
    const FieldMap& player = baseInfo.gameUserInfo;
    tellPlayer(player, baseInfo.consumeLimits, account);
    account["VIP level"] = std::to_string(baseInfo.vipLevel);
    // Both are loaded on the way there.
    if (player.has("fight_times")) account["arena fights"] = player.text("fight_times");
    if (!DemontowerService::towerList.empty() && !DemontowerService::outdated) {
        account["floors"] =
            std::to_string(std::ranges::count(DemontowerService::towerList, int(MyTower::Passed), &MyTower::status));
        account["tower tries"] = std::to_string(DemontowerService::resurrectionTimes);
        account["tower resets"] = std::to_string(DemontowerService::resetTimes);
    }

    UserCardInfo& cards = *UserCardInfo::getInstance();
    for (int i = 0; i < cards.getSize(); ++i) {
        const UserCardItem card = cards.getItem(i);
        account["card " + card.ucard_id] =
            join({card.card_id, card.star, card.level, card.hp, card.atk, card.sp, card.hero_skill_level,
                  card.active_skill_level, card.assist_skill_level});
    }
    for (size_t group = 0; group < baseInfo.groupCards.size(); ++group)
        for (size_t place = 0; place < baseInfo.groupCards[group].size(); ++place)
            tellPlace(baseInfo.cardGroups[group].text("group_id"), int(place), baseInfo.groupCards[group][place],
                      account);
    for (const auto& [id, item] : baseInfo.userEquipments)
        tellItem(id, item.number("strEId"), item.number("nCount"), account);
    Account translated;
    for (const auto& [what, value] : account) translated[Foreigner::translate(what)] = Foreigner::translate(value);
    return translated;
}

Account askServer(const World& world, const Account& shown) {
    Account account;
    protocol::GameUser player = world.player;
    player.clear_viplevel();  // reading it would set the game's
    tellPlayer(LoginService::assembleGameUser(player), LoginService::assembleConsumeNum(world.purchases), account);
    account["VIP level"] = std::to_string(world.player.viplevel());
    // A guild that takes her in tells her when she comes to the hall or signs in.
    if (shown.at("guild_id").empty()) account["guild_id"].clear();
    if (shown.contains("arena fights")) account["arena fights"] = std::to_string(world.arena.fightsLeft);
    if (shown.contains("floors")) {
        account["floors"] = std::to_string(world.floorsBehind);
        account["tower tries"] = std::to_string(world.towerTries);
        account["tower resets"] = std::to_string(world.towerResets);
    }

    for (const protocol::UserCard& card : world.cards)
        account["card " + card.id()] =
            join({std::stoi(card.cardid()), card.star(), card.level(), card.hp(), card.atk(), card.sp(),
                  card.heroskilllevel(), card.activeskilllevel(), card.assistskilllevel()});
    for (const protocol::UserCardGroup& group : world.groups)
        for (const protocol::UserCard& card : group.usedusercard())
            tellPlace(group.groupid(), card.position(), card.id(), account);
    for (const protocol::Warehouse& item : world.items)
        tellItem(item.userequipmentid(), item.equipmentid(), item.num(), account);
    return account;
}

/// Nobody tells the game at once what time has changed on the server. Until then the two differ by just that much.
void allowForTime(const World& world, const Account& shown, Account& known) {
    static long long grownAt = 0, today = 0;  // much may have changed before the first look
    static std::map<std::string, int> untold;
    const bool hasGrown = std::exchange(grownAt, world.grownAt) != world.grownAt;
    const bool isNewDay = std::exchange(today, world.today) != world.today;
    for (const auto& [what, value] : shown) {
        // Today's prices come with today's login.
        if (what.starts_with("bought ") && LoginService::isLoginOld()) known[what] = value;
        if (what != "move" && !ofTheDay.contains(what)) continue;
        const int difference = std::stoi(known.at(what)) - std::stoi(value);
        if (difference == 0 || (what == "move" ? hasGrown : isNewDay)) untold[what] = difference;
        if (difference == untold[what]) known[what] = value;
    }
}

/// She has paid, and the game goes on asking for what she gets.
bool isOrderOpen() {
    return (RechargeValue::m_this && !RechargeValue::m_this->m_enabled) || stage::shows<LateOrder>();
}

}  // namespace

bool audit(GameServer& server) {
    const bool isSignedIn = !baseInfo.gameUserInfo.text("sid").empty() && !FactorManage::isAt(NextScene::Login);
    const bool isLearning = !baseInfo.unknown.empty() || FactorManage::getScene()->isRenewing();
    if (!isSignedIn) return true;
    if (isLearning || isOrderOpen() || ServiceBase::getWorkerCount() + UtilThread::getBusyCount() > 0) return false;
    Account shown = askGame();
    Account known;
    server.visit([&](const World& world) {
        known = askServer(world, shown);
        allowForTime(world, shown, known);
    });
    for (const auto& [what, value] : known) shown.try_emplace(what, "missing");
    for (const auto& [what, value] : shown) known.try_emplace(what, "missing");
    const auto [game, truth] = std::ranges::mismatch(shown, known);
    if (game != shown.end())
        throw std::runtime_error(game->first + ": " + game->second + " in the game, " + truth->second +
                                 " on the server");
    return true;
}
