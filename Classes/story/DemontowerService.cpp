#include "story/DemontowerService.h"

#include <algorithm>

#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/session/BaseInfo.h"
#include "story/TowerRoundInfo.h"

std::vector<MyTower> DemontowerService::towerList;
TowerRoundInfo DemontowerService::roundInfo;
int DemontowerService::resetTimes = 0;
int DemontowerService::resurrectionTimes = 0;
bool DemontowerService::outdated = false;

namespace {

constexpr int Service = 24;
/// From here on a reset that is left counts for the town's badge, two levels before the tower shows its button.
constexpr int BadgeVipLevel = 8;

bool isPassed(const MyTower& floor) {
    return floor.status == MyTower::Passed;
}

/// What the tower has told since may have an overdue answer in it, or not.
bool isCertain() {
    if (ServiceBase::isNews("tower")) return true;
    DemontowerService::outdated = true;
    return false;
}

void takeFloors(const Response& reply) {
    using Tower = DemontowerService;
    Tower::resetTimes = reply.resettimes();  // left out when there are none
    Tower::towerList.clear();
    for (const protocol::UserTowerLevel& floor : reply.usedusertowerlevel())
        Tower::towerList.push_back({floor.levelid(), floor.status()});
}

}  // namespace

bool DemontowerService::getMyTower() {
    return ask(makeRequest(Service, 2000), makeTowerReader());
}

ServiceBase::Read DemontowerService::makeTowerReader() {
    return [before = resurrectionTimes](const Response& reply) {
        outdated = !isNews("tower");
        takeFloors(reply);
        // A try that was bought or lost meanwhile may not be in the reply yet.
        if (resurrectionTimes == before) resurrectionTimes = reply.resurrectiontimes();
    };
}

/// It leaves the tries as they were.
bool DemontowerService::resetTowerInfo() {
    return askAndBook(makeRequest(Service, 2300), [](const Response& reply) {
        if (!isCertain()) return;
        takeFloors(reply);
        Director::get().postToUiThread([] { notices::post(ResetNotice); });
    });
}

bool DemontowerService::getRoundInfo(const std::string& levelId) {
    Request request = makeRequest(Service, 2200);
    request.mutable_demontowerlevel()->set_levelid(levelId);
    return exchange(request, false, [](const Response& reply, int code) {
        roundInfo = {};
        if (code != 0) return;
        roundInfo.level = reply.demontowerlevel();
        roundInfo.storyCards.assign(reply.usedstorycard().begin(), reply.usedstorycard().end());
        std::ranges::stable_sort(roundInfo.storyCards, {}, [](const auto& card) { return card.position(); });
    });
}

std::string DemontowerService::getLevelId(int index) {
    return index >= 0 && index < int(towerList.size()) ? towerList[index].levelId : "";
}

void DemontowerService::updateTowerInfo(const std::string& levelId, bool won) {
    if (!isCertain()) return;
    if (!won) --resurrectionTimes;
    for (MyTower& floor : towerList)
        if (floor.levelId == levelId) floor.status = won ? MyTower::Passed : MyTower::Failed;
}

MyTower DemontowerService::getNextTowerInfo() {
    const auto next = std::ranges::find_if_not(towerList, isPassed);
    return next == towerList.end() ? MyTower() : *next;
}

bool DemontowerService::hasChallengeCount() {
    const bool mayFight = resurrectionTimes > 0 || (resetTimes > 0 && baseInfo.vipLevel >= BadgeVipLevel);
    return mayFight && !std::ranges::all_of(towerList, isPassed);
}
