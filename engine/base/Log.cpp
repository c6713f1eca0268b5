#include "engine/base/Log.h"

#include <cstdarg>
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
    va_list again;
    va_copy(again, arguments);
    int length = std::vsnprintf(nullptr, 0, format, arguments);
    std::string line(length > 0 ? length : 0, '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, again);
    va_end(again);
    va_end(arguments);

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
