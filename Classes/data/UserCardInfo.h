#pragma once

#include <deque>
#include <mutex>
#include <string>
#include <vector>

#include "data/UserCardItem.h"

class FrontCard;

/// All cards of the player, in memory while they are logged in, in the order in which they came. A card is known by its
/// user card id and stands here once.
///
/// Request workers fill the list while the screens read it. Every call holds the list's own lock from start to end and
/// hands out copies; none calls out of the list meanwhile, so this lock comes after all others.
///
/// Lists of excluded ids keep cards of the player's card groups from being offered as material.
class UserCardInfo {
public:
    static UserCardInfo* getInstance();

    /// A card that is already here is replaced where it stands.
    void addItem(const UserCardItem& item);
    /// Puts these cards in the place of all others, at once.
    void replaceAllItems(const std::vector<UserCardItem>& cards);
    void deleteItem(const std::string& ucardId);
    void deleteItems(const std::vector<std::string>& ucardIds);
    void deleteItemByUserId(const std::string& userId);
    void deleteAllItems();
    void clear() { deleteAllItems(); }

    int getSize();
    /// An empty item beyond the end.
    UserCardItem getItem(unsigned index);
    /// An empty item when the player has no such card.
    UserCardItem findItem(const std::string& ucardId);
    /// False when the player has no such card.
    bool updateLevel(const std::string& ucardId, int level);

    /// The user's cards by colour, star, card, level and trained skills. The excluded ids have to be sorted.
    std::vector<std::string> getUserCardIds(const std::string& userId, const std::vector<std::string>& excluded,
                                            bool ascending);

    /// Cards that a picker leaves out when it shows values that they do not have.
    std::vector<std::string> noFightCards();
    std::vector<std::string> noHeroSkillCards();
    std::vector<std::string> noActiveSkillCards();
    std::vector<std::string> noAssistSkillCards();

    bool canGoldUpgrade(const std::string& ucardId);
    bool canStarUpgrade(const std::string& ucardId);
    bool canSkillUpgrade(const std::string& ucardId);

    /// Whether one of these sprites can be raised now, the material included. For the UI thread.
    bool hasGoldUpgrade(std::vector<FrontCard*> cards);
    bool hasStarUpgrade(std::vector<FrontCard*> cards, const std::vector<std::string>& excluded);
    bool hasSkillUpgrade(std::vector<FrontCard*> cards, const std::vector<std::string>& excluded);

    /// Whether the player has material for the card; excluded ids in any order.
    bool hasStarUpgradeMCard(const std::string& ucardId, const std::vector<std::string>& excluded);
    bool hasSkillUpgradeMCard(const std::string& ucardId, const std::vector<std::string>& excluded);

    /// Fills `out` with all material for the card and answers whether there is any.
    bool getSameCardsOfStar(const std::string& ucardId, int cardId, std::vector<std::string>& out);
    bool getSameSkillList(const std::string& ucardId, std::vector<std::string>& out);

private:
    using IsMaterial = bool (*)(const UserCardItem& card, const UserCardItem& material);

    std::vector<std::string> idsWhere(bool (*condition)(const UserCardItem&));
    bool hasMaterial(const std::string& ucardId, const std::vector<std::string>& excluded, IsMaterial isMaterial);
    UserCardItem* find(const std::string& ucardId);

    std::recursive_mutex mutex;
    std::deque<UserCardItem> items;
};
