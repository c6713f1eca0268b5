#pragma once

#include <map>
#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

/// Has the server train a card: for card experience, or with other cards, which are used up. A training that failed is
/// answered too, with the card as it was and the fragments that are left of the material.
///
/// It books the price, the trained card and the loss of the material.
class TrainService : public NetworkService<TrainService> {
public:
    static FieldMap result;                     ///< the card after the last training, as card lists hold it
    static std::map<std::string, int> iResult;  ///< "queen" and "power" fragments from the last material

    bool UpdateCard(const std::string& ucardId, const std::vector<std::string>& materialIds, int type);
    /// `gold` is the card experience that is spent on levels.
    bool goldUpgrade(const std::string& ucardId, int gold);

private:
    bool train(const Request& request, const std::vector<std::string>& materialIds);
};
