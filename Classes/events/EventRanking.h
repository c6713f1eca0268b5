#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class BarScrollView;

/// Who leads an event, on two tabs: the places around the player's own, and those from the top. Each is asked for when
/// it is first shown; her own row is green.
class EventRanking : public BasicPopLayer {
public:
    explicit EventRanking(std::string eventId);

    void onEnter() override;

private:
    enum Tab { TopTab = 0, MyTab = 1 };

    /// The rows of a tab, built one a frame in each direction from where the player looks first.
    struct List {
        Ref<Layer> layer = Layer::create();
        FieldMapList rows;
        bool asked = false;
        int ownIndex = -1;
        int upIndex = -1;
        int downIndex = 0;
    };

    void menuCallback(Node* tab) { showTab(Tab(tab->getTag())); }
    void cancelCallback() { exitAction(this); }
    void showTab(Tab tab);
    void showList();

    void getRankData();
    void getTopData();
    bool askFor(int page, Method<void*> callback);
    void getEventRankCallback();
    void getEventRankTopCallback();
    void fill(List& list, int ownIndex);

    void createRowUp();
    void createRow();
    void addRow(const List& list, int index);
    void addCaption(Node* parent, const char* key, const std::string& value, Point point, Color color, float room);
    void showPlayerInfo();

    std::string eventId;
    List myList;
    List topList;
    bool topMode = false;
    int myRank = 0;

    Ref<Dictionary> worldTexts;
    Size backgroundSize;
    float rowWidth = 0;
    float rowHeight = 0;
    CustomMenu* menu = nullptr;
    BarScrollView* scrollView = nullptr;
};
