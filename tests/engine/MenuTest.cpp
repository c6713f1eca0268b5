/*
 * Checks which item of a Menu a finger presses, by sending touches through the stage and reading
 * the tags that the items' actions write down. The fixture nests menu in holder in scene, so an
 * ancestor can be hidden or closed. One item takes the landing finger, and its action runs when
 * that finger lifts on it or close by. The last test looks at the pictures of a single item
 * without touches.
 */
#include "engine/ui/Menu.h"

#include "support/StageTest.h"

namespace {

Node* makePicture(Size size) {
    Node* picture = Node::create();
    picture->setSize(size);
    return picture;
}

class MenuTest : public StageTest {
protected:
    class Presses : public Object {
    public:
        void note(Node* item) { tags += std::to_string(item->getTag()) + " "; }
        void removeMenu(Node* item) {
            note(item);
            item->getParent()->removeFromParent();
        }
        std::string tags;
    };

    MenuTest() {
        menu->setPosition(0, 0);
        holder->addChild(menu);
        scene->addChild(holder);
    }

    /// 100 points wide and high.
    MenuItem* addItem(int tag, Point position, Method<Node*> method = &Presses::note) {
        MenuItem* item = MenuItem::create(makePicture({100, 100}), makePicture({100, 100}), nullptr, presses, method);
        item->setPosition(position);
        // All items have the same z, so one added later lies above the earlier ones where they
        // overlap.
        menu->addChild(item, 0, tag);
        return item;
    }

    std::string takePresses() { return std::exchange(presses->tags, ""); }

    Ref<Presses> presses = make<Presses>();
    Ref<Layer> holder = Layer::create();
    Ref<Menu> menu = Menu::create();
};

TEST_F(MenuTest, StandsInTheMiddleUntilItIsPlaced) {
    EXPECT_EQ(Menu::create()->getPosition(), Point(568, 320));
}

TEST_F(MenuTest, TakesNothingWhileAnAncestorIsHiddenOrClosed) {
    addItem(1, {200, 200});
    holder->setVisible(false);
    tap({200, 200});
    EXPECT_EQ(takePresses(), "");
    holder->setVisible(true);
    holder->setClosedToTouches(true);
    tap({200, 200});
    EXPECT_EQ(takePresses(), "");
    holder->setClosedToTouches(false);
    tap({200, 200});
    EXPECT_EQ(takePresses(), "1 ");

    // A pop-up that closes under the finger does nothing either.
    Touch* touch = land({200, 200});
    holder->setClosedToTouches(true);
    lift(touch);
    EXPECT_EQ(takePresses(), "");
}

TEST_F(MenuTest, PressesTheUpperItemThatCanBePressed) {
    addItem(1, {200, 200});
    MenuItem* upper = addItem(2, {220, 200});
    MenuItem* withoutAction = addItem(3, {220, 200});
    // It lies on top at 220, yet the tap has to reach item 2 beneath it. Item 1 covers 150 to 250
    // and lies there as well, ready for when item 2 drops out.
    withoutAction->setAction(nullptr, nullptr);

    upper->setOpacity(0);
    tap({220, 200});
    EXPECT_EQ(takePresses(), "2 ") << "a transparent item can be pressed, one without an action hides nobody";
    upper->setEnabled(false);
    tap({220, 200});
    EXPECT_EQ(takePresses(), "1 ");
    upper->setEnabled(true);
    upper->setVisible(false);
    tap({220, 200});
    EXPECT_EQ(takePresses(), "1 ");
    upper->setVisible(true);
    upper->setScale(0);
    // No other item reaches 20, 20, so a press could come only from the one shrunk to nothing.
    tap({20, 20});
    EXPECT_EQ(takePresses(), "") << "nothing is left of an item at scale 0";
}

TEST_F(MenuTest, PressesTheItemThatTheFingerHasLandedOn) {
    MenuItem* read = addItem(1, {200, 200});
    MenuItem* remove = addItem(2, {310, 200});
    // Item 1 reaches from 150 to 250 and item 2 from 260 to 360, so the finger lands 5 points
    // inside the first.
    Touch* touch = land({245, 200});
    EXPECT_TRUE(read->isSelected());
    // 11 points past the edge and already over item 2, yet the item that took the finger keeps it.
    drag(touch, {261, 200});
    EXPECT_TRUE(read->isSelected());
    EXPECT_FALSE(remove->isSelected());
    tap({200, 200});
    EXPECT_EQ(takePresses(), "") << "one touch at a time";
    lift(touch);
    EXPECT_EQ(takePresses(), "1 ") << "a finger that trembles";

    touch = land({245, 200});
    // 20 points past the edge is too far, and the neighbour does not take over the finger.
    drag(touch, {270, 200});
    EXPECT_FALSE(read->isSelected());
    lift(touch);
    EXPECT_EQ(takePresses(), "") << "one that slips to the neighbour";

    touch = land({245, 200});
    drag(touch, {270, 200});
    drag(touch, {160, 240});
    EXPECT_TRUE(read->isSelected());
    lift(touch);
    EXPECT_EQ(takePresses(), "1 ") << "one that has come back";
    EXPECT_FALSE(read->isSelected());

    // Handed on by hand, an end without a beginning presses nothing.
    Touch* beside = Touch::create(0, {255, 200});
    // This is the gap between the two items: the tolerance for a finger that slides does not help
    // one that lands.
    EXPECT_FALSE(menu->onTouchBegan(beside));
    menu->onTouchEnded(beside);
    EXPECT_EQ(takePresses(), "");
}

TEST_F(MenuTest, KeepsWhatLiesBeyondTheEdgeFromAFingerThatSlidesThere) {
    addItem(1, {1080, 200});
    // Item 1 covers 1030 to 1130 and item 2 covers 1200 to 1300, beyond a screen 1136 wide.
    addItem(2, {1250, 200});
    Touch* touch = land({1080, 200});
    drag(touch, {1250, 200});
    lift(touch);
    EXPECT_EQ(takePresses(), "");
}

TEST_F(MenuTest, LetsAnItemTakeTheMenuDown) {
    addItem(1, {200, 200}, &Presses::removeMenu);
    addItem(2, {400, 200});
    // Leaves the menu to its parent, so the action takes it off the stage while it is still
    // handling the touch.
    menu = nullptr;
    tap({200, 200});
    step();
    tap({200, 200});
    tap({400, 200});
    EXPECT_EQ(takePresses(), "1 ");
}

TEST_F(MenuTest, KeepsATabPressedUntilAnotherIsTouched) {
    MenuItem* first = addItem(1, {200, 200});
    MenuItem* second = addItem(2, {400, 200});
    tap({200, 200});
    // Tells the menu which tab to let go of later; select() makes it look pressed.
    menu->setSelectedItem(first);
    first->select();
    tap({300, 200});
    EXPECT_TRUE(first->isSelected());
    tap({400, 200});
    EXPECT_FALSE(first->isSelected());
    // Touching the second releases the first but does not keep the second pressed; that takes
    // setSelectedItem() and select() again.
    EXPECT_FALSE(second->isSelected());
}

TEST(MenuItemTest, ShowsOneOfItsPictures) {
    Node* normal = makePicture({80, 40});
    Node* selected = makePicture({80, 40});
    Node* disabled = makePicture({60, 20});
    Ref<MenuItem> item = MenuItem::create(normal, selected, disabled, nullptr, nullptr);
    Node* caption = Node::create();
    item->addChild(caption);
    const auto shown = [&] { return std::vector{normal->isVisible(), selected->isVisible(), disabled->isVisible()}; };

    EXPECT_EQ(item->getSize(), Size(80, 40));
    EXPECT_EQ(disabled->getPosition(), Point(40, 20));
    EXPECT_EQ(shown(), (std::vector{true, false, false}));
    item->select();
    EXPECT_EQ(shown(), (std::vector{false, true, false}));
    item->setEnabled(false);
    EXPECT_EQ(shown(), (std::vector{false, false, true}));

    item->setOpacity(0);
    item->setColor(Color::Black);
    EXPECT_EQ(selected->getOpacity(), 0);
    EXPECT_EQ(selected->getColor(), Color::Black);
    // Fading and tinting reach the pictures, not other children.
    EXPECT_EQ(caption->getOpacity(), 255);
    EXPECT_EQ(caption->getColor(), Color::White);

    // A row of a list serves as all three.
    Node* row = makePicture({300, 50});
    // One node in three roles must stay visible, though two of the roles are not the one being
    // shown.
    item->setPictures(row, row, row);
    item->unselect();
    EXPECT_TRUE(row->isVisible());
    EXPECT_EQ(normal->getParent(), nullptr);
    EXPECT_EQ(item->getSize(), Size(300, 50));
}

}  // namespace
