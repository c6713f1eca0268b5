/*
 * Asks the player to agree to a price, and decides what to offer at the moment the box enters the
 * stage. If gold is short, it shows an error and takes itself away before any content is built.
 * Otherwise it draws the box and then a menu whose first button confirms or leads to recharging,
 * depending on canPay. Confirming and closing share one handler that tells them apart by tag, so
 * the tags given in onEnter must match those tested there.
 */
#include "frame/dialogs/CustomConfirmBoxMoney.h"

#include "engine/draw/Sprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/RechargeValue.h"

namespace {

enum Button { Confirm, Close, Recharge };
constexpr int NotEnoughGold = 600;
// Shared by the confirm and the recharge button, since a box gets one or the other.
constexpr Point FirstButton{182, -115};

void place(Node* box, Node* part, Point point) {
    part->setAnchor({0, 0});
    part->setPosition(point);
    box->addChild(part, 1);
}

}  // namespace

CustomConfirmBoxMoney::CustomConfirmBoxMoney(std::string title, std::string text, int price, Currency currency,
                                             int touchPriority)
    : m_title(std::move(title)), m_text(std::move(text)), m_price(price), m_currency(currency) {
    this->touchPriority = touchPriority;
}

// Owning exactly the price is enough: 50 owned pays for 50, 49 does not.
bool CustomConfirmBoxMoney::canPay() const {
    return getOwned(m_currency) >= m_price;
}

void CustomConfirmBoxMoney::onEnter() {
    if (m_currency == Currency::Gold && !canPay()) {
        // Enters by way of the plain layer, because a box that leaves at once needs none of the
        // pop-up's set-up.
        BaseLayer::onEnter();
        ErrorManage::showErrorMsg(NotEnoughGold);
        return removeFromParent();
    }
    enterPopup();
    addContent();
    CustomMenu* menu = addPopupMenu();
    if (canPay())
        menu->addChild(createPngPressItem(this, "common/sure", &CustomConfirmBoxMoney::okMenuItemCallback, FirstButton),
                       0, Confirm);
    else
        menu->addChild(
            createPngPressItem(this, "common/recharge", &CustomConfirmBoxMoney::addMenuItemCallback, FirstButton), 0,
            Recharge);
    menu->addChild(createPngPressItem(this, "common/close", &CustomConfirmBoxMoney::okMenuItemCallback, {247, 105}), 0,
                   Close);
    enterAction(this);
}

void CustomConfirmBoxMoney::addContent() {
    Sprite* box = Sprite::create("common/messagebox.png");
    addChild(box);
    float middle = box->getSize().height / 2;
    place(box, createStrokeLabel(m_title, Color::White, 24, 2), {130, middle + 40});
    StrokeLabel* text = createStrokeLabel(m_text, Color::White, 24, 2);
    place(box, text, {130, middle - 15});
    // The icon follows the measured text: a text 200 wide puts the icon at 130 + 200 + 10 = 340
    // and the price at 395.
    float x = 130 + text->getSize().width + 10;
    place(box, Sprite::create(m_currency == Currency::Gold ? "common/002.png" : "common/001.png"), {x, middle - 20});
    place(box, createStrokeLabel(intToString(m_price), Color::White, 24, 2), {x + 55, middle - 15});
}

void CustomConfirmBoxMoney::okMenuItemCallback(Node* button) {
    // Runs before the closing starts and passes the box itself, not the button that was pressed.
    if (button->getTag() == Confirm) consume(this);
    exitAction(this);
}

void CustomConfirmBoxMoney::addMenuItemCallback() {
    RechargeValue::open();
}
