#pragma once

#include <string>
#include <vector>

#include "support/Game.h"

/// Plays the real game with real drawing, and saves a picture at every stop: chat-mail-07-inbox.png. Each subsystem has
/// a leg of the tour, in a file of its own.
///
/// A missing picture, text or sound, an error box that should not be there, a return button outside the design area, or
/// something that is waited for in vain fails the tour; it goes on as far as it can, so that the pictures show what is
/// wrong.
class Tour {
public:
    /// The pictures' paths begin with `pictures`.
    Tour(Game& game, std::string pictures);

    Game& game;

    /// Saves what the player sees now.
    void stop(const std::string& name);
    /// For an error box that belongs to the story.
    void expectError() { errorExpected = true; }

    const std::vector<std::string>& getFaults() const { return faults; }

private:
    void lookForErrors(const std::string& name);
    void lookForTheWayBack(const std::string& name);

    std::string pictures;
    int count = 0;
    bool errorExpected = false;
    std::vector<std::string> faults;
};

// The legs, listed in main.cpp. Each begins in the first scene after signing in, but for the login itself.
void tourLogin(Tour& tour);
void tourCardPicker(Tour& tour);
void tourCardGroups(Tour& tour);
void tourFrame(Tour& tour);
void tourCards(Tour& tour);
void tourAccount(Tour& tour);
void tourChatMail(Tour& tour);
void tourRanks(Tour& tour);
void tourHome(Tour& tour);
void tourEvents(Tour& tour);
void tourTasks(Tour& tour);
void tourWorldMap(Tour& tour);
void tourGuild(Tour& tour);
void tourStory(Tour& tour);
void tourTower(Tour& tour);
void tourWorldPopups(Tour& tour);
void tourArena(Tour& tour);
void tourFight(Tour& tour);
void tourFightEnd(Tour& tour);
void tourShop(Tour& tour);
void tourTraining(Tour& tour);
void tourRecruit(Tour& tour);
void tourOpening(Tour& tour);
void tourLessons(Tour& tour);
void tourMapLessons(Tour& tour);
void tourHelp(Tour& tour);
