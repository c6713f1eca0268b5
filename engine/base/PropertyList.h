#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Object.h"

/// The number that a text begins with, or 0. It has a decimal point whatever the device's language writes.
float parseFloat(const std::string& text);

/// The texts and numbers of a property list. Any value reads as text; what is not there reads as "" or 0.
class Dictionary : public Object {
public:
    /// From a file ("plist/common.plist"), read once and shared. A missing or damaged file gives an empty dictionary
    /// and a log line.
    static Dictionary* fromFile(const std::string& path);
    static void forgetFiles();

    const std::string& getText(const std::string& key) const;
    int getInt(const std::string& key) const;
    float getFloat(const std::string& key) const;
    bool has(const std::string& key) const;
    /// In the order of the file.
    const std::vector<std::string>& getKeys() const { return keys; }

private:
    void setText(const std::string& key, const std::string& value);

    std::vector<std::string> keys;
    std::map<std::string, std::string> texts;
};
