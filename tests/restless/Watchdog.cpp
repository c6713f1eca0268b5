#include "restless/Watchdog.h"

#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "restless/Diary.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/common_interface_defs.h>

// Both sanitizers end with an abort, so that the diary is told after their report.
extern "C" const char* __asan_default_options() {
    return "abort_on_error=1:hard_rss_limit_mb=2000";
}
extern "C" const char* __ubsan_default_options() {
    return "abort_on_error=1:print_stacktrace=1";
}
#endif

/// Of the wall's clock; generous, since the sanitizers are slow and the machine may be busy.
static constexpr unsigned LongestFrame = 40;

static bool isUiThread() {
    return gettid() == getpid();
}

static void onFatalSignal(int signal) {
    // Whichever thread has noticed it, what the UI thread was doing is worth knowing.
    if (!isUiThread()) {
        tgkill(getpid(), getpid(), signal);
        sleep(LongestFrame);
    }
    std::signal(SIGALRM, SIG_DFL);  // should the telling hang too
    alarm(LongestFrame);
#ifdef __SANITIZE_ADDRESS__
    __sanitizer_print_stack_trace();
#endif
    diary.tell(signal == SIGALRM ? "a frame has no end" : "the game crashed");
    std::_Exit(1);
}

void watchdog::start() {
    std::signal(SIGABRT, onFatalSignal);
    std::signal(SIGALRM, onFatalSignal);
    feed();
}

void watchdog::feed() {
    alarm(LongestFrame);
}

void watchdog::stop() {
    alarm(0);
}
