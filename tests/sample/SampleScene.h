/*
 * Declares a scene that is its own table's delegate and keeps pointers to the nodes its set-up
 * methods create, while a counter tells play which act comes next.
 */
#pragma once

#include "engine/draw/Shapes.h"
#include "engine/stage/Layer.h"
#include "engine/text/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"

class SampleScene : public Scene, public TableDelegate {
public:
    static SampleScene* create();

    int numberOfCellsInTableView() override;
    Size tableCellSizeForIndex(int row) override;
    TableCell* tableCellAtIndex(TableView* table, int row) override;

private:
    void addPictures();
    void addTexts();
    void addControls();
    void fadeCard();
    /// What a player would do, one thing after another.
    void play();
    void tap(Point place);

    // Null until addPictures has run; fadeCard relies on it.
    Sprite* card = nullptr;
    TableView* table = nullptr;
    EditBox* field = nullptr;
    int turn = 0;
};
