/*
 * Formats a message, limits its length and passes it through the Java bridge to the log method of
 * its level.
 */
#include "platform/LevelLog.h"

#include "engine/base/Java.h"
#include "engine/base/Log.h"
#include "engine/text/Utf8.h"

// A macro because va_start has to run in the variadic function itself. It relies on a parameter
// called `format` and declares `args`, so it fits once in a body.
#define PRINT_LOG(level)           \
    va_list args;                  \
    va_start(args, format);        \
    printLog(level, format, args); \
    va_end(args)

void LevelLog::verbose(const char* format, ...) {
    PRINT_LOG(0);
}
void LevelLog::debug(const char* format, ...) {
    PRINT_LOG(1);
}
void LevelLog::info(const char* format, ...) {
    PRINT_LOG(2);
}
void LevelLog::warn(const char* format, ...) {
    PRINT_LOG(3);
}
void LevelLog::error(const char* format, ...) {
    PRINT_LOG(4);
}

void LevelLog::printLog(int level, const char* format, va_list args) {
    // Indexed by level: 3 gives "w".
    static constexpr const char* methods[] = {"v", "d", "i", "w", "e"};
    constexpr size_t longest = 102399;
    printAndroidLog(methods[level], utf8::cut(formatText(format, args), longest));
}

void LevelLog::printAndroidLog(const char* method, const std::string& text) {
    // When the bridge refuses the call, this fixed line is logged in place of the text.
    if (!Java::get().call("android/util/Log", method, "(Ljava/lang/String;Ljava/lang/String;)I", {LogTag, text}))
        logLine("the jni method is not exits");
}
