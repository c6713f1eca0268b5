// The pop-ups of the world map, and then again with the longest names and numbers that they must have room for.

#include <string>

#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "support/MapPlayer.h"
#include "tour/Tour.h"
#include "world/FightingZone.h"
#include "world/WorldRank.h"

namespace {

// Twelve characters, used for players, guilds and titles alike.
constexpr char LongName[] = "十二个汉字的玩家名字很长";

void open(Tour& tour, WorldLayer::Button button, const std::string& stop) {
    MapPlayer(tour.game).press(button);
    tour.stop(stop);
}

void press(Tour& tour, const std::string& picture, const std::string& stop) {
    MapPlayer(tour.game).pressPicture(picture);
    tour.stop(stop);
}

void close(Tour& tour) {
    MapPlayer(tour.game).closePopup();
}

/// For those that no button leads to.
void openByHand(Tour& tour, Node* popup, const std::string& stop) {
    // Hung onto the map itself, so the map must be the current screen.
    MapPlayer::getMap()->addChild(popup, 310);
    tour.game.wait(1);
    tour.stop(stop);
}

/// The player has helped to beat one demon, and has met three of his own.
void haveAnEveningBehind(World& world) {
    War& war = world.war;
    war.goOn();
    // The order matters: the damage is taken from the hit points left before these are cleared.
    // With 5000 left, the fight ends with 5000 damage and 0 left.
    war.demons[0].fight.set_damage(war.demons[0].fight.residuehp());
    war.demons[0].fight.set_residuehp(0);
    war.demons[0].fight.set_fightcount(1);
    war.demons[0].killedByPlayer = true;
    // Together with the three added below, this gives the lists different states to show: the
    // guild called, already beaten, the world called, and fought three times. At least four demons
    // must exist by now, since index 3 is used.
    war.demons[3].fight.set_helptype(War::GuildCalled);
    war.addDemon(2, 2).fight.set_residuehp(0);
    war.addDemon(5, 3).fight.set_helptype(War::WorldCalled);
    war.addDemon(4, 1).fight.set_fightcount(3);
    war.theatres[1].exploit = 700;
    war.theatres[1].bossDamage = 12000;
}

// Popups lie on top of each other here, and each close() takes away one. The fighters lie over the
// calls for aid, so two are needed to get back to the zone, while the helper's reward goes away
// with a tap on the middle of the screen.
void showDemons(Tour& tour) {
    open(tour, WorldLayer::AidButton, "calls-guild");
    press(tour, "world/worldhelp.png", "calls-world");
    press(tour, "world/reward.png", "helper-reward");
    tour.game.tap(Point(568, 320));
    tour.game.wait(1);
    press(tour, "world/team.png", "fighters");
    close(tour);
    close(tour);

    open(tour, WorldLayer::MyDemonsButton, "my-demons");
    press(tour, "world/fight.png", "dear-attack");
    close(tour);
    // Pressed without the helper press(), because the picture needs another second first.
    MapPlayer(tour.game).pressPicture("world/sos.png");
    tour.game.wait(1);
    tour.stop("whom-to-call");
    MapPlayer(tour.game).pressPicture("battle/worldhelp.png");
    tour.game.wait(1);

    open(tour, WorldLayer::SearchButton, "search");
    press(tour, "world/str2.png", "search-price");
    close(tour);
    close(tour);
}

/// From the zone to the boss, where it is, and back.
void showRanking(Tour& tour, const std::string& stop) {
    // Must be called inside a zone, which it leaves to reach the boss. It enters an open zone
    // again at the end, so that the caller can go on using the zone's buttons.
    MapPlayer velma(tour.game);
    velma.press(WorldLayer::ReturnButton);
    velma.visitBoss();
    open(tour, WorldLayer::RankButton, stop);
    close(tour);
    velma.press(WorldLayer::ReturnButton);
    velma.press(WorldLayer::ZoneOpen);
}

void showStandings(Tour& tour) {
    open(tour, WorldLayer::SituationButton, "situation");
    press(tour, "common/002.png", "reward-rules");
    press(tour, "shop/rightarrow.png", "reward-rules-guilds");
    // Closes the rules but leaves the situation below them open, for the guild picture is pressed
    // there.
    close(tour);
    press(tour, "worldrank/guild.png", "situation-guilds");
    close(tour);
    showRanking(tour, "ranking");
}

// One reply serves several commands: it fills the fields for the rankings, calls, fighters and
// rules together, whichever command was asked.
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
        // The ranks run from 12341 to 12350, so the player's own 12345 falls on the fifth row.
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
        // True for the first row alone, so that the list shows rows with and without these marks.
        call.set_isfind(i == 0);
        call.set_iskill(i == 0);
        call.set_expiretime("86399");
        protocol::ZoneRewardRule& rule = *reply.add_usedzonerewardrule();
        // The values go from 0 to 9000 in steps of 1000, and the card type below alternates
        // between 10 for even rows and 5 for odd ones.
        rule.set_value(1000 * i);
        rule.set_rewardgold(1200000);
        rule.set_rewardmoney(50000);
        rule.set_rewardcardtype(i % 2 ? 5 : 10);
        rule.set_rewardcardid("15142");
        rule.set_cardcount(120);
    }
}

void showLongNames(Tour& tour) {
    // The answers must be replaced before the popups are opened, and nothing here takes them back.
    // That is why this part follows the ones that show ordinary data.
    for (int command : {1117, 1120, 1121}) tour.game.server.answer(11, command, tellLongNames);
    tour.game.server.answer(13, 1123, tellLongNames);
    baseInfo.gameUserInfo["user_name"] = LongName;
    open(tour, WorldLayer::AidButton, "long-calls");
    press(tour, "world/team.png", "long-fighters");
    close(tour);
    close(tour);
    open(tour, WorldLayer::SituationButton, "long-situation");
    press(tour, "common/002.png", "long-rules");
    close(tour);
    close(tour);
    showRanking(tour, "long-ranking");
}

}  // namespace

// The war is prepared before the map is entered, so that the map finds the demons in place. The
// three show functions then need an open zone: it is entered once here, and showRanking() returns
// to one after its visit to the boss.
void tourWorldPopups(Tour& tour) {
    tour.game.server.visit(haveAnEveningBehind);
    baseInfo.vipLevel = 4;
    MapPlayer(tour.game).comeFromTown();

    open(tour, WorldLayer::SmallMapButton, "big-map");
    close(tour);
    MapPlayer(tour.game).press(WorldLayer::ZoneOpen);
    showDemons(tour);
    showStandings(tour);
    showLongNames(tour);

    openByHand(tour, new WorldRank, "rank-menu");
    close(tour);
    openByHand(tour, FightingZone::create(), "arrow");
}
