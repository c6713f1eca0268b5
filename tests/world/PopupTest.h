#pragma once

#include <string>
#include <vector>

#include "MapTest.h"
#include "frame/widgets/RowList.h"
#include "protocol/message.pb.h"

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

    /// Seen or not, in the order of their making.
    static std::vector<Node*> findPictures(const std::string& path, Node* in) {
        return stage::collect(stage::isPicture(path), in);
    }
    /// Null until it is made.
    static Node* getRow(Node* popup, int index) { return stage::find<RowList>(popup)->getRow(index); }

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
