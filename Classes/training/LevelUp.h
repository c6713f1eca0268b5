#pragma once

#include "frame/screens/BasicPopLayer.h"

class Sprite;

/// Celebrates a new level, of the player or of the elf, with the values that have grown, until a touch closes it.
///
///     auto* celebration = new LevelUp(1);
///     celebration->setLevel(9, 10);
///     celebration->setHp(405, 450);
///     addChild(celebration, 25);
///
/// After a battle it stands on the result, which then goes on with the finished tasks.
class LevelUp : public BasicPopLayer {
public:
    /// Appears after the delay.
    explicit LevelUp(float delay);

    /// An elf's level; its feeder has nothing else to show.
    bool bElves = false;

    // Before it is added. What is not set is not shown.
    void setLevel(int before, int now) { level = {before, now}; }
    void setHp(int before, int now) { hp = {before, now}; }
    void setAtk(int before, int now) { atk = {before, now}; }
    void setSp(int before, int now) { sp = {before, now}; }

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

private:
    struct Growth {
        int before = -1;
        int now = -1;
    };

    void showLevelUp();
    void showLevel();
    void showValues();
    void addValue(const char* key, const char* font, Growth value, float y);
    void showFireworks();
    void waitOk() { bWaiting = false; }

    float showDelay;
    bool bWaiting = true;
    int fireworkIndex = 0;
    Growth level, hp, atk, sp;
    Sprite* lightSprite = nullptr;
    Sprite* light2Sprite = nullptr;
    Sprite* equipmentSprite = nullptr;
    Sprite* bgSprite = nullptr;
};
