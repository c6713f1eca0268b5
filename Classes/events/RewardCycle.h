#pragma once

/// The kinds of events that the game treats in a way of their own: an event's "reward_cycle". The page of any other
/// kind only has a text.
enum class RewardCycle {
    BoostedCards = 1,
    Points = 4,  ///< with a ranking, and perhaps an event of the day as a part of it
    Goals = 6,
    SevenDays = 7,
    Calendar = 9,
    // Three that are played on the world map, and its hunt for demons.
    World1 = 11,
    World2 = 12,
    World3 = 13,
    DemonHunt = 14,
    Announcement = 16,
    FirstRecharge = 17,
    Places = 18,  ///< in the ranking of all players
    Stories = 19,
    Recharges = 20,
};
