/*
 * Builds the frame that the arena's full-screen pages share, and turns stage coordinates into
 * those of a page whose origin is the stage's middle.
 */
#include "arena/ArenaPage.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

void ArenaPage::enterPage(const std::string& background, const std::string& title, Point titlePoint) {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    addImageSprite(this, background, {0, 0}, 0, false);
    if (Sprite* words = addImageSprite(this, title, titlePoint, 0, false)) words->setAnchor({0, 0.5f});
    // Pages add their own buttons to this menu, so they call `enterPage` first.
    topMenu = addStageMenu();
    topMenu->addChild(createPngPressItem(this, "common/return", &ArenaPage::close, {1088, 592}));
}

RowList* ArenaPage::addList(Rect window) {
    // Half of the 1136 by 640 stage is taken off: a window at (0, 15) starts at (-568, -305).
    RowList* list = RowList::create({window.x - 568, window.y - 320, window.width, window.height}, touchPriority);
    list->reach = 0;
    addChild(list, 1);
    return list;
}

Size ArenaPage::getPitch(const std::string& rowPicture) {
    constexpr float RowGap = 10;
    const Size row = textures::getSize(rowPicture);
    return {row.width, row.height + RowGap};
}
