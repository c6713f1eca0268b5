#pragma once

#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

struct TowerRoundInfo;

/// How the player stands with a floor of the tower.
struct MyTower {
    enum Status { Open, Passed, Failed };

    std::string levelId;
    int status = Open;  ///< any value but `Passed` waits to be fought
};

/// The player's climb up the demon tower.
class DemontowerService : public NetworkService<DemontowerService> {
public:
    /// Posted on the UI thread when the player has begun again below, however late the server has said so.
    static constexpr char ResetNotice[] = "onTowerReset";

    static std::vector<MyTower> towerList;  ///< from the lowest floor up
    static TowerRoundInfo roundInfo;        ///< of the floor that was asked for last; empty after a failure
    static int resetTimes;                  ///< resets left
    static int resurrectionTimes;           ///< tries left
    static bool outdated;  ///< a late answer may be newer than this: only the server knows how the tower stands

    bool getMyTower();
    static Read makeTowerReader();
    bool resetTowerInfo();
    bool getRoundInfo(const std::string& levelId);

    /// "" for a floor that there is not.
    static std::string getLevelId(int index);
    /// Books a fight for a floor. A lost one costs a try.
    static void updateTowerInfo(const std::string& levelId, bool won);
    /// The lowest floor that is not passed, an empty one when there is none.
    static MyTower getNextTowerInfo();
    /// The player may fight in the tower now.
    static bool hasChallengeCount();
};
