// A week with the game, which lives on in the phone: its player sees the title on the first day alone. What is on show
// on each morning must be what the title would have brought.

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <tuple>

#include "battle/FrontCard.h"
#include "data/CommonBase.h"
#include "engine/base/Clock.h"
#include "events/WorldNotice.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/ConsumeService.h"
#include "home/MainLayer.h"
#include "protocol/message.pb.h"
#include "server/Cards.h"
#include "story/DemontowerLayer.h"
#include "story/DemontowerService.h"
#include "support/Game.h"
#include "support/Newcomer.h"

/// What a player can read and tap, and what the game knows of her, by its name.
using View = std::map<std::string, std::string>;

struct Morning {
    const char* name;
    NextScene place;
    /// What becomes new on the server.
    std::function<void(World&)> night;
    /// What she looks at closer.
    std::function<void(Game&)> look;
};

static constexpr const char* EventPage = "draw/activedraw.png";

static void lookAtMove(Game& game) {
    if (stage::find<WorldNotice>()) {
        game.tapPicture("common/close.png");
        game.wait(1);
    }
    game.tap(stage::findTag(-15));
}

static void lookAtTries(Game& game) {
    game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
}

static void beginNextEvent(World& world) {
    world.events.heroes = {"32", {"10720", "15621", "16121"}, {{"10740", 30}, {"15132", 15}}};
}

static const Morning week[] = {
    {"Town", NextScene::Main, [](World& world) { world.signInIsOld = true; }, {}},
    {"Map", NextScene::World, {}, lookAtMove},
    {"Tower", NextScene::Demontower, beginNextEvent, lookAtTries},
    {"Hall", NextScene::Draw, {}, [](Game& game) { game.tapPicture(EventPage); }},
    {"Arena", NextScene::Arena, {}, {}},
    {"Guild", NextScene::Guild, [](World& world) { world.endsOldSessions = true; }, {}},
    {"TeamEditor", NextScene::CardGroup, {}, {}},
};

class WeekTest : public testing::Test {
protected:
    static constexpr int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    WeekTest() {
        game.server.visit([](World& world) {
            world.player.set_level(15);    // gets no more advice by chance
            world.player.set_viplevel(7);  // may buy some of everything
            world.player.set_gamemoney(100000);
        });
        game.launch();
        game.signIn();
    }

    void restUntil(int secondOfDay) {
        game.returnAfter(int((secondOfDay - clockSeconds() % Day + Day) % Day));
        game.wait(3);
    }

    /// Whatever she has a number of each day is used up, and more of it bought.
    void spendTheDay() {
        using enum Consumption;
        for (const Consumption kind : {Move, Move, Move, TowerChallenges, ArenaFights}) {
            ConsumeService::getInstance()->consumeMoney(int(kind));
            game.step();
        }
        game.server.visit([](World& world) { world.towerTries = 0; });
        game.goTo(NextScene::Demontower);
        game.wait(1);
        game.goTo(NextScene::Draw);
        if (stage::findPicture(EventPage)) game.tapPicture(EventPage);
        game.wait(1);
    }

    /// Meanwhile she plays on her tablet.
    void sleep() {
        game.server.visit([](World& world) {
            const protocol::UserCard& won = addCard(world, "15230");
            world.groups[0].mutable_usedusercard(2)->set_id(won.id());
            world.items[0].set_num(world.items[0].num() + 3);
        });
        restUntil(8 * Hour);
    }

    /// She looks in at the town, as she does all the time.
    void playOnOverMidnight(NextScene place) {
        game.wait(float(Day + 6 * Minute - clockSeconds() % Day));
        game.goTo(NextScene::Main);
        game.wait(3);
        game.goTo(place);
        game.wait(3);
    }

    /// The same on a phone that has just been switched on.
    void startAfresh(NextScene place) {
        CommonBase().setDay("zone_notice", 0);  // the map's poster hangs once a day
        game.goTo(NextScene::Login);
        Newcomer(game).signInAgain();
        game.wait(3);
        game.goTo(place);
        game.wait(3);
    }

    /// Whatever the order in which it was drawn. A countdown is left out.
    static std::string readScreen() {
        std::istringstream texts(Game::getTexts());
        std::multiset<std::string> lines;
        for (std::string line; std::getline(texts, line);)
            if (line.find(" : ") == std::string::npos) lines.insert(line);
        std::string screen;
        for (const std::string& line : lines) screen += line + "; ";
        return screen;
    }

    static void tell(const std::string& name, const FieldMap& record, View& view) {
        for (const auto& [key, value] : record) view[name + " " + key] = value;
    }

    View see(const std::function<void(Game&)>& look) {
        View view;
        view["texts"] = readScreen();
        for (Sprite* picture : stage::findAll<Sprite>())
            if (picture->getPath() == "common/alert.png")
                view["badges"] += std::to_string(picture->getParent()->getTag()) + " ";
        if (look) {
            look(game);
            game.wait(1);
            view["closer"] = readScreen();
        }

        tell("player", baseInfo.gameUserInfo, view);
        tell("bought", baseInfo.consumeLimits, view);
        view["event"] = baseInfo.eventId + " of " + baseInfo.fEventId;
        view["event cards"] = baseInfo.hasEventCard ? "yes" : "no";
        for (const auto& [id, card] : baseInfo.eventCards) view["event card " + id] = "of " + card.text("event_id");
        for (const auto& [id, card] : baseInfo.userCards) view["card " + id] = card->cardId;
        for (const auto& [id, item] : baseInfo.userEquipments) tell("item " + id, item, view);
        for (size_t i = 0; i < baseInfo.cardGroups.size(); ++i) {
            tell("group " + std::to_string(i), baseInfo.cardGroups[i], view);
            for (const std::string& id : baseInfo.groupCards[i]) view["group " + std::to_string(i)] += id + " ";
        }
        view["tower"] = std::to_string(DemontowerService::resurrectionTimes) + " tries, " +
                        std::to_string(DemontowerService::resetTimes) + " resets";
        // One is new with each sign-in, the others come with the screens that show them.
        for (const char* key : {"player sid", "player fight_times", "player win_ratio"}) view.erase(key);
        return view;
    }

    /// "" when both are the same.
    static std::string compare(const View& seen, const View& fresh) {
        std::string differences;
        const auto tellOf = [](const View& view, const std::string& name) {
            return view.contains(name) ? view.at(name) : "missing";
        };
        View all = fresh;
        all.insert(seen.begin(), seen.end());
        for (const auto& [name, _] : all)
            if (tellOf(seen, name) != tellOf(fresh, name))
                differences += name + ": " + tellOf(seen, name) + "\n    and afresh: " + tellOf(fresh, name) + "\n";
        return differences;
    }

    Game game;
};

/// Up to one of the mornings, which finds the phone asleep or in her hand.
class AnyMorning : public WeekTest, public testing::WithParamInterface<std::tuple<int, bool>> {};

TEST_P(AnyMorning, ShowsWhatAFreshStartWouldShow) {
    const auto [last, isAwake] = GetParam();
    for (int i = 0; i <= last; ++i) {
        restUntil(Day - 2 * Minute);
        spendTheDay();
        game.goTo(week[i].place);
        game.wait(1);
        if (week[i].night) game.server.visit(week[i].night);
        if (isAwake && i == last)
            playOnOverMidnight(week[i].place);
        else
            sleep();
    }
    const View seen = see(week[last].look);
    startAfresh(week[last].place);
    const View fresh = see(week[last].look);
    EXPECT_EQ(compare(seen, fresh), "");
}

TEST_F(WeekTest, TheHallFollowsTheEvents) {
    const auto offersEventCards = [this](const HeroEvent& event) {
        game.server.visit([&](World& world) { world.events.heroes = event; });
        restUntil(8 * Hour);
        game.goTo(NextScene::Draw);
        return stage::findPicture(EventPage) != nullptr;
    };
    EXPECT_FALSE(offersEventCards({"", {}, {}}));
    startAfresh(NextScene::Draw);
    EXPECT_TRUE(offersEventCards({}));
}

/// What the town asks for meanwhile still comes with the old one.
TEST_F(WeekTest, TheNewDaysSessionThrowsNobodyOut) {
    game.server.visit([](World& world) { world.endsOldSessions = true; });
    restUntil(Day - 2 * Minute);
    game.server.slowDown([](const Request& request) { return request.cmd() == protocol::CMD_928 ? 2 : 0; });
    playOnOverMidnight(NextScene::Guild);
    game.waitForText("Members 7");
}

static std::string nameMorning(const testing::TestParamInfo<std::tuple<int, bool>>& info) {
    const auto [morning, isAwake] = info.param;
    return std::string(week[morning].name) + (isAwake ? "Awake" : "Asleep");
}

INSTANTIATE_TEST_SUITE_P(OfTheWeek, AnyMorning,
                         testing::Combine(testing::Range(0, int(std::size(week))), testing::Bool()), nameMorning);
