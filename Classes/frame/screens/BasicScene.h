#pragma once

#include <string>

#include "engine/stage/Layer.h"

class BaseLayer;
class ResourceLayer;

/// The base of the game's scenes. A scene only knows which screen it shows: a layer in the middle of the design area
/// that others find by its tag.
class BasicScene : public Scene {
public:
    static constexpr int ScreenTag = 1025;

    BasicScene();

    /// Builds the screen and puts it on the scene.
    virtual void runThisScene() = 0;
    virtual void cardClick() {}
    virtual void cardClick(std::string) {}
    virtual void setCard(int) {}

    // Shows the player's present values on the resource bar, if the screen has one.
    void changeGold();
    void changeMoney();
    void changeMove();
    void changeExploit();
    void changeAll();

    // The player comes back to the game after a while: see BasicSceneReload.cpp.

    /// He is back from the background.
    void reloadScene();
    /// Makes up for a lost answer, or for a rest, that the game has not made up for yet.
    void catchUp();
    /// Asks for what the game does not know since an answer was lost.
    void learn();
    /// Signs in again, unseen but for a player who returns from a long rest. Where he keeps his sign-in it only asks
    /// for his move, or on a new day for a new session.
    void renewSession(bool isReturn = false, bool keepsSignIn = false);
    void reloadSceneOk(bool isReturn);
    /// All other questions wait until it is done, or dropped.
    bool isRenewing() const;
    void dropRenewal();

    void onExit() override;

    /// The bar sets this when it enters and clears it when it leaves.
    ResourceLayer* resourceLayer = nullptr;

protected:
    /// The scene holds the screen from here on, even if it never comes to be shown.
    void show(BaseLayer* screen, int tag = ScreenTag);
};
