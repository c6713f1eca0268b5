#pragma once

#include "cards/GroupBoard.h"
#include "frame/screens/BasicPopLayer.h"

/// A pop-up in which the player rearranges the arena's card group. Every move is saved at once, or taken back when
/// that fails.
class ArenaGroupEditor : public BasicPopLayer {
protected:
    ArenaGroupEditor();

    /// What the entry begins with. It has no shade.
    void enterEditor();
    /// Puts the board with the group's cards on a parent.
    void getGroup(Node* parent, const GroupBoard::Layout& layout);
    /// After the server's answer, whatever it was.
    virtual void reviewGroupMessage() {}

    GroupBoard* board = nullptr;

private:
    void saveCards();
    void saveCardsCallback();
};
