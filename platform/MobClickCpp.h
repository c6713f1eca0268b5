#pragma once

#include <string>

namespace umeng {

/// Tells the game's makers what players do. On a desktop nobody listens, and events only show in the log.
class MobClickCpp {
public:
    static void event(const std::string& id, const std::string& label);
};

}  // namespace umeng
