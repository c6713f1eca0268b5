#include "Lists.h"

#include <sqlite3.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <memory>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

using Line = std::vector<std::string>;

/// Reads a list with one heading line; columns that a line lacks are empty.
void readList(const fs::path& file, const std::function<void(const Line&)>& use) {
    std::ifstream in(file);
    if (!in)
        throw std::runtime_error("can't read " + file.string());
    std::string text;
    std::getline(in, text);
    size_t columns = std::count(text.begin(), text.end(), '\t') + 1;
    for (int number = 2; std::getline(in, text); ++number) {
        if (text.empty() || text[0] == '#')
            continue;
        Line line;
        for (size_t from = 0, to; from <= text.size(); from = to + 1) {
            to = std::min(text.find('\t', from), text.size());
            line.push_back(text.substr(from, to - from));
        }
        line.resize(std::max(columns, line.size()));
        try {
            use(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

int numberOf(const std::string& text) {
    size_t end = 0;
    int number = text.empty() ? 0 : std::stoi(text, &end);
    if (end != text.size())
        throw std::runtime_error("no number: \"" + text + "\"");
    return number;
}

/// One path out of a pattern: its place among those that the last {from..to} gives.
struct Expanded {
    std::string path;
    int place = 1, of = 1;
};

/// {a,b} and {1..3} as in a shell.
std::vector<Expanded> expand(const std::string& pattern) {
    size_t open = pattern.find('{'), close = pattern.find('}', open);
    if (open == std::string::npos || close == std::string::npos)
        return {{pattern}};
    std::string before = pattern.substr(0, open), inside = pattern.substr(open + 1, close - open - 1);
    std::vector<std::string> choices;
    size_t dots = inside.find("..");
    if (dots != std::string::npos) {
        for (int i = numberOf(inside.substr(0, dots)), last = numberOf(inside.substr(dots + 2)); i <= last; ++i)
            choices.push_back(std::to_string(i));
    } else {
        for (size_t from = 0, to; from <= inside.size(); from = to + 1) {
            to = std::min(inside.find(',', from), inside.size());
            choices.push_back(inside.substr(from, to - from));
        }
    }
    std::vector<Expanded> all;
    for (size_t i = 0; i < choices.size(); ++i)
        for (Expanded rest : expand(pattern.substr(close + 1))) {
            if (dots != std::string::npos && rest.of == 1)
                rest.place = int(i) + 1, rest.of = int(choices.size());
            rest.path = before + choices[i] + rest.path;
            all.push_back(rest);
        }
    return all;
}

struct Folder {
    std::string path;
    int width = 0, height = 0;
    std::string look;
};

std::vector<Folder> readFolders(const fs::path& resources) {
    std::vector<Folder> folders;
    readList(resources / "folders.tsv", [&](const Line& line) {
        folders.push_back({line.at(0), numberOf(line.at(1)), numberOf(line.at(2)), line.at(3)});
    });
    return folders;
}

/// The folder with the longest path that the picture lies in.
const Folder& folderOf(const std::string& picture, const std::vector<Folder>& folders) {
    const Folder* best = nullptr;
    for (const Folder& folder : folders)
        if (picture.starts_with(folder.path) && (!best || folder.path.size() > best->path.size()))
            best = &folder;
    if (!best)
        throw std::runtime_error(picture + " lies in no folder of folders.tsv");
    return *best;
}

bool isInside(const std::string& path) {
    return !path.empty() && path[0] != '/' && path.find("..") == std::string::npos;
}

}  // namespace

std::vector<Picture> readPictures(const fs::path& resources) {
    std::vector<Folder> folders = readFolders(resources);
    std::vector<Picture> pictures;
    for (const auto& entry : fs::recursive_directory_iterator(resources)) {
        if (entry.path().filename() != "pictures.tsv")
            continue;
        readList(entry.path(), [&](const Line& line) {
            for (const Expanded& one : expand(line.at(0))) {
                if (!isInside(one.path))
                    throw std::runtime_error("not a path below the assets: " + one.path);
                const Folder& folder = folderOf(one.path, folders);
                Picture picture{one.path, numberOf(line.at(1)), numberOf(line.at(2)), line.at(3), line.at(4), one.place, one.of};
                picture.width = picture.width ? picture.width : folder.width;
                picture.height = picture.height ? picture.height : folder.height;
                if (picture.look.empty())
                    picture.look = folder.look;
                if (picture.width < 1 || picture.height < 1 || picture.width > 4096 || picture.height > 4096)
                    throw std::runtime_error("no size: " + one.path);
                pictures.push_back(picture);
            }
        });
    }
    return pictures;
}

std::vector<Picture> readCardPictures(const fs::path& database) {
    sqlite3* opened = nullptr;
    int result = sqlite3_open_v2(database.c_str(), &opened, SQLITE_OPEN_READONLY, nullptr);
    std::unique_ptr<sqlite3, decltype(&sqlite3_close)> db(opened, sqlite3_close);
    sqlite3_stmt* prepared = nullptr;
    if (result == SQLITE_OK)
        result = sqlite3_prepare_v2(db.get(), "SELECT DISTINCT substr(card_id, 1, 4) FROM gs_card", -1, &prepared, nullptr);
    std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> cards(prepared, sqlite3_finalize);
    if (result != SQLITE_OK)
        throw std::runtime_error(database.string() + ": " + sqlite3_errmsg(db.get()));
    std::vector<Picture> pictures;
    while (sqlite3_step(cards.get()) == SQLITE_ROW) {
        std::string id = reinterpret_cast<const char*>(sqlite3_column_text(cards.get(), 0));
        if (id.size() < 4)
            continue;
        // Card 15231 is a card of series 1/52 and grade 3.
        std::string folder = "cards/" + id.substr(0, 1) + "/" + id.substr(1, 2) + "/" + id.substr(3, 1) + "/";
        pictures.push_back({folder + "card.jpg", 480, 640, "card", ""});
        pictures.push_back({folder + "body.png", 480, 640, "body", ""});
        pictures.push_back({folder + "head.png", 88, 88, "head", ""});
    }
    return pictures;
}

std::vector<Sound> readSounds(const fs::path& resources) {
    std::vector<Sound> sounds;
    readList(resources / "sounds.tsv", [&](const Line& line) {
        for (const Expanded& one : expand(line.at(0))) {
            if (!isInside(one.path))
                throw std::runtime_error("not a path below the assets: " + one.path);
            sounds.push_back({one.path, std::stof(line.at(2)), line.at(1) == "music"});
        }
    });
    return sounds;
}
