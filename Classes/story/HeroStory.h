#pragma once

#include "frame/UnbuiltPopup.h"

/// The map of one chapter of a story.
class HeroStory : public UnbuiltPopup {
public:
    HeroStory() : UnbuiltPopup("Chapter", -129) {}

    void endBattleCallBack(bool) {}
};
