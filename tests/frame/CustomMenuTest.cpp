/*
 * Checks a CustomMenu with two items, and the marks that helpers hang on a node. Each item appends
 * its id to the listener's string, so one comparison shows which items were pressed, how often and
 * in what order. The menu stands at the origin, so item positions are also scene positions.
 */
#include "frame/widgets/CustomMenu.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenuItem.h"
#include "support/GameStage.h"

class CustomMenuTest : public GameStage {
protected:
    struct Listener : Node {
        void pressed(CustomMenuItem* item) { presses += item->itemId; }
        std::string presses;
    };

    void addTo(CustomMenu* menu) {
        menu->setPosition(0, 0);
        for (int i = 0; i < 2; ++i) {
            items[i] = createPngMenuItem(listener, "button/btn", &Listener::pressed, {200, 200 + 100.0f * i});
            items[i]->itemId = i == 0 ? "a" : "b";
            menu->addChild(items[i]);
        }
        scene->addChild(menu);
    }

    Ref<Listener> listener = make<Listener>();
    CustomMenuItem* items[2];
};

TEST_F(CustomMenuTest, TakesTouchesOnlyInItsWindow) {
    // The window from y 250 to 350 shuts out item a at 200 and lets b at 300 through. An empty
    // window, or one without height, restricts nothing.
    const struct {
        Rect window;
        Point at;
        const char* presses;
    } cases[] = {
        {{}, {200, 200}, "a"},
        {{0, 250, 500, 100}, {200, 200}, ""},
        {{0, 250, 500, 100}, {200, 300}, "b"},
        {{0, 250, 500, 0}, {200, 200}, "a"},
    };
    for (const auto& [window, at, presses] : cases) {
        // The listener outlives the cases, so the presses of the previous one have to go.
        listener->presses.clear();
        CustomMenu* menu = CustomMenu::create(Menu::DefaultPriority, window);
        addTo(menu);
        stage::tap(at);
        EXPECT_EQ(listener->presses, presses) << window.height << ", " << at.y;
        menu->removeFromParent();
    }
}

TEST_F(CustomMenuTest, HeldItemStaysPressed) {
    CustomMenu* menu = CustomMenu::create(-200);
    addTo(menu);
    menu->heldItem = items[0];
    items[0]->select();
    stage::tap(items[0]);
    EXPECT_TRUE(items[0]->isSelected());

    // A touch that the system takes back must leave the held item looking pressed.
    const Ref<Touch> interrupted = Touch::create(0, stage::centerOf(items[0]));
    Director::get().getTouches().began(interrupted);
    Director::get().getTouches().cancelled(interrupted);
    EXPECT_TRUE(items[0]->isSelected());

    stage::drag(stage::centerOf(items[1]), {5, 5});
    EXPECT_TRUE(items[0]->isSelected()) << "a finger that has slipped off another";

    stage::tap(items[1]);
    EXPECT_FALSE(items[0]->isSelected());
    // One press each from the two taps; the cancelled touch and the finger that slipped off added
    // nothing.
    EXPECT_EQ(listener->presses, "ab");
}

TEST_F(CustomMenuTest, MarksComeAndGo) {
    Node* node = Node::create();
    node->setSize({100, 80});
    scene->addChild(node);
    Sprite* badge = addAlertBadge(node, 10);
    addAlertBadgeAt(node, 5, 5, Point(1, 2));
    node->addChild(Node::create());
    // The inset of 10 is taken off both sides of the size: 100 - 10 and 80 - 10.
    EXPECT_EQ(badge->getPosition(), Point(90, 70));
    removeTaggedChildren(node);
    // The child without a mark survives the clearing.
    EXPECT_EQ(node->getChildren().size(), 1u);
    EXPECT_FALSE(addAlertBadge(nullptr, 0));

    addAlertBadge(node, 10);
    addFireBorder(node);
    addFireBorder(node);
    // The plain child and a single mark: three calls in a row do not pile up.
    EXPECT_EQ(node->getChildren().size(), 2u);
}
