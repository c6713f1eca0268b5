// A finger that is already down when the screen changes under it.

#include <functional>

#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/TapSprite.h"
#include "platform/ChannelDialog.h"
#include "support/GameStage.h"

namespace {

constexpr Point Place{200, 200};

// Counts taps for both kinds of target: as a sprite that is touched itself, and as the receiver of
// a button's callback.
class Icon : public TapSprite {
public:
    Icon() {
        // Lower numbers are asked first, so the pop-up with -129 in the cases below gets its turn
        // only after this one.
        touchPriority = -130;
        setPicture("common/close.png");
        setPosition(Place);
    }
    void tapped() override { ++taps; }
    int taps = 0;
};

class FingerTest : public GameStage {
protected:
    Node* addIcon(Node* parent) {
        parent->addChild(icon);
        return icon;
    }
    Node* addButton(Node* parent) {
        CustomMenu* menu = CustomMenu::create(-130);
        menu->setPosition(0, 0);
        parent->addChild(menu);
        // The icon only receives the call here and is not added to the scene; the button stands at
        // the same place instead.
        Node* button = createPngPressItem(icon, "common/close", &Icon::tapped, Place);
        menu->addChild(button);
        return button;
    }

    Ref<Icon> icon = make<Icon>();
};

// The finger goes down on the target, something happens, and the finger is lifted at the same
// spot. Only when nothing happened may that count as a tap, even if the pop-up that came up is
// asked after the target.
TEST_F(FingerTest, PressesOnlyWhatIsStillOnTopWhenItIsLifted) {
    const struct {
        const char* meanwhile;
        std::function<void(Node* pressed)> happen;
        // Defaults to 0, so only the undisturbed case names a number.
        int taps = 0;
    } cases[] = {
        {"nothing", [](Node*) {}, 1},
        {"hidden", [](Node* pressed) { pressed->setVisible(false); }},
        {"its parent hidden", [](Node* pressed) { pressed->getParent()->setVisible(false); }},
        {"its pop-up closes", [](Node* pressed) { pressed->getParent()->setClosedToTouches(true); }},
        {"removed", [](Node* pressed) { pressed->removeFromParent(); }},
        {"a pop-up", [this](Node*) { scene->addChild(new CustomMessageBox("Hello")); }},
        {"a pop-up that is asked later", [this](Node*) { scene->addChild(new CustomMessageBox("Hello", -129)); }},
        {"the loading overlay", [](Node*) { BaseLayer::showLoad(); }},
        {"the touch blocker", [](Node*) { NoTouchLayer::show(); }},
        {"the channel", [](Node*) { ChannelDialog::ask("Sign in?", "Yes", "No", [](bool) {}); }},
    };
    TouchDispatcher& touches = Director::get().getTouches();
    for (const bool button : {true, false})
        for (const auto& [meanwhile, happen, taps] : cases) {
            SCOPED_TRACE(std::string(button ? "a button, " : "an icon, ") + meanwhile);
            // A fresh icon for each case, as the previous one may be hidden or detached and has
            // its own count.
            icon = make<Icon>();
            Layer* screen = Layer::create();
            scene->addChild(screen);
            // The reference keeps the node alive through the case that removes it from its parent.
            const Ref<Node> pressed = button ? addButton(screen) : addIcon(screen);

            const Ref<Touch> finger = Touch::create(0, Place);
            touches.began(finger);
            happen(pressed);
            // Lets the change take effect before the finger is lifted.
            stage::stepFrames(2);
            touches.ended(finger);
            EXPECT_EQ(icon->taps, taps);
            scene->removeAllChildren();
            stage::stepSeconds(0.5f);
        }
}

// The lift under the cover must neither press the button nor leave the menu waiting for the old
// finger: the count is 1 after the fresh tap, not 0 or 2.
TEST_F(FingerTest, AButtonThatWasCoveredTakesTheNextTap) {
    addButton(scene);
    const Ref<Touch> finger = Touch::create(0, Place);
    Director::get().getTouches().began(finger);
    BaseLayer::showLoad();
    Director::get().getTouches().ended(finger);
    BaseLayer::hideLoad();
    stage::tap(Place);
    EXPECT_EQ(icon->taps, 1);
}

}  // namespace
