#include "engine/stage/TimeScale.h"

#include <algorithm>
#include <vector>

namespace {

struct Hold {
    const void* holder;
    float scale;
};

std::vector<Hold>& holds() {
    static auto& holds = *new std::vector<Hold>;
    return holds;
}

}  // namespace

float TimeScale::get() {
    return holds().empty() ? 1 : holds().back().scale;
}

void TimeScale::hold(const void* holder, float scale) {
    scale = std::max(scale, 0.0f);
    auto known = std::ranges::find(holds(), holder, &Hold::holder);
    if (known == holds().end())
        holds().push_back({holder, scale});
    else
        known->scale = scale;
}

void TimeScale::release(const void* holder) {
    std::erase_if(holds(), [&](const Hold& hold) { return hold.holder == holder; });
}

void TimeScale::reset() {
    holds().clear();
}
