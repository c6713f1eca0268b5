#pragma once

class DrawCard;

/// The pop-up whose new cards a `DrawCard` shows.
class DrawCardOwner {
public:
    /// Draws the same once more, for the same `DrawCard` to show.
    virtual void drawAgain(DrawCard* cards) = 0;

protected:
    ~DrawCardOwner() = default;
};
