#pragma once

#include "world/RankKind.h"
#include "world/WorldPopLayer.h"

class RowList;

/// What each band of places in a zone's ranking is paid. Arrows lead through the four rankings; in the one that it was
/// opened for, the player's own band is marked. Opened over the zone's situation.
class ZoneRewardInfo : public WorldPopLayer {
public:
    /// `ownRank` 0: he has none.
    ZoneRewardInfo(int zoneNum, RankKind aimType, int ownRank);

    /// The band of a place, 1 to 9; the server's rules come in this order.
    static int getLevel(int rank);
    /// How many rows the list is scrolled for it.
    static int getOffset(int rank);

    void onEnter() override;
    void onEntered() override;

private:
    enum Button { Left = 1, Right, Close };

    void cancelCallback(Node* button);
    void setAimType(int kind);
    void getData();
    void changeTitle();
    void ZoneRewardRuleCallback();
    bool showsOwnRank() const { return aimType == openAimType && ownRank != 0; }

    void createRow(Sprite* row, int index) const;

    int zoneNum;
    RankKind aimType;
    RankKind openAimType;
    int ownRank;
    FieldMapList rules;

    Sprite* background = nullptr;
    Sprite* title = nullptr;
    RowList* list = nullptr;
};
