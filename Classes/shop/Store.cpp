/*
 * Runs the store screen in two forms: browsing the whole stock under tabs, or, in select mode,
 * listing equipment for a card group to choose from. onEnter loads the texts first, because the
 * buttons take captions from them, and makes the scroll view before showGoods fills it. A tap on a
 * cell reaches selectItem, which keeps the key and a copy of the row for the buttons to act on.
 * While browsing, a booking leads to updateGold, which rebuilds list and panel if the stock
 * differs from what was listed.
 */
#include "shop/Store.h"

#include "cards/CardGroupLayer.h"
#include "engine/base/Notices.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/EquipmentFacts.h"
#include "shop/SellEquipment.h"
#include "training/ElvesFeedLayer.h"

namespace {

/// Buttons count from the upper right corner of the screen.
constexpr Point Corner{568, 320};
constexpr Color NothingLeft{90, 90, 90};

}  // namespace

Store::Store(bool selectMode) : selectMode(selectMode) {
    touchPriority = BeforePanel;
}

Store::Store(std::string itemKey, bool selectMode, int touchPriority)
    : selectMode(selectMode), openItemId(std::move(itemKey)) {
    // The caller's priority counts in select mode alone; otherwise the argument is ignored. The
    // member needs "this->" because the parameter hides it.
    if (selectMode) this->touchPriority = touchPriority;
}

void Store::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    storeTexts = Dictionary::fromFile("plist/store.plist");
    initStore();
    addMenuItem();
    createScrollView();
    if (selectMode) {
        // openItemId is the key of the player's own row, but the panel wants the catalogue id, so
        // it is read from that row.
        equipInfoShow(findRow(baseInfo.userEquipments, openItemId).text("strEId"));
        showGoods(Equipment);
    } else {
        addTabItem();
        showTab(tabMenu->getChildByTag(AllItems));
        notices::observe(this, &Store::updateGold, ServiceBase::BookedNotice);
    }
}

void Store::initStore() {
    Sprite* background = Sprite::create("store/spbg.jpg");
    addChild(background);
    addImageSprite(background, selectMode ? "store/equipment.png" : "store/store.png", {90, 585}, 0, false);
    goldLabel = addAmount(background, "common/002.png", "game_gold", 326);
    moneyLabel = addAmount(background, "common/001.png", "game_money", 598);
    // Made once and moved from cell to cell by markCell. The Ref member keeps it alive while it
    // has no parent.
    shine = Sprite::create("common/smallshine.png");
    shine->setScale(1.2f);
}

StrokeLabel* Store::addAmount(Node* background, const std::string& icon, const std::string& amount, float x) {
    constexpr float y = 583;
    if (Sprite* sprite = addImageSprite(background, icon, {x, y}, 0, false)) {
        sprite->setAnchor({0, 0.5f});
        // The amount starts 20 beyond the icon: one 40 wide at 326 puts it at 386. Without a
        // picture it starts at x itself.
        x += sprite->getSize().width + 20;
    }
    return addStrokeLabelAt(background, baseInfo.gameUserInfo.text(amount), Color::White, 24, {x, y}, 0);
}

void Store::addMenuItem() {
    CustomMenu* menu = addPopupMenu();
    menu->setPosition(Corner);
    menu->addChild(createPngPressItem(this, "common/return", &Store::close, {-48, -48}));
    // Counted from Corner, this is 568 - 970 = -402 across and 320 - 560 = -240 up.
    sellButton = createPngCaptionItem(this, "store/btn", &Store::sellItem, storeTexts->getText("Sell"), {-970, -560});
    sellButton->setVisible(false);
    menu->addChild(sellButton, 0, SellButton);
    useButton = createPngMenuItem(this, "store/btn", &Store::useItem, {-801, -560});
    useButton->setVisible(false);
    menu->addChild(useButton, 0, UseButton);
    useCaption = addCenteredStrokeLabel(useButton, "", Color::White, 24,
                                        {useButton->getSize().width / 2, useButton->getSize().height / 2}, 1);
}

void Store::addTabItem() {
    tabMenu = addPopupMenu();
    tabMenu->setPosition(Corner);
    constexpr std::pair<const char*, STORE_ENUM_> tabs[] = {
        {"store/all", AllItems}, {"store/exc", Vouchers}, {"store/equip", Equipment}, {"store/sprite", Fruit}};
    float y = -202;
    for (const auto& [picture, tab] : tabs) {
        CustomMenuItem* button = createPngMenuItem(this, picture, &Store::showTab, {-118, y});
        tabMenu->addChild(button, 0, tab);
        y -= button->getSize().height;
    }
}

void Store::showTab(Node* tab) {
    auto* button = static_cast<MenuItem*>(tab);
    tabMenu->setSelectedItem(button);
    button->select();
    // Cleared before the list is rebuilt, or addCell would mark the old selection again under the
    // new tab.
    isMarked = false;
    showGoods(STORE_ENUM_(tab->getTag()));
}

void Store::selectItem(Node* cell) {
    markCell(cell);
    // Has to be set before equipInfoShow, which looks up the count of a fruit by this key.
    selectedKey = static_cast<CustomMenuItem*>(cell)->itemId;
    selected = findRow(itemList, selectedKey);
    showButtons();
    equipInfoShow(selected.text("strEId"));
}

void Store::markCell(const Node* cell) {
    isMarked = true;
    shine->removeFromParent();
    shine->setPosition(cell->getPosition() + Point(-2.5f, 2.5f));
    contentLayer->addChild(shine, 10);
}

void Store::showButtons() {
    const int type = selected.number("nType");
    const bool fruit = !selectMode && type == ItemType::ElfFruit;
    // A fruit also needs an elf to eat it: three fruits and no elf still give a grey button, as
    // does a voucher with count 0.
    const bool usable = selected.number("nCount") > 0 && (!fruit || !baseInfo.userElves.empty());
    sellButton->setVisible(fruit);
    useButton->setVisible(selectMode || type != ItemType::Gear);
    // Beside the sell button at -970 it stands at -801; alone it moves to -888, about halfway
    // between.
    useButton->setPosition(fruit ? -801 : -888, -560);
    useButton->setColor(selectMode || usable ? Color::White : NothingLeft);
    resetStrokeLabelText(useCaption, storeTexts->getText(selectMode ? "Select" : "Use"));
}

void Store::useItem() {
    if (selectMode) {
        if (auto* deck = dynamic_cast<CardGroupLayer*>(getParent())) deck->selectEquipment(selectedKey);
        // Comes last, since leaving the parent may destroy this object, and selectedKey is still
        // needed above.
        removeFromParent();
    } else if (selected.number("nType") == ItemType::ElfFruit) {
        feed();
    } else if (selected.number("nCount") > 0) {
        baseInfo.nextSceneAction = selected.number("strEId");
        FactorManage::switchScene(NextScene::Draw);
    }
}

void Store::feed() {
    if (baseInfo.userElves.empty())
        addChild(new CustomMessageBox(storeTexts->getText("NoElves")), 1000);
    else
        addChild(new ElvesFeedLayer(touchPriority, ElvesFeedLayer::Inventory), 110);
}

void Store::sellItem() {
    addChild(new SellEquipment(selectedKey, selected.text("strEId"), selected.text("nCount"), selected.text("nType"),
                               touchPriority - 3),
             101);
}

void Store::updateGold() {
    resetStrokeLabelText(goldLabel, baseInfo.gameUserInfo.text("game_gold"));
    resetStrokeLabelText(moneyLabel, baseInfo.gameUserInfo.text("game_money"));
    // The whole stock is compared, not just the open tab. A booking that moved only gold leaves
    // list and scroll position alone.
    if (knownItems != getItems()) reviewShow();
}

/// Nothing is offered any more of what has been used up. Vouchers are always there.
void Store::reviewShow() {
    // Taken from the current stock, as itemList keeps the old counts until showGoods runs below.
    selected = findRow(getItems(), selectedKey);
    // getVoucherCount gives "" for ids outside 701 to 706. So voucher 702 with count "0" stays on
    // show, while a fruit eaten down to 0 loses its buttons and panel.
    if (selected.number("nCount") > 0 || !getVoucherCount(stringToInt(selectedKey)).empty()) {
        showButtons();
        equipInfoShow(selected.text("strEId"));
    } else {
        sellButton->setVisible(false);
        useButton->setVisible(false);
        equipInfoShow("");
    }
    // Read before showGoods, which puts in a new container and starts it from the top.
    const float scrolled = scrollView->getScrolled();
    showGoods(currentTab);
    scrollView->setScrolled(scrolled);
}
