#pragma once

#include "world/People.h"

/// A demon that roams a zone. A tap on it has the player's figure strike and dash at it, stills the demon, and half a
/// second later hands it to its owner, who starts the fight or lets it move again (`resumeActions`).
class TouchTarget : public Node {
public:
    enum Kind { Flying = 1, Fire = 2 };
    /// Its tag once it has been tapped.
    static constexpr int TappedTag = 100;

    /// The player's figure, which every demon steers; without one demons take no taps.
    static Weak<People> pPeople;

    /// The method hears of a tap, with the demon.
    static TouchTarget* create(int kind, Object* target, Method<Node*> selector);
    void setTarget(Object* target, Method<Node*> selector) { tapped = Callback<Node*>(target, selector); }

    /// Fades and stays on its parent, hidden; its defender is free and runs on.
    void TargetDeath();
    /// Takes no more taps.
    void removeTouch() { unregisterTouch(); }
    /// The defender that takes it on.
    void Start_npc(People* people) { npc = people; }

    /// Its picture, around its origin.
    Rect rect() const;
    float radius() const { return rect().width / 2; }
    bool containsTouchLocation(const Touch* touch) const;

    /// What it does when it is tapped, in the place of all it did before.
    void setClickedAction(Action* action) { clickedAction = action; }
    bool getIsCollide() const { return isCollide; }
    void setIsCollide(bool collide) { isCollide = collide; }

    // Drifting, in points a second, for an owner who calls `horizonalMove` every frame.
    Point getvelocity() const { return velocity; }
    void setvelocity(Point to) { velocity = to; }
    /// The least that it drifts at when it comes round again.
    void setOriginalVelocity(Point to) { velocity = originalVelocity = to; }
    void accelerate() { velocity = velocity * 1.3f; }
    /// One that has left the screen on the left comes in again on the right.
    void horizonalMove(float seconds);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

    int kind = Flying;
    bool bDeath = false;
    Weak<People> npc;
    /// Blows taken from `npc`.
    int hitCount = 0;

private:
    TouchTarget() = default;

    void initTouchTarget();
    void drawPlayer(People& player, Point touchPoint) const;
    void OneDelayTimer() { tapped(this); }

    Sprite* sprite = nullptr;
    Callback<Node*> tapped;
    Ref<Action> clickedAction;
    bool isCollide = true;
    Point velocity;
    Point originalVelocity{-200, 0};
};
