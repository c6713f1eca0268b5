#pragma once

#include <string>
#include <vector>

/// The way to the phone's Java side, from any thread. The phone's entry point installs it; on a desktop there is none,
/// and then no method is found and every field reads as "".
class Java {
public:
    virtual ~Java() = default;

    /// A static method that takes texts and returns nothing or an int, which is dropped. False when there is none:
    /// `call("android/util/Log", "d", "(Ljava/lang/String;Ljava/lang/String;)I", {tag, line})`.
    virtual bool call(const std::string& className, const std::string& method, const std::string& signature,
                      const std::vector<std::string>& texts) = 0;
    /// A static text field: ("android/os/Build", "MODEL").
    virtual std::string readText(const std::string& className, const std::string& field) = 0;

    static Java& get();
    static void install(Java* bridge);
};
