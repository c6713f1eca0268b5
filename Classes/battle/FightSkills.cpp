/*
 * Plays the skills of one turn as films, name banners, buffs and damage numbers. skillBStart takes
 * the card behind the striker; skillStart takes the hero's and the striker's skills and then the
 * damage, where skillDamage adds the defenders' answers. What is shown of these goes through
 * skill(), which shows the name, fetches the film from a cache, starts it and hands out buffs.
 * Motions are scheduled with delays in seconds, and stepDelay and damageDelay carry the time from
 * one step to the next. Sides are told apart by the addresses of leftCards and rightCards, so pass
 * those members and never copies.
 */
#include "battle/Fight.h"

#include <algorithm>

#include "battle/BattleSkills.h"
#include "battle/EffectShow.h"
#include "battle/FrontCard.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/Effects.h"
#include "protocol/message.pb.h"

namespace {

constexpr int HeavySkills[] = {HalberdSweep, DuellistsThrust, Sunder, LionsCharge};

// Answers to spells
constexpr int QuietAnswers[] = {RunesOfIron, ObsidianHide, StoneStance, OathOfThorns, SilentOath};
constexpr int AnswersWithDamage[] = {FrozenMirror, MirrorOfLight};
constexpr int MirrorSkills[] = {VeilOfThorns, FrozenMirror};
// A lasting form has the id of its skill plus Lasting; showEffect reckons the id of a follow-up
// film the same way.
constexpr int MirrorAnswer = VeilOfThorns + Lasting;

/// How far from the middle of the screen a name may reach.
constexpr float BannerReach = 540;
/// Named in red.
constexpr int SpecialSkills[] = {BannerOfDread + Lasting, WitheringWord + Lasting, FrozenMirror + Lasting,
                                 VeilOfThorns + Lasting,  CreepingVenom + Lasting, BloodToll + Lasting};

/// The first of the skills that the card at the place casts, 0 for none.
template <class Skills>
int findSkill(const Skills& skills, int place) {
    for (const protocol::Round_SkillEffect& effect : skills)
        if (effect.cardposition() == place) return effect.skillid();
    return 0;
}

}  // namespace

// The card behind stands three places on: a striker at 2 is helped by the one at 5. If the helper
// casts nothing, stepDelay stays as it was.
void Fight::skillBStart(const protocol::Round_Card& turn, bool) {
    const int behind = turn.cardposition() + 3;
    const Lineup& attackers = getAttackCards(turn.ishero1());
    const Lineup& defenders = getDefendCards(turn.ishero1());
    FrontCard* helper = cardAt(attackers, behind);
    const int first = findSkill(turn.backskill(), behind);
    if (turn.backnomove() || !helper || first == 0 || first == Shatter) return;
    explainHelper(turn, helper);
    helper->attackStart(stepDelay, frameDelay);
    for (const protocol::Round_SkillEffect& effect : turn.backskill()) {
        logLine("round back skill %d", effect.skillid());
        if (effect.skillcontinue() != 0 && findRow(baseInfo.skillInfo, effect.skillid()).text("type") != "2") continue;
        const int place = effect.cardposition();
        stepDelay = skill(effect.skillid(), effect.skillcontinue(), cardAt(attackers, place), cardAt(defenders, place),
                          stepDelay);
    }
    // attackEnd gets at least half a second: 0.3 becomes 0.5, while 1.2 stays. As stepDelay is a
    // member, the raised value also holds for what follows.
    stepDelay = std::max(stepDelay, 0.5f);
    helper->attackEnd(stepDelay, frameDelay);
}

// The hero's skills are played only when the striker casts something himself, but the damage is
// worked off in any case. damageStyle is reset first, or a plain blow would keep the style of an
// earlier turn.
void Fight::skillStart(const protocol::Round_Card& turn, bool) {
    damageStyle = Plain;
    const int place = turn.cardposition();
    const Lineup& attackers = getAttackCards(turn.ishero1());
    const Lineup& defenders = getDefendCards(turn.ishero1());
    const int first = turn.frontnomove() ? 0 : findSkill(turn.frontskill(), place);
    if (first != 0) {
        explainFrontSkill(turn);
        if (turn.ishero1() == 1) powerUp(place, 20);
        for (const protocol::Round_SkillEffect& effect : turn.heroskill()) {
            logLine("round hero skill %d", effect.skillid());
            const int caster = effect.cardposition();
            if (effect.skillcontinue() == 0)
                stepDelay = skill(effect.skillid(), 0, cardAt(attackers, caster), cardAt(defenders, caster), stepDelay);
        }
        for (const protocol::Round_SkillEffect& effect : turn.frontskill()) {
            // Effects of other places set the style too, although only those of the striker's
            // place are played below. With several matches the last one counts.
            if (isOneOf(effect.skillid(), HeavySkills)) damageStyle = Heavy;
            if (effect.skillid() == TwinArrows) damageStyle = Scattered;
            // Shatter ends the loop and drops the effects after it, unless the striker's first
            // skill is IceBind; then it is played like the others.
            if (effect.skillid() == Shatter && first != IceBind) break;
            if (effect.cardposition() == place)
                stepDelay = skill(effect.skillid(), effect.skillcontinue(), cardAt(attackers, place),
                                  cardAt(defenders, place), stepDelay);
            logLine("round front skill %d", effect.skillid());
            // Comes after the film, so that stepDelay already includes it.
            if (effect.restrictenemy() > 0) holdEnemies(effect, place, turn.ishero1() != 1);
        }
    }
    damageDelay = stepDelay;
    for (const protocol::Round_Damage& damage : turn.damage())
        skillDamage(attackers, defenders, damage, damage.cardposition());
}

/// 1 holds the foe opposite, 2 the one behind, anything else both.
void Fight::holdEnemies(const protocol::Round_SkillEffect& effect, int place, bool onLeft) {
    logLine("restrict front skill %d", effect.skillid());
    const Lineup& foes = onLeft ? leftCards : rightCards;
    FrontCard* opposite = effect.restrictenemy() != 2 ? cardAt(foes, place) : nullptr;
    FrontCard* behind = effect.restrictenemy() != 1 ? cardAt(foes, place + 3) : nullptr;
    for (FrontCard* card : {opposite, behind})
        if (card) card->noMove(stepDelay, frameDelay);
    if (opposite && onLeft) noMove(place);
}

// Magic numbers are chained: each starts at the time that changeNum returned for the one before,
// and a damage without magic sets damageDelay back to stepDelay. The answers do not move the
// clock, as the times that skill() returns for them are dropped.
void Fight::skillDamage(const Lineup& attackers, const Lineup& defenders, const protocol::Round_Damage& damage,
                        int position) {
    const bool left = &attackers == &leftCards;
    if (damage.damagemagic() != 0)
        damageDelay = changeNum(left, damage.damagemagic(), damageDelay, position, 0, false, 0);
    else
        damageDelay = stepDelay;
    // All answers to this damage start together. With a damageDelay of 2 and a frameDelay of 0.1
    // that is at 3.7 seconds.
    const float time = damageDelay + 17 * frameDelay;
    for (const protocol::Round_SkillEffect& answer : damage.enemyheroskill()) {
        logLine("round hero magic reflect skill %d", answer.skillid());
        const int place = answer.cardposition();
        skill(answer.skillid(), answer.skillcontinue(), cardAt(defenders, place), cardAt(attackers, place), time);
    }
    for (const protocol::Round_SkillEffect& answer : damage.enemyfrontskill()) {
        logLine("round front magic reflect skill %d", answer.skillid());
        const int place = answer.cardposition();
        // These get no name and no film, but still lead to the reflected number at the end.
        if (isOneOf(answer.skillid(), QuietAnswers)) continue;
        // With reflected magic both go on: FrozenMirror to the branch for mirrors below,
        // MirrorOfLight to its own film.
        if (damage.reflectmagic() == 0 && isOneOf(answer.skillid(), AnswersWithDamage)) continue;
        // For a mirror the attacker is passed as the caster, so name and film appear at his card.
        // Other answers swap the roles: the defender casts and the attacker is the target.
        if (isOneOf(answer.skillid(), MirrorSkills))
            skill(MirrorAnswer, 0, cardAt(attackers, attackPosition), cardAt(defenders, attackPosition), time);
        else
            skill(answer.skillid(), answer.skillcontinue(), cardAt(defenders, place), cardAt(attackers, place), time);
    }
    if (!damage.enemyheroskill().empty() || !damage.enemyfrontskill().empty())
        changeNum(!left, damage.reflectmagic(), time, position, 0, false, 0);
}

// Returns the time from which the battle may go on; without a skill or a caster that is the time
// it was given. The sides follow from where the caster stands and not from whose turn it is, so
// answers need no special case.
float Fight::skill(int skillId, int skillContinue, FrontCard* caster, FrontCard* target, float time) {
    if (skillId <= 0 || !caster) return time;
    const int level = skillNameShow(skillId, caster, caster->position, time);
    const int lane = getLane(caster->position);
    const bool left = caster->boardPoint.x < 0;
    const Lineup& own = left ? leftCards : rightCards;
    const Lineup& other = left ? rightCards : leftCards;
    // With nobody at the wanted place, the first card found in the foe's front row is the target.
    // It stays null if that row is empty.
    for (int place = 1; !target && isFrontPlace(place); ++place) target = other[place];
    EffectShow* film = initEffect(skillId, baseZOrder, own, caster);
    time = showEffect(film, time, own, other, caster, target, 0);
    // With step 1, showEffect has played the lasting follow-up instead of this film, so neither
    // buffs nor a scene are taken from it.
    if (film->step == 1) return time;
    if (skillContinue == 1 && level != -1) skillPic(skillId, level, film, own, other, lane);
    if (roundState == Begin && !film->scene.empty()) showScene(film->scene, time);
    return time;
}

/// Behind everybody, until the round ends.
void Fight::showScene(const std::string& picture, float time) {
    // The old scene has to go before skillScene is overwritten, since that pointer is how it is
    // found again.
    removeScene();
    skillScene = Sprite::create(picture);
    skillScene->setOpacity(0);
    addChild(skillScene, baseZOrder - 85);
    skillScene->runAction(Action::sequence({Action::wait(time - 0.2f), Action::fadeIn(1)}));
}

void Fight::skillPic(int skillId, int level, const EffectShow* film, const Lineup& own, const Lineup& other, int lane) {
    if (level <= 0) return;
    // Rules 0 and 3 aim at the other side, the rest at the caster's own; showEffect uses the same
    // test. With icestep set, the whole front row gets the buff instead of the caster's lane.
    const bool onOwnSide = film->rule != 0 && film->rule != 3;
    const Lineup& cards = onOwnSide ? own : other;
    std::vector<FrontCard*> targets{cardAt(cards, lane)};
    if (film->icestep != 0) targets = {cards[1], cards[2], cards[3]};
    for (FrontCard* card : targets) {
        if (!card) continue;
        (film->period == 3 ? card->periodBuffs : card->buffs).push_back({skillId, level, onOwnSide, lane});
        card->buffUp(onOwnSide);
    }
}

/// Each caster keeps the film of each of his skills for the whole battle.
EffectShow* Fight::initEffect(int skillId, int z, const Lineup& own, FrontCard* caster) {
    if (!caster) caster = own[0];
    const std::string key = std::to_string(skillId) + "&" + std::to_string(caster ? caster->position : 0);
    // The key joins skill and place, as "12&4" for skill 12 cast from place 4. Both sides have the
    // same places, hence a cache for each. This is a reference into the map, where [] puts a null
    // for a new key, so the assignment below also stores the film.
    EffectShow*& film = (&own == &leftCards ? effectCache1 : effectCache2)[key];
    if (!film) {
        film = new EffectShow(std::to_string(skillId));
        (caster ? static_cast<Node*>(caster) : this)->addChild(film, z);
    }
    return film;
}

float Fight::showEffect(EffectShow* film, float time, const Lineup& own, const Lineup& other, FrontCard* caster,
                        FrontCard* target, int noFollowUp) {
    int skillId = film->skillId.empty() ? 0 : std::stoi(film->skillId);
    // A caller that passes 1 for noFollowUp gets the film itself, even if its step is 1.
    if (noFollowUp != 1 && film->step == 1) {
        skillId += Lasting;
        film = initEffect(skillId, film->getZ(), own, caster);
        if (film->skillId.empty()) return time;
    }
    if (!film->ce.empty()) {
        // For a caster on the left, rule 0 gives false != true, so the effect goes to the foes on
        // the right; rule 1 gives false != false and it stays on the left.
        const bool onRight = (&own == &rightCards) != (film->rule == 0 || film->rule == 3);
        if (film->icestep != 0)
            for (int place : {1, 2, 3}) showDamageEffect(onRight, skillId, place, time);
        else
            showDamageEffect(onRight, skillId, attackPosition, time);
    }
    return film->initEffect(time, own, other, caster, target);
}

void Fight::showDamageEffect(bool onRight, int skillId, int position, float delay) {
    const FieldMap& row = findRow(baseInfo.skillInfo, skillId);
    const FrontCard* card = cardAt(onRight ? rightCards : leftCards, position);
    if (row.text("ce").empty() || !card || isBackPlace(position)) return;
    const int count = row.number("ice");
    auto* effect = new Effects;
    (onRight ? rightLayers : leftLayers)[position]->addChild(effect, baseZOrder + 5);
    effect->initHeadEffect(row.text("ce"), count, card->getPosition(), float(count) * frameDelay + delay);
}

// Returns the level that skillPic writes into the buffs, or -1 for an empty place. A hero's skill
// takes its level from the leader, and 0 without one, which means no buff.
int Fight::skillNameShow(int skillId, FrontCard* card, int position, float delay) {
    const bool left = card->boardPoint.x < 0;
    const Lineup& side = left ? leftCards : rightCards;
    const FrontCard* target = cardAt(side, position);
    if (!target) return -1;
    const FieldMap& row = findRow(baseInfo.skillInfo, skillId);
    const bool ofHero = row.text("skilltype") == "0";
    const bool active = row.text("skilltype") == "1";
    const int level = ofHero   ? (side[0] ? side[0]->heroSkill.level : 0)
                      : active ? target->activeSkill.level
                               : target->assistSkill.level;
    if (skillId == MirrorAnswer) return level;

    const Color color = isOneOf(skillId, SpecialSkills) ? Color(255, 0, 0)
                        : ofHero                        ? BaseInfo::colorYellow
                        : active                        ? BaseInfo::colorBlue
                                                        : BaseInfo::colorGreen;
    StrokeLabel* banner = createStrokeLabel(row.text("name"), color, ofHero ? 48 : 36, 2);
    // In the opening the lane is still out on the left. Front and back row often cast one after the other: one name
    // under the other.
    Point point =
        getLanePoint(left, getLane(position)) + target->getPosition() - Point(0, isBackPlace(position) ? 56 : 20);
    // The leaders stand closer to the screen's edges than their skills' names reach.
    const float farthest = std::max(BannerReach - banner->getSize().width / 2, 0.f);
    // A name 300 wide may stand up to 540 - 150 = 390 from the middle. One wider than 1080 gets 0
    // and is centred; without the max the bounds would be reversed, which std::clamp does not
    // allow.
    point.x = std::clamp(point.x, -farthest, farthest);
    banner->setPosition(point);
    banner->setScale(0.1f);
    banner->setVisible(false);
    addChild(banner, baseZOrder + 101);
    // The name shows up 0.7 seconds before the film, has its final size 0.4 before it, stays until
    // 1.0 after its start and is gone at 1.2.
    banner->runAction(Action::sequence({Action::wait(delay - 0.7f), Action::show(), Action::scaleTo(0.2f, 1.2f),
                                        Action::scaleTo(0.1f, 1), Action::wait(1.4f), Action::scaleTo(0.2f, 0.2f),
                                        Action::removeSelf()}));
    return level;
}
