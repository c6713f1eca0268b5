#pragma once

#include "world/WorldPopLayer.h"

/// The whole world at a glance: a tap on a theatre or on the boss takes the map there. The map lets it grow out of its
/// small picture, and every button has it shrink back.
class LittleMap : public WorldPopLayer {
public:
    /// Tags; those of the theatres are their numbers.
    enum Button { Close = -10, Boss = -11 };

    LittleMap();

    void onEnter() override;

private:
    Point addMarker(const std::string& place, int tag, const std::string& word, float wordY);
    void menuCallBack(Node* item);
    void closeMap();

    CustomMenu* menu = nullptr;
};
