// What a finger means that lands on a list: what stands there, or the list itself.

#include <cmath>
#include <functional>

#include "engine/ui/TableView.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "frame/widgets/TapSprite.h"
#include "support/GameStage.h"

namespace {

constexpr int Rows = 100;
constexpr Rect Window{100, 100, 600, 400};
// In the middle of the window's width, where x 300 of a row comes to lie, so a button or an icon
// is under the finger.
constexpr Point Place{400, 270};

struct Presses : Node {
    void press(Node*) { ++count; }
    int count = 0;
};

struct Icon : TapSprite {
    explicit Icon(Presses* presses) : presses(presses) {
        // One before the list's -140, so the icon is asked about a touch ahead of the list that it
        // stands in.
        touchPriority = -141;
        setPicture("common/bg.png");
    }
    void tapped() override { presses->press(this); }
    Ref<Presses> presses;
};

// A table of empty cells; the touched cell itself is what counts as pressed.
struct Table : TableDelegate {
    explicit Table(Presses* presses) : presses(presses) {}
    int numberOfCellsInTableView() override { return Rows; }
    Size tableCellSizeForIndex(int) override { return {Window.width, 100}; }
    TableCell* tableCellAtIndex(TableView*, int) override { return TableCell::create(); }
    void tableCellTouched(TableView*, TableCell* cell) override { presses->press(cell); }
    Ref<Presses> presses;
};

class ListFingerTest : public GameStage {
protected:
    /// Rows of 100 points, without a gap, that hold what can be pressed.
    Node* addRowList(const std::function<void(RowList*, Node* row)>& fill) {
        RowList* list = RowList::create(Window, -140);
        // Captures by value, so the callback has its own copy of fill and does not depend on the
        // caller's argument when rows are made later.
        list->show(100, Rows, [=](int) {
            Node* row = Node::create();
            row->setSize({Window.width, 100});
            fill(list, row);
            return row;
        });
        return list;
    }
    Node* addButtons() {
        return addRowList([this](RowList* list, Node* row) {
            MenuItem* button = createPngPressItem(presses, "button/btn", &Presses::press, {300, 50});
            // Scales the button to 400 by 100 whatever its picture measures. It fills the height
            // of its row, so there is something to press at Place however far the list has
            // scrolled.
            button->setScale(400 / button->getSize().width, 100 / button->getSize().height);
            list->addRowMenu(row)->addChild(button);
        });
    }
    Node* addIcons() {
        return addRowList([this](RowList*, Node* row) {
            Icon* icon = make<Icon>(presses);
            icon->setScale(400 / icon->getSize().width, 100 / icon->getSize().height);
            icon->setPosition(300, 50);
            row->addChild(icon);
        });
    }
    Node* addTable() {
        TableView* view = TableView::create(&table, Window.size(), -141);
        view->setPosition(Window.x, Window.y);
        return view;
    }

    // The step is the way per move, so the defaults with 30 cover 120 points. Fast steps leave the
    // list running after the finger has gone.
    static void scroll(float step, int moves = 4) { stage::drag(Place, Place + Point(0, step * float(moves)), moves); }
    static void tremble(Point by) {
        stage::drag(Place, Place + by, 2);
        stage::stepFrames(3);
    }

    Ref<Presses> presses = make<Presses>();
    // Declared after presses, since its initialiser reads it.
    Table table{presses};
};

// Every gesture is played on each kind of list, and only the number of presses is compared. A
// finger that stays within 15 points is a tap and one that goes 30 is a scroll. Touching a list
// that still runs merely stops it; the tap after that presses again.
TEST_F(ListFingerTest, PressesWhatStandsStillAndNothingThatRuns) {
    const struct {
        const char* name;
        std::function<void()> play;
        int presses;
    } gestures[] = {
        {"a tap", [] { stage::tap(Place); }, 1},
        {"taps that tremble, one after the other",
         [] {
             // Eight directions, 45 degrees apart, with one press expected from each.
             for (int angle = 0; angle < 360; angle += 45) {
                 const float radians = float(angle) * 3.14159f / 180;
                 tremble(Point(std::cos(radians), std::sin(radians)) * 15);
             }
         },
         8},
        {"a tap after a slow scroll",
         [] {
             // Ten moves of 4 points make 40, slow enough that the list stands still when the tap
             // comes.
             scroll(4, 10);
             stage::tap(Place);
         },
         1},
        {"a short scroll", [] { stage::drag(Place, Place + Point(0, 30)); }, 0},
        {"a scroll that comes back",
         [] {
             const Ref<Touch> finger = Touch::create(0, Place);
             TouchDispatcher& touches = Director::get().getTouches();
             touches.began(finger);
             // The finger ends where it began, but it has been 100 points away, so the distance at
             // the end must not turn the scroll back into a tap.
             for (const float way : {30, 60, 100, 60, 30, 0}) {
                 finger->moveTo(Place + Point(0, way));
                 touches.moved(finger);
                 stage::stepFrames();
             }
             touches.ended(finger);
         },
         0},
        {"a finger that stops it",
         [] {
             scroll(30);
             stage::stepFrames(3);
             stage::tap(Place);
         },
         0},
        {"one that stops it, and then taps",
         [] {
             scroll(30);
             stage::stepFrames(3);
             stage::tap(Place);
             stage::stepFrames(3);
             stage::tap(Place);
         },
         1},
        {"a tap on a list that has all but stopped",
         [] {
             scroll(30);
             // By now the list moves so little that the tap is meant for what stands there, unlike
             // three frames after the fling.
             stage::stepSeconds(1.5f);
             stage::tap(Place);
         },
         1},
        {"a tap on a list that was flung against its end",
         [] {
             // Flung the other way the list meets its end at once, so two frames later a tap
             // presses already.
             scroll(-30);
             stage::stepFrames(2);
             stage::tap(Place);
         },
         1},
    };
    const struct {
        const char* name;
        std::function<Node*()> make;
    } lists[] = {
        {"buttons", [this] { return addButtons(); }},
        {"icons", [this] { return addIcons(); }},
        {"a table", [this] { return addTable(); }},
    };
    for (const auto& list : lists)
        for (const auto& gesture : gestures) {
            SCOPED_TRACE(std::string(gesture.name) + ", on " + list.name);
            scene->addChild(list.make());
            // Lets the new list settle, so that its first movements are not taken for scrolling.
            stage::stepSeconds(1);
            presses->count = 0;
            gesture.play();
            EXPECT_EQ(presses->count, gesture.presses);
            scene->removeAllChildren();
        }
}

TEST_F(ListFingerTest, AFingerBesideAThumbPressesWhatItTapsAndNothingThatItScrollsBy) {
    // The first point is inside the window but right of the buttons, which end at x 600, so the
    // thumb rests on the list and presses nothing. The second is beyond the window's right edge at
    // 700.
    constexpr Point onList(650, 450), outside(900, 450);
    const struct {
        const char* name;
        Point thumb, thumbWay;
        Point way;
        int presses;
    } cases[] = {
        {"taps", onList, {}, {}, 1},
        {"trembles", onList, {}, {0, 15}, 1},
        {"scrolls", onList, {}, {0, -25}, 0},
        {"taps a list that the thumb has scrolled", onList, {0, 25}, {}, 1},
        {"scrolls, as the thumb did before", onList, {0, 25}, {0, -25}, 0},
        {"taps, the thumb lies elsewhere", outside, {}, {}, 1},
        {"scrolls, the thumb lies elsewhere", outside, {}, {0, -25}, 0},
    };
    TouchDispatcher& touches = Director::get().getTouches();
    for (const bool buttons : {true, false})
        for (const auto& [name, thumbPlace, thumbWay, way, expected] : cases) {
            SCOPED_TRACE(std::string(name) + (buttons ? ", on buttons" : ", on icons"));
            scene->addChild(buttons ? addButtons() : addIcons());
            stage::stepSeconds(1);
            presses->count = 0;
            // Has an id of its own, so that it is told apart from the finger that taps.
            const Ref<Touch> thumb = Touch::create(1, thumbPlace);
            touches.began(thumb);
            thumb->moveTo(thumbPlace + thumbWay);
            touches.moved(thumb);
            // The thumb lies still for a few frames, so the list has come to rest when the finger
            // lands.
            stage::stepFrames(3);
            stage::drag(Place, Place + way);
            EXPECT_EQ(presses->count, expected);
            // Lifted only after the count has been compared, so that both fingers are down during
            // the gesture.
            touches.ended(thumb);
            scene->removeAllChildren();
        }
}

}  // namespace
