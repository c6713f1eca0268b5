/*
 * Builds a scrolling tower, marks its floors as locked or passed and walks a figure up and down
 * it. onEnter must come first, since the other steps use the container, locks and figure it makes.
 * flushTowerStatus then works out from the service's list how high the figure may go. A tap sets a
 * target, and a timer moves the figure one floor at a time, reporting to the owner on the way and
 * on arrival.
 */
#include "story/SelectFight.h"

#include <cmath>

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "story/DemontowerService.h"
#include "world/People.h"

namespace {

constexpr Size Window{568, 640};
constexpr float RowHeight = 160;
// Both the timer's interval and the time the tower takes to slide one floor, so the two keep pace.
constexpr float StepSeconds = 1.195f;
constexpr float FeetY = 233;
constexpr int Unbounded = 50000;

// Steps lead up in turns, left and right. The foot of the tower is the first.
float getStepX(int step) {
    return step % 2 ? 420 : 140;
}
// The floor is turned into a step by adding 1: the foot, -1, gives (160, 233), and floor 2 gives
// step 3 at (400, 713).
Point getStandPoint(int floor) {
    const int step = floor + 1;
    return {step % 2 ? 400.f : 160.f, RowHeight * float(step) + FeetY};
}

}  // namespace

void SelectFight::setLevelChange(Object* target, Method<const LevelChange&> handler) {
    levelChange = Callback<const LevelChange&>(target, handler);
}

// Sends the current mark, so callers must set mark before calling.
void SelectFight::report(bool arrived, bool isNext) {
    levelChange({mark, arrived, isNext});
}

void SelectFight::onEnter() {
    Layer::onEnter();
    BarScrollView* view = BarScrollView::create(Window);
    view->setTouchPriority(-129);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setContentSize({Window.width, RowHeight * (FloorCount + 1) + 200});
    view->setContentOffset({0, 0}, false);
    addChild(view, 3);
    container = view->getContainer();
    createLadder();
    addPlayer();
}

void SelectFight::createLadder() {
    CustomMenu* menu = CustomMenu::create(-128);
    menu->setPosition(0, 0);
    container->addChild(menu, 0);
    // Ten steps but nine stairs and nine locks: the top has no stairs above it and the foot has no
    // lock. The tag is step - 1, the floor number that menuHandler passes on.
    for (int step = FloorCount; step >= 0; --step) {
        const Point point(getStepX(step), RowHeight * float(step) + 100);
        CustomMenuItem* area = createMenuItem(this, "demontower/footstep.png", &SelectFight::menuHandler);
        area->setPosition(point);
        menu->addChild(area, step, step - 1);
        if (step < FloorCount) {
            Sprite* stairs = addImageSprite(container, "demontower/ladder.png",
                                            {Window.width / 2, RowHeight * float(step) + 230}, step + 301, false);
            if (stairs) stairs->setFlippedX(step % 2 == 0);
        }
        if (step == 0) continue;
        locks[step - 1] = Sprite::create("demontower/lock.png");
        locks[step - 1]->setPosition(point);
        // Drawn above the figure, which is at 499, while the stairs at 301 to 309 lie below it.
        container->addChild(locks[step - 1], 500 + step);
    }
}

void SelectFight::addPlayer() {
    people = People::createPlayer();
    people->setRegion(-Unbounded, Unbounded, Unbounded, -Unbounded);
    people->setVisible(false);
    container->addChild(people, 499);
    people->setPosition(162, FeetY);
}

void SelectFight::showPlayer() {
    people->setPosition(135, FeetY);
    people->setVisible(true);
}

// Floors missing from the service's list count as locked. With floors 0 to 3 passed, lastPassed is
// 3 and nextIndex 4; with all nine passed nextIndex is 9, which has no lock.
void SelectFight::flushTowerStatus(bool place) {
    const std::vector<MyTower>& floors = DemontowerService::towerList;
    lastPassed = -1;
    for (int floor = 0; floor < FloorCount; ++floor) {
        const bool passed = floor < int(floors.size()) && floors[floor].status == MyTower::Passed;
        // Equal means that the picture disagrees with the status: a lock shown on a passed floor,
        // or hidden on a locked one. Locks that already agree are left alone.
        if (locks[floor]->isVisible() == passed) fade(locks[floor], !passed, 0.6f);
        if (passed) lastPassed = floor;
    }
    nextIndex = lastPassed + 1;
    showTarget(nextIndex);
    if (place) placePlayer();
}

/// The tower slides down to the floor, and there the figure appears.
void SelectFight::placePlayer() {
    mark = lastPassed;
    // For lastPassed 3 the tower slides 640 down in about 2.1 seconds, and the figure appears
    // after about 1.2.
    const float depth = float(lastPassed + 1) * RowHeight;
    const float seconds = depth / 300;
    container->runAction(Action::easeMoveTo(seconds, {container->getPosition().x, -depth}));
    Point point = getStandPoint(lastPassed);
    if ((lastPassed + 1) % 2 == 0) point.x -= 35;
    people->stopAllActions();
    people->setVisible(false);
    people->setPosition(point);
    people->runAction(
        Action::sequence({Action::wait(0.1f + seconds / 2),
                          Action::call(this, [this] { report(false, mark == nextIndex); }), Action::show()}));
}

// Climbing

void SelectFight::menuHandler(Node* step) {
    if (!running) runTo(step->getTag());
}

void SelectFight::runTo(int floor) {
    // The foot, -1, is a valid target, so the figure can also walk back down.
    if (floor < -1 || floor >= FloorCount || floor > nextIndex) return;
    people->setVisible(true);  // a quick tap comes before it has appeared
    runTarget = floor;
    // Set before the first run, which comes 0.1 seconds later, so a second tap in between is
    // ignored.
    running = true;
    schedule(&SelectFight::run, StepSeconds, Forever, 0.1f);
}

/// One step, or the arrival.
void SelectFight::run() {
    // From floor 1 to 3 it reports 1, then 2, each as the figure leaves, and one interval after
    // the last step begins it reports the arrival at 3.
    if (mark == runTarget) {
        running = false;
        unschedule(&SelectFight::run);
        return report(true, mark == nextIndex);
    }
    report(false, false);
    mark += mark < runTarget ? 1 : -1;
    people->run(getStandPoint(mark) - Point(0, People::FeetDepth * people->getScale()));
    // Ends a slide from placePlayer that may still be going, which would pull the tower elsewhere.
    container->stopAllActions();
    container->runAction(Action::moveTo(StepSeconds, {container->getPosition().x, -float(mark + 1) * RowHeight}));
}

// Locks

void SelectFight::fade(Node* mark, bool in, float seconds) {
    // Also ends the endless pulse from showTarget. A node fading out stays visible until the fade
    // is over, and flushTowerStatus relies on that flag.
    mark->stopAllActions();
    if (in) mark->setVisible(true);
    mark->runAction(in ? Action::fadeIn(seconds) : Action::sequence({Action::fadeOut(seconds), Action::hide()}));
}

void SelectFight::showTarget(int floor) {
    // When all floors are passed the index is 9, one past the end of locks.
    if (floor >= FloorCount) return;
    locks[floor]->stopAllActions();
    locks[floor]->runAction(Action::forever(Action::sequence({Action::fadeTo(1, 100), Action::fadeTo(1, 255)})));
}
