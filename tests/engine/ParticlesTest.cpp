/*
 * Checks particles read from plist files and others set up in code. Where pixels count, chance is
 * taken away: with speed and the variance of position at zero, particles stay at one known point,
 * and stepping the stage shows when they appear and end.
 */
#include "engine/draw/Particles.h"

#include <fstream>

#include "engine/DrawTest.h"

namespace {

class ParticlesTest : public DrawTest {};

TEST_F(ParticlesTest, UnreadableFileGivesNone) {
    std::string broken = testing::TempDir() + "broken.plist";
    // The temporary stream closes at the end of this statement, so the text is on disk before it
    // is read.
    std::ofstream(broken) << "<plist><di";
    for (const std::string& path : {std::string("particleplist/none.plist"), broken}) {
        lines.clear();
        EXPECT_EQ(Particles::create(path), nullptr);
        EXPECT_EQ(lines.size(), 1u) << path;
    }
}

TEST_F(ParticlesTest, ReadsItsFile) {
    Particles* star = Particles::create("particleplist/star.plist");
    ASSERT_TRUE(star);
    EXPECT_EQ(star->getPosition(), Point(240, 320));
    EXPECT_EQ(star->count, 8);
    EXPECT_EQ(star->positionVariance, Point(180, 270));
    EXPECT_EQ(star->blend, Blend::Additive);
    EXPECT_FLOAT_EQ(star->startColor.g, 0.95f);
    EXPECT_EQ(star->texture->getPath(), "particleplist/star.png");
}

TEST_F(ParticlesTest, LivesAndEnds) {
    Particles* smoke = Particles::smoke(20);
    smoke->texture = plain(8, Color::White);
    // Colours count from 0 to 1 here, so red and green are both cut to 1 and show as 255, 255, 0.
    smoke->startColor = smoke->endColor = {225, 25, 0, 1};
    smoke->positionVariance = Point();
    smoke->speed = smoke->speedVariance = 0;
    smoke->duration = 0.5f;
    add(smoke, {100, 100});
    stage::stepSeconds(0.4f);
    EXPECT_FALSE(smoke->isOver());
    expectPixel({100, 100}, {255, 255, 0}, "colours beyond the scale are limited");
    // Emission ends after 0.5 seconds, but the last particles live on. Over means that none is
    // left, hence the black pixel.
    EXPECT_TRUE(stage::stepUntil([&] { return smoke->isOver(); }, 7));
    expectPixel({100, 100}, Color::Black);
}

TEST_F(ParticlesTest, TrailStaysBehind) {
    for (bool trail : {false, true}) {
        // A single particle, born while the carrier is at 100. As long as it lives, no new one can
        // appear at 200 and blur the difference.
        Particles* spark = Particles::smoke(1);
        spark->texture = plain(8, Color::White);
        spark->startColor = spark->endColor = {1, 0, 0, 1};
        spark->positionVariance = Point();
        spark->speed = spark->speedVariance = spark->startSizeVariance = 0;
        spark->startSize = 20;
        spark->emission = 100;
        spark->trail = trail;
        Node* carrier = add(Node::create(), {100, 100});
        carrier->addChild(spark);
        step(2);
        carrier->setPosition(200, 100);
        step();
        expectPixel({trail ? 100.f : 200.f, 100}, {255, 0, 0});
        expectPixel({trail ? 200.f : 100.f, 100}, Color::Black);
        carrier->removeFromParent();
    }
}

}  // namespace
