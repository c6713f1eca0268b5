// What comes by itself while something else is open: it lies on top, and takes the touches.

#include <gtest/gtest.h>

#include "battle/FrontCard.h"
#include "cards/CardGoupInfo.h"
#include "cards/SkillSprite.h"
#include "events/ShowReward.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "login/PlayerInfo.h"
#include "shop/RechargeValue.h"
#include "support/Game.h"

class TopmostTest : public testing::Test {
protected:
    TopmostTest() {
        // The game has to be launched before anybody can sign in. The help button is switched on
        // because one of the cases below taps it.
        game.launch();
        game.signIn();
        baseInfo.showHelpButton = true;
    }
    void openCard() {
        // The card's own view opens first, and the second of waiting lets it settle before
        // anything on it is tapped.
        findUserCard("5000")->showMsg();
        game.wait(1);
    }

    Game game;
};

/// As for a player whose phone wakes without a network: an error comes, whatever she had open.
TEST_F(TopmostTest, AnErrorCanBeReadAndClosedOverWhateverIsOpen) {
    // Each case opens one thing in its own way, always from a newly entered main screen, so that
    // none lies over the remains of another.
    const struct {
        const char* what;
        std::function<void()> open;
    } cases[] = {
        {"a card's preview",
         [&] {
             openCard();
             game.tapPicture("common/max.png");
         }},
        {"a skill's details",
         [&] {
             openCard();
             game.tap(stage::find<SkillSprite>());
         }},
        {"the rules", [] { FactorManage::showRule("Rules", "Be fair."); }},
        {"the recharge", [] { RechargeValue::open(); }},
        {"a finished task",
         [] {
             // Filled by hand, in the form that a reply with a finished task leaves behind.
             ServiceBase::vmapTasklist = {{{"task_id", "5"}}};
             ShowReward::create()->showReward();
         }},
        {"a help picture", [&] { game.tapPicture("common/wy.png"); }},
    };
    for (const auto& [what, open] : cases) {
        SCOPED_TRACE(what);
        game.goTo(NextScene::Main);
        open();
        game.wait(1);
        game.application.onBackground();
        game.application.onForeground();
        // Taken before the error is shown, while the last child is still what the case has opened.
        // The reference keeps it valid for the check at the end, even if closing the box should
        // wrongly remove it.
        const Ref<Node> top = FactorManage::getScene()->getChildren().back();
        ErrorManage::showErrorMsg(602);
        game.wait(1);
        CustomMessageBox* box = stage::find<CustomMessageBox>();
        ASSERT_TRUE(box);
        EXPECT_TRUE(box->isDrawnOver(top));
        // Looked for inside the box only, because what lies beneath may have a close button with
        // the same picture.
        game.tap(stage::findPicture("common/close.png", box));
        game.wait(1);
        EXPECT_FALSE(stage::find<CustomMessageBox>());
        EXPECT_TRUE(top->isRunning()) << "it goes on where it was";
    }
}

/// The player's panel is drawn over what opens on the world map.
TEST_F(TopmostTest, APopupIsNotTappedThroughWhereThePlayersPanelIs) {
    struct Notice : BasicPopLayer {
        // Set on construction, so that the priority is in place when onEnter() calls enterPopup().
        Notice() { touchPriority = BeforePanel; }
        void onEnter() override { enterPopup(); }
    };
    game.goTo(NextScene::World);
    // Added to the screen inside the scene, not to the scene itself, so the player's panel is
    // still drawn above it.
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(new Notice, 100);
    game.wait(1);
    game.tap(PlayerInfo::getInstance());
    game.wait(1);
    // The panel would open this if the tap reached it; the notice has to take the touch although
    // it is drawn below.
    EXPECT_FALSE(stage::find<CardGoupInfo>());
}
