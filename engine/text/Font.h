#pragma once

#include <SDL_ttf.h>

#include <string>

/// A font file at a size in pixels, kept open for the next text that wants it. Null, with one log line for each file,
/// when it is missing or damaged. Use it at once: a later call may close it.
TTF_Font* openFont(const std::string& path, float pixels);
