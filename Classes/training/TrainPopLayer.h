#pragma once

#include <string>

#include "frame/BasicPopLayer.h"

/// Trains one card.
class TrainPopLayer : public BasicPopLayer {
public:
    /// `infoValue` goes on to the card's details.
    TrainPopLayer(int touchPriority, int infoValue) : infoValue(infoValue) { this->touchPriority = touchPriority; }

    void cardClick(const std::string& ucardId) { this->ucardId = ucardId; }

private:
    int infoValue;
    std::string ucardId;
};
