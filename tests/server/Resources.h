#pragma once

#include "protocol/message.pb.h"

/// What the player has now, as most replies tell it.
void tellResources(const protocol::GameUser& player, protocol::Response& reply);
