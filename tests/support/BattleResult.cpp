/*
 * Builds the end of a battle by hand. `showBattleResult` hangs a `Fight` into the current scene,
 * gives it two sides and their health, and puts a `FightEnd` on top of it. `winLevel` passes a
 * made-up reply with one new level through two calls of `FightService`.
 */
#include "support/BattleResult.h"

#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "frame/app/FactorManage.h"
#include "protocol/message.pb.h"
#include "server/Duel.h"

FightEnd* showBattleResult(int kind, bool won, int stars, const FieldMap& rewards, Node* caller) {
    auto* fight = new Fight;
    fight->callerLayer = caller;
    fight->setPosition(568, 320);
    FactorManage::getScene()->addChild(fight, 300);
    fight->fightKind = kind;
    fight->rewardInfo = rewards;
    bookNewCard(rewards.text("reward_card_id"), rewards.text("ucard_id"));
    *fight->battle->mutable_hero1() = makeSide("Velma", {"15132", "10722", "10520", "10621"}, 20);
    *fight->battle->mutable_hero2() = makeSide("Brute Skarn", {"12211", "12110", "12110", "12110"}, 6);
    // Both refer into the fight's own battle, so the health set below reaches it without being
    // copied back.
    protocol::Hero& own = *fight->battle->mutable_hero1();
    protocol::Hero& demon = *fight->battle->mutable_hero2();
    // Multiplied before it is divided: in whole numbers 1005 leaves 904, while 1005 / 10 * 9 would
    // leave 900.
    own.set_lefthp(won ? own.maxhp() * 9 / 10 : 0);
    demon.set_lefthp(won ? 0 : demon.maxhp() / 4);

    auto* end = new FightEnd("", stars);
    end->fight = fight;
    end->won = won;
    fight->addChild(end, 550);
    end->Show();
    return end;
}

void winLevel(int level, int exp, int requiredExp) {
    Response reply;
    protocol::UserLevel& reached = *reply.add_useduserlevel();
    reached.set_level(level);
    reached.set_currentexp(exp);
    reached.set_requiredexp(requiredExp);
    FightService::bookUserInfo(reply);
    FightService::assembleUserInfo(reply);
}
