#pragma once

#include <string>
#include <vector>

#include "frame/screens/BaseLayer.h"

class CustomMenu;
class Sprite;

/// The base of every pop-up: it takes all touches from what lies under it, dims the screen, grows as it opens and
/// shrinks as it closes. A pop-up that was opened over another one has that one step aside meanwhile.
///
///     RankPop::RankPop() { touchPriority = BeforePanel; }
///
///     void RankPop::onEnter() {
///         enterPopup();
///         addImageSprite(this, "common/bg.png", {0, 0}, 0, false);
///         addPopupMenu()->addChild(createPngPressItem(this, "common/close", &RankPop::close, {236, 132}));
///         enterAction(this);
///     }
///
/// Things are placed around the pop-up's own origin, which its opener puts in the middle of the screen. Lower touch
/// priorities are asked first: a pop-up's menus stand one before it, its lists two.
class BasicPopLayer : public BaseLayer {
public:
    /// The last touch priority that is still asked before the player's panel and the buttons of the resource bar. A
    /// pop-up over a screen that shows them needs it: with a later one they can be tapped through it.
    static constexpr int BeforePanel = -132;
    // A question lies over every screen, a page of rewards or details over a question, and a message over both
    // (`CustomMessageBox::TopPriority`).
    static constexpr int QuestionPriority = -229;
    static constexpr int PagePriority = -230;

    BasicPopLayer() { coversStage = true; }

    /// Set by the opener, when it is a pop-up itself, before it adds this one.
    Ref<Node> previousPopup;
    int touchPriority = -129;

    /// Opens with a little overshoot; answers of services wait until it stands.
    void enterAction(Node* node);
    /// Closes; only the first call does. From here on nothing in the pop-up can be touched.
    void exitAction(Node* node);
    virtual void enterOk(float) {}
    virtual void CreateShader();
    virtual void RemoveShader();

    void onExit() override;
    /// Every touch ends here.
    bool onTouchBegan(Touch*) override { return true; }

protected:
    /// What each pop-up's entry begins with: the entry itself, the touches and the shade.
    void enterPopup();
    /// A menu at the pop-up's origin that is asked before it.
    CustomMenu* addPopupMenu(int z = 2);
    /// The same for buttons that are placed as on the stage, from its lower left corner.
    CustomMenu* addStageMenu(int z = 2);

    // For many children: one a call of `picStep`, which the pop-up schedules, into `picParent`.
    void createPicArray();
    void addPicChild(Node* child);
    void picStep();
    virtual void picFinish() {}

    /// One sound at a time waits.
    void waitPlayAudio(const std::string& file, float delay);

    Sprite* shade = nullptr;
    bool shadeShown = false;
    Node* picParent = nullptr;

private:
    void openingEnded();
    void waitPlayAudioOk();

    std::vector<Ref<Node>> picArray;
    size_t picIndex = 0;
    std::string pendingAudio;
};
