#pragma once

#include <map>

#include "frame/screens/BasicPopLayer.h"
#include "frame/widgets/BarScrollView.h"

/// The best players of the server by exploit, arena and fighting power, with the player's own place above them.
///
/// Each ranking is asked for once, and its rows stay once they are all there.
class TotalRank : public BasicPopLayer, public BarScrollViewDelegate {
public:
    /// The tags of the tabs.
    enum ENUM_TOTARANK_ { TOTARANK_ARENA = 2, TOTARANK_EXPLOIT = 3, TOTARANK_POWER = 4 };

    /// From the town with all tabs; from elsewhere with the arena's ranking alone.
    TotalRank(int touchPriority, bool fromHome);

    void onEnter() override;
    void menuCallback(Node* tab);

private:
    struct Kind;
    struct Ranking {
        bool loaded = false;  ///< all rows stand
        FieldMap player;
        Ref<Layer> container;
    };

    static const Kind& getKind(int tab);

    void addFrame();
    void initialize();
    void createScrollView();
    void close() { exitAction(this); }

    void getDataOk(ENUM_TOTARANK_ tab);
    void getTotalRankByTypeCallback();
    void setScrollContainerAndOffset(ENUM_TOTARANK_ tab);

    void createSpriteRow();
    void showPlayerInfo(const FieldMap& player);
    void addValue(Node* parent, const FieldMap& player, Point point);

    bool fromHome;
    ENUM_TOTARANK_ currentTab = TOTARANK_EXPLOIT;
    std::map<int, Ranking> rankings;
    CustomMenu* tabMenu = nullptr;
    BarScrollView* scrollView = nullptr;
    Node* playerLayer = nullptr;
    Size rowSize;

    /// Of the current tab.
    FieldMapList buildRows;
    size_t nextRow = 0;
};
