#pragma once

#include <vector>

#include "arena/ArenaPage.h"

/// The day's ranking of the arena, in two lists: the ten around the player, which opens first, and the best hundred,
/// which come ten at a time as the player scrolls down. Each is asked for once, unless that fails.
class ArenaRank : public ArenaPage {
public:
    enum Button { Top = 1, MyRank = 2, Rewards = 3 };

    void onEnter() override;
    void onEntered() override;
    void onTouchMoved(Touch*) override;

private:
    struct Entry {
        int rank;
        FieldMap player;
        /// Came with a further page.
        bool paged;
    };
    struct Ranking {
        RowList* list = nullptr;
        std::vector<Entry> entries;
        bool loaded = false;
    };

    void menuCallBack(Node* button);
    void showTab(Button tab);
    void getRankData();
    void getTopData();
    void addTopContainer();
    bool hasFailed();
    void getCurrentZoneRankCallback();
    void getCurrentZoneRankTopCallback();
    void addTopContainerCallback();
    void takeRows(Ranking& ranking, int rankBase, bool paged);
    void scrollToOwnRank();
    void waitForLastRow() { scheduleOnce(&ArenaRank::createRow1Ok, 0.2f); }
    void createRow1Ok() { tabsReady = true; }
    Node* createRow(const Entry& entry) const;

    Ranking topContainer;
    Ranking myRankContainer;
    /// 0 for a player who has none.
    int ownRank = 0;
    /// The last one of the top list that has come.
    int page = 1;
    bool morePages = true;
    bool topShown = false;
    /// Off from a tab's request until its rows stand.
    bool tabsReady = true;
};
