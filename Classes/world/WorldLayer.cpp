/*
 * Builds the world screen and switches it between three views: the map, a zone and the boss.
 * Entering stacks the layers first, then fills them with menus and labels, and creates the map
 * last, since each step uses what earlier ones made; the zones are asked for only once the scene
 * has entered. From then on changeButtonState matches layers and buttons to the view, reading the
 * visibility of the zone's layer. Touches steer the player's figure, and notices from the services
 * redraw the parts they concern.
 */
#include "world/WorldLayer.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/stage/Touch.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ChatCheck.h"
#include "home/ConsumeService.h"
#include "home/ResourceLayer.h"
#include "login/PlayerInfo.h"
#include "shop/RechargeValue.h"
#include "shop/ShopService.h"
#include "tutorial/GameHelp.h"
#include "tutorial/GuideLayer.h"
#include "world/People.h"

namespace {

// The lowest level at which placeBottomRow shows the search button.
constexpr int SearchVipLevel = 4;

Layer* addLayer(Node* parent, int z, bool visible) {
    Layer* layer = Layer::create();
    layer->setVisible(visible);
    parent->addChild(layer, z);
    return layer;
}

int getNewPlayerSeconds() {
    // What was left at login less the time since: 600 at login is 500 after 100 seconds. Zero or
    // less means that it is over.
    return int(baseInfo.loginClockTime - clockSeconds() + std::max(0, baseInfo.gameUserInfo.number("skill_time")));
}

}  // namespace

WorldLayer::WorldLayer() : BaseLayer(true) {}

WorldLayer::~WorldLayer() = default;

void WorldLayer::guide(int touchPriority, int z, Node* place) {
    // One lesson at a time. The tag is also how canFight and guideAfterBattle find it.
    if (getChildByTag(GuideLayer::Tag)) return;
    // A lesson called for while onEnter is still building the scene is dropped, not shown.
    if (entering) baseInfo.guideStep = 0;
    if (baseInfo.guideStep <= 0) return;
    auto* overlay = new GuideLayer(touchPriority);
    overlay->place = place;
    // This step points at a spot on the map, so it needs the point as well.
    if (baseInfo.guideStep == GuideLayer::FirstZone) overlay->buttonPoint = guideTarget;
    addChild(overlay, z, GuideLayer::Tag);
}

void WorldLayer::resetTaskAlert() {
    showTaskBadge();
    if (baseInfo.guideStep > 0) goOnGuiding();
}

void WorldLayer::onEnter() {
    BaseLayer::onEnter();
    entering = true;
    registerTouch(-1, false);
    takeBackKey();
    notices::observe(this, &WorldLayer::updateSkill, ConsumeService::SkillNotice);
    notices::observe(this, &WorldLayer::removeChest, ShopService::ChestNotice);
    notices::observe(this, &WorldLayer::catchUp, ServiceBase::LateNotice);
    notices::observe(this, &WorldLayer::placeBottomRow, ServiceBase::VipNotice);
    // Read before the menus and labels are made, since getText and getNumber look things up in it.
    worldDict = Dictionary::fromFile("plist/world.plist");
    SoundManager::getInstance()->playMusic("audio/world/01.mp3", true);

    addChild(new ResourceLayer(NextScene::World), 100, 2001);
    addChild(new GameHelp(-1, "zone", GameHelp::Lower), 100);
    // The layers come first: addUiMenus and addMovePanel hang their parts on them, and the chat
    // below needs the button that addMainMenu makes.
    addLayers();
    addMainMenu();
    addUiMenus();
    chat = ChatCheck::addTo(this, 300, mainMenu->getChildByTag(ChatButton));
    addMovePanel();
    addNewPlayerInfo();
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 290, 100);
    panel->setPosition(-563, 315);
    createMap();

    // Left by the scene before. It is reset before the list opens, so it works only once. The list
    // takes the badge off a button of the bottom row, which therefore has to exist by now.
    if (baseInfo.nextSceneAction == sceneAction::OpenAidList) {
        baseInfo.nextSceneAction = sceneAction::None;
        openAidList();
    }
    entering = false;
}

void WorldLayer::onEntered() {
    BaseLayer::onEntered();
    // The black picture hides the scene while it is built, then fades within a second and is
    // hidden.
    cover->runAction(Action::sequence({Action::fadeOut(1), Action::hide()}));
    getZones();
    createAnimation();
}

void WorldLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
    notices::stopObserving(this, ConsumeService::SkillNotice);
    notices::stopObserving(this, ShopService::ChestNotice);
    notices::stopObserving(this, ServiceBase::VipNotice);
    releaseRememberedTextures();
}

/// Not while the game works on its own, which would end with the scene.
void WorldLayer::onBackKey() {
    const RechargeValue* recharge = RechargeValue::m_this;
    // There may be no RechargeValue at all, hence the test for null.
    if (isLoading() || (recharge && !recharge->m_enabled)) return;
    FactorManage::switchScene(NextScene::Main);
}

bool WorldLayer::onTouchBegan(Touch* touch) {
    const bool runs = playerRun(toLocal(touch), true);
    // Cleared after the run has begun, so onTouchEnded finds it set only if the finger has dragged
    // since.
    dragRunStarted = false;
    return runs;
}

void WorldLayer::onTouchMoved(Touch* touch) {
    // With worldPlayerMoving on, the run begun by the touch stands, and neither dragging nor
    // lifting the finger changes it.
    if (!baseInfo.worldPlayerMoving) playerRun(toLocal(touch), false);
}

void WorldLayer::onTouchEnded(Touch* touch) {
    if (baseInfo.worldPlayerMoving || !canSteer()) return;
    if (dragRunStarted) {
        // A standing figure starts at once, where a running one might only note the point.
        player->wait();
        playerRun(toLocal(touch), true);
    }
    // The leaving waits for the finger to be lifted. The flag is cleared, so it is set off once.
    if (leavePending) schedule(&WorldLayer::DelayTimerScene);
    leavePending = false;
}

void WorldLayer::addLayers() {
    mapLayer = addLayer(this, 0, true);
    markLayer = addLayer(this, 10, true);
    // The zone and the boss share a height and both start hidden, leaving the map in view.
    zoneLayer = addLayer(this, 90, false);
    bossLayer = addLayer(this, 90, false);
    uiLayer = addLayer(this, 190, true);
    // Part of uiLayer, so it disappears with it on the map whatever its own state.
    movePanel = addLayer(uiLayer, 30, false);
    newPlayerLayer = addLayer(this, 195, true);
    newPlayerLayer->setPosition(100, 12);
    cover = Sprite::create("bg/black.jpg");
    addChild(cover, 400);
}

/// Its buttons count from the upper right corner.
void WorldLayer::addMainMenu() {
    mainMenu = addMenu(this, -10, 290, {568, 320});
    addAdvisor();
    addButton(mainMenu, "mainscene/bottom2", ChatButton, {-1076, -600})->setScale(0.9f);
    addButton(mainMenu, "world/exchangecard", ExchangeButton, {-350, -160});
    addButton(mainMenu, "worldrank/leftarrow", PreviousButton, {-990, -550});
    addButton(mainMenu, "worldrank/rightarrow", NextButton, {-745, -550});
    // At 568 - 48 = 520 and 320 - 48 = 272, the very spot of ReturnButton. The two do not collide
    // because changeButtonState shows one or the other.
    addButton(mainMenu, "button/28", HomeButton, {-48, -48});

    for (int i = 0; i < TheatreCount; ++i)
        areaPoints[i] = {getNumber("areax" + intToString(i)), getNumber("areay" + intToString(i))};
    areaDot = Sprite::create("common/alert.png");
    areaDot->setScale(0.3f);
    areaDot->runAction(Action::forever(Action::sequence({Action::fadeTo(1, 125), Action::fadeTo(1, 255)})));
    addButton(mainMenu, "world/smallmap", SmallMapButton, {-865, -550})->addChild(areaDot, 1);
}

void WorldLayer::addUiMenus() {
    uiMenu = addMenu(uiLayer, MenuPriority, 29, {0, 0});
    addButton(uiMenu, "common/return", ReturnButton, {520, 272});
    addButton(uiMenu, "world/rank", RankButton, {498, -276})->setScale(0.8f);
    addButton(uiMenu, "world/dekaron", ChallengeButton, {-260, -120});
    // The scene opens on the map, where none of these belongs. changeButtonState brings them out.
    for (const Ref<Node>& button : uiMenu->getChildren()) button->setVisible(false);

    bottomMenu = addMenu(uiLayer, MenuPriority, 29, {0, 0});
    bottomMenu->setVisible(false);
    // The position given here does not matter, since placeBottomRow sets it. The order of the
    // calls does: it is the order of the row from right to left.
    auto addToRow = [this](const char* picture, Button tag) {
        CustomMenuItem* button = addButton(bottomMenu, picture, tag, {0, 0});
        button->setScale(0.8f);
        return button;
    };
    addToRow("world/help", AidButton);
    addToRow("world/information", MyDemonsButton);
    taskButton = addToRow("mainscene/007", TaskButton);
    addToRow("world/btn02", SearchButton)->setVisible(false);
    addToRow("mainscene/009", EventButton);
    placeBottomRow();
    showTaskBadge();
}

/// Also when he has just paid for the search.
void WorldLayer::placeBottomRow() {
    Node* search = bottomMenu->getChildByTag(SearchButton);
    const bool maySearch = baseInfo.vipLevel >= SearchVipLevel;
    // The buttons after the search move when it comes or goes, so a tap could hit another one than
    // was meant. Touches are told only if that happens.
    if (search->isVisible() != maySearch) Director::get().getTouches().changeMeaning();
    search->setVisible(maySearch);
    float x = 488;
    for (const Ref<Node>& button : bottomMenu->getChildren()) {
        // Hidden buttons leave no gap. With the search the events stand at x = 88, without it at
        // 188.
        if (!button->isVisible()) continue;
        button->setPosition(x, -276);
        x -= 100;
    }
}

CustomMenu* WorldLayer::addMenu(Node* parent, int touchPriority, int z, Point position) {
    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(position);
    parent->addChild(menu, z);
    return menu;
}

CustomMenuItem* WorldLayer::addButton(CustomMenu* menu, const std::string& picture, int tag, Point position) {
    // All of these lead to menuCallBack, so a new tag needs a case there.
    CustomMenuItem* button = createPngPressItem(this, picture, &WorldLayer::menuCallBack, position);
    menu->addChild(button, 0, tag);
    return button;
}

void WorldLayer::addNewPlayerInfo() {
    const int seconds = getNewPlayerSeconds();
    // When the time is over neither the labels nor the timer are made.
    if (seconds <= 0) return;
    newPlayerLabel = addStrokeLabelAt(newPlayerLayer, formatTime(seconds), {0, 255, 0}, 24, {24, -302}, 100);
    addStrokeLabelAt(newPlayerLayer, getText("NewPlayerTime2"), baseInfo.colorYellow, 24, {-244, -302}, 100);
    addStrokeLabelAt(newPlayerLayer, getText("NewPlayerTime1"), baseInfo.colorYellow, 24, {-244, -268}, 100);
    scheduleRealTime(&WorldLayer::newPlayerStep, 1);
}

void WorldLayer::newPlayerStep() {
    // Worked out from the clock each time and not counted down, so a late step does not make the
    // display wrong.
    const int seconds = getNewPlayerSeconds();
    if (seconds <= 1) return unschedule(&WorldLayer::newPlayerStep);
    showTime(newPlayerLabel, seconds);
}

/// Shows what belongs to the view that is on; false is the boss's.
void WorldLayer::changeButtonState(bool zoneOrMap) {
    // For the boss both values are false, whatever the zone's layer shows.
    const bool inZone = zoneOrMap && zoneLayer->isVisible();
    const bool onMap = zoneOrMap && !inZone;
    if (mapLayer->isVisible() != onMap) Director::get().getTouches().changeMeaning();
    mapLayer->setVisible(onMap);
    markLayer->setVisible(onMap);
    // The chat button is missing from this list, so it stays in every view.
    for (Button tag : {PreviousButton, NextButton, AdvisorButton, SmallMapButton, ExchangeButton, HomeButton})
        mainMenu->getChildByTag(tag)->setVisible(onMap);
    uiLayer->setVisible(!onMap);
    uiMenu->getChildByTag(ReturnButton)->setVisible(!onMap);
    bottomMenu->setVisible(inZone);
    for (Button tag : {ChallengeButton, RankButton}) uiMenu->getChildByTag(tag)->setVisible(!zoneOrMap);
    // The price depends on the boss's layer, so it is settled anew with each change of view.
    showBossCost();
}

void WorldLayer::showTaskBadge() {
    // Takes off the old badge first, as this is called again after battles and new tasks.
    removeTaggedChildren(taskButton);
    if (baseInfo.tipCounts["task_tips"] > 0) addAlertBadge(taskButton, 30);
}

void WorldLayer::startGuide(int step) {
    GuideLayer::start(step);
    goOnGuiding();
}

/// By a pop-up, a battle, the chat or the wait for an answer.
bool WorldLayer::isCovered() const {
    // Asks the touch handling whether a touch would get through to this layer. The advisor puts
    // off his speech by it, and canFight refuses battles.
    return !Director::get().getTouches().canReach(this);
}

std::string WorldLayer::getText(const std::string& key) const {
    return getDictText(worldDict, key);
}

float WorldLayer::getNumber(const std::string& key) const {
    // The text is read as a whole number, so fractions in the dictionary are not supported.
    return float(stringToInt(getText(key)));
}
