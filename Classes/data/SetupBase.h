#pragma once

#include <map>
#include <string>

/// The player's choices on this device: music, battle speed, chosen server and the like, as keys and texts.
/// A key that was never stored reads as "".
class SetupBase {
public:
    std::map<std::string, std::string> getAllSetup();
    std::string getSetup(std::string key);
    void setSetup(std::string key, std::string value);
};
