// The pop-ups of the world map, and then again with the longest names and numbers that they must have room for.

#include "frame/app/FactorManage.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "tour/Tour.h"
#include "world/ExactSearch.h"
#include "world/FightingZone.h"
#include "world/Helper.h"
#include "world/Information.h"
#include "world/LittleMap.h"
#include "world/Ranking.h"
#include "world/Situsation.h"
#include "world/WorldLayer.h"
#include "world/WorldRank.h"

namespace {

constexpr char LongName[] = "十二个汉字的玩家名字很长";

Node* getMap() {
    return stage::find([](Node* node) { return dynamic_cast<WorldLayer*>(node) != nullptr; });
}

/// The pop-up that is drawn last, or the map.
Node* getTop() {
    Node* top = getMap();
    stage::find([&](Node* node) {
        if (dynamic_cast<BasicPopLayer*>(node)) top = node;
        return false;
    });
    return top;
}

void press(Tour& tour, const std::string& picture, const std::string& stop = "") {
    tour.game.waitUntil(picture, [&] { return stage::findPicture(picture, getTop()) != nullptr; });
    tour.game.tap(stage::findPicture(picture, getTop()));
    tour.game.wait(1);
    if (!stop.empty()) tour.stop(stop);
}

void byHand(Tour& tour, Node* popup, const std::string& stop) {
    getMap()->addChild(popup, 310);
    tour.game.wait(1);
    tour.stop(stop);
}

void close(Tour& tour) {
    press(tour, "common/close.png");
}

/// The player has helped to beat one demon, and has met three of his own.
void haveAnEveningBehind(World& world) {
    War& war = world.war;
    war.goOn();
    war.demons[0].fight.set_damage(war.demons[0].fight.residuehp());
    war.demons[0].fight.set_residuehp(0);
    war.demons[0].fight.set_fightcount(1);
    war.demons[0].killedByPlayer = true;
    war.demons[3].fight.set_helptype(War::GuildCalled);
    war.addDemon(2, 2).fight.set_residuehp(0);
    war.addDemon(5, 3).fight.set_helptype(War::WorldCalled);
    war.addDemon(4, 1).fight.set_fightcount(3);
    war.theatres[1].exploit = 700;
    war.theatres[1].bossDamage = 12000;
}

void showDemons(Tour& tour) {
    byHand(tour, new Helper, "calls-guild");
    press(tour, "world/worldhelp.png", "calls-world");
    press(tour, "world/reward.png", "helper-reward");
    tour.game.tap(Point(568, 320));
    tour.game.wait(1);
    press(tour, "world/team.png", "fighters");
    close(tour);
    close(tour);

    byHand(tour, new Information, "my-demons");
    press(tour, "world/fight.png", "dear-attack");
    close(tour);
    press(tour, "world/sos.png");
    tour.game.wait(1);
    tour.stop("whom-to-call");
    press(tour, "battle/worldhelp.png");
    tour.game.wait(1);

    byHand(tour, new ExactSearch("2"), "search");
    press(tour, "world/str2.png", "search-price");
    close(tour);
    close(tour);
}

void showStandings(Tour& tour) {
    byHand(tour, new Situsation, "situation");
    press(tour, "common/002.png", "reward-rules");
    press(tour, "shop/rightarrow.png", "reward-rules-guilds");
    close(tour);
    press(tour, "worldrank/guild.png", "situation-guilds");
    close(tour);
    byHand(tour, new Ranking, "ranking");
    close(tour);
}

void tellLongNames(World&, const Request&, Response& reply) {
    reply.mutable_gameuser()->set_rank(12345);
    reply.mutable_gameuser()->set_yesterdayrank(9000);
    reply.mutable_gameuser()->set_damage(123456789);
    protocol::EventUserReward& reward = *reply.add_usedeventuserreward();
    reward.set_zonenum(1);
    reward.set_rewardgold(1200000);
    reward.set_rewardmoney(5000);
    reward.set_rewardcardtype(5);
    reward.set_rewardcardid("15142");
    reward.set_cardcount(2);
    for (int i = 0; i < 10; ++i) {
        protocol::GameUser& player = *reply.add_usedgameuser();
        player.set_rank(12341 + i);
        player.set_cardid("15232");
        player.set_username(LongName);
        player.set_guildname(LongName);
        player.set_title(LongName);
        player.set_exploittitle(LongName);
        player.set_exploitpoint(123456789);
        player.set_damage(123456789);
        protocol::ZoneHelpUser& call = *reply.add_usedzonehelpuser();
        call.set_username(LongName);
        call.set_exploittitle(LongName);
        call.set_cardid("15232");
        call.set_demonid("16140");
        call.set_level(5);
        call.set_zonenum(3);
        call.set_hp(12345678);
        call.set_residuehp(1234567);
        call.set_jointimes(12);
        call.set_isfind(i == 0);
        call.set_iskill(i == 0);
        call.set_expiretime("86399");
        protocol::ZoneRewardRule& rule = *reply.add_usedzonerewardrule();
        rule.set_value(1000 * i);
        rule.set_rewardgold(1200000);
        rule.set_rewardmoney(50000);
        rule.set_rewardcardtype(i % 2 ? 5 : 10);
        rule.set_rewardcardid("15142");
        rule.set_cardcount(120);
    }
}

void showLongNames(Tour& tour) {
    for (int command : {1117, 1120, 1121}) tour.game.server.answer(11, command, tellLongNames);
    tour.game.server.answer(13, 1123, tellLongNames);
    baseInfo.gameUserInfo["user_name"] = LongName;
    byHand(tour, new Helper, "long-calls");
    press(tour, "world/team.png", "long-fighters");
    close(tour);
    close(tour);
    byHand(tour, new Situsation, "long-situation");
    press(tour, "common/002.png", "long-rules");
    close(tour);
    close(tour);
    byHand(tour, new Ranking, "long-ranking");
    close(tour);
}

}  // namespace

void tourWorldPopups(Tour& tour) {
    Game& game = tour.game;
    game.server.visit(haveAnEveningBehind);
    baseInfo.vipLevel = 4;
    FactorManage::switchScene(NextScene::World);
    game.step();
    game.waitForScene(int(NextScene::World));
    baseInfo.currentZoneId = 1;

    byHand(tour, new LittleMap, "big-map");
    close(tour);
    showDemons(tour);
    showStandings(tour);
    showLongNames(tour);

    // No button leads to these two.
    byHand(tour, new WorldRank, "rank-menu");
    close(tour);
    byHand(tour, FightingZone::create(), "arrow");
}
