#pragma once

#include "world/DemonList.h"

/// The demons against which other players call for help, from all the world and, on a second tab, from the player's
/// guild. He can attack one, see who fought it, and collect his share of a dead one.
class Helper : public DemonList {
public:
    /// Tags of the tabs.
    enum BTNSELECT { WorldTab = -10, GuildTab = -11 };

    Helper();

    void onEnter() override;
    void onEntered() override;

    /// The calls have come.
    bool isFilled() const { return !firstShow; }

private:
    enum HelpType { GuildHelp, WorldHelp };

    void addTab(const std::string& picture, Point point, BTNSELECT tag);
    void menuCallback(Node* tab);
    void createPatricle(BTNSELECT tag);
    Node* findPatricle(BTNSELECT tag) const;
    void showPatricle(BTNSELECT tag);
    void hildPatricle(BTNSELECT tag);

    void getData();
    void getHelpers();
    void getAllMyAidInfoCallback();
    void showHelp();
    void createRow(Sprite* row, const FieldMap& call);

    void helpCallback(CustomMenuItem* item);
    void getCallback(CustomMenuItem* item);
    void getCallbackOk();

    CustomMenu* tabMenu = nullptr;
    Node* emptyLabel = nullptr;
    /// Of the tab on show.
    HelpType helpType = WorldHelp;
    FieldMapList guildList;
    FieldMapList worldList;
    bool firstShow = true;
    /// Whose reward is on its way.
    Ref<CustomMenuItem> rewardButton;
};
