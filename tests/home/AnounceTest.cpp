/*
 * Puts the shared board on a screen, hands it rows and reads from the stage where their labels
 * have come to stand. Each batch continues the numbering of the one before, so a label's number
 * tells its place in the whole list.
 */
#include "home/Anounce.h"
#include "support/ScreenTest.h"

/// A player who reads what others have won.
class AnounceTest : public ScreenTest {
protected:
    AnounceTest() {
        screen->setPosition(0, 0);
        screen->addChild(board);
    }
    // The board is shared, so it has to leave this test's screen before the next test adds it to
    // another.
    ~AnounceTest() override { board->removeFromParent(); }

    /// So many lines, each with its number.
    void tell(int count) {
        FieldMapList rows(count);
        for (FieldMap& row : rows) row["content"] = "News " + std::to_string(++told);
        board->showAnounce(rows);
    }
    static float getY(int line) {
        const Node* label = stage::findText("News " + std::to_string(line));
        return label ? stage::centerOf(label).y : -1;
    }

    Anounce* board = Anounce::getInstance();
    int told = 0;
};

TEST_F(AnounceTest, FillsFromTheTopAndThenMovesUp) {
    tell(3);
    const float top = getY(1);
    const float height = top - getY(2);
    EXPECT_NEAR(top, 70 + 330 - height / 2, 0.5f);
    const int page = int(330 / height);

    // The last line stands at the bottom, all others above it in their order.
    for (int batch : {page - 1, 3, 0, 1}) {
        tell(batch);
        EXPECT_NEAR(getY(told), 70 + height / 2, 0.5f) << told;
        for (int line = 2; line <= told; ++line) EXPECT_GT(getY(line - 1) - getY(line), height - 0.5f) << line;
        EXPECT_LT(getY(1) - getY(told), height * float(told));
    }
    board->reZero();
    EXPECT_EQ(Game::getTexts(), "");
    // The number goes on counting, but after reZero this line stands where the very first one
    // stood.
    tell(1);
    EXPECT_NEAR(getY(told), top, 0.5f);
}

TEST_F(AnounceTest, CongratulatesOnCards) {
    // Without a text of its own the first row gets a sentence made with user_name; the second
    // shows the one it brings.
    board->showAnounce({{{"card_id", "15232"}, {"content", "1"}, {"user_name", "Rowan"}},
                        {{"card_id", "15232"}, {"content", "Sigrun"}, {"Congratulation", "Well done, Edda"}}});
    EXPECT_TRUE(game.showsText("Congratulations! Rowan has raised"));
    EXPECT_TRUE(game.showsText("Well done, Edda"));
    EXPECT_TRUE(game.showsText("Sigrun"));
}

TEST_F(AnounceTest, LeavesItsCornerOpen) {
    const struct {
        Point point;
        bool taken;
    } cases[] = {{{60, 60}, false}, {{66, 60}, true}, {{440, 430}, true}, {{450, 430}, false}};
    for (const auto& [point, taken] : cases) {
        Ref<Touch> touch = Touch::create(0, point);
        EXPECT_EQ(board->onTouchBegan(touch), taken) << point.x;
    }
}
