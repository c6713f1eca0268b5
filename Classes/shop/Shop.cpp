/*
 * Runs the shop panel: it asks the server for a list of goods, lays out their cells a page at a
 * time and sends the purchase the player agrees to. Paging, building and asking all work on the
 * list that `shown` points to, so showList has to come before them. A tap on a cell reaches
 * selectGoods through menuCallback; the confirm box opened there answers through callMeBack. How
 * many are left is read from ShopService's stock and not from the list, so cells can be greyed
 * again without being rebuilt.
 */
#include "shop/Shop.h"

#include "data/ShopBase.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "events/ShowReward.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "platform/MobClickCpp.h"
#include "shop/ShopConfirmBox.h"
#include "shop/ShopService.h"
#include "training/ElvesSprite.h"

namespace {

constexpr Size WindowSize{810, 435};
/// The resource bar stays in sight above the panel.
constexpr float PanelDrop = 30;
// Tied to the three columns and two rows that createCells lays out; a change here needs a change
// there.
constexpr int PageSize = 6;
/// Pages are a screen apart, so that the next one is out of sight.
constexpr float PageDistance = 1136;
constexpr Color Greyed{96, 96, 96};
constexpr int Elf = 9;
/// Goods for VIP levels further away than this are not shown, nor what follows them.
constexpr int VipPreview = 3;

}  // namespace

Shop::Shop(MainLayer*) {
    touchPriority = -181;
}

// The order matters: the two layers, the highlight and the buttons must exist before the last line
// opens the normal list through its tab, because showList uses them all.
void Shop::onEnter() {
    enterPopup();
    shopInfo = ShopBase().getShopInfo();
    normal.kind = ShopService::NormalGoods;
    limited.kind = ShopService::LimitedGoods;
    normal.layer = Layer::create();
    limited.layer = Layer::create();
    // Held by a Ref, so it outlives removeFromParent while it moves from one cell to another.
    highlight = Sprite::create("common/smallshine.png");
    highlight->setScale(0.9f);
    addFrame();
    addMenuItem();
    notices::observe(this, &Shop::showSoldOut, ServiceBase::BookedNotice);
    // Asks again for the list in sight. If that is loaded already, getShopOk only greys what has
    // sold out.
    notices::observe(this, &Shop::getData, ServiceBase::LateNotice);
    enterAction(this);
    menuCallback(mainMenu->getChildByTag(NormalTab));
}

void Shop::addFrame() {
    Sprite* background = Sprite::create("shop/spbg.png");
    background->setPosition(0, -PanelDrop);
    addChild(background);
    if (Sprite* title = addImageSprite(background, "shop/shopword.png", {238, 493}, 0, false)) title->setAnchor({1, 1});
    const Point middle(background->getSize().width / 2, background->getSize().height / 2);
    addStrokeLabelAt(background, getDictText(baseInfo.textDict, "ReviewTime"), Color::White, 20,
                     middle + Point(120, 162 + PanelDrop), 0);

    scrollView = BarScrollView::create(WindowSize);
    scrollView->setDirection(BarScrollViewDirection::None);
    // Fingers do not scroll the pages; changePage moves the layer instead.
    scrollView->setTouchEnabled(false);
    scrollView->setPosition(-421, -295);
    addChild(scrollView);
}

void Shop::addMenuItem() {
    mainMenu = CustomMenu::create(touchPriority - 2);
    mainMenu->setPosition(0, 0);
    addChild(mainMenu, 10);
    auto press = &Shop::menuCallback;
    mainMenu->addChild(createPngPressItem(this, "common/close", press, {400, 205}), 0, CloseButton);
    mainMenu->addChild(createPngMenuItem(this, "shop/normal", press, {-150, 177}), 0, NormalTab);
    mainMenu->addChild(createPngMenuItem(this, "shop/limit", press, {25, 177}), 0, LimitTab);
    mainMenu->addChild(createPngMenuItem(this, "shop/leftarrow", press, {-468, -64}), 0, LeftArrow);
    mainMenu->addChild(createPngMenuItem(this, "shop/rightarrow", press, {443, -64}), 0, RightArrow);
    // Hidden, but still needed: showList finds both by tag and selects or unselects them.
    for (int tab : {NormalTab, LimitTab}) mainMenu->getChildByTag(tab)->setVisible(false);
}

void Shop::menuCallback(Node* button) {
    switch (button->getTag()) {
        case CloseButton:
            return exitAction(this);
        case NormalTab:
            return showList(normal);
        case LimitTab:
            return showList(limited);
        case LeftArrow:
            // Going past either end is harmless to ask for, since changePage ignores pages that do
            // not exist.
            return changePage(shown->page - 1);
        case RightArrow:
            return changePage(shown->page + 1);
        case GoodsCell:
            return selectGoods(static_cast<CustomMenuItem*>(button));
    }
}

// The lists

void Shop::showList(List& list) {
    shown = &list;
    // It points into the goods of the list that was shown before. Cleared, it keeps a confirm box
    // from buying something that is no longer in sight.
    selectedGoods = nullptr;
    highlight->removeFromParent();
    for (int tab : {NormalTab, LimitTab}) {
        // Selects the tab when both comparisons agree. For the limited list, LimitTab gives false
        // == false and is selected, while NormalTab gives true == false and is not.
        auto* button = static_cast<MenuItem*>(mainMenu->getChildByTag(tab));
        (tab == NormalTab) == (&list == &normal) ? button->select() : button->unselect();
    }
    scrollView->setContainer(list.layer);
    showArrow();
    if (!list.loaded) getData();
}

void Shop::getData() {
    ask(Asker::Screen, &Shop::getShopOk, &ShopService::getShop, shown->kind);
}

void Shop::getShopOk() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    List& list = *shown;
    // Cells keep indices into `goods` and selectedGoods keeps a pointer, so the goods of a loaded
    // list must not be replaced under them.
    if (list.loaded) return showSoldOut();  // all else stays as it was offered
    list.goods = ShopService::vresult;
    // An empty list of limited goods is asked for again the next time.
    list.loaded = &list == &normal || !list.goods.empty();
    list.built = 0;
    // Rounds up: 13 goods make 18 / 6 = 3 pages, and an empty list makes none.
    list.pageCount = int(list.goods.size() + PageSize - 1) / PageSize;
    // This drops the old menu with its cells, so `list.menu` has to be created anew below. The
    // layer itself stays, as the scroll view holds it.
    list.layer->removeAllChildren();
    list.layer->setSize(WindowSize);
    list.layer->setPosition(10, 0);
    list.menu = CustomMenu::create(touchPriority - 1);
    list.menu->setPosition(0, 0);
    list.layer->addChild(list.menu);
    showArrow();
    schedule(&Shop::createCells, 0.1f);
}

/// A page at a time.
void Shop::createCells() {
    // Runs every 0.1 seconds and goes on from `built`, which spreads the work of a long list. With
    // exactly six goods the first run builds them all and the second finds the end and stops the
    // timer.
    List& list = *shown;
    for (int i = 0; i < PageSize; ++i) {
        if (list.built == list.goods.size()) return unschedule(&Shop::createCells);
        const FieldMap& goods = list.goods[list.built];
        // A player of VIP level 2 still sees goods for level 5, as 5 - 3 is not above 2; the first
        // for level 6 ends the list.
        if (&list == &normal && goods.number("vip") - VipPreview > baseInfo.vipLevel) return endList();
        const int column = int(list.built % 3);
        const int row = int(list.built / 3 % 2);
        const int page = int(list.built / PageSize);
        // Index 10 is column 1, row 1 of page 1, counted from 0: x = 130 + 268 + 1136 = 1534, y =
        // 310 - 201 = 109.
        addCell(goods, {float(130 + 268 * column) + PageDistance * float(page), float(310 - 201 * row)});
        ++list.built;
    }
}

void Shop::endList() {
    unschedule(&Shop::createCells);
    // Counts only the cells that were built, so that the arrows do not lead to empty pages: 14
    // goods cut off after 7 go from 3 pages to 2.
    shown->pageCount = int(shown->built + PageSize - 1) / PageSize;
    showArrow();
}

void Shop::changePage(int page) {
    if (page < 1 || page > shown->pageCount) return;
    // Moves by the difference, so going forward shifts the layer left: from page 1 to 2 it is
    // -1136.
    shown->layer->runAction(Action::moveBy(0.2f, {PageDistance * float(shown->page - page), 0}));
    shown->page = page;
    showArrow();
}

void Shop::showArrow() {
    // An empty list has 0 pages but stands on page 1; with at least 1 as the last, both arrows are
    // grey.
    const int last = std::max(shown->pageCount, 1);
    mainMenu->getChildByTag(LeftArrow)->setColor(shown->page == 1 ? Greyed : Color::White);
    mainMenu->getChildByTag(RightArrow)->setColor(shown->page == last ? Greyed : Color::White);
}

// Buying

void Shop::selectGoods(CustomMenuItem* cell) {
    highlight->removeFromParent();
    highlight->setPosition(118, 114);
    cell->addChild(highlight, 10);
    // The cell's number is its index in `goods`, set by addCell.
    selectedGoods = &shown->goods[cell->itemNumber];
    // Sold out goods can be highlighted but not bought. A count below 0 means no limit and goes on
    // to the box.
    if (ShopService::countLeft(*selectedGoods) == 0) return;

    const FieldMap look = getLook(*selectedGoods);
    auto* box =
        new ShopConfirmBox(selectedGoods->text("propname"), selectedGoods->text("count"), selectedGoods->text("price"),
                           look.text("description"), look.text("equipment_pic"), selectedGoods->number("buytype"));
    box->target = this;
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 1);
}

void Shop::callMeBack(int choice) {
    // 0 is the box's yes. The selection may be gone by then if another list was shown meanwhile.
    if (choice != 0 || !selectedGoods) return;
    ask(Asker::Player, &Shop::buyGoodsOk, &ShopService::buyGoods, selectedGoods->text("count_id"));
}

// The stock was lowered when the reply was booked in ShopService::buyGoods; greying the cell is
// left to showSoldOut, which observes the notice.
void Shop::buyGoodsOk() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
    if (selectedGoods->number("card_type") == Elf) welcomeElf();
    umeng::MobClickCpp::buy(selectedGoods->text("count_id"), 1, selectedGoods->number("price"));
}

void Shop::showSoldOut() {
    for (const List* list : {&normal, &limited}) {
        // There is no menu until the list's first answer has come.
        if (!list->menu) continue;
        for (const Ref<Node>& child : list->menu->getChildren()) {
            // The cast and the index hold because addCell alone fills this menu, and only with
            // numbered cells.
            const auto* cell = static_cast<CustomMenuItem*>(child.get());
            if (ShopService::countLeft(list->goods[cell->itemNumber]) == 0) cell->itemNode->setColor(Greyed);
        }
    }
}

/// She rises from below, shows what she can do, and flies off to the town.
void Shop::welcomeElf() {
    // Without an elf there is no first entry to take the picture from.
    if (baseInfo.userElves.empty()) return;
    ElvesSprite* elf = ElvesSprite::create(baseInfo.userElves.begin()->second.text("elvesid"), 0, -1, false);
    elf->setPosition(0, -640);
    addChild(elf, 20);
    elf->waitSkill(0.3f);
    elf->showParticle();
    // The first move undoes the 640 she starts below; the last one carries her 1136 to the left
    // before she removes herself.
    elf->runAction(Action::sequence(
        {Action::moveBy(1, {0, 640}), Action::wait(0.8f), Action::moveBy(6, {-1136, 0}), Action::removeSelf()}));
}
