/*
 * Plays a whole battle in one go and returns a record of every round, turn and blow. Duel::fight
 * hands itself to a Referee, which turns the two heroes into Sides, plays up to 15 rounds and
 * writes each step into the record as it happens. All chance comes from one generator seeded by
 * the Duel, so the same Duel gives the same record, and an added order changes nothing before its
 * moment. makeSide and addCard prepare the heroes that a Duel needs.
 */
#include "server/Duel.h"

#include <algorithm>
#include <random>
#include <utility>

#include "battle/BattleSkills.h"
#include "server/Catalogue.h"

namespace {

using Skills = google::protobuf::RepeatedPtrField<protocol::Round_SkillEffect>;

/// They answer what the card suffers.
bool isGuard(int skill) {
    // The 0 stands for a card without an active skill. It is listed here so that playTurn, which
    // never fires a guard, does not fire it either.
    return isOneOf(skill, {0, MirrorOfLight, StoneStance, RunesOfIron, ObsidianHide, FrozenMirror, VeilOfThorns});
}
bool returnsSpells(int skill) {
    return isOneOf(skill, {MirrorOfLight, FrozenMirror, VeilOfThorns});
}
// Their amount counts as magic, which shields and misses do not stop, but which some guards throw
// back in part.
bool isSpell(int skill) {
    return isOneOf(skill, {FireSpit, ArcaneBolt, BrambleWhip, SoulRend, IceBind, FireFlask, CoveringFire, RootSnare,
                           SoulSiphon, ChokingSmoke, RainOfEmbers});
}
bool drinksHealth(int skill) {
    return isOneOf(skill, {BurningBite, BoardingCut, HealingSong, SoulSiphon});
}

/// The larger of the two numbers in a skill's text: its damage, its healing or its gain.
int getAmount(int skill, int level) {
    // The catalogue holds tenths. With 500 + 20 per level and 300 + 100 per level, level 3 gives
    // 560 and 600, so the amount is 60. An unknown skill has 0.
    const auto numbers =
        lookUpNumbers("SELECT explainbase, explainup, explainbase1, explainup1 FROM gs_skill WHERE skill_id = ?",
                      std::to_string(skill));
    if (numbers.empty()) return 0;
    return std::max(numbers[0] + level * numbers[1], numbers[2] + level * numbers[3]) / 10;
}

// Points to a card inside the Duel, which therefore has to outlive it.
struct Fighter {
    const protocol::Hero_Card* card = nullptr;  ///< none at an empty place
    int activeSkill = 0;
    int activeAmount = 0;
    int assistSkill = 0;
    int assistAmount = 0;
    int power = 0;  ///< a big skill is ready at 100
    bool held = false;
};

/// All cards of a side share one health.
struct Side {
    Side(const protocol::Hero& hero, bool own);
    bool has(int place) const { return places[place].card; }
    /// Who takes the blows from the other side's place.
    int getTarget(int place) const;
    /// Both tell what has come of it. Only a blow can end a battle.
    int gain(int amount) { return change(std::min(amount, maxHp - hp)); }
    // Leaves at least 1: at 40 health a loss of 60 takes 39 and returns 39, so the record tells
    // what was really lost. A blow does not go through here but lowers hp directly.
    int lose(int amount) { return -change(-std::min(amount, hp - 1)); }

    bool own;
    Fighter places[7];
    int hp;
    int maxHp;
    int strength;  ///< that leader, elf and equipment lend to the front row
    int speed;     ///< that elf and equipment lend to it
    int heroSkill = 0;
    int heroAmount = 0;
    int venom = 0;

private:
    int change(int amount) {
        hp += amount;
        return amount;
    }
};

Side::Side(const protocol::Hero& hero, bool own)
    : own(own),
      hp(hero.curhp()),
      maxHp(hero.maxhp()),
      strength(hero.userelves().atk() + hero.equipment().atk()),
      speed(hero.userelves().sp() + hero.equipment().sp()) {
    // Positions must be 0 to 6, as they are the index into places. A card that the catalogue lacks
    // makes at() throw.
    for (const protocol::Hero_Card& card : hero.card()) {
        const auto skills =
            lookUpNumbers("SELECT hero_skill, active_skill, assist_skill FROM gs_card WHERE card_id = ?", card.id());
        Fighter& fighter = places[card.position()];
        fighter.card = &card;
        fighter.activeSkill = skills.at(1);
        fighter.activeAmount = getAmount(skills.at(1), card.activeskilllevel());
        fighter.assistSkill = skills.at(2);
        fighter.assistAmount = getAmount(skills.at(2), card.assistskilllevel());
        // Only the leader at place 0 brings a hero skill and lends its attack to the front row; it
        // takes no turns itself.
        if (card.position() > 0) continue;
        heroSkill = skills.at(0);
        heroAmount = getAmount(heroSkill, card.heroskilllevel());
        strength += card.atk() + (heroSkill == BattleCry ? heroAmount : 0);
    }
}

int Side::getTarget(int place) const {
    // First the card opposite, then the first one standing in front, and the leader when the front
    // row is empty. If 3 is attacked and only 2 is filled, 2 is hit.
    for (int candidate : {place, 1, 2, 3})
        if (has(candidate)) return candidate;
    return 0;
}

// Lives for one battle. record grows as the battle goes on, and round points to its newest entry,
// so it is valid only once playRound has added one.
class Referee {
public:
    explicit Referee(const Duel& duel)
        : duel(duel), left(duel.own, true), right(duel.enemy, false), chance(duel.chance) {}

    protocol::Battle judge();

private:
    static constexpr int lastRound = 15;

    bool isOver() const { return left.hp <= 0 || right.hp <= 0; }
    // Each call uses up one number of the sequence. A check that is added, dropped or moved
    // changes the course of all that follows.
    bool happens(int percent) { return int(chance() % 100) < percent; }
    Duel::Moment now() const { return {record.round_size(), round->card_size()}; }

    void playRound();
    void dropStar(Side& side, Side& other);
    std::vector<std::pair<Side*, int>> getTurns();
    void playTurn(Side& side, int place, bool big);
    void hit(protocol::Round_Card& turn, Side& side, Side& other, int place, int physical, int magic);
    void fire(Side& side, const std::vector<int>& places);
    void fireReady(Side& side);
    void closeRound();
    void markLastingSkills(const Side& side, const Side& other);

    const Duel& duel;
    Side left;
    Side right;
    // The C++ standard fixes this generator's sequence, so a seed gives the same battle on any
    // platform.
    std::minstd_rand chance;
    protocol::Battle record;
    protocol::Round* round = nullptr;
};

void addSkill(Skills* skills, int skill, int place, const Side& caster) {
    protocol::Round_SkillEffect& effect = *skills->Add();
    effect.set_skillid(skill);
    effect.set_cardposition(place);
    effect.set_ishero1(caster.own);
}

// Shares of health are compared by cross products: 300 of 1000 against 200 of 500 is 150000 to
// 200000, so the enemy wins. A tie goes to the enemy as well. Health may have dropped below 0 and
// is recorded as 0.
protocol::Battle Referee::judge() {
    *record.mutable_hero1() = duel.own;
    *record.mutable_hero2() = duel.enemy;
    while (!isOver() && record.round_size() < lastRound) playRound();

    // After the last round the side that has kept more of its health wins.
    record.set_ishero1win(right.hp <= 0 || left.hp * double(right.maxHp) > right.hp * double(left.maxHp));
    record.mutable_hero1()->set_lefthp(std::max(left.hp, 0));
    record.mutable_hero2()->set_lefthp(std::max(right.hp, 0));
    return record;
}

// Falling stars come first, then the turns with the orders placed behind them, then big skills on
// automatic, and at last healing and poison.
void Referee::playRound() {
    round = record.add_round();
    round->mutable_begin();
    round->mutable_end();
    // The new round is already counted, so stars fall in rounds 1, 4, 7, 10 and 13.
    if (record.round_size() % 3 == 1) {
        dropStar(left, right);
        dropStar(right, left);
    }
    for (auto [side, place] : getTurns()) {
        if (isOver()) break;
        playTurn(*side, place, false);
        // Noted before any order is fired, because firing adds turns and now() would no longer
        // match the second order of the same moment.
        const Duel::Moment moment = now();
        for (const Duel::Order& order : duel.orders) {
            if (order.moment != moment) continue;
            // The game looks for the latest right behind the turn; the earlier ones have to come out as it saw them.
            const int earlier = round->card_size();
            fire(left, order.places);
            // With the moment after turn 2 and an earlier order that added turns 3 and 4, the new
            // turn 5 moves to third place and those two slide behind it.
            auto& turns = *round->mutable_card();
            std::rotate(turns.pointer_begin() + moment.turn, turns.pointer_begin() + earlier, turns.pointer_end());
        }
    }
    // Orders fire for the player's side alone; the enemy uses big skills only here.
    if (duel.automaticFrom <= now()) {
        fireReady(left);
        fireReady(right);
    }
    // Skipped after the deciding blow, as healing could lift a beaten side above 0 again.
    if (!isOver()) closeRound();
    round->set_hp1(std::max(left.hp, 0));
    round->set_hp2(std::max(right.hp, 0));
}

// Strikes each filled place in front, but through lose(), so it cannot decide the battle.
void Referee::dropStar(Side& side, Side& other) {
    if (side.heroSkill != FallingStar) return;
    protocol::Round_Begin& begin = *round->mutable_begin();
    addSkill(side.own ? begin.mutable_heroskill() : begin.mutable_enemyheroskill(), FallingStar, 0, side);
    for (int place : {1, 2, 3}) {
        if (!other.has(place)) continue;
        protocol::Round_Damage& damage = side.own ? *begin.add_damage1() : *begin.add_damage2();
        damage.set_cardposition(place);
        damage.set_damagemagic(other.lose(side.heroAmount));
    }
}

/// The front rows strike in turn, the fastest card first.
std::vector<std::pair<Side*, int>> Referee::getTurns() {
    std::vector<std::pair<Side*, int>> turns;
    // The sort is stable, so at equal speed this order stands: lower places first, and at the same
    // place the player's card before the enemy's.
    for (int place : {1, 2, 3})
        for (Side* side : {&left, &right})
            if (side->has(place)) turns.emplace_back(side, place);
    std::ranges::stable_sort(turns, std::greater(), [](const auto& turn) {
        return turn.first->speed + turn.first->places[turn.second].card->sp();
    });
    return turns;
}

// Plays one card's turn, an ordinary one or a big skill. The place must be 1 to 3, with the helper
// standing three places behind it.
void Referee::playTurn(Side& side, int place, bool big) {
    Side& other = side.own ? right : left;
    Fighter& fighter = side.places[place];
    const Fighter& helper = side.places[place + 3];
    // Being held costs one ordinary turn and is cleared by it. A big skill goes through regardless
    // and clears it too.
    const bool held = std::exchange(fighter.held, false) && !big;
    // Shatter does not fire by itself; it only joins an IceBind further down.
    const int assist = !held && helper.card && helper.assistSkill != Shatter && happens(40) ? helper.assistSkill : 0;
    // A big turn is sure to use the skill, an ordinary one does so half of the time. Guards stay
    // out of both.
    const int skill = !held && !isGuard(fighter.activeSkill) && (big || happens(50)) ? fighter.activeSkill : 0;

    protocol::Round_Card& turn = *round->add_card();
    turn.set_ishero1(side.own);
    turn.set_cardposition(place);
    turn.set_frontnomove(held);
    turn.set_backnomove(assist == 0);
    if (!held) {
        // Every round makes them angrier, so that no battle goes on for ever.
        const int force = (big ? 160 : 100) + 8 * record.round_size() - int(chance() % 30);
        // In round 5 the force is 111 to 140, for a big skill 171 to 200. Attack 200 with strength
        // 300 at force 120 gives 600. Skill amounts are added later and do not grow with the
        // force.
        int physical = (fighter.card->atk() + side.strength) * force / 100;
        int magic = 0;
        if (assist) {
            addSkill(turn.mutable_backskill(), assist, place + 3, side);
            (isSpell(assist) ? magic : physical) += helper.assistAmount;
        }
        if (skill) {
            addSkill(turn.mutable_frontskill(), skill, place, side);
            (isSpell(skill) ? magic : physical) += fighter.activeAmount;
        }
        // Binds the card directly opposite, even when the blow lands elsewhere. It misses its next
        // ordinary turn, in this round if it is slower, otherwise in the next.
        if (skill == IceBind && other.has(place)) {
            other.places[place].held = true;
            turn.mutable_frontskill(0)->set_restrictenemy(1);
            if (helper.assistSkill == Shatter) {
                addSkill(turn.mutable_frontskill(), Shatter, place, side);
                magic += helper.assistAmount;
            }
        }

        const int target = other.getTarget(place);
        hit(turn, side, other, target, physical, magic);
        // The second arrow and the whirl carry no magic, so skill amounts of spells count once.
        if (skill == TwinArrows) hit(turn, side, other, target, physical / 2, 0);
        if (skill == WhirlOfBlades)
            for (int next : {1, 2, 3})
                if (next != target && other.has(next)) hit(turn, side, other, next, physical / 3, 0);
        // A quarter of the blow as it was struck, whether or not the other side stopped it, and no
        // more than is missing to full health. The entry 0 exists because hit() has run.
        if (drinksHealth(skill) || drinksHealth(assist)) turn.mutable_damage(0)->set_suckhp(side.gain(physical / 4));
    }
    // A held card gathers power too. Two turns and two blows suffered make 60 + 40 = 100.
    fighter.power = big ? 0 : fighter.power + 30;
    turn.set_hp1(std::max(left.hp, 0));
    turn.set_hp2(std::max(right.hp, 0));
}

// Shield, miss and thorns exclude one another, in this order, and touch only the physical part.
// Magic is answered separately by the guard of the card that is hit.
void Referee::hit(protocol::Round_Card& turn, Side& side, Side& other, int place, int physical, int magic) {
    protocol::Round_Damage& damage = *turn.add_damage();
    damage.set_cardposition(place);
    if (other.heroSkill == ShieldWall && happens(20)) {
        addSkill(damage.mutable_enemyheroskill(), ShieldWall, place, other);
        damage.set_reflectphysical(side.lose(other.heroAmount));
        physical = 0;
    } else if (happens(other.heroSkill == WindInTheSails ? 20 : 4)) {
        physical = 0;
    } else if (other.heroSkill == OathOfThorns) {
        addSkill(damage.mutable_enemyheroskill(), OathOfThorns, place, other);
        damage.set_reflectphysical(side.lose(physical / 8));
    }
    const int guard = other.places[place].activeSkill;
    if (magic > 0 && returnsSpells(guard)) {
        addSkill(damage.mutable_enemyfrontskill(), guard, place, other);
        // A third goes back to the striker, but the card still suffers all of the magic.
        damage.set_reflectmagic(side.lose(magic / 3));
    }
    damage.set_damagephysical(physical);
    damage.set_damagemagic(magic);
    // Taken off directly and not by lose(), since a blow may bring the side to 0 or below and end
    // the battle.
    other.hp -= physical + magic;
    other.places[place].power += 20;
}

// Places come from the game's request, so those outside the front row or without a card are passed
// over. The first turn of the series carries the number of turns in it.
void Referee::fire(Side& side, const std::vector<int>& places) {
    const int first = round->card_size();
    for (int place : places)
        if (place >= 1 && place <= 3 && side.has(place)) playTurn(side, place, true);
    if (round->card_size() > first) round->mutable_card(first)->set_strongattackcount(round->card_size() - first);
}

void Referee::fireReady(Side& side) {
    // Needed for the second side, which must not fire after the first has decided the battle.
    if (isOver()) return;
    std::vector<int> ready;
    for (int place : {1, 2, 3})
        if (side.places[place].power >= 100) ready.push_back(place);
    fire(side, ready);
}

// Both sides bleed first, then heal, then suffer poison. No loss here can end the battle, as all
// go through lose().
void Referee::closeRound() {
    const auto getHealing = [](const Side& side) {
        return side.heroSkill == LightOfDawn ? side.heroAmount : side.heroSkill == BloodToll ? side.heroAmount / 2 : 0;
    };
    const auto bleed = [](const Side& side, Side& other) {
        return side.heroSkill == BloodToll ? other.lose(side.heroAmount) : 0;
    };
    const auto poison = [](const Side& side, Side& other) {
        if (side.heroSkill != CreepingVenom) return 0;
        // Venom rises by one each round up to three and stays: an amount of 40 takes 40, 80, 120
        // and 120 again.
        other.venom = std::min(other.venom + 1, 3);
        return other.lose(side.heroAmount * other.venom);
    };
    protocol::Round_End& end = *round->mutable_end();
    const int bled1 = bleed(right, left), bled2 = bleed(left, right);
    // Healing and bleeding are told as one number: 50 healed and 30 bled give 20, and it is
    // negative when the bleeding was more.
    end.set_curehp1(left.gain(getHealing(left)) - bled1);
    end.set_curehp2(right.gain(getHealing(right)) - bled2);
    end.set_damagepoison1(poison(right, left));
    end.set_damagepoison2(poison(left, right));
    // Read after the poison calls, which raise the counts.
    end.set_poisoncount1(left.venom);
    end.set_poisoncount2(right.venom);
    markLastingSkills(left, right);
    markLastingSkills(right, left);
}

void Referee::markLastingSkills(const Side& side, const Side& other) {
    Skills* lasting = round->mutable_end()->mutable_validskill();
    if (isOneOf(side.heroSkill, {BannerOfDread, WitheringWord})) addSkill(lasting, side.heroSkill, 0, side);
    // Lists the cards still bound when the round ends. The place is that of the bound card, while
    // the skill is booked on the side that cast it.
    for (int place : {1, 2, 3})
        if (other.places[place].held) addSkill(lasting, IceBind, place, side);
}

}  // namespace

// Leaves the Duel as it is, so it can be played again after more orders have been added.
protocol::Battle Duel::fight() const {
    return Referee(*this).judge();
}

// The index in the list is the place, and an empty id leaves it open. Gains are per ten levels:
// base 100 with gain 25 at level 30 is 175, and skills are then at level 4. An id missing from the
// catalogue makes at() throw.
protocol::Hero makeSide(const std::string& name, const std::vector<std::string>& cardIds, int level) {
    protocol::Hero side;
    side.set_name(name);
    for (size_t place = 0; place < cardIds.size(); ++place) {
        if (cardIds[place].empty()) continue;
        const auto values = lookUpNumbers(
            "SELECT atk, atk_up, hp, hp_up, sp, sp_up, star FROM gs_card WHERE card_id = ?", cardIds[place]);
        protocol::Hero_Card card;
        card.set_id(cardIds[place]);
        card.set_position(int(place));
        card.set_level(level);
        card.set_atk(values.at(0) + values.at(1) * level / 10);
        card.set_hp(values.at(2) + values.at(3) * level / 10);
        card.set_sp(values.at(4) + values.at(5) * level / 10);
        card.set_star(values.at(6));
        card.set_heroskilllevel(1 + level / 10);
        card.set_activeskilllevel(1 + level / 10);
        card.set_assistskilllevel(1 + level / 10);
        addCard(side, card);
    }
    return side;
}

void addCard(protocol::Hero& side, const protocol::Hero_Card& card) {
    *side.add_card() = card;
    // The card's health must be set before this. The current health is filled up with each card,
    // so a side made this way starts unhurt.
    side.set_maxhp(side.maxhp() + card.hp());
    side.set_curhp(side.maxhp());
}
