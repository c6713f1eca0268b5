// Battles in a zone, the way back from every battle, and the chests that demons leave.

#include <utility>

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "engine/stage/Action.h"
#include "events/ChestShow.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "protocol/message.pb.h"
#include "shop/ShopService.h"
#include "tutorial/GuideLayer.h"
#include "world/TouchTarget.h"
#include "world/WorldLayer.h"

namespace {

constexpr int AnyDemon = 4;

/// A tap has stilled it, or a battle.
void letGo(TouchTarget* demon) {
    demon->setTag(Node::NoTag);
    demon->resumeActions();
}

protocol::FightType getFightType() {
    return protocol::FightType(baseInfo.worldMode);
}

}  // namespace

void WorldLayer::exactFight(std::string zoneId, int mode) {
    addFight(300)->Start(Fight::Zone, std::move(zoneId), getFightType(), mode);
}

void WorldLayer::callBack(bool won) {
    if (BasicScene* scene = FactorManage::getScene()) scene->changeAll();
    if (bossLayer->isVisible()) {
        // A battle that was refused keeps the control until it has gone.
        if (bControl) {
            bossFights = nextBossFights;
            showSkill();
        } else if (baseInfo.isInDoubt()) {
            bossFights = -1;
        }
        showBoss();
        showBossCost();
        getFightTimes();
    } else if (zoneLayer->isVisible()) {
        resumeZone(won);
    }
    // The battle's reply has replaced the zones, and need not have named this one.
    if (!zones.contains(baseInfo.currentZoneId)) scheduleOnce(&WorldLayer::refreshScene, ServiceBase::PollInterval);
    showTaskBadge();
    if (bControl) guideAfterBattle(won);
}

void WorldLayer::createAnimation() {
    std::vector<Ref<Texture>> frames;
    for (int frame = 1; frame <= 9; ++frame)
        frames.push_back(textures::get("world/demon/clickdemo/" + intToString(frame) + ".png"));
    clickAnimation = FrameAnimation::create(frames, 0.08f);
    clickAnimation->setRestoresPicture(true);
}

/// Not during a lesson or behind something else. A lesson that is only due waits.
bool WorldLayer::canFight() const {
    return bFiring && !getChildByTag(GuideLayer::Tag) && !isCovered();
}

/// The player has tapped this demon, or run into it.
void WorldLayer::menuCallBackZone(TouchTarget* demon) {
    player->lightSprite->setVisible(false);
    if (fightTarget) return;
    if (demon->bDeath || !canFight()) return letGo(demon);
    if (baseInfo.gameUserInfo.number("move") < 1) {
        letGo(demon);
        return ErrorManage::showErrorMsg(errors::NoMove);
    }
    unschedule(&WorldLayer::doStep);
    fightTarget = demon;
    attackTarget = nullptr;

    Sprite* blow = Sprite::create("world/demon/clickdemo/1.png");
    blow->setPosition(-10, 20);
    demon->addChild(blow);
    blow->runAction(Action::sequence({Action::animate(clickAnimation), Action::wait(0.5f), Action::removeSelf()}));
    if (chestAllowed()) {
        chestPoint = demon->getPosition() - Point(0, 40);
        chestZOrder = demon->getZ();
    }
    for (TouchTarget* other : demons) other->pauseActions();

    Fight* fight = addFight(320);
    fight->zoneParam = chestAllowed();
    fight->Start(Fight::Zone, enteredZoneId, getFightType(), AnyDemon);
}

Fight* WorldLayer::addFight(int z) {
    auto* fight = new Fight;
    fight->callerLayer = this;
    fight->sceneType = areaFlag;
    addChild(fight, z);
    return fight;
}

/// The demon goes either way: one that has won waits in the player's list.
void WorldLayer::resumeZone(bool won) {
    schedule(&WorldLayer::doStep);
    for (TouchTarget* demon : demons) letGo(demon);
    removeGodParticle();
    if (TouchTarget* demon = std::exchange(fightTarget, nullptr)) {
        demon->TargetDeath();
        if (!won) demon->setVisible(false);
        TestingDeamo();
    }
    bFiring = true;
    chestcreate();
    setZones();
}

void WorldLayer::guideAfterBattle(bool won) {
    if (baseInfo.guideStep > 0) {
        if (auto* overlay = static_cast<GuideLayer*>(getChildByTag(GuideLayer::Tag))) overlay->runCurStep(0);
        return;
    }
    if (!zoneLayer->isVisible() || baseInfo.currentZoneId <= 0) return;
    auto isDue = [](int step) { return baseInfo.guideSteps[step] == 0; };
    if (won && isDue(GuideLayer::MapTasks) && baseInfo.helpCount > 0)
        startGuide(GuideLayer::MapTasks);
    else if (won && isDue(GuideLayer::Situation))
        startGuide(GuideLayer::Situation);
    else if (!won && isDue(GuideLayer::ZoneDefeat))
        startGuide(GuideLayer::ZoneDefeat);
}

void WorldLayer::chestcreate() {
    if (FightService::ichest != 1 || chestMenu) return;
    chestMenu = addMenu(zoneLayer, MenuPriority - 1, chestZOrder, chestPoint);
    addButton(chestMenu, "mainscene/chest", ChestButton, {0, 0});
}

void WorldLayer::chestreward() {
    ask(Asker::Player, &WorldLayer::chestrewardOK, &ShopService::getChest);
}

void WorldLayer::chestrewardOK() {
    const int code = ShopService::errorCode;
    if (code != 0 && code != errors::NoReply && code != errors::SessionLost) {
        FightService::ichest = 0;  // it stays behind when she leaves
        // She has emptied it herself, and the game knows by now what she got.
        if (FightService::chestDoubts > 0) return removeChest();
    } else if (FightService::chestDoubts > 0 || baseInfo.isInDoubt()) {
        ++FightService::chestDoubts;
    }
    if (ErrorManage::reportError(code)) return;
    addChild(new ChestShow(ShopService::iresult), 500);
}

/// Also when the answer came too late for `chestrewardOK`.
void WorldLayer::removeChest() {
    if (CustomMenu* emptied = std::exchange(chestMenu, nullptr)) {
        emptied->setClosedToTouches(true);
        emptied->runAction(Action::sequence({Action::fadeOut(1), Action::removeSelf()}));
    }
}
