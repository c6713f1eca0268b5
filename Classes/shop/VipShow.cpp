/*
 * Shows one page of text per VIP level, with arrows to turn the pages. onEnter makes title, arrows
 * and scroll view first, because showPage writes into all of them. Each turn goes through
 * showPage, which keeps page number, texts and arrow colours in step.
 */
#include "shop/VipShow.h"

#include <algorithm>

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"

namespace {

// Also the highest number for which showPage asks for a text: keys run from "vip1" to "vip15".
constexpr int LastPage = 15;
constexpr Color NoMorePages{96, 96, 96};
constexpr Size ContentSize{500, 280};

}  // namespace

void VipShow::onEnter() {
    enterPopup();
    texts = Dictionary::fromFile("plist/vip.plist");
    if (Sprite* background = addImageSprite(this, "story/bg.png", {0, 0}, 0, false)) background->setScale(0.8f, 1);
    if (Sprite* line = addImageSprite(this, "story/line.png", {-10, 100}, 5, false)) line->setScale(10, 1);
    title = addCenteredStrokeLabel(this, "", baseInfo.colorYellow, 48, {0, 145}, 10);
    addButtons();
    createScrollView();
    // Level 0 opens page 1 and level 4 page 5; at 15 the minimum keeps it on page 15 instead of
    // 16.
    showPage(std::min(baseInfo.vipLevel + 1, LastPage));
}

void VipShow::addButtons() {
    CustomMenu* menu = addPopupMenu(30);
    menu->addChild(createPngPressItem(this, "common/close", &VipShow::close, {316, 210}));
    leftArrow = createPngMenuItem(this, "shop/leftarrow", &VipShow::menuCallBack, {-403, -20});
    rightArrow = createPngMenuItem(this, "shop/rightarrow", &VipShow::menuCallBack, {390, -20});
    menu->addChild(leftArrow);
    menu->addChild(rightArrow, 1);
}

void VipShow::createScrollView() {
    BarScrollView* view = BarScrollView::create({ContentSize.width, 290});
    view->setContentSize(ContentSize);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setTouchPriority(touchPriority - 2);
    view->setPosition(-245, -221);
    addChild(view, 10);

    content = createAlignedLabel("", Color::Black, 20, ContentSize, Align::Left, VerticalAlign::Top);
    view->addChild(content);
    view->setContentOffset({0, view->minContainerOffset().y}, false);
}

void VipShow::menuCallBack(Node* arrow) {
    const int page = m_page + (arrow == leftArrow ? -1 : 1);
    // A grey arrow can still be tapped, so a step to page 0 or 16 is dropped here.
    if (page >= 1 && page <= LastPage) showPage(page);
}

void VipShow::showPage(int page) {
    m_page = page;
    const std::string level = intToString(page);
    resetStrokeLabelText(title, texts->getText("title") + " " + level + " " + texts->getText("titletq"));
    content->setText(texts->getText("vip" + level));
    leftArrow->setColor(page == 1 ? NoMorePages : Color::White);
    rightArrow->setColor(page == LastPage ? NoMorePages : Color::White);
}
