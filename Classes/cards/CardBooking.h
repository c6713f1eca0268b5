#pragma once

#include <string>
#include <vector>

#include "frame/session/FieldMap.h"
#include "protocol/Protocol.h"

// How a service books cards that come and go (see `NetworkService`). Any thread may call this under the session
// record's lock. The player's list changes at once; the sprites in `baseInfo.userCards` and the pickers follow at the
// start of the next frame, before any poll calls back.

/// Nothing happens without a user card id, or with one that the player has already.
void bookNewCard(const std::string& cardId, const std::string& ucardId);
/// Those that any reply can bring as a gift or a reward, in `usedGetUcard`.
void bookNewCards(const Response& reply);
/// All that the player has, as rows for the card store: what has come, changed or gone unheard is made up for.
void bookAllCards(const FieldMapList& rows);
/// Sold or used up.
void bookLostCards(const std::vector<std::string>& ucardIds);
/// The card as the reply to its training describes it, but that the catalogue tells its star and the session its owner;
/// and the material that was used up. An overdue reply only takes the material from a card that a later request has
/// told of.
void bookTrainedCard(const std::string& ucardId, const Response& reply, std::vector<std::string> materialIds);
