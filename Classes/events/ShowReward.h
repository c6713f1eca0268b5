#pragma once

#include "frame/network/ServiceBase.h"

/// Tells the player of finished tasks, one after the other.
class ShowReward {
public:
    /// Takes over what `ServiceBase::vmapTasklist` tells.
    static ShowReward* create() {
        static ShowReward queue;
        ServiceBase::vmapTasklist.clear();
        return &queue;
    }
    void showReward() {}
};
