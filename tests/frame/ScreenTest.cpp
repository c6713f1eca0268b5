// Screens and pop-ups as they come, wait for the server, cover one another and go.

#include "engine/stage/TimeScale.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "support/GameStage.h"

namespace {

constexpr int OverlayTag = 2000;

/// A request that ends when the test says so.
class SlowService : public NetworkService<SlowService> {};

class PollingLayer : public BaseLayer {
public:
    void wait(bool overlay) { startCheckState(&PollingLayer::answered, nullptr, SlowService::getInstance(), overlay); }
    void askOnce(const bool& isFree) {
        askWhenFree([&] { return isFree; }, &PollingLayer::answered, SlowService::getInstance());
    }
    void answered() {
        ++answers;
        if (next) std::exchange(next, nullptr)();
    }
    int answers = 0;
    std::function<void()> next;
};

class PopUp : public BasicPopLayer {
public:
    void onEnter() override {
        enterPopup();
        enterAction(this);
    }
};

}  // namespace

class ScreenTest : public GameStage {
protected:
    ScreenTest() {
        scene->addChild(layer);
        SlowService::bRun = true;
        SlowService::bUsed = false;
    }
    static void answer() {
        SlowService::errorCode = 0;
        SlowService::getInstance()->setRun(false);
    }
    bool isCovered() const { return scene->getChildByTag(OverlayTag); }

    Ref<PollingLayer> layer = new PollingLayer;
};

TEST_F(ScreenTest, WaitsForAnAnswerAndGivesUpAfterEightSecondsHoweverTimeAndFramesRun) {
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
    for (int frame = 0; frame < 42; ++frame) Director::get().step(0.2f);
    EXPECT_EQ(layer->answers, 2);
}

TEST_F(ScreenTest, AnAnswerMayStartTheNextWaitOrTakeTheScreenAway) {
    layer->wait(true);
    layer->next = [&] {
        SlowService::bRun = true;
        layer->wait(true);
    };
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 1);
    EXPECT_TRUE(isCovered());

    layer->next = [&] { scene->removeAllChildren(); };
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 2);
    EXPECT_FALSE(isCovered());
}

TEST_F(ScreenTest, ALaterWaitReplacesAnEarlierOneAndItsCover) {
    layer->wait(true);
    layer->wait(false);
    EXPECT_FALSE(isCovered());
    answer();
    stage::stepSeconds(0.2f);
    EXPECT_EQ(layer->answers, 1);
}

TEST_F(ScreenTest, AWaitEndsWithTheTimersOfItsLayer) {
    layer->wait(false);
    EXPECT_TRUE(layer->isPolling());
    layer->removeFromParent();
    EXPECT_FALSE(layer->isPolling());
}

TEST_F(ScreenTest, WhatWaitsOnAScreenThatFadesDoesNotCoverTheNext) {
    bool isFree = false;
    layer->askOnce(isFree);
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(0.1f);
    isFree = true;
    stage::stepSeconds(1);
    EXPECT_FALSE(FactorManage::getScene()->getChildByTag(OverlayTag));
}

TEST_F(ScreenTest, TheCoverShowsItselfLateAndLeavesByItself) {
    BaseLayer::showLoad();
    stage::stepSeconds(0.9f);
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
    stage::stepSeconds(0.2f);
    EXPECT_TRUE(stage::findPicture("common/loading.png"));
    BaseLayer::showLoad();
    stage::stepSeconds(11.5f);
    EXPECT_TRUE(isCovered());
    stage::stepSeconds(1);
    EXPECT_FALSE(isCovered());
}

TEST_F(ScreenTest, PicturesThatAreMissingDoNotHoldUpTheOthers) {
    baseInfo.imagesLoaded = 0;
    scene->addChild(new LoadingLayer({"common/bg.png", "no/such.png", "common/close.png", "common/bg.png"}));
    EXPECT_TRUE(stage::stepUntil([] { return baseInfo.imagesLoaded == 1; }));
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
}

TEST_F(ScreenTest, APopUpStepsAsideForTheNextAndComesBackHoweverQuicklyThatCloses) {
    auto* first = open(new PopUp);
    for (float opened : {0.1f, 0.25f, 1.0f}) {
        auto* second = new PopUp;
        second->previousPopup = first;
        scene->addChild(second);
        EXPECT_EQ(second->getZ(), first->getZ() + 1);
        stage::stepSeconds(opened);
        second->exitAction(second);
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
    EXPECT_EQ(stage::findPicture("anounce/background.png")->getOpacity(), 0);
    EXPECT_TRUE(stage::findText("first"));
    EXPECT_FALSE(stage::findText("second"));
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(0.7f);
    ErrorManage::showMsg("third");
    EXPECT_TRUE(stage::findText("third"));
}

TEST_F(ScreenTest, ErrorsAreTextsOrDeeds) {
    ErrorManage::showErrorMsg(31337, nullptr, -231);
    EXPECT_TRUE(stage::findText(getPlistText("plist/error.plist", "9999") + "(31337)"));
    stage::stepSeconds(0.5f);
    tapPicture("common/close.png");
    EXPECT_FALSE(Director::get().isEnding());
    stage::stepSeconds(0.5f);

    ErrorManage::showErrorMsg(-999, nullptr, -231);
    stage::stepSeconds(0.5f);
    tapPicture("common/close.png");
    EXPECT_TRUE(Director::get().isEnding());

    ErrorManage::showErrorMsg(1301, nullptr, -231);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::World));
}

TEST_F(ScreenTest, OfTwoScenesInOneFrameTheLastIsShownAndNothingIsLeftOfTheOther) {
    ErrorManage::showErrorMsg(31337);  // whose texts stay
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(1);
    int before = Object::getLiveCount();
    FactorManage::switchScene(NextScene::Train);
    ErrorManage::showErrorMsg(31337);
    FactorManage::switchScene(NextScene::Register);
    stage::stepSeconds(1);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Register));
    EXPECT_EQ(Director::get().getRunningScene(), FactorManage::getScene());
    EXPECT_EQ(Object::getLiveCount(), before);

    FactorManage::switchScene(NextScene(12));
    stage::stepSeconds(1);
    EXPECT_FALSE(FactorManage::getScene());
    EXPECT_EQ(Director::get().getRunningScene()->getTag(), int(NextScene::Register));
}
