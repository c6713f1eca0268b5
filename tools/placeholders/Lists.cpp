/*
 * Turns tab-separated lists into the pictures and sounds to be made. `readList` takes a list apart
 * and hands its columns line by line to a callback; the callbacks expand the path pattern in the
 * first column, turn text into numbers and collect the outcome. For pictures the folder rules are
 * read first, because `complete` fills the gaps of a line from them before the size is checked. An
 * error thrown in a callback passes back through `readList`, which puts file and line in front, so
 * the helpers throw plain messages.
 */
#include "Lists.h"

#include <fnmatch.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

using Line = std::vector<std::string>;

// Must cover the highest index that a callback reads, now line[4], for `readList` cuts or pads the
// columns of a line to this number.
constexpr size_t columns = 5;

/// Reads a list with one heading line; columns that a line lacks are empty.
void readList(const fs::path& file, const std::function<void(const Line&)>& use) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("can't read " + file.string());
    std::string text;
    std::getline(in, text);
    for (int number = 2; std::getline(in, text); ++number) {
        if (text.empty() || text[0] == '#') continue;
        Line line;
        for (size_t from = 0, to; from <= text.size(); from = to + 1) {
            to = std::min(text.find('\t', from), text.size());
            line.push_back(text.substr(from, to - from));
        }
        line.resize(columns);
        try {
            if (line[0].find(' ') != std::string::npos) throw std::runtime_error("a tab ends a column, not a blank");
            use(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

// Empty text means 0, which `complete` takes for not given. `stoi` alone would accept "12px" as
// 12; comparing `end`, here 2, with the length 4 rejects it.
int numberOf(const std::string& text) {
    size_t end = 0;
    int number = text.empty() ? 0 : std::stoi(text, &end);
    if (end != text.size()) throw std::runtime_error("no number: \"" + text + "\"");
    return number;
}

/// One path out of a pattern: its place among those that the last {from..to} gives.
struct Expanded {
    std::string path;
    int place = 1, of = 1;
};

/// {a,b} and {1..3} as in a shell.
std::vector<Expanded> expand(const std::string& pattern) {
    // Works on the first pair of braces and leaves the rest to a recursive call: x{a,b}{1..2}
    // gives xa1, xa2, xb1, xb2. A range that runs downwards gives no path.
    size_t open = pattern.find('{'), close = pattern.find('}', open);
    if (open == std::string::npos || close == std::string::npos) return {{pattern}};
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
            // `rest` already knows of a range further right, and `of` above 1 then keeps that
            // one's numbering. The place is counted, not read: {3..5} gives places 1 to 3 of 3.
            if (dots != std::string::npos && rest.of == 1) rest.place = int(i) + 1, rest.of = int(choices.size());
            rest.path = before + choices[i] + rest.path;
            all.push_back(rest);
        }
    return all;
}

/// What the lines of a list leave open for the pictures whose path matches.
struct Folder {
    std::string pattern;
    int width = 0, height = 0;
    std::string look, shows;
};

std::vector<Folder> readFolders(const fs::path& resources) {
    std::vector<Folder> folders;
    readList(resources / "folders.tsv", [&](const Line& line) {
        folders.push_back({line[0], numberOf(line[1]), numberOf(line[2]), line[3], line[4]});
    });
    return folders;
}

void complete(Picture& picture, const std::vector<Folder>& folders) {
    // Searching from the end lets a later line overrule an earlier one. Without flags, * in a
    // pattern matches across slashes too.
    auto folder = std::find_if(folders.rbegin(), folders.rend(), [&](const Folder& one) {
        return fnmatch(one.pattern.c_str(), picture.path.c_str(), 0) == 0;
    });
    if (folder == folders.rend()) throw std::runtime_error("folders.tsv says nothing of " + picture.path);
    // These two go together: a line with its own look keeps its own `shows`, even an empty one.
    if (picture.look.empty()) picture.look = folder->look, picture.shows = folder->shows;
    picture.width = picture.width ? picture.width : folder->width;
    picture.height = picture.height ? picture.height : folder->height;
}

bool isInside(const std::string& path) {
    return !path.empty() && path[0] != '/' && path.find("..") == std::string::npos;
}

}  // namespace

std::vector<Picture> readPictures(const fs::path& resources) {
    std::vector<Folder> folders = readFolders(resources);
    std::vector<fs::path> lists;
    for (const auto& entry : fs::recursive_directory_iterator(resources))
        if (entry.path().filename() == "pictures.tsv" && entry.path().parent_path() != resources)
            lists.push_back(entry.path());
    // The order of a directory is not defined, so sorting keeps the result the same everywhere.
    std::sort(lists.begin(), lists.end());
    lists.push_back(resources / "pictures.tsv");

    std::vector<Picture> pictures;
    for (const fs::path& list : lists)
        readList(list, [&](const Line& line) {
            for (const Expanded& one : expand(line[0])) {
                if (!isInside(one.path)) throw std::runtime_error("not a path below the assets: " + one.path);
                Picture picture{one.path, numberOf(line[1]), numberOf(line[2]), line[3], line[4], one.place, one.of};
                complete(picture, folders);
                if (std::clamp(picture.width, 1, 4096) != picture.width ||
                    std::clamp(picture.height, 1, 4096) != picture.height)
                    throw std::runtime_error("no size for a picture: " + one.path);
                pictures.push_back(picture);
            }
        });
    return pictures;
}

std::vector<Sound> readSounds(const fs::path& resources) {
    std::vector<Sound> sounds;
    readList(resources / "sounds.tsv", [&](const Line& line) {
        for (const Expanded& one : expand(line[0])) {
            if (!isInside(one.path)) throw std::runtime_error("not a path below the assets: " + one.path);
            sounds.push_back({one.path, std::stof(line[2]), line[1] == "music"});
        }
    });
    return sounds;
}
