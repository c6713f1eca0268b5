/*
 * Writes the game's reports as lines of the log and sends nothing. The one thing it remembers is
 * the time played, which a start sets to zero, mainloop adds to, and the lines for going away and
 * for the end print.
 */
#include "platform/MobClickCpp.h"

#include "engine/base/Log.h"

namespace umeng {

static double secondsPlayed = 0;

void MobClickCpp::doNotCallItFromYourCode(const std::string& /* goes to no log */, const std::string& channel) {
    secondsPlayed = 0;
    logLine("analytics: started for channel %s", channel.c_str());
}

void MobClickCpp::mainloop(float seconds) {
    // Going away resets nothing: 60 s before a break and 30 s after it show as "away after 60 s"
    // and "ended after 90 s", if no frames are counted in between.
    secondsPlayed += seconds;
}

void MobClickCpp::applicationDidEnterBackground() {
    logLine("analytics: away after %.0f s", secondsPlayed);
}

void MobClickCpp::applicationWillEnterForeground() {
    logLine("analytics: back");
}

void MobClickCpp::end() {
    logLine("analytics: ended after %.0f s", secondsPlayed);
}

void MobClickCpp::profileSignIn(const std::string& provider, const std::string& userId) {
    // The line names the player first, the reverse of the parameters.
    logLine("analytics: player %s of %s", userId.c_str(), provider.c_str());
}

void MobClickCpp::profileSignOff() {
    logLine("analytics: no player");
}

void MobClickCpp::setUserLevel(int level) {
    logLine("analytics: player level %d", level);
}

void MobClickCpp::event(const std::string& id, const std::string& label) {
    logLine("event %s: %s", id.c_str(), label.c_str());
}

void MobClickCpp::event(const std::string& id, const Attributes& attributes, int counter) {
    std::string list;
    // Each pair brings its own leading space, so the format has none after the colon, and the map
    // sorts by key. Id "x" with a=1 and b=2 and a counter of 3 gives "event x: a=1 b=2, 3".
    for (const auto& [key, value] : attributes) list += " " + key + "=" + value;
    logLine("event %s:%s, %d", id.c_str(), list.c_str(), counter);
}

void MobClickCpp::startLevel(const std::string& level) {
    logLine("analytics: level %s started", level.c_str());
}

void MobClickCpp::failLevel(const std::string& level) {
    logLine("analytics: level %s lost", level.c_str());
}

void MobClickCpp::finishLevel(const std::string& level) {
    logLine("analytics: level %s won", level.c_str());
}

void MobClickCpp::pay(double cash, int source, double coin) {
    // `%g` drops trailing zeros: pay(6, 2, 60) logs "paid 6 by 2 for 60".
    logLine("analytics: paid %g by %d for %g", cash, source, coin);
}

void MobClickCpp::buy(const std::string& item, int amount, double price) {
    logLine("analytics: bought %d of %s for %g", amount, item.c_str(), price);
}

void MobClickCpp::use(const std::string& item, int amount, double price) {
    logLine("analytics: used %d of %s for %g", amount, item.c_str(), price);
}

}  // namespace umeng
