/*
 * Checks labels by the size they report, which needs no screen, and by the pixels they leave when
 * drawn. Expected widths come from Label::measure() with the same font, so no glyph widths are
 * written down here. The log lines kept by DrawTest show what a missing font reports.
 */
#include "engine/text/Label.h"

#include "engine/DrawTest.h"
#include "support/Folders.h"

namespace {

constexpr const char* Font = "fz.ttf";

class LabelTest : public StageTest {
protected:
    LabelTest() { files::setAssetFolder(AssetFolder); }
};

TEST_F(LabelTest, KnowsItsSizeAtOnce) {
    Label* label = Label::create("Rowan", Font, 20);
    Size one = label->getSize();
    EXPECT_EQ(one.width, Label::measure("Rowan", Font, 20));
    EXPECT_NEAR(one.height, 20, 10);
    label->setText("Rowan Rowan");
    // Greater, since the space between the words has a width as well.
    EXPECT_GT(label->getSize().width, 2 * one.width);
    label->setText("Rowan\nRo");
    EXPECT_EQ(label->getSize().width, one.width);
    EXPECT_NEAR(label->getSize().height, 2 * one.height, 2);
    EXPECT_NEAR(Label::create("Rowan", Font, 40)->getSize().width, 2 * one.width, 3);
    label->setText("");
    EXPECT_EQ(label->getSize().width, 0);
    EXPECT_GT(label->getSize().height, 0);
}

TEST_F(LabelTest, WrapsInItsBox) {
    const float line = Label::create("A", Font, 20)->getSize().height;
    // A box as wide as "word_longer_t" breaks the third text into "a", "word_longer_t" and
    // "han_the_box", thus 3 lines. In a box 1 wide each letter takes a line: 7 + 2 + 2 = 11, so
    // the spaces take none.
    struct {
        std::string text;
        float width;
        int lines;
    } cases[] = {
        {"short", 200, 1},
        {"two words", Label::measure("two wor", Font, 20), 2},
        {"a word_longer_than_the_box", Label::measure("word_longer_t", Font, 20), 3},
        {"没有空格也一样", Label::measure("没有空格", Font, 20), 2},
        {"one\n\nthree", 200, 3},
        {"", 200, 1},
        {"word 没有空格", Label::measure("word 没有", Font, 20), 2},
        {"nowhere to go", 1, 11},
        {"broken \xe6\xb2 bytes \xff", 300, 1},
    };
    for (const auto& each : cases) {
        // A height of 0 lets the label grow with its lines, while its width stays that of the box.
        Label* label = Label::create(each.text, Font, 20, {each.width, 0});
        EXPECT_EQ(label->getSize().width, each.width) << each.text;
        EXPECT_EQ(int(label->getSize().height / line + 0.5f), each.lines) << each.text;
    }
    EXPECT_EQ(Label::create("a b c d", Font, 20, {20, 30})->getSize(), Size(20, 30));
}

class DrawnLabelTest : public DrawTest {};

TEST_F(DrawnLabelTest, StandsWhereItIsAligned) {
    struct {
        Align align;
        VerticalAlign vertical;
        Point seen;
    } cases[] = {
        {Align::Left, VerticalAlign::Top, {10, 85}},
        {Align::Center, VerticalAlign::Center, {50, 50}},
        {Align::Right, VerticalAlign::Bottom, {90, 15}},
    };
    for (const auto& each : cases) {
        Label* label = add(Label::create("█", Font, 24, {100, 100}, each.align, each.vertical), {50, 50});
        label->setColor({255, 200, 0});
        step();
        // Looks at all three places each time, so a block at its own place must leave the other
        // two black.
        for (const auto& other : cases)
            expectPixel(other.seen, other.seen == each.seen ? Color(255, 200, 0) : Color::Black);
        label->removeFromParent();
    }

    // The box reaches from 280 to 320, too little for four lines of size 24.
    add(Label::create("█\n█\n█\n█", Font, 24, {100, 40}, Align::Left), {50, 300});
    step();
    expectPixel({10, 285}, Color::White);
    expectPixel({10, 275}, Color::Black, "what hangs over is cut off");
}

TEST_F(DrawnLabelTest, MissingFontIsReportedOnce) {
    add(Label::create("nobody reads this", "no-such-font.ttf", 20), {100, 100});
    add(Label::create("nor this", "no-such-font.ttf", 30, {50, 20}), {100, 100});
    step(2);
    // Two labels of different sizes over two frames share one report, and nothing else has been
    // logged since the constructor.
    EXPECT_EQ(lines, std::vector<std::string>{"missing or damaged font no-such-font.ttf"});
}

}  // namespace
