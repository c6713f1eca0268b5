#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;
class WorldLayer;

/// The base of the world map's pop-ups. The map adds one to itself at (0, 0); it has the map's control while it is
/// open, and gets what it shows from the fight service.
class WorldPopLayer : public BasicPopLayer {
public:
    void onEnter() override;
    void onExit() override;

protected:
    /// Who opens it. Over another pop-up the control stays with that one.
    enum class Over { Map, Popup };
    WorldPopLayer(int touchPriority, Over over);

    /// Null when it was put on something else.
    WorldLayer* getMap() const;
    /// Closes for a battle, which gives the control back in its turn.
    void leaveForBattle();

    /// The fight service has brought what was asked for. If not, the player sees the error.
    static bool hasAnswer();

    /// From plist/world.plist.
    static std::string getText(const std::string& key);
    static std::string getZoneName(int zone);

    /// Keeps a tab shown as pressed, in the place of the one before.
    static void holdItem(CustomMenu* menu, Node* tab);
    /// Of one picture, which turns much darker under the finger.
    CustomMenuItem* createDarkeningItem(const std::string& base, Method<Node*> selector, Point position);
    /// The framed sheet that most of them are, with a title unless that is "".
    Sprite* addSheet(Point point, const std::string& title);
    static void addCorners(Sprite* sheet);

private:
    bool hasSuccessor() const;

    bool holdsControl;
};
