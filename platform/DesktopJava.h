#pragma once

#include "engine/base/Java.h"

/// What a desktop answers in the place of a phone's Java side: it has the phone's log and the device's name.
class DesktopJava : public Java {
public:
    bool call(const std::string& className, const std::string& method, const std::string& signature,
              const std::vector<std::string>& texts) override;
    std::string readText(const std::string& className, const std::string& field) override;
};
