/*
 * Keeps one list of registrations for the process, which `observe` and `stopObserving` change and
 * `post` walks in order of registration, calling each matching method directly.
 */
#include "engine/base/Notices.h"

#include <algorithm>
#include <vector>

namespace notices {

namespace {

struct Observation {
    std::string name;
    Weak<Object> observer;
    Method<Object*> method;
};

std::vector<Observation>& observations() {
    static auto& observations = *new std::vector<Observation>;
    return observations;
}

}  // namespace

void observe(Object* observer, Method<Object*> method, const std::string& name) {
    // One method per observer and name: a second registration replaces the first and moves to the
    // end.
    stopObserving(observer, name);
    observations().push_back({name, observer, method});
}

void stopObserving(Object* observer, const std::string& name) {
    std::erase_if(observations(), [&](const Observation& each) {
        // Registrations of dead observers go too, whatever their name.
        return !each.observer || (each.observer == observer && each.name == name);
    });
}

void post(const std::string& name, Object* object) {
    // A copy, since a called method may change the list in the middle of the loop.
    std::vector<Observation> called;
    for (const Observation& each : observations())
        if (each.name == name) called.push_back(each);
    // The object must outlast the last call.
    Ref<Object> held = object;
    for (const Observation& each : called) {
        // An earlier observer may have ended this one, or made it stop listening.
        Ref<Object> observer = each.observer.get();
        bool stillListens = std::ranges::any_of(observations(), [&](const Observation& now) {
            return now.name == name && now.observer == observer && now.method == each.method;
        });
        if (observer && stillListens) each.method(observer, object);
    }
}

}  // namespace notices
