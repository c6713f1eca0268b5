// A card is trained, from the choice in the picker to the card that comes back.

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/FrontCard.h"
#include "cards/CardBooking.h"
#include "cards/CardInfo.h"
#include "cards/CardSelect.h"
#include "cards/CardService.h"
#include "cards/SkillShow.h"
#include "cards/SkillSprite.h"
#include "data/UserCardInfo.h"
#include "frame/app/FactorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "server/Cards.h"
#include "support/Game.h"
#include "training/LevelFail.h"
#include "training/NeedInfo.h"
#include "training/TrainPopLayer.h"
#include "training/TrainService.h"

namespace {

// Trainings are started in the pop-up and then checked where their result must agree: in the
// request, in the stored items, in the live cards of baseInfo and on the labels. Several tests
// hold an answer back until the client has stopped waiting, and let it in later to see what it may
// still change. This point is where a message box is closed with a tap.
constexpr Point MessageClose(804, 452);

// The constructor only launches the game and does not sign in, so that a test can first change the
// world on the server. The usual order is own(), open(), toTab(), confirm(), finish(). The pointer
// training is null until train() has found the pop-up, and press(), shows() and whatever builds on
// them need it.
class TrainingTest : public testing::Test {
protected:
    TrainingTest() { game.launch(); }

    /// Velma owns these cards besides her card groups.
    void own(const std::vector<std::pair<const char*, int>>& cards) {
        game.server.visit([&](World& world) {
            // Whatever lies behind the first 14 cards is dropped, so the new ids can be foretold:
            // with 14 cards in place the next is 14 - 13, or m1. It sits at world.cards[14], m2 at
            // world.cards[15].
            world.cards.resize(14);
            for (const auto& [cardId, level] : cards) {
                protocol::UserCard card;
                card.set_id("m" + std::to_string(world.cards.size() - 13));
                card.set_userid("1001");
                setCard(card, cardId, level);
                // With all skills at 1, cards of the same id and level are alike and share one row
                // of the list, such as "Skill Scroll x 2".
                card.set_heroskilllevel(1);
                card.set_activeskilllevel(1);
                card.set_assistskilllevel(1);
                world.cards.push_back(card);
            }
        });
    }
    void enter() {
        game.signIn();
        game.goTo(NextScene::Train);
        game.wait(1);
    }
    // The card must be in baseInfo.userCards by then, as at() throws otherwise. It is chosen
    // directly and not by a tap, so its place in the picker does not matter.
    void open(const std::string& ucardId) {
        enter();
        baseInfo.userCards.at(ucardId)->selectMe(true, true, true);
        game.step();
        train();
    }
    /// The card that is chosen.
    void train() {
        game.tapText("Train");
        game.wait(1);
        training = static_cast<TrainPopLayer*>(stage::findTag(1024));
        ASSERT_TRUE(training);
    }
    void press(int button) { game.tap(stage::findTag(button, training)); }
    void toTab(int tab) {
        press(tab);
        game.wait(1);
    }
    /// Until the player can go on.
    void finish() {
        // The NoTouchLayer lies over the screen while a training runs. Without this first wait the
        // loop could end before the layer has even come up.
        game.wait(0.5f);
        game.waitUntil("the end of the training", [] { return !stage::find<NoTouchLayer>(); });
        game.wait(0.5f);
    }
    void confirm() {
        press(TrainPopLayer::BTN_CONFIRM);
        game.wait(0.5f);
    }
    bool shows(const std::string& text) { return stage::findText(text, training) != nullptr; }
    // These are the trainings that use up material. Levels bought with experience go out as 4, 418
    // and are counted apart.
    std::vector<Request> getRequests() { return game.server.getRequests(4, 401); }
    // Returns a copy of the stored record, so it must be called again after a training to see new
    // values. For a card that is gone the copy is empty.
    static UserCardItem item(const std::string& ucardId) { return UserCardInfo::getInstance()->findItem(ucardId); }

    Game game;
    TrainPopLayer* training = nullptr;
};

TEST_F(TrainingTest, LevelsAreBoughtWithExperience) {
    // The first levels cost 200 each here, so 700 buys three: 6 + 3 = 9 for 600, and 100 is left.
    game.server.visit([](World& world) { world.player.set_cardexp(700); });
    open("5001");  // a guard of level 6; the highest is 10
    EXPECT_TRUE(shows("7"));
    // One level is the least that can be bought, so Minus leaves the price at 200.
    press(TrainPopLayer::BTN_MINUS);
    EXPECT_TRUE(shows("200"));
    press(TrainPopLayer::BTN_MAX);
    EXPECT_TRUE(shows("600"));
    press(TrainPopLayer::BTN_PLUS);  // there is no experience for a fourth
    EXPECT_TRUE(shows("9"));
    const int skill = item("5001").active_skill_level;
    confirm();
    finish();
    const Request request = game.server.getRequests(4, 418).at(0);
    EXPECT_EQ(request.usercard().id(), "5001");
    EXPECT_EQ(request.usercard().gold(), 600);
    EXPECT_EQ(item("5001").level, 9);
    EXPECT_EQ(item("5001").active_skill_level, skill);
    EXPECT_EQ(baseInfo.userCards.at("5001")->level, 9);
    EXPECT_TRUE(shows("100"));  // experience that is left
    // The picker holds a preview card of its own, which has to follow the new level too.
    EXPECT_EQ(CardSelect::getInstance(CardSelect::Training)->previewCard->level, 9);
}

TEST_F(TrainingTest, AtItsHighestLevelThereIsNothingToBuy) {
    // world.cards[0] is the card 5000. Level 10 is the highest for 15110, and it is also what a
    // new star asks for.
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    EXPECT_TRUE(shows("Highest level reached."));
    press(TrainPopLayer::BTN_CONFIRM);
    // One label belongs to the tab and the second is the message that the press brings. They are
    // counted before the wait, so the message cannot depend on a server's answer.
    EXPECT_EQ(stage::collect(stage::isText("Highest level reached.")).size(), 2u) << "an answer at once";
    game.wait(1);
    EXPECT_EQ(game.countRequests(4, 418), 0);
}

TEST_F(TrainingTest, AStarNeedsTheHighestLevelAndTheSameCard) {
    own({{"15110", 1}, {"15210", 1}, {"10030", 0}, {"10040", 0}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    // The head card is kept by its card id, which a star changes from 15110 to 15111, so this
    // value has to change along with it.
    baseInfo.headCardId = "15110";
    toTab(TrainPopLayer::BTN_STAR_UPGRADE);
    // Only m1 has the card id of the card in training. m2, a 15210, is no material for a star.
    EXPECT_TRUE(shows("Rowan x 1"));
    EXPECT_FALSE(shows("Elara x 1"));

    // Dust takes its tear along, and does not let go of it.
    game.tapText("Star Dust x 1");
    EXPECT_TRUE(shows("20000"));
    game.tapText("Star Tear x 1");
    EXPECT_TRUE(shows("20000"));
    EXPECT_TRUE(game.showsText("Star Dust only works beside a Star Tear."));
    // Choosing the same card takes the place of dust and tear together, and their price of 20000
    // goes with them.
    game.tapText("Rowan x 1");
    EXPECT_FALSE(shows("20000"));

    confirm();
    game.waitForText("This material is valuable, and will be used up. Train with it all the same?");
    // Until the question is answered nothing may have been sent, as the material could not be had
    // back.
    EXPECT_TRUE(getRequests().empty());
    game.wait(0.5f);
    game.tapText("OK");
    finish();
    ASSERT_EQ(getRequests().size(), 1);
    EXPECT_EQ(getRequests()[0].usedusercard(0).id(), "m1");
    EXPECT_EQ(item("5000").card_id, 15111);
    // Used material has to leave both stores, the items in UserCardInfo and the live cards in
    // baseInfo.
    EXPECT_TRUE(item("m1").isEmpty());
    EXPECT_FALSE(baseInfo.userCards.contains("m1"));
    EXPECT_EQ(baseInfo.headCardId, "15111");
    EXPECT_TRUE(shows("1 star"));
    EXPECT_FALSE(shows("Rowan x 1"));
}

TEST_F(TrainingTest, MaterialCanBeLookedAtBeforeItIsUsedUp) {
    // Cards of unequal level do not share a row, so these six make six rows, enough for the list
    // to scroll.
    own({{"15110", 1}, {"15110", 2}, {"15110", 3}, {"15110", 4}, {"15110", 5}, {"15110", 6}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    const auto closeByTap = [this] {
        game.wait(1);
        game.tap(Point(60, 320));
        game.wait(0.5f);
    };
    for (const int tab : {TrainPopLayer::BTN_STAR_UPGRADE, TrainPopLayer::BTN_SKILL_UPGRADE}) {
        SCOPED_TRACE(tab);
        toTab(tab);
        auto* list = stage::find<BarScrollView>(training);
        const std::vector<FrontCard*> cards = stage::findAll<FrontCard>(list);
        ASSERT_EQ(cards.size(), 6u);
        // The mark is not part of the card but lies beside it in the row, so the search begins at
        // the card's parent.
        const auto isChosen = [](const FrontCard* card) {
            return stage::findPicture("cards/selectcard.png", card->getParent()) != nullptr;
        };

        // A row has three targets: the card opens its details, the skill opens its description,
        // and only the rest of the row, here its text, chooses it.
        game.tap(cards[1]);
        ASSERT_TRUE(stage::find<CardInfo>());
        EXPECT_EQ(stage::find<CardInfo>()->getCard()->ucardId, cards[1]->ucardId);
        closeByTap();
        game.tap(stage::find<SkillSprite>(cards[1]->getParent()));
        EXPECT_TRUE(stage::find<SkillShow>());
        closeByTap();
        EXPECT_TRUE(isChosen(cards[0])) << "a look is no choice";
        game.tap(stage::findText("Rowan x 1", cards[1]->getParent()));
        EXPECT_TRUE(isChosen(cards[1]));

        const Point top = list->getContentOffset();
        // The drag begins on a card on purpose: it must scroll the list and not be swallowed by
        // the card's own touch handling.
        const Point start = stage::centerOf(cards[1]);
        stage::drag(start, start + Point(0, 100));
        game.wait(1);
        EXPECT_GT(list->getContentOffset().y, top.y);
        // Moved by 130, the first row is out of view while its nodes still exist. Taps at their
        // place must open nothing, and the choice of the second row must stay.
        list->setContentOffset(top + Point(0, 130), false);
        game.tap(cards[0]);
        game.tap(stage::find<SkillSprite>(cards[0]->getParent()));
        EXPECT_FALSE(stage::find<CardInfo>() || stage::find<SkillShow>()) << "scrolled by, and scrolled away";
        EXPECT_TRUE(isChosen(cards[1]));
    }
}

TEST_F(TrainingTest, TheListClosesUpWhereMaterialWasUsedUp) {
    own({{"15110", 1}, {"15110", 2}, {"15110", 3}, {"15110", 4}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    enter();
    game.tapPicture("cardgroup/hero.png");
    game.wait(1);
    // This is the picker's list, taken before the pop-up brings lists of its own. The same pointer
    // is used again once the training is over.
    auto* list = stage::find<BarScrollView>();
    const float height = list->getContentSize().height;
    train();
    toTab(TrainPopLayer::BTN_STAR_UPGRADE);
    confirm();
    game.tapText("OK");
    finish();
    ASSERT_LT(list->getContentSize().height, height);
    // The offset that shows the top depends on the height of the content. When a row goes, the
    // list has to be set to the new value, since the old one would no longer be its top.
    EXPECT_EQ(list->getContentOffset().y, list->minContainerOffset().y) << "it was at its top";
}

TEST_F(TrainingTest, ASecondTapIsForTheTrainingThatWasOnShow) {
    own({{"15110", 0}, {"10010", 0}});
    // This is enough for both purchases, so a second request cannot be missing for want of
    // experience.
    game.server.visit([](World& world) { world.player.set_cardexp(7000); });
    open("5001");
    const std::pair<int, int> trainings[] = {{TrainPopLayer::BTN_GOLD_UPGRADE, 418},
                                             {TrainPopLayer::BTN_SKILL_UPGRADE, 401}};
    for (const auto& [tab, command] : trainings) {
        SCOPED_TRACE(command);
        toTab(tab);
        press(TrainPopLayer::BTN_CONFIRM);
        game.waitUntil("the training", stage::shows<NoTouchLayer>);
        game.waitUntil("its end", [] { return !stage::find<NoTouchLayer>(); });
        game.wait(0.2f);
        // This tap comes only 0.2 seconds after the end and must send nothing, so the count stays
        // at 1. After one more second the same tap counts again and starts the second training.
        press(TrainPopLayer::BTN_CONFIRM);
        game.wait(1);
        EXPECT_EQ(game.countRequests(4, command), 1);
        press(TrainPopLayer::BTN_CONFIRM);
        finish();
        EXPECT_EQ(game.countRequests(4, command), 2);
    }
}

TEST_F(TrainingTest, WhatIsChosenStaysWhenAnotherCardComes) {
    own({{"15110", 0}});
    game.server.visit([](World& world) { world.player.set_cardexp(7000); });
    open("5001");
    // The second level raises the price from 200 to 400. The card that arrives next must not set
    // the number back to one level.
    press(TrainPopLayer::BTN_PLUS);
    EXPECT_TRUE(shows("400"));
    bookNewCard("10010", "s1");
    game.wait(1);
    EXPECT_TRUE(shows("400"));

    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    // By now the scroll s1 is in the list as well. Rowan is chosen in its place, and this choice
    // has to outlast the arrival of the seal s2, as the request for m1 shows in the end.
    game.tapText("Rowan x 1");
    EXPECT_TRUE(shows("100"));
    bookNewCard("10020", "s2");
    game.waitForText("Skill Seal x 1");
    game.wait(0.5f);
    EXPECT_TRUE(shows("100"));
    confirm();
    finish();
    EXPECT_EQ(getRequests().at(0).usedusercard(0).id(), "m1");
}

TEST_F(TrainingTest, AScrollKeepsItsSealWhenAnotherCardComes) {
    own({{"10010", 0}, {"10020", 0}});
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    // The scroll is chosen when the tab opens and promises 90%. Its seal brings that to 100%, so
    // the number tells whether both are still chosen.
    EXPECT_TRUE(shows("90%"));
    for (const char* last : {"Skill Seal x 1", "Skill Scroll x 1"}) {
        SCOPED_TRACE(last);
        game.tapText(last);  // the scroll can't be let go of beside its seal
        // The label doubles as the id of the new card, which only has to be different in each
        // round.
        bookNewCard("15110", last);
        game.wait(1);
        EXPECT_TRUE(shows("100%"));
    }
    confirm();
    finish();
    EXPECT_EQ(getRequests().at(0).usedusercard_size(), 2);
}

TEST_F(TrainingTest, WhatSheHasLetGoOfIsNotChosenAgainWhenAnotherCardComes) {
    own({{"10010", 0}});
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    // The scroll was chosen by the tab itself, and this tap lets go of it. When the next card
    // makes the list new, the first choice must not be made once more.
    game.tapText("Skill Scroll x 1");
    EXPECT_FALSE(shows("90%"));
    bookNewCard("10020", "s1");
    game.waitForText("Skill Seal x 1");
    game.wait(0.5f);
    EXPECT_FALSE(shows("90%"));
}

TEST_F(TrainingTest, ALongListIsReadyForUseAtOnce) {
    std::vector<std::pair<const char*, int>> unlike;
    // Three cards at ten levels each give 30 rows, none of which can be joined.
    for (const char* cardId : {"15110", "15111", "15112"})
        for (int level = 0; level < 10; ++level) unlike.emplace_back(cardId, level);
    own(unlike);
    open("5000");
    // toTab() would wait a whole second and so hide a list that is slow to build. Here the choice
    // must be ready after 0.3 seconds.
    press(TrainPopLayer::BTN_SKILL_UPGRADE);
    game.wait(0.3f);
    confirm();
    finish();
    EXPECT_EQ(getRequests().size(), 1);
}

TEST_F(TrainingTest, ACardWhoseFamilyGoesNoFurtherIsPromisedNoStar) {
    own({{"10030", 0}, {"10920", 0}});
    // The family of 10920 ends with 10923, so no next card exists, whatever the level. Neither the
    // tear nor another Finn may be offered for a star.
    game.server.visit([](World& world) { setCard(world.cards[0], "10923", 60); });
    open("5000");
    toTab(TrainPopLayer::BTN_STAR_UPGRADE);
    EXPECT_TRUE(shows("It has all its stars."));
    EXPECT_FALSE(shows("Star Tear x 1") || shows("Finn x 1"));
    confirm();
    EXPECT_TRUE(game.showsText("Choose some material first."));

    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    EXPECT_TRUE(shows("Finn x 1"));
    EXPECT_TRUE(shows("90%"));
    EXPECT_FALSE(shows("S")) << "there is no such Finn";
    const int skill = item("5000").active_skill_level;
    confirm();
    finish();
    EXPECT_EQ(item("5000").card_id, 10923);
    // Finn is still good for a skill: the level of the active skill rises by one while the card id
    // stays the same.
    EXPECT_EQ(item("5000").active_skill_level, skill + 1);
}

TEST_F(TrainingTest, AStarIsASuccessAmongTheSkillsToo) {
    own({{"15110", 1}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    // The same card at its highest level gives a star on this tab as well, and the tab has to say
    // so beforehand.
    EXPECT_TRUE(shows("1 star"));
    confirm();
    game.tapText("OK");
    finish();
    EXPECT_EQ(item("5000").card_id, 15111);
    // The new star alone makes this training a success, so the layer for a failed one must not
    // come up.
    EXPECT_FALSE(stage::shows<LevelFail>());
}

TEST_F(TrainingTest, EverySkillThatIsPromisedIsLearned) {
    own({{"15110", 1}, {"15110", 2}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    // Each case uses up one of the two Rowans, so a further case would need a further card in
    // own().
    const struct {
        const char* ucardId;
        int tab;
        int skills;  ///< that the card has in common with Rowan
    } cases[] = {{"5001", TrainPopLayer::BTN_SKILL_UPGRADE, 1}, {"5000", TrainPopLayer::BTN_STAR_UPGRADE, 3}};
    for (const auto& [ucardId, tab, skills] : cases) {
        SCOPED_TRACE(ucardId);
        const auto countLevels = [&] {
            const UserCardItem card = item(ucardId);
            return card.hero_skill_level + card.active_skill_level + card.assist_skill_level;
        };
        const int before = countLevels();
        // Changes the card in the pop-up that is already open, so both cases run without going
        // back to the picker.
        training->cardClick(ucardId);
        toTab(tab);
        const auto isPromise = [](StrokeLabel* label) { return label->getText() == "90%"; };
        // Each skill that can be learned has a 90% label of its own, so the number of labels is
        // the number of skills promised. The sum of the three skill levels must then grow by just
        // that number.
        EXPECT_EQ(std::ranges::count_if(stage::findAll<StrokeLabel>(training), isPromise), skills);
        confirm();
        game.tapText("OK");
        finish();
        EXPECT_EQ(countLevels(), before + skills);
    }
}

TEST_F(TrainingTest, ACardThatIsGoneWhileItsMaterialIsListedNeedsNone) {
    std::vector<std::pair<const char*, int>> like;
    std::vector<std::string> sold{"5000"};
    // Twenty unequal levels make twenty rows, a list long enough to be still in the making when
    // its card goes. All of them are sold along with 5000.
    for (int level = 1; level <= 20; ++level) {
        like.emplace_back("15110", level);
        sold.push_back("m" + std::to_string(level));
    }
    own(like);
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    open("5000");
    game.server.hold(4, 1013);
    CardService* service = CardService::getInstance();
    ASSERT_TRUE(service->sellCards("1001", sold));
    // Marks the service as idle although its request is still held, so that the pop-up can be
    // used. The answer is worked through later all the same.
    service->setRun(false);
    press(TrainPopLayer::BTN_STAR_UPGRADE);
    // After three steps the listing has begun and its first row is there. The sale must then clear
    // what has been listed, as nothing is left to train.
    game.step(3);
    EXPECT_TRUE(shows("Rowan x 1"));
    game.server.release(4, 1013);
    game.waitUntil("the late answer", [] { return !baseInfo.userCards.contains("5000"); });
    game.wait(1);
    EXPECT_FALSE(shows("Rowan x 1"));
}

TEST_F(TrainingTest, AFailedTrainingUsesTheMaterialAndLeavesFragments) {
    own({{"10010", 0}});
    // The card comes back just as the server has it, with nothing gained, and with 2 fragments
    // beside it. This is how the client learns of a failure.
    game.server.answer(4, 401, [](World& world, const Request& request, Response& reply) {
        for (const protocol::UserCard& card : world.cards)
            if (card.id() == request.usercard().id()) *reply.mutable_usercard() = card;
        reply.set_queenfragment(2);
    });
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    EXPECT_TRUE(shows("90%"));
    confirm();
    game.waitForText("x 2");
    EXPECT_TRUE(game.showsText("The material left some fragments."));
    finish();
    EXPECT_TRUE(item("m1").isEmpty());
    game.tap(Point(568, 320));
    game.wait(1);
    EXPECT_FALSE(game.showsText("x 2"));
    // The only scroll is used up by the failure as well, so this press finds no material and sends
    // nothing.
    confirm();
    EXPECT_EQ(getRequests().size(), 1);
}

TEST_F(TrainingTest, EqualMaterialIsUsedOneAfterTheOther) {
    own({{"10010", 0}, {"10010", 0}, {"10010", 0}, {"10010", 0}});
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    const int before = item("5000").hero_skill_level;
    confirm();
    game.waitForText("How many?");
    game.wait(0.5f);
    // One tap raises the number from 1 to 2. Each scroll goes out in a request of its own, m1 and
    // then m2, which leaves 4 - 2 = 2 in the row.
    game.tapPicture("store/plus.png");
    game.tapText("OK");
    game.waitUntil("both", [this] { return getRequests().size() == 2; });
    finish();
    EXPECT_EQ(item("5000").hero_skill_level, before + 2);
    EXPECT_EQ(getRequests()[1].usedusercard(0).id(), "m2");
    EXPECT_TRUE(shows("Skill Scroll x 2"));
}

TEST_F(TrainingTest, ACardWithATrainedSkillGoesLastAndOnlyAfterAQuestion) {
    own({{"15110", 0}, {"15110", 0}, {"15110", 0}});
    // Index 15 is m2. Its trained skill makes it unlike the others, so m1 and m3 share the row
    // "Rowan x 2" and m2 stands alone below them.
    game.server.visit([](World& world) { world.cards[15].set_assistskilllevel(3); });
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    const struct {
        const char* row;
        const char* question;
    } cases[] = {{"Rowan x 1", "This material is valuable, and will be used up. Train with it all the same?"},
                 {"Rowan x 2", "How many?"}};
    EXPECT_GT(stage::centerOf(stage::findText("Rowan x 2")).y, stage::centerOf(stage::findText("Rowan x 1")).y);
    for (const auto& [row, question] : cases) {
        game.tapText(row);
        confirm();
        game.waitForText(question);
        game.wait(0.5f);
        // The question is the last pop-up on the stage. Closing it instead of answering means no,
        // so neither row may lead to a request.
        game.tap(stage::findPicture("common/close.png", stage::findAll<BasicPopLayer>().back()));
        game.wait(0.5f);
    }
    EXPECT_TRUE(getRequests().empty());
}

TEST_F(TrainingTest, ARunEndsWhenThereIsNothingLeftToLearn) {
    own({{"10010", 0}, {"10010", 0}, {"10010", 0}});
    // Only one skill level is left to gain, 9 to 10. However many scrolls Max asks for, the run
    // has to stop after the first and spare the others.
    game.server.visit([](World& world) {
        world.cards[0].set_heroskilllevel(9);
        world.cards[0].set_activeskilllevel(10);
        world.cards[0].set_assistskilllevel(10);
    });
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    confirm();
    game.wait(0.5f);
    game.tapPicture("store/max.png");
    game.tapText("OK");
    finish();
    EXPECT_EQ(getRequests().size(), 1);
    EXPECT_EQ(item("5000").hero_skill_level, 10);
    EXPECT_EQ(item("5000").active_skill_level, 10);
}

TEST_F(TrainingTest, APaidTrainingCountsWhateverBecomesOfThePopUp) {
    own({{"10010", 0}});
    open("5000");
    const int skill = item("5000").hero_skill_level;
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    game.server.hold(4, 401);
    confirm();
    // The client stops waiting while the server still holds the paid training. The late answer
    // must then raise the skill, take the price and the scroll, and bring the open pop-up up to
    // date.
    game.waitUntil("it to be given up", [] { return !TrainService::bRun; });
    game.server.release(4, 401);
    game.waitUntil("the late answer", [] { return !baseInfo.userCards.contains("m1"); });
    EXPECT_EQ(baseInfo.userCards.at("5000")->heroSkill.level, skill + 1);
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "24400");
    game.wait(1);
    game.tap(MessageClose);
    game.wait(1);
    EXPECT_FALSE(shows("Skill Scroll x 1"));

    // Closed while the new values fly.
    const int level = item("5000").level;
    toTab(TrainPopLayer::BTN_GOLD_UPGRADE);
    confirm();
    training->exitAction(training);
    game.wait(0.5f);
    // The layer that blocks touches must go with the pop-up, or the screen would stay locked. The
    // level that was bought counts even though its values never finished flying.
    EXPECT_FALSE(stage::find<NoTouchLayer>());
    EXPECT_EQ(baseInfo.userCards.at("5000")->level, level + 1);
}

TEST_F(TrainingTest, ALostAnswerLeavesNoExperienceOnShowThatWasPaid) {
    game.server.visit([](World& world) { world.player.set_cardexp(700); });
    open("5001");
    // The server carries out the purchase and only its reply is lost. The client still has to
    // arrive at 700 - 200 = 500.
    game.server.lose(4, 418);
    confirm();
    game.closeMessage();
    game.waitUntilFree();
    EXPECT_TRUE(shows("500"));
    EXPECT_FALSE(shows("700"));
}

TEST_F(TrainingTest, AnOverdueTrainingOnlyTakesItsMaterial) {
    own({{"10010", 0}, {"15110", 1}});
    game.signIn();
    game.waitUntil("the cards", [] { return baseInfo.userCards.contains("m2"); });
    // As the server saw the cards then.
    game.server.answer(4, 401, [](World&, const Request& request, Response& reply) {
        reply.mutable_usercard()->set_id(request.usercard().id());
        reply.mutable_usercard()->set_cardid("15110");
        reply.mutable_usercard()->set_level(1);
    });
    game.server.hold(4, 401);
    TrainService* service = TrainService::getInstance();
    for (const char* ucardId : {"5000", "m2"}) {
        // The service is set idle after each call, so two trainings are under way at once, both
        // with m1 as material. Later a level is bought for 5000 and m2 is sold, so both replies
        // are out of date when they come.
        ASSERT_TRUE(service->UpdateCard(ucardId, {"m1"}, 2));
        service->setRun(false);
    }
    const int level = item("5000").level;
    ASSERT_TRUE(service->goldUpgrade("5000", 200));
    ASSERT_TRUE(CardService::getInstance()->sellCards("1001", {"m2"}));
    game.waitUntil("both", [] { return !TrainService::bRun && !CardService::bRun; });
    EXPECT_EQ(item("5000").level, level + 1);

    game.server.release(4, 401);
    // With no worker left, both held answers have been received. The two steps after it give the
    // game time to work them through.
    game.waitUntil("the overdue answers", [] { return ServiceBase::getWorkerCount() == 0; });
    game.step(2);
    // The overdue reply still says level 1. It must not undo the level bought since, nor bring
    // back the sold m2, but m1 is spent for good.
    EXPECT_EQ(item("5000").level, level + 1);
    EXPECT_EQ(baseInfo.userCards.at("5000")->level, level + 1);
    EXPECT_TRUE(item("m1").isEmpty());
    EXPECT_TRUE(item("m2").isEmpty()) << "it was sold";
    EXPECT_FALSE(baseInfo.userCards.contains("m2"));
}

TEST_F(TrainingTest, ARefusalShowsWhatAnOverdueTrainingHasChanged) {
    own({{"10010", 0}});
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    const int skill = item("5000").hero_skill_level;
    game.server.hold(4, 401);
    confirm();
    game.closeMessage();
    toTab(TrainPopLayer::BTN_GOLD_UPGRADE);
    game.server.refuse(4, 418, 600);
    // Both requests are held so that their order is fixed: the overdue training comes in while the
    // purchase is pending, and the refusal follows.
    game.server.hold(4, 418);
    confirm();
    game.server.release(4, 401);
    game.waitUntil("the late answer", [] { return !baseInfo.userCards.contains("m1"); });
    game.server.release(4, 418);
    game.waitForText("You do not have enough gold.");
    game.wait(1);
    // Gold and skill were changed by the overdue answer, not by the purchase. The refusal still
    // has to redraw them, or the pop-up would show old values.
    EXPECT_TRUE(shows("24400"));
    EXPECT_EQ(stage::find<FrontCard>(training)->heroSkill.level, skill + 1);
}

TEST_F(TrainingTest, ACardWithANewStarBeginsAtTheLevelThatTheReplyLeavesOut) {
    own({{"15110", 1}});
    game.server.visit([](World& world) { setCard(world.cards[0], "15110", 10); });
    game.server.answer(4, 401, [](World& world, const Request&, Response& reply) {
        // m1 is the last card in the world, so this uses it up on the server.
        world.cards.pop_back();
        reply.mutable_usercard()->set_id("5000");
        reply.mutable_usercard()->set_cardid("15111");
        reply.mutable_usercard()->set_hp(700);
    });
    open("5000");
    toTab(TrainPopLayer::BTN_STAR_UPGRADE);
    confirm();
    game.tapText("OK");
    finish();
    const UserCardItem card = item("5000");
    EXPECT_EQ(card.hp, 700);
    // The card had level 10 before. A level that the reply does not set means 0 for a card with a
    // new star, and the old value must not be kept. Only then can levels be bought again below.
    EXPECT_EQ(card.level, 0);
    EXPECT_EQ(card.exp, 0);
    EXPECT_EQ(card.star, 1) << "as the catalogue says";
    EXPECT_EQ(card.user_id, "1001");

    toTab(TrainPopLayer::BTN_GOLD_UPGRADE);
    confirm();
    finish();
    EXPECT_EQ(game.countRequests(4, 418), 1);
}

TEST_F(TrainingTest, OnlyASourceThatCanBeSeenLeadsAway) {
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    toTab(TrainPopLayer::BTN_SOURCES);
    Node* sources = stage::find<NeedInfo>();
    auto* list = stage::find<BarScrollView>(sources);
    const Point top = list->getContentOffset();
    const Node* button = stage::findPicture("draw/drawbtn.png", list);
    // Moved by 200, the button is out of view but still a node of the list. A tap at its place
    // must not leave the scene.
    list->setContentOffset(top + Point(0, 200), false);
    stage::tap(button);
    game.wait(1);
    // The test has to stop here if the scene has changed, as list and button belong to the old
    // one.
    ASSERT_TRUE(FactorManage::isAt(NextScene::Train));
    list->setContentOffset(top, false);
    game.tap(button);
    game.wait(1);
    EXPECT_FALSE(FactorManage::isAt(NextScene::Train));
}

TEST_F(TrainingTest, WhatTheServerRefusesChangesNothing) {
    own({{"10010", 0}});
    open("5000");
    toTab(TrainPopLayer::BTN_SKILL_UPGRADE);
    // Both kinds of failure must leave the same state: the material is kept and no result is
    // stored. Only the error code tells them apart.
    const auto train = [this] {
        confirm();
        game.wait(1);
        game.waitUntil("the answer", [] { return !TrainService::bRun; });
        EXPECT_FALSE(item("m1").isEmpty());
        EXPECT_TRUE(TrainService::result.empty());
    };
    game.server.refuse(4, 401, 600);
    train();
    EXPECT_EQ(TrainService::errorCode, 600);
    // A success that tells of no card is none.
    game.server.answer(4, 401, [](World&, const Request&, Response&) {});
    // The message of the first refusal has to be closed before the pop-up can be pressed again.
    game.tap(MessageClose);
    game.wait(1);
    train();
    EXPECT_EQ(TrainService::errorCode, 10000);
}

}  // namespace
