// The world map's talk with the server, and the map of a theatre with its zone.

#include "battle/FightService.h"
#include "data/CommonBase.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "events/WorldNotice.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/Effects.h"
#include "tutorial/GuideLayer.h"
#include "world/WorldLayer.h"

namespace {

constexpr float RetrySeconds = 5;
constexpr float HelpCheckSeconds = 60;
constexpr int LevelsPerTheatre = 6;
constexpr int NoticeExploits = 30;
constexpr int Day = 86400;
constexpr Point ZonePoint{-200, -16};

/// As `worldMode`.
enum { ZonesMode = 1, ModeWithoutZones = 3 };

int getLevel() {
    return baseInfo.gameUserInfo.number("level");
}

bool isTheatre(int number) {
    return number >= 0 && number < WorldLayer::TheatreCount;
}

}  // namespace

/// Else a question is still open that no other may replace.
bool WorldLayer::isComplete() const {
    // With the boss on show, bossFights must have reached 0 or more; otherwise the zone of the
    // current theatre must have arrived.
    return bossLayer->isVisible() ? bossFights >= 0 : zones.contains(baseInfo.currentZoneId);
}

/// An answer that came late or was lost may have changed how the war stands.
void WorldLayer::catchUp() {
    getZones(Asker::Watcher, &WorldLayer::catchUpOk);
    // The chest is asked for again only during a visit that still goes on: bFiring turns false
    // once the player walks out over an edge.
    if (zoneLayer->isVisible() && bFiring) chestcreate();
    if (FightService::chestDoubts == 1 && FightService::ichest == 1 && !isCovered()) chestreward();
}

// A watcher's errors stay silent, hence the test before getZonesOk, which would show the positive
// ones. getZonesOk must run before the glow is considered, because it renews the skill_state read
// there.
void WorldLayer::catchUpOk() {
    if (FightService::errorCode != 0) return;
    getZonesOk();
    if (player && enchantmentInfo.text("skill_state") == "1") godParticle();
    if (bossLayer->isVisible()) ask(Asker::Watcher, &WorldLayer::followBoss, &FightService::getCurrentZonesInfo1);
}

void WorldLayer::createMap() {
    // A reference, so the choice below is written straight into the session. A valid theatre other
    // than 0 is kept; 0 or a number out of range is chosen anew: level 5 gives theatre 0, level 6
    // gives theatre 1.
    int& theatre = baseInfo.currentZoneId;
    if (theatre == 0 || !isTheatre(theatre)) theatre = getLevel() >= LevelsPerTheatre ? 1 : 0;
    showTheatrePicture();
    scheduleRealTime(&WorldLayer::isNeedHelp, HelpCheckSeconds);
}

void WorldLayer::showTheatrePicture() {
    if (theatrePicture) theatrePicture->removeFromParent();
    theatrePicture =
        addImageSprite(mapLayer, "world/map" + intToString(baseInfo.currentZoneId) + ".jpg", {0, 0}, 0, true);
    areaDot->setPosition(areaPoints[baseInfo.currentZoneId]);
}

/// Of the theatre on show once the question is made, however often that takes.
void WorldLayer::getZones(Asker asker, Method<void*> callback) {
    FightService* service = FightService::getInstance();
    ask(asker, callback, service,
        [service] { return service->getCurrentZonesInfo(baseInfo.currentZoneId, ThatTheatre); });
}

// Answers a question about the theatre already on show, so currentZoneId stays as it is. A reply
// that names no valid theatre is asked for again after five seconds.
void WorldLayer::getZonesOk() {
    if (FightService::errorCode > 0) return ErrorManage::showErrorHere(FightService::errorCode);
    if (takeZone() < 0) return scheduleOnce(&WorldLayer::refreshScene, RetrySeconds);
    // A count of 0 does not wipe out the calls already known.
    if (FightService::iHelpCount > 0) baseInfo.helpCount = FightService::iHelpCount;
    // setZones goes on to showSkill, which reads this clock, so it is set first.
    skillTime.start(enchantmentInfo.number("skill_time"));
    setZones();
}

void WorldLayer::ShowTheater(int theatre, int status, Method<void*> callback) {
    if (!theatreMenu) return refreshScene();  // the map is still bare
    // A retry still waiting would put its own question about the theatre now on show, so it is
    // called off.
    unschedule(&WorldLayer::refreshScene);
    ask(Asker::Player, callback, &FightService::getCurrentZonesInfo, theatre, status);
}

// Unlike getZonesOk, this takes the theatre named by the reply as the new current one and draws
// picture and zone afresh. On an error the old theatre stays.
void WorldLayer::getZonesOk0() {
    if (FightService::errorCode > 0) {
        ErrorManage::showErrorHere(FightService::errorCode);
        // The server may have turned the map, and would name the boss of the other theatre.
        if (FightService::errorCode == errors::NoReply) catchUp();
        return;
    }
    speechIndex = 0;
    const int theatre = takeZone();
    if (theatre < 0) return scheduleOnce(&WorldLayer::refreshScene, RetrySeconds);
    baseInfo.currentZoneId = theatre;
    showTheatrePicture();
    showZone();
    goOnGuiding();
}

/// The player has tapped its zone, and is let in or hears why not.
void WorldLayer::openNextRound() {
    getZonesOk0();
    // getZonesOk0 returns nothing, so its failure has to be read from the error code once more.
    if (FightService::errorCode > 0) return;
    if (getSecondsTo(getZone(), "end_time") <= 0) return ErrorManage::showMsg(getText("WaitMsg"));
    // showZone leaves the menu empty when the theatre has no zone_id.
    if (theatreMenu->getChildren().empty()) return;
    // The front child is the zone's button, the one item showZone puts into this menu.
    menuCallBack(static_cast<CustomMenuItem*>(theatreMenu->getChildren().front().get()));
}

/// Keeps what the reply tells of a theatre, and gives back its number; -1 when it names none.
int WorldLayer::takeZone() {
    // Taken over even when no theatre follows, so after a -1 enchantmentInfo is new while zones
    // still holds the old row.
    enchantmentInfo = FightService::result;
    if (FightService::vresult.empty()) return -1;
    const FieldMap& zone = FightService::vresult.front();
    const int theatre = zone.number("zone_num");
    if (!isTheatre(theatre)) return -1;
    // The map holds one theatre at a time; the former one is dropped.
    zones = {{theatre, zone}};
    // The zone's times count from this moment, so it must be set together with zones. getSecondsTo
    // relies on the pair.
    zonesReplyTime = clockSeconds();
    return theatre;
}

void WorldLayer::setZones() {
    showSkill();
    getData();
    if (enchantmentInfo.number("start_time") <= 0) return;
    if (enchantmentInfo.text("from_state") == "1") ErrorManage::showMsg("WIN!");
    if (enchantmentInfo.text("from_state") == "2") ErrorManage::showMsg("LOSE!");
}

void WorldLayer::refreshScene() {
    // A call by hand may come before a planned one; without this the question would be put twice.
    unschedule(&WorldLayer::refreshScene);
    getZones();
}

// Without zones it plans another question and stops, except in mode 3, which does without them. On
// the map only mode 1 draws the zone and goes on to help, guide and notice; away from the map they
// follow in any mode.
void WorldLayer::getData() {
    if (zones.empty()) {
        scheduleOnce(&WorldLayer::refreshScene, ServiceBase::PollInterval);
        if (baseInfo.worldMode != ModeWithoutZones) return;
    }
    if (BasicScene* scene = FactorManage::getScene()) scene->changeAll();
    if (isOnMap()) {
        if (baseInfo.worldMode != ZonesMode) return;
        WorldType();
    }
    if (baseInfo.helpCount > 0) setHelpCount();
    goOnGuiding();
    showWorldNotice();
}

/// Once a day, and not underneath something else.
void WorldLayer::showWorldNotice() {
    if (baseInfo.guideStep != 0 || baseInfo.eventId.empty() || !bControl) return;
    // Exactly 30 points are not enough; 31 are.
    if (baseInfo.gameUserInfo.number("exploit_point") <= NoticeExploits) return;
    // Whole days of the clock, so the day changes when clockSeconds passes a multiple of 86400.
    const int today = int(clockSeconds() / Day);
    CommonBase notes;
    if (notes.getDay("zone_notice") == today) return;
    notes.setDay("zone_notice", today);
    addChild(new WorldNotice(baseInfo.eventId, baseInfo.fEventId), 295);
}

void WorldLayer::WorldType() {
    showZone();
    changeButtonState(true);
}

void WorldLayer::showZone() {
    scheduleOnce(&WorldLayer::DelayTimerDialog, 1.5f);
    panDuanAddArrow();
    // Takes the former menu and its button away too, so theatreMenu is given a new one straight
    // after.
    markLayer->removeAllChildren();
    theatreMenu = CustomMenu::create(-5, Rect(0, 68, 1136, 500));
    theatreMenu->setPosition(0, 0);
    markLayer->addChild(theatreMenu, 50, 88);
    const FieldMap& zone = getZone();
    if (zone.text("zone_id").empty()) return;

    CustomMenuItem* button = addButton(theatreMenu, "world/enchantment", getZoneState(zone), ZonePoint);
    button->itemId = zone.text("zone_id");
    button->itemValue = zone.text("zone_num");
    button->setOpacity(0);
    // Just an open zone fades in. In the other three states the button keeps opacity 0, yet it is
    // there and carries its state as its tag.
    if (button->getTag() == ZoneOpen) button->runAction(Action::fadeIn(0.5f));
    addImageSprite(button, "world/fontfight.png", {128, 80}, 2, false);
    addCenteredStrokeLabel(button, getText("EZone" + button->itemValue), Color::White, 35, {128, 36}, 2);
    auto* glow = new Effects;
    glow->initEffect("zone", ZonePoint.x, ZonePoint.y);
    markLayer->addChild(glow, 1);
    glow->RunActionByPoint(0);

    // The guide to the first zone is for players below level 6 who have not begun that step and
    // follow no other one.
    if (getLevel() >= LevelsPerTheatre || baseInfo.guideSteps[GuideLayer::FirstZone] != 0 || baseInfo.guideStep != 0)
        return;
    guideTarget = {368, 310};
    GuideLayer::start(GuideLayer::FirstZone);
}

/// As the tag of its button.
int WorldLayer::getZoneState(const FieldMap& zone) const {
    // The order decides which reason wins: time first, then level, then demons. At level 11 the
    // division gives 1, so zone 2 is too hard; from level 12 it is within reach. Zone 0 asks for
    // no level beyond 0.
    if (getSecondsTo(zone, "end_time") <= 0 || getSecondsTo(zone, "start_time") > 0) return ZoneNotOpen;
    if (getLevel() / LevelsPerTheatre < zone.number("zone_num")) return ZoneTooHard;
    return zone.number("demon_count") == 0 ? ZoneEmpty : ZoneOpen;
}

const FieldMap& WorldLayer::getZone() const {
    return findRow(zones, baseInfo.currentZoneId);
}

// The server sends seconds counted from its reply. With an end_time of 600, a reply at 1000 and
// the clock at 1100, 500 are left. The result goes below 0 once the moment has passed.
long long WorldLayer::getSecondsTo(const FieldMap& zone, const std::string& key) const {
    return zonesReplyTime - clockSeconds() + zone.number(key);
}

/// The replies to pop-ups and battles tell of new calls too.
void WorldLayer::isNeedHelp() {
    // isComplete holds the question back while a more important answer is still awaited.
    if (bControl && isComplete()) ask(Asker::Watcher, &WorldLayer::isNeedHelpOk, &FightService::getIsZoneHelp);
}

void WorldLayer::isNeedHelpOk() {
    if (FightService::errorCode != 0) return;
    if (FightService::iHelpCount > 0) baseInfo.helpCount = FightService::iHelpCount;
    // A waiting reward lights the badge too, though helpCount stays as it was.
    if (FightService::iHelpCount > 0 || FightService::iRewardCount > 0) setHelpCount();
}

void WorldLayer::setHelpCount() {
    Node* button = bottomMenu->getChildByTag(AidButton);
    // The old badge goes first, since this runs again with each new count.
    removeTaggedChildren(button);
    addAlertBadge(button, 30);
}
