#pragma once

#include <functional>
#include <string>
#include <vector>

#include "MapTest.h"
#include "protocol/message.pb.h"
#include "world/RowList.h"

/// Velma on the world map, over which the test opens pop-ups by hand.
class PopupTest : public MapTest {
protected:
    PopupTest() {
        velma.comeFromTown();
        map = MapPlayer::getMap();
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
        return MapPlayer::find<Kind>();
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

    WorldLayer* map = nullptr;
};
