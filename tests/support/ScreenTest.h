#pragma once

#include <gtest/gtest.h>

#include "engine/text/Keyboard.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

/// A player who is signed in, on a screen that shows nothing yet.
class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        game.launch();
        game.signIn();
        changeScreen(NextScene::Guild);
        game.wait(1);
    }

    /// While the old one fades. What the new one shows by itself goes.
    Node* changeScreen(NextScene next) {
        FactorManage::switchScene(next);
        game.step();
        FactorManage::getScene()->removeAllChildren();
        screen = Layer::create();
        screen->setPosition(568, 320);
        FactorManage::getScene()->addChild(screen);
        return screen;
    }

    /// In the place of what stood there.
    void type(Point box, const std::string& text) {
        game.tap(box);
        for (int i = 0; i < 30; ++i) keyboard::backspace();
        keyboard::type(text);
    }

    Game game;
    Node* screen = nullptr;
};
