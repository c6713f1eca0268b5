#pragma once

#include "engine/stage/Node.h"

/// Brings the chat onto a screen, closed, and looks after it there: 10 seconds after the entry and then every ten
/// minutes it lets the window ask for new lines.
///
///     chat = ChatCheck::addTo(this, 100, chatButton);  // as the screen enters
///     chat->open();                                    // at a tap on the button
class ChatCheck : public Node {
public:
    /// `z` is the window's, and the button blinks for what it brings. The screen holds the check.
    static ChatCheck* addTo(Node* screen, int z, Node* button);

    void open();

private:
    void chatwith_schedulecallback();
};
