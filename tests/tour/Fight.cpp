// Battles, from the curtains to how they end.

#include "battle/Fight.h"

#include "battle/FightEnd.h"
#include "battle/FightHelpMode.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/NumberSprite.h"
#include "protocol/message.pb.h"
#include "tour/Tour.h"
#include "tutorial/GuideLayer.h"

namespace {

// Plays three battles: a story level watched stage by stage until it is won, another only as far
// as one hint, and a trial that is lost. begin puts a battle on the scene and starts it, waitFor
// and playToHint hold the tour until something has really appeared, and skipToEnd brings on the
// result and closes the battle. Speed, first fight and guide steps live in the shared baseInfo and
// must be set before begin. Only one battle may be on stage at a time, since it is looked up by
// type.
constexpr Point Middle{568, 320};
// Works out as (1060, 50), in the lower right corner.
constexpr Point RightButton = Middle + Point(492, -270);
const char* const FirstLevel = "15140010101";
/// Long enough for a big skill.
const char* const LaterLevel = "15140010108";
const char* const HardestTrial = "19990010104";

// Trials get the castle behind them, other kinds the forest. Start comes last, when picture, place
// and guide flag are set and the battle is already in the scene.
Fight* begin(int kind, const std::string& target, bool explained = false) {
    auto* fight = new Fight;
    fight->guideFight = explained;
    fight->sceneImage = kind == Fight::Trial ? "battle/bg/castle.jpg" : "battle/bg/forestd.jpg";
    fight->setPosition(Middle);
    FactorManage::getScene()->addChild(fight, 300);
    fight->Start(kind, target, protocol::FIGHT_TYPE_1, 0);
    return fight;
}

/// What lies right on the battle at this height and does not fade yet.
template <class Kind>
void waitFor(Game& game, const std::string& what, int z) {
    game.waitUntil(
        what,
        [z] {
            return stage::find([z](Node* node) {
                       // Only direct children of a battle count, so a label of the same type and
                       // height elsewhere is passed over. Opacity is read from the first child, so
                       // what is found must have one.
                       return node->getZ() == z && dynamic_cast<Kind*>(node) &&
                              dynamic_cast<Fight*>(node->getParent()) &&
                              node->getChildren().front()->getOpacity() == 255;
                   }) != nullptr;
        },
        60);
}

/// Reads every hint on the way there.
void playToHint(Tour& tour, int mode) {
    const std::string title = getPlistText("plist/fight.plist", "Help" + std::to_string(mode));
    // Returns with the wanted hint still open. For mode 4 the title is the text under Help4, and
    // hints with other titles are shown and tapped away.
    while (!Game::showsText(title)) {
        tour.game.waitUntil(
            "a hint", [] { return stage::find<FightHelpMode>() != nullptr; }, 120);
        tour.stop("battle-hint");
        // Asked again after the stop, or the tap would also close the hint the caller wants.
        if (!Game::showsText(title)) tour.game.tap(Middle);
    }
}

/// The server fights the rest, and the player has seen enough of it.
void skipToEnd(Tour& tour, const std::string& name) {
    tour.game.tap(RightButton);
    tour.game.wait(0.5f);
    tour.game.tap(RightButton);
    tour.game.waitUntil("the result", [] { return stage::find<FightEnd>() != nullptr; });
    tour.game.wait(2.5f);
    tour.stop(name);
    // Ends the battle directly instead of tapping the result away.
    stage::find<Fight>()->endBattle();
    tour.game.wait(1);
}

void playFirstBattle(Tour& tour) {
    Game& game = tour.game;
    baseInfo.firstFight = true;
    // Back to zero, so that an earlier run does not keep these hints from appearing.
    for (int step : {GuideLayer::BigSkill, GuideLayer::FrontSkill, GuideLayer::BackSkill, GuideLayer::TornClothes})
        baseInfo.guideSteps[step] = 0;
    begin(Fight::Story, LaterLevel);
    // Waiting for a picture ties the tour to what the battle has reached; the short fixed wait
    // after it lets the movement get to the moment worth showing.
    game.waitForPicture("common/cardbg.jpg");
    game.wait(0.5f);
    tour.stop("battle-curtains");
    game.wait(1);
    tour.stop("battle-leaders");
    game.waitForPicture("battle/ready.png");
    game.wait(3.2f);
    tour.stop("battle-elf");
    game.waitForPicture("battle/start.png", 60);
    game.wait(0.5f);
    tour.stop("battle-begins");
    waitFor<StrokeLabel>(game, "a skill", 201);
    game.wait(0.5f);
    tour.stop("battle-skill");
    waitFor<NumberSprite>(game, "a blow", 250);
    game.wait(0.3f);
    tour.stop("battle-blow");
    playToHint(tour, 4);
    // Tag and itemId must both match, and itemId is compared as text. The result goes straight to
    // tap, so the item has to be there.
    Node* head = stage::find([](Node* node) {
        auto* item = dynamic_cast<CustomMenuItem*>(node);
        return item && item->getTag() == -30 && item->itemId == "1";
    });
    // Tapped while hint 4 is still open, as playToHint leaves it.
    game.tap(head);
    game.wait(0.9f);
    tour.stop("battle-big-skill");
    game.waitForPicture("battle/damage.png");
    game.wait(0.8f);
    tour.stop("battle-combo");
    skipToEnd(tour, "battle-won");
}

}  // namespace

void tourFight(Tour& tour) {
    Game& game = tour.game;
    // The fixed waits below are measured at this speed.
    baseInfo.battleSpeed = 1;
    playFirstBattle(tour);

    begin(Fight::Story, FirstLevel, true);
    playToHint(tour, 3);
    // This battle is dropped without a result. If it stayed, skipToEnd could find it in place of
    // the trial.
    stage::find<Fight>()->removeFromParent();

    begin(Fight::Trial, HardestTrial);
    game.waitForPicture("battle/fightright2.png");
    game.wait(3);
    skipToEnd(tour, "battle-lost");
}
