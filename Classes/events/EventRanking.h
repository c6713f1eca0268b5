#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class RowList;

/// Who leads an event, on two tabs: the places around the player's own, and those from the top. Each is asked for when
/// it is first shown; her own row is green.
class EventRanking : public BasicPopLayer {
public:
    explicit EventRanking(std::string eventId);

    void onEnter() override;

private:
    enum Tab { TopTab = 0, MyTab = 1 };

    struct List {
        RowList* view = nullptr;
        FieldMapList rows;
        bool loaded = false;
        int ownIndex = -1;
    };

    void menuCallback(Node* tab) { showTab(Tab(tab->getTag())); }
    void cancelCallback() { exitAction(this); }
    void showTab(Tab tab);
    void showList();
    void scrollToPlace(const List& list);

    void getRankData();
    void getTopData();
    void getEventRankCallback();
    void getEventRankTopCallback();
    void fill(List& list, int ownIndex);

    void fillRow(Sprite* row, const FieldMap& player);
    void addCaption(Node* parent, const char* key, const std::string& value, Point point, Color color, float room);
    void showPlayerInfo();

    std::string eventId;
    List myList;
    List topList;
    bool topMode = false;
    int myRank = 0;

    Ref<Dictionary> worldTexts;
};
