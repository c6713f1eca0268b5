// The battles outside the war: who fights, and what comes of it. How they fight is told in Duel.cpp.

#include "server/Battles.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "server/Cards.h"
#include "server/Catalogue.h"
#include "server/GameServer.h"
#include "server/Prizes.h"

namespace {

using Cards = std::vector<std::string>;

/// Demons of the five strengths that roam the map, and of the floors of the tower.
const Cards hordes[] = {
    {"12110", "12110", "12610", "12110", "", "19810", ""},
    {"12211", "12111", "12610", "12210", "19710", "19810", ""},
    {"16120", "12320", "12211", "12620", "19711", "19820", "19710"},
    {"16221", "12430", "12322", "12520", "19721", "19821", "19720"},
    {"16332", "12432", "12731", "12531", "19731", "19822", "19730"},
};

/// The next request on a battle that is on fails with this code, and the game gives it up.
constexpr int battleIsGone = 902;
constexpr int NoTowerTry = 1102;

/// By one of its ids; null when there is none.
template <class List, class Id>
auto* find(List& list, const std::string& id, Id getId) {
    // The result points into the list itself, so it holds only until the list changes. Of several
    // matches the first is taken.
    const auto found = std::ranges::find_if(list, [&](const auto& entry) { return getId(entry) == id; });
    return found == list.end() ? nullptr : &*found;
}

// Adds an order to the stored battle and plays all of it again from the first round. Sides and
// seed stay the same, so the turns before the order's moment come out as they did, and only what
// follows can change. Nothing is paid here: that waits for a request on which fight() returns
// true.
void fireBigSkills(World& world, const Request& request, Response& reply) {
    const protocol::Battle& wish = request.battle();
    const auto battle = world.battles.find(wish.battleid());
    if (battle == world.battles.end()) return refuse(reply, battleIsGone);
    const auto& places = wish.strongstartcardposition();
    // Orders of one moment are fired in the sequence of this list, so a new one has to go to its
    // end.
    battle->second.orders.push_back(
        {{wish.strongstartround(), wish.strongstartcardround()}, {places.begin(), places.end()}});
    *reply.mutable_battle() = battle->second.fight();
    // The replay gives a fresh record without an id, so the id is set after the assignment, which
    // would wipe it out.
    reply.mutable_battle()->set_battleid(wish.battleid());
}

/// A level of a story, or a hero trial.
struct Level {
    std::string leader, monster, next, card, name;
    int difficulty, gold, experience, reels;
};

// Empty when the catalogue has no such level. A row that exists must have numbers in its last four
// columns, since std::stoi throws on the empty text that lookUp gives for a NULL.
std::optional<Level> findLevel(const std::string& id) {
    const auto row = lookUp(
        "SELECT card_id, monster_id, victory_level_id, reward_card_id, name, difficulty, gold_up, exp, action_force "
        "FROM gs_story_level WHERE level_id = ?",
        id);
    if (row.empty()) return {};
    const auto number = [&](int column) { return std::stoi(row[column]); };
    return Level{row[0], row[1], row[2], row[3], row[4], number(5), number(6), number(7), number(8)};
}

/// For every five levels one more, up to five, and all of them a level higher.
protocol::Hero makeDefenders(const Level& level) {
    // The index is the place: leader at 0, monsters in front at 1 to 3, a helper behind the first
    // of them at 4. Difficulty 1 leaves the leader alone, 2 adds a monster, 12 gives 1 + 15 / 5 =
    // 4 cards of level 2, and from 17 on all five come.
    Cards cards{level.leader, level.monster, level.monster, level.monster, "19710"};
    cards.resize(std::min(1 + (level.difficulty + 3) / 5, 5));
    return makeSide(level.name, cards, level.difficulty / 5);
}

/// One in so many brings the card of a level that was won before.
constexpr int LuckyBattle = 5;

/// 1 to 3 by what the player's side has left. The game grades its result by the same limits.
int countStars(const protocol::Battle& battle) {
    // Both limits belong to two stars: of 1000 health, 801 left earns three, 800 and 200 earn two,
    // 199 earns one.
    const double left = 1.0 * battle.hero1().lefthp() / battle.hero1().maxhp();
    return left > 0.8 ? 3 : left >= 0.2 ? 2 : 1;
}

// The same request starts a battle, goes on with it and ends it. Until fight() returns true the
// reply holds just the battle; after that the reels are taken, won or lost, and a victory is paid.
// An unknown level is refused before any battle is stored.
void fightLevel(World& world, const Request& request, Response& reply) {
    constexpr int Won = 1;
    const std::string& id = request.storylevel().levelid();
    const auto level = findLevel(id);
    if (!level) return refuse(reply, 9999);
    const bool over = fight(world, request, reply, [&] {
        return Duel{leadOut(world, world.player.usergroupid()), makeDefenders(*level)};
    });
    if (!over) return;
    // A level may cost more than the player has left; the count then stops at 0.
    world.player.set_reel(std::max(0, world.player.reel() - level->reels));
    reply.mutable_userdata()->set_reel(world.player.reel());
    if (!reply.battle().ishero1win()) return;

    // Has to be asked before the next line, where operator[] creates the entry and would make
    // every level look old.
    const bool isNew = !world.levelStars.contains(id);
    int& stars = world.levelStars[id];
    // The best result is kept and told: one star after an earlier three still replies three.
    stars = std::max(stars, countStars(reply.battle()));
    protocol::StoryLevel& won = *reply.mutable_storylevel();
    won.set_levelid(id);
    won.set_status(Won);
    won.set_levelstar(stars);
    won.set_goldup(level->gold);
    won.set_exp(level->experience);
    if (isNew) won.set_victorylevelid(level->next);
    // Counts the stored battles of all kinds, not the tries at this level: the 5th, the 10th and
    // so on are lucky.
    const bool isLucky = world.battles.size() % LuckyBattle == 0;
    if ((isNew || isLucky) && !level->card.empty()) {
        won.set_rewardcardid(level->card);
        won.set_ucardid(addCard(world, level->card).id());
    }
    giveGold(world, level->gold, reply);
    giveExperience(world, level->experience, reply);
}

// Takes the last two digits of the id and forces them into 1 to 9: "1207" is floor 7, "1210"
// becomes 9, and an id that is no number becomes 1.
int getFloor(const Request& request) {
    return std::clamp(std::atoi(request.demontowerlevel().levelid().c_str()) % 100, 1, 9);
}

// Floor 1 meets the weakest horde, 2 and 3 the second, 4 and 5 the third, 6 and 7 the fourth, 8
// and 9 the strongest.
const Cards& getDefenders(int floor) {
    return hordes[std::min(floor / 2, 4)];
}

// Used for the preview and for the payment alike, so that a floor brings what it has shown. Floor
// 3 gives 300 gold.
void rewardFloor(int floor, protocol::DemonTowerLevel& level) {
    level.set_goldup(100 * floor);
    level.set_elves_fruit(501);
    level.set_fruit_num(2);
}

// Reads the floor and its defenders just as fightTower does, so the preview matches the battle.
// Empty places are left out, but the others keep their positions.
void showFloor(World&, const Request& request, Response& reply) {
    const int floor = getFloor(request);
    const Cards& cards = getDefenders(floor);
    for (size_t place = 0; place < cards.size(); ++place) {
        if (cards[place].empty()) continue;
        protocol::StoryCard& card = *reply.add_usedstorycard();
        card.set_cardid(cards[place]);
        card.set_position(int(place));
        // Every card carries the name of the first one, the leader of the horde. at() throws if
        // the catalogue lacks that card.
        card.set_monsterid(lookUp("SELECT name FROM gs_card WHERE card_id = ?", cards[0]).at(0));
    }
    rewardFloor(floor, *reply.mutable_demontowerlevel());
}

// Only a defeat uses up a try, and only once the battle has ended. The tries are looked at on each
// request, also in the middle of a battle.
void fightTower(World& world, const Request& request, Response& reply) {
    if (world.towerTries <= 0) return refuse(reply, NoTowerTry);
    const int floor = getFloor(request);
    const bool over = fight(world, request, reply, [&] {
        return Duel{leadOut(world, world.player.usergroupid()), makeSide("Demon tower", getDefenders(floor), floor)};
    });
    if (!over) return;
    if (!reply.battle().ishero1win()) {
        --world.towerTries;
        return;
    }
    // A lower floor that is won again does not take back the progress.
    world.floorsBehind = std::max(world.floorsBehind, floor);

    protocol::DemonTowerLevel& won = *reply.mutable_demontowerlevel();
    rewardFloor(floor, won);
    givePrize(world,
              {.gold = won.goldup(),
               .extra = Prize::Equipment,
               .extraId = std::to_string(won.elves_fruit()),
               .extraCount = won.fruit_num()},
              reply);
    reply.mutable_userwarehouse()->set_num(won.fruit_num());  // as many as have come
    giveExperience(world, 10 * floor, reply);
}

/// What a new player will be able to do one day.
void fightDemo(World& world, const Request& request, Response& reply) {
    // The result of fight() is ignored, since this battle pays nothing and costs nothing.
    fight(world, request, reply, [] {
        return Duel{makeSide("Velmora", {"15142", "10742", "10332", "10632", "19142", "19232", "19330"}, 30),
                    makeSide("The Ash Gate", {"16140", "12430", "12430", "12330", "19730", "19720", "19720"}, 20)};
    });
}

const Command commands[] = {
    {6, 602, fightLevel},
    {6, 609, fightLevel},
    {11, 1131, fireBigSkills},
    {24, 2100, fightTower},
    {24, 2200, showFloor},
    {9, 924, fightDemo},
};

}  // namespace

// The strength becomes the index 0 to 4 without a check, so it must be 1 to 5.
const Cards& getHordeCards(int strength) {
    return hordes[strength - 1];
}

// Copies the group's cards, the elf and the equipment into a side of its own. A battle that has
// begun with it is therefore not touched by later training, sales or changes of the group.
protocol::Hero leadOut(World& world, const std::string& groupId) {
    protocol::Hero side;
    side.set_name(world.player.username());
    // A reply must have these, even when all cards of the group are gone.
    side.set_maxhp(0);
    side.set_curhp(0);
    const auto* group = find(world.groups, groupId, [](const auto& group) { return group.groupid(); });
    // An unknown or empty group is replaced by the first one, whose equipment then counts too.
    // There must be at least one group.
    if (!group || group->usedusercard().empty()) group = &world.groups.front();

    std::vector<protocol::UserCard> places(group->usedusercard().begin(), group->usedusercard().end());
    // Sorts a copy, so the side lists its cards by position while the stored group keeps its
    // order.
    std::ranges::sort(places, {}, [](const auto& place) { return place.position(); });
    for (const protocol::UserCard& place : places) {
        const auto* owned = find(world.cards, place.id(), [](const auto& card) { return card.id(); });
        // A group keeps the ids of cards that have been sold; their places stay empty in battle.
        if (!owned) continue;
        protocol::Hero_Card card;
        card.set_id(owned->cardid());
        card.set_ucardid(owned->id());
        card.set_position(place.position());
        card.set_level(owned->level());
        card.set_star(owned->star());
        card.set_atk(owned->atk());
        card.set_hp(owned->hp());
        card.set_sp(owned->sp());
        card.set_heroskilllevel(owned->heroskilllevel());
        card.set_activeskilllevel(owned->activeskilllevel());
        card.set_assistskilllevel(owned->assistskilllevel());
        addCard(side, card);
    }

    // Does for elf and equipment what addCard does for cards: their health goes into the common
    // health, and the current value follows, so that the side starts unhurt.
    const auto join = [&side](auto& helper, int hp, int atk, int sp) {
        helper.set_hp(hp);
        helper.set_atk(atk);
        helper.set_sp(sp);
        side.set_maxhp(side.maxhp() + hp);
        side.set_curhp(side.maxhp());
    };
    side.mutable_userelves()->set_id(world.elf.elvesid());
    side.mutable_userelves()->set_level(world.elf.level());
    join(*side.mutable_userelves(), world.elf.hp(), world.elf.atk(), world.elf.sp());
    const auto* item = find(world.items, group->equipmentid(), [](const auto& item) { return item.userequipmentid(); });
    // An item that has run out may still be named by the group, but lends nothing.
    if (item && item->num() > 0) {
        const auto values = lookUpNumbers("SELECT hp_up, atk_up, sp_up FROM gs_warehouse WHERE equipment_id = ?",
                                          std::to_string(item->equipmentid()));
        side.mutable_equipment()->set_id(item->equipmentid());
        join(*side.mutable_equipment(), values.at(0), values.at(1), values.at(2));
    }
    return side;
}

/// Attack and speed count thrice for leader, elf and gear, and not in the back row.
int getPower(const protocol::Hero& side) {
    // With 500 health, 100 attack and 10 speed a card weighs 500 + 340 * 3 = 1520 as leader, 840
    // in front and 500 in the back row.
    const auto weigh = [](const auto& part, int weight) {
        return part.hp() + (3 * part.atk() + 4 * part.sp()) * weight;
    };
    int power = weigh(side.userelves(), 3) + weigh(side.equipment(), 3);
    for (const auto& card : side.card()) {
        const bool leads = card.position() == 0, isInFront = card.position() <= 3;
        // The leader's position is also within the front range, so it has to be tested first. Just
        // the skill that the place uses counts, and its first level adds nothing.
        const int skillLevel = leads       ? card.heroskilllevel()
                               : isInFront ? card.activeskilllevel()
                                           : card.assistskilllevel();
        power += weigh(card, leads ? 3 : isInFront) + 100 * (skillLevel - 1);
    }
    return power;
}

// Each call plays the battle from its start; the map keeps the Duel and not its outcome. begin is
// called for a request without an id and at no other time, so the sides are fixed at the first
// request. The callers settle gains and losses when this returns true.
bool fight(World& world, const Request& request, Response& reply, const std::function<Duel()>& begin) {
    const protocol::Battle& wish = request.battle();
    std::string id = wish.battleid();
    if (id.empty()) {
        // The count serves as id, so ids stay unique only as long as no battle is taken out of the
        // map.
        id = std::to_string(world.battles.size() + 1);
        world.battles[id] = begin();
        // Stored with the battle and not drawn anew, because each replay must roll the same
        // numbers. The size already includes this battle.
        world.battles[id].chance = 7919 * unsigned(world.battles.size());
        if (wish.strongautostart()) world.battles[id].automaticFrom = {1, 0};
    } else if (!world.battles.contains(id)) {
        refuse(reply, battleIsGone);
        return false;
    } else if (wish.strongautostart()) {
        // The rounds before this moment stay as the player saw them; from there on big skills fire
        // by themselves.
        world.battles[id].automaticFrom = {wish.strongstartround(), wish.strongstartcardround()};
    }
    *reply.mutable_battle() = world.battles[id].fight();
    reply.mutable_battle()->set_battleid(id);
    // A battle on automatic needs no more orders, so its record is already the final one.
    return wish.done() || wish.strongautostart();
}

// The reply carries the new total, not the amount.
void giveGold(World& world, int amount, Response& reply) {
    world.player.set_gamegold(world.player.gamegold() + amount);
    reply.mutable_userdata()->set_gold(world.player.gamegold());
}

// One gift can bring several levels. With 90 of 100 and a gift of 140, 230 pays the first level
// and leaves 130, the next costs 120 and leaves 10, and the one after needs 144. The requirement
// must be above 0, or the loop would not end.
void giveExperience(World& world, int amount, Response& reply) {
    protocol::GameUser& player = world.player;
    player.set_currentexp(player.currentexp() + amount);
    while (player.currentexp() >= player.requiredexp()) {
        player.set_currentexp(player.currentexp() - player.requiredexp());
        player.set_requiredexp(player.requiredexp() * 6 / 5);
        player.set_level(player.level() + 1);
        world.welcomeLevel(reply);
    }
    // Told even when no level was gained, as the game needs the new experience as well.
    protocol::UserLevel& level = *reply.add_useduserlevel();
    level.set_level(player.level());
    level.set_hpup(45);
    level.set_currentexp(player.currentexp());
    level.set_requiredexp(player.requiredexp());
}
