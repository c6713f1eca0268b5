// How far the player has come in the stories, the hero trials and the demon tower.

#include <algorithm>
#include <map>

#include "server/Catalogue.h"
#include "server/GameServer.h"

namespace {

/// Every level that was won, and the one after it.
std::map<std::string, protocol::UserStoryLevel> listLevels(const World& world) {
    // Keyed by level id, so a level won both in the run and in levelStars stays one entry.
    std::map<std::string, protocol::UserStoryLevel> levels;
    auto reach = [&](const std::string& id) -> protocol::UserStoryLevel& {
        // This creates the entry only when the level is new. A level already won keeps its status
        // and stars when another win leads to it, and one merely reached keeps status 0.
        protocol::UserStoryLevel& level = levels[id];
        level.set_levelid(id);
        level.set_modifytime("0");
        return level;
    };
    auto win = [&](const std::string& id, int stars) {
        protocol::UserStoryLevel& level = reach(id);
        level.set_status(1);
        level.set_levelstar(std::max(level.levelstar(), stars));
        // An id that is not in the table makes at(0) throw. An empty victory_level_id ends the
        // story, and with it the loop below.
        const std::string next = lookUp("SELECT victory_level_id FROM gs_story_level WHERE level_id = ?", id).at(0);
        if (!next.empty()) reach(next);
        return next;
    };
    std::string next = "15140010101";
    reach(next);
    // The stars vary by a fixed pattern, so that every run gives the same list: i = 0 to 5 yields
    // 1, 3, 2, 2, 1, 3.
    for (int i = 0; i < world.levelsBehind && !next.empty(); ++i) next = win(next, 1 + (i * 2 + i / 3) % 3);
    for (const auto& [id, stars] : world.levelStars)
        if (!id.starts_with(World::HeroTrials)) win(id, stars);
    return levels;
}

void tellFloors(World& world, const Request&, Response& reply) {
    for (int floor = 1; floor <= 9; ++floor) {
        protocol::UserTowerLevel& level = *reply.add_usedusertowerlevel();
        level.set_levelid("240010" + std::to_string(floor));
        level.set_status(floor <= world.floorsBehind);
    }
    reply.set_resettimes(world.towerResets);
    reply.set_resurrectiontimes(world.towerTries);
}

void resetTower(World& world, const Request& request, Response& reply) {
    constexpr int NoReset = 1103;
    // Checked before anything changes, so a refused reset leaves the floors as they were.
    if (world.towerResets <= 0) return refuse(reply, NoReset);
    world.floorsBehind = 0;
    --world.towerResets;
    tellFloors(world, request, reply);
}

const Command commands[] = {
    {6, 607,
     [](World& world, const Request&, Response& reply) {
         // The level that is reached but not yet won counts too, so a new player gets 1.
         reply.mutable_userstorylevel()->set_status(int(listLevels(world).size()));
     }},
    {6, 603,
     [](World& world, const Request&, Response& reply) {
         for (const auto& [id, level] : listLevels(world)) *reply.add_useduserstorylevel() = level;
     }},
    {6, 610,
     [](World& world, const Request&, Response& reply) {
         for (int i = 1; i <= 4; ++i) {
             protocol::UserStoryLevel& trial = *reply.add_useduserstorylevel();
             trial.set_levelid(World::HeroTrials + ("010" + std::to_string(i)));
             trial.set_carbonstate(world.levelStars.contains(trial.levelid()));
         }
     }},
    {24, 2000, tellFloors},
    {24, 2300, resetTower},
};

}  // namespace
