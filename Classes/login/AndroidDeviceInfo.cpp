/*
 * Joins brand, device and model from Android's Build class into one text.
 */
#include "login/AndroidDeviceInfo.h"

#include "engine/base/Java.h"

std::string AndroidDeviceInfo::getDeviceName() {
    auto read = [](const char* field) { return Java::get().readText("android/os/Build", field); };
    return read("BRAND") + "_" + read("DEVICE") + "(" + read("MODEL") + ")";
}
