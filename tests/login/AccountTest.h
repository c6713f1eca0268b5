#pragma once

#include <gtest/gtest.h>

#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

constexpr Point Middle{568, 320};

/// A player who is signed in.
class AccountTest : public testing::Test {
protected:
    AccountTest() {
        game.launch();
        game.signIn();
    }

    /// And waits for what opens or closes.
    void tap(Point point) {
        game.tap(point);
        game.wait(0.8f);
    }

    Game game;
};
