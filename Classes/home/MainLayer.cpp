/*
 * Builds the town when it is entered, turns taps into scene changes or pop-ups, and slides the
 * button bar in and out. Taps on buildings, name plates and screen buttons arrive in menuCallBack,
 * which first asks admits whether the place is open and then goes on through enter, open or a
 * helper for the special cases. Building the town is a chain: the strips carry the buildings, the
 * buildings carry the ornaments, and the chat and the events picture need their buttons. What has
 * to outlast the visit, such as the scroll offset, the bar's state and the lesson under way, is
 * kept in baseInfo and not in the layer.
 */
#include "home/MainLayer.h"

#include "cards/CheckCard.h"
#include "engine/base/Memory.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "events/EventLayer.h"
#include "events/MonthRule.h"
#include "events/Reward.h"
#include "events/TaskLayer.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"
#include "home/ChatCheck.h"
#include "home/Mail.h"
#include "home/ResourceLayer.h"
#include "home/TotalRank.h"
#include "login/PlayerInfo.h"
#include "platform/MobClickCpp.h"
#include "recruit/LuckdrawLayer.h"
#include "shop/RechargeValue.h"
#include "shop/Shop.h"
#include "shop/Store.h"
#include "story/HeroTrial.h"
#include "training/ElvesFeedLayer.h"
#include "tutorial/GameHelp.h"

namespace {

constexpr float BarSeconds = 0.1f;
constexpr float BarClosed = -90;
constexpr float BarOpen = 90;

}  // namespace

void MainLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(-100, false);
    TaskDirector::getInstance()->registerObserver(this, &MainLayer::directorCallback);
    SoundManager::getInstance()->playMusic("audio/city/01.mp3", true);
    // Loaded before the buildings, which take their points from it; admits later reads its refusal
    // texts from here too.
    sceneTexts = Dictionary::fromFile("plist/mainscene.plist");

    addStrips();
    addBuildings();
    addOrnaments();
    addBubble();
    // Needs the three strips. It brings the offset kept from the last visit back within the edges
    // and places the strips without a glide.
    moveScene(0);

    addScreenButtons();
    addRewardButton();
    // Has to follow addScreenButtons, as the picture is placed at the events button's position.
    actionevent();
    addChild(new ResourceLayer(NextScene::Main), 30, 2001);
    addChild(new GameHelp(-130, "mainsence", GameHelp::Lower), 30);
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 30, 0);
    panel->setPosition(-563, 315);
    chat = ChatCheck::addTo(this, 100, chatButton);

    // With an old login guide() leaves out the gift; openLateGift, scheduled in here, shows it
    // later instead.
    refreshAfterMidnight();
    // Who comes for the trials is shown nothing else, which would only open beneath them.
    if (baseInfo.nextSceneAction == sceneAction::OpenHeroTrial) {
        // Cleared first, so that the next visit to the town starts in the usual way.
        baseInfo.nextSceneAction = sceneAction::None;
        showSignBadge();
        menuCallBack(findPlace(TrialHall));
    } else {
        guide();
    }
    resetTaskAlert();
    // Comes after guide(), which may have just set guideStep. A step above 0 keeps the bar closed.
    restoreBar();
    // Must follow resetTaskAlert: that call takes the badge off the task button when task_tips is
    // 0, and would wipe out one that setDirector had put there for ObserverType::Task.
    TaskDirector::Due due;
    TaskDirector::getInstance()->getTaskState(due);
    for (ObserverType kind : due) setDirector(kind);
    waitForIdleness();
}

void MainLayer::onEntered() {
    BaseLayer::onEntered();
    getData();
    notices::observe(this, &MainLayer::getData, ServiceBase::LateNotice);
    // Here the player lingers. By the next frame the pictures of the scene before are gone.
    Director::get().postToUiThread(returnFreeMemory);
}

void MainLayer::onExit() {
    BaseLayer::onExit();
    TaskDirector::getInstance()->removeObserver(this);
    notices::stopObserving(this, ServiceBase::BookedNotice);
    unregisterTouch();
}

void MainLayer::callBack(bool) {
    if (BasicScene* scene = FactorManage::getScene()) scene->changeMove();
}

void MainLayer::menuCallBack(Node* sender) {
    const int tag = sender->getTag();
    // Buildings have tags from -519 to -502 and their plates from -619 to -602, so -600 divides
    // them. A tap on plate -616 becomes -516, the RecruitHall, and both lead to the same case. A
    // new building's tag has to keep to this split.
    const bool isPlate = tag < -600;
    const int place = isPlate ? tag + PlateOffset : tag;
    if (!admits(place)) return;
    switch (place) {
        case RecruitHall:
            return enter("draw", NextScene::Draw);
        case Storehouse:
            return open("store", new Store(false));
        case GuildHall:
            return enter("guild", NextScene::Guild);
        case DemonTower:
            return enter("tower", NextScene::Demontower);
        case ArenaGate:
            return enter("arena", NextScene::Arena);
        case TrainingGround:
            return enter(nullptr, NextScene::Train);
        case TrialHall:
            return open("herotrail", new HeroTrial(BasicPopLayer::BeforePanel), 200);
        case PostOffice:
            return openMail();
        case RankingBoard:
            return open("rank", new TotalRank(BasicPopLayer::BeforePanel, true));
        case CardHall:
            return enter("cardgroup", NextScene::CardGroup);
        case WorldGate:
            return openWorld();
        case StoryHouse:
            return enter("story", NextScene::Story);
        case ShopHouse:
            return open("shop", new Shop(this));
        case ElfHome:
            return openElfHome();

        case RewardButton:
            return openRewards();
        case EventButton:
            open("event", new EventLayer(false));
            // The flag has to be down before actionevent() reads it; that call then takes the
            // turning picture away.
            baseInfo.showActionEvent = false;
            return actionevent();
        case RechargeButton:
            return open("money", new RechargeValue);
        case SignButton:
            return open(nullptr, new MonthRule(false));
        case SystemButton:
            return enter(nullptr, NextScene::Composite);
        case TaskButton:
            return open(nullptr, new TaskLayer(0));
        case DailyTaskButton:
            return open(nullptr, new TaskLayer(1));
        case HandbookButton:
            return open(nullptr, new CheckCard);
        case LuckyDrawButton:
            return open(nullptr, new LuckdrawLayer(-140));
        case ChatButton:
            return chat->open();
        case BarToggle:
            return toggleBar();
    }
}

// A null label means that the visit is not logged.
void MainLayer::enter(const char* label, NextScene scene) {
    if (label) logEvent("city", label);
    FactorManage::switchScene(scene);
}

void MainLayer::open(const char* label, BaseLayer* popup, int z) {
    if (label) logEvent("city", label);
    addChild(popup, z);
}

// Logs its own "zone_click" event in place of the "city" event that enter() would send, and so
// switches the scene itself.
void MainLayer::openWorld() {
    umeng::MobClickCpp::event("zone_click", {{"type", "start"}}, 1);
    FactorManage::switchScene(NextScene::World);
}

void MainLayer::openElfHome() {
    if (baseInfo.userElves.empty())
        open(nullptr, new Shop(this));  // elves are sold there
    else
        open("elves", new ElvesFeedLayer(-135, ElvesFeedLayer::Town));
}

/// Who looks himself needs no badge, nor one from a count that the town still waits for.
void MainLayer::openMail() {
    // Raises the count to at least 1, so that an answer still under way brings it to 2 or more in
    // getMailOk. The badge is set there only at exactly 1.
    ++pollCount;
    removeTaggedChildren(findPlate(PostOffice));
    open(nullptr, new Mail(false, ""));
}

void MainLayer::openRewards() {
    // Gets the tag of the menu that addRewardButton made for the reward button alone, so that this
    // menu can be found among the town's children.
    auto* rewards = new Reward(RewardMenuTag);
    rewards->mainLayer = this;
    open(nullptr, rewards);
}

void MainLayer::toggleBar() {
    auto* boom = new Effects;
    boom->initEffect("boom", barToggle->getPosition().x, barToggle->getPosition().y);
    // One layer above the button menu at 30, so the burst is drawn over the toggle.
    addChild(boom, 31);
    boom->RunActionByPoint(0);
    heroChange();
}

void MainLayer::heroChange() {
    // The flag tells what the next call will do, not how the bar stands now: true means closed and
    // about to open. After opening it is false.
    const bool opens = baseInfo.mainHeroToggle;
    baseInfo.mainHeroToggle = !opens;
    barToggle->setRotation(opens ? BarOpen : BarClosed);
    if (opens) interRuptByClicked();
    float x = 428;
    for (CustomMenuItem* button : barButtons) {
        // A hidden button leaves no gap. With five visible ones the places are 428, 328, 228, 128
        // and 28, from right to left; closing sends them to 720.
        if (!button->isVisible()) continue;
        button->runAction(Action::moveTo(BarSeconds, {opens ? x : 720, button->getPosition().y}));
        x -= 100;
    }
}

/// As the player left it, but closed while something is explained.
void MainLayer::restoreBar() {
    // Works out how the bar should stand, then sets the flag so that heroChange arrives there. If
    // it was left open, the flag is false, opens becomes true, and heroChange opens the bar and
    // sets the flag back to false.
    const bool opens = !baseInfo.mainHeroToggle && baseInfo.guideStep == 0;
    baseInfo.mainHeroToggle = opens;
    heroChange();
}

void MainLayer::actionevent() {
    // Without the flag the picture goes, and the pointer is cleared so that a second call does not
    // touch a removed sprite. With the flag a new picture is made, so call it then only while
    // there is none.
    if (!baseInfo.showActionEvent) {
        if (actionEventSprite) actionEventSprite->removeFromParent();
        actionEventSprite = nullptr;
        return;
    }
    actionEventSprite = addImageSprite(this, "mainscene/actionevent.png", eventButton->getPosition(), 25, false);
    if (!actionEventSprite) return;
    // Two independent loops: a full turn in 4 seconds, and a fade between 90 and 200 that takes 3.
    actionEventSprite->runAction(Action::forever(Action::rotateBy(4, 360)));
    actionEventSprite->runAction(
        Action::forever(Action::sequence({Action::fadeTo(1.5f, 90), Action::fadeTo(1.5f, 200)})));
}
