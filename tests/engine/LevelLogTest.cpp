/*
 * Checks what LevelLog hands to Java: the formatted message reaches the installed Phone as a call
 * to android/util/Log, with a method such as d or e for the level. With no phone installed, a
 * notice goes to the engine's log instead.
 */
#include "platform/LevelLog.h"

#include <gtest/gtest.h>

#include "engine/base/Java.h"
#include "engine/base/Log.h"

namespace {

/// A phone whose log is kept.
class Phone : public Java {
public:
    Phone() { install(this); }
    ~Phone() override { install(nullptr); }

    bool call(const std::string& className, const std::string& method, const std::string&,
              const std::vector<std::string>& texts) override {
        line = className + " " + method + " " + texts.at(1);
        return true;
    }
    std::string readText(const std::string&, const std::string&) override { return ""; }

    std::string line;
};

TEST(LevelLogTest, WritesWithThePhonesOwnMethods) {
    Phone phone;
    // The percent sign comes in as an argument and must not be read as a format.
    LevelLog::debug("saveOrderToDB sql=%s", "SELECT '%'");
    EXPECT_EQ(phone.line, "android/util/Log d saveOrderToDB sql=SELECT '%'");
    LevelLog::error("%s", "");
    EXPECT_EQ(phone.line, "android/util/Log e ");

    std::string longText;
    while (longText.size() < 110000) longText += "龙";
    // Each character takes 3 bytes. The "a" and 34132 of them make 102397 bytes; one more would
    // reach 102400, so the cut falls before it.
    LevelLog::warn("a%s", longText.c_str());
    EXPECT_EQ(phone.line, "android/util/Log w a" + longText.substr(0, 102396)) << "cut between two characters";
}

TEST(LevelLogTest, SaysSoWhenThereIsNoPhone) {
    std::string log;
    setLogOutput([&](const std::string& line) { log += line; });
    LevelLog::info("nobody reads this");
    setLogOutput(nullptr);
    EXPECT_EQ(log, "the jni method is not exits");
}

}  // namespace
