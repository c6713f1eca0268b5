/*
 * Fills a scrolling list with one button per server in baseInfo.serverList and closes when one is
 * chosen or another touch arrives. Each row carries its address and name, so selectService can
 * report and store them without looking at the list again.
 */
#include "login/SelectService.h"

#include "data/SetupBase.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

static constexpr const char* RowPicture = "login/sinput";
static constexpr int VisibleRows = 5;

void SelectService::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    const int count = int(baseInfo.serverList.size());
    // Nothing to choose from, so the layer leaves before it builds a view.
    if (count == 0) return removeFromParent();

    // This sprite is made just to measure the row picture, which sets the size of the view.
    const Size row = Sprite::create(std::string(RowPicture) + ".png")->getSize();
    const float height = VisibleRows * row.height;
    BarScrollView* view = BarScrollView::create({row.width, height});
    view->setTouchPriority(touchPriority - 1);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setContentSize({row.width, count * row.height});
    // Starts at the top of the list, where the first server is.
    view->setContentOffset({0, view->minContainerOffset().y}, false);
    view->setPosition(-120, -55 - height / 2);

    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    for (int i = 0; i < count; ++i) menu->addChild(createRow(i, row));
    view->addChild(menu);
    addChild(view);
    // Taken after the view has been added, since its place on the stage depends on its parents.
    menu->clipRect = view->getStageBox();
    enterAction(this);
}

CustomMenuItem* SelectService::createRow(int index, Size size) {
    const FieldMap& server = baseInfo.serverList[index];
    const bool current = server.text("ip") == baseInfo.gameServerHost;
    // Heights count from the bottom: of 8 servers, the first sits at 7.5 rows and the last at 0.5.
    const float y = (baseInfo.serverList.size() - index - 0.5f) * size.height;
    CustomMenuItem* row = createPngMenuItem(this, RowPicture, &SelectService::selectService, {size.width / 2, y});
    shrinkToWidth(addCenteredStrokeLabel(row, server.text("name"), current ? baseInfo.colorYellow : Color::White, 24,
                                         {size.width / 2, size.height / 2}, 1),
                  NameRoom);
    row->itemId = server.text("ip");
    row->itemValue = server.text("name");
    return row;
}

void SelectService::selectService(CustomMenuItem* row) {
    if (entering) return;  // the rows open under the finger that has asked for them
    // The target is held weakly and may be gone; the choice is stored all the same.
    if (m_target) m_target->callMeBack(row->itemId, row->itemValue.c_str());
    SetupBase().setSetup("service", row->itemId);
    exitAction(this);
}

bool SelectService::onTouchBegan(Touch*) {
    exitAction(this);
    return true;
}
