/*
 * Finds and reads the game's files below two folders that are set from outside. Relative paths are
 * joined to the asset folder under a lock, which is let go before the file is opened. Both exists
 * and read go through the same open, so they agree on what counts as a file.
 */
#include "engine/base/Files.h"

#include <SDL.h>

#include <filesystem>
#include <mutex>

namespace files {

namespace {

struct Folders {
    std::mutex mutex;
    std::string assets;
    std::string writable;
};

Folders& folders() {
    static auto& folders = *new Folders;
    return folders;
}

std::string asFolder(std::string path) {
    // An empty folder stays empty: a slash would turn relative paths into ones from the root.
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

/// Through SDL, which also finds what a phone keeps inside the game's package.
SDL_RWops* open(const std::string& path) {
    std::string full = fullPath(path);
    std::error_code ignored;
    // Opening a folder for reading can succeed on some systems, so folders are turned away first.
    // The error code keeps the check from throwing; a path the file system doesn't know still goes
    // on to SDL.
    if (path.empty() || std::filesystem::is_directory(full, ignored)) return nullptr;
    return SDL_RWFromFile(full.c_str(), "rb");
}

}  // namespace

void setAssetFolder(const std::string& folder) {
    std::lock_guard lock(folders().mutex);
    folders().assets = asFolder(folder);
}

void setWritableFolder(const std::string& folder) {
    std::lock_guard lock(folders().mutex);
    folders().writable = asFolder(folder);
}

std::string findDeviceFolder(const std::string& game) {
    char* path = SDL_GetPrefPath("", game.c_str());
    // SDL returns null on failure, which becomes an empty folder here.
    const std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}

std::string getWritablePath() {
    std::lock_guard lock(folders().mutex);
    return folders().writable;
}

std::string fullPath(const std::string& path) {
    if (path.starts_with('/')) return path;
    std::lock_guard lock(folders().mutex);
    return folders().assets + path;
}

bool exists(const std::string& path) {
    SDL_RWops* file = open(path);
    if (file) SDL_RWclose(file);
    return file != nullptr;
}

std::optional<std::string> read(const std::string& path) {
    SDL_RWops* file = open(path);
    if (!file) return std::nullopt;
    // An empty file gives an empty string, not nullopt.
    std::string content;
    char buffer[16384];
    while (size_t length = SDL_RWread(file, buffer, 1, sizeof buffer)) content.append(buffer, length);
    SDL_RWclose(file);
    return content;
}

}  // namespace files
