/*
 * Plays the event screens against a simulated server, from signing in to pressing pictures and
 * texts, and checks what is shown, what was requested and what baseInfo holds afterwards. Server
 * calls are named by a service and a command, and a test can hold, refuse, lose, delay or replace
 * the answer to such a pair. Other tests change the server's World, its day or its clock and then
 * look at how the client follows. At the end a table of screens is put through refused, empty,
 * absurd and late answers.
 */
#include <algorithm>
#include <climits>

#include "EventsTest.h"
#include "battle/FightEnd.h"
#include "engine/base/Clock.h"
#include "events/EventLayer.h"
#include "events/EventRanking.h"
#include "events/EventRule.h"
#include "events/EventService.h"
#include "events/MonthRule.h"
#include "events/PageText.h"
#include "events/Reward.h"
#include "events/SevenDay.h"
#include "events/TaskLayer.h"
#include "events/WorldNotice.h"
#include "frame/widgets/RowList.h"
#include "home/TotalRank.h"
#include "recruit/CardExchange.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "recruit/LuckdrawLayer.h"
#include "server/Catalogue.h"
#include "shop/RechargeValue.h"
#include "shop/Shop.h"

class EventTest : public EventsTest {
protected:
    void choose(const std::string& event) {
        // The event may lie outside the visible part of the list, so it is scrolled into view
        // before it is pressed.
        scrollTo(stage::isPicture("events/" + event + ".png"), 380);
        press("events/" + event + ".png");
    }
    // Goes by the request that was sent, so it proves which event a page was opened for, whatever
    // is drawn.
    std::string getAskedRules() { return game.lastRequest(3, 318).eventrewardrule().eventid(); }
    /// Those of the tab on show.
    static RowList* getRanks() { return stage::find<RowList>(stage::find<EventRanking>()); }
    static Node* findOwnRow() {
        RowList* list = getRanks();
        // waitUntil() calls this again and again, also before the ranking is there, and takes null
        // for "not yet". The row is known by its colour alone.
        if (!list) return nullptr;
        const auto own = stage::collect([](Node* node) { return node->getColor() == Color{20, 255, 20}; }, list);
        return own.empty() ? nullptr : own.front();
    }
};

TEST(PageText, BreaksByColumnsAndAtThreeBlanks) {
    using Lines = std::vector<std::string>;
    const std::string thirty(30, 'a');
    // A line ends behind the first character that goes past column 30. So 30 letters stay one
    // line, a 31st still belongs to it and leaves an empty line after it, and a wide character is
    // not split. Three blanks break the line and vanish, while two stay. A broken byte is kept as
    // it is.
    const std::pair<std::string, Lines> cases[] = {
        {"", {""}},
        {thirty, {thirty}},
        {thirty + "b", {thirty + "b", ""}},
        {thirty + "龙b", {thirty + "龙", "b"}},
        {"   a  b   c", {"", "a  b", "c"}},
        {"é   \xE9", {"é", "\xE9"}},
    };
    for (const auto& [text, lines] : cases) EXPECT_EQ(breakPageText(text), lines) << text;
}

TEST_F(EventTest, BothTabsOfARankingFillHoweverSoonThePlayerTurnsThem) {
    signIn();
    // The event list is still on its way when the ranking opens and the tab is turned, so rows
    // that depend on it have to be filled in afterwards, on both tabs.
    game.server.hold(3, 311);
    EventService::getInstance()->getEvent();
    show(new EventRanking("40"));
    pressText("Top");
    game.server.release(3, 311);
    for (const char* tab : {"Top", "Me"}) {
        pressText(tab);
        EXPECT_GT(countRows("worldrank/row.png", getRanks()), 0) << tab;
    }
}

TEST_F(EventTest, EveryKindOfPageLeadsWhereItShould) {
    signIn();
    press(Events);
    pressText("Prizes");
    EXPECT_EQ(getAskedRules(), "40");
    EXPECT_TRUE(game.showsText("12000"));
    EXPECT_FALSE(stage::find<EventLayer>()) << "it steps aside";
    press(Close);
    pressText("Today");
    EXPECT_EQ(getAskedRules(), "41");
    press(Close);
    EXPECT_EQ(countRows("events/hunt.png"), 1) << "its part is not listed";

    // A page without a text is the one that opens TotalRank, which is looked for by its type
    // instead.
    const struct {
        const char *event, *button, *text;
    } pages[] = {
        {"sevendays", "Details", "Day 7"}, {"calendar", "Details", "25"}, {"goals", "Details", "Reach level"},
        {"places", "Details", "5 - 10"},   {"places", "Ranks", nullptr},  {"stories", "Details", "Win the story level"},
        {"recharges", "Details", "1400"},
    };
    for (const auto& page : pages) {
        SCOPED_TRACE(page.event);
        choose(page.event);
        pressText(page.button);
        game.wait(0.5f);
        EXPECT_TRUE(page.text ? game.showsText(page.text) : stage::find<TotalRank>() != nullptr);
        // The calendar is left by a tap beside it, the other pages by their close button. The list
        // must then be back, or the next choose() has nothing to scroll.
        stage::find<MonthRule>() ? tapAway() : press(Close);
        ASSERT_TRUE(stage::find<EventLayer>());
    }
    for (const char* event : {"demons", "wall", "help", "boss", "fair"}) {
        choose(event);
        EXPECT_TRUE(game.showsText("Go")) << event;
    }
    // This is the button of "fair", the last one chosen above. The list stays open, as the loop
    // below goes on choosing from it.
    pressText("Go");
    EXPECT_TRUE(FactorManage::isAt(NextScene::Main));
    for (const char* event : {"boost", "friends", "supper", "market", "guilds", "chronicle"}) {
        choose(event);
        EXPECT_EQ(stage::countPictures("draw/drawbtn.png"), 0) << event;
    }
    EXPECT_TRUE(game.showsText("The fifth year is yours."));
    EXPECT_TRUE(baseInfo.hasEventCard);

    press(Close);
    press(Events);
    choose("demons");
    pressText("Go");
    EXPECT_TRUE(FactorManage::isAt(NextScene::World));
}

TEST_F(EventTest, WhatHasEndedIsGone) {
    signIn();
    press(Events);
    EXPECT_TRUE(baseInfo.hasEventCard);
    press(Close);
    // An empty list must clear what the first opening put into baseInfo, which outlives the
    // screen.
    game.server.answer(3, 311, [](World&, const Request&, Response&) {});
    press(Events);
    EXPECT_FALSE(baseInfo.hasEventCard);
    EXPECT_TRUE(baseInfo.eventCards.empty());
}

TEST_F(EventTest, TheRankingOpensOnHerOwnRow) {
    signIn();
    press(Events);
    game.tapText("Ranks");
    game.waitUntil("her row", findOwnRow);
    game.wait(0.2f);
    EXPECT_TRUE(stage::findText("NO . 57", findOwnRow()));
    // This works out at 316.5, so her row has to be scrolled to a fixed height and not merely be
    // somewhere in view.
    EXPECT_NEAR(stage::centerOf(findOwnRow()).y, 69 + 2.5f * 101 - 5, 1);

    // Both lists are still growing.
    pressText("Top");
    EXPECT_TRUE(game.showsText("NO . 1"));
    pressText(getPlistText("plist/world.plist", "MyRank"));
    game.wait(6);
    EXPECT_EQ(countRows("worldrank/row.png", getRanks()), 100);
    // Her list holds 100 places around her own: row 0 is place 7 and the last is 7 + 99 = 106.
    // Offset 0 is the lower end, so scrollTo(0) shows place 106.
    getRanks()->scrollRowToTop(0);
    EXPECT_TRUE(game.showsText("NO . 7"));
    getRanks()->scrollTo(0);
    EXPECT_TRUE(game.showsText("NO . 106"));
    pressText("Top");
    EXPECT_EQ(countRows("worldrank/row.png", getRanks()), 100);
    // Rows count from 0, so 56 is place 57. Her row is marked in the top list too.
    getRanks()->scrollRowIntoView(56);
    EXPECT_TRUE(stage::findText("NO . 57", findOwnRow()));
    // One request for each list: turning the tabs back and forth asks for nothing again.
    EXPECT_EQ(game.countRequests(3, 308), 2);
    press(Close);

    game.server.visit([](World& world) { world.events.points = 0; });
    pressText("Ranks");
    EXPECT_TRUE(game.showsText("NO . 1")) << "without a place she sees the top";
    EXPECT_FALSE(findOwnRow());
}

TEST_F(EventTest, TheTopThatComesUnseenLeavesHerOwnPlacesWhereSheHasScrolledThem) {
    signIn();
    press(Events);
    pressText("Ranks");
    // The answer for the top gets lost, and the client asks again by itself once the error is
    // dismissed. By then her own list is on show and has been dragged.
    game.server.lose(3, 308);
    pressText("Top");
    dismissError(10000);
    pressText(getPlistText("plist/world.plist", "MyRank"));
    stage::drag({500, 150}, {500, 400}, 60);
    game.wait(1);
    const float offset = getRanks()->getOffset();
    // Her own places were the first request, the lost one the second, so the third is the repeated
    // one. The second of waiting after it leaves time for its answer to arrive.
    game.waitUntil("the top", [this] { return game.countRequests(3, 308) == 3; });
    game.wait(1);
    EXPECT_EQ(getRanks()->getOffset(), offset);
    pressText("Top");
    EXPECT_TRUE(game.showsText("NO . 1"));
}

TEST_F(EventTest, ANewDayGreetsHerWithItsGiftAndItsStamp) {
    signIn([](World& world) { world.beginDay(); });
    ASSERT_TRUE(stage::find<SevenDay>());
    // Neither of these buttons may send the request that takes a gift.
    pressText("Later");
    pressText("Taken");
    EXPECT_EQ(game.countRequests(3, 321), 0);
    const size_t cards = baseInfo.userCards.size();
    pressText("Take");
    game.closeMessage();
    EXPECT_FALSE(game.showsText("Take"));
    // "Take" is no longer shown, but this tap still brings the server's refusal 1511. The count of
    // cards below proves that the gift came once.
    game.tap(Point(568, 95));
    dismissError(1511);
    press(Close);
    EXPECT_EQ(baseInfo.userCards.size(), cards + 1);
    expectAgreement();

    EXPECT_TRUE(hasBadge(Calendar));
    press(Calendar);
    game.wait(0.5f);
    EXPECT_EQ(stage::countPictures("common/signin.png"), 13);
    // The shine is expected at a fixed distance from the number of today, the 13th. Both positions
    // are relative to a parent, so the check relies on the two nodes sharing one.
    const Point today = stage::findText("13", stage::find<MonthRule>())->getPosition() + Point(28, -26);
    EXPECT_EQ(stage::findPicture("common/smallshine.png", stage::find<MonthRule>())->getPosition(), today);
    tapAway();
    EXPECT_FALSE(hasBadge(Calendar));

    // The town does not ask again, and tomorrow's equipment is counted as the server counts it.
    FactorManage::switchScene(NextScene::Main);
    game.wait(2);
    EXPECT_FALSE(stage::find<SevenDay>());
    // Only the server's clock goes forward by a day, 86400 seconds; the client's stays where it
    // is.
    game.server.visit([](World& world) { world.war.clock = [] { return clockSeconds() + 86400; }; });
    press(Events);
    choose("sevendays");
    pressText("Details");
    pressText("Take");
    EXPECT_EQ(baseInfo.userEquipments["9802"].text("nCount"), "2");
}

TEST_F(EventTest, AfterTheLastGiftSheIsAskedToNothingTomorrow) {
    signIn([](World& world) {
        // Five gifts are taken already, so the two in this test are the sixth and the seventh, the
        // last.
        world.events.daysTaken = {1, 2, 3, 4, 5};
        world.events.daysCome = 5;
        world.beginDay();
    });
    pressText("Take");
    EXPECT_TRUE(game.showsText("The reward is yours. Come back tomorrow!"));
    game.closeMessage();
    press(Close);
    game.server.visit([](World& world) { world.beginDay(); });
    game.returnAfter(86400);
    game.wait(2);
    pressText("Take");
    EXPECT_TRUE(game.showsText("The reward is yours."));
}

TEST_F(EventTest, WhoPlaysOnOverMidnightGetsTheNewGiftAsSoonAsTheServerTellsOfIt) {
    signIn();
    const auto playOverMidnight = [this] {
        game.playOverMidnight();
        game.goTo(NextScene::Main);
        game.wait(2);
    };
    playOverMidnight();
    pressText("Take");
    game.closeMessage();
    press(Close);
    EXPECT_TRUE(hasBadge(Calendar));

    // It lies over nothing that she has opened meanwhile, and comes once.
    game.server.slowDown([](const Request& request) { return request.cmd() == 928 ? 4 : 0; });
    // The answer to 928 now takes four seconds and this helper waits two, so she can open her
    // tasks before the news of the day arrives. The gift has to wait until they are closed.
    playOverMidnight();
    press(DailyTasks);
    game.wait(4);
    EXPECT_FALSE(stage::find<SevenDay>());
    press(Close);
    EXPECT_TRUE(stage::find<SevenDay>());
    press(Close);
    game.wait(5);
    EXPECT_FALSE(stage::find<SevenDay>());
}

TEST_F(EventTest, TheCalendarThatSheHasSeenAfterMidnightIsNotMarkedAgain) {
    constexpr int ToMidnight = 60;
    // Half a day less a minute is added to the server's clock, so that the wait of 60 seconds
    // below ends at midnight.
    signIn([](World& world) { world.war.clock = [] { return clockSeconds() + 43200 - ToMidnight; }; });
    game.wait(ToMidnight);
    game.server.visit([](World& world) { world.beginDay(); });
    press(Calendar);
    tapAway();
    // Back in town the client asks for the day a second time and learns that it is new. She has
    // already looked at the calendar since midnight, so the news must not bring the badge back.
    game.goTo(NextScene::Main);
    game.wait(1);
    EXPECT_EQ(game.countRequests(9, 928), 2) << "the new day";
    EXPECT_FALSE(hasBadge(Calendar));
}

TEST_F(EventTest, TheCalendarIsMarkedUntilSheLooksFromWhereverSheComes) {
    signIn();
    press(DailyTasks);
    scrollTo(stage::isText("Old Masters"), 200);
    pressText("Old Masters");
    press("task/seek.png");
    game.waitForText("Hero trials");
    game.wait(1);
    EXPECT_TRUE(hasBadge(Calendar));
    press(Close);

    // The calendar opens but its answer is refused. Opening it is not enough to clear the badge;
    // the content has to arrive.
    game.server.refuse(3, 319, 9999);
    press(Calendar);
    dismissError(9999);
    tapAway();
    EXPECT_TRUE(hasBadge(Calendar)) << "she has seen nothing";
    game.server.restore(3, 319);

    // The calendar is reached through the event list this time, and that way must clear the badge
    // as well.
    press(Events);
    choose("calendar");
    pressText("Details");
    tapAway();
    press(Close);
    EXPECT_FALSE(hasBadge(Calendar));
}

TEST_F(EventTest, ALostStoryLeadsToTheFirstRecharge) {
    signIn([](World& world) {
        // firstpay at 0 keeps the first recharge on offer. Cards with one hit point and no attack
        // make sure that the fight is lost.
        world.player.set_firstpay(0);
        for (protocol::UserCard& card : world.cards) {
            card.set_hp(1);
            card.set_atk(0);
        }
    });
    FactorManage::switchScene(NextScene::Story);
    game.wait(4);
    press("story/level.png");
    pressText("The Corsair");
    press("button/group.png");
    game.wait(1);
    // The levels are drawn by name, so each text on the stage is looked up among the level names
    // of this story. The first match will do.
    const Node* level = stage::find([](Node* node) {
        return !lookUp("SELECT 1 FROM gs_story_level WHERE story_id = 1554001 AND name = ?", stage::textOf(node))
                    .empty();
    });
    ASSERT_TRUE(level);
    game.tap(stage::centerOf(level) + Point(0, 45));
    game.wait(1);
    press("story/fight.png");
    game.waitForPicture("battle/start.png", 60);
    game.wait(2);
    game.tap(Point(1060, 50));
    game.waitUntil("the result", stage::shows<FightEnd>, 120);
    // The result may take several taps to go away. The limit of 20 keeps the test from running on
    // for good if it does not.
    for (int taps = 0; taps < 20 && stage::find<FightEnd>(); ++taps) tapAway();
    game.wait(1);
    pressText("OK");
    game.wait(1);

    const Point row = stage::centerOf(stage::findPicture("events/firstpay.png"));
    EXPECT_NEAR(row.y, 440, 5);
    pressText("Recharge");
    EXPECT_TRUE(stage::find<RechargeValue>());
    EXPECT_FALSE(stage::find<EventLayer>());
}

TEST_F(EventTest, TheSystemScreenTellsWhatInvitationsEarn) {
    signIn();
    press("mainscene/008.png");
    pressText(getPlistText("plist/composite.plist", "InviteRule"));
    // The rules are asked for by a word here, where the event pages use a number.
    EXPECT_EQ(getAskedRules(), "invitation");
    EXPECT_TRUE(game.showsText(getPlistText("plist/event.plist", "NewInvite")));
    EXPECT_TRUE(game.showsText("Friends invited"));
    press(Close);
    EXPECT_FALSE(stage::find<EventRule>());
}

TEST_F(EventTest, ThePosterLeadsToBothEventsAndNeedsItsPicture) {
    signIn();
    // There is no picture for event 31, so the poster must not open at all.
    show(new WorldNotice("31", "31"));
    EXPECT_FALSE(stage::findPicture("common/bg.png"));
    // The first id serves "Today" and "Ranks", the second "Prizes", as the requests below show.
    show(new WorldNotice("41", "40"));
    game.wait(1);
    pressText("Prizes");
    EXPECT_EQ(getAskedRules(), "40");
    press(Close);
    pressText("Today");
    EXPECT_EQ(getAskedRules(), "41");
    press(Close);
    pressText("Ranks");
    EXPECT_EQ(game.lastRequest(3, 308).event().feventid(), "41");
    press(Close);
    press(Close);
    EXPECT_FALSE(stage::find<WorldNotice>());
}

namespace {

// One row of the last test. service and command name the request whose answer is tampered with,
// and create builds a fresh screen for every round. It is a plain function pointer, so the lambdas
// below capture nothing and spell out their return type, which has to match exactly.
struct Screen {
    const char* name;
    int service, command;
    BasicPopLayer* (*create)();
    /// A text that the server's answer brings.
    const char* answer;
};

const Screen screens[] = {
    {"events", 3, 311, []() -> BasicPopLayer* { return new EventLayer(false); }, "Prizes"},
    {"rules", 3, 318, []() -> BasicPopLayer* { return new EventRule("46", "18", -140); }, "5 - 10"},
    {"ranking", 3, 308, []() -> BasicPopLayer* { return new EventRanking("40"); }, "NO . 57"},
    {"seven days", 3, 318, []() -> BasicPopLayer* { return new SevenDay("42", -140); }, "Day 7"},
    {"calendar", 3, 319, []() -> BasicPopLayer* { return new MonthRule(false); }, "25"},
    {"rewards", 3, 314, []() -> BasicPopLayer* { return new Reward(-32); }, "Help"},
    {"tasks", 19, 1500, []() -> BasicPopLayer* { return new TaskLayer(0); }, "Storyteller"},
    {"daily tasks", 19, 1500, []() -> BasicPopLayer* { return new TaskLayer(1); }, "Challenger"},
    {"wheel", 9, 934, []() -> BasicPopLayer* { return new LuckdrawLayer(-140); }, "x10"},
    {"exchange", 4, 1014, []() -> BasicPopLayer* { return new CardExchange; }, "A or better"},
    {"event cards", 4, 412,
     []() -> BasicPopLayer* {
         // An empty event list clears this flag, so it is set anew each time the screen is opened.
         baseInfo.hasEventCard = true;
         return new DrawType(DrawLayer::EventCards);
     },
     "Trade"},
    {"shop", 20, 1600, []() -> BasicPopLayer* { return new Shop(nullptr); }, "Provisions"},
    {"recharge", 21, 1700, []() -> BasicPopLayer* { return new RechargeValue; }, "30 CNY"},
};

/// Two hundred rows of every kind, with numbers that nobody has thought of.
void talkNonsense(World&, const Request&, Response& reply) {
    reply.mutable_eventuser()->set_rank(INT_MAX);
    reply.mutable_taskvalue()->set_value(INT_MIN);
    for (int i = 0; i < 200; ++i) {
        // Goes round in threes: i = 0 gives INT_MAX, 1 gives INT_MIN, 2 gives 2, 3 gives INT_MAX
        // again. Even rows get the id "7", so there are many duplicates; odd ones get the number
        // as text, such as "-2147483648" for i = 1.
        const int number = i % 3 == 0 ? INT_MAX : i % 3 == 1 ? INT_MIN : i;
        const std::string id = std::to_string(i % 2 ? number : 7);
        reply.add_usedevent()->set_rewardcycle(number);
        protocol::EventRewardRule& rule = *reply.add_usedeventrewardrule();
        rule.set_value(number);
        rule.set_state(1);
        rule.set_rewardgold(number);
        rule.set_cardcount(number);
        // Runs through the types 0 to 13 over and over, in step with the reward list further down.
        rule.set_rewardcardtype(i % 14);
        rule.set_rewardcardid(id);
        protocol::EventUser& user = *reply.add_usedeventuser();
        user.set_rank(number);
        user.set_cardid(id);
        protocol::EventUserReward& reward = *reply.add_usedeventuserreward();
        reward.set_rewardgold(number);
        reward.set_cardcounts(INT_MAX);
        reward.set_rewardcardtype(i % 14);
        reward.set_rewardcardid(id);
        protocol::Task& task = *reply.add_usedtask();
        task.set_taskid(i);
        task.set_count(number);
        // Runs from -100 to 99, so negative values and zero come up too.
        task.set_param(i - 100);
    }
}

int countTexts() {
    // Counts the line breaks in the dump of all texts. The test below needs only the difference
    // between two frames.
    return int(std::ranges::count(Game::getTexts(), '\n'));
}

}  // namespace

// Each screen goes through four rounds: a refusal, an empty answer, two hundred absurd rows, and
// an answer that comes only after an error. It is opened anew for each and must be gone when it is
// left.
TEST_F(EventTest, EveryScreenCanBeLeftWhateverTheServerSaysAndFillsOnceItAnswers) {
    signIn();
    for (const Screen& screen : screens) {
        SCOPED_TRACE(screen.name);
        // Becomes null when the screen is destroyed, so leave() also notices one that has vanished
        // from the stage but is still held somewhere.
        Weak<BasicPopLayer> popup;
        auto open = [&] { show((popup = screen.create()).get()); };
        auto leave = [&] {
            // Three ways out: a tap beside the calendar, the return button of the recharge screen,
            // and the close button of the others.
            stage::find<MonthRule>() ? tapAway() : press(stage::find<RechargeValue>() ? "common/return.png" : Close);
            EXPECT_FALSE(popup);
        };

        game.server.refuse(screen.service, screen.command, 9999);
        open();
        dismissError(9999);
        leave();

        game.server.answer(screen.service, screen.command, [](World&, const Request&, Response&) {});
        open();
        game.wait(1);
        leave();

        // A text takes its time to be drawn, so no frame may bring many.
        game.server.answer(screen.service, screen.command, talkNonsense);
        open();
        // The rows have to come spread over the frames: at most 24 new texts in each, though the
        // answer holds two hundred rows of every kind.
        for (int frame = 0; frame < 40; ++frame) {
            const int before = countTexts();
            game.step();
            EXPECT_LE(countTexts() - before, 24);
        }
        leave();

        // restore() takes the absurd answer away first; then the real one is held back until the
        // client reports error 10000.
        game.server.restore(screen.service, screen.command);
        game.server.hold(screen.service, screen.command);
        open();
        dismissError(10000);
        game.server.restore(screen.service, screen.command);
        // The screen is not opened again: it has to ask once more by itself and fill while it is
        // on show. If it fails, all texts on the stage are printed.
        EXPECT_TRUE(stage::stepUntil([&] { return game.showsText(screen.answer); })) << game.getTexts();
        leave();
    }
}
