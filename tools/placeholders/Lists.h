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
/// Throws, with file and line, on a line that can't be understood.
std::vector<Picture> readPictures(const std::filesystem::path& resources);

/// The card, body and head pictures of all cards of the game's database.
std::vector<Picture> readCardPictures(const std::filesystem::path& database);

std::vector<Sound> readSounds(const std::filesystem::path& resources);
