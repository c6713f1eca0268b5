// Screens and pop-ups as they come, wait for the server, cover one another and go.

#include "engine/stage/TimeScale.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "support/GameStage.h"

namespace {

constexpr int OverlayTag = 2000;

/// A request that ends when the test says so.
class SlowService : public NetworkService<SlowService> {
public:
    // What has begun, in order, each name followed by a blank. A request still waiting its turn or
    // dropped does not appear.
    static inline std::string asked;

    // Refuses while a run is on, so a caller has to try again after answer(). Once begun, the run
    // stays open until the test ends it; nothing is sent.
    bool begin(const std::string& what) {
        if (bRun) return false;
        bUsed = false;
        bRun = true;
        asked += what + " ";
        return true;
    }
};

class PollingLayer : public BaseLayer {
public:
    // Waits for a run that is already on and begins none itself, so bRun has to be set beforehand.
    void wait(bool overlay) { startCheckState(&PollingLayer::answered, nullptr, SlowService::getInstance(), overlay); }
    void askFor(const std::string& what, Asker asker = Asker::Screen) {
        ask(asker, &PollingLayer::answered, &SlowService::begin, what);
    }
    void answered() {
        ++answers;
        // next is emptied before it is called. It therefore runs once, may set a new next, and is
        // not destroyed while it is still running.
        if (next) std::exchange(next, nullptr)();
    }
    int answers = 0;
    std::function<void()> next;
};

class PopUp : public BasicPopLayer {
public:
    // No method is named for the answer, so this pop-up can ask but counts nothing.
    void askFor(const std::string& what) { ask(Asker::Screen, nullptr, &SlowService::begin, what); }
    void onEnter() override {
        enterPopup();
        enterAction(this);
    }
};

}  // namespace

class ScreenTest : public GameStage {
protected:
    // The service starts out busy, as if somebody else had it. A wait() therefore has something to
    // wait for, and an askFor() has to queue until the first answer().
    ScreenTest() {
        scene->addChild(layer);
        SlowService::bRun = true;
        SlowService::bUsed = false;
    }
    // The code is set before the run ends, so whoever sees the end of the run finds the matching
    // code.
    static void answer(int code = 0) {
        SlowService::errorCode = code;
        SlowService::getInstance()->setRun(false);
    }
    bool isCovered() const { return scene->getChildByTag(OverlayTag); }

    // The reference keeps the layer alive after a test has taken it out of the scene, so its
    // counters can still be read.
    Ref<PollingLayer> layer = new PollingLayer;
};

TEST_F(ScreenTest, WaitsForAnAnswerAndGivesUpAfterEightSecondsHoweverTimeAndFramesRun) {
    // The wait has to end between 7.9 and 8.2 seconds although a time scale of 3 is held: the
    // limit does not shrink with it.
    TimeScale::hold(this, 3);
    layer->wait(true);
    stage::stepSeconds(7.9f);
    EXPECT_EQ(layer->answers, 0);
    EXPECT_TRUE(isCovered());
    stage::stepSeconds(0.3f);
    EXPECT_EQ(layer->answers, 1);
    EXPECT_EQ(SlowService::errorCode, 10000);
    EXPECT_FALSE(SlowService::bRun);
    EXPECT_FALSE(isCovered());

    // Five frames a second.
    SlowService::bRun = true;
    layer->wait(true);
    // 42 frames of 0.2 seconds make 8.4, just past the limit, so a count of frames instead of
    // seconds would fail here.
    for (int frame = 0; frame < 42; ++frame) Director::get().step(0.2f);
    EXPECT_EQ(layer->answers, 2);
}

TEST_F(ScreenTest, AnAnswerMayStartTheNextWaitOrTakeTheScreenAway) {
    layer->wait(true);
    // The new wait begins inside the handler of the old one. Finishing the old one afterwards must
    // not take away the new wait or its cover.
    layer->next = [&] {
        SlowService::bRun = true;
        layer->wait(true);
    };
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 1);
    EXPECT_TRUE(isCovered());

    // This removes the very layer whose handler is running, and the cover with it. The count still
    // becomes 2 because the fixture holds the layer.
    layer->next = [&] { scene->removeAllChildren(); };
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 2);
    EXPECT_FALSE(isCovered());
}

TEST_F(ScreenTest, ALaterWaitReplacesAnEarlierOneAndItsCover) {
    layer->wait(true);
    // The second wait asks for no cover, so that of the first goes at once. One answer then calls
    // the handler once, not once for each wait.
    layer->wait(false);
    EXPECT_FALSE(isCovered());
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 1);
}

TEST_F(ScreenTest, AWaitEndsWithTheTimersOfItsLayer) {
    layer->wait(false);
    EXPECT_TRUE(layer->isPolling());
    // Leaving the scene is enough to end the wait; the layer itself lives on through the fixture's
    // reference.
    layer->removeFromParent();
    EXPECT_FALSE(layer->isPolling());
}

TEST_F(ScreenTest, WhatThePlayerAsksIsCoveredFromHisTapAndComesBeforeTheScreensOwn) {
    using enum BaseLayer::Asker;
    // The screen's own question has to queue and shows no cover yet, while the player's questions
    // below cover the screen before they have begun.
    layer->askFor("list");
    EXPECT_FALSE(isCovered()) << "somebody else has the service";
    layer->askFor("purchase", Player);
    layer->askFor("sale", Player);
    EXPECT_TRUE(isCovered());
    // Each answer ends one run and lets the next question begin. The first frees the service from
    // its earlier user, so the list, though asked first, begins third, and a fourth answer is
    // needed to finish it.
    for (const char* asked : {"purchase ", "purchase sale ", "purchase sale list "}) {
        answer();
        stage::stepSeconds(0.1f);
        EXPECT_EQ(SlowService::asked, asked);
        EXPECT_TRUE(isCovered());
    }
    answer();
    stage::stepSeconds(0.1f);
    EXPECT_EQ(layer->answers, 3);
    EXPECT_FALSE(isCovered());
}

TEST_F(ScreenTest, AScreenWithoutAnAnswerAsksAgainUnseenUntilItHasOne) {
    // Frees the service, so that the list begins at once and is covered.
    answer();
    layer->askFor("list");
    EXPECT_TRUE(isCovered());
    // Each round fails the running request and waits long enough for it to be asked again. The
    // handler hears of the first failure only, so answers stays at 1, and the repeats run without
    // a cover. One first attempt and three repeats make four entries.
    for (int failure = 0; failure < 3; ++failure) {
        answer(errors::NoReply);
        stage::stepSeconds(5.2f);
        EXPECT_EQ(layer->answers, 1);
        EXPECT_FALSE(isCovered());
    }
    EXPECT_EQ(SlowService::asked, "list list list list ");

    // Nobody has to wait for it, and it is not forgotten.
    layer->askFor("purchase", BaseLayer::Asker::Player);
    // One answer is enough for both the purchase and another list to begin, although begin()
    // refuses during a run. The repeat that was running has thus given way to the player's
    // purchase and is asked anew after it.
    answer();
    stage::stepSeconds(0.1f);
    EXPECT_EQ(SlowService::asked, "list list list list purchase list ");
    EXPECT_FALSE(isCovered());
    answer();
    stage::stepSeconds(0.1f);
    EXPECT_EQ(layer->answers, 3);
    // Once the list has its answer, the repeating stops.
    stage::stepSeconds(10);
    EXPECT_EQ(SlowService::asked, "list list list list purchase list ");
}

TEST_F(ScreenTest, TheNewestQuestionOfAScreenTakesThePlaceOfOneThatHasNotBegun) {
    // The service is busy, so none of the three can begin. Each replaces the one before, and only
    // the third is left when the answer comes.
    for (const char* tab : {"first", "second", "third"}) layer->askFor(tab);
    answer();
    stage::stepSeconds(0.1f);
    EXPECT_EQ(SlowService::asked, "third ");
}

TEST_F(ScreenTest, WhatHasClosedOrFadesAsksNothing) {
    Ref<PopUp> popUp = open(new PopUp);
    // Three ways to lose a question: asked before the pop-up closes, asked while it is closing,
    // and asked on a layer whose scene is then replaced. The service is freed only afterwards, so
    // any question that survived would begin and show up in asked.
    popUp->askFor("list");
    popUp->exitAction(popUp);
    popUp->askFor("list");
    layer->askFor("map", BaseLayer::Asker::Player);
    FactorManage::switchScene(NextScene::Register);
    answer();
    stage::stepSeconds(1);
    EXPECT_EQ(SlowService::asked, "");
    EXPECT_FALSE(FactorManage::getScene()->getChildByTag(OverlayTag));
}

TEST_F(ScreenTest, TheCoverShowsItselfLateAndLeavesByItself) {
    BaseLayer::showLoad();
    // The picture appears between 0.9 and 1.1 seconds after the call, so a short wait shows none.
    stage::stepSeconds(0.9f);
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
    stage::stepSeconds(0.2f);
    EXPECT_TRUE(stage::findPicture("common/loading.png"));
    BaseLayer::showLoad();
    // Nobody takes the cover down. It is still there 11.5 seconds after the second call and gone a
    // second later.
    stage::stepSeconds(11.5f);
    EXPECT_TRUE(isCovered());
    stage::stepSeconds(1);
    EXPECT_FALSE(isCovered());
}

TEST_F(ScreenTest, PicturesThatAreMissingDoNotHoldUpTheOthers) {
    // Reset first, so that the 1 can only come from the layer below. Its list holds a missing
    // picture and a repeated one, and neither may keep the loading from ending.
    baseInfo.imagesLoaded = 0;
    scene->addChild(new LoadingLayer({"common/bg.png", "no/such.png", "common/close.png", "common/bg.png"}));
    EXPECT_TRUE(stage::stepUntil([] { return baseInfo.imagesLoaded == 1; }));
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
}

TEST_F(ScreenTest, APopUpStepsAsideForTheNextAndComesBackHoweverQuicklyThatCloses) {
    auto* first = open(new PopUp);
    // Closes the second pop-up at different moments after opening, from a tenth of a second to a
    // full second, since the first may still be stepping aside when it has to come back.
    for (float opened : {0.1f, 0.25f, 1.0f}) {
        auto* second = new PopUp;
        // Set before addChild, because entering the scene runs enterPopup(), which needs to know
        // what it covers.
        second->previousPopup = first;
        scene->addChild(second);
        EXPECT_EQ(second->getZ(), first->getZ() + 1);
        stage::stepSeconds(opened);
        second->exitAction(second);
        // A second call, as from a double tap, must change nothing. The two children left at the
        // end are the fixture's layer and the first pop-up.
        second->exitAction(second);
        stage::stepSeconds(1);
        EXPECT_TRUE(first->isVisible());
        EXPECT_FLOAT_EQ(first->getScale(), 1);
        EXPECT_EQ(scene->getChildren().size(), 2u);
    }
}

TEST_F(ScreenTest, OneNoticeAtATimeAlsoAfterASceneThatCutOneOff) {
    ErrorManage::showMsg("first");
    ErrorManage::showMsg("second");
    // The notice starts out transparent, yet its text is found at once. The second message is not
    // shown while the first is up.
    EXPECT_EQ(stage::findPicture("anounce/background.png")->getOpacity(), 0);
    EXPECT_TRUE(stage::findText("first"));
    EXPECT_FALSE(stage::findText("second"));
    // The scene goes before the notice has run its course. Whatever marks a notice as showing must
    // not outlast it, or the third would never appear.
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(0.7f);
    ErrorManage::showMsg("third");
    EXPECT_TRUE(stage::findText("third"));
}

TEST_F(ScreenTest, ErrorsAreTextsOrDeeds) {
    // A code without a text of its own gets that of entry 9999 with the code behind it, here
    // "(31337)". Closing this box does nothing more.
    ErrorManage::showErrorMsg(31337, nullptr, -231);
    EXPECT_TRUE(stage::findText(getPlistText("plist/error.plist", "9999") + "(31337)"));
    stage::stepSeconds(0.5f);
    tapPicture("common/close.png");
    EXPECT_FALSE(Director::get().isEnding());
    stage::stepSeconds(0.5f);

    // For this code the box is shown as well, but closing it ends the game.
    ErrorManage::showErrorMsg(-999, nullptr, -231);
    stage::stepSeconds(0.5f);
    tapPicture("common/close.png");
    EXPECT_TRUE(Director::get().isEnding());

    // Here there is nothing to close: the call itself changes to the world scene.
    ErrorManage::showErrorMsg(1301, nullptr, -231);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::World));
}

TEST_F(ScreenTest, OfTwoScenesInOneFrameTheLastIsShownAndNothingIsLeftOfTheOther) {
    ErrorManage::showErrorMsg(31337);  // whose texts stay
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(1);
    // Counted after one full round of error and scene change, so that what stays loaded from then
    // on is already included.
    int before = Object::getLiveCount();
    // Train is replaced before a frame has passed. The same number of live objects afterwards
    // shows that it and the box opened on it are gone.
    FactorManage::switchScene(NextScene::Train);
    ErrorManage::showErrorMsg(31337);
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(1);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Register));
    EXPECT_EQ(Director::get().getRunningScene(), FactorManage::getScene());
    EXPECT_EQ(Object::getLiveCount(), before);

    // A number for which no scene is made leaves getScene() empty, while the director goes on
    // running the last one.
    FactorManage::switchScene(NextScene(12));
    stage::stepSeconds(1);
    EXPECT_FALSE(FactorManage::getScene());
    EXPECT_EQ(Director::get().getRunningScene()->getTag(), int(NextScene::Register));
}
