#pragma once

#include <string>

#include "frame/screens/BaseLayer.h"

class CustomMenuItem;
class HeroStory;

/// The story: a map of the land, and over it the chapter in play, by the phone's own copy of the player's progress. It
/// sees to it that this is what the server knows. The story's pop-ups turn to it for what lies beyond their own frame.
class StoryLayer : public BaseLayer {
public:
    /// Goes on with another story.
    void callHeroBack(const std::string& storyId);
    /// Opens the choice for a level of the chapter map.
    void selectLevel(CustomMenuItem* node, HeroStory* owner);
    /// The level open now lies in another chapter.
    void showNewHeroStory();
    void showTaskBadge();
    /// After tasks have changed: the badge, and a tutorial that they may have begun.
    void resetTaskAlert();
    /// Fetches the player's progress, and shows what is new in it.
    void getStory();
    /// Whose progress it is.
    static const std::string& getUserId();
    /// Null until the progress has come.
    HeroStory* getChapterMap() const { return chapterMap; }

    // The tutorial's present step, unless it is on show.
    void guide();
    /// False when none is on show, though one may be due.
    bool endGuideStep();

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

private:
    void createMap();
    void createButtons();
    void menuCallback(Node* button);
    void showOpening();

    void showProgress();
    void getStoryCountOk();
    void getStoryOk();
    void getData();
    void selectSotryCallback();

    std::string storyId;
    FieldMap storyRow;
    HeroStory* chapterMap = nullptr;
    CustomMenuItem* heroInfoButton = nullptr;
    CustomMenuItem* taskButton = nullptr;
};
