#pragma once

#include <gtest/gtest.h>

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

/// A player who is signed in, has the tutorial behind her, and turns to the stories and the tower.
class StoryTest : public testing::Test {
protected:
    StoryTest() {
        game.launch();
        game.signIn();
    }

    Game game;
};
