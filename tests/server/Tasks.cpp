// The player's tasks: they advance with what she does, are paid or claimed, and earn the day's gift.

#include "server/Tasks.h"

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "server/Catalogue.h"
#include "server/GameServer.h"
#include "server/Prizes.h"

namespace {

using enum TaskState::Type;

// The lines that are listed and claimed, in the order they are sent. The types of the day stay out
// of it: listTasks walks them separately, and countClaims must not count them.
constexpr int Lines[] = {FirstLesson, SecondLesson, Level,    StoryWins, DifferentCards,
                         Trainings,   TowerFloor,   ElfLevel, DemonHunt, ArenaWins};
constexpr int PointsForGift = 100;
constexpr int NotFinished = 1510;

// The goal is the column param, the points are the column value.
struct Task {
    int id, goal, points, rewardType;
    Prize prize;
};

// Steps are counted from 1, and no row means that the line has ended, which the callers rely on.
// Type and star are joined into one key for the single placeholder: type 1, star 12 asks for
// "1/12", which the slash keeps apart from "11/2".
std::optional<Task> findTask(int type, int star) {
    enum RewardType { CardRoom = 2, CardGroup = 3, Card = 4 };
    const std::vector<int> row = lookUpNumbers(
        "SELECT task_id, param, value, reward_type, gold, money, move, reel, card_exp, normal, knight, king, special, "
        "power, queen, arena_point, card_id, card_num FROM gs_task WHERE task_type || '/' || star = ?",
        std::to_string(type) + "/" + std::to_string(star));
    if (row.empty()) return {};
    const int extra = row[3] == Card        ? Prize::Card
                      : row[3] == CardRoom  ? Prize::CardRoom
                      : row[3] == CardGroup ? Prize::CardGroup
                                            : Prize::None;
    // The values go in by position. Columns 0 to 3 describe the task and 4 to 15 fill the first
    // twelve members of Prize, so a column added to the query shifts everything after it.
    return Task{row[0],
                row[1],
                row[2],
                row[3],
                {row[4], row[5], row[6], row[7], row[8], row[9], row[10], row[11], row[12], row[13], row[14], row[15],
                 extra, std::to_string(row[16]), row[17]}};
}

// Looks without inserting, which operator[] would do, and so works on a const world.
int getOr0(const std::map<int, int>& numbers, int type) {
    return numbers.contains(type) ? numbers.at(type) : 0;
}

/// The step of a line that is not paid yet; none after the last.
std::optional<Task> findOpenTask(const World& world, int type) {
    // With two steps paid, the open one is star 3.
    return findTask(type, getOr0(world.tasks.paid, type) + 1);
}

// One copy of the card at its highest level is enough. A card id missing from the table makes
// at(0) throw.
bool hasGrown(const World& world, const std::string& cardId) {
    const int highest = lookUpNumbers("SELECT max_grade FROM gs_card WHERE card_id = ?", cardId).at(0);
    return std::ranges::any_of(world.cards,
                               [&](const auto& card) { return card.cardid() == cardId && card.level() >= highest; });
}

// What the world already knows is read from there, so it can't drift from a counter of its own.
// The lessons give 1 or 0, which fits a goal of 1.
int getProgress(const World& world, int type) {
    switch (type) {
        case Level:
            return world.player.level();
        case TowerFloor:
            return world.floorsBehind;
        case ElfLevel:
            return world.elf.level();
        case FirstLesson:
            return hasGrown(world, "15110");
        case SecondLesson:
            return hasGrown(world, "15112");
        case DifferentCards: {
            std::set<std::string> kinds;
            for (const protocol::UserCard& card : world.cards) kinds.insert(card.cardid());
            return int(kinds.size());
        }
        default:
            return getOr0(world.tasks.counts, type);
    }
}

std::optional<Task> findFinishedTask(const World& world, int type) {
    const auto task = findOpenTask(world, type);
    return task && getProgress(world, type) >= task->goal ? task : std::nullopt;
}

// The walk ends at the first type without a task, so the types of the day must follow each other
// without a gap in the table too. The sum is cut at 100 points.
int countPoints(const World& world) {
    int points = 0;
    for (int type = Patrol; const auto task = findTask(type, 1); ++type)
        if (getOr0(world.tasks.paid, type) > 0) points += task->points;
    return std::min(points, PointsForGift);
}

// Only the open step of each line is looked at, so a line adds one at most, even if the progress
// would do for several steps.
int countClaims(const World& world) {
    return int(std::ranges::count_if(Lines, [&](int type) { return findFinishedTask(world, type).has_value(); }));
}

// Hands back the new entry, so that the caller can add the count or the id of the next task.
protocol::Task& tell(const Task& task, Response& reply) {
    protocol::Task& told = *reply.add_usedtask();
    told.set_taskid(task.id);
    told.set_rewardtype(task.rewardType);
    told.set_param(task.goal);
    return told;
}

/// False when it is not finished.
bool pay(World& world, int type, Response& reply) {
    const auto task = findFinishedTask(world, type);
    if (!task) return false;
    // Must come before the next step is looked up, or findOpenTask would return the same task
    // again. After the last step the new id is 0.
    ++world.tasks.paid[type];
    // Each step of this line starts from zero; the other counts run on, so their goals are totals.
    if (type == DemonHunt) world.tasks.counts[type] = 0;
    givePrize(world, task->prize, reply);
    const auto next = findOpenTask(world, type);
    tell(*task, reply).set_newtaskid(next ? next->id : 0);
    return true;
}

/// What a request counts for; nothing at all for one that is no deed.
std::optional<std::vector<int>> findDeeds(const Request& request, const Response& reply) {
    using Deeds = std::vector<int>;
    // Without a battle id the request opens a fight; later ones name the fight they belong to.
    const bool begins = request.battle().battleid().empty();
    const bool over = request.battle().done() || request.battle().strongautostart();
    const bool won = over && reply.battle().ishero1win();
    auto is = [&](int service, std::initializer_list<int> commands) {
        return request.service() == service && std::ranges::count(commands, int(request.cmd())) > 0;
    };

    // An empty list differs from nothing at all: after a lost or unfinished fight advanceTasks
    // still refreshes the badge, while for other requests it returns at once.
    if (is(6, {602})) return won ? Deeds{Story, StoryWins} : Deeds{};
    if (is(6, {609})) return won ? Deeds{Trial} : Deeds{};
    if (is(11, {1109, 1110, 1111, 1112, 1130})) return won ? Deeds{Patrol, DemonHunt} : Deeds{};
    // Help counts even when the fight is lost, as long as it is over. A win counts as a patrol and
    // a demon hunt as well.
    if (is(11, {1122})) return won ? Deeds{Help, Patrol, DemonHunt} : over ? Deeds{Help} : Deeds{};
    if (is(24, {2100})) return won ? Deeds{Floor} : Deeds{};
    // Arena fights are counted with the request that opens them, whose reply already holds the
    // result. That is why this looks at ishero1win itself and not at won, which also asks for the
    // fight to be over.
    if (is(16, {1306}) && begins) return reply.battle().ishero1win() ? Deeds{ArenaFight, ArenaWins} : Deeds{ArenaFight};
    if (is(4, {401, 418})) return Deeds{Training, Trainings};
    if (is(4, {406, 407, 408, 409, 411, 414})) return Deeds{Recruit};
    if (is(25, {2400})) return Deeds{Feeding};
    if (is(20, {1610})) return Deeds{Purchase};
    return {};
}

void listTasks(World& world, const Request& request, Response& reply) {
    constexpr int PointsList = 1;
    reply.mutable_taskvalue()->set_value(countPoints(world));
    if (request.task().tasktype() != PointsList) {
        for (int type : Lines)
            if (const auto task = findOpenTask(world, type)) tell(*task, reply).set_count(getProgress(world, type));
        return;
    }
    // A paid task shows its goal as the count. The counter can't be relied on here: the starting
    // TaskState has these tasks paid but holds no counts for them.
    for (int type = Patrol; const auto task = findTask(type, 1); ++type)
        tell(*task, reply).set_count(getOr0(world.tasks.paid, type) > 0 ? task->goal : getProgress(world, type));
}

void claim(World& world, const Request& request, Response& reply) {
    const int type = request.task().tasktype();
    const int openStar = getOr0(world.tasks.paid, type) + 1;
    // With two steps paid, star 3 is open: star 2 is taken already, star 4 is not finished. Only
    // for the open star does pay run and change the world.
    if (request.task().star() < openStar) return refuse(reply, TakenAlready);
    if (request.task().star() > openStar || !pay(world, type, reply)) return refuse(reply, NotFinished);
}

const Command commands[] = {
    {19, 1500, listTasks},
    {19, 1501, claim},
    {19, 1502, [](World& world, const Request&, Response& reply) { reply.set_tasktips(countClaims(world)); }},
};

}  // namespace

// The members start with the progress of an experienced player, so a new character has to be
// emptied expressly.
void TaskState::beginAnew() {
    counts.clear();
    paid.clear();
    giftTaken = false;
}

void renewDailyTasks(World& world) {
    // Relies on the types of the day having the highest numbers, from 21 on. DemonHunt with 16
    // survives the night.
    auto isDaily = [](const auto& entry) { return entry.first >= Patrol; };
    std::erase_if(world.tasks.counts, isDaily);
    std::erase_if(world.tasks.paid, isDaily);
    world.tasks.giftTaken = false;
}

// Has to run after the reply is filled, since findDeeds reads the outcome of a fight from it.
void advanceTasks(World& world, const Request& request, Response& reply) {
    const auto deeds = findDeeds(request, reply);
    if (!deeds) return;
    for (int type : *deeds) {
        // Counted before paying, so that the deed which reaches the goal is paid in the same
        // reply. Types below Patrol are only counted here and wait for claim, except the lessons.
        ++world.tasks.counts[type];
        // A beginner is paid without a word: only the tutorial's own lessons may come between.
        if (type >= Patrol && pay(world, type, reply) && world.isBeginner()) reply.mutable_usedtask()->RemoveLast();
        // The training may just have brought a lesson's card to its highest level. For a lesson
        // that is unfinished or has no open step, pay does nothing.
        if (type == Trainings)
            for (int lesson : {FirstLesson, SecondLesson}) pay(world, lesson, reply);
    }
    // Counted last, so that steps finished or paid by this very request are included.
    reply.set_tasktips(countClaims(world));
}

void tellTaskBadges(const World& world, Response& reply) {
    enum Gift { NotYet, Ready, Taken };
    reply.set_tasktips(countClaims(world));
    reply.set_taskgift(world.tasks.giftTaken ? Taken : countPoints(world) >= PointsForGift ? Ready : NotYet);
}

void giveTaskGift(World& world, Response& reply) {
    if (world.tasks.giftTaken) return refuse(reply, TakenAlready);
    if (countPoints(world) < PointsForGift) return refuse(reply, NotFinished);
    world.tasks.giftTaken = true;
    // Card 10030 is one of the two star materials that trainWithMaterial knows.
    const Prize prize{.gold = 1000, .money = 20, .extra = Prize::Card, .extraId = "10030"};
    givePrize(world, prize, reply);
    prize.wrap(*reply.mutable_gift());
}
