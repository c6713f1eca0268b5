#pragma once

#include <string>

#include "frame/screens/BasicScene.h"

/// The game's screens. A scene carries its number as its tag.
enum class NextScene {
    Register = 0,
    Login = 1,
    World = 3,
    CardGroup = 4,
    Story = 5,
    Guild = 6,
    Draw = 7,
    Arena = 8,
    Train = 9,
    Main = 10,
    Composite = 11,
    Demontower = 14,
};

/// Every change of screen goes through here; UI thread only.
class FactorManage {
public:
    /// The very first call shows the title at once, whatever it asks for; every later one fades to the new screen. A
    /// number that names no screen changes nothing on the stage, but leaves no current scene. A player with a changed
    /// card group is asked first whether to save it.
    static void switchScene(NextScene next);
    /// The scene that was asked for last, also during its fade; null after a number that names none.
    static BasicScene* getScene() { return scene; }
    static bool isAt(NextScene place) { return scene && scene->getTag() == int(place); }
    static bool isAtTitle() { return isAt(NextScene::Register) || isAt(NextScene::Login); }
    static void setBtouch(bool) {}

    /// Shows a page of text over the current scene, such as the rules of a game mode. A long one scrolls.
    static void showRule(const std::string& title, const std::string& content);

private:
    inline static Weak<BasicScene> scene;
    inline static bool first = true;
};
