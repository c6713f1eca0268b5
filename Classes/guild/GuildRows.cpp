// What the three lists of the guild hall have in common.

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/NumberSprite.h"
#include "guild/GuildLayer.h"

namespace {

constexpr float NameX = 125;
/// Leaves room for the VIP level behind it.
constexpr float NameRoom = 170;

/// What can be seen of the list that a row stands in, on the stage.
Rect findWindow(Node* row) {
    // Climbs from the row to the nearest list around it. Without one the result is an empty
    // rectangle, so a row must hang in its list before addRowMenu is called for it.
    for (Node* node = row; node; node = node->getParent())
        if (auto* list = dynamic_cast<BarScrollView*>(node)) return list->getStageBox();
    return {};
}

}  // namespace

/// In the place of the tab's old one, with all that it held.
Sprite* GuildLayer::addPanel(Layer* tab, float y) {
    // The tag keeps each tab at one panel. Pointers to nodes in the old panel must not be used
    // after this call; getMembersCallback reads the scroll position beforehand for that reason.
    tab->removeChildByTag(PanelTag);
    Sprite* panel = Sprite::create("guild/showbg.png");
    panel->setPosition(0, y);
    tab->addChild(panel, 200, PanelTag);
    return panel;
}

// The height follows from the number of rows alone, before any exists: ten rows at a rowPitch of
// 120 give 1200, no rows give 0. addRow relies on the same count.
Layer* GuildLayer::createContainer(size_t rows) const {
    Layer* container = Layer::create();
    container->setSize({rowSize.width, float(rows) * rowPitch});
    return container;
}

// Makes a scrolling view as large as that of the guild list, whose size it borrows, so scrollView
// has to exist already.
BarScrollView* GuildLayer::showRows(Node* panel, Point point, Layer* container) {
    BarScrollView* view = BarScrollView::create(scrollView->getViewSize(), container);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setDelegate(this);
    view->setTouchPriority(touchPriority - 2);
    view->setPosition(point);
    panel->addChild(view, 2);
    // Offset 0 would show the lower end, where the last rows are; the smallest offset shows the
    // first ones.
    view->setContentOffset({0, view->minContainerOffset().y}, false);
    return view;
}

/// The first row is the top one.
Sprite* GuildLayer::addRow(Node* container, int index, int count) const {
    Sprite* row = Sprite::create("guild/row.png");
    // Heights count upwards, so the index is turned round. With 3 rows and a rowPitch of 120 the
    // middles lie at 300, 180 and 60. A count that differs from the container's would shift every
    // row.
    row->setPosition(rowSize.width / 2, (float(count - index) - 0.5f) * rowPitch);
    container->addChild(row, 10, index);
    return row;
}

void GuildLayer::addPlayer(Sprite* row, const FieldMap& player) const {
    FrontCard* card = rowParts::createHead(player.text("card_id"));
    card->setAnchor({0, 0.5f});
    card->setPosition(25, rowPitch / 2);
    row->addChild(card);

    const float y = rowPitch * 0.75f - 4;
    StrokeLabel* name = addStrokeLabelAt(row, player.text("username"), Color::White, 24, {NameX, y}, 0);
    // Done before the VIP level is placed, since that goes 20 beyond the right edge of the name as
    // it is after shrinking.
    shrinkToWidth(name, NameRoom);
    // Returns early, so whatever is added below this line appears for players with a VIP level
    // only.
    if (player.number("vip") <= 0) return;
    NumberSprite* vip = NumberSprite::create();
    vip->createByNum(player.number("vip"), "V", "lv", 64, 12, false);
    vip->setScale(0.35f);
    vip->showLeft();
    vip->setPosition(name->getBoundingBox().right() + 20, y);
    row->addChild(vip);
}

/// Its buttons can be pressed where the list shows them.
CustomMenu* GuildLayer::addRowMenu(Node* row) const {
    // The visible area is taken once, when the menu is made. The list must therefore have its
    // final place on the stage before its rows are built, as getAllGuildsCallback and showRows see
    // to.
    CustomMenu* menu = CustomMenu::create(touchPriority - 1, findWindow(row));
    menu->setPosition(0, 0);
    row->addChild(menu, 1);
    return menu;
}

// The caption is a key for text(), not the words themselves. The tag says what the button does,
// and findRowButton searches by it together with the itemId that the caller sets afterwards.
CustomMenuItem* GuildLayer::addRowButton(Node* menu, const char* caption, float x, Button tag) {
    CustomMenuItem* button = createPngCaptionItemSized(this, "worldrank/myrank", &GuildLayer::menuCallBack,
                                                       text(caption), {x, rowPitch / 2}, 20);
    menu->addChild(button, 0, tag);
    return button;
}

// Uses the same picture as the row buttons, so it can take the place of one. If the picture cannot
// be had, the row stays without a mark.
void GuildLayer::addAppliedMark(Node* row, Point point) const {
    Sprite* mark = addImageSprite(row, "worldrank/myrank.png", point, 0, false);
    if (!mark) return;
    addCenteredStrokeLabel(mark, text("Applyed"), Color::White, 20,
                           {mark->getSize().width / 2, mark->getSize().height / 2});
}

// Goes down through the whole tree below the tab and returns the first match, or null. Hidden
// buttons are found too. Tag and id must both fit, as the id alone does not tell a button to join
// from the one that leads to the own guild.
CustomMenuItem* GuildLayer::findRowButton(Node* tab, Button tag, const std::string& id) {
    for (const Ref<Node>& child : tab->getChildren()) {
        auto* button = dynamic_cast<CustomMenuItem*>(child.get());
        if (button && button->getTag() == tag && button->itemId == id) return button;
        if (CustomMenuItem* found = findRowButton(child, tag, id)) return found;
    }
    return nullptr;
}
