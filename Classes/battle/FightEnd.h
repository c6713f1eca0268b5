#pragma once

#include <string>

#include "frame/BasicPopLayer.h"
#include "frame/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class Fight;

/// How a battle ended and what it brought. The battle puts it over itself, has it shown, and is ended by it in turn: by
/// a tap, or by the buttons after a fight on the world map, which also offer another fight or a call for help.
///
///     auto* end = new FightEnd("", stars);
///     end->fight = this;
///     end->won = playerWon;
///     end->setTaskList(taskList, ucardList);
///     addChild(end, z);
///     end->Show();
///
/// With the id of a demon fight there is no battle: it only asks whom to call for help, over the pop-up that opened it.
class FightEnd : public BasicPopLayer {
public:
    /// `stars`, 1 to 3, tells how clear the outcome was.
    FightEnd(const std::string& fightId, int stars);

    Fight* fight = nullptr;
    bool won = false;
    /// Another fight is being started from here; the buttons wait until it stands or was refused.
    bool busy = false;

    void setTaskList(const FieldMapList& tasks, const FieldMapList& newCards);
    void Show();

    /// The finished tasks, one after the other; after the delay the player may leave. A level-up calls it as it closes.
    void showTask(float delay);
    /// Ends the battle whatever is still on show.
    void noWaitFinish(float = 0);

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    void CreateShader() override;
    void onTouchEnded(Touch* touch) override;

private:
    // The outcome, by the kind of fight
    void battleWin();
    void battleLose();

    bool helpMode;
    int stars;
    std::string fightId;
    FieldMapList taskList;
    FieldMapList newCards;
    CustomMenu* menu = nullptr;
};
