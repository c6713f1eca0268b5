// The figures of the world map and the demons among them.

#include <utility>
#include <vector>

#include "support/GameStage.h"
#include "world/TouchTarget.h"

namespace {

// Stands in for the map: it writes down each change of status the figure reports, in order, and
// counts the demons handed over after a tap. A test can thus see a change too many as well as one
// that is missing.
struct Listener : Object {
    void hear(Object*, int from, int to) { changes.emplace_back(from, to); }
    void tapped(Node*) { ++taps; }

    std::vector<std::pair<int, int>> changes;
    int taps = 0;
};

class FigureTest : public GameStage {
protected:
    FigureTest() {
        // Points in these tests are relative to the zone, whose origin is moved to 568, 320, so
        // negative ones are still on the screen.
        zone->setPosition(568, 320);
        scene->addChild(zone);
        figure->setScale(1);
        figure->setRegion(-400, 100, 400, -100);
        zone->addChild(figure);
        figure->addObserver({listener.get(), static_cast<VELMORA::StatusChange::Selector>(&Listener::hear)});
        // Shared by all demons: it is the figure that a tapped one draws near. Being static, it
        // has to be set anew for each test's own figure.
        TouchTarget::pPeople = figure.get();
    }
    TouchTarget* addDemon(Point point) {
        TouchTarget* demon = TouchTarget::create(TouchTarget::Flying, listener, &Listener::tapped);
        demon->setPosition(point);
        zone->addChild(demon);
        return demon;
    }
    bool comesToRest() {
        return stage::stepUntil([this] { return figure->getDefenceStatus() == STATUS_WAIT; });
    }

    Ref<Layer> zone = Layer::create();
    Ref<People> figure = People::create("2");
    Ref<Listener> listener = make<Listener>();
};

TEST_F(FigureTest, RunsWithinItsBounds) {
    struct Case {
        Point feet;
        bool accepted;
        Point end;
    };
    // The feet are 70 below the figure's position, so feet at -70 end at y 0. Up to 80 outside the
    // region a point is accepted and drawn back to the edge: x 480 ends at 400, and feet at -250
    // mean y -180, which ends at -100. One more is refused, as x 481 and feet at 111, which mean y
    // 181.
    for (const Case& run :
         {Case{{240, -70}, true, {240, 0}}, Case{{480, -70}, true, {400, 0}}, Case{{481, -70}, false, {0, 0}},
          Case{{-480, -250}, true, {-400, -100}}, Case{{0, 111}, false, {0, 0}}}) {
        figure->wait();
        figure->setPosition(0, 0);
        EXPECT_EQ(figure->run(Point(run.feet)), run.accepted) << run.feet.x;
        EXPECT_TRUE(comesToRest());
        EXPECT_LT(figure->getPosition().distanceTo(run.end), 0.01f) << run.feet.x;
        if (!run.accepted) continue;
        EXPECT_EQ(figure->bodySprite->isFlippedX(), run.end.x < 0);
    }
}

TEST_F(FigureTest, APointRightAfterTheStartIsKeptForLater) {
    EXPECT_TRUE(figure->run({240, -70}));
    EXPECT_FALSE(figure->run({-120, -70}));
    // The second point was answered with false, yet it is not lost: the figure first goes on
    // towards 240 and turns to -120 afterwards.
    stage::stepSeconds(0.9f);
    EXPECT_GT(figure->getPosition().x, 200);
    EXPECT_TRUE(comesToRest());
    EXPECT_NEAR(figure->getPosition().x, -120, 0.01f);
    // Two legs, but only one start and one stop are reported, so a listener does not take the turn
    // for an arrival.
    EXPECT_EQ(listener->changes, (std::vector<std::pair<int, int>>{{0, 2}, {2, 1}}));

    figure->run({0, -70});
    figure->run({9000, 0});
    EXPECT_TRUE(comesToRest()) << "a kept point that is out of bounds must not leave it running on the spot";

    figure->run({300, -70});
    // The time between the calls decides: with none the new point is kept for later, after 0.2
    // seconds it is obeyed.
    stage::stepSeconds(0.2f);
    EXPECT_TRUE(figure->run({-50, -70})) << "a later point turns it at once";
    EXPECT_TRUE(comesToRest());
    EXPECT_NEAR(figure->getPosition().x, -50, 0.01f);
}

TEST_F(FigureTest, AnAttackEndsTheRunAndIsPlayedOnce) {
    figure->run({400, -70});
    stage::stepSeconds(0.5f);
    const Point stopped = figure->getPosition();
    // The second round shows that the refusal of a further attack ends with the attack itself.
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(figure->attackFar());
        EXPECT_FALSE(figure->attackFar());
        stage::stepSeconds(0.1f);
        EXPECT_EQ(figure->bodySprite->getPath(), "people/2/atkfar/people/00001.png");
        stage::stepSeconds(0.2f);
        EXPECT_TRUE(figure->bodySprite->getPath().starts_with("people/2/atk/"));
        EXPECT_TRUE(comesToRest());
        // The status may be at rest a little before the first waiting picture is set.
        stage::stepSeconds(0.1f);
        EXPECT_TRUE(figure->bodySprite->getPath().starts_with("people/2/wait/"));
    }
    EXPECT_EQ(figure->getPosition(), stopped);
}

TEST_F(FigureTest, HasOneNameAndSaysOneThingAtATime) {
    // An empty name falls back to "Guard". The later name has to replace that label, even after
    // the figure has been taken out of the zone and put back.
    figure->changeName("");
    EXPECT_TRUE(stage::findText("Guard"));
    figure->removeFromParent(false);
    zone->addChild(figure);
    figure->changeName("Aldric");
    EXPECT_TRUE(stage::findText("Aldric"));
    EXPECT_FALSE(stage::findText("Guard"));

    figure->changeDialog("Hold the line");
    // While the first words stand, further ones are dropped, not queued: after 2.7 seconds neither
    // is left. The attack must not cut them short.
    figure->changeDialog("Run");
    figure->attack();
    stage::stepSeconds(1.9f);
    EXPECT_TRUE(stage::findText("Hold the line"));
    stage::stepSeconds(0.8f);
    EXPECT_FALSE(stage::findText("Hold the line") || stage::findText("Run"));
    EXPECT_FALSE(stage::findPicture("mainscene/dialog1.png"));
    figure->changeDialog("Again");
    EXPECT_TRUE(stage::findText("Again"));
}

TEST_F(FigureTest, ATappedDemonDrawsThePlayerAndIsHandedOverOnce) {
    TouchTarget* right = addDemon({300, 0});
    TouchTarget* left = addDemon({-300, 0});
    stage::tap(right);
    stage::tap(left);
    EXPECT_EQ(right->getTag(), TouchTarget::TappedTag);
    EXPECT_NE(left->getTag(), TouchTarget::TappedTag) << "he is still striking";
    stage::stepSeconds(0.4f);
    // She stops 90 short of the demon on the right, 300 - 90 = 210, but 60 short of the one on the
    // left, -300 + 60 = -240. The demon is handed over only after the strike, not on arrival.
    EXPECT_NEAR(figure->getPosition().x, 210, 0.01f);
    EXPECT_TRUE(figure->lightSprite->isVisible());
    EXPECT_EQ(listener->taps, 0);
    stage::stepSeconds(1);
    EXPECT_EQ(listener->taps, 1);

    stage::tap(left);
    stage::stepSeconds(1);
    EXPECT_NEAR(figure->getPosition().x, -240, 0.01f);
    EXPECT_TRUE(figure->bodySprite->isFlippedX());

    // Both owners let go here, the zone and the test's own Ref, so the next tap finds a demon
    // whose figure no longer exists.
    figure->removeFromParent();
    figure = nullptr;
    stage::stepFrames(2);
    stage::tap(right);
    stage::stepSeconds(1);
    EXPECT_EQ(listener->taps, 2) << "the figure has gone with its map";
}

TEST_F(FigureTest, ADeadDemonFadesAndLetsItsDefenderGo) {
    People* defender = People::create("1");
    defender->setScale(1);
    // Lets the defender walk off far to the right once the demon's death has freed it.
    defender->setMaxRight(2000);
    zone->addChild(defender);
    TouchTarget* demon = addDemon({80, 0});
    demon->Start_npc(defender);
    stage::tap(demon);
    stage::stepSeconds(1);
    demon->TargetDeath();
    // A dead demon must not be handed over again, so the count stays at one.
    stage::tap(demon);
    stage::stepSeconds(1);
    EXPECT_FALSE(demon->isVisible()) << "although the tap had stilled it";
    EXPECT_EQ(listener->taps, 1);
    EXPECT_TRUE(defender->bFree);
    EXPECT_GT(defender->getPosition().x, 200);

    // Here the defender leaves before its demon dies. Nothing is checked after the last call: it
    // is enough that it returns.
    TouchTarget* forsaken = addDemon({0, 0});
    forsaken->Start_npc(defender);
    defender->removeFromParent();
    stage::stepFrames(2);
    forsaken->TargetDeath();
}

TEST_F(FigureTest, ADriftingDemonComesRoundAgain) {
    TouchTarget* demon = addDemon({-718, 0});
    demon->setOriginalVelocity({-200, 0});
    demon->horizonalMove(0.1f);
    EXPECT_FLOAT_EQ(demon->getPosition().x, -738);
    // Going straight on it would reach -938. Instead it re-enters on the right, between 418 and
    // 518.
    demon->horizonalMove(1);
    EXPECT_LE(demon->getPosition().x, 518);
    EXPECT_GT(demon->getPosition().x, 418);
}

}  // namespace
