#pragma once

#include <string>

#include "engine/base/Geometry.h"

struct SDL_Surface;

/// Picture files on disk; from any thread, and silent.
namespace pictureFile {

/// Told from the first bytes, without unpacking the picture; zero when there is none.
Size readSize(const std::string& path);
/// The pixels, with colours multiplied by their alpha; null when they cannot be read.
SDL_Surface* readPixels(const std::string& path);

/// Brings any surface into the form that the hardware gets. Takes it over.
SDL_Surface* premultiply(SDL_Surface* surface);

}  // namespace pictureFile
