#include "engine/base/Object.h"

#include <vector>

namespace {

int liveCount = 0;

/// Never destroyed, so that static objects may still give things up while the process ends.
std::vector<Object*>& pool() {
    static auto& objects = *new std::vector<Object*>;
    return objects;
}

}  // namespace

Object::Object() {
    ++liveCount;
}

Object::~Object() {
    if (watched) watched->object = nullptr;
    --liveCount;
}

void Object::release() {
    if (--references > 0) return;
    // Nobody finds an object that is on its way out, and one that is held for a moment by its own destructor's work
    // must not die a second time.
    if (watched) std::exchange(watched, nullptr)->object = nullptr;
    references = 1 << 30;
    delete this;
}

void Object::autorelease() {
    pool().push_back(this);
}

void Object::emptyPool() {
    while (!pool().empty()) {
        std::vector<Object*> objects = std::exchange(pool(), {});
        for (Object* object : objects) object->release();
    }
}

int Object::getLiveCount() {
    return liveCount;
}

Object::Watch* Object::watch() {
    if (!watched) watched = new Watch{this, 0};
    ++watched->watchers;
    return watched;
}

void Object::unwatch(Watch* watched) {
    if (--watched->watchers > 0) return;
    if (watched->object) watched->object->watched = nullptr;
    delete watched;
}
