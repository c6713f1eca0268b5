/*
 * Hands out the installed bridge to Java, or one that finds nothing while there is none.
 */
#include "engine/base/Java.h"

#include <atomic>

namespace {

class NoJava : public Java {
    bool call(const std::string&, const std::string&, const std::string&, const std::vector<std::string>&) override {
        return false;
    }
    std::string readText(const std::string&, const std::string&) override { return ""; }
};

std::atomic<Java*> installed = nullptr;

}  // namespace

Java& Java::get() {
    static NoJava& none = *new NoJava;
    // Read once, so a change from another thread cannot slip in between test and use.
    Java* bridge = installed;
    return bridge ? *bridge : none;
}

void Java::install(Java* bridge) {
    installed = bridge;
}
