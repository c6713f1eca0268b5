// How battles end.

#include "battle/FightEnd.h"

#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/BattleResult.h"
#include "tour/Tour.h"

namespace {

// Shows how battles of several kinds end without fighting them: the outcome, the stars and the
// rewards are handed over as if a battle had just reported them. Each result belongs to a fight,
// and removing that fight clears the stage for the next one. Player data and the list of gained
// levels are shared, so they are set or emptied around the results that depend on them.
void showResult(Tour& tour, const std::string& name, int kind, bool won, int stars, const FieldMap& rewards) {
    FightEnd* end = showBattleResult(kind, won, stars, rewards);
    tour.game.wait(3.5f);
    tour.stop(name);
    end->fight->removeFromParent();
    tour.game.wait(0.5f);
}

// Values are text, and each recruit count has its type beside it. The helper's share is 0 with
// type 0, so an empty reward is shown along with the filled ones.
const FieldMap demon{
    {"demon_level", "3"},
    {"exploit", "24"},
    {"exp", "45"},
    {"assault_count", "3"},
    {"reward_gold_find", "450"},
    {"reward_gold_help", "180"},
    {"reward_gold_max_contribute", "300"},
    {"reward_gold_kill", "600"},
    {"reward_recruit_find", "1"},
    {"reward_recruit_find_type", "1"},
    {"reward_recruit_help", "0"},
    {"reward_recruit_help_type", "0"},
    {"reward_recruit_max_contribute", "2"},
    {"reward_recruit_max_contribute_type", "5"},
    {"reward_recruit_kill", "3"},
    {"reward_recruit_kill_type", "2"},
    {"fight_id", "7001"},
};

}  // namespace

void tourFightEnd(Tour& tour) {
    FactorManage::switchScene(NextScene::Story);
    tour.game.waitForScene(int(NextScene::Story));
    // Emptied so that a level gained earlier does not turn up in these results.
    FightService::vmapUserLevelList.clear();
    // The player needs a guild and an assault count before the demon results are built.
    baseInfo.gameUserInfo["guild_id"] = "7";
    baseInfo.gameUserInfo["assault_count"] = "14";
    showResult(tour, "won-against-a-demon", Fight::Zone, true, 3, demon);
    showResult(tour, "lost-against-a-demon", Fight::Zone, false, 2, demon);
    showResult(tour, "lost-assault", Fight::Assault, false, 1, demon);
    showResult(tour, "won-boss", Fight::Boss, true, 2, {{"gold_up", "3840"}});
    showResult(tour, "won-story", Fight::Story, true, 3,
               {{"star", "3"}, {"gold_up", "280"}, {"exp", "28"}, {"power_fragment", "2"}});
    showResult(tour, "lost-story", Fight::Story, false, 3, {});
    showResult(tour, "won-duel", Fight::Duel, true, 1, {});

    // One above the present level: a player at 12 is shown reaching 13.
    winLevel(baseInfo.gameUserInfo.number("level") + 1, 40, 1400);
    showResult(tour, "level-up", Fight::Tower, true, 2,
               {{"gold_up", "900"}, {"elves_fruit", "502"}, {"fruit_num", "2"}});
    // The level just shown must not come up again with the card below.
    FightService::vmapUserLevelList.clear();

    // The card is booked first, because the rewards refer to it by its id u90.
    bookNewCard("12610", "u90");
    FightEnd* end =
        showBattleResult(Fight::Story, true, 2, {{"star", "2"}, {"ucard_id", "u90"}, {"reward_card_id", "12610"}});
    tour.game.wait(3);
    // This tap between result and stop is why showResult is not used here, and why the fight is
    // removed by hand below.
    tour.game.tap({568, 320});
    tour.game.wait(4);
    tour.stop("card-from-a-story");
    end->fight->removeFromParent();
}
