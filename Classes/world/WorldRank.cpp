/*
 * Builds a background, a close button and the tabs, where a tap merely moves the pressed look. As
 * a pop-up over another, it leaves the map's control alone.
 */
#include "world/WorldRank.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "world/RankKind.h"

WorldRank::WorldRank() : WorldPopLayer(-129, Over::Popup) {}

void WorldRank::onEnter() {
    WorldPopLayer::onEnter();
    if (Sprite* background = addImageSprite(this, "rank/spbg.png", {0, 0}, 0, false)) background->setScale(0.85f);
    addStageMenu(20)->addChild(createPngPressItem(this, "common/close", &WorldRank::close, {913, 514}));
    addMenuItem();
}

void WorldRank::addMenuItem() {
    // Kept in a field because menuCallback() needs the menu to find the tab held before.
    kindMenu = addStageMenu(20);
    addRankTabs(kindMenu, 152, this, &WorldRank::menuCallback);
}
