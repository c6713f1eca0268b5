/*
 * Plays a phone by sending tab-ended words, one command a line, to a Java process and reading its
 * answers until "done". Touches, frames and pictures all go through tell, so each returns after
 * its command is answered, and other output gathers in the log. A surface must be given before the
 * first touch that has to land at its place, since that sets the scale and the bar.
 */
#include "phone/Phone.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/base/Files.h"

namespace fs = std::filesystem;

static Poco::ProcessHandle startJava(Poco::Pipe& commands, Poco::Pipe& answers) {
    std::signal(SIGPIPE, SIG_IGN);  // a machine that has died is told by its silence
    const Poco::Process::Env environment = {
        {"LD_PRELOAD", PRELOAD},
        // The machine works with faults of its own, and never frees all that it has.
        {"ASAN_OPTIONS", "handle_segv=0:detect_leaks=0"},
        {"SDL_VIDEODRIVER", "offscreen"},
        {"SDL_AUDIODRIVER", "dummy"},
    };
    const Poco::Process::Args arguments = {"-Xcheck:jni",           "-Xss16m", "-Xmx64m",
                                           "-Dfile.encoding=UTF-8", "-cp",     CLASSES,
                                           "com.velmora.Phone",     LIBRARY,   EYE};
    // Output and errors share one pipe, so the machine's warnings reach the log too.
    return Poco::Process::launch(JAVA, arguments, &commands, &answers, &answers, environment);
}

Phone::Phone() : process(startJava(commandPipe, answerPipe)) {}

Phone::~Phone() {
    // After switchOff the process has been waited for, and its number may already belong to
    // another.
    if (!off) Poco::Process::kill(process);
}

void Phone::install(const std::string& server) {
    const fs::path folder = storage.path;
    fs::create_directories(folder / "assets");
    fs::create_directories(folder / "data");
    // The settings are not linked: writing them below would go through the link and change the
    // real asset.
    for (const fs::directory_entry& asset : fs::directory_iterator(AssetFolder))
        if (asset.path().filename() != "settings.plist")
            fs::create_symlink(asset, folder / "assets" / asset.path().filename());
    std::string settings = files::read(std::string(AssetFolder) + "settings.plist").value();
    const std::string usual = "127.0.0.1";
    // Throws if the usual address is not in the settings. The nameless stream closes with this
    // statement, so the file is complete before Java hears of the folder.
    std::ofstream(folder / "assets/settings.plist") << settings.replace(settings.find(usual), usual.size(), server);
    tell({"folders", folder / "assets", folder / "data"});
}

void Phone::giveSurface(int width, int height) {
    // The design is 1136 by 640. A surface of 711 by 320 gives a scale of 0.5 and bars of 71.5
    // pixels.
    scale = float(height) / 640;
    bar = (float(width) - 1136 * scale) / 2;
    tell({"surface", std::to_string(width), std::to_string(height)});
}

void Phone::tell(std::initializer_list<std::string> words) {
    for (const std::string& word : words) commands << word << '\t';
    commands << std::endl;
    // Reading fails once the machine has closed its end, and only then is the throw reached.
    for (std::string line; std::getline(answers, line); log += line + "\n")
        if (line == "done") return;
    throw std::runtime_error("the Java machine has died:\n" + log);
}

// Design points count upwards, pixels downwards: at 711 by 320, the point 568, 560 becomes 355.5,
// 40.
void Phone::touch(const std::string& how, int finger, Point point) {
    tell({how, std::to_string(finger), std::to_string(bar + point.x * scale), std::to_string((640 - point.y) * scale)});
}

void Phone::tap(Point point) {
    touch("down", 0, point);
    touch("up", 0, point);
    runFrames(1);
}

std::string Phone::look() {
    const std::string picture = storage.path + "seen";
    tell({"look", picture});
    return files::read(picture).value_or("");
}

void Phone::runFrames(int count) {
    while (count-- > 0) tell({"frame"});
}

void Phone::runUntil(const std::string& what, const std::function<bool()>& holds,
                     const std::function<void()>& meanwhile) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(120);
    for (int frame = 0; !holds(); ++frame) {
        if (std::chrono::steady_clock::now() > limit)
            throw std::runtime_error("waited in vain for " + what + "; the log says:\n" + log);
        // The first call comes before the first frame, then one after every 30.
        if (meanwhile && frame % 30 == 0) meanwhile();
        runFrames(1);
    }
}

int Phone::switchOff() {
    commands.close();
    commandPipe.close(Poco::Pipe::CLOSE_WRITE);
    // Reads to the end before waiting, as a process stuck on a full pipe would never exit.
    for (std::string line; std::getline(answers, line);) log += line + "\n";
    off = true;
    return process.wait();
}

int Phone::countInLog(const std::string& text) const {
    int count = 0;
    for (size_t at = log.find(text); at != std::string::npos; at = log.find(text, at + 1)) ++count;
    return count;
}
