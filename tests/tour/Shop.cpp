// Buying, paying, and what lies in store.

#include "shop/Shop.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "platform/ChannelDialog.h"
#include "shop/RechargeValue.h"
#include "shop/SelectEquipment.h"
#include "shop/Store.h"
#include "tour/Tour.h"

namespace {

// The popup becomes a child of the current scene's screen layer, so a scene with a child tagged
// ScreenTag must be showing before this is called.
void open(Tour& tour, BaseLayer* popup, const std::string& name) {
    FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(popup, 500);
    tour.game.wait(2);
    tour.stop(name);
}

void tapAndWait(Game& game, Node* button, float seconds = 0.8f) {
    game.tap(button);
    game.wait(seconds);
}

/// The uppermost close button.
void closeTop(Game& game) {
    // The search serves as a walk over the stage: the condition is never true, so it goes on past
    // each match, and `last` ends up as the close button that was visited last.
    Node* last = nullptr;
    stage::find([&](Node* node) {
        auto* sprite = dynamic_cast<Sprite*>(node);
        if (sprite && sprite->getPath() == "common/close.png") last = sprite;
        return false;
    });
    tapAndWait(game, last);
}

void tourGoods(Tour& tour) {
    Game& game = tour.game;
    auto* shop = new Shop(nullptr);
    open(tour, shop, "shop");
    tapAndWait(game, stage::findText("Knight Voucher")->getParent());
    tour.stop("shop-goods");
    game.tapPicture("shop/buy.png");
    game.wait(1);
    tour.stop("shop-bought");
    tapAndWait(game, stage::findTag(Shop::RightArrow, shop));
    tour.stop("shop-second-page");
    closeTop(game);
}

void tourPayment(Tour& tour) {
    Game& game = tour.game;
    // The game's own copy and the server's world get the same 180, so that both sides agree before
    // the recharge popup is opened.
    baseInfo.buyMoney = 180;
    game.server.visit([](World& world) { world.boughtMoney = 180; });
    open(tour, new RechargeValue, "recharge");
    game.tapPicture("shop/vipbtn.png");
    game.wait(0.8f);
    tour.stop("vip-privileges");
    for (int page = 0; page < 12; ++page) game.tapPicture("shop/rightarrow.png");
    tour.stop("vip-most-privileges");
    closeTop(game);
    game.tapPicture("shop/rechargeframe.png");
    game.step();
    tour.stop("payment");
    ChannelDialog::getOpen()->answer(true);
    game.wait(1);
    tour.stop("payment-on-its-way");
    // The thanks come in a message box, which stop() would report as a fault. The permission
    // covers a single stop, so it is given after payment-on-its-way and right before the picture
    // that needs it.
    tour.expectError();
    game.waitForText("Thank you! Your gems have arrived.");
    game.wait(0.6f);
    tour.stop("payment-arrived");
    closeTop(game);
    game.tapPicture("common/return.png");
    game.wait(0.8f);
}

void tourStore(Tour& tour) {
    Game& game = tour.game;
    open(tour, new Store(false), "store");
    game.tapPicture("equipment/6/202.png");
    game.wait(0.3f);
    tour.stop("store-voucher");
    game.tapPicture("store/equip.png");
    game.wait(0.5f);
    game.tapPicture("equipment/6/302.png");
    game.wait(0.3f);
    tour.stop("store-equipment");
    game.tapPicture("store/sprite.png");
    game.wait(0.5f);
    game.tapPicture("equipment/6/1.png");
    game.wait(0.3f);
    tour.stop("store-fruit");
    game.tapText("Sell");
    game.wait(0.8f);
    game.tapPicture("store/plus.png");
    game.wait(0.2f);
    tour.stop("store-sale");
    game.tapPicture("store/btn2.png");
    game.wait(1.5f);
    tour.stop("store-sold");
    game.tapPicture("common/return.png");
    game.wait(0.8f);
    // Takes the last key in userEquipments, so the sale above must leave at least one piece of
    // equipment.
    open(tour, new SelectEquipment(baseInfo.userEquipments.rbegin()->first, -129), "equipment-choice");
    game.tap(Point(180, 440));
    game.wait(0.5f);
    tour.stop("equipment-details");
    game.tap(Point(568, 320));
    game.tapPicture("common/return.png");
}

}  // namespace

// The three parts play in one game and share baseInfo, so each closes what it opened before the
// next one puts its own popup on the same screen.
void tourShop(Tour& tour) {
    tourGoods(tour);
    tourPayment(tour);
    tourStore(tour);
}
