#pragma once

#include <cstdarg>
#include <string>

/// Writes lines to the phone's log by their weight, printf-style; from any thread.
class LevelLog {
public:
    static void verbose(const char* format, ...) __attribute__((format(printf, 1, 2)));
    static void debug(const char* format, ...) __attribute__((format(printf, 1, 2)));
    static void info(const char* format, ...) __attribute__((format(printf, 1, 2)));
    static void warn(const char* format, ...) __attribute__((format(printf, 1, 2)));
    static void error(const char* format, ...) __attribute__((format(printf, 1, 2)));

private:
    /// 0 for verbose to 4 for error.
    static void printLog(int level, const char* format, va_list args);
    /// By the method that the phone's log has for the level: "v", "d", "i", "w" or "e".
    static void printAndroidLog(const char* method, const std::string& text);
};
