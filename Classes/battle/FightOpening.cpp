/*
 * Stages the curtain scene before a battle and picks its music. getFight closes the curtains, lets
 * four signs run together in the middle and leaves the rest to fightInit by a timer;
 * testFightClose later sends the leaders through and opens the curtains again. The steps are tied
 * together by their delays alone, so a change to one time has to be matched in the others. Touch
 * comes on at the end of the right leader's way.
 */
#include "battle/Fight.h"

#include "battle/FrontCard.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/Effects.h"
#include "protocol/message.pb.h"

void Fight::getFight() {
    if (fightKind == Arena || fightKind == Duel) sceneImage = "battle/bg/arena.jpg";
    if (fightKind == Demo) sceneImage = "battle/bg/castle.jpg";
    musicOwner = this;
    SoundManager::getInstance()->playMusic("audio/battle/" + chooseMusic() + ".mp3", true);
    testFightOpen(-1, leftCurtain);
    testFightOpen(1, rightCurtain);
    createVS(-1, 0, 0.2f);
    createVS(1, 0, 0.2f);
    createVS(0, -1, 0.35f);
    createVS(0, 1, 0.35f);

    // Where the four have met the sign burns on.
    vsEffect = new Effects;
    vsEffect->initEffect("vs", 0, 0);
    vsEffect->frameDelay = frameDelay;
    addChild(vsEffect, baseZOrder + 300);
    vsEffect->RunActionByPoint(0);
    vsEffect->setVisible(false);
    vsEffect->setScale(1.5f);
    // By 0.65 seconds the last signs have met, and at 1.0 all four are gone, so the effect comes
    // up beneath them before they vanish.
    vsEffect->runAction(Action::sequence({Action::wait(0.6f), Action::show()}));
    for (int flame : {85, 86})
        if (Node* child = vsEffect->getChildByTag(flame))
            child->runAction(Action::sequence({Action::wait(0.6f), Action::fadeIn(0.5f)}));
    scheduleOnce(&Fight::fightInit, 0.8f);
}

std::string Fight::chooseMusic() const {
    if (fightKind == Boss) return "04";
    if (fightKind == Demo) return "03";
    // In the tower a demon level is passed over and the piece is drawn by chance. Elsewhere levels
    // up to 2 give "01", 3 and 4 give "02", and higher ones "03".
    if (fightKind != Tower && !rewardInfo.text("demon_level").empty()) {
        const int level = rewardInfo.number("demon_level");
        return level > 4 ? "03" : level > 2 ? "02" : "01";
    }
    const float any = randomFloat();
    return any < 0.4f ? "01" : any < 0.7f ? "02" : "03";
}

void Fight::createVS(int dx, int dy, float delay) {
    Sprite* sign = Sprite::create("battle/vs.png");
    sign->setPosition(float(dx) * 1136, float(dy) * 640);
    sign->setScale(1.5f);
    sign->setOpacity(80);
    addChild(sign, 400);
    // The two waits add up to 0.7 whatever the delay is, so all signs leave together after 0.7 +
    // 0.3 = 1 second.
    sign->runAction(Action::sequence(
        {Action::wait(delay), Action::moveTo(0.3f, {0, 0}), Action::wait(0.7f - delay), Action::removeSelf()}));
}

void Fight::testFightOpen(int dir, Sprite*& curtain) {
    curtain = Sprite::create("common/cardbg.jpg");
    curtain->setPosition(float(dir) * 1136, 0);
    addChild(curtain, baseZOrder + 290);
    curtain->runAction(Action::moveTo(0.3f, {float(dir) * 568, 0}));
}

/// The leaders run into each other, bounce back and leave with the curtains.
void Fight::testFightClose(const std::string& leaderCardId, int dir, Sprite*& curtain) {
    const float side = float(dir);
    curtain->runAction(
        Action::sequence({Action::wait(1.2f), Action::moveTo(0.5f, {side * 1136, 0}), Action::removeSelf()}));
    // The sprite removes itself after 1.7 seconds, so the member must not keep pointing at it.
    curtain = nullptr;

    auto* leader = new FrontCard(false, true);
    leader->cardId = leaderCardId;
    leader->setPosition(side * 1136, 0);
    leader->initBody();
    addChild(leader, baseZOrder + 295);
    std::vector<Ref<Action>> way{
        Action::wait(0.2f),
        Action::moveTo(0.3f, {0, 0}),
        Action::moveTo(0.1f, {side * 50, 0}),
        Action::moveTo(0.05f, {0, 0}),
        Action::moveTo(0.2f, {side * 318, 0}),
        Action::wait(0.3f),
        Action::moveTo(0.5f, {side * 1136, -40}),
    };
    // Only the right leader carries the call, so it comes once for the pair. It has to stand
    // before removeSelf, after which the leader is gone.
    if (dir > 0) way.push_back(Action::call(this, [this] { enableTouch(); }));
    way.push_back(Action::removeSelf());
    leader->runAction(Action::sequence(way));
}

void Fight::enableTouch() {
    // Empty places in a lineup are null.
    for (const Lineup* cards : {&leftCards, &rightCards})
        for (FrontCard* card : *cards)
            if (card) card->touchEnabled = true;
    touchEnabled = true;
    setSpeed();
}

void Fight::disableTouch() {
    for (const Lineup* cards : {&leftCards, &rightCards})
        for (FrontCard* card : *cards)
            if (card) card->touchEnabled = false;
    touchEnabled = false;
}
