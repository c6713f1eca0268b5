/*
 * Photographs the game at each stop and gathers what went wrong in one list of faults. The
 * constructor hooks into the engine's log, so that lines telling of a fault join the list as they
 * are written. stop() adds a picture that could not be saved, a message box nobody announced and a
 * return button out of reach. A fault is only noted and does not end the tour; the caller reads
 * the list afterwards.
 */
#include "tour/Tour.h"

#include <cstdio>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "frame/dialogs/CustomMessageBox.h"

namespace {

std::mutex logMutex;

/// What the engine says when something that the game asked for is not there.
bool tellsOfFault(const std::string& line) {
    for (const char* sign : {"missing", "damaged", "cannot", "DATABSE ERROR"})
        if (line.find(sign) != std::string::npos) return true;
    return false;
}

}  // namespace

Tour::Tour(Game& game, std::string pictures) : game(game), pictures(std::move(pictures)) {
    setLogOutput([this](const std::string& line) {
        std::lock_guard lock(logMutex);
        std::fprintf(stderr, "%s\n", line.c_str());
        if (tellsOfFault(line)) faults.push_back(line);
    });
}

void Tour::stop(const std::string& name) {
    game.step();
    char number[16];
    // The count goes up before it is printed: with pictures "out/shop", the second stop,
    // shop-goods, becomes out/shop-02-shop-goods.png.
    std::snprintf(number, sizeof number, "-%02d-", ++count);
    std::string file = pictures + number + name + ".png";
    if (!screen::savePicture(file)) faults.push_back("no picture of " + name);
    std::printf("%s\n", file.c_str());
    std::fflush(stdout);
    lookForErrors(name);
    lookForTheWayBack(name);
}

void Tour::lookForErrors(const std::string& name) {
    bool shown = stage::find<CustomMessageBox>();
    if (shown && !errorExpected) faults.push_back(name + ": a message nobody expected:\n" + Game::getTexts());
    // Permission ends with this stop, even if no box was shown.
    errorExpected = false;
}

/// Nothing is drawn in the bars beside the design area, where a way back would be of no use.
void Tour::lookForTheWayBack(const std::string& name) {
    const Rect area({}, Director::get().getDesignSize());
    bool exists = false;
    bool seen = false;
    for (const Sprite* picture : stage::findAll<Sprite>()) {
        if (picture->getPath() != "common/return.png") continue;
        exists = true;
        seen |= area.contains(stage::centerOf(picture));
    }
    if (exists && !seen) faults.push_back(name + ": the return button lies outside the design area");
}
