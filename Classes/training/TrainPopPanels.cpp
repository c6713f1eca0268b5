// The layout of the training: the card's values on the right, and behind them the panels of the three tabs.

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "training/TrainPopLayer.h"

// Uncentered text starts at the point and grows to the right. The value labels need that:
// changeValShow takes their position plus their width as the end of the text.
StrokeLabel* TrainPopLayer::addText(Node* parent, const std::string& text, Color color, int size, Point point,
                                    bool centered) {
    return (centered ? addCenteredStrokeLabel : addStrokeLabelAt)(parent, text, color, size, point, 1);
}

// A menu of its own for each call, at the parent's origin, so that its items are placed in the
// parent's coordinates.
CustomMenu* TrainPopLayer::addMenu(Node* parent, int z) {
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    parent->addChild(menu, z);
    return menu;
}

void TrainPopLayer::createInfoPanel() {
    m_infomationPanel = Sprite::create("train/infomationbackground.png");
    m_infomationPanel->setPosition(0, -8.5f);
    // Above the tab panels, which have z 0, so that they lie behind it.
    addChild(m_infomationPanel, 1);
    m_skillLayer = Layer::create();
    m_infomationPanel->addChild(m_skillLayer, 2);
    // Holds nothing but the preview: clearUpValues removes all its children, so whatever has to
    // last belongs elsewhere. It sits at the panel's origin, which lets the preview use the
    // positions of the value labels directly.
    m_upValuesLayer = Layer::create();
    m_infomationPanel->addChild(m_upValuesLayer, 50);

    // Adds a caption and hands back the label for its value, blank until the card's values are
    // written. The rows are 35 apart, from 446 down to 271.
    const auto addValue = [this](const char* key, float y) {
        addText(m_infomationPanel, getText(key), CaptionColor, 20, {346, y}, true);
        return addText(m_infomationPanel, " ", Color::White, 20, {380, y}, false);
    };
    m_nameValue = addText(m_infomationPanel, " ", BaseInfo::colorLightBlue, 28, {395, 485}, true);
    m_qualityValue = addValue("quality", 446);
    m_starLevelValue = addValue("starLevel", 411);
    m_levelValue = addValue("level", 376);
    m_lifeValue = addValue("life", 341);
    m_attackValue = addValue("attack", 306);
    m_speedValue = addValue("speed", 271);
    m_tipLabel = addText(m_infomationPanel, " ", Green, 22, {410, 236}, true);
    // One above the preview layer, so that no arrow or new value covers the close button.
    addMenu(m_infomationPanel, 51)
        ->addChild(createPngPressItem(this, "common/close", &TrainPopLayer::cancelCallback, {541, 520}));
}

/// For stars or for skills: the material list comes between its head and its foot.
void TrainPopLayer::createUpgradePanel(MaterialPanel& panel, const std::string& prefix) {
    // Must have run for a tab before its material is shown: setMaterialsView hangs the list into
    // this layer, and flushMaterial writes to the count and consume labels. The prefix picks the
    // texts, so "star" would ask for "starCount" and "starInfo".
    panel.layer = Layer::create();
    panel.layer->setPosition(PanelPlace);
    panel.layer->setVisible(false);
    addChild(panel.layer, 0);
    // With this anchor the point is the lower left corner of the picture. The helper may hand back
    // null, hence the check before each use of its result.
    if (Sprite* background = addImageSprite(panel.layer, "train/upgradebackground.png", {-26, 19}, 0, false))
        background->setAnchor({0, 0});
    addImageSprite(panel.layer, "train/cardsbackground.jpg", {200, 315}, 0, false);

    StrokeLabel* caption = addText(panel.layer, getText(prefix + "Count"), CaptionColor, 22, {29, 526}, false);
    // The caption's width depends on its text, so what follows is placed from its end. A width of
    // 100 puts the end at 129, the count at 135 and the plus button at 179.
    const float end = 29 + caption->getSize().width;
    panel.count = addText(panel.layer, "0", Green, 22, {end + 6, 526}, false);
    panel.plusItem = createPngPressItem(this, "common/plus", &TrainPopLayer::menuCallBack, {end + 50, 526});
    addMenu(panel.layer, 2)->addChild(panel.plusItem, 0, BTN_SOURCES);

    addText(panel.layer, getText(prefix + "Info"), Green, 20, {200, 105}, true);
    addText(panel.layer, getText("consume"), CaptionColor, 22, {62, 66}, true);
    if (Sprite* coin = addImageSprite(panel.layer, "common/002.png", {120, 66}, 1, false)) coin->setScale(0.8f);
    panel.consume = addText(panel.layer, "0", Color::White, 22, {147, 66}, false);
    addConfirmButton(panel.layer, {302, 66}, 0.9f, 0.8f, 20);
}

// All three panels use the same tag, so BTN_CONFIRM alone does not tell which training is meant;
// that takes the current tab.
void TrainPopLayer::addConfirmButton(Node* panel, Point point, float scaleX, float scaleY, int textSize) {
    CustomMenuItem* button = createPngMenuItem(this, "train/button", &TrainPopLayer::menuCallBack, point);
    button->setScale(scaleX, scaleY);
    addMenu(panel, 2)->addChild(button, 0, BTN_CONFIRM);
    // A child of the panel instead of the button, so the button's uneven scale does not distort
    // it. z 3 keeps it above the menu at 2.
    addText(panel, getText("confirmUpgrade"), Color::White, textSize, point, true)->setZ(3);
}

void TrainPopLayer::createGoldUpgradePanel() {
    // At the same place as the two material panels and hidden like them; only one is meant to be
    // visible at a time.
    m_goldPanel = Layer::create();
    m_goldPanel->setPosition(PanelPlace);
    m_goldPanel->setVisible(false);
    addChild(m_goldPanel, 0);
    if (Sprite* background = addImageSprite(m_goldPanel, "train/upgradebackground.png", {-26, 19}, 0, false))
        background->setAnchor({0, 0});
    addImageSprite(m_goldPanel, "playerinfo/title.png", {131, 480}, 0, false);
    addText(m_goldPanel, getText("goldupgrade"), Color::White, 32, {131, 480}, true);

    addText(m_goldPanel, getText("moneytip"), CaptionColor, 26, {44, 414}, false);
    if (Sprite* bar = addImageSprite(m_goldPanel, "demontower/elvesfeed/experiencebar.png", {201, 355}, 0, false)) {
        bar->setScale(0.948f, 1.161f);
        bar->setOpacity(100);
    }
    addImageSprite(m_goldPanel, "common/010.png", {100, 358}, 1, false);
    m_levelGoldLabel = addText(m_goldPanel, " ", Color::White, 26, {135, 355}, false);

    addText(m_goldPanel, getText("levelUpgrade"), CaptionColor, 26, {44, 285}, false);
    addImageSprite(m_goldPanel, "demontower/elvesfeed/selectcount.png", {201, 225}, 0, false);
    // Reads as chosen levels / possible levels. Both numbers are centered, so they stay in their
    // places on either side of the slash when they get more digits.
    m_levelCountLabel = addText(m_goldPanel, "0", Color::White, 30, {125, 225}, true);
    addText(m_goldPanel, "/", Color::White, 30, {152, 225}, true);
    m_maxLevelLabel = addText(m_goldPanel, "0", Color::White, 30, {182, 225}, true);
    // The count buttons and the rule button share this menu and are told apart by their tags.
    CustomMenu* menu = addMenu(m_goldPanel, 2);
    const auto addButton = [&](const char* base, Point point, BTNSELECT tag) {
        menu->addChild(createPngMenuItem(this, base, &TrainPopLayer::menuCallBack, point), 0, tag);
    };
    addButton("store/minus", {73, 225}, BTN_MINUS);
    addButton("store/plus", {239, 225}, BTN_PLUS);
    addButton("store/max", {322, 225}, BTN_MAX);
    menu->addChild(
        createPngCaptionItem(this, "worldrank/myrank", &TrainPopLayer::menuCallBack, getText("Rule"), {310, 480}), 0,
        BTN_RULE);

    addText(m_goldPanel, getText("consume"), CaptionColor, 26, {75, 160}, true);
    // The icon that the resource bar shows for experience: levels are paid with it, whereas the
    // material panels show the one for gold.
    addImageSprite(m_goldPanel, "common/010.png", {145, 163}, 1, false);
    m_goldConsumeLabel = addText(m_goldPanel, " ", Color::White, 26, {180, 160}, false);
    addConfirmButton(m_goldPanel, {201, 83}, 1.5f, 1.2f, 30);
}

void TrainPopLayer::createUpgradeButtons() {
    // Needs m_infomationPanel, so createInfoPanel has to come first. The menu is kept as a member,
    // from which a tab's button can be reached by its tag.
    m_tabMenu = addMenu(m_infomationPanel, 0);
    const auto addTab = [this](const char* key, float x, BTNSELECT tag) {
        CustomMenuItem* tab = createPngMenuItem(this, "train/button", &TrainPopLayer::menuCallBack, {x, 46});
        tab->setScale(1, 0.75f);
        m_tabMenu->addChild(tab, 0, tag);
        // Beside the button, not in it, so that the flattening to 0.75 leaves the text alone.
        addText(m_infomationPanel, getText(key), Color::White, 20, {x, 46}, true);
    };
    addTab("goldUpgradeButton", 110, BTN_GOLD_UPGRADE);
    addTab("starUpgradeButton", 274, BTN_STAR_UPGRADE);
    addTab("skillUpgradeButton", 438, BTN_SKILL_UPGRADE);
}

void TrainPopLayer::createResourceBar() {
    Layer* bar = Layer::create();
    // Starts 1136 to the left of its place and slides in within 0.6 seconds. Its content is placed
    // around the bar's own origin and moves along.
    bar->setPosition(-1136, 288);
    addChild(bar, 2);
    if (Sprite* background = addImageSprite(bar, "train/gold.png", {0, 0}, 0, false)) background->setScale(9, 1);
    const auto addAmount = [bar](const char* icon, const char* key, float x) {
        // Takes the amount as it is now. Later changes have to be written to the labels, which is
        // why they are handed back and kept.
        StrokeLabel* label = createStrokeLabel(baseInfo.gameUserInfo.text(key), Color::White, 24, 2);
        layoutPairCentered(bar, {x, 0}, Sprite::create(icon), label, 6);
        return label;
    };
    m_goldLabel = addAmount("common/002.png", "game_gold", -150);
    m_expLabel = addAmount("common/010.png", "exp", 50);
    bar->runAction(Action::moveTo(0.6f, {0, 288}));
}
