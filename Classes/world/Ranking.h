#pragma once

#include <optional>

#include "world/WorldPopLayer.h"

class RowList;

/// Who has done the most damage in the war: the players around the player's own place, and the best. Each list is
/// fetched once, when it is first looked at.
class Ranking : public WorldPopLayer {
public:
    enum Tab { Top, MyRanking };

    Ranking();

    void onEnter() override;
    void onEntered() override;

private:
    void menuCallback(Node* tab) { select(Tab(tab->getTag())); }
    void cancelCallback() { exitAction(this); }
    void select(Tab tab);

    void getRankData();
    void getCurrentZoneRankCallback();
    void getRankDataOk();
    void getTopData();
    void getCurrentZoneRankTopCallback();
    void getTopDataOk();

    void showRows(const FieldMapList& players, int ownRow);
    static void createRow(Sprite* row, const FieldMap& player);
    void showPlayerInfo();

    RowList* list = nullptr;
    // None until they have come.
    std::optional<FieldMapList> myRows;
    std::optional<FieldMapList> topRows;
    int ownRank = 0;
};
