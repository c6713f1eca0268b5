#pragma once

#include "arena/ArenaPage.h"

class CustomMenuItem;
class StrokeLabel;

/// The player's last battles, those of the arena or the challenges, as the one who began them or as the one who was
/// attacked. Each can be watched again, and its other player challenged.
class ArenaReplay : public ArenaPage {
public:
    /// The tags of the buttons; the first four also say what the list shows.
    enum BTNSELECT { Challenger = 3, Challenged = 4, Challenges = 5, ArenaFights = 6, Watch = 7, StrikeBack = 8 };

    void onEnter() override;

private:
    void addBtn();
    void menuCallBack(Node* button);
    void showMode();
    void getData();
    void getDataCallback();
    void filterData();
    void loadData();
    Node* createRow(int index);
    void menuCallBack2(CustomMenuItem* button);
    void startReplayCallback();

    BTNSELECT modeTab = ArenaFights;
    BTNSELECT filterTab = Challenger;
    StrokeLabel* modeLabel = nullptr;
    RowList* list = nullptr;
    FieldMapList records;
    /// Of the records; `filterTab` runs ahead of them while the server is asked, or when it has refused.
    bool asChallenger = true;
};
