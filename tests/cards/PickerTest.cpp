// The card picker in the hands of a player, and passed on from screen to screen.

#include <gtest/gtest.h>

#include <algorithm>

#include "cards/CardBooking.h"
#include "cards/CardInfo.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "protocol/message.pb.h"
#include "support/Game.h"
#include "support/PickerScreen.h"

namespace {

// Drives the card picker through PickerScreen, which records the clicks and sales that the picker
// reports, and checks its lists, totals and questions. Tests first win the cards they need, then
// open a screen of some type, then tap or select. Sales are only recorded, so a test plays the
// server's part itself by calling removeCards() or bookLostCards(). After such a change the picker
// needs a moment to rebuild its list, hence the waits before the checks. Cards are looked up in
// baseInfo.userCards, the picker's list being a selection of them.
constexpr int PlaceBadge = 1801;

// The picker member is null until open() has run and then belongs to the screen opened last, so a
// test that opens a second screen must not expect it to speak for the first.
class PickerTest : public testing::Test {
protected:
    PickerTest() {
        game.launch();
        game.signIn();
        changeScene();
    }

    void changeScene() { game.goTo(NextScene::Guild); }
    PickerScreen* open(int type) {
        PickerScreen* screen = PickerScreen::open(type);
        game.wait(1);
        picker = screen->picker;
        return screen;
    }
    // A sale takes two calls more than the other types, showCard() and then TPtotalshow(1), before
    // its list and total can be checked.
    PickerScreen* openSale() {
        PickerScreen* screen = open(CardSelect::Sale);
        picker->showCard();
        picker->TPtotalshow(1);
        game.wait(1);
        return screen;
    }
    // Finds cards that the picker does not list, too. An id that the player does not own throws.
    static FrontCard* card(const std::string& ucardId) { return baseInfo.userCards.at(ucardId); }
    // Keeps the order in which the cards are shown, so the result can be compared with a team
    // place by place.
    std::vector<std::string> listed() {
        std::vector<std::string> ids;
        for (const FrontCard* card : picker->getShownCards()) ids.push_back(card->ucardId);
        return ids;
    }
    bool lists(const std::string& ucardId) { return std::ranges::count(listed(), ucardId) > 0; }
    // Selects without a finger, so the card need not be in view.
    void select(const std::string& ucardId) { card(ucardId)->selectMe(true, true, true); }
    /// A card that the player wins, and has trained to this level, or its skills.
    void win(const std::string& ucardId, const std::string& cardId, int level, int skillLevel = 1) {
        bookNewCard(cardId, ucardId);
        Response training;
        training.mutable_usercard()->set_id(ucardId);
        training.mutable_usercard()->set_cardid(cardId);
        training.mutable_usercard()->set_level(level);
        training.mutable_usercard()->set_heroskilllevel(skillLevel);
        training.mutable_usercard()->set_activeskilllevel(skillLevel);
        training.mutable_usercard()->set_assistskilllevel(skillLevel);
        // A card at level 0 with skills at 1 is left as it was won. Raising either one books a
        // training: win("skilled", "15111", 0, 3) changes the skills alone.
        if (level > 0 || skillLevel > 1) bookTrainedCard(ucardId, training, {});
        game.step();
    }

    Game game;
    CardSelect* picker = nullptr;
};

TEST_F(PickerTest, ForTrainingTheCurrentTeamComesFirst) {
    open(CardSelect::Training);
    EXPECT_EQ(listed(), baseInfo.groupCards[0]);
    EXPECT_TRUE(game.showsText("Your current team"));
    EXPECT_EQ(card("5000")->getPosition(), Point(52, 285));
    // The same x and 228 less in y: this card begins a later row of the grid.
    EXPECT_EQ(card("5006")->getPosition(), Point(52, 57));
    EXPECT_TRUE(card("5000")->selected);
    EXPECT_EQ(picker->previewCard->ucardId, "5000");

    game.tap(card("5003"));
    EXPECT_FALSE(card("5000")->selected);
    EXPECT_EQ(picker->previewCard->ucardId, "5003");
    EXPECT_EQ(picker->previewCard->detailValue, 3);
    game.tap(card("5003"));
    // A second tap takes the choice back, but the preview keeps showing the card.
    EXPECT_EQ(picker->selectNum, 0);
    EXPECT_EQ(picker->previewCard->ucardId, "5003");

    game.tapPicture("cardgroup/hero.png");
    game.wait(0.5f);
    // This tab goes by something other than the team: 5007 is listed without a badge, and 5001 is
    // not listed. Only the badge now tells who has a place.
    EXPECT_EQ(listed().front(), "5000");
    EXPECT_TRUE(lists("5007"));
    EXPECT_FALSE(lists("5001"));
    EXPECT_FALSE(game.showsText("Your current team"));
    EXPECT_TRUE(card("5000")->getChildByTag(PlaceBadge));
    EXPECT_FALSE(card("5007")->getChildByTag(PlaceBadge));
}

TEST_F(PickerTest, APlaceOfACardGroupIsFilledWithEveryTap) {
    PickerScreen* screen = open(CardSelect::Place);
    screen->places = {"5000", "5014"};
    // The places and the card to keep are set before the tab is chosen, as the list is made from
    // them: 5014 comes first and selected, while 5000, which holds another place, is left out.
    picker->keepCardId = "5014";
    picker->toTabItem(1);
    screen->moveCardSelect(false);
    game.wait(0.5f);
    EXPECT_EQ(listed().front(), "5014");
    EXPECT_TRUE(card("5014")->selected);
    EXPECT_FALSE(lists("5000"));
    // Selecting the kept card is the picker's own doing and must not reach the screen as a click.
    EXPECT_TRUE(screen->clicks.empty());

    game.tap(card("5007"));
    game.tap(card("5007"));
    // The second tap on the same card reports an empty id, which clears the place.
    EXPECT_EQ(screen->clicks, (std::vector<std::string>{"5007", ""}));
    // What the picker does not use is still the screen's.
    picker->toTabItem(1);
    EXPECT_FALSE(screen->pickerHidden);
    game.tapPicture("cardgroup/return.png");
    EXPECT_TRUE(screen->pickerHidden);
}

TEST_F(PickerTest, NewCardsOfAKindAreStackedTrainedOnesAreNot) {
    win("n1", "15111", 0);
    // Won between n1 and n2, so the stack of three cannot come from neighbours alone.
    win("skilled", "15111", 0, 3);
    for (const char* id : {"n2", "n3"}) win(id, "15111", 0);
    win("n4", "15111", 1);
    open(CardSelect::Training);
    EXPECT_FALSE(lists("n1"));
    picker->toTabItem(1);
    game.wait(0.5f);
    std::vector<int> counts;
    for (const FrontCard* card : picker->getShownCards())
        if (card->cardId == "15111") counts.push_back(card->count);
    // The trained n4 and the skilled card stand alone with 1 each, ahead of n1, n2 and n3 as one
    // stack of 3.
    EXPECT_EQ(counts, (std::vector{1, 1, 3}));
    EXPECT_EQ(card("skilled")->count, 1);
    EXPECT_TRUE(game.showsText("Rowan x3"));

    openSale();
    // For a sale the stack is taken apart, since cards are sold by their own ids.
    for (const char* id : {"n1", "n2", "n3"}) EXPECT_TRUE(lists(id));
    EXPECT_FALSE(game.showsText("Rowan x3"));
}

TEST_F(PickerTest, ValuableCardsAreSoldOnlyAfterAQuestion) {
    win("plain", "10910", 0);
    PickerScreen* screen = openSale();
    for (const std::string& placed : CardSelect::getKillCards()) EXPECT_FALSE(lists(placed));
    const std::string total = baseInfo.gameUserInfo.text("exp");

    // With nothing selected the button sells nothing.
    game.tapText("Sell");
    EXPECT_TRUE(screen->sales.empty());
    select("plain");
    EXPECT_EQ(picker->goldTotal, 30);
    game.tapText("Sell");
    EXPECT_EQ(screen->sales, std::vector<std::string>{"plain"});
    // The total returns to 0 with the sale itself, before an answer has come.
    EXPECT_EQ(picker->goldTotal, 0);

    game.tapPicture("common/selectborder.png");
    const int sold = picker->selectNum;
    // One tap on the border selects all shown cards of colour level 1, and the count is taken now
    // because selling clears the choice.
    EXPECT_EQ(sold, std::ranges::count(picker->getShownCards(), 1, &FrontCard::colorLevel));
    game.tapText("Sell");
    // Still only the plain card: the rest waits for the OK below, and the recorded sales then grow
    // to 1 + sold.
    EXPECT_EQ(screen->sales.size(), 1);
    game.wait(1);
    game.tapText("OK");
    EXPECT_EQ(int(screen->sales.size()), 1 + sold);

    // The server takes its time: until it has answered, nothing is gained and nothing gone.
    EXPECT_TRUE(game.showsText(total));
    EXPECT_TRUE(lists("plain"));
    // The new total is in place before the cards are removed, as the picker then shows 7777
    // instead of the old figure.
    baseInfo.gameUserInfo["exp"] = "7777";
    CardSelect::removeCards(screen->sales, true);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("7777"));
    EXPECT_FALSE(lists("plain"));
    EXPECT_FALSE(baseInfo.userCards.contains("plain"));

    game.tapPicture("common/close.png");
    EXPECT_FALSE(picker->isVisible());
    EXPECT_FALSE(game.showsText("7777"));
}

TEST_F(PickerTest, ACardThatMayBeWorthMoreThanItsGradeIsSoldOnlyAfterAQuestion) {
    win("plain", "10910", 0);
    win("skilled", "10910", 0, 2);
    win("of a newer game", "17110", 0);
    // The first two share a card id and differ only in their skills, so it is the training that
    // brings up the question.
    const struct {
        const char* ucardId;
        bool asks;
    } cases[] = {{"plain", false}, {"skilled", true}, {"of a newer game", true}};
    for (const auto& [ucardId, asks] : cases) {
        // A new screen for each case starts with no recorded sales, so an empty list means that
        // the question held the sale back.
        const PickerScreen* screen = openSale();
        select(ucardId);
        game.tapText("Sell");
        game.wait(1);
        EXPECT_EQ(game.showsText("OK"), asks) << ucardId;
        EXPECT_EQ(screen->sales.empty(), asks) << ucardId;
    }
}

TEST_F(PickerTest, MaterialIsChecked) {
    // A star of -1 marks a skill upgrade. The cost is the sum over the chosen cards even when the
    // choice is refused: 15110 costs 200 and 10030 costs 10000, which makes 10200 next to
    // mcardError1.
    const struct {
        int star;
        std::vector<std::string> chosen;
        const char* key;
        int rate;
        int cost;
    } cases[] = {
        {3, {"10030", "10040"}, "mcardNoError", 70, 20000},
        {4, {"10030", "10040"}, "mcardNoError", 40, 20000},
        {1, {"10030", "10040"}, "mcardNoError", 100, 20000},
        {2, {"15110"}, "mcardNoError", 80, 200},
        {2, {"15110", "10030"}, "mcardError1", 0, 10200},
        {2, {"10040", "10040", "10030"}, "mcardError2", 0, 30000},
        {2, {"15110", "10210"}, "mcardStarUpgradeSelectTip", 0, 400},
        {2, {}, "mcardStarUpgradeSelectTip", 0, 0},
        {-1, {"10010", "10020", "10020"}, "mcardError5", 0, 3000},
        {-1, {}, "mcardSkillUpgradeSelectTip", 0, 0},
        {-1, {"10010"}, "", 0, 1000},
    };
    for (const auto& [star, chosen, key, rate, cost] : cases) {
        for (size_t i = 0; i < chosen.size(); ++i) win("m" + std::to_string(i), chosen[i], 1);
        openSale();
        picker->type = CardSelect::Material;
        picker->materialCheck = star < 0 ? &CardSelect::validateSkillUpgrade : &CardSelect::validateStarUpgrade;
        // Equal to the highest cost in the table, so gold is no obstacle yet, and the 30000 case
        // shows that having exactly enough will do.
        baseInfo.gameUserInfo["game_gold"] = "30000";
        for (size_t i = 0; i < chosen.size(); ++i) select("m" + std::to_string(i));
        // Set after the selecting, because choosing a card replaces the preview. It is a copy, so
        // the star does not stick to the player's own card.
        picker->previewCard = make<FrontCard>(card("5000"), false);
        picker->previewCard->star = star;
        EXPECT_EQ(picker->goldTotal, cost) << key;
        EXPECT_TRUE(game.showsText(std::to_string(cost)));
        std::string found;
        const bool valid = star < 0 ? picker->validateSkillUpgrade(found) : picker->validateStarUpgrade(found);
        EXPECT_EQ(found, key);
        // Success looks different in the two checks: a star upgrade reports mcardNoError, a skill
        // upgrade leaves the text empty.
        EXPECT_EQ(valid, found.empty() || found == "mcardNoError") << key;
        EXPECT_EQ(picker->successRate, rate) << key << " with star " << star;
        // One coin short. Every case now gives mcardError4, even those refused for another reason
        // above, so gold is looked at before the choice. An empty choice costs 0 and is tried with
        // -1.
        baseInfo.gameUserInfo["game_gold"] = std::to_string(cost - 1);
        EXPECT_FALSE(picker->validateStarUpgrade(found));
        EXPECT_EQ(found, "mcardError4");
        picker->previewCard = nullptr;
        // The longest choice has three cards, so these ids cover each case and are free again for
        // the next one.
        bookLostCards({"m0", "m1", "m2"});
        game.step();
    }
}

TEST_F(PickerTest, ATrainedCardKeepsItsSkillsAndItsPlaceInView) {
    open(CardSelect::Training);
    UserCardItem trained = UserCardInfo::getInstance()->findItem("5004");
    trained.assist_skill_level = 6;
    // findItem() gave a copy, so the raised skill has to be written back before the card is
    // exchanged.
    UserCardInfo::getInstance()->addItem(trained);
    Ref<FrontCard> sprite = make<FrontCard>(card("5004"), false);
    sprite->level = 9;
    // Old and new share one id, so the old card goes first. Removing by id after adding would hit
    // the new one.
    CardSelect::removeCard("5004");
    EXPECT_FALSE(lists("5004"));
    CardSelect::addCard(sprite, true);
    CardSelect::setCurrentCard("5004");
    game.wait(0.5f);
    // The new sprite brings its level, but the stored skill of 6 must survive the exchange.
    EXPECT_EQ(UserCardInfo::getInstance()->findItem("5004").assist_skill_level, 6);
    EXPECT_EQ(picker->previewCard->ucardId, "5004");
    EXPECT_TRUE(card("5004")->selected);
    EXPECT_EQ(card("5004")->level, 9);
    EXPECT_TRUE(card("5004")->getChildByTag(PlaceBadge));
    EXPECT_TRUE(game.showsText("LV 9"));
}

TEST_F(PickerTest, WhatIsChosenStaysWhenOtherCardsGo) {
    open(CardSelect::Training);
    game.tap(card("5003"));
    // The loss of a card that was not chosen makes the list anew, and the choice has to come
    // through that.
    bookLostCards({"5021"});
    game.wait(0.5f);
    EXPECT_TRUE(card("5003")->selected);
    EXPECT_EQ(picker->previewCard->ucardId, "5003");

    PickerScreen* screen = open(CardSelect::Place);
    screen->places = {"5014"};
    picker->keepCardId = "5014";
    picker->toTabItem(1);
    screen->moveCardSelect(false);
    game.wait(0.5f);
    game.tap(card("5007"));
    // The test acts for the screen here: 5007 now holds the place, while keepCardId still names
    // 5014. The rebuilt list must follow the place.
    screen->places = {"5007"};
    bookLostCards({"5022"});
    game.wait(0.5f);
    EXPECT_TRUE(card("5007")->selected);
    game.tap(card("5014"));
    EXPECT_EQ(screen->clicks, (std::vector<std::string>{"5007", "5014"}));

    screen = openSale();
    game.tap(card("5020"));
    // The price of 5020 alone, as it is the only card chosen so far. What the next two add is the
    // total that must remain once it is gone.
    const int lost = picker->goldTotal;
    game.tap(card("5018"));
    game.tap(card("5019"));
    const int left = picker->goldTotal - lost;
    bookLostCards({"5020"});
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText(std::to_string(left)));
    EXPECT_EQ(picker->previewCard->ucardId, "5019");
    game.tapText("Sell");
    game.wait(1);
    game.tapText("OK");
    EXPECT_EQ(screen->sales, (std::vector<std::string>{"5018", "5019"}));
}

TEST_F(PickerTest, ASaleLeavesTheListWhereItIs) {
    // Thirty cards make the list long enough to scroll well past 100.
    for (int i = 0; i < 30; ++i) win("w" + std::to_string(i), "10910", 0);
    const PickerScreen* screen = openSale();
    auto* list = stage::find<BarScrollView>(picker);
    stage::drag({400, 200}, {400, 420}, 10);
    game.wait(1);
    const float scrolled = list->getScrolled();
    EXPECT_GT(scrolled, 100);
    select("w5");
    game.tapText("Sell");
    bookLostCards(screen->sales);
    game.wait(0.5f);
    EXPECT_FALSE(lists("w5"));
    // Compared exactly: rebuilding the list after the sale must not shift it at all.
    EXPECT_EQ(list->getScrolled(), scrolled);
}

TEST_F(PickerTest, AllOfAGradeStayTickedWhenOneOfThemGoes) {
    for (const char* id : {"b1", "b2", "b3"}) win(id, "10910", 0);
    openSale();
    game.tap(stage::findTag(CardSelect::SelectBButton, picker));
    const int chosen = picker->selectNum;
    bookLostCards({"b2"});
    game.wait(0.5f);
    EXPECT_EQ(picker->selectNum, chosen - 1);
    // The button keeps its tick for the two cards that are left, so the next tap clears the choice
    // instead of selecting the grade again.
    EXPECT_TRUE(stage::findPicture("common/select.png", picker));
    game.tap(stage::findTag(CardSelect::SelectBButton, picker));
    EXPECT_EQ(picker->selectNum, 0);
}

TEST_F(PickerTest, GoesFromScreenToScreenAndKeepsNothingOfTheLast) {
    PickerScreen* first = openSale();
    select("5020");
    game.tapText("Sell");
    game.wait(1);
    EXPECT_TRUE(game.showsText("OK"));
    // Keeps the first screen alive after its scene has gone, since its clicks are read at the end.
    Ref<Node> alive = first;
    open(CardSelect::Training);
    // The question was never answered. It has to go with its screen, or an OK would sell cards on
    // behalf of a screen that is no longer shown.
    EXPECT_FALSE(game.showsText("OK"));
    EXPECT_EQ(picker->getParent()->getChildByTag(CardSelect::Tag), picker);
    EXPECT_EQ(listed(), baseInfo.groupCards[0]);

    // The next one may come while this screen still fades.
    changeScene();
    // The picker outlives the scene, so it must let go of the screen that owned it. The removal
    // below then runs without an owner.
    EXPECT_EQ(picker->ownerLayer.get(), nullptr);
    CardSelect::removeCards({"5020"}, true);
    open(CardSelect::Place);
    game.tap(card("5007"));
    EXPECT_TRUE(first->clicks.empty());
}

TEST_F(PickerTest, AnotherPlayerFindsOnlyTheirOwnCards) {
    open(CardSelect::Training);
    // Held here so that the card can still be examined after the picker has dropped it.
    const Ref<FrontCard> old = card("5000");
    // The session is lost in the middle of a screen, without a farewell.
    UserCardInfo::getInstance()->deleteItem("5000");
    CardBase::getInstance()->changeCards();
    picker->initCard();
    picker->toTabItem(1);
    // The list is built over several steps, so the tab asked for above takes effect only once
    // listBuilt is set.
    game.waitUntil("the list", [&] { return picker->listBuilt; });
    game.wait(0.5f);
    EXPECT_EQ(old->getParent(), nullptr);
    EXPECT_EQ(old->picker, nullptr);
    EXPECT_TRUE(lists("5007"));
    EXPECT_FALSE(lists("5000"));

    UserCardInfo::getInstance()->clear();
    CardBase::getInstance()->changeCards();
    picker->initCard();
    // An empty collection must finish building as well, otherwise this wait would not end. The
    // card won afterwards shows that the list still fills from nothing.
    game.waitUntil("the empty list", [&] { return picker->listBuilt; });
    open(CardSelect::Training);
    win("first", "15110", 0);
    picker->toTabItem(1);
    EXPECT_EQ(listed(), std::vector<std::string>{"first"});
}

TEST_F(PickerTest, TheTutorialFindsCardsOutOfSight) {
    for (int i = 0; i < 30; ++i) win("w" + std::to_string(i), "15111", 1);
    win("low", "15310", 1);
    open(CardSelect::Training);
    // No card whose id begins with 107 is in this list, and the answer is a fixed point instead of
    // a failure.
    EXPECT_EQ(picker->getCardCP("107"), CardSelect::Nowhere);
    picker->toTabItem(3);
    game.wait(0.5f);
    // Finds 15310 by the beginning of its id and scrolls it into view, so the point returned can
    // be tapped.
    const Point point = picker->getCardCP("153");
    EXPECT_GT(point.y, 20);
    EXPECT_LT(point.y, 520);
    game.wait(0.2f);
    game.tap(point);
    EXPECT_EQ(picker->currentCard->ucardId, "low");

    card("w7")->level = card("w7")->maxGrade;
    card("5004")->level = card("5004")->maxGrade;
    // Takes the full card id and accepts only cards at their highest grade, which w7 has just been
    // given. For 15112 there is none.
    EXPECT_NE(picker->getMaxLevelCard("15111"), CardSelect::Nowhere);
    EXPECT_NE(picker->getMaxLevelCard(card("5004")->cardId), CardSelect::Nowhere);
    EXPECT_EQ(picker->getMaxLevelCard("15112"), CardSelect::Nowhere);
}

TEST_F(PickerTest, ATapWhileTheListIsBuiltIsRemembered) {
    PickerScreen* screen = open(CardSelect::Place);
    // Puts the picker back into the unfinished state by hand. The tab is then remembered: a notice
    // shows and the picker stays hidden until listBuilt is true again.
    picker->listBuilt = false;
    picker->toTabItem(2);
    game.wait(1.5f);
    EXPECT_TRUE(game.showsText("Your cards are still being sorted."));
    EXPECT_TRUE(screen->pickerHidden);
    picker->listBuilt = true;
    game.wait(0.5f);
    EXPECT_FALSE(screen->pickerHidden);
    EXPECT_TRUE(lists("5009"));
}

}  // namespace
