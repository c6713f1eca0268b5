/*
 * Shows what a battle brought and brings the player's level display up to date. battleWin and
 * battleLose pick the form: the shares in a demon's end, a row of gains, or gold alone, read from
 * fight->rewardInfo as text. What follows decides when the player may leave: without a new level
 * goOn calls showTask, which schedules waitClose; with one, the LevelUp has to call showTask as it
 * closes, or presenting stays true and taps go on being ignored.
 */
#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "engine/stage/Action.h"
#include "events/ShowReward.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "login/PlayerInfo.h"
#include "recruit/DrawCard.h"
#include "training/LevelUp.h"

static bool isNothing(const std::string& amount) {
    // A missing entry and a zero count the same, because some converters write "0" and
    // assembleDemonTowerFight leaves the key out.
    return amount.empty() || amount == "0";
}

/// Everybody who has a part in a demon's end gets a share.
void FightEnd::addZoneRewards(Node* frame) {
    // key picks the word to show and share completes the field names: the row with help reads
    // reward_gold_help, reward_recruit_help and reward_recruit_help_type, as assembleWorldFight
    // files them.
    constexpr struct {
        const char* key;
        Color color;
        const char* share;
    } rows[] = {{"Find", {0, 255, 0}, "find"},
                {"Join", {255, 255, 0}, "help"},
                {"Vip", {20, 246, 234}, "max_contribute"},
                {"Kill", {255, 0, 0}, "kill"}};
    float y = -30;
    for (const auto& [key, color, share] : rows) {
        const FieldMap& rewards = fight->rewardInfo;
        addThreeStrokeLabels(frame, getDictText(texts, "Get"), getDictText(texts, key), getDictText(texts, "Reward"),
                             {80, y}, Color::White, color, Color::White, 24);
        addImageSprite(frame, "common/002.png", {284, y}, 0, false);
        const std::string gold = rewards.text("reward_gold_" + std::string(share));
        addStrokeLabelAt(frame, "x " + gold, BaseInfo::colorYellow, 24, {316, y}, 2);

        const std::string recruit = "reward_recruit_" + std::string(share);
        const std::string& type = rewards.text(recruit + "_type");
        if (!isNothing(type) && rewards.text(recruit) != "0") {
            // The type is itself a picture name, so 3 gives common/3.png; only 5 goes to
            // common/reel.png, which is drawn at 0.8 of its size.
            const bool reel = type == "5";
            Sprite* icon = addImageSprite(frame, "common/" + (reel ? "reel" : type) + ".png", {390, y}, 0, false);
            if (icon) icon->setAnchor({0, 0.5f});
            if (icon && reel) icon->setScale(0.8f);
            addStrokeLabelAt(frame, "x " + rewards.text(recruit), BaseInfo::colorYellow, 24, {435, y}, 2);
        }
        y -= 35;
    }
}

/// All gains in one row, each under its picture.
void FightEnd::getCommonResult() {
    const FieldMap& rewards = fight->rewardInfo;
    rewardDone = rewards.text("ucard_id").empty();
    // Pairs of reward key and picture name. The second is a std::string because the fruit's
    // picture name comes out of the reward itself.
    const std::pair<const char*, std::string> kinds[] = {
        {"gold_up", "gold"},
        {"money", "money"},
        {"exp", "exp"},
        {"exploit_up", "exploit"},
        {"arena_point_up", "arenaexploit"},
        {"power_fragment", "power"},
        {"queen_fragment", "queen"},
        {"move_up", "move"},
        {"fruit_num", rewards.text("elves_fruit")},
    };
    std::vector<std::pair<std::string, std::string>> gains;
    for (const auto& [key, picture] : kinds)
        if (!isNothing(rewards.text(key))) gains.emplace_back(rewards.text(key), picture);

    constexpr float distance = 230;
    // Centres the row on x = 0: three gains start at (230 - 690) / 2 = -230 and stand at -230, 0
    // and 230, while a single one stands at 0.
    float x = (distance - distance * float(gains.size())) / 2;
    for (const auto& [amount, picture] : gains) {
        const float width = addStrokeLabelAt(this, "x " + amount, Color::White, 36, {x, -210}, 5)->getSize().width;
        addImageSprite(this, "task/" + picture + ".png", {x - 10 - width / 2, -180}, 0, false);
        x += distance;
    }
}

void FightEnd::getGold() {
    rewardDone = fight->rewardInfo.text("ucard_id").empty();
    StrokeLabel* amount =
        addCenteredStrokeLabel(this, "x " + fight->rewardInfo.text("gold_up"), Color::White, 36, {60, -210});
    addImageSprite(this, "task/gold.png", {-amount->getSize().width / 2, -180}, 0, false);
}

void FightEnd::storyGetCard() {
    if (presenting) return;
    // A tap during the presentation has returned above and left the card waiting; from here on the
    // next tap ends the battle, whether or not a card was found.
    rewardDone = true;
    const FieldMap& rewards = fight->rewardInfo;
    const std::string& ucardId = rewards.text("ucard_id");
    const std::string& cardId = rewards.text("reward_card_id");
    if (ucardId.empty()) return;
    constexpr int afterBattle = -1;
    auto* card = new DrawCard(FieldMap{{"card_id", cardId}, {"ucard_id", ucardId}}, 1, afterBattle, -190);
    addChild(card, 100);
}

/// True when the player has reached a new level, which is celebrated first.
bool FightEnd::updatePlayer(float delay) {
    if (FightService::vmapUserLevelList.empty()) return false;
    const FieldMap& now = baseInfo.gameUserInfo;
    const int before = FightService::takeLevelBefore();
    const int level = now.number("level");
    if (level != before) {
        constexpr int healthOfALevel = 45;
        auto* celebration = new LevelUp(delay);
        celebration->setLevel(before, level);
        // Health is reckoned as 45 for each level, so a rise from 9 to 10 shows 405 and 450.
        celebration->setHp(before * healthOfALevel, level * healthOfALevel);
        addChild(celebration, 25);
    }
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->updateExpProgressAndLevel(now.text("level"), now.text("cur_exp"), now.text("cur_requiredexp"));
    panel->updateTitle();
    return level != before;
}

void FightEnd::showTask(float delay) {
    runAction(Action::sequence({Action::wait(delay), Action::call(this, [this] { showReward(); })}));
    scheduleOnce(&FightEnd::waitClose, delay);
}

void FightEnd::showReward() {
    if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
}
