// What stands around the list of cards: buttons, tabs and counts, and what differs with the picker's type.

#include "cards/CardSelect.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr float SaleRow = 504;
// The order must match the pictures in createFilterButtons, which pairs the two by index. Each tag
// needs its button there, since the loops over this list use the child they find without a null
// test.
constexpr int TabTags[] = {CardSelect::AllTab, CardSelect::HeroTab, CardSelect::FrontTab, CardSelect::BackTab};

}  // namespace

// Builds the parts that stay for the picker's whole life. What differs with the type goes into
// panel.layer, which initShow empties and fills again. addButtons must run before addSaleRow,
// because the grade buttons are put into panel.menu.
void CardSelect::initCard() {
    clear();
    panel.background = Sprite::create("bg/blank.png", {-468, -281, 937, 562});
    panel.background->setPosition(20, 0);
    addChild(panel.background);
    panel.layer = Layer::create();
    addChild(panel.layer, -1);

    panel.container = Layer::create();
    panel.scrollView = BarScrollView::create({586, 472}, panel.container);
    panel.scrollView->setDirection(BarScrollViewDirection::Vertical);
    panel.scrollView->setTouchPriority(touchPriority - 2);
    panel.background->addChild(panel.scrollView, 2);

    addButtons();
    createFilterButtons();
    addSaleRow();
    schedule(&CardSelect::createCard);
}

void CardSelect::addButtons() {
    panel.menu = CustomMenu::create(touchPriority - 1);
    panel.menu->setPosition(0, 0);
    panel.background->addChild(panel.menu, 2);
    // Both buttons share one callback; initShow decides which of them is seen.
    const auto add = [&](const std::string& picture, Point point) {
        CustomMenuItem* button = createPngPressItem(this, picture, &CardSelect::cancelMenuItemCallback, point);
        panel.menu->addChild(button);
        return button;
    };
    panel.returnButton = add("cardgroup/return", {580, 520});
    panel.returnButton->setScale(0.9f);
    panel.closeButton = add("common/close", {908, 530});
}

void CardSelect::createFilterButtons() {
    panel.filterMenu = CustomMenu::create(touchPriority - 1);
    panel.filterMenu->setPosition(0, 0);
    panel.background->addChild(panel.filterMenu, 3);
    const char* const pictures[] = {"cardgroup/all", "cardgroup/hero", "cardgroup/front", "cardgroup/back"};
    // The buttons stand 90 apart from the top down, at heights 400, 310, 220 and 130.
    for (int i = 0; i < 4; ++i)
        panel.filterMenu->addChild(
            createPngMenuItem(this, pictures[i], &CardSelect::menuCallback, {-38, 400.f - 90 * i}), 0, TabTags[i]);
    changeSelectStatus(AllTab);
}

void CardSelect::showTabs(bool visible) {
    for (int tab : TabTags) panel.filterMenu->getChildByTag(tab)->setVisible(visible);
}

// All tabs are released before the chosen one is pressed, so just one looks selected. The tab must
// be one of TabTags.
void CardSelect::changeSelectStatus(int tab) {
    for (int tag : TabTags) static_cast<MenuItem*>(panel.filterMenu->getChildByTag(tag))->unselect();
    auto* chosen = static_cast<MenuItem*>(panel.filterMenu->getChildByTag(tab));
    panel.filterMenu->setSelectedItem(chosen);
    chosen->select();
}

/// Prices, and what is said of the choice, above the list.
void CardSelect::addSaleRow() {
    Node* parent = panel.background;
    panel.materialIcon = addImageSprite(parent, "common/002.png", {630, SaleRow}, 1, false);
    panel.goldIcon = addImageSprite(parent, "common/010.png", {620, SaleRow}, 1, false);
    // An icon can be null, so it is tested here and again in showSaleRow.
    for (Node* icon : {panel.materialIcon, panel.goldIcon})
        if (icon) icon->setScale(0.8f);
    panel.goldLabel = addStrokeLabelAt(parent, "0", Color::White, 24, {657, SaleRow}, 1);
    panel.countLabel = addStrokeLabelAt(parent, "0 / 0", Color::White, 24, {535, SaleRow}, 1);
    panel.countLabel->setAnchor({0.5f, 0.5f});
    panel.groupCaption =
        addStrokeLabelAt(parent, getDictText(baseInfo.textDict, "CurrentGroup"), Color::White, 24, {50, 510}, 1);
    panel.groupCaption->setVisible(false);

    const char* const captions[] = {"SelectGLCard", "SelectRHCard"};
    // The index in panel.grades is the colour level less one: SelectBButton belongs to grades[0],
    // and selectMenuItemCallback turns it back into level 1.
    const int tags[] = {SelectBButton, SelectAButton};
    for (int i = 0; i < 2; ++i) {
        const float x = i == 0 ? 85 : 285;
        auto& grade = panel.grades[i];
        grade.button =
            createPngPressItem(this, "common/selectborder", &CardSelect::selectMenuItemCallback, {x, SaleRow});
        grade.button->setScale(0.9f);
        panel.menu->addChild(grade.button, 0, tags[i]);
        // This mark is more than a picture: its visibility is the on or off state that
        // selectMenuItemCallback reads and turns round.
        grade.check = Sprite::create("common/select.png");
        grade.check->setPosition(x, SaleRow + 4);
        parent->addChild(grade.check, 3);
        grade.caption = addStrokeLabelAt(parent, getDictText(baseInfo.textDict, captions[i]), Color::White, 24,
                                         {x + 35, SaleRow + 1}, 1);
    }
    panel.tipLabel = addStrokeLabelAt(parent, "  ", {255, 255, 0}, 22, {60, 508}, 1);
    panel.rateLabel = addStrokeLabelAt(parent, "  ", {0, 255, 0}, 22, {450, 508}, 1);
    showSaleRow();
}

// Fits the row to the type. The gold label serves both selling and training with materials, with a
// different icon beside it. The grade marks are cleared in every case, so each grade starts as not
// selected.
void CardSelect::showSaleRow() {
    const bool selling = type == Sale;
    const bool training = type == Material;
    for (auto& grade : panel.grades) {
        grade.button->setVisible(selling);
        grade.caption->setVisible(selling);
        grade.check->setVisible(false);
    }
    if (panel.goldIcon) panel.goldIcon->setVisible(selling);
    if (panel.materialIcon) panel.materialIcon->setVisible(training);
    panel.goldLabel->setVisible(selling || training);
    panel.countLabel->setVisible(selling);
}

void CardSelect::initShow(int) {
    // Before initCard has run there is no layer, and nothing to show.
    if (!panel.layer) return;
    panel.layer->removeAllChildren();
    // These three pointed to things inside the layer that has just been emptied. They are cleared
    // so that nobody follows them, as a type without its own panel does not set them again;
    // hideOrShowDirector, for one, tests the button for null.
    panel.skillLayer = nullptr;
    panel.canUseLabel = nullptr;
    panel.actionButton = nullptr;
    changeSelectStatus(currentTab);
    panel.closeButton->setVisible(type == Sale || type == Browse || type == Material);
    panel.returnButton->setVisible(type == Place);
    showTabs(type != Loading && type != Place);
    // The other types, such as Browse and Material, have no extra panel and get by with the shared
    // parts set above.
    switch (type) {
        case Loading:
            return showLoadingPanel();
        case Place:
            return showPlacePanel();
        case Sale:
            return showSalePanel();
        case Training:
            return showTrainingPanel();
    }
}

// The clip rectangle and the size and place of the scroll view belong together, so each panel sets
// them in one call. A new panel with another layout has to give all three.
void CardSelect::setFrame(Rect clip, Size window, Point point) {
    clipRect = clip;
    panel.scrollView->setViewSize(window);
    panel.scrollView->setPosition(point);
}

void CardSelect::addPanelPicture(const std::string& path, Point point, float scaleX) {
    // The picture lies behind the rest of the layer and is stretched in width only. If it can't be
    // loaded, the panel goes without it.
    if (Sprite* picture = addImageSprite(panel.layer, path, point, -1, false)) picture->setScale(scaleX, 1);
}

StrokeLabel* CardSelect::addPanelCaption(const std::string& key, Point point) {
    return addStrokeLabelAt(panel.layer, getDictText(trainTexts, key), Color::White, 22, point, 0);
}

/// How many cards there are to choose from.
void CardSelect::addCanUse(Point point) {
    // The number starts 4 to the right of the caption, whose width depends on the text in the
    // dictionary. A caption 60 wide at x 280 puts it at 344.
    const float width = addPanelCaption("CanUse", point)->getSize().width;
    panel.canUseLabel = addStrokeLabelAt(panel.layer, "0", Color::White, 22, point + Point(width + 4, 0), 0);
}

// The menu is a child of panel.layer, so it goes when initShow empties the layer. The button is
// also kept as actionButton, which is where the red dot is set when no card is named.
void CardSelect::createOneButton(int tag, const std::string& key, Point point) {
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(-448, -284);
    panel.layer->addChild(menu);
    panel.actionButton = createPngCaptionItemSized(this, "train/button", &CardSelect::menuCallback,
                                                   getDictText(trainTexts, key), point, 30);
    panel.actionButton->setScale(0.8f);
    menu->addChild(panel.actionButton, 0, tag);
}

void CardSelect::showLoadingPanel() {
    changeTouchPriority(touchPriority);
    setVisible(true);
    if (Sprite* spinner = addImageSprite(panel.layer, "common/loading.png", {}, 0, true))
        spinner->runAction(Action::forever(Action::rotateTo(2, 720)));
    // The veil lies at -1 and the spinner at 0, so the spinner turns in front of the darkened
    // screen.
    Sprite* veil = Sprite::create("effects/white.png");
    veil->setScale(17.75f, 12);
    veil->setColor(Color::Black);
    veil->setOpacity(150);
    panel.layer->addChild(veil, -1);
}

void CardSelect::showPlacePanel() {
    setFrame({546, 26, 584, 460}, {586, 458}, {38, 3});
    addPanelPicture("cardgroup/cardselect1.jpg", {-124, -22}, 1.04f);

    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(-448, -282);
    panel.layer->addChild(menu);
    panel.actionButton = createPngCaptionItemSized(this, "button/levelup", &CardSelect::menuCallback,
                                                   getDictText(trainTexts, "OneUp"), {120, 490}, 22);
    menu->addChild(panel.actionButton, 0, LevelUpButton);

    // The skill layer follows the caption with a gap of 24: for a caption 50 wide it starts at
    // -170, where the caption's end is at -194.
    const float width = addPanelCaption("Skill", {-244, 210})->getSize().width;
    panel.skillLayer = Layer::create();
    panel.skillLayer->setPosition(-220 + width, 210);
    panel.layer->addChild(panel.skillLayer, 1);
    addCanUse({0, 210});
    // Comes last, when the skill layer and the count label made above exist.
    changeUsedCard(currentTab);
}

void CardSelect::showSalePanel() {
    setFrame({165, 46, 541, 472}, {586, 472}, {45, 8});
    addPanelPicture("cardgroup/cardselectbackgroup.png", {8, 0}, 1);
    addPanelPicture("common/goldbg.jpg", {313, 2}, 1.06f);
    createOneButton(SellButton, "Sell", {750, 50});
    // The player may never look: the list comes with `showCard`.
}

void CardSelect::showTrainingPanel() {
    setFrame({195, 26, 541, 472}, {586, 472}, {45, 8});
    addCanUse({280, 228});
    createOneButton(UpgradeButton, "Upgrade", {770, 50});
    // Unlike the sale panel, this one asks for the list at once; the frame and the count label are
    // set up before that.
    showCard();
}
