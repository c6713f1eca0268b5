/*
 * Checks directions, scaling, parsing, random numbers, the game's day and the screen's fixed
 * points by comparing results with worked values. Only the test of the day needs preparation: it
 * replaces the clock and puts it back at the end.
 */
#include "frame/helpers/Tools.h"

#include <gtest/gtest.h>

#include <numbers>
#include <set>

#include "engine/base/Clock.h"
#include "frame/helpers/VisibleRect.h"
#include "frame/session/TimerManage.h"

constexpr double pi = std::numbers::pi;

TEST(Tools, Directions) {
    // Seen with y pointing up, the first angle grows clockwise and the second counter-clockwise.
    // Except for 0 they add up to a full turn: pi / 4 and 7 * pi / 4.
    const struct {
        Point to;
        double ui, math;
    } cases[] = {
        {{0, 0}, 0, 0},
        {{10, 0}, 0, 0},
        {{10, -10}, pi / 4, 7 * pi / 4},
        {{0, -10}, pi / 2, 3 * pi / 2},
        {{-10, 0}, pi, pi},
        {{0, 10}, 3 * pi / 2, pi / 2},
        {{10, 10}, 7 * pi / 4, pi / 4},
        {{-10, 10}, 5 * pi / 4, 3 * pi / 4},
    };
    for (const auto& [to, ui, math] : cases) {
        EXPECT_NEAR(Tools::getUIAngle({}, to), ui, 1e-9) << to.x << " " << to.y;
        EXPECT_NEAR(Tools::getMathAngle({}, to), math, 1e-9) << to.x << " " << to.y;
    }
    EXPECT_NEAR(Tools::getNewX(5 * pi, 1), -1, 1e-6);
    EXPECT_NEAR(Tools::getNewY(-pi / 2, 2, false), -2, 1e-6);
    // The last argument turns the sign of y round, as needed between the two kinds of angle.
    EXPECT_NEAR(Tools::getNewY(-pi / 2, 2, true), 2, 1e-6);
    // The offset (10, 20) from the first point is scaled to (20, 10) and added to it again.
    EXPECT_EQ(Tools::getScaledPosition({100, 100}, 2, 0.5f, {110, 120}), Point(120, 110));
}

TEST(Tools, ValuesFromText) {
    EXPECT_EQ(Tools::getPosByStr("12.5,-3"), Point(12.5f, -3));
    EXPECT_EQ(Tools::getPosByStr(",7"), Point(0, 7));
    EXPECT_EQ(Tools::getPosByStr("5"), Point(5, 0));
    EXPECT_TRUE(Tools::getBoolByStr("true"));
    EXPECT_FALSE(Tools::getBoolByStr("True"));
}

TEST(Tools, RandomNumbersStayBelowTheEnd) {
    std::set<int> seen;
    // Two hundred draws make it as good as certain that both values turn up. The end, 3, must not.
    for (int i = 0; i < 200; ++i) seen.insert(Tools::getRandom(1, 3));
    EXPECT_EQ(seen, (std::set<int>{1, 2}));
    EXPECT_EQ(Tools::getRandom(5, 5), 5);
    EXPECT_EQ(Tools::getRandom(6, 5), 0);
}

TEST(TimerManage, GameDayBeginsFiveMinutesAfterMidnight) {
    // The last second of day 0: 86400 + 300 = 86700 begins the next.
    double now = 86699;
    setClock([&] { return now; });
    TimerManage* timer = TimerManage::getInstance();
    EXPECT_EQ(timer->getCurrentDay(), 0) << "the day on which the game was started";
    now = 86700;
    EXPECT_EQ(timer->getDay(), 1);
    // The stored day does not follow the clock; only setCurrentDay() moves it on, so a change of
    // day can be noticed.
    EXPECT_EQ(timer->getCurrentDay(), 0);
    EXPECT_EQ(timer->setCurrentDay(), 1);
    EXPECT_EQ(timer->getCurrentDay(), 1);
    // 86000 + 600 - 86700 = -100: a time already past comes out negative, not as 0.
    EXPECT_EQ(timer->getNextTime(86000, 600), -100);
    // The clock refers to the local variable now and must not outlive it.
    setClock(nullptr);
}

TEST(VisibleRect, CornersAndMiddles) {
    EXPECT_EQ(VisibleRect::getVisibleRect(), Rect(0, 0, 1136, 640));
    EXPECT_EQ(VisibleRect::center(), Point(568, 320));
    EXPECT_EQ(VisibleRect::rightTop(), Point(1136, 640));
    EXPECT_EQ(VisibleRect::left(), Point(0, 320));
    EXPECT_EQ(VisibleRect::bottom(), Point(568, 0));
}
