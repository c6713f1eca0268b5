// What the player has, and how he stands among all others.

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "home/RankList.h"
#include "home/TotalRank.h"
#include "tour/Tour.h"

namespace {

// Shows the player's resources on three screens, then the titles, then the rankings. makeAName
// comes first, so that the bars and lists have numbers to show. The pop-ups are laid over the
// world map, the last of the three screens, and closed by taps at fixed distances from the middle.
// Scores held by the server are changed before the pop-up that shows them is opened.
constexpr Point Middle{568, 320};

/// What the tour's player has to show, and how the server knows him.
void makeAName(Game& game) {
    // A reference, so these entries land in the shared baseInfo. The client keeps them as text,
    // the server keeps its own as numbers.
    FieldMap& player = baseInfo.gameUserInfo;
    player["max_move"] = "120";
    player["reel"] = "6";
    player["arena_usable_point"] = "960";
    player["game_gold"] = "1274300";
    game.server.visit([](World& world) {
        world.player.set_exploitpoint(12840);
        world.player.set_arenapoint(640);
        world.player.set_guildname("Silver Harbour");
    });
}

// Waits for the scene itself and then two seconds more, so the bar is filled when the stop comes.
void showBar(Tour& tour, NextScene on, const std::string& name) {
    FactorManage::switchScene(on);
    tour.game.waitForScene(int(on));
    tour.game.wait(2);
    tour.stop(name);
}

template <class PopUp>
void open(Tour& tour, PopUp* popUp, const std::string& name) {
    popUp->setPosition(Middle);
    FactorManage::getScene()->addChild(popUp, 200);
    // Longer than elsewhere in this tour, to let the rows arrive as well as the pop-up.
    tour.game.wait(3);
    tour.stop(name);
}

void tapAndWait(Game& game, Point point) {
    game.tap(point);
    game.wait(0.6f);
}

/// Rows, and the map beneath, have such tags too.
void tapTab(Game& game, TotalRank* ranks, int tag) {
    // Searches only below the ranking, and only menu items, since the tag alone would also match
    // other nodes.
    game.tap(stage::find([tag](Node* node) { return node->getTag() == tag && dynamic_cast<MenuItem*>(node); }, ranks));
}

}  // namespace

void tourRanks(Tour& tour) {
    Game& game = tour.game;
    makeAName(game);
    showBar(tour, NextScene::Story, "resources-in-the-story");
    showBar(tour, NextScene::Arena, "resources-in-the-arena");
    showBar(tour, NextScene::World, "resources-on-the-map");
    game.tap(stage::findTag(-18));
    game.wait(0.3f);
    tour.stop("move-help");
    game.wait(2.5f);
    game.tap(stage::findTag(-15));
    game.wait(0.6f);
    tour.stop("move-price");
    // Comes to (750, 205) on the price box, which must still be open.
    tapAndWait(game, Middle + Point(182, -115));
    tour.stop("move-bought");

    game.tap(stage::findTag(-19));
    game.wait(2);
    tour.stop("titles");
    tapAndWait(game, Middle + Point(352, 203));
    // Raised from 12840 to 110000 before the list opens, so the player appears under a higher
    // title.
    game.server.visit([](World& world) { world.player.set_exploitpoint(110000); });
    open(tour, new RankList, "titles-by-place");
    tapAndWait(game, Middle + Point(352, 203));

    // Kept by pointer because the tabs are searched inside it; it must stay open until the last
    // tab is tapped.
    auto* ranks = new TotalRank(-132, true);
    open(tour, ranks, "ranking-exploit");
    // Pulls the rows up by 250 to bring lower places into view.
    stage::drag({600, 150}, {600, 400});
    game.wait(1);
    tour.stop("ranking-further-down");
    tapTab(game, ranks, TotalRank::TOTARANK_ARENA);
    game.wait(2);
    tour.stop("ranking-arena");
    tapTab(game, ranks, TotalRank::TOTARANK_POWER);
    game.wait(2);
    tour.stop("ranking-power");
    tapAndWait(game, Middle + Point(370, 218));
}
