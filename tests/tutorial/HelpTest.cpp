/*
 * Runs a launched and signed-in game and checks the help pages by the picture files found on its
 * stage. A page opened by the button on a screen pauses the Director, and a tap closes it and lets
 * the game go on. A page in the browser of the Composite scene is small at first, grows with one
 * tap and shrinks with the next. The tests of the button set baseInfo.showHelpButton before they
 * enter a scene, and the browser test deletes rows of gs_help before it opens the browser again.
 */
#include <gtest/gtest.h>

#include <string>

#include "data/SqliteHelper.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"
#include "training/TrainPopLayer.h"

namespace {

class Help : public testing::Test {
protected:
    Game game;

    void SetUp() override {
        game.launch();
        game.signIn();
    }
    void goTo(NextScene scene) {
        game.goTo(scene);
        game.wait(1);
    }
    void openBrowser() {
        goTo(NextScene::Composite);
        game.tapText("Help");
        game.wait(0.3f);
    }
    static Node* findButton() { return stage::findPicture("common/wy.png"); }
    static Node* findPage(const std::string& name) { return stage::findPicture("composite/help/" + name + ".jpg"); }
};

TEST_F(Help, TheButtonExplainsItsScreenWhileTheGameStandsStill) {
    baseInfo.showHelpButton = true;
    const struct {
        NextScene scene;
        const char* page;
    } screens[] = {{NextScene::Main, "mainsence"},
                   {NextScene::Draw, "draw"},
                   {NextScene::Train, "train"},
                   {NextScene::World, "zone"}};
    for (const auto& [scene, page] : screens) {
        SCOPED_TRACE(page);
        goTo(scene);
        if (scene == NextScene::Train) game.tap(Point(900, 70));
        game.tapPicture("common/wy.png");
        EXPECT_TRUE(findPage(page));
        EXPECT_TRUE(Director::get().isPaused());
        // A short absence must leave the pause alone, because the page still covers the screen
        // when the player comes back.
        game.returnAfter(5);
        game.wait(1);
        EXPECT_TRUE(Director::get().isPaused()) << "also for whoever comes back to it";
        game.tap(Point(1088, 592));
        EXPECT_FALSE(findPage(page));
        EXPECT_FALSE(Director::get().isPaused());
        EXPECT_TRUE(FactorManage::isAt(scene)) << "that tap was the picture's";
    }

    // The loop has ended in the World scene, whose page is opened once more and not closed.
    // Leaving the scene must lift the pause, or Main would stand still.
    game.tapPicture("common/wy.png");
    goTo(NextScene::Main);
    EXPECT_FALSE(Director::get().isPaused());
}

TEST_F(Help, APageLetsTheGameRenewItselfAfterALongRest) {
    baseInfo.showHelpButton = true;
    goTo(NextScene::Main);
    game.tapPicture("common/wy.png");
    // With 9/922 refused, the long absence ends in a message, and page and pause stay as they
    // were. Once the command is answered again, the same absence takes both away.
    game.server.refuse(9, 922, 9999);
    game.returnAfter(700);
    game.closeMessage();
    game.wait(1);
    EXPECT_TRUE(findPage("mainsence"));
    EXPECT_TRUE(Director::get().isPaused());

    game.server.restore(9, 922);
    game.returnAfter(700);
    game.wait(2);
    EXPECT_FALSE(findPage("mainsence"));
    EXPECT_FALSE(Director::get().isPaused());
}

TEST_F(Help, TheTrainingIsExplainedWhereverItOpens) {
    constexpr Point GroupButton(84, 521), LeadersPlace(128, 226);
    baseInfo.showHelpButton = true;
    for (const NextScene scene : {NextScene::Train, NextScene::CardGroup, NextScene::Main, NextScene::World,
                                  NextScene::Story, NextScene::Arena, NextScene::Demontower}) {
        SCOPED_TRACE(int(scene));
        goTo(scene);
        game.waitUntilFree();
        if (scene == NextScene::Train) {
            game.tapText("Train");
        } else {
            // CardGroup is where the GroupButton leads from the other scenes, so there the
            // leader's place can be tapped at once.
            if (scene != NextScene::CardGroup) game.tap(GroupButton);
            game.wait(1);
            game.tap(LeadersPlace);
            game.wait(2);
            game.tapText("Level up");
        }
        game.wait(1);
        ASSERT_TRUE(stage::find<TrainPopLayer>());
        // The search is limited to the TrainPopLayer, since the screen beneath can show a button
        // with the same picture.
        game.tap(stage::findPicture("common/wy.png", stage::find<TrainPopLayer>()));
        EXPECT_TRUE(findPage("train"));
        EXPECT_TRUE(Director::get().isPaused());
        game.tap(Point(1088, 592));
    }
}

TEST_F(Help, TheButtonIsForWhoWantsItAndHasTheTutorialBehindHim) {
    const auto shows = [this](bool wanted, const char* complete) {
        baseInfo.showHelpButton = wanted;
        baseInfo.accountInfo["wizard_complete"] = complete;
        goTo(NextScene::Main);
        return findButton() != nullptr;
    };
    // The first two cases switch off one condition each: the wish with "1" as the tutorial's mark,
    // then the mark with the wish set.
    EXPECT_FALSE(shows(false, "1"));
    EXPECT_FALSE(shows(true, "0"));
    EXPECT_TRUE(shows(true, ""));
}

TEST_F(Help, APictureOfTheBrowserGrowsAndGoesBack) {
    openBrowser();
    Node* page = findPage("train");
    const Rect small = page->getStageBox();
    EXPECT_NEAR(small.x, 165, 0.1f);
    EXPECT_NEAR(small.y, 142, 0.1f);
    game.tap(page);
    // No wait comes before this tap, so it arrives while the picture is still growing and must be
    // ignored. Otherwise the page would not reach the full width of 1136.
    game.tap(Point(568, 320));
    game.wait(1);
    EXPECT_NEAR(page->getStageBox().width, 1136, 0.1f) << "the second tap came too early";
    EXPECT_NEAR(page->getStageBox().x, 0, 0.1f);

    // The first tap shrinks the page and the second falls into that movement. Both hit the place
    // of the return button, which must get neither, or the browser would close. The third tap
    // below, at the same point, does close it.
    game.tap(Point(1088, 592));
    game.tap(Point(1088, 592));
    game.wait(1);
    ASSERT_TRUE(findPage("train")) << "neither was for the return button";
    EXPECT_NEAR(page->getStageBox().width, small.width, 0.1f);
    EXPECT_NEAR(page->getStageBox().y, small.y, 0.1f);
    game.tap(Point(1088, 592));
    EXPECT_FALSE(findPage("train"));
    EXPECT_TRUE(FactorManage::isAt(NextScene::Composite));
}

TEST_F(Help, PagesTurnRoundAndOnlyWhereThereAreSeveral) {
    openBrowser();
    EXPECT_FALSE(findPage("opera"));
    // The browser opens on its first page, so one step to the left comes out at the last one, and
    // a step to the right returns to the first.
    game.tapPicture("draw/arrowleft.png");
    EXPECT_TRUE(findPage("opera"));
    EXPECT_FALSE(game.showsText("The Town"));
    game.tapPicture("draw/arrowright.png");
    EXPECT_TRUE(game.showsText("The Town"));

    // What is left after this fits on one page, so there is nothing to turn to and the arrow goes.
    // With an empty table even the text "1" is missing.
    SqliteHelper::execCmd("DELETE FROM gs_help WHERE id > 6");
    openBrowser();
    EXPECT_FALSE(stage::findPicture("draw/arrowright.png"));
    SqliteHelper::execCmd("DELETE FROM gs_help");
    openBrowser();
    EXPECT_FALSE(game.showsText("1"));
}

}  // namespace
