#pragma once

#include <optional>
#include <string>

/// What the game is given ("assets": pictures, texts, sounds, by relative path) and where it may write.
///
/// The program that starts the game sets both folders once. All paths end with their separator.
namespace files {

void setAssetFolder(const std::string& folder);
void setWritableFolder(const std::string& folder);
/// Where this device lets the game of that name keep its data.
std::string findDeviceFolder(const std::string& game);

std::string getWritablePath();
/// Where an asset lies; absolute paths stay as they are.
std::string fullPath(const std::string& path);
bool exists(const std::string& path);
/// Nothing when it cannot be read; silent, since the caller knows what it missed.
std::optional<std::string> read(const std::string& path);

}  // namespace files
