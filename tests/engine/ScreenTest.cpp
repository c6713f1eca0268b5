/*
 * Puts four kinds of picture on the stage and checks by their pixels that they outlast what
 * happens to the window. addOneOfEach() builds the scene and expectOneOfEach() reads it back, so a
 * step has to lie between the two. The count in paintings tells a painted texture that was kept
 * from one that had to be made anew.
 */
#include "engine/draw/Screen.h"

#include "engine/DrawTest.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Shapes.h"
#include "engine/text/Label.h"

namespace {

class ScreenTest : public DrawTest {
protected:
    /// One of each kind: from a file, from pixels, a text, and one that shows another text painted into a texture.
    void addOneOfEach() {
        add(Sprite::create("bg/arena.jpg"), {568, 320});
        add(Sprite::create(plain(20, {255, 0, 0})), {100, 100});
        add(Label::create("█", "fz.ttf", 40), {200, 100});
        Ref<Label> stamp = Label::create("█", "fz.ttf", 40);
        stamp->setAnchor({0, 0});
        stamp->setColor({0, 255, 0});
        // Painting waits until the texture is first drawn, so the callback copies the Ref and
        // keeps the stamp alive after this method has returned.
        add(Sprite::create(RenderTexture::create(stamp->getSize(),
                                                 [=, this](Painter& painter) {
                                                     ++paintings;
                                                     stamp->visit(painter);
                                                 })),
            {300, 100});
    }
    void expectOneOfEach() {
        EXPECT_NE(screen::getPixel({800, 500}), Color::Black);
        expectPixel({100, 100}, {255, 0, 0});
        expectPixel({200, 100}, Color::White);
        expectPixel({300, 100}, {0, 255, 0});
    }

    int paintings = 0;
};

TEST_F(ScreenTest, BringsAllBackAfterALostContext) {
    addOneOfEach();
    EXPECT_EQ(paintings, 0) << "painted when first seen";
    step(3);
    expectOneOfEach();
    EXPECT_EQ(paintings, 1);

    screen::restore();
    step(2);
    expectOneOfEach();
    // One more than before: a painted texture has no file to be loaded from, so its callback has
    // to run again.
    EXPECT_EQ(paintings, 2);

    screen::close();
    step();
    ASSERT_TRUE(screen::open("again", 1136, 640));
    step();
    expectOneOfEach();
    EXPECT_EQ(lines, std::vector<std::string>());
}

TEST_F(ScreenTest, FollowsTheWindowsSize) {
    addOneOfEach();
    step();
    screen::close();
    ASSERT_TRUE(screen::open("higher than wide", 568, 640));
    // 568 pixels for 1136 points give 0.5, so 640 pixels hold 1280 points of height. The 640 to
    // spare are split into 320 below and 320 above; 160 pixels from the top is thus 960 - 320 =
    // 640.
    EXPECT_EQ(screen::getScale(), 0.5f);
    EXPECT_EQ(screen::toDesign(0, 160), Point(0, 640));
    EXPECT_EQ(screen::toDesign(568, 480), Point(1136, 0));
    EXPECT_EQ(Director::get().getVisibleRect(), Rect(0, -320, 1136, 1280));
    // Reaches from 630 to 730 and so crosses the design's upper edge at 640; the pixel read at 650
    // lies in the bar.
    add(ColorLayer::create({255, 0, 0}, 255, {500, 100}), {0, 630});
    step();
    expectOneOfEach();
    EXPECT_EQ(paintings, 2) << "painted anew for other pixels";
    expectPixel({10, 650}, Color::Black, "the bar stays black");
}

TEST_F(ScreenTest, NeedsNoWindow) {
    screen::close();
    addOneOfEach();
    step(3);
    EXPECT_EQ(paintings, 0);
    EXPECT_EQ(screen::getScale(), 1);
    EXPECT_EQ(screen::getDotsPerInch(), 160);
    EXPECT_FALSE(screen::savePicture(testing::TempDir() + "none.png"));
    screen::setScale(2);
    screen::setDotsPerInch(320);
    EXPECT_EQ(screen::getScale(), 2);
    EXPECT_EQ(screen::getDotsPerInch(), 320);
    screen::setScale(0);
    screen::setDotsPerInch(0);
}

}  // namespace
