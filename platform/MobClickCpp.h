#pragma once

#include <map>
#include <string>

namespace umeng {

/// Tells the game's makers what players do. On a desktop nobody listens, and what would be sent only shows in the log.
class MobClickCpp {
public:
    using Attributes = std::map<std::string, std::string>;

    /// Starts the session; the launch alone calls it, as its name warns.
    static void doNotCallItFromYourCode(const std::string& appKey, const std::string& channel);
    /// Every frame, with the seconds since the last.
    static void mainloop(float seconds);
    static void applicationDidEnterBackground();
    static void applicationWillEnterForeground();
    static void end();

    static void profileSignIn(const std::string& provider, const std::string& userId);
    static void profileSignOff();
    static void setUserLevel(int level);

    static void event(const std::string& id, const std::string& label);
    static void event(const std::string& id, const Attributes& attributes, int counter);

    static void startLevel(const std::string& level);
    static void failLevel(const std::string& level);
    static void finishLevel(const std::string& level);

    /// Real money for the game's own.
    static void pay(double cash, int source, double coin);
    static void buy(const std::string& item, int amount, double price);
    static void use(const std::string& item, int amount, double price);
};

}  // namespace umeng
