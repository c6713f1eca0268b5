/*
 * Drives CursorTextField and MemoLayer with simulated taps and key strokes, then compares what
 * they hold and show. The field cases cover how a length limit weighs characters, which taps open
 * the keyboard or move the cursor, and how long text scrolls. The memo cases cover how typing runs
 * on from one line to the next and how backspace climbs back. Both fixtures place their widget at
 * x 100, so a tap at 110 lands just inside its left edge.
 */
#include "frame/widgets/CursorTextField.h"

#include <algorithm>

#include "home/MemoLayer.h"
#include "support/GameStage.h"

class CursorTextFieldTest : public GameStage {
protected:
    CursorTextField* addField(float y = 300) {
        CursorTextField* field = CursorTextField::textFieldWithPlaceHolder("Type", baseInfo.fontName, 24, -10);
        // The anchor at the left middle makes x 100 the start of the text, so tap positions can be
        // worked out from text widths.
        field->setAnchor({0, 0.5f});
        field->setPosition(100, y);
        scene->addChild(field);
        return field;
    }
    float widthOf(const std::string& text) { return Label::measure(text, baseInfo.fontName, 24); }
};

// A character goes in as long as the count before it is below the limit: with 10, nine digits
// count 9, 我 takes that to 11, and x is refused.
TEST_F(CursorTextFieldTest, LimitCountsChineseDouble) {
    const struct {
        float limit;
        const char *typed, *kept;
    } cases[] = {
        {5, "abc我d", "abc我"},
        {10, "123456789我x", "123456789我"},  // the last one may pass the limit
        {4, "我们是", "我们"},
        {5, "😀a我", "😀a"},
    };
    for (const auto& [limit, typed, kept] : cases) {
        CursorTextField* field = addField();
        field->setInputMaxLength(limit);
        stage::tap({110, 300});
        keyboard::type(typed);
        EXPECT_EQ(field->getInputText(), kept);
        keyboard::type("\n");
        EXPECT_TRUE(field->holdsKeyboard()) << "Enter is refused too";
        field->removeFromParent();
        EXPECT_FALSE(keyboard::isOpen());
    }
}

TEST_F(CursorTextFieldTest, TapsPlaceTheCursor) {
    CursorTextField* field = addField();
    CursorTextField* other = addField(100);
    // A finger that wanders 41 points opens nothing, while 40 still counts as a tap.
    stage::drag({110, 300}, {151, 300}, 1);
    EXPECT_FALSE(field->holdsKeyboard());
    stage::drag({110, 300}, {150, 300}, 1);
    EXPECT_TRUE(field->holdsKeyboard());
    keyboard::type("abcd");
    // Four points past the end of "ab" puts the cursor between b and c.
    stage::tap({100 + widthOf("ab") + 4, 300});
    keyboard::type("X");
    EXPECT_EQ(field->getInputText(), "abXcd");
    EXPECT_EQ(field->getShownText(), "abXcd");

    stage::tap({110, 100});
    EXPECT_TRUE(other->holdsKeyboard());
    // Backspace in an empty field must do no harm to what is typed next.
    keyboard::backspace();
    keyboard::type("y\n");
    EXPECT_EQ(other->getInputText(), "y");
    EXPECT_FALSE(keyboard::isOpen());
}

TEST_F(CursorTextFieldTest, LongTextScrollsAndCanAllBeDeleted) {
    CursorTextField* field = addField();
    field->setInputWidth(100);
    field->setInputMaxLength(100);
    field->openIME();
    const std::string text = "WWW我们MMMMiiiiiiiiiiiiiiiill";
    keyboard::type(text);
    EXPECT_EQ(field->getInputText(), text);
    EXPECT_LE(widthOf(field->getShownText()), 100);
    EXPECT_TRUE(text.ends_with(field->getShownText()));
    // One backspace takes a whole character, also the multi-byte 我 and 们, so 26 of them leave the
    // first W.
    for (int i = 0; i < 26; ++i) {
        keyboard::backspace();
        EXPECT_LE(widthOf(field->getShownText()), 100);
    }
    EXPECT_EQ(field->getInputText(), "W");
    EXPECT_EQ(field->getShownText(), "W");
}

TEST_F(CursorTextFieldTest, PresetTextIsNoInput) {
    CursorTextField* field = addField();
    field->setInpuntText("Hello");
    EXPECT_EQ(field->getShownText(), "Hello");
    EXPECT_EQ(field->getInputText(), "");
    field->openIME();
    keyboard::backspace();
    keyboard::type("a");
    EXPECT_EQ(field->getShownText(), "a");
}

class MemoLayerTest : public GameStage {
protected:
    MemoLayerTest() {
        memo->setPosition(100, 0);
        scene->addChild(memo);
    }
    static void tapLine(int line) { stage::tap({110, 160 + 36.0f * line}); }

    // Initialised before the constructor body runs, which already uses it.
    MemoLayer* memo = new MemoLayer(3, 100, 70, "");
};

TEST_F(MemoLayerTest, TypingGoesOnInTheNextLine) {
    EXPECT_EQ(memo->getAllContent(), "\r\n\r\n\r\n");
    tapLine(2);
    keyboard::type("我们是英雄们英雄");
    std::string text = memo->getAllContent();
    size_t first = text.find("\r\n");
    // Byte offsets: eight characters of three bytes make 24, so the break comes after more than
    // three characters and before the end.
    EXPECT_GT(first, 9u);
    EXPECT_LT(first, 24u);
    text.erase(first, 2);
    EXPECT_EQ(text, "我们是英雄们英雄\r\n\r\n");

    keyboard::type("\nend\n");
    EXPECT_FALSE(keyboard::isOpen()) << "there is no line below the lowest";
    EXPECT_TRUE(memo->getAllContent().ends_with("\r\nend\r\n"));

    tapLine(0);
    keyboard::type("WWWWWWWWWWWWWWWWWWWW");
    text = memo->getAllContent();
    EXPECT_LT(std::ranges::count(text, 'W'), 10) << "what does not fit into the lowest line is lost";
}

TEST_F(MemoLayerTest, NarrowLettersGoOnAtTheLimit) {
    memo->removeFromParent();
    memo = new MemoLayer(3, 700, 10, "");
    memo->setPosition(100, 0);
    scene->addChild(memo);
    tapLine(2);
    // The width of 700 leaves room, so the limit of 10 breaks the line: ten i, then jjjj, and
    // Enter takes k to the third.
    keyboard::type("iiiiiiiiiijjjj\nk");
    EXPECT_EQ(memo->getAllContent(), "iiiiiiiiii\r\njjjj\r\nk\r\n");
}

TEST_F(MemoLayerTest, BackspaceGoesUp) {
    tapLine(2);
    keyboard::type("ab\nc");
    // This one backspace empties the second line and also moves up, so d follows "ab".
    keyboard::backspace();
    keyboard::type("d");
    EXPECT_EQ(memo->getAllContent(), "abd\r\n\r\n\r\n");
}
