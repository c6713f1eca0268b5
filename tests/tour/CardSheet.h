#pragma once

#include "engine/stage/Layer.h"

class FrontCard;

/// Cards in all their faces, sizes and states, for whoever judges how they look. Needs the card store and the skills.
class CardSheet : public Scene {
public:
    enum Page { Large, Lists, Battle, Break };
    static constexpr int PageCount = 4;

    explicit CardSheet(int page) : page(page) {}

    void onEnter() override;

private:
    void showLarge();
    void showLists();
    /// Two sides on their board. It moves: look at it again after some time.
    void showBattle();
    /// Clothes tear: 4.4 seconds at normal battle speed.
    void showBreak();

    FrontCard* add(const char* cardId, Point point, int position = -1);
    /// A battle's board has its origin in the middle of the screen.
    void addBoard(const char* background);
    FrontCard* addFighter(const char* cardId, bool ownSide, int position);

    int page;
    Layer* board = nullptr;
};
