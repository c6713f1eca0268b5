/*
 * Formats log lines and passes them one at a time to the output that was set, or to stderr without
 * one. Formatting comes before the lock, so threads wait for each other only while writing.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace {

struct Output {
    std::mutex mutex;
    std::function<void(const std::string&)> write;
};

/// Never destroyed: workers may log until the process is gone.
Output& output() {
    static auto& output = *new Output;
    return output;
}

}  // namespace

void logLine(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string line = formatText(format, arguments);
    va_end(arguments);

    // Held during the write, so an output function must not log itself.
    std::lock_guard lock(output().mutex);
    if (output().write)
        output().write(line);
    else
        std::fprintf(stderr, "%s\n", line.c_str());
}

void setLogOutput(std::function<void(const std::string& line)> write) {
    std::lock_guard lock(output().mutex);
    output().write = std::move(write);
}

std::string formatText(const char* format, va_list arguments) {
    va_list again;
    // The measuring pass uses up the arguments; the second pass needs its own copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    // A negative length means a format error and leaves the text empty.
    std::string text(length > 0 ? length : 0, '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    return text;
}
