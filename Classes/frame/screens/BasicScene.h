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

    // The player comes back to the game after a while: see BasicSceneReload.cpp. What is done quietly says nothing when
    // it fails.
    void reloadScene(bool quiet = false);
    void reloadSceneOk();
    /// Signs in again behind a cover. In the middle of play the screen stays as it is.
    void renewSession(bool quiet = false, bool moveOnly = false);

    void onExit() override;

    /// The bar sets this when it enters and clears it when it leaves.
    ResourceLayer* resourceLayer = nullptr;

protected:
    /// The scene holds the screen from here on, even if it never comes to be shown.
    void show(BaseLayer* screen, int tag = ScreenTag);
};
