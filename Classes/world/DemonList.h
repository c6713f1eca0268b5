#pragma once

#include <string>

#include "frame/helpers/Countdown.h"
#include "frame/screens/CallBack.h"
#include "world/WorldPopLayer.h"

class RowList;

/// What the two lists of demons have in common, the calls for help and the player's own: a sheet with a row for each
/// demon that tells how it stands, and the attack on it. An attack costs twice as much stamina as the player has made
/// attacks on that demon, the first 1, and closes the list.
class DemonList : public WorldPopLayer, public MsgBaseScene {
public:
    /// Neither dead nor gone.
    static bool isAlive(const FieldMap& demon);

    /// The attack is agreed to.
    void callMeBack() override;

protected:
    /// Where things stand from left to right.
    struct Columns {
        float head, zone, count, hp, fate, cost, countdown;  ///< in a row
        float attack;                                        ///< in the list
        float closeInset;                                    ///< from the sheet's right edge
    };
    /// The analytics know its attacks by the label.
    DemonList(int touchPriority, std::string attackLabel, Columns columns);

    /// Gives back the bar of captions.
    Sprite* addFrame(Point point, const std::string& title);
    CustomMenu* addMenu();
    static void addCaption(Sprite* captions, const std::string& key, float x);
    /// For a list without rows; placed from the middle of the sheet.
    Node* addEmptyLabel(const std::string& key, Point offset);

    /// The seconds in the rows count from now on.
    void startCountdowns();
    // The two lines of a row.
    static float getUpperY(const Sprite* row);
    static float getLowerY(const Sprite* row);
    void addDemon(Sprite* row, const FieldMap& demon, const std::string& cardId) const;
    /// The player's attacks so far and what they left of it: dead, gone, or open to another.
    void addState(Sprite* row, const FieldMap& demon, const std::string& countCaption, int attacks);
    CustomMenuItem* addButton(Sprite* row, const std::string& picture, float x, Method<Node*> selector);

    RowList* list = nullptr;

private:
    void addAttack(Sprite* row, const FieldMap& demon, int attacks);
    void attackCallback(CustomMenuItem* item);
    void cancelCallback() { exitAction(this); }

    Sprite* background = nullptr;
    std::string attackLabel;
    Columns columns;
    long long replyTime = 0;
    // The attack that is being started.
    std::string fightId;
    int moveCost = 0;
};
