#pragma once

#include <string>
#include <vector>

#include "support/Game.h"

/// Plays the real game with real drawing, and saves a picture at every stop: 07-mailbox.png. Each subsystem has a file
/// of its own with the stops of its screens.
///
/// A missing picture, text or sound, an error box that should not be there, or something that is waited for in vain
/// fails the tour; it goes on as far as it can, so that the pictures show what is wrong.
class Tour {
public:
    Tour(Game& game, std::string folder);

    Game& game;

    /// Saves what the player sees now.
    void stop(const std::string& name);
    /// For an error box that belongs to the story.
    void expectError() { errorExpected = true; }

    const std::vector<std::string>& getFaults() const { return faults; }

private:
    void lookForErrors(const std::string& name);

    std::string folder;
    int count = 0;
    bool errorExpected = false;
    std::vector<std::string> faults;
};

// The legs of the tour, in the order they are played; each begins where the one before ended.
void tourLogin(Tour& tour);
void tourCardPicker(Tour& tour);
void tourFrame(Tour& tour);
void tourCards(Tour& tour);
void tourAccount(Tour& tour);
void tourChatMail(Tour& tour);
void tourRanks(Tour& tour);
void tourHome(Tour& tour);
void tourFight(Tour& tour);
