// What a finger means that lands on a line to write in.

#include <functional>

#include "frame/dialogs/CustomInputBox.h"
#include "guild/CreateGuildLayer.h"
#include "guild/GuildNotice.h"
#include "home/ChatWith.h"
#include "home/Mail.h"
#include "support/ScreenTest.h"

namespace {

constexpr int Chairman = 1;

class FieldFingerTest : public ScreenTest {
protected:
    static std::vector<Node*> findFields() {
        // The cast picks out nodes that also read the keyboard, and nodes that take no touch are
        // left out, so the result is what a finger can open for writing.
        return stage::collect([](Node* node) { return node->canBeTouched() && dynamic_cast<KeyboardReader*>(node); });
    }
    /// Who holds the keyboard after this; it is closed again.
    static Node* findWriterAfter(Point from, Point way) {
        stage::drag(from, from + way, 3);
        for (Node* field : findFields()) {
            auto* reader = dynamic_cast<KeyboardReader*>(field);
            if (!reader->holdsKeyboard()) continue;
            // The keyboard is closed before returning, so the next call finds a holder only if its
            // own finger has opened one.
            reader->closeKeyboard();
            return field;
        }
        return nullptr;
    }
    void open(Node* popUp) { screen->addChild(popUp, 100); }
};

// Opens each page in turn, counts the fields a finger can reach, then probes each field close to
// its lower and upper edge.
TEST_F(FieldFingerTest, WritesWhereItHasLandedAlsoWhenItTremblesAndNotWhenItGoesOn) {
    const struct {
        const char* name;
        std::function<void()> open;
        size_t fields;
    } pages[] = {
        {"a letter",
         [this] {
             open(new Mail(false, ""));
             game.wait(0.3f);
             game.tapText("Write");
         },
         8},
        {"the guild's notice", [this] { open(new GuildNotice(Chairman, "1001", "7")); }, 2},
        {"a new guild", [this] { open(new CreateGuildLayer("", "", nullptr)); }, 1},
        {"a code", [this] { open(new CustomInputBox("Code", "", true)); }, 1},
        {"the chat",
         [this] {
             ChatWith::getInstance()->moveTo(screen, 100);
             ChatWith::getInstance()->open();
         },
         1},
    };
    for (const auto& [name, open, fields] : pages) {
        SCOPED_TRACE(name);
        open();
        game.wait(1);
        EXPECT_EQ(findFields().size(), fields);
        for (Node* field : findFields()) {
            const Rect box = field->getStageBox();
            // Both places lie 3 units inside an edge, where a small slip already leaves the field.
            for (const Point place : {Point(box.x + 20, box.y + 3), Point(box.x + 20, box.top() - 3)}) {
                SCOPED_TRACE(place.y);
                // With no way to go the finger is a plain tap. Its writer is the measure for the
                // trembling ones, and it need not be the touched field itself.
                Node* writer = findWriterAfter(place, {});
                EXPECT_TRUE(writer);
                // 15 units in any of the four directions still count as a tap, even where they
                // cross the edge, while 60 units up or down open no keyboard.
                for (const Point tremble : {Point(0, 15), Point(0, -15), Point(15, 0), Point(-15, 0)})
                    EXPECT_EQ(findWriterAfter(place, tremble), writer) << tremble.x << ", " << tremble.y;
                EXPECT_FALSE(findWriterAfter(place, {0, 60}));
                EXPECT_FALSE(findWriterAfter(place, {0, -60}));
            }
        }
        // The page has to go before the next one opens, or its fields would be counted there too.
        screen->removeAllChildren();
    }
}

}  // namespace
