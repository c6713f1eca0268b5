#pragma once

class Scene;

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
    static void switchScene(NextScene next);
    /// The scene that was asked for last, also during its fade.
    static Scene* getScene() { return scene; }

private:
    inline static Scene* scene = nullptr;
};
