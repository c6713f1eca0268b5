#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Looks.h"

struct Sound {
    std::string path;  ///< below the assets
    float seconds = 0;
    bool music = false;
};

/// Every picture of the `pictures.tsv` files below the folder; what a line leaves open is taken from `folders.tsv`.
/// Where a picture stands twice, the last counts, and the list at the top comes last.
/// Throws, with file and line, on a line that can't be understood.
std::vector<Picture> readPictures(const std::filesystem::path& resources);

std::vector<Sound> readSounds(const std::filesystem::path& resources);
