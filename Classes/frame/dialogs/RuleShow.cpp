/*
 * Shows a titled page of text that the player can scroll and close. onEnter adds the background,
 * the line, the close button and the title, and leaves the text to createScrollView, which
 * measures it before it sets up the view.
 */
#include "frame/dialogs/RuleShow.h"

#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr Size Window{635, 290};

}  // namespace

RuleShow::RuleShow(std::string title, std::string content) : title(std::move(title)), content(std::move(content)) {
    // A lower number hears touches earlier, so this page comes before a message box at -231.
    touchPriority = -240;
}

void RuleShow::onEnter() {
    enterPopup();
    addImageSprite(this, "story/bg.png", {0, 0}, 0, false);
    if (Sprite* line = addImageSprite(this, "story/line.png", {-10, 100}, 5, false)) line->setScale(12, 1);
    addPopupMenu(30)->addChild(createPngPressItem(this, "common/close", &RuleShow::menuCancelCallback, {404, 210}));
    addCenteredStrokeLabel(this, title, baseInfo.colorYellow, 48, {0, 145}, 10);
    createScrollView();
}

void RuleShow::createScrollView() {
    // The width is fixed and the height left open at 0, so the size measured afterwards can serve
    // as the size of the scrolled content.
    Label* text = createAlignedLabel(content, Color::Black, 20, {Window.width, 0}, Align::Left, VerticalAlign::Top);
    BarScrollView* view = BarScrollView::create(Window);
    view->setContentSize(text->getSize());
    view->setDirection(BarScrollViewDirection::Vertical);
    // At -242 the view hears a touch before the page itself at -240.
    view->setTouchPriority(touchPriority - 2);
    // Must follow setContentSize, as the range of offsets depends on how tall the text is.
    view->setContentOffset(view->minContainerOffset(), false);
    view->setPosition(-311, -221);
    view->addChild(text);
    addChild(view, 10);
}
