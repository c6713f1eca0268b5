#pragma once

#include <array>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class CustomMenu;
class Dictionary;
class ProgressBar;
class Sprite;
class StrokeLabel;

/// Shows the player's elf, and feeds it with fruit: the player chooses a kind and how many. The bar of experience then
/// runs through all the levels that the elf gains.
class ElvesFeedLayer : public BasicPopLayer {
public:
    /// Who opened it, and has to show what is left of the fruit, or the stronger elf.
    enum Opener { Town, Inventory, CardGroups };
    /// Tags of its buttons; the three kinds of fruit follow on the first.
    enum Button { Close = 1, Fruit = 1030, Minus = 1033, Plus, Max, Feed };

    ElvesFeedLayer(int touchPriority, Opener opener);

    void onEnter() override;
    void onExit() override;

private:
    // The layout.
    void createElvesValues();
    void createFeedPanel();
    void createFruits();
    void createFruitNumberTip();
    StrokeLabel* addText(const std::string& key, Color color, int size, Point point);

    void showMeal();
    void showElvesInfo(const FieldMap& elf);
    void showFruit();
    void showDirector();
    void menuCallBack(Node* button);
    void selectFruit(int fruit);
    void setFeedNumber(int number);
    int getHeld() const;

    void elvesFeed();
    void elvesFeedCallback(void*);
    void upgrade();
    void upgradeProgress();
    void finishUpgrade();
    void showLevelUp(const FieldMap& before, const FieldMap& now);
    void showExtraExp();
    void refreshOpener();

    Opener opener;
    Ref<Dictionary> texts;
    Sprite* background = nullptr;
    Sprite* feedPanel = nullptr;
    CustomMenu* feedMenu = nullptr;
    ProgressBar* expBar = nullptr;
    StrokeLabel* levelLabel = nullptr;
    StrokeLabel* expLabel = nullptr;
    StrokeLabel* hpLabel = nullptr;
    StrokeLabel* atkLabel = nullptr;
    StrokeLabel* spLabel = nullptr;
    std::array<StrokeLabel*, 3> fruitCountLabels{};
    StrokeLabel* feedNumberLabel = nullptr;
    StrokeLabel* holdCountLabel = nullptr;
    StrokeLabel* expGainLabel = nullptr;
    Sprite* selectShine = nullptr;

    std::array<int, 3> fruitExp{};  ///< what one of each kind gives
    std::array<int, 3> lastFeedNumbers{};
    int selectedFruit = 0;
    int feedNumber = 0;

    // While the bar runs.
    bool upgrading = false;
    FieldMap elfBefore;
    float progress = 0;  ///< in levels, from the beginning of the old one
    float progressEnd = 0;
    int ticksLeft = 0;
};
