/*
 * Keeps the cards known to the game in one list behind a mutex and answers what can be done with
 * them. Callers get copies or ids, while pointers into the list stay inside this class and hold
 * only under the lock. The "can" questions look at one card, the "has" questions at a set of cards
 * shown on screen or at the material for a card, and the "getSame" calls list that material. The
 * mutex must be recursive, since deleteItems calls deleteItem while holding it.
 */
#include "data/UserCardInfo.h"

#include <algorithm>
#include <unordered_map>

#include "battle/FrontCard.h"
#include "frame/helpers/TextHelpers.h"
#include "training/Materials.h"

// The ids are kept as text elsewhere; they are parsed once here to be compared with card_id.
static const int starStone = stringToInt(StarStone);
static const int starCharm = stringToInt(StarCharm);
static const int skillStone = stringToInt(SkillStone);
static const int skillCharm = stringToInt(SkillCharm);

UserCardInfo* UserCardInfo::getInstance() {
    // Made on the first call and not deleted, so it stays usable while other static objects are
    // being destroyed.
    static UserCardInfo* const instance = new UserCardInfo;
    return instance;
}

// A card that is already known is overwritten in place and keeps its index; a new one goes to the
// end.
void UserCardInfo::addItem(const UserCardItem& item) {
    std::lock_guard lock(mutex);
    if (UserCardItem* known = find(item.ucard_id))
        *known = item;
    else
        items.push_back(item);
}

// Builds the new list without the lock and swaps it in, so other threads see the old cards or the
// new ones, not a mixture. The old cards are destroyed after the lock is released, because fresh
// was declared before it.
void UserCardInfo::replaceAllItems(const std::vector<UserCardItem>& cards) {
    std::deque<UserCardItem> fresh;
    std::unordered_map<std::string, size_t> places;
    for (const UserCardItem& card : cards) {
        // Maps each id to its place in fresh. The ids a, b, a give two cards: the second a
        // replaces the first at place 0, and b stays at place 1.
        const auto [place, isNew] = places.try_emplace(card.ucard_id, fresh.size());
        if (isNew)
            fresh.push_back(card);
        else
            fresh[place->second] = card;
    }
    std::lock_guard lock(mutex);
    items.swap(fresh);
}

void UserCardInfo::deleteItem(const std::string& ucardId) {
    std::lock_guard lock(mutex);
    const auto item = std::find(items.begin(), items.end(), ucardId);
    if (item != items.end()) items.erase(item);
}

// Holds the lock over the whole loop so that no other thread sees half of the cards gone.
void UserCardInfo::deleteItems(const std::vector<std::string>& ucardIds) {
    std::lock_guard lock(mutex);
    for (const std::string& id : ucardIds) deleteItem(id);
}

void UserCardInfo::deleteItemByUserId(const std::string& userId) {
    std::lock_guard lock(mutex);
    std::erase_if(items, [&](const UserCardItem& item) { return UserIdIs()(item, userId); });
}

void UserCardInfo::deleteAllItems() {
    std::lock_guard lock(mutex);
    items.clear();
}

int UserCardInfo::getSize() {
    std::lock_guard lock(mutex);
    return static_cast<int>(items.size());
}

// An index past the end answers with a default item. A negative int turns into a huge unsigned
// number and ends up there too.
UserCardItem UserCardInfo::getItem(unsigned index) {
    std::lock_guard lock(mutex);
    return index < items.size() ? items[index] : UserCardItem();
}

// A copy, so it can be used after the lock is gone. For an unknown id it is a default item, which
// canGoldUpgrade and its neighbours rule out with isEmpty().
UserCardItem UserCardInfo::findItem(const std::string& ucardId) {
    std::lock_guard lock(mutex);
    const UserCardItem* item = find(ucardId);
    return item ? *item : UserCardItem();
}

bool UserCardInfo::updateLevel(const std::string& ucardId, int level) {
    std::lock_guard lock(mutex);
    UserCardItem* item = find(ucardId);
    if (item) item->level = level;
    return item != nullptr;
}

// Sorts pointers instead of copies; they stay valid because the lock is held until the ids have
// been taken out.
std::vector<std::string> UserCardInfo::getUserCardIds(const std::string& userId,
                                                      const std::vector<std::string>& excluded, bool ascending) {
    std::lock_guard lock(mutex);
    std::vector<const UserCardItem*> cards;
    for (const UserCardItem& item : items)
        if (UserIdIs()(item, userId) && item.ucardIdNotIn(excluded)) cards.push_back(&item);

    const auto comesFirst = [](const UserCardItem& a, const UserCardItem& b) {
        // Cards of which neither sorts before the other are alike, and then the one with fewer
        // trained levels comes first.
        const bool alike = !UserCardSort_Asc()(a, b) && !UserCardSort_Asc()(b, a);
        return alike ? a.getTrainedLevels() < b.getTrainedLevels() : UserCardSort_Asc()(a, b);
    };
    std::stable_sort(cards.begin(), cards.end(), [&](const UserCardItem* a, const UserCardItem* b) {
        // Descending swaps the two cards instead of negating the answer: a negation would put
        // equal cards before each other, which stable_sort does not allow. Equal cards keep their
        // order in the list either way.
        return ascending ? comesFirst(*a, *b) : comesFirst(*b, *a);
    });

    std::vector<std::string> ids;
    for (const UserCardItem* card : cards) ids.push_back(card->ucard_id);
    return ids;
}

std::vector<std::string> UserCardInfo::noFightCards() {
    return idsWhere([](const UserCardItem& item) { return !item.isFightCard(); });
}

std::vector<std::string> UserCardInfo::noHeroSkillCards() {
    // A card that is no fight card is listed whatever its skill says, and a skill of 0 or less
    // counts as none. The two lists below follow the same rule.
    return idsWhere([](const UserCardItem& item) { return !item.isFightCard() || item.hero_skill <= 0; });
}

std::vector<std::string> UserCardInfo::noActiveSkillCards() {
    return idsWhere([](const UserCardItem& item) { return !item.isFightCard() || item.active_skill <= 0; });
}

std::vector<std::string> UserCardInfo::noAssistSkillCards() {
    return idsWhere([](const UserCardItem& item) { return !item.isFightCard() || item.assist_skill <= 0; });
}

// Gold and stars exclude each other: a card below its highest level can take gold, and only one
// that has reached it can take a star, unless it has all of them.
bool UserCardInfo::canGoldUpgrade(const std::string& ucardId) {
    const UserCardItem item = findItem(ucardId);
    return !item.isEmpty() && !item.isMaxLevel();
}

bool UserCardInfo::canStarUpgrade(const std::string& ucardId) {
    const UserCardItem item = findItem(ucardId);
    return !item.isEmpty() && item.isMaxLevel() && !item.isMaxStar();
}

bool UserCardInfo::canSkillUpgrade(const std::string& ucardId) {
    const UserCardItem item = findItem(ucardId);
    return !item.isEmpty() && !item.isMaxSkill();
}

static bool isFightCard(const FrontCard* card) {
    return UserCardItem::isFightCard(stringToInt(card->cardId));
}

// Judges by the level and maxGrade of the cards handed in and does not look into the list.
bool UserCardInfo::hasGoldUpgrade(std::vector<FrontCard*> cards) {
    return std::any_of(cards.begin(), cards.end(),
                       [](const FrontCard* card) { return isFightCard(card) && card->level < card->maxGrade; });
}

bool UserCardInfo::hasStarUpgrade(std::vector<FrontCard*> cards, const std::vector<std::string>& excluded) {
    return std::any_of(cards.begin(), cards.end(), [&](const FrontCard* card) {
        // The search for material walks through the whole list, so it comes last, after the
        // cheaper checks. A card missing from the list ends there with false.
        return isFightCard(card) && card->level == card->maxGrade && !findItem(card->ucardId).isMaxStar() &&
               hasStarUpgradeMCard(card->ucardId, excluded);
    });
}

bool UserCardInfo::hasSkillUpgrade(std::vector<FrontCard*> cards, const std::vector<std::string>& excluded) {
    const auto isRaisable = [](const FrontCard::_Skill& skill) {
        return UserCardItem::isRaisable(skill.skillId, skill.level);
    };
    return std::any_of(cards.begin(), cards.end(), [&](const FrontCard* card) {
        return isFightCard(card) &&
               (isRaisable(card->heroSkill) || isRaisable(card->activeSkill) || isRaisable(card->assistSkill)) &&
               hasSkillUpgradeMCard(card->ucardId, excluded);
    });
}

// A starCharm alone does not count, because getSameCardsOfStar offers it only together with a
// starStone.
bool UserCardInfo::hasStarUpgradeMCard(const std::string& ucardId, const std::vector<std::string>& excluded) {
    return hasMaterial(ucardId, excluded, [](const UserCardItem& card, const UserCardItem& other) {
        return other.isSameName(card.card_id) || other.card_id == starStone;
    });
}

// Follows the same pattern: a skillCharm without a skillStone is not material.
bool UserCardInfo::hasSkillUpgradeMCard(const std::string& ucardId, const std::vector<std::string>& excluded) {
    return hasMaterial(ucardId, excluded, [](const UserCardItem& card, const UserCardItem& other) {
        return card.sharesRaisableSkill(other) || other.card_id == skillStone;
    });
}

// Material of one kind in the order in which it is offered: cards like the one to raise, then what raises any card.
template <class Condition>
static void collectMaterial(const std::deque<UserCardItem>& items, const std::string& ucardId, Condition isAlike,
                            int alone, int paired, std::vector<std::string>& out) {
    std::vector<std::string> aloneIds, pairedIds;
    for (const UserCardItem& item : items) {
        // The card to raise must not be offered as its own material.
        if (item == ucardId) continue;
        if (isAlike(item))
            out.push_back(item.ucard_id);
        else if (item.card_id == alone)
            aloneIds.push_back(item.ucard_id);
        else if (item.card_id == paired)
            pairedIds.push_back(item.ucard_id);
    }
    // A paired card needs an alone card beside it, so the surplus is cut off: 2 alone and 3 paired
    // offer 2 and 2, while 0 alone and 3 paired offer nothing.
    pairedIds.resize(std::min(aloneIds.size(), pairedIds.size()));
    out.insert(out.end(), aloneIds.begin(), aloneIds.end());
    out.insert(out.end(), pairedIds.begin(), pairedIds.end());
}

// Likeness goes by cardId, and ucardId only keeps that card out. An id that is not in the list
// therefore still gets material, unlike in getSameSkillList.
bool UserCardInfo::getSameCardsOfStar(const std::string& ucardId, int cardId, std::vector<std::string>& out) {
    out.clear();
    std::lock_guard lock(mutex);
    const auto isAlike = [cardId](const UserCardItem& item) { return item.isSameName(cardId); };
    collectMaterial(items, ucardId, isAlike, starStone, starCharm, out);
    return !out.empty();
}

bool UserCardInfo::getSameSkillList(const std::string& ucardId, std::vector<std::string>& out) {
    out.clear();
    std::lock_guard lock(mutex);
    // Points into items, and the condition below reads through it, so the lock has to last until
    // collectMaterial is done.
    const UserCardItem* card = find(ucardId);
    if (!card) return false;
    const auto isAlike = [card](const UserCardItem& item) { return card->sharesRaisableSkill(item); };
    collectMaterial(items, ucardId, isAlike, skillStone, skillCharm, out);
    return !out.empty();
}

// Takes a plain function pointer, so conditions cannot capture anything. They run under the lock.
std::vector<std::string> UserCardInfo::idsWhere(bool (*condition)(const UserCardItem&)) {
    std::lock_guard lock(mutex);
    std::vector<std::string> ids;
    for (const UserCardItem& item : items)
        if (condition(item)) ids.push_back(item.ucard_id);
    return ids;
}

// False for a card that is not in the list. The condition gets the card to raise first and the
// candidate second; the card itself and the excluded ids do not count.
bool UserCardInfo::hasMaterial(const std::string& ucardId, const std::vector<std::string>& excluded,
                               IsMaterial isMaterial) {
    std::lock_guard lock(mutex);
    const UserCardItem* card = find(ucardId);
    return card && std::any_of(items.begin(), items.end(), [&](const UserCardItem& item) {
               return isMaterial(*card, item) && !(item == ucardId) &&
                      std::find(excluded.begin(), excluded.end(), item.ucard_id) == excluded.end();
           });
}

// The caller must hold the lock, and the pointer is good only until cards are added, removed or
// replaced.
UserCardItem* UserCardInfo::find(const std::string& ucardId) {
    const auto item = std::find(items.begin(), items.end(), ucardId);
    return item == items.end() ? nullptr : &*item;
}
