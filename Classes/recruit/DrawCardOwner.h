#pragma once

#include <string>
#include <vector>

class DrawCard;

/// The pop-up whose new cards a `DrawCard` shows.
class DrawCardOwner {
public:
    /// Draws the same once more, for the same `DrawCard` to show.
    virtual void drawAgain(DrawCard* cards) = 0;
    virtual void sellCards(const std::vector<std::string>& ucardIds) = 0;

protected:
    ~DrawCardOwner() = default;
};
