/*
 * Shows one offer with its picture, count, description and price, and passes the player's consent
 * to the opener. The texts are handed over at construction and drawn in onEnter, so the box needs
 * neither the goods row nor the shop's tables while it is open. Closing just leaves; buying leaves
 * and then calls the target. The purchase itself is the target's business.
 */
#include "shop/ShopConfirmBox.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

const char* ShopConfirmBox::getCurrencyPicture(int currencyKind) {
    // Every kind but 1 gets the second picture. Static, because the cells of the shop show the
    // same icons without a box.
    return currencyKind == 1 ? "common/001.png" : "common/002.png";
}

ShopConfirmBox::ShopConfirmBox(std::string name, std::string count, std::string price, std::string description,
                               std::string picture, int currencyKind)
    : goodsName(std::move(name)),
      goodsCount(std::move(count)),
      goodsPrice(std::move(price)),
      goodsDescription(std::move(description)),
      goodsPicture(std::move(picture)),
      currencyKind(currencyKind) {
    touchPriority = PagePriority;
}

void ShopConfirmBox::onEnter() {
    enterPopup();
    Sprite* background = Sprite::create("shop/spbgbug.png");
    addChild(background);
    addGoods(background);
    CustomMenu* menu = addStageMenu();
    menu->addChild(createPngPressItem(this, "common/close", &ShopConfirmBox::close, {731, 566}));
    menu->addChild(createPngPressItem(this, "shop/buy", &ShopConfirmBox::buy, {568, 100}));
    enterAction(this);
}

void ShopConfirmBox::addGoods(Node* background) {
    const Point middle(background->getSize().width / 2, background->getSize().height / 2);
    addCenteredStrokeLabel(background, goodsName, Color::White, 36, middle + Point(0, 200));

    if (Sprite* frame = addImageSprite(background, "common/itemfront.png", middle + Point(-35, 95), 0, false)) {
        addImageSprite(frame, goodsPicture, {68, 58}, 0, false);
        // A child of the frame, so the count goes missing along with it if the frame's picture
        // cannot be made.
        addStrokeLabelAt(frame, "X " + goodsCount, Color::White, 24, {145, 45}, 0);
    }
    StrokeLabel* description =
        createAlignedStrokeLabel(goodsDescription, {255, 255, 0}, 24, {290, 120}, Align::Left, VerticalAlign::Center);
    description->setPosition(middle + Point(0, -25));
    background->addChild(description);

    if (Sprite* plate = addImageSprite(background, "shop/moneybuyframe.png", middle + Point(0, -140), 0, false)) {
        if (Sprite* icon = addImageSprite(plate, getCurrencyPicture(currencyKind), {25, 25}, 0, false))
            icon->setScale(1.64f);
        addStrokeLabelAt(plate, goodsPrice, Color::White, 36, {90, 25}, 0);
    }
}

void ShopConfirmBox::buy() {
    // A further tap while the box is on its way out must not buy a second time.
    if (closed) return;
    exitAction(this);
    // The target is a weak reference: if the opener has gone, nobody is told and nothing is
    // bought.
    if (target) target->callMeBack(0);
}
