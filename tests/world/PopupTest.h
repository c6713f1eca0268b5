#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "support/Game.h"
#include "world/RowList.h"
#include "world/WorldLayer.h"

/// A player on the world map, over which the test opens pop-ups by hand.
class PopupTest : public testing::Test {
protected:
    PopupTest() {
        game.launch();
        game.signIn();
        FactorManage::switchScene(NextScene::World);
        game.step();
        game.waitForScene(int(NextScene::World));
        game.wait(1);
        map = find<WorldLayer>();
        while (Node* notice = find<BasicPopLayer>()) notice->removeFromParent();
    }

    /// Until it stands and has had its answer.
    template <class Popup>
    Popup* open(Popup* popup) {
        map->addChild(popup, 310);
        settle();
        return popup;
    }
    void settle() { game.wait(1.2f); }

    template <class Kind>
    static Kind* find() {
        return dynamic_cast<Kind*>(stage::find([](Node* node) { return dynamic_cast<Kind*>(node) != nullptr; }));
    }
    static void collect(Node* node, const std::function<bool(Node*)>& fits, std::vector<Node*>& found) {
        if (fits(node)) found.push_back(node);
        for (const Ref<Node>& child : node->getChildren()) collect(child, fits, found);
    }
    /// Seen or not, in the order of their making.
    static std::vector<Node*> findPictures(const std::string& path, Node* in) {
        std::vector<Node*> found;
        collect(
            in,
            [&](Node* node) { return dynamic_cast<Sprite*>(node) && static_cast<Sprite*>(node)->getPath() == path; },
            found);
        return found;
    }
    /// Null until it is made.
    static Node* getRow(Node* popup, int index) {
        auto* view = stage::find([](Node* node) { return dynamic_cast<BarScrollView*>(node) != nullptr; }, popup);
        return static_cast<BarScrollView*>(view)->getContainer()->getChildByTag(index);
    }

    void tapIn(Node* popup, const std::string& picture) {
        Node* button = stage::findPicture(picture, popup);
        ASSERT_TRUE(button) << picture << " is not among\n" << Game::getTexts();
        game.tap(button);
        settle();
    }
    void tapTextIn(Node* popup, const std::string& text) {
        Node* button = stage::findText(text, popup);
        ASSERT_TRUE(button) << text;
        game.tap(button);
        settle();
    }
    /// Reads the message that must be there, and closes it.
    void dismissMessage() {
        Node* box = find<CustomMessageBox>();
        ASSERT_TRUE(box) << Game::getTexts();
        tapIn(box, "common/close.png");
    }
    int countRequests(int service, int command) { return int(game.server.getRequests(service, command).size()); }

    Game game;
    WorldLayer* map = nullptr;
};
