// Card groups: where they are built, where one of them is chosen, and the player sheet that shows the current one.

#include <gtest/gtest.h>

#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "cards/CardGoupInfo.h"
#include "cards/CardGroupLayer.h"
#include "cards/CardInfo.h"
#include "cards/CardSelect.h"
#include "cards/GroupBoard.h"
#include "cards/GroupService.h"
#include "cards/SelectGroup.h"
#include "cards/SkillShow.h"
#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/Store.h"
#include "support/LostAnswer.h"
#include "training/NeedInfo.h"
#include "training/TrainPopLayer.h"
#include "tutorial/GuideLayer.h"

namespace {

// Cards on the group screen's board report positions measured from here. The card on place 2, at
// (478, 230) on the screen, reports (-90, -90).
constexpr Point Middle{568, 320};
/// On the screen where groups are built.
constexpr Point places[] = {{128, 226}, {498, 380}, {478, 230}, {458, 80}, {368, 380}, {348, 230}, {328, 80}};

// GoogleTest builds a new fixture for each test, so each test launches the game and signs in for
// itself. The helpers wait after they act, because what a tap or drag starts goes on over some
// frames; a check made at once could see the state before it.
class GroupTest : public testing::Test {
protected:
    GroupTest() {
        game.launch();
        game.signIn();
        // No tutorial in the way.
        baseInfo.guideStep = 0;
    }

    void enter(NextScene scene) {
        game.goTo(scene);
        game.wait(0.5f);
    }
    // Has to run again after a change of scene, because the screen is then another object. The
    // cast is unchecked, so the child with this tag must be a CardGroupLayer.
    void openGroups() {
        enter(NextScene::CardGroup);
        screen = static_cast<CardGroupLayer*>(FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
    }
    /// The team's name on the player's panel leads there.
    void openOver(NextScene scene) {
        // When the group screen is the scene itself there is no panel to tap. Over the map or the
        // arena it lies on top of the scene, so it is searched for on the stage instead of being
        // taken by the scene's tag. The function returns nothing because ASSERT_TRUE leaves it
        // with a plain return.
        enter(scene);
        if (scene != NextScene::CardGroup) game.tap(Point(84, 521));
        game.wait(1);
        screen = stage::find<CardGroupLayer>();
        ASSERT_TRUE(screen);
    }
    // Null while no question is open; tests use that to wait for its end.
    static CustomConfirmBox* findQuestion() { return stage::find<CustomConfirmBox>(); }
    // One id for each place, in the order of the places, with "" for an empty one. It reads
    // whichever board is on the stage, that of the group screen or that of the player sheet, and
    // one of them has to be there.
    static std::vector<std::string> shown() { return stage::find<GroupBoard>()->getCardIds(); }
    void drag(Point from, Point to) {
        stage::drag(from, to);
        game.wait(0.7f);
    }
    // Searches below screen, so a test has to call openGroups or openOver first, and again after
    // the scene has changed.
    void press(int tag) {
        game.tap(stage::findTag(tag, screen));
        game.wait(0.7f);
    }
    /// The second team, on a line that takes so many seconds. The answer is lost, and the choice still open.
    void chooseUnheard(float seconds) {
        // The line is slowed once the screen is open, so that opening it is not delayed, and the
        // loss is set up before the choice is sent. What closes at the end is the message about
        // the silence, not the list of teams.
        openGroups();
        game.server.slowDown(seconds);
        game.server.lose(9, 921);
        press(CardGroupLayer::Choose);
        game.tapText("Second group");
        game.closeMessage();
    }
    /// And closes the choice before the game knows what has become of it.
    void chooseInVain() {
        // The tap lands beside the list of teams and closes it. The first team, led by 5000, must
        // still be on show then, or the tests that build on this would not see the change come
        // later.
        chooseUnheard(1);
        game.tap(Point(1100, 20));
        ASSERT_FALSE(stage::find<SelectGroup>());
        ASSERT_EQ(shown()[0], "5000");
    }
    /// From the picker of the leader's place.
    void trainLeader() {
        // A tap on the leader's place brings the picker out, and the picker's own button opens the
        // training. The picker stays open beneath it, so tests that go on with the board close
        // both.
        game.tap(places[0]);
        game.wait(0.5f);
        game.tap(stage::findTag(CardSelect::LevelUpButton, stage::find<CardSelect>()));
        game.wait(1);
    }
    void pressInTraining(int tag) {
        game.tap(stage::findTag(tag, stage::find<TrainPopLayer>()));
        game.wait(1);
    }

    Game game;
    // Not owned here. It stays null in tests that use just the player sheet, and is out of date
    // once the scene has been left.
    CardGroupLayer* screen = nullptr;
};

using Ids = std::vector<std::string>;

// A drop on another place swaps the two cards, a drop elsewhere sends the card home, and until
// Save is pressed the stored team stays as it was.
TEST_F(GroupTest, CardsChangePlacesAndAreSavedWhenThePlayerWants) {
    openGroups();
    EXPECT_EQ(shown(), (Ids{"5000", "5001", "5002", "5003", "5004", "5005", "5006"}));
    drag(places[1], places[6]);
    EXPECT_EQ(shown(), (Ids{"5000", "5006", "5002", "5003", "5004", "5005", "5001"}));
    // Ends at (418, 230), 60 away from its own place and 70 away from place 5, which counts as no
    // place at all. The next drop is far off the board.
    drag(places[2], places[2] + Point(-60, 0));
    drag(places[2], {1000, 600});
    EXPECT_EQ(shown()[2], "5002");
    EXPECT_EQ(stage::find<GroupBoard>()->getCard(2)->getPosition(), places[2] - Middle) << "it goes home";
    // The board works on a draft: 5001 has moved to place 6 there, but the stored team still has
    // it on place 1, and nothing has been sent.
    EXPECT_EQ(baseInfo.groupCards[0][1], "5001");
    EXPECT_EQ(game.countRequests(10, 1005), 0);

    press(CardGroupLayer::Save);
    ASSERT_EQ(game.countRequests(10, 1005), 1);
    EXPECT_EQ(game.server.getRequests(10, 1005)[0].usedusergroupcard(1).ucardid(), "5006");
    EXPECT_EQ(baseInfo.groupCards[0], shown());
    press(CardGroupLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

// The swap makes the draft differ from the stored team, so the last check can hold only if the
// save has really been taken over.
TEST_F(GroupTest, ATeamWhoseAnswerIsLostIsSavedAgain) {
    openGroups();
    drag(places[1], places[6]);
    repeatAfterSilence(game, 10, 1005, [this] { press(CardGroupLayer::Save); });
    EXPECT_EQ(baseInfo.groupCards[0], shown());
}

TEST_F(GroupTest, ACardThatIsGoneWithoutTheGameKnowingIsNotSaved) {
    openGroups();
    // The card goes from the server's world alone. The game still lists it and can drag it, so the
    // save is what brings the difference to light, and the stored team must then stay untouched.
    game.server.visit([](World& world) { world.cards.erase(world.cards.begin() + 1); });
    drag(places[1], places[6]);
    press(CardGroupLayer::Save);
    EXPECT_TRUE(game.showsText("One of these cards is no longer yours. Sign in again to see your cards."));
    EXPECT_EQ(baseInfo.groupCards[0][1], "5001");
}

TEST_F(GroupTest, ADraftIsNotLostUnasked) {
    openGroups();
    // The first team is on show already, so this press leads nowhere. The drag that follows
    // changes the first team, as the return to its draft shows later.
    press(CardGroupLayer::Previous);
    drag(places[1], places[2]);
    const Ids draft = shown();

    // Left behind, and found again.
    press(CardGroupLayer::Next);
    ASSERT_TRUE(game.showsText("You have changed this team. Save it first?"));
    // Closing the question means going on without saving. The draft is kept for its team, not
    // thrown away, which is why it is back on the board after Previous.
    game.tapPicture("common/close.png");
    game.wait(0.7f);
    EXPECT_TRUE(game.showsText("Second group"));
    press(CardGroupLayer::Next);
    EXPECT_TRUE(game.showsText("Second group")) << "the last one";
    // No question comes here, because the second team has not been changed; the draft of the first
    // one does not count while the second is on show.
    press(CardGroupLayer::Previous);
    EXPECT_EQ(shown(), draft);

    // The server refuses: everything stays as it is.
    game.server.refuse(10, 1005, 9);
    // The answer OK starts a save, and the arrow may move on only when it succeeds. After the
    // refusal the first team must still be on show, with its draft.
    press(CardGroupLayer::Next);
    game.tapText("OK");
    game.wait(1);
    game.tapPicture("common/close.png");
    game.wait(0.7f);
    EXPECT_TRUE(game.showsText("First group"));
    game.server.restore(10, 1005);

    // Saved on the way out, with the question which group shall fight.
    press(CardGroupLayer::Next);
    game.tapText("OK");
    game.wait(1);
    EXPECT_TRUE(game.showsText("Second group"));
    EXPECT_EQ(baseInfo.groupCards[0], draft);
    // The second team is on show while the first one fights, so leaving raises the other question.
    // The draft was saved a moment ago, so it does not come up again.
    press(CardGroupLayer::Return);
    ASSERT_TRUE(game.showsText("Do you want to fight with this team from now on?"));
    game.tapText("OK");
    game.waitForScene(int(NextScene::Main));
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
    // The player's picture follows the leader of the team that fights, and 5007 leads the second
    // one.
    EXPECT_EQ(baseInfo.headCardId, baseInfo.userCards.at("5007")->cardId);
}

/// Opened as a screen of its own, and over the map or the arena.
TEST_F(GroupTest, EveryWayOutAsksAboutAChangedTeamAndAboutNoOther) {
    const auto pressReturn = [this] { press(CardGroupLayer::Return); };
    const auto pressBack = [this] {
        for (int i = 0; i < 2; ++i) Director::get().pressBack();  // he may not wait for the question
        game.wait(0.7f);
    };
    // Leads from the leader's training to the sources of a material and on to the drawing of
    // cards, a way out of the screen that does not pass its own buttons.
    const auto seekMaterial = [this] {
        trainLeader();
        pressInTraining(TrainPopLayer::BTN_SKILL_UPGRADE);
        pressInTraining(TrainPopLayer::BTN_SOURCES);
        game.tap(stage::findPicture("draw/drawbtn.png", stage::find<NeedInfo>()));
        game.wait(0.7f);
    };
    // The search is limited to the list of teams, because the same name can stand elsewhere on the
    // stage, for instance as the title of the team on show.
    const auto chooseByName = [this] {
        press(CardGroupLayer::Choose);
        game.tap(stage::findText("Second group", stage::find<SelectGroup>()));
        game.wait(0.7f);
    };
    const auto isClosed = [] { return !stage::shows<CardGroupLayer>(); };
    // For the ways that stay on the screen, having left means that the list is closed and the
    // second team, led by 5007, is on the board.
    const auto showsSecond = [] { return !stage::shows<SelectGroup>() && shown()[0] == "5007"; };
    // One row for each way out: its name in the trace, the scene beneath the group screen, the
    // action, and the condition that tells that it has worked. A new way out of the screen belongs
    // in this table.
    const struct {
        const char* name;
        NextScene place;
        std::function<void()> leave;
        std::function<bool()> hasLeft;
    } ways[] = {
        {"return", NextScene::CardGroup, pressReturn, isClosed},
        {"return to the map", NextScene::World, pressReturn, isClosed},
        {"return to the arena", NextScene::Arena, pressReturn, isClosed},
        {"the arrow", NextScene::CardGroup, [this] { press(CardGroupLayer::Next); }, showsSecond},
        {"the name of another team", NextScene::CardGroup, chooseByName, showsSecond},
        {"the name of another team, over the arena", NextScene::Arena, chooseByName, showsSecond},
        {"the way to material", NextScene::CardGroup, seekMaterial, isClosed},
        {"the way to material, over the map", NextScene::World, seekMaterial, isClosed},
        {"the back key over the map", NextScene::World, pressBack, isClosed},
    };
    // Nine ways with four changes each make 36 rounds. saves matters only where a question comes
    // up; without it the question is closed, which still lets the player leave.
    const struct {
        const char* changed;
        bool moves, wears, saves;
    } changes[] = {{"nothing", 0, 0, 0}, {"places", 1, 0, 0}, {"gear", 0, 1, 0}, {"gear, and saved it", 0, 1, 1}};
    for (const auto& [name, place, leave, hasLeft] : ways) {
        for (const auto& [changed, moves, wears, saves] : changes) {
            SCOPED_TRACE(name + std::string(", after he has changed ") + changed);
            // The rounds share one game, and a round that chose the second team leaves "2" behind.
            // Both ids go back to "1", so that the first team is on show in the next round, over
            // the arena as well.
            baseInfo.gameUserInfo["user_group_id"] = baseInfo.gameUserInfo["arena_group_id"] = "1";
            openOver(place);
            const std::string worn = screen->getEquipmentId();
            // Picks whatever differs from the gear worn now, so that the change is a real one in
            // each round. If nothing is worn, 9601 is put on. Once a round has saved that, the
            // next way starts with 9601 worn, and the change is to take it off.
            const std::string gear = worn.empty() ? "9601" : "";
            if (moves) drag(places[1], places[2]);
            if (wears) screen->selectEquipment(gear);
            leave();
            const bool asks = game.showsText("You have changed this team. Save it first?");
            // Checked in both directions: a changed team must raise the question, and an unchanged
            // one must not.
            EXPECT_EQ(asks, moves || wears);
            // The close button is looked up inside the question, since other windows on the stage
            // can show the same picture.
            if (asks) game.tap(saves ? stage::findText("OK") : stage::findPicture("common/close.png", findQuestion()));
            game.waitUntil(name, hasLeft);
            // The next round must not begin while the scene still fades or the old question is
            // still on the stage; it would tap into what is left of this one.
            game.waitUntil("the end of the fade", [] { return !Director::get().isFading(); });
            game.waitUntil("the question's end", [] { return !findQuestion(); });
            // cardGroups[0] is what the game has stored for the first team. Only the round that
            // answers OK may alter it; when the question is closed, the old gear stays.
            EXPECT_EQ(baseInfo.cardGroups[0].text("equipment_id"), saves ? gear : worn);
        }
    }
}

/// The phone's back key is heard beneath them, too.
TEST_F(GroupTest, TheQuestionAboutAChangedTeamDoesNotOpenBeneathDetails) {
    const struct {
        const char* name;
        std::function<void()> open;
        std::function<bool()> isOpen;
    } details[] = {
        {"a skill", [this] { game.tap(stage::find<SkillSprite>(screen)); }, stage::shows<SkillShow>},
        {"a card",
         [this] {
             trainLeader();
             // The trained card is shown as a FrontCard in the training layer. The search starts
             // there because the board beneath has cards of the same type.
             game.tap(stage::find<FrontCard>(stage::find<TrainPopLayer>()));
         },
         stage::shows<CardInfo>},
    };
    for (const auto& [name, open, isOpen] : details) {
        SCOPED_TRACE(name);
        // Opened anew for each row, since a round ends on the main scene.
        openOver(NextScene::World);
        drag(places[1], places[2]);
        open();
        game.wait(0.7f);
        ASSERT_TRUE(isOpen());
        Director::get().pressBack();
        game.wait(0.7f);
        ASSERT_TRUE(findQuestion());
        // It is not enough that the question exists. It has to be open to touches too, or the
        // detail above it would swallow them and the player could answer nothing.
        EXPECT_TRUE(Director::get().getTouches().canReach(findQuestion()));
        game.tap(stage::findPicture("common/close.png", findQuestion()));
        game.waitForScene(int(NextScene::Main));
    }
}

TEST_F(GroupTest, WhoCannotSaveHisTeamStaysWithIt) {
    openOver(NextScene::World);
    drag(places[1], places[2]);
    const Ids draft = shown();
    game.server.refuse(10, 1005, 9);
    // The back key raises the question, OK tries to save, and the server refuses. The wish to
    // leave must end there, and the draft must stay on the board.
    Director::get().pressBack();
    game.tapText("OK");
    game.closeMessage();
    EXPECT_EQ(shown(), draft);
    game.server.restore(10, 1005);

    // He wanted to leave then, and only saves now.
    press(CardGroupLayer::Save);
    game.wait(1);
    EXPECT_EQ(baseInfo.groupCards[0], draft);
    // The refused save had a departure waiting behind it. This later, successful one must not
    // carry that out, because Save alone does not leave the screen.
    EXPECT_TRUE(stage::shows<CardGroupLayer>());
}

TEST_F(GroupTest, AChangedTeamIsStillThereAfterARest) {
    openOver(NextScene::World);
    drag(places[1], places[2]);
    const Ids draft = shown();
    game.returnAfter(700);
    game.wait(5);
    // Counted after the first seconds back, so that what the return itself sends is not held
    // against the game. In the next 40 seconds the number may not grow while the draft is open.
    const int asked = game.countRequests(9, 922);
    game.wait(40);
    ASSERT_EQ(shown(), draft);
    EXPECT_EQ(game.countRequests(9, 922), asked) << "for a fresh map, in vain";

    // Once the player is through with it, the map comes up to date.
    const Weak<Node> before = screen->getParent();
    press(CardGroupLayer::Return);
    game.tap(stage::findPicture("common/close.png", findQuestion()));
    // The weak pointer becomes empty when the old parent of the screen is destroyed. That can be
    // seen without touching the old node, and it shows that a new map has taken its place.
    game.waitUntil("a fresh map", [&] { return !before; });
}

// The gear is not saved when the team is chosen. Choosing the team that is on show already must
// not load its stored state over the draft.
TEST_F(GroupTest, TheTeamOnShowKeepsItsNewGearWhenItIsChosenToFight) {
    openGroups();
    press(CardGroupLayer::Next);
    screen->selectEquipment("9601");
    press(CardGroupLayer::Choose);
    game.tap(stage::findText("Second group", stage::find<SelectGroup>()));
    game.waitUntil("the choice", [] { return !stage::shows<SelectGroup>(); });
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
    EXPECT_EQ(screen->getEquipmentId(), "9601");
}

TEST_F(GroupTest, AGroupNeedsALeader) {
    // Set before the screen opens, because the board takes its cards from the stored team at that
    // moment.
    baseInfo.groupCards[0][0] = "";
    openGroups();
    press(CardGroupLayer::Save);
    EXPECT_TRUE(game.showsText("A team needs a leader."));
    game.tapPicture("common/close.png");
    game.wait(0.7f);
    EXPECT_EQ(game.countRequests(10, 1005), 0);
    // The way out is barred as well: the message comes and the screen is still there two seconds
    // later.
    press(CardGroupLayer::Return);
    EXPECT_TRUE(game.showsText("Your team needs a leader before it can go anywhere."));
    game.wait(2);
    EXPECT_TRUE(stage::find<CardGroupLayer>());
}

// Places 0, 1, 2 and 5 are open from level 1, place 3 from level 3, place 4 from level 5 and place
// 6 from level 10.
TEST_F(GroupTest, PlacesOpenWithTheLevel) {
    const struct {
        int level;
        std::vector<int> locked;
    } cases[] = {{1, {3, 4, 6}}, {3, {4, 6}}, {5, {6}}, {10, {}}};
    for (const auto& [level, locked] : cases) {
        // isLocked is asked about a place alone and goes by this stored count, so the count has to
        // be set before the places are asked about.
        baseInfo.unlockedGroupCount = GroupBoard::countUnlocked(level);
        std::vector<int> found;
        for (int place = 0; place < GroupBoard::PlaceCount; ++place)
            if (GroupBoard::isLocked(place)) found.push_back(place);
        EXPECT_EQ(found, locked) << level;
    }

    baseInfo.unlockedGroupCount = 3;
    baseInfo.gameUserInfo["level"] = "4";
    // The cards stand on open places, and the locked ones are empty.
    baseInfo.groupCards[0] = {"5000", "5001", "5002", "", "", "", ""};
    openGroups();
    game.tap(places[4]);
    game.wait(0.2f);
    EXPECT_TRUE(game.showsText("This place opens at level 5."));
    game.wait(3);
    drag(places[1], places[6]);
    EXPECT_TRUE(game.showsText("This place opens at level 10."));
    EXPECT_EQ(shown()[1], "5001");

    baseInfo.gameUserInfo["level"] = "5";
    // Opening the screen is what raises the stored count, here from 3 to 4. The new level alone
    // leaves it as it was.
    openGroups();
    EXPECT_EQ(baseInfo.unlockedGroupCount, 4);
    drag(places[1], places[4]);
    EXPECT_EQ(shown()[4], "5001");
}

TEST_F(GroupTest, OnTheSheetAPlaceIsOpenAsSoonAsTheLevelIsReached) {
    // The stored count is behind the level here. The sheet goes by the level and draws one lock,
    // for place 6, while the group screen goes by the count and catches up one step at a visit,
    // with two locks at first and then one.
    baseInfo.unlockedGroupCount = 2;
    baseInfo.gameUserInfo["level"] = "5";
    baseInfo.groupCards[0] = {"5000", "5001", "5002", "", "", "", ""};
    enter(NextScene::Main);
    game.tap(Point(60, 580));
    game.wait(0.7f);
    EXPECT_EQ(stage::countPictures("cardgroup/lock.png", stage::find<CardGoupInfo>()), 1);
    // The sheet's board has its own spacing, so the coordinates in places do not fit it. This is
    // place 1 on the sheet; (-144, -139) from the middle is place 6 and (-104, 61) is place 4.
    const Point front = Middle + Point(-19, 61);
    drag(front, Middle + Point(-144, -139));
    EXPECT_TRUE(game.showsText("This place opens at level 10."));
    drag(front, Middle + Point(-104, 61));
    EXPECT_EQ(baseInfo.groupCards[0], (Ids{"5000", "", "5002", "", "5001", "", ""}));

    // Where groups are built, the player sees one open with each visit.
    openGroups();
    EXPECT_EQ(stage::countPictures("cardgroup/lock.png", screen), 2);
    openGroups();
    EXPECT_EQ(stage::countPictures("cardgroup/lock.png", screen), 1);
}

TEST_F(GroupTest, ThePickerFillsAPlace) {
    baseInfo.groupCards[0][5] = "";
    openGroups();
    Node* picker = screen->getChildByTag(CardSelect::Tag);
    game.tap(places[5]);
    game.wait(0.5f);
    // The picker at x 400 is open; at x 980 it is put away. Other tests tell the two states apart
    // by this.
    EXPECT_EQ(picker->getPosition(), Point(400, -21));
    game.tap(baseInfo.userCards.at("5012"));
    game.wait(0.7f);
    EXPECT_EQ(shown()[5], "5012");

    // The screen's own buttons rest, but the player can go on to the next place.
    const int requests = game.countRequests(10, 1005);
    // This tap would send a save if the screen's buttons were awake; the number of requests is
    // compared further down. The drag after it must be ignored as well while the picker is open.
    game.tap(Point(941, 54));
    drag(places[1], places[2]);
    EXPECT_EQ(shown()[1], "5001");
    game.tap(places[4]);
    game.wait(0.5f);
    const auto& listed = static_cast<CardSelect*>(picker)->getShownCards();
    // The card that stands on the tapped place comes first in the list, and a tap on it takes it
    // off the board. Cards on other places of the group are left out, so that none can stand there
    // twice.
    EXPECT_EQ(listed.front()->ucardId, "5004");
    EXPECT_FALSE(std::ranges::count(listed, "5012", &FrontCard::ucardId)) << "stands in the group already";
    game.tap(baseInfo.userCards.at("5004"));
    game.wait(0.7f);
    EXPECT_EQ(shown()[4], "") << "taken back";
    EXPECT_EQ(game.countRequests(10, 1005), requests);

    game.tapPicture("cardgroup/return.png");
    game.wait(0.5f);
    EXPECT_EQ(picker->getPosition(), Point(980, -21));
    // With the picker closed, dragging works again, and a drop on an empty place moves the card
    // there.
    drag(places[5], places[4]);
    EXPECT_EQ(shown()[4], "5012");
}

// What counts is how far the finger has been from its start, not where it ends. (15, 15) is still
// a tap, while (0, 120) and back to the start is a drag, and so is (60, 0) followed by (5, 5).
TEST_F(GroupTest, ATapOpensThePickerAndACardThatIsPutBackDoesNot) {
    openGroups();
    const struct {
        std::vector<Point> way;
        bool opens;
    } cases[] = {
        {{}, true},
        {{{15, 15}}, true},
        {{{-15, 10}, {0, 0}}, true},
        {{{0, 120}, {0, 0}}, false},
        {{{60, 0}, {5, 5}}, false},
    };
    for (const auto& [way, opens] : cases) {
        SCOPED_TRACE(::testing::PrintToString(way.size()) + " moves, " + (opens ? "a tap" : "a drag"));
        // A little above the middle of the card. The moves in the table are measured from this
        // point.
        const Point start = places[2] + Point(0, 20);
        TouchDispatcher& touches = Director::get().getTouches();
        const Ref<Touch> finger = Touch::create(0, start);
        touches.began(finger);
        for (const Point& point : way) {
            finger->moveTo(start + point);
            touches.moved(finger);
            game.wait(0.2f);
        }
        touches.ended(finger);
        game.wait(0.7f);
        EXPECT_EQ(screen->getChildByTag(CardSelect::Tag)->getPosition().x < 980, opens);
        // Tap or drag, the card must be exactly back on its place, without the small shift of the
        // finger.
        EXPECT_EQ(stage::find<GroupBoard>()->getCard(2)->getPosition(), places[2] - Middle);
        if (opens) game.tapPicture("cardgroup/return.png");
        game.wait(0.7f);
    }
}

TEST_F(GroupTest, TheBoardFollowsACardThatIsTrainedOrGoes) {
    openGroups();
    GroupBoard* board = stage::find<GroupBoard>();
    // Asked without gear, before and after, so that the difference comes from the training alone.
    const long long before = board->calcGroup("").fightingPower;
    trainLeader();
    pressInTraining(TrainPopLayer::BTN_MAX);
    pressInTraining(TrainPopLayer::BTN_CONFIRM);
    game.wait(3);
    EXPECT_EQ(board->getCard(0)->level, 10);
    const long long after = board->calcGroup("").fightingPower;
    EXPECT_GT(after, before);
    EXPECT_TRUE(game.showsText(std::to_string(after)));
    game.tapPicture("common/close.png");
    game.wait(0.7f);
    // The picker shows a card of its own for the place, and that one has to follow the training
    // too.
    EXPECT_EQ(stage::find<CardSelect>()->previewCard->level, 10);
    game.tapPicture("cardgroup/return.png");
    game.wait(0.5f);
    press(CardGroupLayer::Next);
    ASSERT_TRUE(game.showsText("Second group")) << "a training is no draft";

    press(CardGroupLayer::Previous);
    // The card goes while it stands on the board. Its place becomes empty, and an empty place is
    // left out of the request, so six cards are sent and not seven.
    CardSelect::removeCard("5003");
    EXPECT_EQ(board->getCard(3), nullptr);
    press(CardGroupLayer::Save);
    EXPECT_EQ(game.server.getRequests(10, 1005).at(0).usedusergroupcard_size(), 6);
}

TEST_F(GroupTest, ACardInADraftIsNoMaterial) {
    // Added both to the player's cards and to the picker, as a card that no team uses.
    CardSelect::addCard(CardBase::getInstance()->InsertUserCard("1001", "15120", "spare", 0));
    const auto isOffered = [this] {
        trainLeader();
        pressInTraining(TrainPopLayer::BTN_SKILL_UPGRADE);
        const auto isSpare = [](Node* node) {
            auto* card = dynamic_cast<FrontCard*>(node);
            return card && card->ucardId == "spare";
        };
        const bool offered = stage::find(isSpare, stage::find<TrainPopLayer>()) != nullptr;
        // Takes the training off the stage, so that the helper can be called again and the board
        // and picker can be reached.
        stage::find<TrainPopLayer>()->removeFromParent();
        return offered;
    };
    openGroups();
    ASSERT_TRUE(isOffered());
    // Brings the picker to place 1, so that the click puts the spare card there. Nothing is saved:
    // the draft alone must be enough to keep the card from being used up.
    game.tap(places[1]);
    screen->cardClick("spare");
    EXPECT_FALSE(isOffered());
}

TEST_F(GroupTest, ThePickerOpensNoTrainingWhileItSlidesAndStaysUnderOne) {
    openGroups();
    game.tap(places[0]);
    game.wait(0.5f);
    stage::tap(stage::findPicture("cardgroup/return.png"));
    // Two steps are too few for the picker to finish its way out, so the tap on its training
    // button falls into the slide.
    game.step(2);
    stage::tap(stage::findTag(CardSelect::LevelUpButton));
    game.wait(0.5f);
    EXPECT_FALSE(stage::find<TrainPopLayer>());

    trainLeader();
    // The picker is moved while the training is open. The training layer must not be carried
    // along, so its origin stays in the middle of the screen.
    screen->moveCardSelect(true);
    game.wait(0.5f);
    EXPECT_EQ(stage::find<TrainPopLayer>()->toWorld(Point()), Middle);
}

TEST_F(GroupTest, ABoughtGroupComesWhateverHappensToItsFirstLoad) {
    const auto buy = [this] {
        press(CardGroupLayer::Choose);
        game.tapPicture("common/+.png");
        game.wait(0.7f);
        game.tapPicture("common/sure.png");
        game.wait(1);
    };
    openGroups();
    press(CardGroupLayer::Next);
    // Buying works, but the list of groups that is loaded after it is refused. That failure may
    // not show a message, as there is nothing the player could do about it.
    game.server.refuse(10, 1011, 9);
    buy();
    game.tap(Point(1100, 20));
    ASSERT_FALSE(stage::find<SelectGroup>());
    EXPECT_FALSE(stage::find<CustomMessageBox>());

    // Asked for again, wherever she is.
    game.server.restore(10, 1011);
    game.wait(6);
    // The second team was the last one. A white arrow tells that there is another team to go to,
    // so the bought group has arrived without the player doing anything.
    EXPECT_EQ(stage::findTag(CardGroupLayer::Next, screen)->getColor(), Color::White);

    // The list may even come back without the group on show.
    game.server.answer(10, 1011, [](World& world, const Request&, Response& reply) {
        *reply.add_usedusercardgroup() = world.groups.front();
    });
    // The second team is on show, but the answer holds just the first. The screen must fall back
    // to a team that exists.
    buy();
    EXPECT_EQ(shown()[0], "5000");
}

TEST_F(GroupTest, GearThatASecondFingerOpensOverThePickerCanBeLeft) {
    openGroups();
    TouchDispatcher& touches = Director::get().getTouches();
    // One finger is on a card and the other on the gear. Both go down before either goes up, so
    // neither touch is stopped by the window that the other opens.
    const Ref<Touch> fingers[] = {Touch::create(0, {535, 348}), Touch::create(1, {720, 101})};
    for (Touch* finger : fingers) touches.began(finger);
    for (Touch* finger : fingers) touches.ended(finger);
    game.wait(1);
    ASSERT_TRUE(stage::find<Store>());
    game.tap(stage::findPicture("common/return.png", stage::find<Store>()));
    game.wait(1);
    EXPECT_FALSE(stage::find<Store>());
}

TEST_F(GroupTest, KnowsWhatAGroupIsWorth) {
    // Elves add to a group's worth. They are taken away first, so that the cases count cards
    // alone, and one is put back further down.
    baseInfo.userElves.clear();
    for (const char* id : {"5000", "5001", "5002"}) {
        FrontCard* card = baseInfo.userCards.at(id);
        card->hp = 1000;
        card->atk = 100;
        card->sp = 50;
        card->heroSkill.level = 3;
        card->activeSkill.level = 1;
        card->assistSkill.level = 2;
    }
    openGroups();
    GroupBoard* board = stage::find<GroupBoard>();
    // The same card is worth less on some places: 2700 as leader, 1500 on place 2 and 1100 on
    // place 5, where its attack does not count while its hp still does.
    const struct {
        int place;
        int power;
        int atk;
    } cases[] = {{0, 2700, 100}, {2, 1500, 100}, {5, 1100, 0}};
    for (const auto& [place, power, atk] : cases) {
        // Empties the board, so that a case counts one card and not those of the cases before it.
        board->setCards({});
        board->initCard(place, "5000");
        const GroupBoard::Worth worth = board->calcGroup("");
        EXPECT_EQ(worth.fightingPower, power) << place;
        EXPECT_EQ(worth.hp, 1000);
        EXPECT_EQ(worth.atk, atk);
    }
    baseInfo.userElves["1"] = {{"hp", "10"}, {"atk", "1"}, {"sp", "1"}};
    baseInfo.userEquipments["9"] = {{"strEId", "gear"}, {"nType", "1"}};
    baseInfo.equipmentCatalog["gear"] = {{"hp_up", "100"}, {"atk_up", "10"}, {"sp_up", "10"}};
    // The card of the last case is still on place 5, worth 1100. The elf adds 10 hp, 1 atk counted
    // 9 times and 1 sp counted 12 times, which makes 1131.
    EXPECT_EQ(board->calcGroup("").fightingPower, 1100 + 10 + 9 + 12);
    // The gear is weighed in the same way: 100 hp, 10 atk times 9 and 10 sp times 12 add 310, so
    // the whole is 1441.
    EXPECT_EQ(board->calcGroup("9").fightingPower, 1131 + 100 + 90 + 120);

    // Equipment is part of the draft; what the player no longer has falls away.
    screen->selectEquipment("9");
    press(CardGroupLayer::Return);
    EXPECT_TRUE(game.showsText("You have changed this team. Save it first?"));
    screen->selectEquipment("none");
    // Looking for gear that the player does not have must not create an empty entry for it, as
    // operator[] on a map would.
    EXPECT_FALSE(baseInfo.userEquipments.contains("none"));
}

TEST_F(GroupTest, AnotherGroupIsChosenBeforeAFight) {
    enter(NextScene::World);
    Node* world = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
    // Puts the list of teams over the map by hand, without the group screen behind it.
    const auto open = [&] {
        auto* chooser = new SelectGroup(NextScene::World);
        chooser->setPosition(-338, -320);
        world->addChild(chooser, 100);
        game.wait(0.2f);
    };
    open();
    game.tapText("First group");
    // Over the map there is no board to switch, so choosing the team that fights already does
    // nothing and the list stays. On the group screen the same tap closes the list and shows that
    // team.
    EXPECT_TRUE(stage::find<SelectGroup>()) << "it fights already";
    game.tapText("Second group");
    game.wait(0.5f);
    EXPECT_FALSE(stage::find<SelectGroup>());
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
    ASSERT_EQ(game.countRequests(9, 921), 1);

    // Without a leader nobody fights.
    baseInfo.groupCards[0][0] = "";
    open();
    game.tapText("First group");
    game.wait(0.5f);
    // Still the one request from before: the missing leader is noticed before anything is sent.
    EXPECT_EQ(game.countRequests(9, 921), 1);

    // Room for another one; the groups come when the service has time.
    game.server.hold(10, 1011);
    game.tap(stage::findPicture("common/+.png", stage::find<SelectGroup>()));
    game.wait(0.7f);
    game.tapPicture("common/sure.png");
    game.wait(1);
    // The purchase counts at once, with the new room and the money that is left, although the list
    // of groups is still held back. The new group itself appears when that list comes.
    EXPECT_EQ(baseInfo.gameUserInfo.text("max_card_group"), "3");
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_money"), "460");
    game.server.release(10, 1011);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("New group"));
    game.tap(Point(1000, 100));
    EXPECT_FALSE(stage::find<SelectGroup>());
}

TEST_F(GroupTest, RoomIsSoldOnlyForATeamThatCanBeSeen) {
    openGroups();
    // With room for 7 teams another one is offered; at 8 and beyond the button is gone. The number
    // is set before the list opens.
    for (const int room : {7, 8, 9}) {
        baseInfo.gameUserInfo["max_card_group"] = std::to_string(room);
        press(CardGroupLayer::Choose);
        EXPECT_EQ(stage::countPictures("common/+.png"), room < 8) << room;
        game.tap(Point(1100, 20));
    }
}

TEST_F(GroupTest, ATeamIsSavedHoweverLateTheAnswerComes) {
    openGroups();
    game.server.hold(10, 1005);
    drag(places[1], places[6]);
    screen->selectEquipment("9601");
    const Ids team = shown();
    press(CardGroupLayer::Save);
    game.closeMessage();
    press(CardGroupLayer::Return);
    // Without an answer the team still counts as changed, so leaving asks, and the question is
    // closed without saving again.
    game.tapPicture("common/close.png");
    game.waitForScene(int(NextScene::Main));

    openGroups();
    // The screen opened again shows the old team first. The late answer must then change both the
    // cards and the gear on the open board, not just the stored team.
    ASSERT_NE(shown(), team);
    game.server.release(10, 1005);
    game.wait(0.5f);
    EXPECT_EQ(shown(), team);
    EXPECT_EQ(screen->getEquipmentId(), "9601");
    // Reaching the main scene without a question shows that the board and the stored team agree
    // again.
    press(CardGroupLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

// The server does its work, but its reply arrives empty. The game must not take this for a
// refusal: once the message is closed, the saved order and the chosen team have to be known.
TEST_F(GroupTest, WhatWasSavedOrChosenUnheardIsWhatSheSees) {
    openGroups();
    for (const auto& [service, command] : {std::pair{10, 1005}, {9, 921}})
        game.server.spoil(service, command, [](std::string& reply) { reply.clear(); });
    drag(places[1], places[6]);
    const Ids team = shown();
    press(CardGroupLayer::Save);
    game.closeMessage();
    EXPECT_EQ(baseInfo.groupCards[0], team);
    press(CardGroupLayer::Choose);
    game.tapText("Second group");
    game.closeMessage();
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
}

TEST_F(GroupTest, ATeamThatWasChosenUnheardIsTheOneOnShow) {
    openGroups();
    game.server.lose(9, 921);
    press(CardGroupLayer::Choose);
    game.tapText("Second group");
    game.closeMessage();
    // The list of teams closes by itself once it is known that the second team fights, and the
    // board follows. Return then leads out without asking which team shall fight.
    game.waitUntil("the chooser's end", [] { return !stage::find<SelectGroup>(); });
    EXPECT_EQ(shown()[0], "5007");
    press(CardGroupLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

TEST_F(GroupTest, ATeamThatWasChosenUnheardComesOnShowAfterTheChoiceWasClosed) {
    chooseInVain();
    // Nobody taps anything here. The board changes by itself, which it may do because no work on a
    // team is open.
    game.waitUntil("the other team", [] { return shown()[0] == "5007"; });
    press(CardGroupLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

TEST_F(GroupTest, WhoIsAtWorkOnATeamKeepsItOnShowAndFightsWithTheOneThatWasChosenUnheard) {
    chooseInVain();
    // The open picker marks the player as being at work, so the board may not be exchanged under
    // her hands. The choice still takes effect, as the stored id shows.
    game.tap(places[0]);
    game.waitUntil("the other team", [] { return baseInfo.gameUserInfo.text("user_group_id") == "2"; });
    game.wait(3);
    EXPECT_EQ(shown()[0], "5000");
    game.tapPicture("cardgroup/return.png");
    game.wait(0.5f);
    // The first team is on show while the second fights, which elsewhere leads to a question. Here
    // the main scene must be reached without one.
    press(CardGroupLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

// The list also serves to go back to a team. The first one fights already, so nothing is sent, but
// the list closes and the board shows it again.
TEST_F(GroupTest, TheTeamThatFightsIsChosenToSeeItAgain) {
    openGroups();
    press(CardGroupLayer::Next);
    press(CardGroupLayer::Choose);
    game.tapText("First group");
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(9, 921), 0);
    EXPECT_FALSE(stage::find<SelectGroup>());
    EXPECT_EQ(shown()[0], "5000");
}

TEST_F(GroupTest, TheTeamThatSheChoosesLastFightsThoughTheChoiceBeforeWasNotHeardOf) {
    chooseUnheard(3);
    // The game still has the first team as the one that fights, but the server may have heard of
    // the second by now. This tap therefore cannot be dropped as needless, and the later choice
    // has to win.
    game.tap(stage::findText("First group", stage::find<SelectGroup>()));
    game.wait(20);
    EXPECT_EQ(shown()[0], "5000");
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "1");
}

TEST_F(GroupTest, WhatSheHasPutBackStaysThoughTheServerHasHeardOfTheOtherOrder) {
    openGroups();
    const Ids before = shown();
    // The save gets no answer while the line stands still. The second drag then swaps the same two
    // cards back, and the gear comes off, so the board looks as it did before the save.
    game.server.slowDown(GameServer::Forever);
    drag(places[1], places[6]);
    screen->selectEquipment("9601");
    press(CardGroupLayer::Save);
    game.closeMessage();
    drag(places[1], places[6]);
    screen->selectEquipment("");
    game.server.slowDown(0);
    game.wait(30);
    // The stored team takes the order that the server has, with 5001 on place 6, while the board
    // keeps what the player has put back. The two differ, so leaving has to ask.
    EXPECT_EQ(baseInfo.groupCards[0][6], "5001");
    EXPECT_EQ(shown(), before);
    EXPECT_EQ(screen->getEquipmentId(), "");
    press(CardGroupLayer::Return);
    EXPECT_TRUE(game.showsText("You have changed this team. Save it first?"));
}

TEST_F(GroupTest, AnotherGroupFightsHoweverLateTheAnswerComes) {
    openGroups();
    game.server.hold(9, 921);
    game.server.refuse(9, 928, 9999);  // which would tell it before
    press(CardGroupLayer::Choose);
    game.tapText("Second group");
    game.closeMessage();
    enter(NextScene::Main);
    game.tap(Point(60, 580));
    game.wait(0.7f);
    // The sheet opens before the answer is there, so it shows the first team. It must change while
    // it is open, in its cards and in its title.
    EXPECT_EQ(shown()[0], "5000");

    game.server.release(9, 921);
    game.wait(0.5f);
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
    EXPECT_EQ(shown()[0], "5007");
    EXPECT_TRUE(stage::findText("Second group", stage::find<CardGoupInfo>()));
    // A move on the sheet is saved at once. The request has to name the second group, or the new
    // order would go to the team that was shown before.
    drag(Middle + Point(-19, 61), Middle + Point(-144, -139));
    EXPECT_EQ(game.lastRequest(10, 1005).usercardgroup().groupid(), "2");
}

TEST_F(GroupTest, AChoiceThatHungWhenThePlayerLeftIsTold) {
    openGroups();
    game.server.hold(9, 921);
    press(CardGroupLayer::Choose);
    game.tapText("Second group");
    // The answer is still held back when the player goes away, so the choice hangs during the
    // whole rest. It is let go after the message has been closed.
    game.returnAfter(700);
    game.closeMessage();
    game.server.release(9, 921);
}

TEST_F(GroupTest, AChoiceDoesNotWaitForGroupsThatAreStillComing) {
    game.server.visit([](World& world) { world.player.set_maxcardgroup(4); });
    // The server and the game have to agree on the room for groups, so the number is raised on
    // both sides.
    baseInfo.gameUserInfo["max_card_group"] = "4";
    openGroups();
    game.server.hold(10, 1011);
    press(CardGroupLayer::Choose);
    game.tapText("Second group");
    game.wait(1);
    // The list of groups is held back until the end of the test, yet the choice is sent, takes
    // effect and closes the list within a second.
    EXPECT_EQ(game.countRequests(9, 921), 1);
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");
    EXPECT_EQ(shown()[0], "5007");
    EXPECT_FALSE(stage::find<SelectGroup>());
    game.server.release(10, 1011);
}

TEST_F(GroupTest, AMoveOnTheSheetLeavesTheGearOn) {
    openGroups();
    screen->selectEquipment("9601");
    press(CardGroupLayer::Save);
    enter(NextScene::Main);
    game.tap(Point(60, 580));
    game.wait(0.7f);
    drag(Middle + Point(-19, 61), Middle + Point(-144, -139));
    // A save from the sheet must carry the team's gear along with the cards. What the server has
    // stored is checked, not the game's own copy.
    game.server.visit([](World& world) { EXPECT_EQ(world.groups[0].equipmentid(), "9601"); });
}

TEST_F(GroupTest, OnlyGearThatATeamCarriesIsMarkedAsWorn) {
    const auto wear = [this](const char* gear) {
        screen->selectEquipment(gear);
        press(CardGroupLayer::Save);
        game.wait(1);
    };
    const auto isWorn = [](const char* gear) { return baseInfo.userEquipments.at(gear).text("state") == "1"; };
    openGroups();
    wear("9601");
    EXPECT_TRUE(isWorn("9601"));
    wear("9801");
    EXPECT_TRUE(isWorn("9801"));
    // When a team changes its gear, the old piece loses its mark if no team has it on.
    EXPECT_FALSE(isWorn("9601"));

    press(CardGroupLayer::Next);
    // Now both teams carry 9801. Taking it off the second must leave the mark, since the first
    // still has it.
    wear("9801");
    wear("");
    EXPECT_TRUE(isWorn("9801")) << "by the first team";
}

TEST_F(GroupTest, GearAndElfFightWithTheGroup) {
    openGroups();
    screen->selectEquipment("9601");
    press(CardGroupLayer::Save);
    // The worth that the board shows and the strength in battle have to come out the same. The
    // gear is saved first, as the battle takes the stored team and not a draft.
    const long long hp = stage::find<GroupBoard>()->calcGroup("9601").hp;
    FightService::fightParams.targetId = "15140010101";
    FightService::getInstance()->StoryFight();
    game.waitUntil("the battle", [] { return !FightService::bRun; });
    EXPECT_EQ(FightService::battle.hero1().maxhp(), hp);
}

TEST_F(GroupTest, TheSheetSavesAtOnce) {
    enter(NextScene::Main);
    game.tap(Point(60, 580));
    game.wait(0.7f);
    const Point front = Middle + Point(-19, 61);
    const Point back = Middle + Point(-144, -139);
    drag(front, back);
    ASSERT_EQ(game.countRequests(10, 1005), 1);
    EXPECT_EQ(baseInfo.groupCards[0][6], "5001");
    EXPECT_EQ(baseInfo.groupCards[0][1], "5006");
    // Too short a way to reach another place, so the card goes home. The number of requests stays
    // at 1, because an unchanged team is not sent.
    drag(front, front + Point(30, 30));
    EXPECT_EQ(game.countRequests(10, 1005), 1);
}

TEST_F(GroupTest, WhatIsSavedWaitsForGroupsThatAreStillComing) {
    // Starts loading the groups, holds the answer back, saves in the meantime and only then lets
    // the list go. The list must not put the old team back over the one just saved.
    const auto saveWhileLoading = [this](const std::function<void()>& save) {
        game.server.hold(10, 1011);
        GroupService::getInstance()->GetCardGroups("1001");
        save();
        game.wait(0.5f);
        game.server.release(10, 1011);
        game.wait(1);
    };
    openGroups();
    press(CardGroupLayer::Next);
    drag(places[1], places[2]);
    const Ids team = shown();
    saveWhileLoading([this] { press(CardGroupLayer::Save); });
    EXPECT_EQ(baseInfo.groupCards[1], team);
    // The second team is on show and the first one fights, so this opens the question that the
    // next line answers while the groups are loading.
    press(CardGroupLayer::Return);
    saveWhileLoading([this] { game.tapText("OK"); });
    game.waitForScene(int(NextScene::Main));
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_group_id"), "2");

    game.tap(Point(60, 580));
    game.wait(0.7f);
    saveWhileLoading([this] {
        drag(Middle + Point(-19, 61), Middle + Point(-39, -39));
        game.tapPicture("common/close.png");
    });
    EXPECT_NE(shown(), team);
    // The second team fights by now, so the sheet's move belongs to it, and its entry is the one
    // to compare with the board.
    EXPECT_EQ(baseInfo.groupCards[1], shown());
}

TEST_F(GroupTest, TheSheetShowsWhatTheServerHasHoweverAMoveFails) {
    enter(NextScene::Main);
    game.tap(Point(60, 580));
    game.wait(0.7f);
    const Ids group = shown();
    const Ids moved{"5000", "5006", "5002", "5003", "5004", "5005", "5001"};
    // Swaps places 1 and 6. A second move undoes the first, so the test can go back and forth
    // between group and moved.
    const auto move = [this] { drag(Middle + Point(-19, 61), Middle + Point(-144, -139)); };
    // The board and the stored team are checked together, since a failed move must leave neither
    // of them ahead of the other.
    const auto expectGroup = [](const Ids& cards) {
        EXPECT_EQ(shown(), cards);
        EXPECT_EQ(baseInfo.groupCards[0], cards);
    };

    game.server.dropSession();
    move();
    // The session is gone when the move is sent, and a second is enough for the game to recover
    // and save it without the player's help.
    game.wait(1);
    expectGroup(moved);
    move();
    expectGroup(group);

    game.server.refuse(10, 1005, 9);
    move();
    game.closeMessage();
    expectGroup(group);
    game.server.restore(10, 1005);

    game.server.hold(10, 1005);
    move();
    game.closeMessage();
    // While the answer is missing, the sheet goes back to the old order. When it comes late and
    // tells of success, the move must appear after all.
    expectGroup(group);
    game.server.release(10, 1005);
    game.wait(0.5f);
    expectGroup(moved);
    move();
    expectGroup(group);
}

}  // namespace
