// What the town looks for by itself: the next thing to do, and the news.

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/AnounceReader.h"
#include "home/TaskDirector.h"
#include "support/Game.h"

using Kinds = std::deque<ObserverType>;

// Stands in for the observer the director reports to. It keeps what it hears in order of arrival,
// empty lists too, so a test can tell how many looks came as well as what was due.
class Town : public Node {
public:
    void hear(const Kinds& due) { heard.push_back(due); }
    std::vector<Kinds> heard;
};

class TaskDirectorTest : public testing::Test {
protected:
    TaskDirectorTest() {
        game.launch();
        // The world is emptied after launch and before signIn, so the player comes in with nothing
        // that could be due by accident.
        game.server.visit([](World& world) {
            // She owns nothing, so that nothing is due.
            world.player.Clear();
            // Clear wipes the player's identity too, so it is filled in again. Group 7 matters
            // later: it is the group whose empty places are judged.
            world.player.set_userid("1001");
            world.player.set_username("Velma");
            world.player.set_level(12);
            world.player.set_usergroupid("7");
            world.cards.clear();
            world.groups.clear();
            world.items.clear();
            world.towerTries = world.towerResets = 0;
        });
        game.signIn();
    }

    /// The flags of one kind, as the recruit screen asks for them.
    std::deque<int> look() {
        std::deque<ObserverSubType_DrawCard> flags;
        // The return value must agree with the list: true exactly when at least one flag was
        // written. The flags then become plain numbers, to be compared with literals.
        const bool any = director->getTaskState(ObserverType::DrawCard, flags);
        EXPECT_EQ(any, !flags.empty());
        return {flags.begin(), flags.end()};
    }

    Game game;
    TaskDirector* director = TaskDirector::getInstance();
};

TEST_F(TaskDirectorTest, RecruitsThatThePlayerCanPay) {
    using Flags = std::deque<int>;
    FieldMap& player = baseInfo.gameUserInfo;
    // 150 gold gives two flags but not the 0 that leads the lists further down.
    player["game_gold"] = "150";
    EXPECT_EQ(look(), Flags({64, 524288})) << "gold alone earns no badge";
    player["game_gold"] = "";
    // The limit lies between 99 and 100, and 100 itself is enough. At 500 the flag 512 joins those
    // of 100 and replaces none.
    player["recruit_card_normal"] = "99";
    EXPECT_EQ(look(), Flags());
    player["recruit_card_normal"] = "100";
    EXPECT_EQ(look(), Flags({0, 1, 256}));
    player["recruit_card_normal"] = "500";
    EXPECT_EQ(look(), Flags({0, 1, 256, 512}));
    // With the cards gone again, only the hour that passes can bring flags.
    player["recruit_card_normal"] = "";
    game.wait(3600);
    EXPECT_EQ(look(), Flags({0, 2})) << "the free knight";
}

TEST_F(TaskDirectorTest, EmptyPlacesOfTheCardGroup) {
    // The num of group 7 is 1, which picks the second row. There the places 3, 4 and 6 are empty
    // and b stands twice.
    baseInfo.cardGroups = {{{"group_id", "3"}, {"num", "0"}}, {{"group_id", "7"}, {"num", "1"}}};
    baseInfo.groupCards = {{"c", "", "", "", "", "", ""}, {"a", "b", "b", "", "", "e", ""}};
    auto isDue = [this](int unlocked) {
        baseInfo.unlockedGroupCount = unlocked;
        Kinds due;
        director->getTaskState(due);
        // Asks for exactly one entry, so a kind that was listed twice would fail as well.
        return std::ranges::count(due, ObserverType::CardGroup) == 1;
    };
    EXPECT_FALSE(isDue(2)) << "6, 4 and 3 are locked";
    EXPECT_TRUE(isDue(3));
    std::vector<std::string> ids;
    EXPECT_TRUE(director->getCardsOfGroup(ids));
    // Both rows are joined and sorted; the empty places and the second b drop out.
    EXPECT_EQ(ids, std::vector<std::string>({"a", "b", "c", "e"}));

    // No group has the id none, so there is no row to judge, and the answer stays what it was at
    // the last look.
    baseInfo.gameUserInfo["user_group_id"] = "none";
    baseInfo.groupCards = {{}, {"a"}};
    EXPECT_TRUE(isDue(3)) << "nothing to look at, nothing new";
}

TEST_F(TaskDirectorTest, TheNewestTownHearsEveryLook) {
    Ref<Town> old = make<Town>(), young = make<Town>();
    director->registerObserver(young.get(), &Town::hear);
    // Waiting for a look lines the test up with the timer. The next one is then about 15 seconds
    // off: nothing after 14.5, one after 15.5.
    game.waitUntil("a look", [&] { return !young->heard.empty(); });
    young->heard.clear();
    // In spite of the names, old registers after young and takes its place.
    EXPECT_TRUE(director->registerObserver(old.get(), &Town::hear));
    // A null observer is turned down and must not push out old, which still hears the next look.
    EXPECT_FALSE(director->registerObserver<Town>(nullptr, &Town::hear));
    game.wait(14.5f);
    EXPECT_EQ(old->heard.size(), 0u);
    game.wait(1);
    // This is one empty list, not an empty vector: a look is reported even when it finds nothing.
    EXPECT_EQ(old->heard, std::vector<Kinds>(1)) << "nothing is due";

    baseInfo.gameUserInfo["recruit_card_king"] = "10";
    EXPECT_TRUE(director->registerObserver(young.get(), &Town::hear));
    // By now old has been replaced, so removing it must leave young registered.
    director->removeObserver(old);
    game.wait(15);
    EXPECT_EQ(old->heard.size(), 1u);
    EXPECT_EQ(young->heard, std::vector<Kinds>({{ObserverType::DrawCard}}));
    director->removeObserver(young);
    game.wait(15);
    EXPECT_EQ(young->heard.size(), 1u);
}

TEST(AnounceReaderTest, NewsReachTheBarAndTheChatOnceEach) {
    Game game;
    game.launch();
    AnounceReader* reader = AnounceReader::getInstance();
    reader->startReadAnounceTimer();
    // Longer than the 16 seconds that are enough for a request further down, so the silence is no
    // matter of timing.
    game.wait(20);
    EXPECT_TRUE(game.server.getRequests(12, 1203).empty()) << "nobody is signed in";

    reader->stopReadAnounceTimer();
    game.signIn();
    FactorManage::switchScene(NextScene::Composite);  // no news bar takes the rows here
    reader->startReadAnounceTimer();
    // A second start must not add a second timer, or two requests would be counted.
    reader->startReadAnounceTimer();
    game.wait(16);
    EXPECT_EQ(game.countRequests(12, 1203), 1);
    FieldMapList rows, again;
    reader->retrieveAnounceList(rows);
    // The first call takes the rows away, so the second finds none.
    reader->retrieveAnounceList(again);
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_TRUE(again.empty());
    EXPECT_FALSE(rows[0].has("Congratulation"));
    EXPECT_EQ(rows[1].text("Congratulation"), "Congratulations! Brunhild has fully raised");
    EXPECT_EQ(rows[1].text("content"), "Captain Rowan");

    game.server.refuse(12, 1203, 9999);
    game.wait(16);
    reader->retrieveAnounceList(again);
    EXPECT_TRUE(again.empty()) << "a failure tells no old news";
    // The other way to the news has its own store: the two rows are still there after the list was
    // emptied and a request failed.
    reader->retrieveAnounceTmp(again);
    EXPECT_EQ(again, rows);
}

TEST(AnounceReaderTest, NewsThatTheServerTellsAgainAndAgainAreNewsOnce) {
    Game game;
    game.launch();
    game.signIn();
    FactorManage::switchScene(NextScene::Composite);
    const auto hear = [&game](const std::string& current) {
        // Every letter becomes a notice with that letter as id and content. From c on they carry a
        // card id too, so both sorts are covered. The handler holds its own copy of the letters.
        game.server.answer(12, 1203, [current](World&, const Request&, Response& reply) {
            for (const char news : current) {
                protocol::Notice& notice = *reply.add_usednotice();
                notice.set_noticeid(std::string(1, news));
                notice.set_content(std::string(1, news));
                if (news > 'b') notice.set_cardid("15232");
            }
        });
        game.wait(16);
        FieldMapList rows;
        AnounceReader::getInstance()->retrieveAnounceTmp(rows);
        std::string news;
        for (const FieldMap& row : rows) news += row.text("notice_id");
        return news;
    };
    hear("");
    EXPECT_EQ(hear("abc"), "abc");
    EXPECT_EQ(hear("abc"), "");
    // Only d is new after abc; the order makes no difference.
    EXPECT_EQ(hear("dcb"), "d");
    game.server.refuse(12, 1203, 9999);
    game.wait(16);
    // The refused request in between must not wipe what is remembered, or all three would be told
    // again.
    EXPECT_EQ(hear("bcd"), "");
    // News is compared with the last good answer, not with all that was ever heard. The letter a
    // was missing from dcb and bcd, so it counts as new.
    EXPECT_EQ(hear("a"), "a") << "it has come back";
}
