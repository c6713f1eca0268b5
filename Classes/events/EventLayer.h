#pragma once

#include <map>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class BarScrollView;
class CustomMenuItem;
class RowList;

/// The events that run at present, and beside them the page of the chosen one: its text, and the buttons that belong
/// to its kind. The pages are in EventPages.cpp.
class EventLayer : public BasicPopLayer {
public:
    /// `firstPayMode` chooses the event of the first recharge instead of the first row.
    explicit EventLayer(bool firstPayMode);

    /// Tags of its buttons: what each leads to.
    enum BTN_SELECT_ {
        Row = 0,
        Close = 8,
        Nowhere = 12,
        Calendar = 13,
        Recharge = 15,
        DemonHunt = 20,
        Rules = 22,
        Ranking = 24,
        SevenDays = 25,
        WorldMap = 28,
        PlaceRules = 29,  ///< without an event: the ranking of all players
        StoryRules = 30,
        RechargeRules = 31,
    };

    void onEnter() override;

private:
    void getDataOk();
    void sortOut(const FieldMapList& rows);
    Node* createRow(int index);
    void addDates(Node* row, const FieldMap& event);
    void choose(Node* row, int index);

    void showContent(int index);
    void createCButton(CustomMenu* menu, Layer* captionLayer, Point position, BTN_SELECT_ tag,
                       const std::string& captionKey, const std::string& firstText, const std::string& secondText,
                       float scaleX);
    /// Gives back the height of the text, with the room left under it.
    float addDialogLabel(const std::string& text, float bottomSpace, Color color);
    void menuCallback(CustomMenuItem* item);
    void cover(BasicPopLayer* popup);

    bool firstPayMode;
    FieldMapList events;
    /// Those that are part of another event, by the id of that one. They are not listed.
    std::map<std::string, FieldMap> childEvents;
    /// The event whose page opens by itself; beyond the last for none.
    int firstChoice = 0;

    Ref<Dictionary> eventTexts;
    RowList* list = nullptr;
    Ref<Sprite> selectionMark;
    BarScrollView* pageView = nullptr;
};
