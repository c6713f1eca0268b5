// The player's way into a zone, across it and out again.

#include <cmath>

#include "data/SetupBase.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "tutorial/GuideLayer.h"
#include "world/TouchSprite.h"
#include "world/TouchTarget.h"
#include "world/WorldLayer.h"

namespace {

constexpr float Edge = 400;
constexpr float WalkOutSeconds = 1.1f;
constexpr int LaneHeight = 50;
/// There lies what he has not opened in the zone before.
constexpr Point ChestPlace{-300, -190};
constexpr int PopulationMode = 2;  ///< as `worldMode`
/// From this level on a player is led out of the newcomers' theatre.
constexpr int GrownLevel = 7;

Sprite* addGuidepost(Node* zone, float x) {
    Sprite* post = Sprite::create("world/guidepost.png");
    post->setPosition(x, -80);
    post->setFlippedX(x < 0);
    // The posts stand faint at first, with an opacity of 96.
    post->setOpacity(96);
    zone->addChild(post, 10);
    return post;
}

}  // namespace

void WorldLayer::enterZone(const CustomMenuItem* button) {
    // Refused before anything is changed, so the map stays as it was.
    if (getZone().number("left_count") < 1)
        return ErrorManage::showMsg(getPlistText("plist/error.plist", intToString(errors::ZoneClosed)));
    logEvent("zone", "openzone");
    closeDialog(0.02f);
    enteredZoneId = button->itemId;
    areaFlag = getZone().number("area_flag");
    lZoneAddInfo();
    for (auto* lanes : {&demonLaneY, &efreetLaneY}) {
        // One random shift for all lanes of a kind. If it is 20, the lanes lie at 20, -30, -80 and
        // so on, 50 apart. It is drawn on entering and not in changeZone, so the lanes keep their
        // places when the player crosses to the next stretch.
        const int top = randomInt() % LaneHeight;
        for (int lane = 0; lane < LaneCount; ++lane) (*lanes)[lane] = float(top - LaneHeight * lane);
    }
    zoneLayer->setVisible(true);
    hideNewPlayerInfo();
    changeZone();
    changeButtonState(true);

    // Whoever is already in another theatre has no need of this guide, so it is reported as done.
    // In theatre 0 it starts from level 7, and below that the step stays open for a later visit.
    if (baseInfo.guideSteps[GuideLayer::NextTheatre] != 0) return;
    if (baseInfo.currentZoneId != 0)
        GuideLayer::report(GuideLayer::NextTheatre, GuideLayer::Done);
    else if (baseInfo.gameUserInfo.number("level") >= GrownLevel)
        startGuide(GuideLayer::NextTheatre);
}

/// Begins a visit, on the backdrop that stands.
void WorldLayer::changeZone() {
    // Set anew for each visit, because DelayTimerScene turned bFiring off on the way out, and
    // canSteer would refuse every step without it.
    leavePending = bFiring = guidepostsArmed = true;
    if (Sprite* shade = addImageSprite(zoneLayer, "world/shade.png", {0, -326}, 2040, false)) {
        shade->setScale(189, 1);
        shade->setAnchor({0.5f, 0});
    }
    addInfo();
    leftGuidepost = addGuidepost(zoneLayer, -450);
    rightGuidepost = addGuidepost(zoneLayer, 450);
    TouchSprite* post = TouchSprite::create("world/paddleVertical.png");
    post->setPosition(-300, -60);
    zoneLayer->addChild(post, 10);
    addPlayer();
    chestPoint = ChestPlace;
    // The lower a thing lies, the higher its order, so it covers what stands behind it. A height
    // of -190 gives 1190.
    chestZOrder = int(1000 - ChestPlace.y);
    // Comes after the chest's place and order are set. catchUp may call it again during the visit.
    chestcreate();
    if (baseInfo.worldMode == PopulationMode) showNotice(zoneLayer, 1, {400, 35});
    addDemon(false);
    addEfreet(false);
    TestingDeamo();
    schedule(&WorldLayer::doStep, 0.1f);
    if (baseInfo.currentZoneId > 0) addShip();
    SetupBase().setSetup("zone", intToString(baseInfo.currentZoneId));
    SetupBase().setSetup("zone_user", baseInfo.gameUserInfo.text("user_id"));
}

/// It knows how the war stands.
void WorldLayer::addShip() {
    CustomMenu* zoneMenu = addMenu(zoneLayer, MenuPriority, 1, {-568, -320});
    CustomMenuItem* ship = addButton(zoneMenu, "world/ship", SituationButton, {415, 490});
    ship->setScale(0.9f);
    // The four moves add up to 0, 10 - 3 - 10 + 3, so the ship does not drift away however long it
    // bobs.
    ship->runAction(Action::forever(Action::sequence({Action::moveBy(2, {0, 10}), Action::moveBy(1.6f, {0, -3}),
                                                      Action::moveBy(2, {0, -10}), Action::moveBy(1.1f, {0, 3})})));
    addImageSprite(zoneLayer, "mainscene/build/t8.png", {-167, 200}, 2, false);
}

/// Who stands at an edge walks on over it. Not when he has opened something on the way: then he had other plans, and
/// stays until he touches the zone again.
void WorldLayer::DelayTimerScene() {
    if (isCovered()) {
        leavePending = true;
        return unschedule(&WorldLayer::DelayTimerScene);
    }
    const Point at = player->getPosition();
    // The timer goes on until the figure waits at 400 or farther from the middle; whoever still
    // runs or fights is not led out.
    if (std::abs(at.x) < Edge || player->getDefenceStatus() != STATUS_WAIT) return;
    if (!bFiring || attackTarget) return;
    for (TouchTarget* demon : demons) demon->removeTouch();
    // From here canSteer refuses new goals, so the walk out cannot be turned round.
    bFiring = false;
    // The region is widened before the run, whose goal lies at 800, twice as far out as Edge. From
    // (-420, -130) he runs to (-800, -230), and LeftZone follows 1.1 seconds later.
    player->setRegion(-2000, 200, 2000, -200);
    player->run({at.x < 0 ? -800.f : 800.f, at.y - 100});
    scheduleOnce(at.x < 0 ? &WorldLayer::LeftZone : &WorldLayer::RightZone, WalkOutSeconds);
    unschedule(&WorldLayer::DelayTimerScene);
}

/// For the server it is still the same zone.
void WorldLayer::nextZone(bool right) {
    // Read before endVisit empties zoneLayer. The next backdrop is asked for the other way round,
    // so that neighbouring stretches alternate.
    const bool wasMirrored = backdrop->isFlippedX();
    endVisit();
    lZoneAddInfo(right, !wasMirrored);
    changeZone();
}

void WorldLayer::leaveZone() {
    endVisit();
    zoneLayer->setVisible(false);
    showNewPlayerInfo();
    getData();
}

void WorldLayer::endVisit() {
    // The timers stop first, since their steps work with the figure and the targets that are given
    // up below. DelayTimerScene, for one, uses player without a test.
    for (auto timer : {&WorldLayer::doStep, &WorldLayer::DelayTimerAttack, &WorldLayer::DelayTimerScene,
                       &WorldLayer::LeftZone, &WorldLayer::RightZone})
        unschedule(timer);
    zoneLayer->removeAllChildren();
    // These lists and pointers refer to figures of the visit that has just been cleared, so none
    // may outlive it. TouchTarget::pPeople names the same figure as player, and the two are set
    // and cleared together.
    demons.clear();
    walkers.clear();
    TouchTarget::pPeople = player = nullptr;
    attackTarget = fightTarget = nullptr;
    chestMenu = nullptr;
}

void WorldLayer::addPlayer() {
    baseInfo.defenceControl = false;
    TouchTarget::pPeople = player = People::createPlayer();
    player->setScale(1.125f);
    // He starts left of the zone's edge and walks in to (-360, -130), which lies inside Edge, so
    // arriving does not lead him out again.
    player->setPosition(-600, -30);
    zoneLayer->addChild(player, 35);
    player->run({-360, -130});

    targetMarker = Sprite::create("people/target/00001.png");
    targetMarker->setScale(1.5f);
    targetMarker->setVisible(false);
    zoneLayer->addChild(targetMarker, 34);
    // A skill begun before entering shows on the new figure. It needs the player made above, and
    // showSkill must have run once to create the cover.
    if (powerCover->isVisible()) godParticle();
}

bool WorldLayer::canSteer() const {
    // A figure that is leaving, bound for a fight or striking takes no new goal.
    return player && bFiring && !fightTarget && !player->isAttacking();
}

/// False when the figure does not listen at present.
bool WorldLayer::playerRun(Point point, bool fromTap) {
    if (!canSteer()) return false;
    baseInfo.worldPlayerMoving = false;
    // A tap drops the point still waiting in line; a drag leaves it there.
    if (fromTap) player->safeDelNextPoint();
    // True tells the caller that the figure listened, even if no run came of it. The marker
    // appears only for a run that leaves no further point waiting.
    if (!player->run(point)) return true;
    dragRunStarted = true;
    if (player->nextPoint) return true;

    targetMarker->setPosition(point.x, point.y - 68);
    targetMarker->setVisible(true);
    // Without this the hiding planned for an earlier goal would cut the new marker short. It
    // vanishes 1.4 seconds after the last goal.
    targetMarker->stopAllActions();
    targetMarker->runAction(VELMORA::ActionLoader::loadTarget());
    targetMarker->runAction(Action::sequence({Action::wait(1.4f), Action::hide()}));
    return true;
}
