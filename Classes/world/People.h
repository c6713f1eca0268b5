#pragma once

#include <string>

#include "world/Actor.h"

class StrokeLabel;

/// A figure with a name over its head and something to say: the player and the defenders of a zone, and the climber
/// of the demon tower.
class People : public VELMORA::Actor {
public:
    /// There are four: "2" and "4" are the player, "1" and "3" other players. They come at scale 1.25.
    static People* create(const std::string& id);
    /// The one of the player's sex.
    static People* createPlayer();

    void setRegion(int left, int top, int right, int bottom);

    /// Who has no name is a guard.
    void changeName(const std::string& to);
    const std::string& getName() const { return name; }

    /// Says it for two seconds, unless it is still saying something else.
    void changeDialog(const std::string& text);
    const std::string& getDialog() const { return dialog; }

    /// A defender that no demon keeps busy.
    bool bFree = false;
    /// Holds the light of a dash; hidden until then.
    Sprite* lightSprite = nullptr;

private:
    explicit People(const std::string& id);

    void setDialog(float seconds);
    void stopDialog() { bDialog = false; }

    std::string name;
    std::string dialog;
    StrokeLabel* nameLabel = nullptr;
    /// A line is on show.
    bool bDialog = false;
};
