/*
 * Decides when a battle hint is due and puts it on the battle layer. The explain methods test a
 * turn against the guide steps, keep the card's place in helpCardIndex and set a delayed call,
 * which takes no arguments and reads the place from there. The hints go up through createHelpMode,
 * which uses the mode as the child's tag and so finds one that is already up.
 */
#include "battle/Fight.h"

#include <algorithm>

#include "battle/FightHelpMode.h"
#include "battle/FrontCard.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"

// A step without an entry counts as open, just like one stored as 0.
bool Fight::isGuideStepOpen(int step) {
    auto found = baseInfo.guideSteps.find(step);
    return found == baseInfo.guideSteps.end() || found->second == 0;
}

void Fight::createHelpMode(int mode, Point point) {
    if (getChildByTag(mode)) return;  // two blows may land together
    if (mode > 4) {
        if (baseInfo.gameUserInfo.number("level") < 1) return;
        const int lesson = mode == 5   ? GuideLayer::FrontSkill
                           : mode == 6 ? GuideLayer::BackSkill
                                       : GuideLayer::TornClothes;
        GuideLayer::report(lesson, GuideLayer::Shown);
    }
    addChild(new FightHelpMode(mode, point), 500, mode);
}

void Fight::createHelpMode1() {
    createHelpMode(1, {0, 0});
}

void Fight::createHelpMode2() {
    createHelpMode(2, {-452, 125});
}

void Fight::createHelpMode3() {
    createHelpMode(3, {-180, 10});
}

void Fight::createHelpMode5() {
    createHelpMode(5, leftCards[helpCardIndex]->getParent()->getPosition() + Point(0, 66));
}

void Fight::createHelpMode6() {
    createHelpMode(6, leftCards[helpCardIndex]->getParent()->getPosition() + Point(-ringRadius, 66));
}

/// The first skill of a knight, once the round is nearly over.
void Fight::explainFrontSkill(const protocol::Round_Card& turn) {
    const FrontCard* card = cardAt(leftCards, turn.cardposition());
    const bool lastTurn = cardIndex + 1 == getRound().card_size();
    if (turn.ishero1() != 1 || !lastTurn || !card || !card->cardId.starts_with("101") ||
        !isGuideStepOpen(GuideLayer::FrontSkill))
        return;
    helpCardIndex = turn.cardposition();
    callAfter(stepDelay, &Fight::createHelpMode5);
}

void Fight::explainHelper(const protocol::Round_Card& turn, const FrontCard* helper) {
    const bool lastTurn = cardIndex + 1 == getRound().card_size();
    // Own cards without the leader, who has place 0. With 4 of them a round of 4 turns stops at
    // the next check, and one of 5 passes it.
    const auto fighters = LineupSize - 1 - std::count(leftCards.begin() + 1, leftCards.end(), nullptr);
    if (turn.ishero1() != 1 || !lastTurn || !attackDone || fighters >= getRound().card_size()) return;
    // The lesson on the back row waits until the one on the front row is done.
    if (!helper->cardId.starts_with("191") || isGuideStepOpen(GuideLayer::FrontSkill) ||
        !isGuideStepOpen(GuideLayer::BackSkill))
        return;
    helpCardIndex = helper->position;
    callAfter(stepDelay + 0.5f, &Fight::createHelpMode6);
}
