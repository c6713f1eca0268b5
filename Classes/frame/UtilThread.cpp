/*
 * Runs a service again and again on a detached thread, waiting before each run; the result is 0 or
 * the system's error code.
 */
#include "frame/UtilThread.h"

#include <chrono>
#include <system_error>
#include <thread>

int UtilThread::threadStart() {
    try {
        std::thread([service = service] {
            while (true) {
                std::this_thread::sleep_for(std::chrono::seconds(service->interval / 1000));
                service->run();
            }
        }).detach();
    } catch (const std::system_error& problem) {
        return problem.code().value();
    }
    return 0;
}
