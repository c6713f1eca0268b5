// How goods look in the shop.

#include "data/EquipmentBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/NumberSprite.h"
#include "shop/Discount.h"
#include "shop/Shop.h"
#include "shop/ShopConfirmBox.h"
#include "shop/ShopService.h"

namespace {

// The "card_type" whose goods have a look of their own, each by its "goods_id".
constexpr int Equipment = 10;
constexpr Color SoldOut{96, 96, 96};
constexpr Size CellTextSize{225, 180};

StrokeLabel* addText(Node* parent, const std::string& text, Color color, Point point) {
    return addCenteredStrokeLabel(parent, text, color, 24, point, 10);
}

}  // namespace

/// "equipment_pic", a whole path, and "description".
FieldMap Shop::getLook(const FieldMap& goods) const {
    // Other goods share one look for each card type, taken from shopInfo.
    if (goods.number("card_type") != Equipment) return findRow(shopInfo, goods.text("card_type"));
    FieldMap look = EquipmentBase().getEquipmentByID(goods.text("goods_id"));
    // Equipment rows name the picture without its ending; adding it here gives callers a whole
    // path in both cases.
    look["equipment_pic"] += ".png";
    return look;
}

void Shop::addCell(const FieldMap& goods, Point point) {
    CustomMenuItem* cell = createPngPressItem(this, "common/itemback", &Shop::menuCallback, point + Point(4, 0));
    // createCells raises `built` only after this returns, so it is still the index of these goods.
    // selectGoods and showSoldOut rely on it.
    cell->itemNumber = int(shown->built);
    shown->menu->addChild(cell, 0, GoodsCell);

    const bool soldOut = ShopService::countLeft(goods) == 0;
    const Color shade = soldOut ? SoldOut : Color::White;
    // Kept in the cell so that showSoldOut can grey the picture later.
    cell->itemNode = Sprite::create(getLook(goods).text("equipment_pic"));
    cell->itemNode->setPosition(68, 58);
    cell->itemNode->setColor(shade);
    if (Sprite* frame = addImageSprite(cell, "common/itemfront.png", {120, 113}, 1, false)) {
        frame->setScale(0.9f);
        frame->addChild(cell->itemNode);
    }
    if (Sprite* plate = addImageSprite(cell, "shop/moneyframe.png", {116, 35}, 0, false)) {
        plate->setColor(shade);
        if (Sprite* icon =
                addImageSprite(plate, ShopConfirmBox::getCurrencyPicture(goods.number("buytype")), {30, 35}, 0, false))
            icon->setColor(shade);
    }
    addCellTexts(goods, point, soldOut);
}

void Shop::addCellTexts(const FieldMap& goods, Point point, bool soldOut) {
    Node* sheet = Node::create();
    sheet->setSize(CellTextSize);
    // The texts are no children of the cell but lie in the list's layer, above the menu, so they
    // need the cell's point themselves.
    sheet->setPosition(point);
    shown->layer->addChild(sheet, 1);

    if (Sprite* bar = addImageSprite(sheet, "common/itemtitle.png", {118, 180}, 2, false)) bar->setScale(0.9f);
    StrokeLabel* name = addText(sheet, goods.text("propname"), Color::White, {114, 180});
    const Color shade = soldOut ? SoldOut : Color::White;
    // Anchored at its right edge, so the count ends at x = 165 however many digits it has.
    addText(sheet, goods.text("count"), shade, {165, 70})->setAnchor({1, 0});
    addText(sheet, goods.text("price"), shade, {120, 36});

    if (goods.number("vip") > 0) {
        NumberSprite* vip = NumberSprite::create();
        vip->createByNum(goods.number("vip"), "V", "lv", 64, 12, false);
        vip->showLeft();
        vip->setScale(0.35f);
        // Follows the width of the name: one that is 100 wide puts the badge at x = 180.
        vip->setPosition(name->getSize().width / 2 + 130, 180);
        sheet->addChild(vip, 15);
    }
    // A discount of 0 means none, and no badge is added.
    if (const int percent = goods.number("discount")) addDiscount(sheet, percent, {42, 122}, -30, 5);
}
