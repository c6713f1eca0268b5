/*
 * Lets the player choose a count with plus, minus and max buttons and shows what it costs. The box
 * is built on entering; from then on menucallback checks each press, and setCount keeps the number
 * and both labels in step. Confirm passes the count on through answer, while Close leaves without
 * a word to the caller.
 */
#include "frame/dialogs/CustomBox.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr Color CaptionColor{255, 213, 115};

StrokeLabel* addText(Node* box, const std::string& text, Color color, Point point, int size = 24) {
    StrokeLabel* label = createStrokeLabel(text, color, size, size < 24 ? 1 : 2);
    label->setPosition(point);
    box->addChild(label, 2);
    return label;
}

}  // namespace

CustomBox::CustomBox(int maxCount, int unitPrice, int budget, int initialCount, Currency currency, int touchPriority)
    : m_currency(currency), m_count(initialCount), m_maxCount(maxCount), m_unitPrice(unitPrice), m_budget(budget) {
    this->touchPriority = touchPriority;
}

void CustomBox::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    createinterface();
}

void CustomBox::onEntered() {
    BaseLayer::onEntered();
    CreateShader();
    enterAction(this);
}

void CustomBox::createinterface() {
    if (Sprite* background = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) background->setScale(0.5f);
    addImageSprite(this, "demontower/elvesfeed/selectcount.png", {0, 0}, 1, false);

    CustomMenu* menu = addPopupMenu();
    // Gives back the button so that it can be scaled in the same line.
    auto addButton = [&](CustomMenuItem* button, Button tag) {
        menu->addChild(button, 0, tag);
        return button;
    };
    // One callback serves all the buttons, which it tells apart by their tags.
    auto press = &CustomBox::menucallback;
    addButton(createPngPressItem(this, "common/close", press, {208, 124}), Close)->setScale(0.8f);
    addButton(createPngPressItem(this, "button/btn", press, {120, -70}), Confirm)->setScale(0.8f);
    addButton(createPngMenuItem(this, "store/minus", press, {-130, 0}), Minus);
    addButton(createPngMenuItem(this, "store/plus", press, {40, 0}), Plus);
    addButton(createPngMenuItem(this, "store/max", press, {120, 0}), Max);

    addText(this, getPlistText("plist/draw.plist", "determine"), Color::White, {120, -70}, 18);
    addText(this, getPlistText("plist/train.plist", "levelUpgrade"), CaptionColor, {-120, 65});
    // Kept as a member, like the cost label, because setCount rewrites it; the maximum stays
    // fixed.
    m_countLabel = addText(this, intToString(m_count), Color::White, {-80, 0});
    addText(this, "/", Color::White, {-50, 0});
    addText(this, intToString(m_maxCount), Color::White, {-20, 0});
    addCost();
}

// The picture depends on the currency, and one that is neither Money nor Gold shows the bare
// number. The first cost comes from the initial count, so 3 at 50 each starts with 150.
void CustomBox::addCost() {
    addText(this, getPlistText("plist/train.plist", "consume"), CaptionColor, {-144, -70});
    if (m_currency == Currency::Money) addImageSprite(this, "common/010.png", {-75, -70}, 1, false);
    if (m_currency == Currency::Gold)
        if (Sprite* coin = addImageSprite(this, "task/gold.png", {-75, -70}, 1, false)) coin->setScale(0.5f);
    m_costLabel = addStrokeLabelAt(this, intToString(m_count * m_unitPrice), Color::White, 24, {-40, -70}, 2);
}

void CustomBox::menucallback(Node* button) {
    int remaining = getRemaining();
    switch (button->getTag()) {
        case Close:
            return exitAction(this);
        case Confirm:
            // Answers before the box begins to leave. The count can be 0 here, as Minus goes down
            // that far.
            answer(m_count);
            return exitAction(this);
        case Plus:
            // Reports a shortfall when nothing is left, even at the maximum, or when the rest does
            // not pay for one more: 60 left at a price of 100. At the maximum with something left,
            // Plus does nothing.
            if (remaining <= 0 || (m_count < m_maxCount && remaining < m_unitPrice)) return showShortfall();
            if (m_count < m_maxCount) setCount(m_count + 1);
            return;
        case Minus:
            if (m_count > 0) setCount(m_count - 1);
            return;
        case Max:
            // Takes as many as the whole budget pays for, up to the maximum: 950 at 200 each gives
            // 4 with a maximum of 10. A price of 0 goes straight to the maximum, which also avoids
            // dividing by 0. Unlike Plus, it shows no message when nothing is left.
            if (remaining > 0 && m_count < m_maxCount)
                setCount(m_unitPrice > 0 ? std::min(m_maxCount, m_budget / m_unitPrice) : m_maxCount);
            return;
    }
}

// Does not check the range; the callers keep the count between 0 and the maximum. Both labels must
// exist, so it cannot be used before createinterface.
void CustomBox::setCount(int count) {
    m_count = count;
    resetStrokeLabelText(m_countLabel, intToString(m_count));
    resetStrokeLabelText(m_costLabel, intToString(m_count * m_unitPrice));
}

void CustomBox::showShortfall() const {
    // These are keys into error.plist; whatever is not Gold takes the second.
    std::string key = m_currency == Currency::Gold ? "600" : "-1000";
    ErrorManage::showMsg(getPlistText("plist/error.plist", key));
}
