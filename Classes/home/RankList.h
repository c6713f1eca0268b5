#pragma once

#include "frame/screens/BasicPopLayer.h"
#include "frame/widgets/BarScrollView.h"

/// The ladder of exploit titles: what each takes and what it brings, the player's own one lit up and in sight.
///
/// Points earn the lower titles. From the seventh on they are for the places of the exploit ranking.
class RankList : public BasicPopLayer, public BarScrollViewDelegate {
public:
    RankList() { touchPriority = -140; }

    /// The row of the player's title, counted from 1; 0 when there is none.
    int meposition() const;

    void onEnter() override;

private:
    void ranklistinterface();
    void getpthreadinfoOK();
    void schcallback_ranklistcreaterow();
    void addRange(int row, float y);
    void addPay(int row, float y);
    void addIcon(const std::string& picture, Point point);
    StrokeLabel* addText(const std::string& text, Color color, Point point);
    void cmcallback() { exitAction(this); }

    const FieldMap& getTitle(int row) const { return titles[row - 1]; }
    int getRowCount() const;

    /// As they were when the reply came: rows are built over several frames.
    FieldMapList titles;
    int myValue = 0;
    int myRank = 0;
    int myPosition = 0;
    int nextRow = 1;
    float rowHeight = 0;
    float rowWidth = 0;
    Layer* container = nullptr;
};
