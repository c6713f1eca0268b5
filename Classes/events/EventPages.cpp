// The page of the chosen event, and where its buttons lead.

#include <vector>

#include "engine/stage/Action.h"
#include "events/EventLayer.h"
#include "events/EventRanking.h"
#include "events/EventRule.h"
#include "events/MonthRule.h"
#include "events/PageText.h"
#include "events/RewardCycle.h"
#include "events/SevenDay.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "home/TotalRank.h"
#include "shop/RechargeValue.h"

namespace {

// Also the room kept for the buttons under a long text.
constexpr float LineHeight = 36;
constexpr float ButtonY = 24;
constexpr int OverEvents = -140;

// One button of a page. The default x of 180 is the middle of the page, whose content is 360 wide.
struct PageButton {
    /// The event that it is about.
    enum About { Itself, ItsPart, NoEvent };

    const char* captionKey;
    EventLayer::BTN_SELECT_ tag;
    float x = 180;
    float scaleX = 0.7f;
    About about = Itself;
};

// A kind that is not named here gets no buttons, and its text then keeps no room for them.
std::vector<PageButton> getButtons(RewardCycle kind) {
    switch (kind) {
        case RewardCycle::Points:
            return {{"Reward7", EventLayer::Rules, 60, 0.6f},
                    {"EventRank", EventLayer::Ranking, 180, 0.6f},
                    {"RankLook", EventLayer::Rules, 300, 0.6f, PageButton::ItsPart}};
        case RewardCycle::Goals:
            return {{"AllInfo", EventLayer::Rules}};
        case RewardCycle::SevenDays:
            return {{"AllInfo", EventLayer::SevenDays}};
        case RewardCycle::Calendar:
            return {{"AllInfo", EventLayer::Calendar}};
        case RewardCycle::World1:
        case RewardCycle::World2:
        case RewardCycle::World3:
            return {{"Go", EventLayer::WorldMap}};
        case RewardCycle::DemonHunt:
            return {{"Go", EventLayer::DemonHunt}};
        case RewardCycle::Announcement:
            return {{"Go", EventLayer::Nowhere}};
        case RewardCycle::FirstRecharge:
            return {{"Pay", EventLayer::Recharge}};
        case RewardCycle::Places:
            return {{"EventRank", EventLayer::PlaceRules, 100, 0.7f, PageButton::NoEvent},
                    {"AllInfo", EventLayer::PlaceRules, 260}};
        case RewardCycle::Stories:
            return {{"AllInfo", EventLayer::StoryRules}};
        case RewardCycle::Recharges:
            return {{"AllInfo", EventLayer::RechargeRules}};
        default:
            return {};
    }
}

}  // namespace

void EventLayer::showContent(int index) {
    const FieldMap& event = events[index];
    const std::vector<PageButton> buttons = getButtons(RewardCycle(event.number("reward_cycle")));
    Node* pageLayer = pageView->getContainer();
    // Takes away the text, buttons and captions of the page shown before.
    pageLayer->removeAllChildren();
    const float height = addDialogLabel(event.text("description"), buttons.empty() ? 0 : LineHeight, {247, 200, 139});

    // Where the page lies once the pop-up stands.
    const Rect window(pageView->getPosition() + Point(568, 320), pageView->getViewSize());
    CustomMenu* menu = CustomMenu::create(touchPriority - 1, window);
    menu->setPosition(0, 0);
    pageLayer->addChild(menu, 10);
    Layer* captionLayer = Layer::create();
    pageLayer->addChild(captionLayer, 15);
    for (const PageButton& button : buttons) {
        // NoEvent leaves the id empty, which menuCallback takes as the sign to open the ranking of
        // all players.
        std::string id = button.about == PageButton::Itself ? event.text("event_id") : "";
        if (button.about == PageButton::ItsPart) {
            id = findRow(childEvents, event.text("event_id")).text("event_id");
            // An event without a part simply lacks this button; the others keep their places.
            if (id.empty()) continue;
        }
        // The reward cycle is that of the chosen event even when the id belongs to its part, so
        // EventRule words the part's rules after the parent's kind.
        createCButton(menu, captionLayer, {button.x, ButtonY}, button.tag, button.captionKey, id,
                      event.text("reward_cycle"), button.scaleX);
    }

    pageView->setContentSize({360, height + 10});
    // The first line lies at the top of the content, so the smallest offset opens the page at its
    // beginning. It depends on the content size, which has to be set first.
    pageView->setContentOffset({0, pageView->minContainerOffset().y}, false);
}

void EventLayer::createCButton(CustomMenu* menu, Layer* captionLayer, Point position, BTN_SELECT_ tag,
                               const std::string& captionKey, const std::string& firstText,
                               const std::string& secondText, float scaleX) {
    CustomMenuItem* item = createPngMenuItem(this, "draw/drawbtn", &EventLayer::menuCallback, position);
    // These two texts travel with the button: menuCallback hands them to the page that it opens,
    // as the event's id and its reward cycle.
    item->itemId = firstText;
    item->itemValue = secondText;
    item->setScale(scaleX, 0.9f);
    menu->addChild(item, 0, tag);
    // The caption lies on a layer of its own above the menu, so the button's uneven scale does not
    // distort it. It is fitted to the width that the button has after scaling, less 10, so the
    // scale has to be set before.
    shrinkToWidth(
        addCenteredStrokeLabel(captionLayer, getDictText(eventTexts, captionKey), Color::White, 24, position, 10),
        item->getBoundingBox().width - 10);
}

/// A short text still fills the window, so that the buttons stand at its lower edge.
float EventLayer::addDialogLabel(const std::string& text, float bottomSpace, Color color) {
    constexpr size_t FullPage = 10;
    const std::vector<std::string> lines = breakPageText(text);
    float height = float(FullPage + 1) * LineHeight;
    // Up to 9 lines give the fixed 11 * 36 = 396, of which 9 lines use 324 and leave 72 for the
    // buttons. From 10 lines on the height follows the text: 12 lines with buttons need 432 + 36 +
    // 6 = 474, without them 432.
    if (lines.size() >= FullPage) height = float(lines.size()) * LineHeight + (bottomSpace > 0 ? bottomSpace + 6 : 0);

    float y = height;
    for (const std::string& line : lines) {
        Label* label = addLabelAt(pageView->getContainer(), line, color, 22, {0, y}, 0);
        // Anchored at the upper left, so each line hangs down from y and the first starts at the
        // very top of the page.
        label->setAnchor({0, 1});
        shrinkToWidth(label, pageView->getViewSize().width);
        label->setVisible(false);
        // Every line waits equally long, so the text appears as a whole and not line by line.
        label->runAction(Action::sequence({Action::wait(0.2f), Action::show()}));
        y -= LineHeight;
    }
    return height;
}

// Rows, page buttons and the close button all end here, and the tag decides. Nowhere has no case,
// so a button with that tag does nothing.
void EventLayer::menuCallback(CustomMenuItem* item) {
    const std::string& eventId = item->itemId;
    switch (item->getTag()) {
        case Row:
            return choose(list->getRow(item->itemNumber), item->itemNumber);
        case Close:
            return exitAction(this);
        case Calendar:
            return cover(new MonthRule(false));
        case Recharge:
            RechargeValue::open();
            return exitAction(this);
        case DemonHunt:
        case WorldMap:
            return FactorManage::switchScene(NextScene::World);
        case PlaceRules:
            // With an event id the button opens the rules of that event, like the cases below.
            if (eventId.empty()) return cover(new TotalRank(-135, false));
            [[fallthrough]];
        case Rules:
        case StoryRules:
        case RechargeRules:
            return cover(new EventRule(eventId, item->itemValue, OverEvents));
        case Ranking:
            return cover(new EventRanking(eventId));
        case SevenDays:
            return cover(new SevenDay(eventId, OverEvents));
    }
}

void EventLayer::cover(BasicPopLayer* popup) {
    // The new pop-up becomes a sibling above this one, which is not closed but remembered as the
    // pop-up before it.
    popup->previousPopup = this;
    getParent()->addChild(popup, 100);
}
