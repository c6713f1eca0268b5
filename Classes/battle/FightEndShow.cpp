/*
 * Stages victory and defeat. battleWin and battleLose hang a sign with its grade on the layer, add
 * what the kind of fight calls for and slide the whole layer into place with timed actions. Fights
 * against a demon also get a panel, buttons and perhaps a lesson, which is only noted in lesson
 * and started later by waitClose. Both end in goOn, whose delay must outlast the slide, since the
 * player may act once it has run out and no new level is being celebrated.
 */
#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FrontCard.h"
#include "data/HelpBase.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"
#include "world/WorldLayer.h"

namespace {

constexpr int AssaultLevel = 10;  ///< from which the player may fight a demon again at once
constexpr Color Caption = BaseInfo::colorYellow;
constexpr Color Red{255, 0, 0};
constexpr Color Green{0, 255, 0};

/// Empty when the picture is missing: what stands on it is shown all the same.
Sprite* addPicture(Node* parent, const std::string& file, Point point, int z, Point anchor = {0.5f, 0.5f}) {
    Sprite* sprite = Sprite::create(file);
    sprite->setAnchor(anchor);
    sprite->setPosition(point);
    parent->addChild(sprite, z);
    return sprite;
}

}  // namespace

void FightEnd::battleWin() {
    SoundManager::getInstance()->playWin();
    Sprite* sign = addSign("win", {-10, 110}, 5);
    // addSign gives the sign one child, the grade, so front() is it; another child put before it
    // would be animated instead.
    Node* grade = sign->getChildren().front();
    if (stars == 3)
        grade->runAction(
            Action::sequence({Action::wait(1.2f), Action::scaleTo(0.1f, 2.5f), Action::scaleTo(0.1f, 1.2f)}));

    switch (fight->fightKind) {
        case Fight::Zone:
        case Fight::Demon:
        case Fight::Assault:
            winZone(sign);
            break;
        case Fight::Boss:
            getGold();
            break;
        case Fight::Story:
            showStoryStars();
            [[fallthrough]];
        case Fight::Arena:
        case Fight::Trial:
        case Fight::Tower:
            getCommonResult();
            break;
    }
    // The slide takes 0.5 + 0.3 + 0.1 + 0.05 + 0.02 = 0.97 seconds, just under the shorter delay
    // of 1 given to goOn below.
    runAction(Action::sequence({Action::wait(0.5f), Action::moveTo(0.3f, {0, 20}), Action::moveTo(0.1f, {0, -10}),
                                Action::moveTo(0.05f, {0, 10}), Action::moveTo(0.02f, {0, 0})}));
    goOn(isAgainstDemon() ? 1.3f : 1);
}

void FightEnd::battleLose() {
    addAdvice();
    SoundManager::getInstance()->playLose();
    setPosition(0, 640);
    Sprite* sign = addSign("fail", {0, 80}, 1);
    Node* grade = sign->getChildren().front();
    if (stars == 3) {
        grade->setScale(3);
        grade->setVisible(false);
        grade->setPosition(265, 185);
        grade->runAction(Action::sequence({Action::wait(1.2f), Action::show(), Action::scaleTo(0.1f, 1.2f),
                                           Action::wait(0.3f), Action::rotateBy(0.2f, 20)}));
        // Runs beside the sequence above: its wait of 1.6 equals 1.2 + 0.1 + 0.3, so the grade
        // starts to slip just as it starts to turn.
        grade->runAction(Action::sequence({Action::wait(1.6f), Action::moveBy(0.2f, {-20, -40})}));
    }
    runAction(Action::sequence({Action::wait(0.5f), Action::moveTo(0.3f, {0, -40}), Action::moveTo(0.1f, {0, 20}),
                                Action::moveTo(0.1f, {0, -30}), Action::moveTo(0.05f, {0, 0})}));

    switch (fight->fightKind) {
        case Fight::Zone:
        case Fight::Demon:
        case Fight::Assault:
            loseZone(sign);
            break;
        case Fight::Boss:
            getGold();
            break;
        case Fight::Arena:
            getCommonResult();
            break;
        case Fight::Story:
        case Fight::Trial:
            rewardDone = fight->rewardInfo.text("ucard_id").empty();
            break;
    }
    goOn(isAgainstDemon() ? 1.3f : 1.1f);
}

/// What comes after the outcome: a new level first, then the finished tasks.
void FightEnd::goOn(float delay) {
    if (!updatePlayer(delay)) showTask(delay);
}

/// The outcome, "win" or "fail", with its grade on it.
Sprite* FightEnd::addSign(const std::string& outcome, Point point, int z) {
    Sprite* sign = addPicture(this, "battle/" + outcome + ".png", point, z);
    addPicture(sign, "battle/" + outcome + intToString(stars) + ".png", {265, 165}, 100)->setScale(1.2f);
    return sign;
}

/// A beginner hears the same kind of tip everywhere, others one for where they fight.
void FightEnd::addAdvice() {
    constexpr int forBeginners = 5;
    // Up to level 4 the tip is of kind 5; from level 5 on the tag of the current scene is the
    // kind, so scene tags must match the kinds known to HelpBase.
    const int kind = startLevel <= 4 ? forBeginners : FactorManage::getScene()->getTag();
    StrokeLabel* advice = createAlignedStrokeLabel(HelpBase().getDialogContent(kind), {247, 249, 183}, 24, {900, 58},
                                                   Align::Center, VerticalAlign::Center);
    advice->setPosition(0, -265);
    addChild(advice, 10);
}

/// After a fight on the map the sign makes room for what is known of the demon.
Sprite* FightEnd::addDemonPanel(Sprite* sign, const std::string& picture, float gainsY) {
    // Sign and panel move together from 1 to 1.2 seconds, so both stand before the 1.3 that goOn
    // gets for demon fights.
    sign->runAction(Action::sequence({Action::wait(1), Action::moveTo(0.2f, {-255, 80})}));
    Sprite* panel = addPicture(this, picture, {-1536, 50}, 0, {0, 0.5f});
    panel->runAction(Action::sequence({Action::wait(1), Action::moveTo(0.2f, {-255, 50})}));

    // hero2 is the demon and hero1 the player's side, see winZone. The demon's card list may be
    // empty; then the panel stays without a head.
    const protocol::Hero& demon = fight->battle->hero2();
    if (!demon.card().empty()) {
        FrontCard* leader = rowParts::createHead(demon.card(0).id());
        leader->setPosition(280, 166);
        panel->addChild(leader, 0);
    }
    const std::string& level = fight->rewardInfo.text("demon_level");
    addCenteredStrokeLabel(panel, getDictText(baseInfo.textDict, "Star" + level), Color::White, 24, {280, 126});
    constexpr float NameX = 345;
    shrinkToWidth(addStrokeLabelAt(panel, demon.name(), Color::White, 40, {NameX, 186}, 0),
                  panel->getSize().width - NameX - 20);
    // Red below a fifth of the health: with a maximum of 1000, 199 gives 995 and red, while 200
    // gives 1000 and stays green. 5LL makes the product 64 bits wide, so a large health can't
    // overflow a 32-bit number.
    const Color health = demon.lefthp() * 5LL < demon.maxhp() ? Red : Green;
    addThreeStrokeLabels(panel, getDictText(texts, "Hp"), intToString(demon.lefthp()),
                         "/ " + intToString(demon.maxhp()), {345, 140}, Caption, health, Color::White, 24);
    addGains(panel, gainsY);
    return panel;
}

void FightEnd::addGains(Sprite* panel, float y) {
    addStrokeLabelAt(panel, getDictText(texts, "Exploit"), Caption, 24, {200, y}, 0);
    addPicture(panel, "common/005.png", {282, y}, 0)->setScale(0.9f);
    const FieldMap& gains = fight->rewardInfo;
    const float width = addStrokeLabelAt(panel, gains.text("exploit"), Color::White, 24, {312, y}, 0)->getSize().width;
    // The second picture and number follow the width of the first number, so a long one isn't
    // covered. Cutting the fraction keeps them on whole positions: a width of 60.7 puts them at
    // 440 and 476.
    addPicture(panel, "common/006.png", {float(int(width)) + 380, y}, 0)->setScale(0.9f);
    addStrokeLabelAt(panel, gains.text("exp"), Color::White, 24, {float(int(width)) + 416, y}, 0);
}

void FightEnd::addMoveCost(Sprite* panel, const std::string& key, const std::string& cost) {
    addStrokeLabelAt(panel, getDictText(texts, key), Caption, 24, {200, 40}, 0);
    addPicture(panel, "common/003.png", {406, 40}, 0);
    addStrokeLabelAt(panel, cost, Color::White, 24, {440, 40}, 0);
}

void FightEnd::winZone(Sprite* sign) {
    // Uses the level from before the battle, so reaching level 10 by this very win doesn't offer
    // the assault yet. A win in a fight of kind Demon doesn't offer it at any level.
    const bool mayAssault = startLevel >= AssaultLevel && fight->fightKind != Fight::Demon;
    Sprite* panel = addDemonPanel(sign, "battle/fight2show.png", mayAssault ? 80 : 60);
    panel->runAction(Action::sequence({Action::hide(), Action::wait(0.9f), Action::show()}));
    if (mayAssault) {
        // Two values share a name: assault_count in rewardInfo is what an assault costs in move
        // points, shown here as at least 1, while the one in gameUserInfo is how many assaults the
        // player has left.
        addMoveCost(panel, "Assault", intToString(std::max(fight->rewardInfo.number("assault_count"), 1)));
        const int left = baseInfo.gameUserInfo.number("assault_count");
        addStrokePair(panel, getDictText(texts, "AssaultCount"), intToString(left), {200, -20}, Caption,
                      left <= 9 ? Red : Green, 24);
        addAgainButton("FightAppend", AssaultItem);
        const protocol::Hero& own = fight->battle->hero1();
        // The lesson is for a player whose guideSteps entry is still 0 and who came out strong:
        // with a maximum of 1000, 701 health passes and 700 doesn't.
        if (baseInfo.guideSteps[GuideLayer::Assault] == 0 && own.lefthp() > 0.7 * own.maxhp())
            lesson = GuideLayer::Assault;
    }
    addButton("common/return", {1000, 136}, ReturnItem);
    showPMenu();

    Sprite* frame = addPicture(panel, "battle/winborder.png", {198, -40}, -1, {0.5f, 1});
    addPicture(frame, "battle/winborder.png", {0, -160}, 0, {0, 1});
    addPicture(frame, "battle/area.png", {0, 0}, 0, {0, 1})->setScale(45, 1);
    rewardDone = true;
    addZoneRewards(frame);
}

void FightEnd::loseZone(Sprite* sign) {
    const bool wasAssault = fight->fightKind == Fight::Assault;
    Sprite* panel = addDemonPanel(sign, "battle/loseshow.png", 80);
    addMoveCost(panel, wasAssault ? "AssaultFail" : "Move",
                wasAssault ? fight->rewardInfo.text("assault_count") : intToString(getRetryCost()));
    if (startLevel >= AssaultLevel) addAgainButton("FightAgain", RetryItem);
    addStrokeLabelAt(panel, getDictText(texts, "HelpMessage"), Red, 24, {200, -20}, 0);
    // Puts the buttons for help and return into the hidden menu; only showPMenu below reveals
    // them, so after a lost assault they stay unseen.
    getHelp();
    // A lost assault offers nothing: a tap ends it.
    rewardDone = !wasAssault;
    if (!wasAssault) showPMenu();

    if (fight->fightKind == Fight::Zone && baseInfo.guideSteps[GuideLayer::CallForHelp] == 0 &&
        baseInfo.currentZoneId == 0 && fight->rewardInfo.number("demon_level") > 3)
        lesson = GuideLayer::CallForHelp;
}

/// The player may leave now. What there is to learn from the battle comes first.
void FightEnd::waitClose() {
    presenting = false;
    auto* map = dynamic_cast<WorldLayer*>(fight->callerLayer.get());
    // The lesson is dropped when another one is under way or when the battle's caller isn't a
    // WorldLayer, which the guide for a call for help needs.
    if (lesson == 0 || baseInfo.guideStep != 0 || !map) return;
    GuideLayer::start(lesson);
    if (lesson == GuideLayer::Assault)
        addChild(new GuideLayer(-190), 100, GuideLayer::Tag);
    else
        map->guide(touchPriority - 2, 350, this);
}

void FightEnd::showStoryStars() {
    const int count = fight->rewardInfo.number("star");
    if (count <= 0) return;
    starSoundTicks = 0;
    starSoundEnd = count + 4;
    schedule(&FightEnd::starSound, 0.2f);
    // Roughly centres the stars, which stand 80 apart: two are at -38 and 42, three at -78, 2 and
    // 82, with the middle one 40 higher.
    const float shift = count == 1 ? 0 : count == 2 ? 38 : 78;
    for (int i = 0; i < count; ++i) {
        const float lift = count == 3 && i == 1 ? 40 : 0;
        Sprite* star = addPicture(this, "cards/area/4/star.png", {80 * float(i) - shift, 206 + lift}, 20);
        star->setScale(8);
        star->setVisible(false);
        star->runAction(
            Action::sequence({Action::wait(0.92f + 0.2f * float(i)), Action::show(), Action::scaleTo(0.2f, 2)}));
    }
}

/// One for each star, as it lands.
void FightEnd::starSound() {
    // The first three ticks are silent. With 3 stars starSoundEnd is 7, so ticks 4, 5 and 6 play
    // the sound and tick 7 stops the timer.
    if (++starSoundTicks <= 3) return;
    if (starSoundTicks == starSoundEnd) return unschedule(&FightEnd::starSound);
    SoundManager::getInstance()->playAudio("audio/star/1.mp3");
}
