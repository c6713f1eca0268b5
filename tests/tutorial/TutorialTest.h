#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <utility>

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "server/Cards.h"
#include "support/Newcomer.h"
#include "tutorial/GuideLayer.h"

/// A game at its title, a new player before it, and what the server knows of him.
class TutorialTest : public testing::Test {
protected:
    Game game;
    Newcomer player{game};

    void SetUp() override { game.launch(); }

    template <class Question>
    auto ask(Question question) {
        decltype(question(std::declval<World&>())) answer{};
        game.server.visit([&](World& world) { answer = question(world); });
        return answer;
    }
    int getReport(int group) {
        return ask([=](World& world) {
            for (const auto& step : world.guideSteps)
                if (step.wizardstep() == group) return step.wizardcomplete();
            return 0;
        });
    }
    /// "15110/4": the card at this place of the saved group, and its level.
    std::string getPlaced(int place) {
        return ask([=](World& world) {
            for (const auto& placed : world.groups.front().usedusercard())
                for (const auto& card : world.cards)
                    if (placed.position() == place && card.id() == placed.id())
                        return card.cardid() + "/" + std::to_string(card.level());
            return std::string();
        });
    }
    bool hasWon(const std::string& levelId) {
        return ask([&](World& world) { return world.levelStars.contains(levelId); });
    }

    static bool isAt(NextScene scene) { return FactorManage::isAt(scene); }
    void goTo(NextScene scene) {
        game.goTo(scene);
        game.wait(1);
    }
    static void becomeTrainer(World& world) {
        world.player.set_level(7);
        world.player.set_gamegold(20000);
        world.player.set_cardexp(50000);
    }
    /// With all that the leader's first star takes.
    static void becomeStarTrainer(World& world) {
        becomeTrainer(world);
        addCard(world, "10030");
        setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15110", 10);
    }
    /// In the deck that the player's panel opens.
    void openLeadersTraining() {
        game.tapText("First group");
        game.wait(1);
        game.tap(Point(128, 246));
        game.wait(1);
        game.tapText("Level up");
        game.wait(1);
    }
    /// That finishes the task of the lesson about his star.
    void trainLeader() {
        openLeadersTraining();
        game.tapPicture("store/max.png");
        game.wait(1);
        game.tapText("Train");
        game.wait(1);
        game.waitUntil("the task", [] { return baseInfo.guideStep == GuideLayer::FirstStar; });
        player.clearTheWay();
        game.tapPicture("common/close.png");
        game.wait(1);
        game.tap(Point(1096, 540));  // the picker
        game.wait(1);
        game.tapPicture("common/return.png");
        game.wait(1);
    }
    /// The group runs now, and the player follows it to its end.
    void follow(int group) {
        ASSERT_EQ(baseInfo.guideStep, group);
        player.playUntil("the end of the group", [=] { return baseInfo.guideStep != group; });
        game.wait(1);
        player.clearTheWay();
    }
    static Node* findMessage() { return stage::find<CustomMessageBox>(); }
    void closeMessages() {
        for (game.wait(1); findMessage(); game.wait(1)) game.closeMessage();
    }
    /// No group runs, and no overlay is left to take the player's touches.
    static bool isFree() { return baseInfo.guideStep == 0 && baseInfo.guideSubStep == 0 && !stage::find<GuideLayer>(); }
};
