/*
 * Declares scenes that differ just in the content their runThisScene puts up. FactorManage picks
 * one by its NextScene number, tags it, calls runThisScene and learn through the base class, and
 * then shows it. A further scene needs a number there and a case in createScene, or the switch
 * ends without a scene.
 */
#pragma once

#include "frame/screens/BasicScene.h"

// The twelve scenes of the game. What they show lives in the folder of its subsystem.

class RegisterScene : public BasicScene {
public:
    void runThisScene() override;
};

class LoginScene : public BasicScene {
public:
    void runThisScene() override;
};

class WorldScene : public BasicScene {
public:
    void runThisScene() override;
};

class CardGroupScene : public BasicScene {
public:
    void runThisScene() override;
};

class StoryScene : public BasicScene {
public:
    void runThisScene() override;
};

class GuildScene : public BasicScene {
public:
    void runThisScene() override;
};

class DrawScene : public BasicScene {
public:
    void runThisScene() override;
};

class ArenaScene : public BasicScene {
public:
    void runThisScene() override;
};

class TrainScene : public BasicScene {
public:
    void runThisScene() override;
};

class MainScene : public BasicScene {
public:
    void runThisScene() override;
};

/// The system and settings screen.
class CompositeSence : public BasicScene {
public:
    void runThisScene() override;
};

class DemontowerScene : public BasicScene {
public:
    void runThisScene() override;
};
