#include "restless/Player.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <tuple>

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/text/Keyboard.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "login/LoginService.h"
#include "platform/ChannelDialog.h"
#include "restless/Audit.h"
#include "restless/Diary.h"
#include "restless/Watchdog.h"
#include "restless/Words.h"
#include "support/Newcomer.h"
#include "tutorial/GuideLayer.h"

using std::to_string;

Player::Player(unsigned seed, Mode mode) : dice({seed}) {
    seedRandom(seed);
    letWorkersRun = std::exchange(stage::betweenFrames, [this] { betweenFrames(); });
    screen::resize(1136 + 2 * View::Bar, 640);
    game.launch();
    lock = Director::get().lockFrame();
    mischief.emplace(game.server, seed, mode);
    mischief->setResting(true);
    signIn();
    mischief->setResting(false);
}

void Player::takeStep() {
    if (Director::get().isEnding()) throw std::runtime_error("the game has ended by itself");
    const View view;
    noteNewPopUps(view);
    patience.watch(view, played);
    if (patience.isWorried() != std::exchange(wasWorried, patience.isWorried())) tried.clear();
    mischief->setResting(wasWorried);

    const int roll = dice.below(100);
    if (ChannelDialog::getOpen() && roll < 80)
        answerChannel();
    else if (keyboard::isOpen() && dice.percent(40))
        type();
    else if (Newcomer::seesTarget() && dice.percent(50))
        tap({*Newcomer::findGuide()->getTarget(), "where the tutorial points"});
    else if (roll < 62)
        tap(choose(view));
    else if (roll < 69)
        tapTwice(choose(view));
    else if (roll < 74)
        tapBoth(choose(view), choose(view));
    else if (roll < 79)
        useTwoFingers(choose(view), choose(view));
    else if (roll < 90)
        drag(choose(view), choose(view));
    else if (roll < 92)
        holdDown(choose(view));
    else if (roll < 94)
        pressBack();
    else if (roll < 95)
        goAway();
    else
        idle();
    // Mostly until a pop-up has opened, but often enough in the middle of it.
    game.step(dice.percent(30) ? dice.between(1, 8) : dice.between(12, 24));
    if (mischief->hasToldTruth()) audit(game.server);
    if (mischief->isHonest()) readMessages();
}

void Player::rest() {
    constexpr float Seconds = 60, MostCovered = 20;
    diary.note("leaves the game alone");
    mischief->setResting(true);
    while (ChannelDialog* dialog = ChannelDialog::getOpen()) {  // the game stands still behind it
        dialog->answer(false);
        game.step();
    }
    game.wait(30);
    float covered = 0;
    for (float passed = 0; passed < Seconds; passed += stage::FrameSeconds) {
        game.step();
        if (BaseLayer::isLoading()) covered += stage::FrameSeconds;
    }
    if (covered > MostCovered)
        throw std::runtime_error("in a minute without a touch the screen was covered for " + to_string(int(covered)) +
                                 " seconds");
    if (mischief->hasToldTruth())
        game.waitUntil("the game to know what the server knows", [this] { return audit(game.server); });
}

void Player::signIn() {
    auto makeRich = [](World& world) {
        world.player.set_level(60);
        world.player.set_viplevel(10);
        world.player.set_gamegold(5'000'000);
        world.player.set_gamemoney(200'000);
        world.player.set_cardexp(5'000'000);
    };
    const int roll = dice.below(6);
    if (roll == 0) return Newcomer(game).signUp();
    if (roll == 1) {
        std::set<int> lessons;  // all that come after the opening
        for (int group = GuideLayer::LeaderTraining; group <= GuideLayer::Assault; ++group) lessons.insert(group);
        return Newcomer(game).comeBack(lessons, [&](World& world) { world.player.set_level(dice.between(2, 11)); });
    }
    if (roll <= 3) game.server.visit(makeRich);
    if (dice.percent(50)) game.server.visit([](World& world) { world.beginDay(); });
    game.signIn();
}

void Player::betweenFrames() {
    watchdog::feed();
    played += stage::FrameSeconds;
    mischief->beforeFrame();
    lock.unlock();
    letWorkersRun();
    lock.lock();
    mischief->afterWorkers();
    patience.watchServer(game.server.getHeldCount() + !mischief->hasLine(), game.server.getRequestCounts());
}

void Player::readMessages() const {
    const auto read = [](int code) { return getPlistText("plist/error.plist", to_string(code)); };
    static const std::string noAnswer = read(errors::NoReply), sessionOver = read(errors::SessionOver),
                             signInExpired = read(LoginService::SignInExpired);
    if (mischief->answersAll() && !FactorManage::isAtTitle() && Game::showsText(noAnswer))
        throw std::runtime_error("the game says that an honest server does not answer; the screen says:\n" +
                                 Game::getTexts());
    // Whoever has waited at the title for too long reads so after "Start".
    if (Game::showsText(getPlistText("plist/login.plist", "Start"))) return;
    if (Game::showsText(sessionOver) || Game::showsText(signInExpired))
        throw std::runtime_error("an honest server has thrown the player out; the screen says:\n" + Game::getTexts());
}

void Player::noteNewPopUps(const View& view) {
    auto isKnown = [&](Node* popUp) { return std::ranges::count(knownPopUps, popUp, &Weak<Node>::get) > 0; };
    for (Node* popUp : view.popUps) {
        if (isKnown(popUp)) continue;
        diary.note("sees " + classOf(popUp) + (isKnown(view.front) ? " open behind " + classOf(view.front) : ""));
    }
    knownPopUps.assign(view.popUps.begin(), view.popUps.end());
}

Target Player::choose(const View& view) {
    const int roll = dice.below(100);
    if (roll < 8) return {anywhere(), classOf(view.front)};
    // The way out of a pop-up may be a button of the one that it lies in.
    const bool inFront = dice.percent(patience.isWorried() ? 40 : 85);
    for (int sort = roll < 10   ? View::Hidden
                    : roll < 65 ? View::Buttons
                    : roll < 87 ? View::Things
                                : View::Pictures;
         sort < View::SortCount; ++sort) {
        auto nodes = view.nodes[sort];
        if (inFront) std::erase_if(nodes, [&](const auto& each) { return each.second != view.front; });
        if (nodes.empty()) continue;
        auto pick = [&] { return std::apply(View::aimAt, dice.oneOf(nodes)); };
        Target target = pick();
        for (int more = dice.below(4); more > 0; --more)
            if (Target other = pick(); tried[other.name] < tried[target.name]) target = other;
        ++tried[target.name];
        return target;
    }
    return {anywhere(), classOf(view.front)};
}

std::string Player::describe(const Target& target) {
    return target.name + " (" + to_string(int(target.point.x)) + ", " + to_string(int(target.point.y)) + ")";
}

/// Of the phone, for a design point.
static Point toPixel(Point point) {
    const Point corner = screen::toDesign(0, 0);
    return {point.x - corner.x, corner.y - point.y};
}

void Player::press(Point point, int finger) {
    if (!ChannelDialog::getOpen()) phone.fingerDown(finger, toPixel(point));
}

void Player::slide(Point from, Point to, float share, int finger) {
    phone.fingerMoved(finger, toPixel(from + (to - from) * share));
}

void Player::lift(Point point, int finger) {
    phone.fingerUp(finger, toPixel(point));
}

void Player::tap(const Target& target, const std::string& how) {
    diary.note(how + " " + describe(target));
    press(target.point);
    game.step(dice.below(3));
    lift(target.point);
}

void Player::tapBoth(const Target& first, const Target& second) {
    tap(first);
    const int frames = dice.below(5);
    game.step(frames);
    tap(second, to_string(frames) + " frames later taps");
}

void Player::useTwoFingers(const Target& first, const Target& second) {
    const int moves = dice.percent(30) ? 5 : 0;
    const int frames = dice.oneOf({0, 0, 1, 5, 20});
    diary.note(std::string(moves ? "pinches " : "presses ") + describe(first) + " and " + describe(second) +
               ", lifting them " + to_string(frames) + " frames apart");
    press(first.point);
    press(second.point, 1);
    const Point firstGoal = moves ? anywhere() : first.point;
    const Point secondGoal = moves ? anywhere() : second.point;
    for (int move = 1; move <= moves; ++move) {
        slide(first.point, firstGoal, float(move) / moves);
        slide(second.point, secondGoal, float(move) / moves, 1);
        game.step();
    }
    lift(firstGoal);
    game.step(frames);
    lift(secondGoal, 1);
}

void Player::drag(const Target& from, Target to) {
    if (dice.percent(60)) to = {from.point + dice.oneOf<Point>({{400, 0}, {-400, 0}, {0, 250}, {0, -250}}), "aside"};
    const bool cancelled = dice.percent(8);
    diary.note("drags " + describe(from) + " to " + describe(to) + (cancelled ? " and is interrupted" : ""));
    press(from.point);
    game.step(dice.oneOf({0, 0, 2, 20}));
    const int movesPerFrame = dice.oneOf({1, 4, 30});
    const int moves = dice.between(2, 10) * movesPerFrame;
    for (int move = 1; move <= moves; ++move) {
        slide(from.point, to.point, float(move) / moves);
        if (move % movesPerFrame == 0) game.step();
    }
    cancelled ? phone.fingerCancelled(0) : lift(to.point);
}

void Player::holdDown(const Target& target) {
    diary.note("holds down " + describe(target));
    press(target.point);
    game.step(dice.between(15, 90));
    lift(target.point);
}

void Player::type() {
    if (dice.percent(20)) {
        const int count = dice.oneOf({1, 3, 60});
        diary.note("deletes " + to_string(count) + " characters");
        for (int i = 0; i < count; ++i) keyboard::backspace();
        return;
    }
    const std::string text =
        dice.oneOf<std::string>({"Velma", "7", "0123456789", "-1", " ", "\n", "\n", "%s%n 100%", "it's \"so\"; --",
                                 "你好，世界", "🙂", repeat("many words ", 25)});
    diary.note("types " + quote(text));
    keyboard::type(text);
}

void Player::pressBack() {
    diary.note("presses back");
    Director::get().pressBack();
}

void Player::answerChannel() {
    ChannelDialog* dialog = ChannelDialog::getOpen();
    const bool yes = !dialog->getQuestion().starts_with("Leave") && dice.percent(75);
    diary.note(std::string(yes ? "agrees to " : "says no to ") + quote(dialog->getQuestion()));
    dialog->answer(yes);
}

void Player::goAway() {
    const int seconds = patience.isWorried() ? 5 : dice.oneOf({5, 5, 5, 700, 4000, 90000});
    diary.note("is away for " + to_string(seconds) + " seconds");
    game.returnAfter(seconds);
}

void Player::idle() {
    const int seconds = patience.isWorried() ? 1 : dice.oneOf({1, 2, 3, 5, 10, 25});
    diary.note("waits " + to_string(seconds) + " seconds");
    game.wait(float(seconds));
}
