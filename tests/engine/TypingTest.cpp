/*
 * Follows typed text from the keyboard to the one field that holds it. The keyboard hands over a
 * phrase character by character, and the holder may pass the keyboard on in the middle of it,
 * which the chained lines here do when they are full. An edit box is then filled by way of taps,
 * and the last test checks the UTF-8 helpers on whole and broken characters.
 */
#include "engine/text/EditBox.h"
#include "engine/text/TextField.h"
#include "engine/text/Utf8.h"
#include "support/StageTest.h"

namespace {

constexpr const char* Font = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

/// One line of a letter: a full one hands what is typed to the next.
class Line : public TextField {
public:
    explicit Line(Line* next = nullptr) : TextField(Font, 24), next(next) { setPlaceholder("..."); }

    // length is in bytes, 3 for "龙", while a line is full at three characters. The last line has
    // no next: there a fourth character is dropped and the keyboard closes.
    void onInsert(const std::string& text, int length) override {
        lengths.push_back(length);
        if (text == "\n" || utf8::length(getShownText()) == 3) {
            // next takes the keyboard first, so the closeKeyboard() below comes from a field that
            // no longer holds it and must leave next's alone.
            if (next) next->openKeyboard();
            if (next && text != "\n") next->onInsert(text, length);
            closeKeyboard();
            return;
        }
        setText(getShownText() + text);
    }
    void onDelete() override { setText(""); }
    void onKeyboardOpened() override { ++opened; }
    void onKeyboardClosed() override { ++closed; }

    Line* next;
    std::vector<int> lengths;
    int opened = 0;
    int closed = 0;
};

class TypingTest : public StageTest {
protected:
    TypingTest() {
        scene->addChild(upper);
        scene->addChild(lower);
    }

    // Members are built in the order they are declared, so lower has to stand before upper, whose
    // constructor takes it.
    Ref<Line> lower = make<Line>();
    Ref<Line> upper = make<Line>(lower);
};

TEST_F(TypingTest, ReachesTheFieldThatHoldsTheKeyboard) {
    keyboard::type("lost");
    upper->openKeyboard();
    keyboard::type("a");
    keyboard::type("龙");
    EXPECT_EQ(upper->getShownText(), "a龙");
    EXPECT_EQ(upper->lengths, (std::vector{1, 3}));
    EXPECT_EQ(lower->getShownText(), "");
    EXPECT_EQ(lower->getText(), "...");

    upper->openKeyboard();
    EXPECT_EQ(upper->opened, 2) << "a second tap moves the cursor";
    EXPECT_EQ(upper->closed, 0);
}

TEST_F(TypingTest, FollowsThePhraseFromLineToLine) {
    upper->openKeyboard();
    // Two "龙" and "x" fill upper. "y" is handed on by upper itself, while "z" goes straight to
    // lower, the new holder.
    keyboard::type("龙龙xyz");
    EXPECT_EQ(upper->getShownText(), "龙龙x");
    EXPECT_EQ(lower->getShownText(), "yz");
    EXPECT_TRUE(lower->holdsKeyboard()) << "the full line closed a keyboard that was no longer its own";
    EXPECT_EQ(upper->closed, 1);

    upper->openKeyboard();
    keyboard::type("\n");
    EXPECT_TRUE(lower->holdsKeyboard());
    // lower has no next, so "\n" closes the keyboard and "!" finds no field.
    keyboard::type("\n!");
    EXPECT_FALSE(keyboard::isOpen());
    EXPECT_EQ(lower->getShownText(), "yz");
}

TEST_F(TypingTest, TakesBackOnlyWhatIsShown) {
    lower->openKeyboard();
    keyboard::type("a");
    keyboard::backspace();
    EXPECT_EQ(lower->getShownText(), "");
    lower->setText("b");
    // The placeholder is back as the text, but it was not typed, and backspace must not eat its
    // dots.
    lower->setText("");
    keyboard::backspace();
    EXPECT_EQ(lower->getText(), "...");

    lower->removeFromParent();
    EXPECT_FALSE(keyboard::isOpen()) << "the keyboard goes with its field";
    upper->openKeyboard();
    upper->removeFromParent();
    upper = nullptr;
    // With the last reference gone and the frame over, typing must not reach for the old field.
    step();
    keyboard::type("nobody is there");
}

TEST_F(TypingTest, FillsAnEditBox) {
    EditBox* box = EditBox::create({200, 40}, "", Font, 22);
    box->setPlaceholder("name");
    box->setMaxLength(4);
    box->setPosition(400, 300);
    scene->addChild(box);

    keyboard::type("too early");
    tap({400, 300});
    // The limit of four counts characters, not bytes: "ab龙龙" is full with eight bytes, and
    // backspace takes off all three of the last one.
    keyboard::type("ab龙龙龙");
    EXPECT_EQ(box->getText(), "ab龙龙");
    keyboard::backspace();
    EXPECT_EQ(box->getText(), "ab龙");
    keyboard::type("\n");
    EXPECT_FALSE(keyboard::isOpen());

    tap({400, 300});
    EXPECT_TRUE(keyboard::isOpen());
    tap({600, 300});
    EXPECT_FALSE(keyboard::isOpen());
    scene->setVisible(false);
    tap({400, 300});
    EXPECT_FALSE(keyboard::isOpen());
}

TEST(Utf8Test, KeepsCharactersWhole) {
    EXPECT_EQ(utf8::characters("aé龙😀"), (std::vector<std::string>{"a", "é", "龙", "😀"}));
    // cut() counts bytes but keeps characters whole: of five bytes only the first three make a
    // full "龙".
    EXPECT_EQ(utf8::cut("龙龙", 5), "龙");
    EXPECT_EQ(utf8::cut("龙", 2), "");
    EXPECT_EQ(utf8::toUtf16("aé龙😀"), u"aé龙😀");
    EXPECT_EQ(utf8::fromUtf16(u"aé龙😀"), "aé龙😀");

    // Cut off, out of place, longer than need be, half of a pair.
    for (const char* broken : {"\xE9\xBE", "\x99", "\xC0\x80", "\xE0\x80\x80", "\xED\xA0\x80", "\xF8\x88", "\xFF"}) {
        // Each byte of a broken sequence counts as a character of its own and becomes one U+FFFD,
        // so "\xE0\x80\x80" gives three.
        EXPECT_EQ(utf8::length(broken), static_cast<int>(std::string(broken).size()));
        EXPECT_EQ(utf8::toUtf16(broken), std::u16string(std::string(broken).size(), u'\uFFFD'));
    }
    // The "a" parts the two halves of a pair, so each half is replaced by itself and the "a"
    // stays.
    const char16_t halfPair[] = {0xD83D, u'a', 0xDE00, 0};
    EXPECT_EQ(utf8::fromUtf16(halfPair), "\uFFFDa\uFFFD");
}

}  // namespace
