#include "tutorial/GuideLayer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <utility>
#include <vector>

#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/Effects.h"
#include "login/LoginService.h"
#include "training/ElvesSprite.h"

namespace {

constexpr Point Middle{568, 320};
/// A finger may miss the target by less than this.
constexpr float Margin = 40;
/// Half the width of the widest target that stands for a button.
constexpr int WidestButton = 200;
/// After every other handler.
constexpr int LastPriority = 100;

constexpr float LookInterval = 0.25f;
constexpr int MostIdleLooks = 6;
constexpr float ComingInterval = 0.1f;
/// The game asks again for a lost answer, and that one may be lost, too.
constexpr int MostComingLooks = 300;

/// Whether something else has the player's touches for now: a battle, a dialogue, a question, a request.
bool holdsCover(const Node* node, const GuideLayer* guide) {
    if (node == guide || !node->isVisible()) return false;
    if (dynamic_cast<const LoadingLayer*>(node) || dynamic_cast<const NoTouchLayer*>(node)) return true;
    const auto* popup = dynamic_cast<const BasicPopLayer*>(node);
    if (popup && popup->touchPriority <= guide->touchPriority) return true;
    return std::ranges::any_of(node->getChildren(), [=](const Ref<Node>& child) { return holdsCover(child, guide); });
}

/// The sub-steps that a group comes to a screen with. In between it points at what the player has opened there, and
/// that is gone when the screen is built anew.
const std::map<int, std::vector<int>> arrivals{
    {GuideLayer::FirstGroup, {0, 10}},
    {GuideLayer::GroupBattle, {0, 10, 40}},
    {GuideLayer::LeaderTraining, {0, 10, 20, 110, 130}},
    {GuideLayer::NewHealer, {0, 10, 20, 60, 70, 80}},
    {GuideLayer::NewDuellist, {0, 10, 20, 60, 70, 80}},
    {GuideLayer::FourthCard, {0, 20}},
    {GuideLayer::FreeRecruitment, {0, 10}},
    {GuideLayer::FirstStar, {0, 100, 105, 180}},
    {GuideLayer::Knighthood, {0, 100, 105, 180}},
};

bool isNew(int group) {
    const auto progress = baseInfo.guideSteps.find(group);
    return progress == baseInfo.guideSteps.end() || progress->second == 0;
}

}  // namespace

GuideLayer::GuideLayer(int touchPriority) {
    this->touchPriority = touchPriority;
    coversStage = false;  // a question that opens beneath it is to be answered
}

void GuideLayer::offer(int group) {
    if (!isNew(group) || baseInfo.guideStep == group) return;
    if (baseInfo.guideStep != 0) {
        waitingGroups.insert(group);
        return;
    }
    start(group);
}

void GuideLayer::start(int group) {
    if (const int due = std::exchange(baseInfo.guideStep, group)) waitingGroups.insert(due);
    baseInfo.guideSubStep = 0;
}

int GuideLayer::takeWaitingGroup() {
    std::erase_if(waitingGroups, [](int group) { return !isNew(group); });
    return waitingGroups.empty() ? 0 : waitingGroups.extract(waitingGroups.begin()).value();
}

void GuideLayer::onEnter() {
    BaseLayer::onEnter();
    guideTexts = Dictionary::fromFile("plist/guide.plist");
    createShader();

    const auto addStageLayer = [this](int z) {
        Layer* layer = Layer::create();
        layer->setPosition(Point() - Middle);
        addChild(layer, z);
        return layer;
    };
    dialogLayer = addStageLayer(1);
    clickEffect = new Effects;
    clickEffect->initEffect("click", -1000, -1000);
    addStageLayer(3)->addChild(clickEffect, 3);
    clickEffect->RunActionByPoint(0);
    clickEffect->setVisible(false);

    present = this;
    if (!place) place = getParent();
    setVisible(false);
    schedule(&GuideLayer::begin);
    begin();
}

void GuideLayer::begin() {
    if (!place) return end();
    if (!Director::get().getTouches().canReach(place)) return;
    unschedule(&GuideLayer::begin);
    setVisible(true);
    registerTouch(touchPriority, true);
    Director::get().getTouches().cover();
    schedule(&GuideLayer::watch, LookInterval);
    if (const auto group = arrivals.find(baseInfo.guideStep); group != arrivals.end())
        baseInfo.guideSubStep = *std::prev(std::ranges::upper_bound(group->second, baseInfo.guideSubStep));
    stepFinish();
}

/// The groups that are missing here are the hints of the battle and the advice of the story, which need no overlay.
void GuideLayer::stepFinish(float) {
    using G = GuideLayer;
    static const std::map<int, void (G::*)()> scripts{
        {Prologue, &G::finish1},     {FirstGroup, &G::finish2},       {GroupBattle, &G::finish3},
        {TownWalk, &G::finish4},     {LeaderTraining, &G::finish5},   {NewHealer, &G::finish6},
        {NewDuellist, &G::finish7},  {ChapterEnd, &G::finish8},       {WorldOpens, &G::finish9},
        {ArenaOpens, &G::finish10},  {GuildOpens, &G::finish11},      {FourthCard, &G::finish12},
        {MapTasks, &G::finish13},    {FirstZone, &G::finish14},       {ZoneDefeat, &G::finish15},
        {Situation, &G::finish16},   {FreeRecruitment, &G::finish21}, {LevelStars, &G::finish22},
        {FirstStar, &G::finish24},   {Knighthood, &G::finish25},      {TaskReward, &G::finish27},
        {NextTheatre, &G::finish28}, {CallForHelp, &G::finish30},     {Assault, &G::finish32},
    };
    const auto script = scripts.find(baseInfo.guideStep);
    if (script == scripts.end()) return end();
    (this->*script->second)();
}

// Targets

void GuideLayer::setWaitButton(Point point, int half, float delay, Next next) {
    setWaitButton(point, half, half, delay, next);
}

void GuideLayer::setWaitButton(Point point, int halfWidth, int halfHeight, float delay, Next next) {
    setNoButton();
    buttonPoint = point;
    buttonHalfWidth = halfWidth;
    buttonHalfHeight = halfHeight;
    this->next = next;
    scheduleOnce(&GuideLayer::waitShowBtn, delay);
}

void GuideLayer::waitShowBtn() {
    tapsEnabled = true;
    clickEffect->setPosition(buttonPoint);
    clickEffect->setVisible(true);
}

void GuideLayer::setNoButton() {
    tapsEnabled = false;
    clickEffect->setVisible(false);
    buttonPoint = Middle;
}

void GuideLayer::setNoButtonTouch(float delay, int subStep) {
    setNoButton();
    buttonHalfWidth = int(Middle.x);
    buttonHalfHeight = int(Middle.y);
    next = notHandedOn(subStep);
    if (delay > 0)
        scheduleOnce(&GuideLayer::waitStart, delay);
    else
        waitStart();
}

void GuideLayer::setButtonTouch(float delay, int subStep) {
    setWaitButton({Middle.x, 100}, int(Middle.x), delay, notHandedOn(subStep));
}

void GuideLayer::goOnAfter(float delay, int subStep) {
    baseInfo.guideSubStep = subStep;
    scheduleOnce(&GuideLayer::stepFinish, delay);
}

bool GuideLayer::hasCome(bool isThere) {
    if (isThere) return true;
    if (++tries > MostComingLooks)
        finishEnd();
    else
        goOnAfter(ComingInterval, baseInfo.guideSubStep);
    return false;
}

std::optional<Point> GuideLayer::getTarget() const {
    if (!tapsEnabled) return {};
    return clickEffect->isVisible() ? clickEffect->getParent()->toWorld(clickEffect->getPosition()) : Middle;
}

void GuideLayer::onTouchEnded(Touch* touch) {
    if (!tapsEnabled) return;
    sendElfToPointer();
    const Point miss = touch->getLocation() - buttonPoint;
    if (std::abs(miss.x) >= float(buttonHalfWidth) + Margin || std::abs(miss.y) >= float(buttonHalfHeight) + Margin)
        return;

    // The next sub-step sets up a target of its own, and it or the button may take the overlay away.
    Ref<GuideLayer> alive(this);
    const Point button = buttonPoint;
    const bool passes = !next.noPassThrough && buttonHalfWidth <= WidestButton;
    setNoButton();
    idleLooks = 0;
    baseInfo.guideSubStep = next.subStep;
    if (next.finishOnTap) stepFinish();
    if (passes) handOn(button);
}

/// A whole tap for whatever stands there.
void GuideLayer::handOn(Point point) {
    TouchDispatcher& touches = Director::get().getTouches();
    Ref<Touch> touch = Touch::create(0, point);
    handingOn = true;
    changeTouchPriority(LastPriority);
    touches.began(touch);
    touches.moved(touch);
    touches.ended(touch);
    changeTouchPriority(touchPriority);
    handingOn = false;
}

// Reports

namespace {

/// Tells the server what the player has seen until it has heard. Nobody waits for that, and he may walk on meanwhile:
/// then it goes on from the next screen.
class Reporter : public BaseLayer {
public:
    /// One reporter does, as each report names all groups.
    static void tell(int group) {
        static Weak<Reporter> present;
        BasicScene* scene = FactorManage::getScene();
        if (!scene || FactorManage::isAtTitle()) return;
        if (!present) {
            present = new Reporter;
            scene->addChild(present);
        }
        present->group = group;
        present->ask(Asker::Watcher, &Reporter::heard, LoginService::getInstance(),
                     [group] { return LoginService::getInstance()->setStep(group, baseInfo.guideSteps[group]); });
    }
    ~Reporter() override {
        if (!isDone) Director::get().postToUiThread([group = group] { tell(group); });
    }

private:
    Reporter() { handOver(); }
    void heard() {
        isDone = LoginService::errorCode == 0 && !isPolling();
        if (isDone) removeFromParent();
    }

    int group = 0;
    bool isDone = false;
};

}  // namespace

void GuideLayer::report(int group, Progress progress) {
    baseInfo.guideSteps[group] = LoginService::loginParams.guideStepStates[group] = progress;
    Reporter::tell(group);
}

void GuideLayer::runCurStep(float) {
    if (closed || isWaiting()) return;
    if (reportGroup != 0) report(reportGroup, Done);
    runNextStep();
}

// Endings

/// A button may not do what the script counts on: there are no reels for the battle, or the training lacks material.
void GuideLayer::watch() {
    idleLooks = isWaitingInVain() ? idleLooks + 1 : 0;
    if (idleLooks >= MostIdleLooks) finishEnd();
}

bool GuideLayer::isWaitingInVain() const {
    using G = GuideLayer;
    if (tapsEnabled) return false;
    for (Method<float> timer : {Method<float>(&G::waitShowBtn), Method<float>(&G::waitStart),
                                Method<float>(&G::waitOpenCard), Method<float>(&G::stepFinish)})
        if (isScheduled(timer)) return false;
    const Scene* scene = Director::get().getRunningScene();
    const bool leaves = Director::get().isFading() || scene != FactorManage::getScene();
    return !leaves && !holdsCover(scene, this);
}

void GuideLayer::finishEnd() {
    leaveGroup();
    clear();
    if (elf) elf->runAction(Action::fadeOut(0.5f));
    runAction(Action::sequence({Action::fadeOut(0.6f), Action::removeSelf()}));
}

void GuideLayer::breakOff() {
    if (!isWaiting()) end();
}

/// Elsewhere the pointer itself leads on to the next screen. Who goes while the group still waits, or leaves the map,
/// goes without it; but a star is raised in the training, and that lesson leads there from anywhere.
void GuideLayer::leaveScreen() {
    if (!present || present->closed) return;
    if (!present->isWaiting() && !FactorManage::isAt(NextScene::World)) return;
    const int group = baseInfo.guideStep;
    present->end();
    if (raisesStar(group)) baseInfo.guideStep = group;
}

void GuideLayer::end() {
    leaveGroup();
    removeFromParent();
}

void GuideLayer::leaveGroup() {
    baseInfo.guideStep = 0;
    baseInfo.guideSubStep = 0;
    closed = true;
    setTag(NoTag);  // the next group need not wait for this one to fade
    setNoButton();
    unscheduleAll();
    removeOpening();
}
