/*
 * Runs the game frame by frame on a clock that moves only when told to. The constructor installs
 * that clock and a hook, `stage::betweenFrames`, which lets the workers finish, moves the time on
 * and hands over the server's replies. Taps and waits step the stage and so pass through the hook;
 * a wait that runs out ends the test in `stage::fail`.
 */
#include "support/Game.h"

#include <atomic>
#include <chrono>
#include <thread>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/draw/TextureReading.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ServiceBase.h"
#include "frame/network/Transport.h"
#include "frame/network/UtilThread.h"
#include "frame/session/BaseInfo.h"
#include "platform/ChannelDialog.h"

namespace {

using namespace std::chrono_literals;

/// The game's clock: it goes by steps, from the same noon in every story. In 2040, when seconds since 1970 need more
/// than 32 bits.
std::atomic<double> now;
constexpr double FirstNoon = 2'239'963'200;

}  // namespace

Game::Game() {
    now = FirstNoon;
    setClock([] { return now.load(); });
    // The server's war reads the same clock as the game, so the two cannot drift apart.
    server.visit([](World& world) { world.war.clock = clockSeconds; });
    // A fixed seed, so that a story draws the same random numbers in each run.
    seedRandom(1);
    files::setAssetFolder(AssetFolder);
    baseInfo.loginServerHost = server.getAddress();
    baseInfo.gameServerHost = server.getAddress();  // for stories that begin behind the title
    transportLimits.silenceSeconds = 3600;          // replies wait for frames, not for the wall's clock
    stage::betweenFrames = [this] {
        awaitWorkers();  // what they have asked begins its journey now
        // The time away is taken once and set back to 0: after `returnAfter(3600)` one frame lasts
        // an hour longer, and the next is an ordinary one again.
        const double seconds = stage::FrameSeconds + std::exchange(secondsAway, 0);
        now = now + seconds;
        server.passTime(seconds);
        // A reply can set workers going again, so they are awaited after every round, until the
        // server has nothing more to hand over.
        do awaitWorkers();
        while (server.handOver());
    };
}

Game::~Game() {
    Director::get().clear();
    // The hook holds `this` and would otherwise be called on a dead object by the next frame.
    stage::betweenFrames = nullptr;
}

/// Until each has done its work, or its reply is on the way.
void Game::awaitWorkers() const {
    // Measured on the wall's clock, since the game's own stands still in this loop.
    const auto limit = std::chrono::steady_clock::now() + 30s;
    // A worker whose reply the server holds back counts as settled: with three at work and three
    // held the loop may end, with two held it goes on.
    while (ServiceBase::getWorkerCount() + UtilThread::getBusyCount() > server.getHeldCount() ||
           ChannelDialog::getAnswerCount() > 0 || textures::getReadingCount() > 0) {
        if (std::chrono::steady_clock::now() > limit) stage::fail("a request has no end");
        std::this_thread::sleep_for(100us);
    }
}

void Game::launch() {
    application.onLaunch();
}

void Game::signIn(Caller) {
    tap(Point(568, 320));
    answerChannel(true);
    // Any scene but the login will do, as the server's answers decide which one comes first.
    auto stands = [] {
        Scene* scene = Director::get().getRunningScene();
        return scene->getTag() != int(NextScene::Login) && !Director::get().isFading();
    };
    waitUntil("the first scene", stands, 60);  // it takes many answers
}

void Game::returnAfter(int seconds, Caller) {
    application.onBackground();
    secondsAway = seconds;
    // Called directly, so that the clock jumps and replies arrive between the two notices, without
    // a frame being stepped.
    stage::betweenFrames();
    application.onForeground();
}

void Game::playOverMidnight(Caller) {
    constexpr int Day = 86400, Minute = 60;
    // Sleeps until a minute before midnight. From noon that is 86400 - 43200 - 60 = 43140 seconds;
    // the 70 seconds of play that follow end some ten seconds into the new day.
    returnAfter(int(Day - clockSeconds() % Day) - Minute);
    wait(Minute + 10);
}

void Game::answerChannel(bool yes, Caller) {
    waitUntil("the channel", [] { return ChannelDialog::getOpen() != nullptr; });
    ChannelDialog::getOpen()->answer(yes);
    step();
}

void Game::step(int frames, Caller) {
    stage::stepFrames(frames);
}

void Game::wait(float seconds, Caller) {
    stage::stepSeconds(seconds);
}

void Game::waitUntil(const std::string& what, const std::function<bool()>& holds, float seconds, Caller) {
    if (!stage::stepUntil(holds, seconds)) stage::fail("waited in vain for " + what);
}

void Game::waitForText(const std::string& text, float seconds, Caller) {
    waitUntil(
        '"' + text + '"', [&] { return showsText(text); }, seconds);
}

void Game::waitForPicture(const std::string& path, float seconds, Caller) {
    waitUntil(
        path, [&] { return stage::findPicture(path) != nullptr; }, seconds);
}

void Game::waitForScene(int tag, float seconds, Caller) {
    auto stands = [=] {
        Scene* scene = Director::get().getRunningScene();
        return scene && scene->getTag() == tag && !Director::get().isFading();
    };
    waitUntil("scene " + std::to_string(tag), stands, seconds);
}

void Game::goTo(NextScene scene, Caller) {
    FactorManage::switchScene(scene);
    // Leaving a changed team raises this question instead of switching at once. Cancelling it
    // declines to save.
    if (showsText("You have changed this team. Save it first?"))
        stage::find<CustomConfirmBox>()->cancelMenuItemCallback();
    step();
    waitForScene(int(scene));
}

void Game::tap(Point point, Caller) {
    stage::tap(point);
    step();
}

void Game::tap(const Node* node, Caller) {
    tap(stage::centerOf(node));
}

void Game::tapText(const std::string& text, Caller) {
    waitForText(text);
    tap(stage::findText(text));
}

void Game::tapPicture(const std::string& path, Caller) {
    waitForPicture(path);
    tap(stage::findPicture(path));
}

void Game::waitUntilFree(Caller) {
    waitUntil("the end of the cover", [] { return !BaseLayer::isLoading(); });
}

void Game::closeMessage(Caller) {
    // Searched anew at each use. The close button is then looked for inside this box alone, so
    // that the one of a pop-up beneath is not hit.
    const auto find = [] { return stage::find<CustomMessageBox>(); };
    waitUntil("a message", find);
    wait(0.6f);
    waitUntilFree();
    tap(stage::findPicture("common/close.png", find()));
    wait(0.6f);
}
