#pragma once

#include <vector>

#include "frame/screens/BasicPopLayer.h"
#include "recruit/Luckdraw.h"

class CustomMenu;
class CustomMenuItem;
class Dictionary;
class Sprite;
class StrokeLabel;

/// The lucky draw: a ring of fourteen prizes round which a light runs until it stops on the one that was won. Ten draws
/// at once show their prizes without it.
class LuckdrawLayer : public BasicPopLayer {
public:
    /// Tags.
    enum Button { Close = -10, FreeDraw = -11, OneDraw = -12, TenDraws = -13 };

    explicit LuckdrawLayer(int touchPriority) { this->touchPriority = touchPriority; }

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    void luckdrawterface();
    void addPrices();
    Sprite* addIcon(const char* picture, Point point, float scale);
    StrokeLabel* addNumber(const std::string& text, Point point);
    CustomMenuItem* addButton(Node* menu, const char* picture, Point point, Button tag);
    void getData();
    void createRewardOk();
    /// Also after a draw whose answer came too late for its callback.
    void showAmounts();
    /// The free draw takes the place of the one that costs money.
    void offerFreeDraw(bool free);

    void luckmenuCallBack(Node* button);
    void checkluckdraw(Button mode);
    void getluckdrawOk();
    void showResult();
    void openButtons(float seconds);

    // The light
    int findSlot() const;
    void rotationLuck(int slot);
    void luckaction();
    void callfunccallback();

    Ref<Dictionary> drawTexts;
    std::vector<LuckPrize> slotPrizes;
    /// By the last draw. The wheel may be asked for anew while the light runs.
    std::vector<RewardMap> wonPrizes;
    StrokeLabel* moneyLabel = nullptr;
    StrokeLabel* luckNumLabel = nullptr;
    StrokeLabel* oneCostLabel = nullptr;
    StrokeLabel* freeLabel = nullptr;
    Sprite* oneCostIcon = nullptr;
    /// Hidden from a draw on until he has put its prize away and paused.
    CustomMenu* drawMenu = nullptr;
    CustomMenuItem* oneItem = nullptr;
    CustomMenuItem* freeItem = nullptr;
    Sprite* selectSprite = nullptr;
    Button drawMode = OneDraw;
    /// Not while the light runs.
    bool buttonsEnabled = true;
    /// What a draw costs is known.
    bool stateLoaded = false;
    /// Moves of the light so far, and those at which it stops.
    int step = 0;
    int stopStep = 0;
    float stepDelay = 0;
    /// Since the wheel was last covered or tapped.
    float quietSeconds = 0;
};
