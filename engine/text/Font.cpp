#include "engine/text/Font.h"

#include <cmath>
#include <map>
#include <optional>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace {

/// The file's bytes, read once and shared by all sizes; empty for a file that is no font.
const std::string& readFont(const std::string& path) {
    static auto& files = *new std::map<std::string, std::string>;
    auto [file, isNew] = files.try_emplace(path);
    if (isNew) {
        file->second = files::read(path).value_or("");
        SDL_RWops* bytes = SDL_RWFromConstMem(file->second.data(), int(file->second.size()));
        TTF_Font* font = bytes ? TTF_OpenFontRW(bytes, 1, 16) : nullptr;
        if (font)
            TTF_CloseFont(font);
        else
            file->second.clear();
        if (!font) logLine("missing or damaged font %s", path.c_str());
    }
    return file->second;
}

}  // namespace

TTF_Font* openFont(const std::string& path, float pixels) {
    // A window that is being resized asks for every size in between.
    constexpr size_t manySizes = 80;
    constexpr int dotsForPixel = 72;
    static auto& fonts = *new std::map<std::pair<std::string, int>, TTF_Font*>;
    if (!TTF_WasInit()) TTF_Init();

    // One point at this many dots per inch, since sizes in points are whole numbers.
    int dots = int(std::lround(pixels * dotsForPixel));
    auto found = fonts.find({path, dots});
    if (found != fonts.end()) return found->second;

    const std::string& bytes = readFont(path);
    if (bytes.empty() || dots <= 0) return nullptr;
    if (fonts.size() >= manySizes) {
        for (auto& [key, font] : fonts) TTF_CloseFont(font);
        fonts.clear();
    }
    TTF_Font* font = TTF_OpenFontDPIRW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, 1, dots, dots);
    if (!font) return nullptr;
    TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    fonts[{path, dots}] = font;
    return font;
}
