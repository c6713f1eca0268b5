#pragma once

/// A draw for vouchers or money. Its button shows the price that is checked.
struct Draw {
    int tag;   ///< of its button in `DrawType`
    int kind;  ///< of `DrawCard`
    int count;

    /// What it is paid with, by its name among the player's resources.
    const char* getResource() const;
    int getPrice() const;
    /// Normal vouchers buy one card like a knight's in their largest draw.
    bool isLargestNormal() const;
    /// Once a day a knight costs nothing in this one.
    bool canBeFree() const;
    int getCardCount() const;

    /// Null for the buttons that trade a card of the player's choice.
    static const Draw* find(int tag);
};
