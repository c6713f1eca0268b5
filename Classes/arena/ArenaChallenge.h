#pragma once

#include <string>

#include "arena/ArenaPage.h"
#include "frame/screens/CallBack.h"

class CustomMenuItem;
class EditBox;

/// Players who can be challenged for the honour of it: the guild mates, or those whom a search by name finds. Each row
/// counts the player's wins and fights against them.
class ArenaChallenge : public ArenaPage, public Listener<bool> {
public:
    enum Button { GuildMates = 2, Search = 4, Challenge = 5 };

    /// The battle tells how the challenge has ended.
    void callMeBack(bool won) override;

    void onEnter() override;
    void onEntered() override;

private:
    void addSearchBand();
    void menuCallBack(CustomMenuItem* button);
    void getData(Button kind);
    void getGuildPlayerCallback() { showData(GuildMates); }
    void getQueryPlayerCallback() { showData(Search); }
    void showData(Button kind);
    void showRecords();
    Node* createRow(int index);

    EditBox* searchBox = nullptr;
    RowList* list = nullptr;
    FieldMapList records;
    /// The records are those of the guild.
    bool guildList = false;
    std::string challengedId;
};
