#pragma once

#include <string>

/// The phone that the game runs on.
class AndroidDeviceInfo {
public:
    /// "brand_device(model)", as far as the phone tells.
    static std::string getDeviceName();
};
