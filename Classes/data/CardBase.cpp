/*
 * Reads the card catalogue from the database, completes the player's cards with it and makes their
 * sprites. Rows from the server pass through makeServerCard, new cards through makeNewCard; both
 * end in describe, which looks the card up with findCard, and the results go to UserCardInfo. From
 * that list changeCards, or waitChangeCards step by step, fills baseInfo.userCards through
 * keepSprite. Methods that lock call others that lock as well, so `mutex` has to be recursive.
 */
#include "data/CardBase.h"

#include "battle/FrontCard.h"
#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "data/UserCardInfo.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

// Ends in "AND ", so a condition must follow. The join leaves out a player's card whose `card_id`
// is not in gs_card.
static const std::string selectUserCards =
    "SELECT A.ucard_id, A.user_id, A.card_id, A.atk, A.hp, A.sp, A.star, A.level, A.active_skill_level, "
    "A.assist_skill_level, A.hero_skill_level, A.exp, B.active_skill, B.assist_skill, B.hero_skill, B.name, B.race_id, "
    "B.color_level, B.atk AS base_atk, B.sp AS base_sp, B.hp AS base_hp, B.star, B.max_grade, B.cost, B.description "
    "FROM gs_user_card A, gs_card B WHERE A.card_id = B.card_id AND ";

CardBase* CardBase::getInstance() {
    // Built at the first call, which C++ makes safe even when several threads come at once, and
    // never deleted.
    static CardBase* const instance = new CardBase;
    return instance;
}

// Empties the rows it is given, which belong to SqliteHelper's result, so nobody can read them
// there afterwards. Of two rows with the same id the later one stays.
static void fillById(std::map<std::string, FieldMap>& cards, FieldMapList& rows) {
    for (FieldMap& row : rows) {
        // Copied before the row is moved away, as the id is still needed for the key.
        const std::string id = row.text("card_id");
        cards[id] = std::move(row);
    }
}

void CardBase::getCards() {
    std::lock_guard lock(mutex);
    // An empty table leaves the catalogue empty, so the next call reads the database again.
    if (!cardCatalog.empty()) return;
    fillById(cardCatalog, SqliteHelper::select(
                              "SELECT card_id, card_type, race_id, color_level, name, atk, hp, sp, star, min_grade, "
                              "max_grade, atk_up, hp_up, sp_up, cost, active_skill, assist_skill, hero_skill, "
                              "description, status, atk_type FROM gs_card ORDER BY card_id"));
}

FieldMap CardBase::getCardById(std::string cardId) {
    std::lock_guard lock(mutex);
    return findCard(cardId);
}

void CardBase::getCardName(std::string cardId) {
    std::lock_guard lock(mutex);
    const FieldMapList rows = SqliteHelper::select("SELECT name FROM gs_card WHERE card_id = " + sqlQuote(cardId));
    if (!rows.empty()) cardName = rows.front().text("name");
}

std::string CardBase::getCardInfoById(std::string cardId) {
    // Infos are stored under the first four characters: "10013" looks up "1001", and a shorter id
    // has no info.
    if (cardId.size() < 4) return "";
    std::lock_guard lock(mutex);
    const FieldMapList rows =
        SqliteHelper::select("SELECT card_id, info FROM gs_card_info WHERE card_id = " + sqlQuote(cardId.substr(0, 4)));
    return rows.size() == 1 ? rows.front().text("info") : "";
}

FieldMapList CardBase::getCardInfosById(std::string baseIds) {
    std::lock_guard lock(mutex);
    // Takes the rows out of SqliteHelper's result instead of copying them. In the query, || joins
    // strings: info "1001" is matched with card "10010", the one without stars.
    return std::move(SqliteHelper::select(
        "SELECT A.card_id, A.info, A.card_from, A.from_id, B.name, B.hero_skill, B.active_skill, B.assist_skill "
        "FROM gs_card_info A, gs_card B WHERE B.card_id = A.card_id || '0' AND A.card_id IN (" +
        sqlIdList(baseIds) + ")"));
}

FieldMapList CardBase::getCardInfosBySkillId(std::string skillId, std::string column) {
    // A column name cannot be quoted like a value and goes into the query as it is, so only these
    // three pass; another one gives an empty list.
    if (column != "hero_skill" && column != "active_skill" && column != "assist_skill") return {};
    std::lock_guard lock(mutex);
    return std::move(SqliteHelper::select("SELECT card_id FROM gs_card WHERE " + column + " = " + sqlQuote(skillId)));
}

void CardBase::getTotemsCards(std::string cardIds) {
    std::lock_guard lock(mutex);
    totemCards.clear();
    // CASE has no ELSE, so `see` is NULL for cards that are not listed.
    fillById(totemCards, SqliteHelper::select("SELECT *, CASE WHEN card_id IN (" + sqlIdList(cardIds) +
                                              ") THEN 1 END AS see FROM gs_card WHERE star = 0 ORDER BY card_id"));
}

std::vector<std::string> CardBase::getGroupCardIds(std::string userId, std::string clause) {
    std::lock_guard lock(mutex);
    std::vector<std::string> ids;
    // The clause comes after the user's condition and must continue it, for example with AND or
    // ORDER BY.
    for (const FieldMap& row : SqliteHelper::select(
             "SELECT DISTINCT ucard_id FROM gs_user_groupcard WHERE user_id = " + sqlQuote(userId) + " " + clause))
        ids.push_back(row.text("ucard_id"));
    return ids;
}

void CardBase::getUserCard(std::string userId, std::string clause) {
    std::lock_guard lock(mutex);
    SqliteHelper::select(selectUserCards + "A.user_id = " + sqlQuote(userId) + " " + clause);
}

FieldMap CardBase::getCardByUserCardId(std::string ucardId) {
    std::lock_guard lock(mutex);
    const FieldMapList rows = SqliteHelper::select(selectUserCards + "A.ucard_id = " + sqlQuote(ucardId));
    // No match gives an empty map, and so would more than one.
    return rows.size() == 1 ? rows.front() : FieldMap();
}

void CardBase::InsertUserCard(FieldMapList rows) {
    std::lock_guard lock(mutex);
    for (const FieldMap& row : rows) UserCardInfo::getInstance()->addItem(makeServerCard(row));
}

void CardBase::ReplaceUserCards(FieldMapList rows) {
    std::lock_guard lock(mutex);
    // The whole list is made before the old one is touched; no rows at all means that an empty
    // list takes its place.
    std::vector<UserCardItem> cards;
    for (const FieldMap& row : rows) cards.push_back(makeServerCard(row));
    UserCardInfo::getInstance()->replaceAllItems(cards);
}

UserCardItem CardBase::InsertUserCard(std::string userId, std::string cardId, std::string ucardId, int level) {
    std::lock_guard lock(mutex);
    UserCardItem card = makeNewCard(userId, cardId, ucardId);
    // makeNewCard leaves the level alone, so it has to be set before the card goes to the list.
    card.level = level;
    UserCardInfo::getInstance()->addItem(card);
    return card;
}

void CardBase::InsertNewUserCards(std::string userId, FieldMapList rows) {
    std::lock_guard lock(mutex);
    for (const FieldMap& row : rows) {
        UserCardItem card = makeNewCard(userId, row.text("card_id"), row.text("ucard_id"));
        // A star sent by the server goes before the one read from the card id; without it, the id
        // decides.
        if (!row.text("star").empty()) card.star = row.number("star");
        card.level = row.number("level");
        UserCardInfo::getInstance()->addItem(card);
    }
}

void CardBase::DeleteCardByUCardId(std::string ucardId) {
    std::lock_guard lock(mutex);
    UserCardInfo::getInstance()->deleteItem(ucardId);
    logLine("%s %s", "DeleteCardByUCardId", ucardId.c_str());
}

void CardBase::DeleteCardByUCardIds(std::vector<std::string> ucardIds) {
    std::lock_guard lock(mutex);
    UserCardInfo::getInstance()->deleteItems(ucardIds);
}

void CardBase::DeleteCard(std::string userId) {
    std::lock_guard lock(mutex);
    UserCardInfo::getInstance()->deleteItemByUserId(userId);
}

void CardBase::DeleteAllCards() {
    std::lock_guard lock(mutex);
    UserCardInfo::getInstance()->deleteAllItems();
}

const FieldMap& CardBase::findCard(const std::string& cardId) {
    // Loads the catalogue on first use, so callers need no getCards of their own. They must hold
    // `mutex` for as long as they use the returned reference.
    getCards();
    return findRow(cardCatalog, cardId);
}

/// What every copy of a card has in common.
void CardBase::describe(UserCardItem& item) {
    const FieldMap& card = findCard(intToString(item.card_id));
    item.max_grade = card.number("max_grade");
    item.color_level = card.number("color_level");
    item.cost = card.number("cost");
    item.active_skill = card.number("active_skill");
    item.assist_skill = card.number("assist_skill");
    item.hero_skill = card.number("hero_skill");
    item.description = card.text("description");
    item.name = card.text("name");
    item.race_id = card.text("race_id");
    // Needs `card_id` and `star` from the caller and `color_level` from above. The card is the
    // last of its line when the catalogue has no entry for the id that getNextCard works out.
    item.is_last = findCard(intToString(UserCardItem::getNextCard(item.card_id, item.star, item.color_level))).empty();
}

static void setValues(UserCardItem& item, const FieldMap& source) {
    item.atk = source.number("atk");
    item.hp = source.number("hp");
    item.sp = source.number("sp");
}

UserCardItem CardBase::makeServerCard(const FieldMap& row) {
    UserCardItem item;
    item.ucard_id = row.text("ucard_id");
    item.user_id = row.text("user_id");
    item.card_id = row.number("card_id");
    setValues(item, row);
    item.star = row.number("star");
    item.level = row.number("level");
    item.active_skill_level = row.number("active_skill_level");
    item.assist_skill_level = row.number("assist_skill_level");
    item.hero_skill_level = row.number("hero_skill_level");
    item.exp = row.number("exp");
    // Comes after the row's own values, because it reads the id and the star. Name, skills, cost
    // and the like are taken from the catalogue, not from the server's row.
    describe(item);
    return item;
}

UserCardItem CardBase::makeNewCard(const std::string& userId, const std::string& cardId, const std::string& ucardId) {
    const FieldMap& card = findCard(cardId);
    UserCardItem item;
    item.ucard_id = ucardId;
    item.user_id = userId;
    item.card_id = stringToInt(cardId);
    // The fifth character is the star: "10013" gives 3. A shorter id leaves the star at its
    // default.
    if (cardId.size() >= 5) item.star = stringToInt(cardId.substr(4, 1));
    // A new card starts with the catalogue's attack, health and speed fields, `atk`, `hp` and
    // `sp`, and with its three skills at level 1.
    setValues(item, card);
    item.active_skill_level = item.assist_skill_level = item.hero_skill_level = 1;
    describe(item);
    return item;
}

// Sets skill ids but not skill levels, which the catalogue query does not read; initCard adds them
// when the row is a complete one.
static void fillSprite(FrontCard* card, const FieldMap& source) {
    card->name = source.text("name");
    card->raceId = source.text("race_id");
    card->description = source.text("description");
    card->atk = source.number("atk");
    card->hp = source.number("hp");
    card->sp = source.number("sp");
    card->baseAtk = source.number("base_atk");
    card->baseHp = source.number("base_hp");
    card->baseSp = source.number("base_sp");
    card->star = source.number("star");
    card->level = source.number("level");
    card->heroSkill.skillId = source.number("hero_skill");
    card->activeSkill.skillId = source.number("active_skill");
    card->assistSkill.skillId = source.number("assist_skill");
    card->maxGrade = source.number("max_grade");
    card->cost = source.number("cost");
    card->colorLevel = source.number("color_level");
    card->exp = source.number("exp");
}

// Reads nothing but the item and so takes no lock, unlike the overload for rows, which may need
// the catalogue. The base values are not part of what it copies.
FrontCard* CardBase::initCard(const UserCardItem& item) {
    auto* card = new FrontCard(false, false);
    card->ucardId = item.ucard_id;
    card->cardId = intToString(item.card_id);
    card->name = item.name;
    card->raceId = item.race_id;
    card->description = item.description;
    card->atk = item.atk;
    card->hp = item.hp;
    card->sp = item.sp;
    card->star = item.star;
    card->level = item.level;
    card->heroSkill.skillId = item.hero_skill;
    card->heroSkill.level = item.hero_skill_level;
    card->activeSkill.skillId = item.active_skill;
    card->activeSkill.level = item.active_skill_level;
    card->assistSkill.skillId = item.assist_skill;
    card->assistSkill.level = item.assist_skill_level;
    card->maxGrade = item.max_grade;
    card->cost = item.cost;
    card->colorLevel = item.color_level;
    card->exp = item.exp;
    return card;
}

FrontCard* CardBase::initCard(FieldMap row) {
    std::lock_guard lock(mutex);
    auto* card = new FrontCard(false, false);
    card->ucardId = row.text("ucard_id");
    card->cardId = row.text("card_id");
    card->see = row.text("see");
    if (row.text("name").empty()) {
        fillSprite(card, findCard(card->cardId));
    } else {
        fillSprite(card, row);
        card->heroSkill.level = row.number("hero_skill_level");
        card->activeSkill.level = row.number("active_skill_level");
        card->assistSkill.level = row.number("assist_skill_level");
    }
    return card;
}

void CardBase::changeCards() {
    std::lock_guard lock(mutex);
    // Locks `mutex` a second time on the same thread. Clearing first also drops the sprites of
    // cards that have left the list, which keepSprite alone would not do.
    removeCards();
    changeTotal = UserCardInfo::getInstance()->getSize();
    for (int i = 0; i < changeTotal; i++) keepSprite(UserCardInfo::getInstance()->getItem(i));
}

void CardBase::removeCards() {
    std::lock_guard lock(mutex);
    // The map holds plain pointers with one reference each, which must be given back before
    // clear() forgets them.
    for (const auto& [ucardId, card] : baseInfo.userCards)
        if (card) card->release();
    baseInfo.userCards.clear();
}

// The store itself is no object that a scene could call.
struct SpriteTimer : Object {
    void step(float seconds) { CardBase::getInstance()->changeCard(seconds); }

    static SpriteTimer* get() {
        static SpriteTimer* const timer = new SpriteTimer;
        return timer;
    }
};

void CardBase::waitChangeCards() {
    std::lock_guard lock(mutex);
    // The size is taken once, here; cards added later get no sprite from this run.
    changeTotal = UserCardInfo::getInstance()->getSize();
    changeIndex = 0;
    Director::get().getRunningScene()->scheduleFor(SpriteTimer::get(), &SpriteTimer::step);
}

void CardBase::changeCard(float) {
    std::lock_guard lock(mutex);
    // With three cards, steps one to three make sprites 0, 1 and 2, and the fourth only stops the
    // timer. With an empty list the first step does that.
    if (changeIndex == changeTotal)
        Director::get().getRunningScene()->unscheduleFor(SpriteTimer::get(), &SpriteTimer::step);
    else
        keepSprite(UserCardInfo::getInstance()->getItem(changeIndex++));
}

void CardBase::keepSprite(const UserCardItem& item) {
    // A reference to the map's own slot, which is created as null for a new id. The last line
    // therefore stores the sprite in the map, and the map takes over the reference that initCard
    // gives its caller.
    FrontCard*& kept = baseInfo.userCards[item.ucard_id];
    if (kept) kept->release();
    kept = initCard(item);
}
