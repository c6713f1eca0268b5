#pragma once

#include "world/DemonList.h"

/// The demons that the player has found. One that still lives he can attack again, or call others to.
class Information : public DemonList {
public:
    Information();

    void onEnter() override;
    void onEntered() override;

private:
    void getInformations();
    void getAllMyDemonsInfoCallback();
    void createRow(Sprite* row, const FieldMap& demon);
    void helpCallback(CustomMenuItem* item);

    FieldMapList items;
    /// The world or the guild may be called again by now.
    bool canAskHelp = false;
};
