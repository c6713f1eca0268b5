/*
 * Rewrites a battle record in place before it is played. Each side loses cards that are off the
 * board or doubled, then each round has its begin, its end and its turns put in bounds. Skill and
 * damage entries with a stray place are erased, while a turn with one is only marked, since its
 * index counts.
 */
#include "battle/TidyBattle.h"

#include <algorithm>

#include "battle/Lineup.h"
#include "protocol/message.pb.h"

namespace {

/// Far more than any card has.
constexpr int MostPoints = 100'000'000;
// Fails isPlace, so it can mark both a card to be erased and a turn that belongs to nobody.
constexpr int Nowhere = -1;

// Keeps the sign: 250,000,000 becomes 100,000,000 and -5 stays. Up to 21 amounts at the limit
// still add up within a 32-bit int.
int limit(int points) {
    return std::clamp(points, -MostPoints, MostPoints);
}

bool isPlace(int place) {
    return place >= 0 && place < LineupSize;
}

template <class List>
void dropStrays(List* list) {
    const auto isStray = [](const auto& entry) { return !isPlace(entry.cardposition()); };
    list->erase(std::remove_if(list->begin(), list->end(), isStray), list->end());
}

using Damages = google::protobuf::RepeatedPtrField<protocol::Round_Damage>;

void tidyDamages(Damages* damages) {
    dropStrays(damages);
    for (protocol::Round_Damage& damage : *damages) {
        damage.set_damagephysical(limit(damage.damagephysical()));
        damage.set_damagemagic(limit(damage.damagemagic()));
        damage.set_reflectphysical(limit(damage.reflectphysical()));
        damage.set_reflectmagic(limit(damage.reflectmagic()));
        damage.set_suckhp(limit(damage.suckhp()));
        dropStrays(damage.mutable_enemyheroskill());
        dropStrays(damage.mutable_enemyfrontskill());
    }
}

// Index 0 is place 1, so an unplaced third hit gets place 3. An unplaced seventh gets 7, which is
// off the board, and is dropped afterwards.
void placeInOrder(Damages* damages) {
    for (int i = 0; i < damages->size(); ++i)
        if (!damages->Get(i).has_cardposition()) damages->Mutable(i)->set_cardposition(i + 1);
}

void tidyBegin(protocol::Round_Begin& begin) {
    for (auto* skills : {begin.mutable_heroskill(), begin.mutable_enemyheroskill(), begin.mutable_frontskill(),
                         begin.mutable_enemyfrontskill(), begin.mutable_backskill(), begin.mutable_enemybackskill()})
        dropStrays(skills);
    for (Damages* damages : {begin.mutable_damage1(), begin.mutable_damage2()}) {
        // Must come before tidyDamages: erasing a stray entry shifts the later ones, which would
        // then get the wrong place.
        placeInOrder(damages);
        tidyDamages(damages);
    }
}

void tidyEnd(protocol::Round_End& end) {
    dropStrays(end.mutable_validskill());
    end.set_curehp1(limit(end.curehp1()));
    end.set_curehp2(limit(end.curehp2()));
    end.set_damagepoison1(limit(end.damagepoison1()));
    end.set_damagepoison2(limit(end.damagepoison2()));
}

void tidySide(protocol::Hero& hero) {
    // Of two cards on one place the later stands there.
    bool taken[LineupSize] = {};
    auto* cards = hero.mutable_card();
    // Walked from the back so that the later card claims the place first. With positions 2, 9, 2
    // the last card keeps 2, and the other two become Nowhere and are erased.
    for (int i = cards->size() - 1; i >= 0; --i) {
        const int place = cards->Get(i).position();
        if (isPlace(place) && !taken[place])
            taken[place] = true;
        else
            cards->Mutable(i)->set_position(Nowhere);
    }
    const auto isNowhere = [](const protocol::Hero_Card& card) { return card.position() == Nowhere; };
    cards->erase(std::remove_if(cards->begin(), cards->end(), isNowhere), cards->end());
}

}  // namespace

void tidyBattle(protocol::Battle& battle) {
    // The mutable accessors create a message that is absent, so both sides exist from here on.
    tidySide(*battle.mutable_hero1());
    tidySide(*battle.mutable_hero2());
    for (protocol::Round& round : *battle.mutable_round()) {
        tidyBegin(*round.mutable_begin());
        tidyEnd(*round.mutable_end());
        // Turns stay, even those of nobody: the server counts them.
        for (int i = 0; i < round.card_size(); ++i) {
            protocol::Round_Card& turn = *round.mutable_card(i);
            if (!isPlace(turn.cardposition())) turn.set_cardposition(Nowhere);
            // Counts this turn too: in a round of 5 turns, the one at index 3 can have 2 at most.
            turn.set_strongattackcount(std::clamp(turn.strongattackcount(), 0, round.card_size() - i));
            for (auto* skills : {turn.mutable_heroskill(), turn.mutable_frontskill(), turn.mutable_backskill()})
                dropStrays(skills);
            tidyDamages(turn.mutable_damage());
        }
    }
}
