// Life in a zone: demons hover in their lanes, and other players pass through and fight those they meet.

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/FightService.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/FireParticle.h"
#include "world/TouchTarget.h"
#include "world/WorldLayer.h"

namespace {

// One more figure for each 2000 demons left, see addDemon.
constexpr int DemonsPerFigure = 2000;
constexpr int CollidingMode = 2;  ///< as `worldMode`
/// Of the player and of the walkers.
constexpr float Reach = 80;
constexpr float AttackSeconds = 0.7f;
constexpr int HitsToKill = 8;
constexpr int BattleCries = 7;
/// With this cry the demon gets its strength back.
constexpr int CryOfDismay = 1;
constexpr int Cheers = 4;
// Beyond OutOfSight, so a walker is taken away before he reaches his goal and stands still.
constexpr float WalkersGoal = 1600;
constexpr float OutOfSight = 1500;

/// What stands lower stands before the others.
int getDepth(const Node* figure) {
    // A figure at y = 100 gets 900 and one at y = -50 gets 1050, so the lower one is drawn in
    // front.
    return int(1000 - figure->getPosition().y);
}

bool TestingNum(const std::vector<int>& values, int value) {
    return std::ranges::find(values, value) != values.end();
}

/// So many different ones.
std::vector<int> drawLanes(int count, int laneCount) {
    std::vector<int> lanes;
    // Lanes already drawn are drawn again, so count must not exceed laneCount or the loop would
    // not end. Both callers see to that. A count of 0 gives no lanes.
    while (int(lanes.size()) < count)
        if (const int lane = randomInt() % laneCount; !TestingNum(lanes, lane)) lanes.push_back(lane);
    return lanes;
}

Action* createSway(float seconds, Point by) {
    // There and back by the same way, so the demon does not drift out of its lane.
    return Action::forever(Action::sequence({Action::moveBy(seconds, by), Action::moveBy(seconds, -by)}));
}

void say(People* walker, const std::string& family, int number) {
    walker->changeDialog(getDictText(baseInfo.textDict, family + intToString(number)));
}

}  // namespace

/// The flying ones; the more demons a zone has left, the more are seen.
void WorldLayer::addDemon(bool collide) {
    // The size of the whole wave: 5000 left give 2 + 2, plus 0 or 1 by chance, so 4 or 5. A
    // negative count is taken as 0, and the wave is never smaller than 2.
    wavePool = std::max(0, getZone().number("left_count")) / DemonsPerFigure + randomInt() % 2 + 2;
    // A large wave sends at least one flying demon and at most one for each lane. A smaller one
    // may send none and leave them all to addEfreet.
    const int count = wavePool >= LaneCount ? randomInt() % LaneCount + 1 : randomInt() % (wavePool + 1);
    // The rest is what addEfreet uses, so this method has to run first.
    wavePool -= count;
    const std::vector<int> lanes = drawLanes(count, LaneCount);
    for (int i = 0; i < count; ++i) {
        // The first stands between -150 and 10, and each further one 40 more to the left.
        const Point point((2 * randomFloat() - 1) * 80 - 70 - 40 * float(i), demonLaneY[lanes[i]]);
        addActiveDemon(point, collide);
        const bool isThere = randomFloat() < 0.3f;
        // About half the demons bring a walker. Three in ten of these stand before the demon
        // already. The others start far to the left, 1000 further for each, and so arrive one
        // after another.
        if (randomFloat() < 0.5f) addNpc(isThere ? point.x - Reach : -1600 - 1000 * float(i), point.y);
    }
}

/// Those of fire, for what is left of the wave.
void WorldLayer::addEfreet(bool collide) {
    for (int lane : drawLanes(std::min(wavePool, LaneCount), LaneCount))
        addActionEfreet({150 + 150 * randomFloat(), efreetLaneY[lane]}, collide);
}

void WorldLayer::addActiveDemon(Point point, bool collide) {
    const float sway = 10 + 30 * randomFloat();
    placeDemon(TouchTarget::Flying, point, 55, collide)->runAction(createSway(1, {sway, sway}));
}

void WorldLayer::addActionEfreet(Point point, bool collide) {
    TouchTarget* demon = placeDemon(TouchTarget::Fire, point, 10, collide);
    // The demon is placed even if the fire cannot be loaded.
    if (Particles* fire = FireParticle::create("particleplist/fireflow.plist")) demon->addChild(fire, -100);
    demon->runAction(createSway(0.5f, {0, 10 + 20 * randomFloat()}));
}

TouchTarget* WorldLayer::placeDemon(int kind, Point point, int z, bool collide) {
    TouchTarget* demon = TouchTarget::create(kind, this, &WorldLayer::menuCallBackZone);
    // In other modes the demon keeps the setting it was created with.
    if (baseInfo.worldMode == CollidingMode) demon->setIsCollide(collide);
    demon->setPosition(point);
    zoneLayer->addChild(demon, z);
    // The layer shows it, while this list is what doStep and TestingDeamo go through.
    demons.push_back(demon);
    return demon;
}

/// One of the players met so far, unless he is here already.
void WorldLayer::addNpc(float x, float y) {
    const FieldMapList& others = FightService::mnpcs;
    if (others.empty()) return;
    const FieldMap& other = others[size_t(randomInt()) % others.size()];
    const std::string& name = other.text("user_name");
    // No second draw is made: if the chosen one is here, nobody comes this time.
    if (std::ranges::any_of(walkers, [&](const People* walker) { return walker->getName() == name; })) return;

    People* walker = People::create(other.text("sex") == "0" ? "1" : "3");
    walker->bFree = true;
    walker->setPosition(x, y);
    walker->setScale(1);
    walker->setMaxRight(2000);
    walker->setMaxLeft(-3000);
    zoneLayer->addChild(walker, getDepth(walker));
    walker->run({WalkersGoal, y - People::FeetDepth});
    walker->changeName(name);
    walkers.push_back(walker);
}

/// Counts the living; once none is left the signs call the player on.
void WorldLayer::TestingDeamo() {
    liveDemons = int(std::ranges::count(demons, false, &TouchTarget::bDeath));
    // Every death leads here, but the signs must start only once, so the flag is put down with the
    // first empty count.
    if (!guidepostsArmed || liveDemons > 0) return;
    guidepostsArmed = false;
    for (Sprite* post : {leftGuidepost, rightGuidepost})
        post->runAction(Action::forever(Action::sequence({Action::fadeTo(1, 255), Action::fadeTo(1, 96)})));
}

void WorldLayer::doStep() {
    if (!bFiring) return;
    player->setZ(getDepth(player));
    for (TouchTarget* demon : demons) {
        if (demon->bDeath) continue;
        demon->setZ(getDepth(demon));
        // Tapped or run into, it is the player's, and no walker may take it.
        if (demon->getTag() == TouchTarget::TappedTag || demon == attackTarget) continue;
        // The player has found his opponent, so the other demons wait for the next step.
        if (engagePlayer(demon)) break;
        if (!demon->npc) engageWalker(demon);
        // Read again, as engageWalker may just have given it a walker.
        if (demon->npc && demon->npc->attack()) strike(demon->npc, demon);
    }
    if (liveDemons > 0) turnWalkersOver();
}

/// True when the player has run into it.
bool WorldLayer::engagePlayer(TouchTarget* demon) {
    const Point at = player->getPosition();
    // He takes one demon at a time and leaves those a walker is fighting. A distance of exactly 80
    // is still too far.
    if (demon->npc || attackTarget || player->isAttacking() || demon->getPosition().distanceTo(at) >= Reach)
        return false;
    // No message here, unlike after a tap: this is tried at every step and would repeat it without
    // end.
    if (baseInfo.gameUserInfo.number("move") <= 0 || !canFight()) return false;
    attackTarget = demon;
    player->wait();
    player->attack();
    demon->runAction(Action::moveTo(0.2f, at + Point(Reach, 0)));
    // The demon needs 0.2 seconds to come up, and the battle opens after 0.7, so the blow is seen
    // first.
    scheduleOnce(&WorldLayer::DelayTimerAttack, AttackSeconds);
    return true;
}

void WorldLayer::DelayTimerAttack() {
    // Cleared before the call, so that a demon whose battle is refused is free again. If a tap has
    // begun a battle in the meantime, attackTarget is null and nothing happens.
    if (attackTarget) menuCallBackZone(std::exchange(attackTarget, nullptr));
}

/// The first free walker who has come up to it stays.
void WorldLayer::engageWalker(TouchTarget* demon) {
    Point point = demon->getPosition();
    for (People* walker : walkers) {
        // Lowered for each walker looked at, the busy ones too: the first is measured against a
        // point 10 below the demon, the second 20 below.
        point.y -= 10;
        const Point way = point - walker->getPosition();
        // He must be left of the demon by more than 10 and less than 60, and at most 30 off in
        // height. With the demon at 100, a walker at 60 fits and one at 95 is too close.
        if (!walker->bFree || std::abs(way.y) > 30 || way.x <= 10 || way.x >= 60) continue;
        walker->bFree = false;
        demon->Start_npc(walker);
        demon->stopAllActions();
        return;
    }
}

void WorldLayer::strike(People* walker, TouchTarget* demon) {
    // The eighth hit kills. TestingDeamo must follow TargetDeath, because the cheer below depends
    // on the new count, and only the last demon earns one.
    if (++demon->hitCount >= HitsToKill) {
        demon->TargetDeath();
        TestingDeamo();
        if (liveDemons == 0 && randomFloat() < 0.5f) say(walker, "cleartopic", randomInt() % Cheers);
        return;
    }
    walker->setZ(getDepth(demon));
    // Knocked back after half a second to a spot 80 right of the walker and 10 higher, stopping 20
    // short of it on the way.
    const Point place = walker->getPosition() + Point(Reach, 10);
    demon->runAction(Action::sequence({Action::wait(0.5f), Action::rotateTo(0.1f, 30), Action::rotateTo(0.1f, -10),
                                       Action::moveTo(0.1f, place - Point(20, 0)), Action::moveTo(0.2f, place),
                                       Action::rotateTo(0.1f, 0)}));
    // Only about one hit in ten brings a cry.
    if (randomFloat() >= 0.1f) return;
    const int cry = randomInt() % BattleCries;
    say(walker, "atktopic", cry);
    if (cry == CryOfDismay) demon->hitCount = 0;
}

/// Who has crossed the zone is gone, and another comes while there are demons enough.
void WorldLayer::turnWalkersOver() {
    for (People* walker : walkers) walker->setZ(getDepth(walker));
    // At most one leaves in each step; any others follow in the next ones.
    const auto gone =
        std::ranges::find_if(walkers, [](const People* walker) { return walker->getPosition().x >= OutOfSight; });
    if (gone == walkers.end()) return;
    // Counted while he is still in the list: with 3 demons and 3 walkers he is replaced, with 2
    // demons and 3 walkers he is not.
    const bool isNeeded = liveDemons >= int(walkers.size());
    (*gone)->removeFromParent();
    walkers.erase(gone);
    const auto demon = std::ranges::find(demons, false, &TouchTarget::bDeath);
    // The newcomer enters from the left, between -1000 and -700, at the height of the first living
    // demon.
    if (isNeeded && demon != demons.end()) addNpc(-700 - 300 * randomFloat(), (*demon)->getPosition().y);
}
