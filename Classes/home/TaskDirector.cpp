/*
 * Works out which of the town's badges are due and hands the list to one observer. A look runs a
 * monitor for each kind, which writes its flags into states; flag 0 sums up a kind and alone
 * decides whether it enters the list. The monitors can also be run singly for the details of one
 * kind, except for tasks, whose list is emptied by looking. Flags stay in states between looks, so
 * a monitor that gives up early leaves its last result standing.
 */
#include "home/TaskDirector.h"

#include <algorithm>

#include "cards/GroupBoard.h"
#include "data/UserCardInfo.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "events/TaskService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "recruit/DrawService.h"
#include "story/DemontowerService.h"
#include "training/ElvesFeedService.h"

namespace {

constexpr float LookInterval = 15;
constexpr int AnyFlag = 0;
constexpr int KnightFlag = 2;
/// The tower and the elves open earlier, but call for the player only from this level on.
constexpr int LateBadgeLevel = 11;
constexpr unsigned GroupSize = 7;

/// A recruit is due when the player has more than this of what it costs.
struct Price {
    int flag;
    const char* resource;
    // The highest amount that is still too little: with 99 the recruit is due from 100 on.
    int below;
};
// One amount can raise several flags. With 500 recruit_card_normal the flags 1, 256 and 512 are
// due, but 1024 is not, as that needs 5000.
constexpr Price prices[] = {
    {1, "recruit_card_normal", 99},
    {256, "recruit_card_normal", 99},
    {512, "recruit_card_normal", 499},
    {1024, "recruit_card_normal", 4999},
    {KnightFlag, "recruit_card_knight", 99},
    {2048, "recruit_card_knight", 99},
    {4096, "recruit_card_knight", 499},
    {8192, "recruit_card_knight", 1999},
    {4, "recruit_card_king", 9},
    {16384, "recruit_card_king", 9},
    {32768, "recruit_card_king", 49},
    {65536, "recruit_card_king", 199},
    {8, "recruit_card_queen", 99},
    {131072, "recruit_card_queen", 99},
    {16, "recruit_card_power", 99},
    {262144, "recruit_card_power", 99},
    {32, "recruit_card_special", 9},
    {16777216, "recruit_card_special", 9},
    {33554432, "recruit_card_special", 14},
    {67108864, "recruit_card_special", 19},
    {64, "game_gold", 99},
    {524288, "game_gold", 99},
    {1048576, "game_gold", 999},
    {2097152, "game_gold", 4999},
    {128, "game_money", 199},
    {4194304, "game_money", 199},
    {8388608, "game_money", 1799},
};
/// Gold alone earns no badge: everybody has some.
constexpr int badgeRecruits[] = {1, 2, 4, 8, 16, 32, 128};

bool showsLateBadges() {
    return baseInfo.gameUserInfo.number("level") >= LateBadgeLevel;
}

}  // namespace

// Made at the first call and never deleted, so the scheduled looks always have their target.
TaskDirector* TaskDirector::getInstance() {
    static TaskDirector* director = new TaskDirector;
    return director;
}

void TaskDirector::start() {
    // Later logins find the look already scheduled and do not add a second one.
    if (!Director::get().isScheduled(this, &TaskDirector::monitorTaskState))
        Director::get().schedule(this, &TaskDirector::monitorTaskState, LookInterval);
}

// Keeps the known kinds and flags and sets them to false, where clear drops the entries
// themselves.
void TaskDirector::clearState() {
    for (auto& [kind, flags] : states)
        for (auto& [flag, due] : flags) due = false;
}

bool TaskDirector::observe(Object* node, Method<const Due&> callback) {
    // registerObserver passes a null node when the callback is missing, so this one test covers
    // both. The observer before stays in place then.
    if (!node) {
        logLine("registerObserver observer or(and) callback is null");
        return false;
    }
    observer = node;
    observerCallback = callback;
    return true;
}

void TaskDirector::removeObserver(const Object* node) {
    if (observer.get() == node) observer = nullptr;
}

void TaskDirector::monitorTaskState() {
    Due due;
    getTaskState(due);
    observerCallback(observer, due);
}

// Adds to out without emptying it. The order follows the values of ObserverType, because states is
// a sorted map: Demontower (128) comes before ElvesFeed (256), though it is looked at later.
void TaskDirector::getTaskState(Due& out) {
    for (ObserverType kind : {ObserverType::DrawCard, ObserverType::CardGroup, ObserverType::Train,
                              ObserverType::ElvesFeed, ObserverType::Demontower})
        monitor(kind);
    monitorTask();
    for (auto& [kind, flags] : states)
        if (flags[AnyFlag]) out.push_back(kind);
}

void TaskDirector::monitor(ObserverType kind) {
    switch (kind) {
        case ObserverType::DrawCard:
            return monitorDrawCard();
        case ObserverType::CardGroup:
            return monitorCardGroup();
        case ObserverType::Train:
            return monitorTrain();
        case ObserverType::ElvesFeed:
            return monitorElvesFeed();
        case ObserverType::Demontower:
            return monitorDemontower();
        case ObserverType::Task:
            return;  // looking at new tasks makes them old
    }
}

void TaskDirector::monitorDrawCard() {
    std::map<int, bool>& flags = states[ObserverType::DrawCard];
    for (const Price& price : prices) flags[price.flag] = baseInfo.gameUserInfo.number(price.resource) > price.below;
    // Has to follow the loop, which sets the same flag by the vouchers alone and would overwrite
    // this. A wait that is over makes the knight recruit due even without vouchers.
    if (DrawService::getKnightWait() <= 0) flags[KnightFlag] = true;
    flags[AnyFlag] = std::ranges::any_of(badgeRecruits, [&](int flag) { return flags[flag]; });
}

std::vector<std::string> TaskDirector::getCardGroup(int index) {
    return getGroupCards(index == -1 ? getCurrentCardGroupIndex(false) : index);
}

void TaskDirector::monitorCardGroup() {
    const std::vector<std::string> places = getCardGroup(-1);
    // Without a full group of seven places nothing is judged, and the flags of the look before
    // remain.
    if (places.size() != GroupSize) return;

    std::map<int, bool>& flags = states[ObserverType::CardGroup];
    flags[AnyFlag] = false;
    for (unsigned i = 0; i < GroupSize; ++i) {
        // A locked place does not count as empty, since the player cannot fill it yet.
        const bool empty = places[i].empty() && !GroupBoard::isLocked(int(i));
        // Place 3 gets 1 << 2 = 4 and place 6 gets 32, so the leader's 64 collides with none of
        // them.
        flags[isLeaderPlace(int(i)) ? 64 : 1 << (i - 1)] = empty;
        if (empty) flags[AnyFlag] = true;
    }
}

void TaskDirector::getCardsOfGroup() {
    groupCardIds.clear();
    for (const auto& group : baseInfo.groupCards)
        std::ranges::copy_if(group, std::back_inserter(groupCardIds), [](const auto& id) { return !id.empty(); });
    // unique removes only neighbours that are equal, so the sorting must come first: "7", "3", "7"
    // becomes "3", "7", "7" and then "3", "7".
    std::ranges::sort(groupCardIds);
    const auto repeats = std::ranges::unique(groupCardIds);
    groupCardIds.erase(repeats.begin(), repeats.end());
}

bool TaskDirector::getCardsOfGroup(std::vector<std::string>& out) {
    getCardsOfGroup();
    // The swap spares a copy but leaves the caller's old content in groupCardIds. Whoever needs
    // the member afterwards must collect it anew, as monitorTrain does.
    out.swap(groupCardIds);
    return !out.empty();
}

void TaskDirector::monitorTrain() {
    // Fills groupCardIds, which the star and skill checks below receive; it must run before them.
    getCardsOfGroup();
    const int index = getCurrentCardGroupIndex(false);
    if (index < 0) return;
    std::vector<FrontCard*> cards;
    // Empty places and ids without a card in the session are passed over, so cards may hold fewer
    // than seven.
    for (const std::string& ucardId : getGroupCards(index))
        if (FrontCard* card = findUserCard(ucardId)) cards.push_back(card);
    UserCardInfo* store = UserCardInfo::getInstance();
    std::map<int, bool>& flags = states[ObserverType::Train];
    flags[1] = store->hasGoldUpgrade(cards);
    flags[2] = store->hasStarUpgrade(cards, groupCardIds);
    flags[4] = store->hasSkillUpgrade(cards, groupCardIds);
    flags[AnyFlag] = flags[1] || flags[2] || flags[4];
}

void TaskDirector::monitorElvesFeed() {
    const int fruit = ElvesFeedService::hasElevesFruit();
    const bool ready = showsLateBadges() && !baseInfo.userElves.empty() && ElvesFeedService::hasNotMaxLevelElves();
    std::map<int, bool>& flags = states[ObserverType::ElvesFeed];
    // The fruit is a bit set: 5 makes the flags 1 and 4 due and leaves 2 out. If the player is not
    // ready, all three are written as false, which also clears an older result.
    for (int flag : {1, 2, 4}) flags[flag] = ready && (fruit & flag);
    flags[AnyFlag] = flags[1] || flags[2] || flags[4];
}

void TaskDirector::monitorDemontower() {
    states[ObserverType::Demontower][AnyFlag] = showsLateBadges() && DemontowerService::hasChallengeCount();
}

void TaskDirector::monitorTask() {
    TaskService* tasks = TaskService::getInstance();
    // The answer is taken before the list is emptied, otherwise no new task would ever be
    // reported.
    states[ObserverType::Task][AnyFlag] = tasks->hasNewTask();
    tasks->clearNewTaskList();
}
