#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class HeroStory;

/// What a level of the story asks and gives, and whether to read its story or to fight.
class SelectLevel : public BasicPopLayer {
public:
    /// "status" is "0" for the level open now, "1" for one that was won.
    SelectLevel(std::string levelId, std::string status, std::string stars, HeroStory* owner);

    void onEnter() override;

private:
    void addTitle();
    void addFacts();
    void addReward();
    void addButtons();
    void menuStoryCallback();
    void menuFightCallback();
    void menuCancelCallback() { exitAction(this); }

    std::string levelId;
    std::string status;
    std::string stars;
    Weak<HeroStory> owner;
    FieldMap level;
};
