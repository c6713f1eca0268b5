#pragma once

#include "engine/stage/Layer.h"
#include "frame/session/FieldMap.h"
#include "frame/widgets/BarScrollView.h"

/// A board that lists the news of other players, the newest at the bottom: it fills from the top, and once the first
/// page is full older lines move up. There is one, which lasts as long as the game; the login empties it. No screen
/// shows it so far: the news that players see is the bar of `BaseLayer`.
class Anounce : public Layer, public BarScrollViewDelegate {
public:
    static Anounce* getInstance();

    /// Rows as the server sends them, or as AnounceReader hands them out.
    void showAnounce(const FieldMapList& rows);
    void reZero();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

private:
    Anounce();
    void build();
    void addNewLabel(const FieldMap& row, float y);

    Layer* contentLayer = nullptr;
    BarScrollView* scrollView = nullptr;
    Size contentSize;
    float lineHeight = 0;
    int linesPerPage = 0;
    int lineCount = 0;
    bool bFirstPage = true;
};
