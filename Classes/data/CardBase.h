#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "data/UserCardItem.h"
#include "frame/session/FieldMap.h"

class FrontCard;

/// The card store: the catalogue of all cards, read once and kept, and the way by which cards come to the player's list
/// (UserCardInfo) and get their sprites.
///
/// Every call holds `mutex` from start to end. Whoever reads `cardCatalog`, `totemCards` or `cardName` holds it too,
/// and keeps it from the call that fills them to the last look. Locks are taken in this order: session record, card
/// store, then the database or the player's list. Sprites are made, kept and released on the UI thread only.
class CardBase {
public:
    static CardBase* getInstance();

    std::recursive_mutex mutex;
    std::map<std::string, FieldMap> cardCatalog;
    std::map<std::string, FieldMap> totemCards;
    std::string cardName;

    /// Reads the catalogue, unless it is there.
    void getCards();
    /// A card of the catalogue, empty when there is none with that id.
    FieldMap getCardById(std::string cardId);
    /// Puts the card's name into `cardName`, which stays as it was when there is no such card.
    void getCardName(std::string cardId);
    std::string getCardInfoById(std::string cardId);

    /// Where cards can be won, for base ids (the first four digits) separated by commas.
    FieldMapList getCardInfosById(std::string baseIds);
    /// The cards that carry a skill in "hero_skill", "active_skill" or "assist_skill".
    FieldMapList getCardInfosBySkillId(std::string skillId, std::string column);
    /// Fills `totemCards` with the handbook: every card without stars, "see" being "1" for the listed ids.
    void getTotemsCards(std::string cardIds);

    /// What this device may hold of the player's cards. The clause is SQL of the caller's own, its values quoted.
    /// getUserCard leaves its rows in SqliteHelper::datas. Nobody asks so far: screens read the player's list.
    std::vector<std::string> getGroupCardIds(std::string userId, std::string clause);
    void getUserCard(std::string userId, std::string clause);
    FieldMap getCardByUserCardId(std::string ucardId);

    /// Adds the player's cards as the server lists them.
    void InsertUserCard(FieldMapList rows);
    /// The same list in the place of all cards so far, in one step.
    void ReplaceUserCards(FieldMapList rows);
    /// Adds a card that the player has just won.
    UserCardItem InsertUserCard(std::string userId, std::string cardId, std::string ucardId, int level);
    /// Adds drawn cards, of which the server tells little more than "ucard_id" and "card_id". Unused so far.
    void InsertNewUserCards(std::string userId, FieldMapList rows);

    void DeleteCardByUCardId(std::string ucardId);  ///< unused so far
    void DeleteCardByUCardIds(std::vector<std::string> ucardIds);
    void DeleteCard(std::string userId);  ///< unused so far
    void DeleteAllCards();                ///< unused so far

    /// A new sprite without pictures. The caller owns it.
    FrontCard* initCard(const UserCardItem& item);
    /// From a row of the catalogue or the handbook; a row without a name is completed from the catalogue.
    FrontCard* initCard(FieldMap row);

    /// Gives every card of the player a new sprite in baseInfo.userCards and releases the old ones.
    void changeCards();
    void removeCards();

    /// The same spread over time, one sprite a frame, without removing those of other cards. Unused so far.
    void waitChangeCards();
    void changeCard(float);

    int changeTotal = 0;
    int changeIndex = 0;

private:
    const FieldMap& findCard(const std::string& cardId);
    void describe(UserCardItem& item);
    UserCardItem makeServerCard(const FieldMap& row);
    UserCardItem makeNewCard(const std::string& userId, const std::string& cardId, const std::string& ucardId);
    void keepSprite(const UserCardItem& item);
};
