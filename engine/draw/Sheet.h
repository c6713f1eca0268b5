#pragma once

#include <memory>

#include "engine/base/Geometry.h"

struct SDL_Texture;

/// Large textures that many small painted ones share, outlined texts above all. With a target of its own for each, the
/// hardware would spend more time on changing targets than on painting; and neighbours go to the screen in one call.
namespace sheet {

struct Place {
    /// Holds the place for as long as it lives.
    std::shared_ptr<SDL_Texture> texture;
    /// In pixels from the upper left corner.
    Point corner;
};

/// Without a texture when the picture is too large to share one.
Place take(int width, int height);
bool isSheet(SDL_Texture* texture);
/// Once no place is held any more: the screen closes, or has lost them.
void giveUpAll();

}  // namespace sheet
