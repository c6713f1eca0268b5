#pragma once

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Folders.h"
#include "support/Stage.h"

/// A launched game on an empty scene of its own, with nothing drawn: for tests of widgets and pop-ups.
class GameStage : public testing::Test {
protected:
    GameStage() {
        files::setAssetFolder(AssetFolder);
        Director::get().setDesignSize({1136, 640});
        baseInfo.setStartValues();
        FactorManage::switchScene(NextScene::Guild);
        scene = FactorManage::getScene();
        scene->removeAllChildren();
    }
    ~GameStage() override {
        scene = nullptr;
        Director::get().clear();
    }

    /// Over the middle of the scene, until it stands.
    template <class PopUp>
    PopUp* open(PopUp* popUp) {
        popUp->setPosition(568, 320);
        scene->addChild(popUp, 100);
        stage::stepSeconds(0.5f);
        return popUp;
    }
    static void tapPicture(const std::string& path) {
        Node* picture = stage::findPicture(path);
        ASSERT_TRUE(picture) << path;
        stage::tap(picture);
    }

    WritableFolder folder;
    Ref<BasicScene> scene;
};
