// The world map: its theatres and the advisor, a zone of each ground, and the boss.

#include "frame/session/BaseInfo.h"
#include "support/MapPlayer.h"
#include "tour/Tour.h"

namespace {

void hearAdvisor(Tour& tour) {
    baseInfo.gameUserInfo["level"] = "18";  // past all advice
    baseInfo.eventCards = {{"10110", {}}, {"10111", {}}, {"10112", {}}, {"10210", {}},
                           {"10211", {}}, {"10310", {}}, {"10410", {}}, {"15110", {}}};
    // Indexed by topic, so the names must stand in the order of WorldLayer's topics and be at
    // least TopicCount in number.
    const char* names[] = {"demons", "time", "rewards", "ranking", "aid", "event-cards"};
    for (int topic = 0; topic < WorldLayer::TopicCount; ++topic) {
        MapPlayer::getMap()->addPeopleSpeak(topic);
        tour.game.wait(0.5f);
        tour.stop(std::string("advisor-") + names[topic]);
    }
    // Replaced after the ordinary topics have been photographed. The ranking is then asked for
    // once more and gets three players and three guilds with names of twelve characters.
    tour.game.server.answer(11, 1120, [](World&, const Request&, Response& reply) {
        for (int i = 0; i < 3; ++i) {
            reply.add_usedgameuser()->set_username("十二个汉字组成的玩家名字");
            reply.add_usedzoneguild()->set_name("十二个汉字组成的公会名字");
        }
    });
    MapPlayer::getMap()->addPeopleSpeak(WorldLayer::RankingTopic);
    tour.game.wait(0.5f);
    tour.stop("advisor-long-names");
}

void fightInZone(Tour& tour, MapPlayer& velma) {
    velma.press(WorldLayer::ZoneOpen);
    tour.game.tap(Point(200, 150));
    tour.game.wait(0.3f);
    tour.stop("zone-of-fire");
    velma.press(WorldLayer::PowerButton);
    tour.stop("god-skill");
    velma.attackDemon();
    tour.stop("demon-beaten");
    velma.leaveResult();
    tour.stop("chest");
    // The zone is left with the chest still closed, so that coming back shows it as the chest of
    // the last visit.
    velma.press(WorldLayer::ReturnButton);
    velma.press(WorldLayer::ZoneOpen);
    tour.game.wait(2);
    tour.stop("chest-of-last-visit");
    velma.press(WorldLayer::ChestButton);
    tour.stop("chest-opened");
    tour.game.tap(Point(568, 600));
    tour.game.wait(1);
    velma.press(WorldLayer::PowerButton);
    tour.stop("god-skill-price");
    velma.closePopup();
    velma.press(WorldLayer::ReturnButton);
}

}  // namespace

void tourWorldMap(Tour& tour) {
    MapPlayer velma(tour.game);
    baseInfo.battleSpeed = 3;
    // Set before the fight, as the pictures that follow it need a chest.
    tour.game.server.visit([](World& world) { world.war.chestEvery = 1; });
    velma.comeFromTown();
    tour.stop("theatre");
    // hearAdvisor() overwrites the level with 18; the old one is put back before the fight.
    const std::string level = baseInfo.gameUserInfo["level"];
    hearAdvisor(tour);
    baseInfo.gameUserInfo["level"] = level;
    fightInZone(tour, velma);

    velma.press(WorldLayer::NextButton);
    velma.press(WorldLayer::ZoneNotOpen);
    tour.stop("zone-not-open");
    // Done after the picture of the closed zone, and before the next theatre is entered.
    tour.game.server.visit([](World& world) { world.war.theatres[2].opensAt = 0; });
    velma.press(WorldLayer::NextButton);
    tour.stop("crowded-theatre");
    velma.press(WorldLayer::PreviousButton);
    velma.press(WorldLayer::ZoneOpen);
    tour.game.wait(5);
    // Gives a line to the first person found, so at least one must stand in the zone after the
    // wait.
    stage::findAll<People>().front()->changeDialog("Sand in my boots again!");
    tour.game.wait(0.5f);
    tour.stop("zone-of-sand");
    velma.press(WorldLayer::ReturnButton);

    velma.visitBoss();
    tour.stop("boss");
    velma.press(WorldLayer::ReturnButton);
    velma.press(WorldLayer::HomeButton);

    // The same game now passes for a newcomer's. The values are changed in town, between
    // HomeButton and the next comeFromTown(), so that the map is entered with them.
    baseInfo.vipLevel = 4;
    baseInfo.currentZoneId = 0;
    baseInfo.gameUserInfo["level"] = "4";
    baseInfo.gameUserInfo["skill_time"] = "7200";
    velma.comeFromTown();
    tour.stop("newcomer");
    velma.press(WorldLayer::ZoneOpen);
    tour.stop("zone-at-the-bridge");
}
