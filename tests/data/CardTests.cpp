/*
 * Checks the in-memory list of the player's cards and the store that joins those cards with the
 * catalog tables and makes sprites of them. Both are singletons whose contents outlive a test, so
 * the fixtures reset them: the base empties the list, and the second fixture empties the cached
 * catalog before its rows go in and removes the sprites at the end. Control mostly runs from SQL
 * rows or server rows through the store into the list, and from there into baseInfo.userCards.
 * Assertions on an empty log prove that no step ended in a logged SQL error.
 */
#include "battle/FrontCard.h"
#include "data/CardBase.h"
#include "data/LocalData.h"
#include "data/SqliteHelper.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"

using Ids = std::vector<std::string>;

// The owner "7" is the user that the fixture signs in, and the max_grade of 30 is the limit that
// the levels 29, 30 and 31 are measured against below.
static UserCardItem card(const std::string& id, int cardId, int level = 1, int star = 1) {
    UserCardItem item;
    item.ucard_id = id;
    item.user_id = "7";
    item.card_id = cardId;
    item.level = level;
    item.star = star;
    item.max_grade = 30;
    return item;
}

// Walks the list by index, so a comparison with the result checks the order and the absence of
// duplicates at once.
static Ids listed() {
    Ids ids;
    for (int i = 0; i < UserCardInfo::getInstance()->getSize(); i++)
        ids.push_back(UserCardInfo::getInstance()->getItem(i).ucard_id);
    return ids;
}

class CardList : public LocalData {
protected:
    UserCardInfo& list = *UserCardInfo::getInstance();
};

TEST_F(CardList, CardsStandOnceInTheOrderTheyCame) {
    // The ids are compared as text: "07" and "7" are equal as numbers, yet both keep a place of
    // their own.
    for (const char* id : {"a", "b", "07", "7"}) list.addItem(card(id, 15231));
    // An item whose id is already listed takes the place of the old one. The new "b" stays at
    // index 1, now with card 10010 and owner "8".
    UserCardItem other = card("b", 10010, 9);
    other.user_id = "8";
    list.addItem(other);
    EXPECT_EQ(listed(), (Ids{"a", "b", "07", "7"}));
    EXPECT_EQ(list.getItem(1).card_id, 10010);
    // Index 4 is one past the end of four items. A bad index and an unknown id both give an empty
    // item, which callers tell by isEmpty().
    EXPECT_TRUE(list.getItem(4).isEmpty());
    EXPECT_TRUE(list.findItem("x").isEmpty());

    EXPECT_TRUE(list.updateLevel("07", 5));
    EXPECT_FALSE(list.updateLevel("x", 5));
    EXPECT_EQ(list.findItem("07").level, 5);

    // An unknown id and a repeated one do no harm. The next call then removes "b", because its
    // replacement above belongs to user "8".
    list.deleteItems({"x", "a", "a"});
    list.deleteItemByUserId("8");
    EXPECT_EQ(listed(), (Ids{"07", "7"}));
    // Duplicates within one list follow the same rule: the second "c" overwrites the first at
    // index 0, hence level 2.
    list.replaceAllItems({card("c", 1, 1), card("d", 1), card("c", 1, 2)});
    EXPECT_EQ(listed(), (Ids{"c", "d"}));
    EXPECT_EQ(list.getItem(0).level, 2);
    list.clear();
    EXPECT_EQ(list.getSize(), 0);
}

// The color level outweighs the rest: "strong" ranks highest with level 1 and one star. "star"
// comes next, ahead of level 9. "low" and "level" are the same card with equal stars, so only
// their levels 2 and 9 order them.
TEST_F(CardList, PickerOrderAndFilters) {
    UserCardItem strong = card("strong", 10100, 1, 1);
    strong.color_level = 4;
    strong.hero_skill = 3;
    UserCardItem foreign = card("foreign", 15231);
    foreign.user_id = "8";
    list.replaceAllItems({card("star", 10101, 1, 3), strong, card("level", 10100, 9), card("low", 10100, 2), foreign,
                          card("stone", 10099)});
    // The last argument asks for the weakest first, and false gives the reverse order. The ids in
    // the middle argument are left out, as is the card of user "8".
    EXPECT_EQ(list.getUserCardIds("7", {}, true), (Ids{"stone", "low", "level", "star", "strong"}));
    EXPECT_EQ(list.getUserCardIds("7", {"level", "stone"}, false), (Ids{"strong", "star", "low"}));
    EXPECT_TRUE(list.getUserCardIds("9", {}, true).empty());

    // Cards from 10100 upwards count as fight cards: 10099 is reported here and 10100 is not.
    EXPECT_EQ(list.noFightCards(), Ids{"stone"});
    // These lists keep the order of the list itself and do not look at the owner, so "foreign" is
    // among them.
    EXPECT_EQ(list.noHeroSkillCards(), (Ids{"star", "level", "low", "foreign", "stone"}));
    EXPECT_EQ(list.noActiveSkillCards().size(), 6u);
    EXPECT_EQ(list.noAssistSkillCards().size(), 6u);
}

TEST_F(CardList, WhatCanStillBeRaised) {
    struct Case {
        int level, star, skill, skillLevel;
        bool gold, byStar, bySkill;
    };
    // With a max_grade of 30, gold helps at level 29 and no longer at 30 or 31. A star can be
    // added at level 30 with 4 stars, but not with 5, nor at level 29. A skill can rise from 9 but
    // not from 10, and the skill ids 0 and -1 count as no skill.
    for (const Case& c : {Case{29, 1, 0, 1, true, false, false}, Case{30, 4, 3, 9, false, true, true},
                          Case{31, 5, 3, 10, false, false, false}, Case{30, 5, -1, 1, false, false, false}}) {
        UserCardItem item = card("a", 15231, c.level, c.star);
        item.assist_skill = c.skill;
        item.assist_skill_level = c.skillLevel;
        // The id stays "a", so each case replaces the one before and is judged alone.
        list.addItem(item);
        EXPECT_EQ(list.canGoldUpgrade("a"), c.gold);
        EXPECT_EQ(list.canStarUpgrade("a"), c.byStar);
        EXPECT_EQ(list.canSkillUpgrade("a"), c.bySkill);
    }
    for (const char* id : {"", "x"})
        EXPECT_FALSE(list.canGoldUpgrade(id) || list.canStarUpgrade(id) || list.canSkillUpgrade(id));
}

// Raising the hero takes either a related card or a pair of material cards: 10030 with 10040 for a
// star, 10010 with 10020 for a skill. Half a pair is worth nothing.
TEST_F(CardList, PairedMaterialNeedsItsPartner) {
    UserCardItem hero = card("hero", 15231);
    hero.active_skill = 5;
    hero.active_skill_level = 9;
    hero.hero_skill = 6;
    hero.hero_skill_level = 10;
    UserCardItem sameSkill = card("skill", 20110);
    sameSkill.active_skill = 5;
    // Shares the hero's hero_skill, which is already at level 10, so it must not be offered. The
    // card above shares the active skill, which is still at 9.
    UserCardItem fullSkill = card("full", 20120);
    fullSkill.hero_skill = 6;
    Ids out{"old"};

    // Only one half of each pair is present. The calls below fail, and they also empty the output
    // list, so the "old" entry cannot pass for a result.
    list.replaceAllItems({hero, card("s1", 10040), card("k1", 10020)});
    EXPECT_FALSE(list.hasStarUpgradeMCard("hero", {}) || list.hasSkillUpgradeMCard("hero", {}));
    EXPECT_FALSE(list.getSameCardsOfStar("hero", 15231, out));
    EXPECT_FALSE(list.getSameSkillList("hero", out));
    EXPECT_TRUE(out.empty());

    for (const UserCardItem& item : {card("s2", 10040), card("s3", 10030), card("k2", 10020), card("k3", 10010),
                                     card("twin", 15235), sameSkill, fullSkill, card("zero", 0)})
        list.addItem(item);
    // 15235 differs from 15231 in the last digit alone and counts as the same card. Of the pair,
    // one card of each kind is listed, 10030 first, so the second 10040 is not. The card with id 0
    // matches nothing.
    EXPECT_TRUE(list.getSameCardsOfStar("hero", 15231, out));
    EXPECT_EQ(out, (Ids{"twin", "s3", "s1"}));
    EXPECT_TRUE(list.getSameSkillList("hero", out));
    EXPECT_EQ(out, (Ids{"skill", "k3", "k1"}));
    // The ids given here may not be used up. Without "twin" the pair s3 and s1 is still enough;
    // without s3 as well there is no 10030 left.
    EXPECT_TRUE(list.hasStarUpgradeMCard("hero", {"twin"}));
    EXPECT_FALSE(list.hasStarUpgradeMCard("hero", {"twin", "s3"}));
    EXPECT_FALSE(list.hasSkillUpgradeMCard("hero", {"skill", "k3"}));
    // The first call returns false, so the second one does run and empties the list that still
    // held three ids.
    EXPECT_FALSE(list.hasStarUpgradeMCard("x", {}) || list.getSameSkillList("x", out));
    EXPECT_TRUE(out.empty());
}

// The base constructor has created the tables by the time these rows go in. The cards 10010 and
// 10013 share the leading digits 1001, and 1002 stands twice in gs_card_info; the tests below rely
// on both.
class CardStore : public LocalData {
protected:
    CardStore() {
        store.cardCatalog.clear();
        store.cardName.clear();
        execute(
            "INSERT INTO gs_card (card_id, name, race_id, color_level, atk, hp, sp, star, max_grade, cost, hero_skill, "
            "active_skill, assist_skill, description) VALUES"
            "(10010, 'Old Stone', '', 1, 1, 2, 3, 0, 10, 1, 0, 0, 0, ''),"
            "(10013, 'Stone', '2', 3, 11, 12, 13, 3, 40, 4, 21, 22, 0, 'grey'),"
            "(10020, 'Rock', '', 1, 1, 2, 3, 0, 10, 1, 21, 0, 0, '');"
            "INSERT INTO gs_card_info VALUES (1001, 'a tale', 5, 1514001), (1002, 'b', 1, 0), (1002, 'c', 1, 0), "
            "(1003, 'd', 1, 0)");
    }
    // The sprites belong to the singleton and would otherwise live on into the next test and its
    // object counts.
    ~CardStore() override { store.removeCards(); }

    CardBase& store = *CardBase::getInstance();
    UserCardInfo& list = *UserCardInfo::getInstance();
};

TEST_F(CardStore, CatalogIsReadOnce) {
    // A failed read must not be remembered as an empty catalog. With the table gone the call logs
    // one error, and the next call after its return reads again.
    execute("ALTER TABLE gs_card RENAME TO away");
    EXPECT_TRUE(store.getCardById("10013").empty());
    EXPECT_EQ(countLogged("ERROR 3"), 1);
    execute("ALTER TABLE away RENAME TO gs_card");
    EXPECT_EQ(store.getCardById("10013").text("name"), "Stone");
    // From here on the answers come from memory, so the emptied table changes nothing. Asking for
    // the unknown 10014 must not add an entry either, hence the size of 3.
    execute("DELETE FROM gs_card");
    EXPECT_EQ(store.getCardById("10013").text("name"), "Stone");
    EXPECT_TRUE(store.getCardById("10014").empty());
    EXPECT_EQ(store.cardCatalog.size(), 3u);
}

TEST_F(CardStore, WhatIsKnownOfACard) {
    store.getCardName("10010");
    // An unknown card leaves the name of the previous call in place.
    store.getCardName("10011");
    EXPECT_EQ(store.cardName, "Old Stone");
    // 10013 finds the text stored for 1001, the id without its last digit. The next line gives
    // nothing for an id that is too short, for 10023 whose 1002 has two rows, and for 9999 which
    // has none.
    EXPECT_EQ(store.getCardInfoById("10013"), "a tale");
    EXPECT_EQ(store.getCardInfoById("100") + store.getCardInfoById("10023") + store.getCardInfoById("9999"), "");

    // Blank and malformed entries are passed over. 1001 yields a single row, named after 10010 and
    // not 10013, and 1003 yields none, as the catalog has no card for it.
    const FieldMapList places = store.getCardInfosById(" 1001, ,1003,x' OR 1=1");
    EXPECT_EQ(column(places, "name") + column(places, "from_id"), "Old Stone1514001");
    EXPECT_TRUE(store.getCardInfosById("").empty());
    EXPECT_EQ(store.getCardInfosBySkillId("21", "hero_skill").size(), 2u);
    // Two cards do have the color_level 1, but only a skill column is accepted as the second
    // argument.
    EXPECT_TRUE(store.getCardInfosBySkillId("1", "color_level").empty());

    store.getTotemsCards("10010,10013,') OR (1");
    EXPECT_EQ(store.totemCards.size(), 2u);
    EXPECT_EQ(store.totemCards["10010"].text("see"), "1");
    EXPECT_FALSE(store.totemCards["10020"].has("see"));
    // Every call sets the marks anew, so 10010 loses its "see" when the list of ids is empty.
    store.getTotemsCards("");
    EXPECT_FALSE(store.totemCards["10010"].has("see"));
    EXPECT_TRUE(log.empty());
}

TEST_F(CardStore, CardsThatThisDeviceHolds) {
    execute(
        "INSERT INTO gs_user_card (ucard_id, user_id, card_id, star, atk) VALUES"
        "('u1', '7', 10013, 1, 99), ('u2', '7', 10010, 1, 98), ('u3', '7', 10010, 1, 1), ('u3', '8', 10013, 1, 1);"
        "INSERT INTO gs_user_groupcard VALUES ('7', 'g', 'u2', 0), ('7', 'h', 'u2', 1), ('7', 'g', 'u1', 1)");
    // u2 is in the groups g and h but is named once. The second argument is SQL that orders the
    // result.
    EXPECT_EQ(store.getGroupCardIds("7", "ORDER BY ucard_id"), (Ids{"u1", "u2"}));
    const FieldMap found = store.getCardByUserCardId("u1");
    // atk is the value of the player's own row, base_atk that of the catalog. The star is also the
    // catalog's 3, not the 1 stored with the card.
    EXPECT_EQ(found.text("atk") + " " + found.text("base_atk") + " " + found.text("star"), "99 11 3");
    // Two users have a row for u3, and an id that is not unique gives no card.
    EXPECT_TRUE(store.getCardByUserCardId("u3").empty());
    // The result is not returned but left in the static SqliteHelper::datas, so it has to be read
    // before another query replaces it.
    store.getUserCard("7", "ORDER BY A.atk DESC LIMIT 2");
    EXPECT_EQ(column(SqliteHelper::datas, "ucard_id"), "u1 u2");
    EXPECT_TRUE(log.empty());
}

TEST_F(CardStore, ServerCardsJoinTheirCatalog) {
    const FieldMap row{{"ucard_id", "u1"}, {"user_id", "7"},       {"card_id", "010013"}, {"atk", "99"},
                       {"star", "4"},      {"level", "8"},         {"exp", "5"},          {"hero_skill_level", "6"},
                       {"hp", "98"},       {"name", "not from it"}};
    store.InsertUserCard(FieldMapList{row, {{"ucard_id", "u2"}, {"card_id", "999"}}});
    // What can change on a card comes from the server row: atk, star, level, skill levels. What it
    // lacks becomes 0, so sp is 0 although the catalog says 13. Skill ids, max_grade, cost, color
    // and texts come from the catalog, and the name in the row is ignored. "010013" is read as the
    // number 10013.
    const UserCardItem item = list.findItem("u1");
    EXPECT_EQ((std::vector{item.card_id, item.atk, item.hp, item.sp, item.star, item.level, item.exp}),
              (std::vector{10013, 99, 98, 0, 4, 8, 5}));
    EXPECT_EQ((std::vector{item.hero_skill, item.hero_skill_level, item.active_skill, item.active_skill_level,
                           item.max_grade, item.cost, item.color_level}),
              (std::vector{21, 6, 22, 0, 40, 4, 3}));
    EXPECT_EQ(item.name + item.race_id + item.description, "Stone2grey");
    // A card that the catalog does not know is still kept under its id.
    EXPECT_EQ(list.findItem("u2").card_id, 999);

    // Unlike the insertion above, this drops what the new list does not contain, here u2.
    store.ReplaceUserCards({row});
    EXPECT_EQ(listed(), Ids{"u1"});
    store.DeleteCardByUCardId("u9");
    EXPECT_EQ(log, Ids{"DeleteCardByUCardId u9"});
    EXPECT_EQ(list.getSize(), 1);
}

TEST_F(CardStore, NewCardsStartFromTheCatalog) {
    // The last argument is the level. The other values are those of the catalog, exp starts at 0,
    // and the assist skill level is 1 even though this card has no assist skill.
    const UserCardItem won = store.InsertUserCard("7", "10013", "u1", 2);
    EXPECT_EQ((std::vector{won.card_id, won.atk, won.hp, won.sp, won.star, won.level, won.exp, won.assist_skill_level}),
              (std::vector{10013, 11, 12, 13, 3, 2, 0, 1}));
    EXPECT_EQ(list.findItem("u1").name, "Stone");
    EXPECT_EQ(store.InsertUserCard("7", "1001", "u2", 0).star, 0);
    EXPECT_EQ(store.InsertUserCard("7", "", "u2", 0).card_id, 0);

    // A star given by the server wins over the catalog: u3 has none and gets 3, u4 keeps its 5. A
    // missing level becomes 0.
    store.InsertNewUserCards("7", {{{"ucard_id", "u3"}, {"card_id", "10013"}},
                                   {{"ucard_id", "u4"}, {"card_id", "10013"}, {"star", "5"}, {"level", "6"}}});
    EXPECT_EQ(listed(), (Ids{"u1", "u2", "u3", "u4"}));
    EXPECT_EQ((std::vector{list.getItem(2).star, list.getItem(2).level, list.getItem(3).star, list.getItem(3).level}),
              (std::vector{3, 0, 5, 6}));
}

TEST_F(CardStore, SpriteKnowsItsCard) {
    const Ref<FrontCard> drawn = store.initCard(FieldMap{{"ucard_id", "u1"}, {"card_id", "10013"}});
    // initCard hands over a reference that the caller owns, and Ref has taken one more. Giving the
    // first back leaves "drawn" as the sole holder, which the count of 1 confirms.
    drawn->release();
    EXPECT_EQ(drawn->getReferenceCount(), 1);
    EXPECT_EQ(drawn->ucardId + drawn->cardId + drawn->name, "u110013Stone");
    EXPECT_EQ((std::vector{drawn->atk, drawn->star, drawn->heroSkill.skillId, drawn->heroSkill.level, drawn->level,
                           drawn->baseAtk, drawn->maxGrade}),
              (std::vector{11, 3, 21, 1, 0, 0, 40}));

    store.getTotemsCards("10010");
    const Ref<FrontCard> page = store.initCard(store.totemCards["10010"]);
    page->release();
    EXPECT_EQ(page->see + page->name, "1Old Stone");
    EXPECT_EQ(page->heroSkill.level, 0);

    UserCardItem item = card("u1", 10013, 30, 4);
    item.active_skill = 5;
    item.active_skill_level = 2;
    // A sprite made from a list item takes its values from the item: maxGrade is the item's 30,
    // not the 40 of the catalog.
    const Ref<FrontCard> own = store.initCard(item);
    own->release();
    EXPECT_EQ(own->cardId + own->see, "10013");
    EXPECT_EQ((std::vector{own->level, own->maxGrade, own->activeSkill.skillId, own->activeSkill.level}),
              (std::vector{30, 30, 5, 2}));

    // The training badges go by the sprites of the card group, and only by fight cards.
    list.replaceAllItems({item, card("stone", 10030), card("scroll", 10010)});
    EXPECT_FALSE(list.hasGoldUpgrade({own}) || list.hasStarUpgrade({own}, {}) || list.hasSkillUpgrade({own}, {}));
    own->cardId = "15231";
    // The sprite now passes for a fight card. At level 30 of 30 a single stone and a single scroll
    // are enough to show both badges.
    EXPECT_TRUE(list.hasStarUpgrade({own}, {}) && list.hasSkillUpgrade({own}, {}));
    const Ids inGroups{"stone", "scroll"};
    // Cards that stand in a group are not material, so with both ids passed in nothing is left to
    // use.
    EXPECT_FALSE(list.hasStarUpgrade({own}, inGroups) || list.hasSkillUpgrade({own}, inGroups));
    // The star badge wants the level to equal maxGrade; 31 of 30 does not show it, and 29 shows
    // the gold badge instead.
    own->level = 31;
    EXPECT_FALSE(list.hasStarUpgrade({own}, {}));
    own->level = 29;
    EXPECT_TRUE(list.hasGoldUpgrade({own}));
}

TEST_F(CardStore, EveryCardGetsOneSprite) {
    const int before = Object::getLiveCount();
    list.replaceAllItems({card("u1", 10013), card("u2", 10010), card("u3", 10010)});
    store.changeCards();
    // The second run must not pile up sprites, so the count of live objects stays at three above
    // the start.
    store.changeCards();
    EXPECT_EQ(baseInfo.userCards.size(), 3u);
    EXPECT_EQ(Object::getLiveCount() - before, 3);
    store.removeCards();
    EXPECT_EQ(Object::getLiveCount(), before);
}

TEST_F(CardStore, SpritesComeOneAFrame) {
    // The sprites are made in the steps of the Director, which needs a running scene for that.
    Director::get().replaceScene(Scene::create());
    list.replaceAllItems({card("u1", 10013), card("u2", 10010)});
    store.changeCards();
    list.addItem(card("u3", 10010));
    store.waitChangeCards();
    const int before = Object::getLiveCount();
    // A weak reference does not keep the sprite alive, so it shows that the first step has
    // replaced u1 by a new one.
    const Weak<FrontCard> first = baseInfo.userCards["u1"];
    Director::get().step(0.03f);
    EXPECT_FALSE(first);
    EXPECT_EQ(store.changeIndex, 1);
    for (int frame = 0; frame < 3; frame++) Director::get().step(0.03f);
    EXPECT_EQ(baseInfo.userCards.size(), 3u);
    // u1 and u2 were exchanged one for one, and only u3 is an additional object.
    EXPECT_EQ(Object::getLiveCount() - before, 1);
    // Raising the total would make a run that is still scheduled go on to 4. The index stays at 3,
    // so the run has ended by itself.
    store.changeTotal = 9;
    Director::get().step(0.03f);
    EXPECT_EQ(store.changeIndex, 3);
    Director::get().clear();
}
