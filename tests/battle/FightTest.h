/*
 * Sets up battles for tests by scripting the server's reply instead of computing a fight. The
 * fixture builds a small record, registers one answer for three commands and gives out the record
 * and level as they stand when a request arrives, so a test edits them first and opens the battle
 * afterwards. The battle reports back to an Opener, which keeps the results. The wait helpers then
 * run the game until the wanted state can be seen on the stage.
 */
#pragma once

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "data/EffectBase.h"
#include "engine/stage/TimeScale.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/widgets/CustomMenuItem.h"
#include "protocol/message.pb.h"
#include "support/ScreenTest.h"
#include "tutorial/GuideLayer.h"
#include "world/WorldLayer.h"

/// A map that sends the player into battles.
class Opener : public WorldLayer {
public:
    void onEnter() override { BaseLayer::onEnter(); }
    void onEntered() override { BaseLayer::onEntered(); }
    void callBack(bool won) override {
        // Keeps bControl as it is at the moment of the call, since it may change afterwards. A
        // later call overwrites it, while results keeps growing.
        couldAct = bControl;
        results.push_back(won);
    }

    std::vector<bool> results;
    /// On the last of them.
    bool couldAct = false;
};

/// A signed-in player whom the server lets fight whatever battle the test has written.
class FightTest : public ScreenTest {
protected:
    FightTest() {
        baseInfo.battleSpeed = 1;
        baseInfo.showBreak = false;
        baseInfo.firstFight = false;
        for (int step : {GuideLayer::BigSkill, GuideLayer::FrontSkill, GuideLayer::BackSkill, GuideLayer::TornClothes})
            baseInfo.guideSteps[step] = 1;
        record = makeRecord(1);
        for (auto [service, command] : {std::pair{6, 602}, {11, 1109}, {11, 1131}})
            game.server.answer(service, command, answerRecord());
        screen->addChild(caller);
    }

    // Captures this rather than copies, so the answer registered in the constructor serves later
    // changes too, but it must not be called once the fixture is gone.
    GameServer::Answer answerRecord() {
        return [this](World&, const Request&, Response& reply) {
            *reply.mutable_battle() = record;
            *reply.mutable_storylevel() = level;
        };
    }
    /// Two sides of seven; in every round the front rows strike in turn, the player first.
    static protocol::Battle makeRecord(int rounds) {
        protocol::Battle battle;
        battle.set_battleid("b-1");
        battle.set_ishero1win(1);
        // The hit points left, 4200 and 0, are fixed here and not summed from the turns, so a test
        // that alters damage has to adjust them itself if they are to agree.
        fillSide(*battle.mutable_hero1(), {"15232", "10112", "10621", "10211", "19110", "19210", "19410"}, 4200);
        fillSide(*battle.mutable_hero2(), {"16121", "12110", "12220", "12610", "12110", "12220", "12610"}, 0);
        for (int i = 0; i < rounds; ++i) {
            protocol::Round& round = *battle.add_round();
            round.mutable_begin();
            round.mutable_end();
            // Six turns a round: place 1 left, place 1 right, then 2 and 3 likewise. One round
            // thus holds 900 damage from the left and 180 from the right.
            for (int place : {1, 2, 3})
                for (bool left : {true, false}) addTurn(round, left, place, left ? 300 : 60);
        }
        return battle;
    }
    static void fillSide(protocol::Hero& side, const std::vector<const char*>& cards, int leftHp) {
        side.set_name("Grim");
        side.set_maxhp(5000);
        side.set_curhp(5000);
        side.set_lefthp(leftHp);
        for (const char* cardId : cards) {
            protocol::Hero_Card& card = *side.add_card();
            card.set_id(cardId);
            // The card is already in the list here, hence the minus one: the first gets position
            // 0, the seventh 6.
            card.set_position(side.card_size() - 1);
            card.set_hp(900);
            card.set_atk(200);
            card.set_sp(50);
            card.set_heroskilllevel(2);
            card.set_activeskilllevel(2);
            card.set_assistskilllevel(2);
        }
    }
    static protocol::Round_Card& addTurn(protocol::Round& round, bool left, int place, int damage) {
        protocol::Round_Card& turn = *round.add_card();
        turn.set_ishero1(left);
        turn.set_cardposition(place);
        protocol::Round_Damage& hit = *turn.add_damage();
        hit.set_cardposition(place);
        hit.set_damagephysical(damage);
        return turn;
    }

    /// The first turn fills the bars of these lanes.
    static void fillPower(protocol::Battle& battle, const std::vector<int>& lanes) {
        // Ten hits of 1 per lane go into that one turn, so lanes {1, 2} add twenty. The record
        // must already have a first round with a turn in it.
        for (int lane : lanes)
            for (int i = 0; i < 10; ++i) {
                protocol::Round_Damage& hit = *battle.mutable_round(0)->mutable_card(0)->add_damage();
                hit.set_cardposition(lane);
                hit.set_damagephysical(1);
            }
    }
    /// Until the second turn, when a skill may be fired.
    void waitForPower() {
        game.waitUntil(
            "a big skill",
            [] {
                return stage::find([](Node* node) {
                           auto* item = dynamic_cast<CustomMenuItem*>(node);
                           return item && item->getTag() == -30 && item->itemId == "1";
                       }) != nullptr;
            },
            60);
    }

    /// Over the middle of the screen, as most screens do.
    void open(int kind, const std::string& target = "1") {
        auto* fight = new Fight;
        // Caller and place in the scene are set before Start, so both are there when the battle
        // begins.
        fight->callerLayer = caller;
        fight->setPosition(568, 320);
        FactorManage::getScene()->addChild(fight, 300);
        fight->Start(kind, target, protocol::FIGHT_TYPE_1, 4);
        game.step();
    }
    /// The result pop-up of the battle that stands.
    static FightEnd* getEnd() { return stage::find<FightEnd>(); }
    static Fight* getFight() { return stage::find<Fight>(); }
    void waitForEnd(float seconds = 90) {
        game.waitUntil(
            "the end of the battle", [] { return getEnd() != nullptr; }, seconds);
    }
    void waitUntilGone(float seconds = 90) {
        game.waitUntil(
            "the battle to go", [] { return getFight() == nullptr; }, seconds);
        // A speed left over from the battle would carry on into whatever follows, so the scale has
        // to be back at 1.
        EXPECT_EQ(TimeScale::get(), 1);
    }
    /// Until the player may press something.
    void waitForButtons() {
        game.waitForPicture("battle/fightleft.png");
        game.wait(0.1f);
    }
    /// What the server answers next.
    protocol::Battle record;
    protocol::StoryLevel level;
    // Created before the constructor's body runs, which is why the body can already add it to the
    // screen.
    Opener* caller = new Opener;
};
