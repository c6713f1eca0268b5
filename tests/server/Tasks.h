#pragma once

#include <map>

#include "protocol/Protocol.h"

struct World;

/// How far the player is with the tasks of the game's table gs_task, by their "task_type".
///
/// Those of the day and the two lessons in training are paid as soon as they are finished; the others stand in lines,
/// and each step is claimed. Velma has done today's rounds and her lessons, and two claims wait for her.
struct TaskState {
    enum Type {
        Level = 1,
        StoryWins = 2,
        DifferentCards = 3,
        ArenaWins = 4,
        FirstLesson = 5,
        SecondLesson = 6,
        TowerFloor = 7,
        ElfLevel = 8,
        Trainings = 9,
        DemonHunt = 16,
        // Of the day.
        Patrol = 21,
        Help,
        Trial,
        ArenaFight,
        Story,
        Training,
        Recruit,
        Feeding,
        Floor,
        Purchase,
    };

    /// Of what is counted; levels, floors and cards are looked up.
    std::map<int, int> counts{{StoryWins, 21}, {ArenaWins, 26}, {Trainings, 7}, {DemonHunt, 2}};
    /// Steps of each line that are paid.
    std::map<int, int> paid{{Level, 1},       {StoryWins, 1},    {DifferentCards, 3}, {ArenaWins, 2}, {Trainings, 1},
                            {FirstLesson, 1}, {SecondLesson, 1}, {Patrol, 1},         {Help, 1},      {Trial, 1},
                            {ArenaFight, 1},  {Story, 1},        {Training, 1},       {Recruit, 1},   {Feeding, 1},
                            {Floor, 1},       {Purchase, 1}};
    bool giftTaken = false;

    /// For a new character: nothing is done.
    void beginAnew();
};

/// The day's tasks and their gift are open again.
void renewDailyTasks(World& world);
/// Hears every good reply, counts what the player has done, and adds the tasks that this has paid.
void advanceTasks(World& world, const Request& request, Response& reply);
/// The badges of both lists.
void tellTaskBadges(const World& world, Response& reply);
/// For a hundred points, once a day.
void giveTaskGift(World& world, Response& reply);
