// The god skill: it strengthens the player for a while and then rests, unless he pays. The server keeps its time.

#include <algorithm>

#include "battle/FightService.h"
#include "data/ConsumeBase.h"
#include "engine/stage/Director.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/Effects.h"
#include "frame/widgets/FireParticle.h"
#include "home/ConsumeService.h"
#include "world/People.h"
#include "world/WorldLayer.h"

namespace {

constexpr Point PowerPoint{-522, 86};
constexpr int GlowTag = 100;
constexpr int RestartVipLevel = 2;
constexpr int SkillRuns = 609;

}  // namespace

void WorldLayer::showSkill() {
    if (!powerCover) {
        addButton(uiMenu, "world/power", PowerButton, PowerPoint);
        powerCover = Sprite::create("world/powerdown.png");
        powerCover->setPosition(PowerPoint);
        uiLayer->addChild(powerCover, 35);
        skillTimeLabel = addCenteredStrokeLabel(uiLayer, "", Color::White, 20, {-515, 40}, 20);
    }
    // Any state other than "0" shows the cover, so it stands both while the skill runs and while
    // it rests.
    powerCover->setVisible(enchantmentInfo.text("skill_state") != "0");
    scheduleRealTime(&WorldLayer::skillStep, 1);
    // Called once by hand so that the label and skillSecondsLeft are right at once, not after the
    // first second.
    skillStep();
}

// Copies the time left into skillSecondsLeft, which tapSkill, offerRestart and consumeCallMeBack
// go by. It is held at 0 or above, and at 0 the step takes itself off the timer until showSkill
// sets it going again.
void WorldLayer::skillStep() {
    skillSecondsLeft = std::max(0, skillTime.getLeft());
    showTime(skillTimeLabel, skillSecondsLeft);
    if (skillSecondsLeft == 0) unschedule(&WorldLayer::skillStep);
}

void WorldLayer::tapSkill() {
    // With 30 seconds left a player of VIP level 1 gets the message, while one of level 2 goes on
    // to the paid offer. With no time left the level does not matter.
    if (baseInfo.vipLevel >= RestartVipLevel || skillSecondsLeft < 1) return startSkill();
    ErrorManage::showMsg(getPlistText("plist/error.plist", "-403"));
}

// Starts nothing yet: it fetches the skill's present state, and getSkill decides by the reply what
// follows.
void WorldLayer::startSkill() {
    ask(Asker::Player, &WorldLayer::getSkill, &FightService::getCurrentZonesInfo, baseInfo.currentZoneId, ThatTheatre);
}

// Three ways lead on from a good reply. State 1 gives the message that the skill runs; another
// state with, say, 120 seconds left offers a restart for money; no time left asks for the free
// start.
void WorldLayer::getSkill() {
    if (ErrorManage::reportError(FightService::errorCode)) return;
    // Just these two fields are taken over, so the rest of enchantmentInfo stays as takeZone left
    // it.
    for (const char* key : {"skill_time", "skill_state"}) enchantmentInfo[key] = FightService::result.text(key);
    // Must come before showSkill, whose first step reads this clock.
    skillTime.start(enchantmentInfo.number("skill_time"));
    showSkill();
    if (enchantmentInfo.number("skill_state") == 1) return ErrorManage::showErrorMsg(SkillRuns);
    if (enchantmentInfo.number("skill_time") > 0) return offerRestart();
    ask(Asker::Player, &WorldLayer::startSkillOk, &FightService::skillStart);
}

// The price follows from skillSecondsLeft, which getSkill has just brought up to date through
// showSkill.
void WorldLayer::offerRestart() {
    const FieldMap offer = ConsumeBase().getData(int(Consumption::ZoneSkill), "1");
    auto* box = new CustomConfirmBoxMoney(offer.text("description"), getDictText(baseInfo.textDict, "SkillTimeCost"),
                                          getCostByTimes(skillSecondsLeft), Currency::Money, -173);
    box->setConsumeCallback(this, &WorldLayer::consumeCallMeBack);
    addChild(box, 500);
}

void WorldLayer::consumeCallMeBack() {
    // The rest may have ended while the player made up his mind.
    if (skillSecondsLeft < 1) return startSkill();
    ask(Asker::Player, &WorldLayer::startSkillByMoney, &ConsumeService::consumeMoney, int(Consumption::ZoneSkill));
}

// A paid start is merely logged here. Clock, cover and light change in updateSkill.
void WorldLayer::startSkillByMoney() {
    if (!ErrorManage::reportError(ConsumeService::errorCode)) logEvent("zone", "skill");
}

void WorldLayer::startSkillOk() {
    ErrorManage::reportError(FightService::errorCode);
}

/// It has begun.
void WorldLayer::updateSkill() {
    // Time and state are set by hand, without asking for the zone again. The state must be "1"
    // before showSkill, which reads it for the cover; catchUpOk reads it later for the glow.
    skillTime.start(stringToInt(ConsumeService::strLeftTime));
    enchantmentInfo["skill_state"] = "1";
    showSkill();
    Director::get().getTouches().changeMeaning();
    // Outside a zone there is no figure, as endVisit clears the pointer. The clock and the cover
    // are already renewed by then.
    if (!player) return;
    auto* light = new Effects;
    light->initEffect("god", player->bodySprite->isFlippedX() ? 15 : 45, 178);
    player->addChild(light, 0);
    light->RunActionByPoint(0);
    godParticle();
}

void WorldLayer::godParticle() {
    // Takes the old glow away first, so that repeated calls, as from catchUpOk, do not pile one on
    // another. Needs a player: neither this method nor removeGodParticle tests for one.
    removeGodParticle();
    if (Particles* glow = FireParticle::create("particleplist/god.plist")) player->addChild(glow, 10, GlowTag);
}

void WorldLayer::removeGodParticle() {
    player->removeChildByTag(GlowTag);
}
