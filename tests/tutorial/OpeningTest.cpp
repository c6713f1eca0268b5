/*
 * Plays the guided lessons in the running game and checks both sides of them: what the client
 * holds in baseInfo and what the small server has stored. The Opening tests sign up a new
 * character and follow the guide or only watch it, while the Overlay tests come back at FirstGroup
 * and send touches at the guide layer itself. Progress lies in two shared fields, guideStep for
 * the running group and guideSubStep for the place within it. A lesson counts as left behind only
 * when both are 0 and no GuideLayer remains.
 */
#include <cmath>

#include "battle/Fight.h"
#include "frame/helpers/LabelHelpers.h"
#include "protocol/message.pb.h"
#include "tutorial/TutorialTest.h"

namespace {

using enum GuideLayer::Lesson;

using Opening = TutorialTest;

TEST_F(Opening, LeadsANewCharacterThroughHisFirstGroupAndTwoBattles) {
    player.signUp();
    // Holding 10/1005 stretches the moment in which the group is saved: two seconds after the
    // request arrives the scene must still be CardGroup. The release has to come before
    // followGuide, which goes on from the answer.
    game.server.hold(10, 1005);
    player.playUntil("his leader", [this] { return game.server.getHeldCount() > 0; });
    game.wait(2);
    EXPECT_TRUE(isAt(NextScene::CardGroup)) << "not before the group is saved";
    game.server.release(10, 1005);
    player.followGuide();

    EXPECT_EQ(game.countRequests(9, 924), 2) << "the great battle, begun and ended";
    EXPECT_TRUE(hasWon("15140010101"));
    EXPECT_EQ(getPlaced(0), "15110/0");
    EXPECT_EQ(getPlaced(1), "10910/0");
    EXPECT_EQ(baseInfo.headCardId, "15110");
    EXPECT_TRUE(hasWon("15140010102"));
    EXPECT_EQ(getReport(Prologue), 2);
    EXPECT_EQ(getReport(GreatBattle), 1);
    EXPECT_EQ(getReport(FirstGroup), 1);
    EXPECT_EQ(getReport(GroupBattle), 2);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

/// Nothing is put in place by hand: the small server lets him grow as the lessons expect.
TEST_F(Opening, IsFollowedByEveryLessonOfStoryAndTownAsHePlaysOn) {
    player.signUp();
    baseInfo.battleSpeed = 3;
    baseInfo.showBreak = false;
    player.followGuide();
    const auto visitTown = [&] {
        // The end of one lesson may let the next begin on entering Main, so he enters again until
        // none starts. The limit of eight keeps a lesson that never ends from hanging the test.
        for (int visits = 0; visits < 8; ++visits) {
            goTo(NextScene::Main);
            if (baseInfo.guideStep == 0) break;
            player.followGuide();
        }
        goTo(NextScene::Story);
    };
    for (const char* level : {"A Wager", "Chapel Yard", "The Wounded", "Hound Pack", "The Old Road", "Watch Tower",
                              "Night Camp", "The Bridge"}) {
        player.fightLevel(level);
        player.followGuide();
        visitTown();
    }
    EXPECT_GT(getReport(ChapterEnd), 0) << "it needs no level twice";
    while (baseInfo.gameUserInfo.number("level") < 10) {
        player.fightLevel("The Bridge");
        player.followGuide();
        goTo(NextScene::Story);
        // Ends the test with a failure if the level stops rising, where the loop would otherwise
        // repeat the same battle forever.
        ASSERT_LT(game.countRequests(6, 602), 60);
    }
    visitTown();
    for (int group : {LeaderTraining, NewHealer, ChapterEnd, WorldOpens, ArenaOpens, GuildOpens, FourthCard, FirstZone,
                      FreeRecruitment, LevelStars, FirstStar, TaskReward})
        EXPECT_GT(getReport(group), 0) << group;
    EXPECT_EQ(getPlaced(0), "15111/20");

    goTo(NextScene::Arena);
    game.tap(Point(373, 110));
    game.wait(1);
    ASSERT_TRUE(stage::shows<Fight>()) << Game::getTexts();
    EXPECT_EQ(stage::find<Fight>()->battle->hero1().card(0).id(), "15111") << "the lessons were for the arena too";
}

TEST_F(Opening, GoesOnByItselfForWhoOnlyWatches) {
    player.signUp();
    game.tap(Point(568, 320));
    // The two waits enclose the moment at which the battle begins by itself: nothing is sent after
    // 45 seconds, and one request is out after 48. It is one and not two because the battle has
    // not ended yet.
    game.wait(45);
    EXPECT_TRUE(stage::findPicture("bg/firecity.jpg")) << "the tap came too early";
    EXPECT_TRUE(game.server.getRequests(9, 924).empty());
    game.wait(3);
    EXPECT_EQ(game.countRequests(9, 924), 1);
}

TEST_F(Opening, GivesANewCharacterNothingOfVelmas) {
    player.signUp();
    EXPECT_EQ(baseInfo.vipLevel, 0);
    EXPECT_EQ(baseInfo.gameUserInfo.text("guild_id"), "");
    EXPECT_TRUE(baseInfo.userElves.empty());
    EXPECT_TRUE(baseInfo.userEquipments.empty());
    baseInfo.guideStep = 0;
    baseInfo.guideSteps[FreeRecruitment] = 1;
    goTo(NextScene::Main);
    EXPECT_EQ(baseInfo.mailCount, 0);
    for (const char* badge : {"guildapply_count", "task_tips"}) EXPECT_EQ(baseInfo.tipCounts[badge], 0) << badge;
    EXPECT_EQ(baseInfo.tipCounts["reward_count"], 1) << "the calendar's gift for his first day";
}

// The overlay itself, over the town at group 2.

class Overlay : public TutorialTest {
protected:
    Point target;

    // The base launches the game, so it has to run before the player can come back to it.
    void SetUp() override {
        TutorialTest::SetUp();
        player.comeBack({FirstGroup});
    }
    // The target is a copy taken once. When the guide has moved on, call this again before
    // tapping.
    void waitForTarget() {
        game.waitUntil("a target", Newcomer::seesTarget);
        target = Newcomer::findGuide()->getTarget().value();
    }
    static Node* findBubble() { return stage::findTag(257); }
};

TEST_F(Overlay, TakesATapNearItsTargetOnceThePointerIsThere) {
    game.tap(Point(773, 252));
    EXPECT_EQ(baseInfo.guideSubStep, 0) << "too early";
    waitForTarget();
    EXPECT_EQ(target, Point(773, 252));
    for (Point miss : {Point(80, 0), Point(0, -80), Point(-80, 79)}) game.tap(target + miss);
    game.wait(1);
    EXPECT_TRUE(isAt(NextScene::Main)) << "nothing beneath has heard of them";
    EXPECT_EQ(baseInfo.guideSubStep, 0);

    // An offset of 79 on both axes stays below the 80 that each miss above has on one axis, though
    // it is about 112 away in a straight line. The second tap follows at once, and the two
    // together must leave the sub-step at 10.
    game.tap(target + Point(79, -79));
    game.tap(target);
    game.waitForScene(int(NextScene::CardGroup));
    EXPECT_EQ(baseInfo.guideSubStep, 10);
}

TEST_F(Overlay, AMissSendsTheElfToTheTarget) {
    waitForTarget();
    game.wait(1);
    ASSERT_TRUE(findBubble());
    game.tap(Point(50, 50));
    EXPECT_FALSE(findBubble());
    game.wait(1.1f);
    // The elf stops beside the target, not on it: for a target at (773, 252) she belongs at (673,
    // 252), give or take 30 for her hovering.
    const Point way = stage::centerOf(stage::findTag(256, Newcomer::findGuide())) - (target - Point(100, 0));
    EXPECT_LT(std::hypot(way.x, way.y), 30) << "she hovers";
}

TEST_F(Overlay, TwoFingersMakeOneStep) {
    player.playUntilTarget(FirstGroup, 10);
    waitForTarget();
    TouchDispatcher& touches = Director::get().getTouches();
    const Ref<Touch> fingers[] = {Touch::create(0, target), Touch::create(1, target)};
    // Both fingers are down before either is lifted, so both touches are open on the same target.
    // From sub-step 10 the guide may go to 30 and no further.
    for (Touch* finger : fingers) touches.began(finger);
    for (Touch* finger : fingers) touches.ended(finger);
    EXPECT_EQ(baseInfo.guideSubStep, 30);
}

TEST_F(Overlay, LeavesAtOnceForAGroupWithoutAScript) {
    for (int group : {17, 34}) {
        baseInfo.guideStep = group;
        baseInfo.guideSubStep = 10;
        goTo(NextScene::Story);
        EXPECT_TRUE(isFree()) << group;
    }
}

TEST_F(Overlay, EveryTextFitsItsBubble) {
    const Ref<Dictionary> texts = Dictionary::fromFile("plist/guide.plist");
    int count = 0;
    // Numbers without a text are skipped, so the final count of 50 is what fails if the dictionary
    // could not be read.
    for (int number = 100; number <= 3200; number += 5) {
        const std::string text = getDictText(texts, "GroupGuide" + std::to_string(number));
        if (text.empty()) continue;
        ++count;
        const Label* label = createAlignedLabel(text, Color::White, 24, {375, 0}, Align::Left, VerticalAlign::Top);
        EXPECT_LE(label->getSize().height, 130) << text;
        EXPECT_GT(label->getSize().height, 24) << text;
    }
    EXPECT_EQ(count, 50);
}

}  // namespace
