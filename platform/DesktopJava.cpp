/*
 * Serves two Java classes by name: a log call becomes a line of the desktop's log, and three
 * fields of the device's build give fixed texts.
 */
#include "platform/DesktopJava.h"

#include "engine/base/Log.h"

bool DesktopJava::call(const std::string& className, const std::string& method, const std::string&,
                       const std::vector<std::string>& texts) {
    // A log call carries a tag and a message; anything else is refused with false.
    if (className != "android/util/Log" || texts.size() != 2) return false;
    logLine("%s/%s: %s", method.c_str(), texts[0].c_str(), texts[1].c_str());
    return true;
}

std::string DesktopJava::readText(const std::string& className, const std::string& field) {
    if (className != "android/os/Build") return "";
    if (field == "BRAND") return "desktop";
    if (field == "DEVICE") return "pc";
    return field == "MODEL" ? "Linux" : "";
}
