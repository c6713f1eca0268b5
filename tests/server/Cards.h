#pragma once

#include <string>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

/// Makes it another card, or another level of the same, with the values that belong to it.
void setCard(protocol::UserCard& card, const std::string& cardId, int level);
