#pragma once

#include "frame/screens/BasicPopLayer.h"

/// The month's sign-in calendar: 25 days with their rewards, a stamp on each day that the player has come, and a glow
/// on the latest. The server signs her in; this only shows it. A tap closes it.
class MonthRule : public BasicPopLayer {
public:
    /// `animateLatestStamp` lets the latest stamp come down, and has the town go on to its events afterwards.
    explicit MonthRule(bool animateLatestStamp);

    void onEnter() override;
    void onTouchEnded(Touch* touch) override;

private:
    void getDataOk();
    void addGlow();
    void addNextCell();
    void addReward(const FieldMap& day, Point place);
    void addStamp(Point place, bool comesDown);

    bool animateLatestStamp;
    FieldMapList days;
    size_t latestDay = 0;  ///< of `days`, the last that is signed
    size_t nextDay = 0;    ///< of `days`, the one that waits for its cell
    int nextCell = 0;
    Sprite* background = nullptr;
};
