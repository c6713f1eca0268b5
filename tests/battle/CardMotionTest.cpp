/*
 * Runs FrontCard's motions on a lane of the board and checks both the times they return and the
 * state they leave. A motion is only started by its call: the first argument says when it begins,
 * the returned time says when the battle may go on, and nothing moves until stage::stepSeconds
 * lets time pass. Tearing clothes also changes the global TimeScale, which has to be back at 1
 * afterwards.
 */
#include "battle/CardTest.h"
#include "engine/stage/TimeScale.h"

namespace {

TEST_F(CardTest, MotionsTellWhenTheBattleMayGoOn) {
    FrontCard* card = addFighter("15142");
    // The results build on the start time: 1 becomes 1.2 here and 1.4 for attackEnd, while disable
    // gives its 0.7 back unchanged.
    EXPECT_FLOAT_EQ(card->attackStart(1, 0.1f), 1.2f);
    EXPECT_FLOAT_EQ(card->attackEnd(1, 0.1f), 1.4f);
    EXPECT_FLOAT_EQ(card->defenceStart(0.5f, 0.3f, 1), 0.8f);
    EXPECT_FLOAT_EQ(card->defenceStart(0.5f, 0.3f, 0), 0.8f);
    EXPECT_FLOAT_EQ(card->missStart(1, 0.1f), 1.4f);
    EXPECT_FLOAT_EQ(card->disable(0.7f, 0.1f), 0.7f);
    EXPECT_FLOAT_EQ(card->skillEffect(1, 0.1f, 0, 0), 2);
    EXPECT_FLOAT_EQ(card->showSkill(1, 0.1f), 2.8f);
    // Three seconds outlast the latest time returned above, 2.8.
    stage::stepSeconds(3);
    EXPECT_NEAR(card->getPosition().length(), 0, 0.01f);
    // The figures that passed are gone.
    EXPECT_EQ(scene->getChildren().size(), 1u);
}

TEST_F(CardTest, ACardBobsOnWhileItStrikes) {
    FrontCard* card = addFighter("15142");
    card->addShade(0);
    card->attackStart(0, 0.1f);
    stage::stepSeconds(1.5f);
    // The heights belong to these moments, 1.5, 3 and 6 seconds after the start, so changing a
    // step changes the figure to expect.
    EXPECT_NEAR(card->getPosition().y, 30, 0.5f);
    card->attackEnd(0, 0.1f);
    stage::stepSeconds(1.5f);
    EXPECT_NEAR(card->getPosition().y, 20, 0.5f);
    stage::stepSeconds(3);
    EXPECT_NEAR(card->getPosition().y, 0, 0.5f);
}

TEST_F(CardTest, ADodgeBeginsBeforeTheHitAndEndsWhereItBegan) {
    for (bool ownSide : {true, false}) {
        FrontCard* card = addFighter("15142", ownSide);
        card->missStart(1, 0.1f);
        // The hit is due at 1. At 0.55 the card still stands, at 0.85 it is fully aside, and at
        // 1.85 it is back. Each side dodges away from the other, so only the sign of x differs.
        stage::stepSeconds(0.55f);
        EXPECT_EQ(card->getPosition(), Point());
        stage::stepSeconds(0.3f);
        EXPECT_NEAR(card->getPosition().x, ownSide ? -30 : 30, 0.01f);
        EXPECT_NEAR(card->getPosition().y, -30, 0.01f);
        stage::stepSeconds(1);
        EXPECT_NEAR(card->getPosition().length(), 0, 0.01f);
    }
}

TEST_F(CardTest, AHeldCardPulsesUntilItMayActAgain) {
    FrontCard* card = addFighter("15142");
    card->reMove(0, 0.1f);
    // Releasing a card that was not held must start nothing.
    EXPECT_EQ(bodyOf(card)->getActionCount(), 0);
    card->noMove(0, 0.1f);
    // Holds are not counted: one reMove below ends both.
    card->noMove(0, 0.1f);
    stage::stepSeconds(0.8f);
    EXPECT_TRUE(card->held);
    EXPECT_EQ(bodyOf(card)->getColor(), Color(96, 96, 96));
    EXPECT_LT(bodyOf(card)->getOpacity(), 120);
    card->reMove(0, 0.1f);
    EXPECT_FALSE(card->held);
    stage::stepSeconds(1.6f);
    EXPECT_EQ(bodyOf(card)->getColor(), Color::White);
    EXPECT_EQ(bodyOf(card)->getOpacity(), 255);
}

TEST_F(CardTest, ABeatenCardFadesAndALeaderGoesAtOnce) {
    FrontCard* card = addFighter("15142");
    FrontCard* leader = addFighter("15142", true, 0);
    // The pulse changes the body's opacity, so it must not bring a fading card back into view.
    card->noMove(0, 0.1f);
    card->waitRemove(0, 0.1f);
    leader->waitRemove(0, 0.1f);
    EXPECT_TRUE(leader->getChildren().empty());
    stage::stepSeconds(0.6f);
    EXPECT_EQ(card->getOpacity(), 0);
    EXPECT_EQ(bodyOf(card)->getOpacity(), 0);
    EXPECT_EQ(leader->getOpacity(), 0);
    // The leader has lost its children, the body among them, so holding and releasing it must work
    // without one.
    leader->noMove(0, 0.1f);
    leader->reMove(0, 0.1f);
    EXPECT_FALSE(leader->held);
}

TEST_F(CardTest, OneMarkForEachSideThatASkillCameFrom) {
    FrontCard* card = addFighter("15142");
    const auto countMarks = [&] { return countPictures("battle/buffup.png", card); };
    card->buffUp(true);
    EXPECT_EQ(countMarks(), 0);
    card->buffs.push_back({.skillId = 44, .onOwnSide = true});
    card->periodBuffs.push_back({.skillId = 40});
    // The repeated true adds no second mark. The period buff stands for the other side, which is
    // why that mark outlives the clearing of buffs.
    for (bool onOwnSide : {true, true, false}) card->buffUp(onOwnSide);
    EXPECT_EQ(countMarks(), 2);
    card->buffs.clear();
    card->removeBuff();
    EXPECT_EQ(countMarks(), 1);
    EXPECT_FALSE(card->haveUpBuff(true));
    EXPECT_TRUE(card->haveUpBuff(false));
}

TEST_F(CardTest, ClothesTearOnceInSlowMotion) {
    baseInfo.battleSpeed = 3;
    FrontCard* card = addFighter("15142");
    EXPECT_FLOAT_EQ(card->showBreak(0), 2.2f);
    EXPECT_EQ(bodyOf(card)->getPath(), "cards/1/51s/4/body.png");
    // At battle speed 3 the tear runs at 1.5. A second tear returns its start time, so the battle
    // does not wait again.
    EXPECT_EQ(TimeScale::get(), 1.5f);
    EXPECT_FLOAT_EQ(card->showBreak(0.5f), 0.5f);
    stage::stepSeconds(1.6f);
    EXPECT_EQ(TimeScale::get(), 1);
    EXPECT_EQ(scene->getChildren().size(), 1u);

    FrontCard* leaving = addFighter("15142");
    leaving->showBreak(0);
    // A card that leaves in mid-tear must restore the speed itself, or whatever follows would run
    // at the slow one.
    leaving->removeFromParent();
    EXPECT_EQ(TimeScale::get(), 1);
}

TEST_F(CardTest, ClothesThatDoNotTearOnScreen) {
    EXPECT_FLOAT_EQ(addFighter("10220")->showBreak(0.5f), 0.5f);

    baseInfo.showBreak = false;
    FrontCard* card = addFighter("15142");
    // With the show switched off the card still changes its picture, for a wait of only 0.1 and at
    // normal speed.
    EXPECT_FLOAT_EQ(card->showBreak(0.5f), 0.6f);
    EXPECT_TRUE(card->clothBroken);
    EXPECT_EQ(bodyOf(card)->getPath(), "cards/1/51s/4/body.png");
    EXPECT_EQ(TimeScale::get(), 1);
}

}  // namespace
