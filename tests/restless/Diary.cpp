#include "restless/Diary.h"

#include <cstdio>

using std::to_string;

Diary& diary = *new Diary;

template <class Lines>
static void list(const char* title, const Lines& lines, const char* separator) {
    if (lines.empty()) return;
    std::printf("%s", title);
    for (const std::string& line : lines) std::printf("%s%s", separator, line.c_str());
    std::printf("\n");
}

void Diary::tell(const std::string& failure) const {
    if (!failure.empty()) {
        std::printf("FAILED: %s\n", failure.c_str());
        list("last mischief:", mischief, "\n    ");
        list("last actions:", events, "\n    ");
    }
    list("scenes:", scenes, " ");
    list("screens and pop-ups:", layers, " ");
    list("battles in:", battles, " ");
    std::printf("%s after %d steps\n", failure.empty() ? "passed" : "failed", step.load());
    std::fflush(stdout);
}

void Diary::keep(std::deque<std::string>& lines, const std::string& event) {
    std::lock_guard lock(mutex);
    lines.push_back(to_string(step) + " " + event);
    if (tellsAll) std::fprintf(stderr, "%s\n", lines.back().c_str());
    if (lines.size() > Kept) lines.pop_front();
}
