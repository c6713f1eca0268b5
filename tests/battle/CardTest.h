/*
 * Gives card tests a known baseInfo, ready-made cards and ways to look inside them. The
 * constructor sets the shared settings anew for each test, and the destructor empties what tests
 * add to. makeCard leaves a card unbuilt so that its fields can still be set, while addFighter
 * builds it on a lane.
 */
#pragma once

#include "battle/FrontCard.h"
#include "engine/base/Files.h"
#include "frame/session/BaseInfo.h"
#include "support/Folders.h"
#include "support/StageTest.h"

/// A player's cards, with the game's own pictures.
class CardTest : public StageTest {
protected:
    CardTest() {
        files::setAssetFolder(AssetFolder);
        baseInfo.fontName = "fz.ttf";
        baseInfo.preferSCardImages = true;
        baseInfo.battleSpeed = 1;
        baseInfo.showBreak = true;
        // Skill 8 has no "pic" on purpose: the tests need a skill without a picture.
        baseInfo.skillInfo = {{7, {{"name", "Battle Cry"}, {"pic", "cards/skill/7.png"}}}, {8, {{"name", "Rest"}}}};
    }
    ~CardTest() override {
        textures::removeAll();
        baseInfo.eventCards.clear();
        baseInfo.skillInfo.clear();
    }

    static FrontCard* makeCard(const std::string& cardId, int position = 1) {
        auto* card = new FrontCard(false, true);
        card->cardId = cardId;
        card->position = position;
        return card;
    }
    /// On its lane of the board.
    FrontCard* addFighter(const std::string& cardId, bool ownSide = true, int position = 1) {
        FrontCard* card = makeCard(cardId, position);
        // The lane stays at the origin, so a resting card is expected at Point().
        Layer* lane = Layer::create();
        lane->addChild(card);
        scene->addChild(lane);
        card->initBorderCard(ownSide, 0, false);
        return card;
    }
    static Sprite* bodyOf(const FrontCard* card) {
        return static_cast<Sprite*>(card->getChildByTag(FrontCard::PictureTag));
    }
};

inline int countPictures(const std::string& path, Node* in) {
    auto* sprite = dynamic_cast<Sprite*>(in);
    // The node itself counts too, not only its descendants.
    int count = sprite && sprite->getPath() == path;
    for (const Ref<Node>& child : in->getChildren()) count += countPictures(path, child);
    return count;
}
