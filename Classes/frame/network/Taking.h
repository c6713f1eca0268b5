#pragma once

#include <functional>

#include "protocol/Protocol.h"

/// For `exchange`, with a request that takes what is the player's once. A refusal because he has it already counts as
/// taken, too: `booking` runs with an empty reply, which gives nothing.
///
///     return exchange(request, false, hearTaking(booking, read), booking);
std::function<void(const Response& reply, int code)> hearTaking(std::function<void(const Response& reply)> booking,
                                                                std::function<void(const Response& reply)> read = {});
