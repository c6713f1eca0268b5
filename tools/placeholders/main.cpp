// Fills the folder that the game reads its files from: what Resources/ holds is linked, every other picture and sound
// of its lists is drawn or played here. What stands already and has not changed stays.

#include <algorithm>
#include <atomic>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <mutex>
#include <sstream>
#include <thread>

#include "Canvas.h"
#include "Lists.h"
#include "Tones.h"
#include "engine/base/Log.h"
#include "engine/base/PropertyList.h"

namespace fs = std::filesystem;

namespace {

/// A file to make: `recipe` says everything that decides its content.
struct Work {
    // Compared as text with the notes of the last run, so a value that changes the content but is
    // absent here would leave an old file standing.
    std::string recipe;
    std::function<void(const std::string& file)> make;
};
using Works = std::map<std::string, Work>;  // by path below the assets

bool belongsToTheBuild(const fs::path& file) {
    static const std::string_view endings[]{".tsv", ".md", ".txt", ".sql", ".cmake", ".py"};
    return std::find(std::begin(endings), std::end(endings), file.extension().string()) != std::end(endings);
}

// Leaves a correct link alone. For a missing target or an ordinary file read_symlink gives an
// empty path, so both go on to be replaced. The remove comes first because create_symlink fails on
// an existing name.
void link(const fs::path& source, const fs::path& target) {
    std::error_code none;
    if (fs::read_symlink(target, none) == source) return;
    fs::create_directories(target.parent_path());
    fs::remove(target);
    fs::create_symlink(source, target);
}

/// Links all that the game is really given; returns the paths.
std::vector<std::string> linkResources(const fs::path& resources, const fs::path& assets) {
    std::vector<std::string> paths;
    for (const auto& entry : fs::recursive_directory_iterator(resources))
        if (entry.is_regular_file() && !belongsToTheBuild(entry.path())) {
            // The relative path, such as a/b.png, is both the place below the assets and the key
            // that run() looks up in its works.
            fs::path path = entry.path().lexically_relative(resources);
            link(entry.path(), assets / path);
            paths.push_back(path.string());
        }
    return paths;
}

/// Throws what the game would find wrong with a property list.
void checkPropertyList(const fs::path& file) {
    // Complaints arrive here as log lines, so the log is diverted around the load. Of several
    // lines the last is kept.
    std::string fault;
    setLogOutput([&](const std::string& line) { fault = line; });
    Dictionary::fromFile(file);
    setLogOutput(nullptr);
    if (!fault.empty()) throw std::runtime_error(fault);
}

void addPicture(const Picture& picture, Works& works) {
    std::ostringstream recipe;
    recipe << picture.width << 'x' << picture.height << ' ' << picture.look << ' ' << picture.shows << ' '
           << picture.frame << '/' << picture.frames;
    // The picture is captured by value because the list that run() loops over is gone when
    // makeAll() calls this. A path listed twice keeps the later entry.
    works[picture.path] = {recipe.str(), [picture](const std::string& file) {
                               Canvas canvas(picture.width, picture.height);
                               draw(picture, canvas);
                               canvas.save(file);
                           }};
}

void addSound(const Sound& sound, Works& works) {
    // Half a second gives "tone 0.500000". The name that seeds the tone is the path, already the
    // key, so the recipe leaves it out.
    works[sound.path] = {"tone " + std::to_string(sound.seconds) + (sound.music ? " music" : ""),
                         [sound](const std::string& file) { writeTone(sound.path, sound.seconds, sound.music, file); }};
}

/// What the last run made: path and recipe. Nothing counts when this program is newer than its notes.
std::map<std::string, std::string> readNotes(const fs::path& notes, const fs::path& program) {
    std::map<std::string, std::string> made;
    std::error_code none;
    // An empty result makes run() open every work anew, so a change in the drawing code reaches
    // files whose recipes stayed the same.
    if (!fs::exists(notes) || fs::last_write_time(notes, none) < fs::last_write_time(program, none)) return made;
    std::ifstream in(notes);
    for (std::string path, recipe; std::getline(in, path, '\t') && std::getline(in, recipe);) made[path] = recipe;
    return made;
}

/// Makes the files side by side, each whole before it takes its place; returns what went wrong.
std::vector<std::string> makeAll(const std::vector<const Works::value_type*>& open, const fs::path& assets) {
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    std::vector<std::string> errors;
    auto work = [&] {
        for (size_t i; (i = next++) < open.size();) {
            const auto& [path, task] = *open[i];
            // A prefix keeps the ending by which writeTone() picks its format. The rename within
            // one folder also replaces a link itself, where writing straight to the path would
            // overwrite the linked resource.
            fs::path file = assets / path, unfinished = file.parent_path() / ("new-" + file.filename().string());
            try {
                fs::create_directories(file.parent_path());
                task.make(unfinished.string());
                fs::rename(unfinished, file);
            } catch (const std::exception& error) {
                // Caught inside the loop because an exception that leaves a thread ends the
                // program; this way the thread goes on with the next file.
                std::lock_guard lock(mutex);
                errors.push_back(path + ": " + error.what());
            }
        }
    };
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    // Joins the threads before the return value is built from errors, to which they might
    // otherwise still be adding.
    threads.clear();
    return errors;
}

void run(const fs::path& program, const fs::path& resources, const fs::path& assets, const std::string& font) {
    Works works;
    for (const Picture& picture : readPictures(resources)) addPicture(picture, works);
    for (const Sound& sound : readSounds(resources)) addSound(sound, works);

    fs::path notes = assets / ".placeholders";
    std::map<std::string, std::string> made = readNotes(notes, program);
    // A resource takes its entry out of works, so it is neither made nor noted below. When erase
    // finds no entry, the warning follows.
    for (const std::string& path : linkResources(resources, assets)) {
        if (path.ends_with(".plist"))
            checkPropertyList(resources / path);
        else if (!works.erase(path) && path != "fz.ttf")
            std::cerr << path << " is in no list, so the game never asks for it\n";
    }
    if (!fs::exists(resources / "fz.ttf")) link(font, assets / "fz.ttf");
    // Removes files of the last run that are no longer listed. This has to follow linkResources():
    // a path now given as a resource is missing from works too, but is a link by then and stays.
    for (const auto& [path, recipe] : made)
        if (!works.contains(path) && !fs::is_symlink(assets / path)) fs::remove(assets / path);

    std::vector<const Works::value_type*> open;
    // Opens what is new, has another recipe, was deleted, or is still a link to a resource since
    // withdrawn. The pointers hold because works does not change from here on.
    for (const auto& work : works)
        if (auto known = made.find(work.first); known == made.end() || known->second != work.second.recipe ||
                                                fs::is_symlink(assets / work.first) || !fs::exists(assets / work.first))
            open.push_back(&work);
    if (!open.empty()) Canvas::useFont(font);
    std::vector<std::string> errors = makeAll(open, assets);
    for (const std::string& error : errors) std::cerr << error << '\n';
    // Thrown before the notes are rewritten, so the next run finds the failed files open again.
    if (!errors.empty()) throw std::runtime_error(std::to_string(errors.size()) + " placeholders could not be made");
    std::ofstream out(notes, std::ios::trunc);
    for (const auto& [path, work] : works) out << path << '\t' << work.recipe << '\n';
    std::cout << open.size() << " of " << works.size() << " placeholders made\n";
}

}  // namespace

// Returns 0 on success, 1 when a run fails and 2 for a wrong call.
int main(int count, char** arguments) {
    if (count == 2 && std::string(arguments[1]) == "--names") {
        for (const auto& [title, names] : {std::pair{"Looks:", lookNames()}, {"Symbols:", symbolNames()}}) {
            std::cout << title;
            for (const std::string& name : names) std::cout << ' ' << name;
            std::cout << '\n';
        }
        return 0;
    }
    if (count != 4) {
        std::cerr << "usage: placeholders RESOURCES ASSETS FONT\n       placeholders --names\n";
        return 2;
    }
    try {
        run(arguments[0], fs::absolute(arguments[1]), fs::absolute(arguments[2]), arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << "placeholders: " << error.what() << '\n';
        return 1;
    }
}
