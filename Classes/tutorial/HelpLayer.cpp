/*
 * Shows the help pictures page by page and lets one of them grow to full size. HelpLayer::onEnter
 * builds the fixed parts and opens page 1; getPage then empties and refills the menu of pictures
 * and the layer of labels at every turn. Taps arrive in menuCallback, which tells them apart by
 * tag. enlarge grows the tapped menu item itself and lays a LookImage over the browser, whose
 * callback sends the item back to its place.
 */
#include "tutorial/HelpLayer.h"

#include "data/HelpBase.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

namespace {

// Tags of the menu items. All pictures share one, since enlarge works on the item it is handed.
enum Button { Return, Picture, Previous, Next };
constexpr const char* Texts = "plist/composite.plist";
constexpr Point Corner{-568, -320};
constexpr int Columns = 3;
constexpr int PageSize = 6;
constexpr float GridScale = 0.2f;
constexpr float GridLeft = 165;
constexpr float GridTop = 370;
constexpr Size Gap{60, 100};
constexpr float GrowSeconds = 0.5f;

void glide(Node* picture, Point to, float scale, int z) {
    picture->runAction(Action::together({Action::moveTo(GrowSeconds, to), Action::scaleTo(GrowSeconds, scale)}));
    // Takes effect at once, not at the end of the glide, so a growing picture covers its
    // neighbours from the start.
    picture->setZ(z);
}

}  // namespace

void HelpLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    addImageSprite(this, "composite/bg.jpg", {0, 0}, 0, false);
    addStrokeLabelAt(this, getPlistText(Texts, "help"), Color::White, 52, {-544, 276}, 2);
    labelLayer = Layer::create();
    labelLayer->setPosition(Corner);
    addChild(labelLayer, 12);
    entriesMenu = addStageMenu(12);

    HelpBase help;
    help.getCount();
    // Rounds up: 13 entries make (13 + 5) / 6 = 3 pages, and none make 0.
    pageCount = (help.count + PageSize - 1) / PageSize;
    CustomMenu* controls = addStageMenu(11);
    controls->addChild(createPngPressItem(this, "common/return", &HelpLayer::menuCallback, {1088, 592}), 0, Return);
    const auto addArrow = [&](const char* picture, Point point, float anchorX, Button tag) {
        CustomMenuItem* arrow = createMenuItem(this, picture, &HelpLayer::menuCallback);
        arrow->setAnchor({anchorX, 0.5f});
        arrow->setPosition(point);
        // With a single page the arrows would only lead back to it.
        arrow->setVisible(pageCount > 1);
        controls->addChild(arrow, 0, tag);
    };
    addArrow("draw/arrowleft.png", {155, 320}, 1, Previous);
    addArrow("draw/arrowright.png", {981, 320}, 0, Next);
    getPage(1);
}

void HelpLayer::getPage(int page) {
    this->page = page;
    entriesMenu->removeAllChildren();
    labelLayer->removeAllChildren();
    HelpBase help;
    help.getData(page);
    // The old page is already cleared here, so a page without entries stays blank, without a page
    // number.
    if (help.list.empty()) return;

    // One picture gives the cell size for the whole grid. At 1136 by 640 a cell would be 227.2 by
    // 128.
    const Size full = textures::getSize("composite/help/mainsence.jpg");
    const Size cell(full.width * GridScale, full.height * GridScale);
    for (int i = 0; i < int(help.list.size()); ++i) {
        // Whole division gives the row, the remainder the column: entry 4 stands in column 1 of
        // row 1, both counted from 0.
        const Point point(GridLeft + float(i % Columns) * (cell.width + Gap.width),
                          GridTop - float(i / Columns) * (cell.height + Gap.height));
        CustomMenuItem* item = createMenuItem(this, help.list[i].text("img_path"), &HelpLayer::menuCallback);
        item->setScale(GridScale);
        item->setAnchor({0, 0});
        item->setPosition(point);
        // A picture is read when it is first seen, and each would fill the screen: too much for one frame.
        item->setVisible(false);
        item->runAction(Action::sequence({Action::wait(0.04f * float(i)), Action::show()}));
        entriesMenu->addChild(item, 0, Picture);
        addCenteredStrokeLabel(labelLayer, help.list[i].text("help_title"), Color::White, 24,
                               point + Point(cell.width / 2, -20))
            ->setAnchor({0.5f, 1});
    }
    // The middle of the second column, so the footer is centred under the grid.
    const Point foot(GridLeft + 1.5f * cell.width + Gap.width, 45);
    addCenteredStrokeLabel(labelLayer, getPlistText(Texts, "showPage"), Color::White, 24, foot);
    addCenteredStrokeLabel(labelLayer, intToString(page), Color::White, 40, foot);
}

void HelpLayer::menuCallback(Node* item) {
    switch (item->getTag()) {
        case Return:
            return removeFromParent();
        case Picture:
            return enlarge(item);
        case Previous:
            // Turning wraps round: back from page 1 comes the last page, and on from the last
            // comes page 1.
            return getPage(page > 1 ? page - 1 : pageCount);
        case Next:
            return getPage(page < pageCount ? page + 1 : 1);
    }
}

void HelpLayer::enlarge(Node* item) {
    // The place is noted before the glide starts, as the item's position changes from then on. The
    // Ref keeps the item alive until the callback has run.
    const auto shrink = [picture = Ref<Node>(item), home = item->getPosition()] { glide(picture, home, GridScale, 0); };
    // The item's anchor is its lower left corner, so at {0, 0} and full scale it spreads from the
    // screen's corner.
    glide(item, {0, 0}, 1, 100);
    addChild(new LookImage(shrink), 20);
}

LookImage::LookImage(std::function<void()> callback) : callback(std::move(callback)) {
    // Has to be set before onEnter, which registers for touches with it.
    touchPriority = -190;
}

void LookImage::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    scheduleOnce(&LookImage::waitShow, GrowSeconds);
}

void LookImage::onTouchEnded(Touch*) {
    if (!ready) return;
    // A second tap during the way back must not start the glide again.
    ready = false;
    callback();
    // The layer stays until the picture is home, and so keeps touches from the browser while it
    // shrinks.
    runAction(Action::sequence({Action::wait(GrowSeconds), Action::removeSelf()}));
}
