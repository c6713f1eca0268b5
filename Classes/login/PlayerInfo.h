#pragma once

#include <string>

#include "engine/draw/Sprite.h"

class CustomMenuItem;
class ProgressBar;
class StrokeLabel;

/// The panel in the upper left corner: the leader's head, the player's name, title, level, experience and VIP level,
/// and a button to the card groups. A tap on it opens the player sheet.
///
/// There is one for the whole game. Each screen that shows it takes it over as it enters, and lets it go without a
/// word:
///
///     PlayerInfo* panel = PlayerInfo::getInstance();
///     panel->addToParent(this, 30, 0);
///     panel->setPosition(-563, 315);
///
/// The panel belongs to itself and keeps running while it hangs nowhere; it takes touches only on the stage. Whoever
/// changes what it shows in the session record calls the operation that shows it again.
class PlayerInfo : public Sprite {
public:
    /// The panel, if there is one yet.
    inline static PlayerInfo* pRet = nullptr;
    /// The present player's panel, made on first use.
    static PlayerInfo* getInstance();
    /// Takes the panel away for good, if there is one.
    static void removeself();

    /// With the title and the card group that belong to the new screen.
    void addToParent(Node* node, int zOrder, int tag);

    // What it shows, from the session record.
    /// All but the card group. Every booking does so.
    void freshlabel();
    /// Nothing for players without a VIP level.
    void addVip();
    /// The arena has a title and a card group of its own. Does nothing on the screen that it was called on last.
    void updateTitle();
    /// The current card group: its leader, who becomes the player's head, and its name.
    void setGroup();
    void updateHead();
    /// The leader of the player's card group becomes the head, "" for none.
    static void setHead(const std::string& ucardId);
    /// Writes the three to the session record, too.
    void updateExpProgressAndLevel(const std::string& level, const std::string& curExp, const std::string& requiredExp);

    /// The card group that the player fights with, here or in the arena.
    static std::string getGroupID();
    /// After the server has agreed. Its leader becomes the player's head.
    static void setGroupID(const std::string& groupId);
    /// Thousands as "K": "1.2K", "15K".
    static std::string getKUnit(const std::string& number);
    /// How far the player is on the way to the next level, in percent.
    static float getExpPercentage();

    /// Set while the player sheet is open: a tap does not open another.
    static void setOpenStatus(bool open) { openStatus = open; }

    /// The touch area, counted from the anchor.
    Rect rect() const;
    bool containsTouchLocation(const Touch* touch) const;
    bool onTouchBegan(Touch* touch) override;

    void onEnter() override {}
    void onExit() override;

private:
    inline static bool openStatus = false;

    PlayerInfo();
    void addMenu();
    void addPart();
    void addHead();
    void addProgress();
    void showProgress();
    void addDeckName(const std::string& name);
    void menuCallback();

    int titleSceneTag;
    CustomMenuItem* deckButton = nullptr;
    StrokeLabel* deckNameLabel = nullptr;
    StrokeLabel* nameLabel = nullptr;
    StrokeLabel* titleLabel = nullptr;
    StrokeLabel* levelLabel = nullptr;
    StrokeLabel* expLabel = nullptr;
    ProgressBar* expBar = nullptr;
};
