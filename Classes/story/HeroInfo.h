#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class StoryLayer;

/// The heroes whose stories the player has reached, to choose the one to go on with. A story with a level open now has
/// a border of fire.
class HeroInfo : public BasicPopLayer {
public:
    HeroInfo(std::string storyId, StoryLayer* owner);

    void onEnter() override;

private:
    void Show();
    void addStory(CustomMenu* menu, const FieldMap& story, Point point);
    void changeHero();
    void menuStoryCallback(CustomMenuItem* button);
    void menuCancelCallback(Node* button);

    StoryLayer* owner;
    std::string storyId;
    std::string cardId;
    std::string description;
    Sprite* highlight = nullptr;
    Node* cardLayer = nullptr;
};
