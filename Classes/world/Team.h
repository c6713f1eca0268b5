#pragma once

#include <string>

#include "world/WorldPopLayer.h"

class RowList;

/// Who has fought one demon: its finder, its killer, the others who struck it, and last those who only heard the call.
/// Opened over the list of calls for help.
class Team : public WorldPopLayer {
public:
    explicit Team(std::string helpId);

    void onEnter() override;
    void onEntered() override;

private:
    void getData();
    void getTeamsOk();
    void filterData(const FieldMapList& rows);
    void showTeam();
    static void createRow(Sprite* row, const FieldMap& fighter);
    void cancelCallback() { exitAction(this); }

    std::string helpId;
    FieldMapList fighters;
    RowList* list = nullptr;
};
