// The boss of a theatre, whom all its players wear down together.

#include <algorithm>
#include <utility>

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "world/WorldLayer.h"

void WorldLayer::addMovePanel() {
    movePanel->setPosition(-260, -320);
    addImageSprite(movePanel, "common/003.png", {0, 100}, 0, false);
    // Empty until showBossCost fills it and decides whether the panel is seen.
    moveCostLabel = addStrokeLabelAt(movePanel, "", Color::White, 24, {24, 100}, 0);
    addStrokeLabelAt(movePanel, getText("NeedMove"), {255, 215, 0}, 24, {-24, 100}, 0)->setAnchor({1, 0.5f});
}

void WorldLayer::creategetBossThreat() {
    ask(Asker::Player, &WorldLayer::getBoss, &FightService::getCurrentZonesInfo1);
}

void WorldLayer::getBoss() {
    // After a failure the view stays as it is, and enchantmentInfo keeps what was known.
    if (ErrorManage::reportError(FightService::errorCode)) return;
    closeDialog(0);
    // What is known of the god skill stays.
    for (const auto& [key, value] : FightService::result) enchantmentInfo[key] = value;
    // Must come before changeButtonState, which ends in showBossCost, and that reads whether this
    // layer is visible.
    bossLayer->setVisible(true);
    showBoss();
    changeButtonState(false);
    getFightTimes();
}

/// She may have left him meanwhile, or have opened a list or a battle over him.
void WorldLayer::followBoss() {
    // An error is dropped here in silence, where getBoss would report it.
    if (bossLayer->isVisible() && FightService::errorCode == 0) getBoss();
}

/// As the last reply has told of him, also that of a battle.
void WorldLayer::showBoss() {
    // Built anew each time, so it can be called again after every battle without pictures piling
    // up.
    bossLayer->removeAllChildren();
    addImageSprite(bossLayer, "world/mapboss.jpg", {0, 0}, 0, true);
    // If his picture cannot be had, the background and the bubble are still shown.
    if (Sprite* boss = addImageSprite(bossLayer, getBossPicture(), {284, 0}, 20, true)) {
        boss->setFlippedX(true);
        boss->setOpacity(0);
        boss->runAction(Action::fadeIn(0.5f));
    }
    addBossBubble();
}

void WorldLayer::addBossBubble() {
    Sprite* bubble = addImageSprite(bossLayer, "world/messge.png", {-260, 60}, 30, false);
    if (!bubble) return;
    auto addLine = [bubble](const std::string& text, Color color, int size, float y) {
        shrinkToWidth(addCenteredStrokeLabel(bubble, text, color, size, {180, y}), 330);
    };
    const FieldMap& boss = enchantmentInfo;
    // A reply without a name gets the name of the fifth boss, to match the picture that
    // getBossPicture falls back on.
    addLine(boss.text("boss_name").empty() ? getText("Boss5") : boss.text("boss_name"), Color::White, 24, 136);
    addLine(getText("BossHP") + boss.text("hp") + " / " + boss.text("max_hp"),
            getShareColor(boss.number("hp"), boss.number("max_hp")), 22, 80);
    addLine(getText("BossMessage"), baseInfo.colorYellow, 20, 40);
}

std::string WorldLayer::getBossPicture() const {
    const std::string& picture = enchantmentInfo.text("boss_address");
    return picture.empty() ? "boss/boss5.png" : picture;
}

/// In passing: who attacks before it is known waits then.
void WorldLayer::getFightTimes() {
    ask(Asker::Watcher, &WorldLayer::getFightTimesOk, &FightService::bossFightCount,
        baseInfo.gameUserInfo.text("user_id"));
}

void WorldLayer::getFightTimesOk() {
    // The old count stays, or remains negative, which means unknown.
    if (FightService::errorCode != 0) return;
    const long long fights = FightService::result.number("fight_times");
    // Touches are told only if the count differs, since the price of the challenge hangs on it.
    if (std::exchange(bossFights, fights) != fights) Director::get().getTouches().changeMeaning();
    showBossCost();
}

// For the player's own question: unlike getFightTimesOk, it reports an error. No battle follows by
// itself, so he sees the price first and has to tap again.
void WorldLayer::tellBossCost() {
    if (!ErrorManage::reportError(FightService::errorCode)) getFightTimesOk();
}

/// No price is named until it is known.
void WorldLayer::showBossCost() {
    // Hidden away from the boss and while the count is negative, so the price worked out from an
    // unknown count is not seen.
    movePanel->setVisible(bossLayer->isVisible() && bossFights >= 0);
    resetStrokeLabelText(moveCostLabel, std::to_string(getBossCost()));
}

/// In move points.
long long WorldLayer::getBossCost() const {
    // Twice the battles fought, but at least 1: 0 battles cost 1, 1 costs 2, 3 cost 6.
    return std::max(1LL, 2LL * bossFights);
}

void WorldLayer::fightBoss() {
    // Without a count there is no price to check, so this tap only asks for it.
    if (bossFights < 0)
        return ask(Asker::Player, &WorldLayer::tellBossCost, &FightService::bossFightCount,
                   baseInfo.gameUserInfo.text("user_id"));
    // Having exactly the cost is enough.
    if (baseInfo.gameUserInfo.number("move") < getBossCost())
        return addChild(new CustomMessageBox(getDictText(baseInfo.textDict, "NoMoveMsg")), 200);
    // Only noted here. callBack makes it the count once the battle has taken place, so a refused
    // one does not raise the price.
    nextBossFights = bossFights + 1;
    Fight* fight = addFight(300);
    fight->bossImage = getBossPicture();
    fight->Start(Fight::Boss, "0", protocol::FIGHT_TYPE_1, 0);
}
