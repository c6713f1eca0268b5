#pragma once

#include "world/RankKind.h"
#include "world/WorldPopLayer.h"

class RowList;

/// How a zone stands: one of its four rankings, of this period or the last, with the player's own place in it and the
/// reward that the place would bring. Every choice asks for a new list.
class Situsation : public WorldPopLayer {
public:
    /// Tags of the buttons; those of the tabs are their `RankKind`.
    enum BTNSELECT { Rule = 5, Top, MyRank, Close, LeftArrow, RightArrow, CurrentPeriod = 12, PreviousPeriod };

    Situsation();

    void onEnter() override;
    void onEntered() override;

private:
    enum Period { Previous = -1, Current };

    // Situsation.cpp: the choices
    void addSideButtons();
    void addButtons();
    void addMenuItem();
    void menuCallback(Node* tab);
    void rankCallback(Node* button);
    void cancelCallback(Node* button);
    void getZoneNum(BTNSELECT arrow);
    void setZoneNum();
    void selectKind(RankKind kind);
    void setPeriod(Period to);
    void openRules(int rank, int z);
    void getData();

    // SitusationList.cpp: what a reply shows
    void getCurrentZoneInfoCallback();
    void setZoneLabelName(int zone);
    void showPlayer(const FieldMap& summary);
    void showRankChange(int postrank, Point point);
    void showList();
    void createRow(Sprite* row, int index) const;
    int getOwnRow() const;

    // SitusationRewards.cpp
    void addRewardType(const FieldMapList& rewards);
    void addRewardIcon(const std::string& picture, const std::string& amount, Point point, float scale);
    void addRewardCard(const FieldMap& reward, Point point, float scale);

    int zoneNum = 1;
    RankKind rankKind = RankKind::Person;
    Period period = Current;
    /// The first page, not the one that holds the player.
    bool topMode = false;
    /// 0: not ranked.
    int myRank = 0;
    FieldMapList items;
    /// The last choice has had its list.
    bool loaded = false;

    RowList* list = nullptr;
    Node* infoLayer = nullptr;
    Node* rewardLayer = nullptr;
    CustomMenu* kindMenu = nullptr;
    CustomMenu* buttonMenu = nullptr;
    CustomMenu* rewardMenu = nullptr;
};
