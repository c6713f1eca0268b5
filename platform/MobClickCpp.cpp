#include "platform/MobClickCpp.h"

#include "engine/base/Log.h"

void umeng::MobClickCpp::event(const std::string& id, const std::string& label) {
    logLine("event %s: %s", id.c_str(), label.c_str());
}
