#pragma once

#include <string>

#include "frame/app/FactorManage.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"

class CustomMenu;
class StrokeLabel;

/// The strip along the top of a screen that tells what the player has: move, money and gold, in the story reels, on the
/// world map and in the arena the points that are won there. Its buttons lead to more of each.
///
///     addChild(new ResourceLayer(NextScene::Main), 30, 2001);
///
/// It counts from the middle of the screen, and shows what the session record holds. It follows every booked reply by
/// itself; who changes the record otherwise calls the scene's `changeMoney` and the like.
class ResourceLayer : public BaseLayer, public Listener<int> {
public:
    /// For the town, the world map, the story or the arena.
    explicit ResourceLayer(NextScene nextScene);

    void changeGold();
    void changeMoney();
    void changeMove();
    void changeExploit();
    void changePerson() {}
    void changeAll();

    /// 0 exchanges money for move, 2 says that something is yet to come.
    void callMeBack(int choice) override;

    void onEnter() override;
    void onExit() override;

private:
    void create();
    CustomMenu* addMenu(int touchPriority, int z);
    void addIcon(int column, const std::string& name);
    void addBar(int column);
    void addBarButton(int column, int tag);
    void addPlus(float x, int tag);
    StrokeLabel* addFigure(const std::string& text, float x, int tag);
    Color getBarColor() const;

    std::string getMoveKey() const;
    void showMove(Color color);
    void moveSetp();

    void menuCallBack(Node* button);
    void showMoveHelp();
    void schedulecallfunback() { bMoveHelpReady = true; }
    void buyMove();
    void consumeCallMeBack();
    void consumeMoneyCallback();
    void moneyToMoveCallback();

    NextScene nextScene;
    Weak<BasicScene> scene;
    CustomMenu* barMenu = nullptr;
    CustomMenu* buttonMenu = nullptr;
    // Null on the bars that have none.
    StrokeLabel* goldLabel = nullptr;
    StrokeLabel* moneyLabel = nullptr;
    StrokeLabel* pointsLabel = nullptr;
    StrokeLabel* moveLabel = nullptr;
    StrokeLabel* maxMoveLabel = nullptr;
    bool bMoveHelpReady = false;
};
