#include "frame/network/UtilThread.h"

#include <system_error>
#include <thread>

#include "engine/base/Clock.h"

int UtilThread::threadStart() {
    try {
        std::thread([service = service] {
            while (true) {
                clockWait(service->interval / 1000);
                service->run();
            }
        }).detach();
    } catch (const std::system_error& problem) {
        return problem.code().value();
    }
    return 0;
}
