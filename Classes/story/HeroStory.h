#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class Fight;
class FrontCard;
class StoryLayer;

/// The story one chapter at a time: a picture with the chapter's levels on it, and arrows to all other chapters that
/// the player has reached. It lies on the `StoryLayer`, which opens the choice for a level that is tapped.
///
/// From here the story's battles begin, and here they end. What the player hears after a battle, a tutorial or a piece
/// of advice, is decided here too.
class HeroStory : public BasicPopLayer, public MsgBaseScene {
public:
    HeroStory(FieldMapList chapters, std::string storyId);

    /// Shows the chapter. After it has been put on the stage.
    void initData();

    std::string selectedLevelId;  ///< that the next battle is for

    // What is told before a level; without arguments the chosen one.
    void levelData(const std::string& levelId, const std::string& status);
    void levelData();

    /// The chosen level's battle. False when none is chosen, or the player lacks the reels.
    bool fight();
    /// Shows a new player what fighting will be like one day.
    bool demoFight();
    void endBattleCallBack(bool won);
    /// Shows what the own copy of the player's progress has learnt without a battle on this map.
    void followProgress();

    // The answers to a piece of advice.
    void callMeBack() override;
    void callMeBack2() override;

    void onEnter() override;

private:
    enum Advice { None, BestGroup, NoReel, FirstPay, GoZone, GoCity };

    // HeroStory.cpp: the map
    StoryLayer* getStoryLayer() const;
    void addArrows();
    void setArrowColor();
    void showStory(const std::string& id);
    void reviewData();
    void renewChapters();
    void keepChapter(const std::string& nodeId);
    FieldMapList readLevels() const;
    void changeChapterToCallback();
    CustomMenuItem* createRow(const FieldMap& level);
    void addStars(Point node, int count);
    void addRewardCard(CustomMenuItem* node, const std::string& cardId, int opacity);
    void markOpenLevel(CustomMenuItem* node, float scale);
    void menuCallback(CustomMenuItem* item);
    void changeChapterTo(int chapter);
    void selectLevel(CustomMenuItem* node);
    std::string getSelectedStatus() const;

    // HeroStoryFights.cpp: battles, and what follows from their results
    void begin(int kind, const std::string& levelId, const std::string& scene, bool explained, bool mayEnd);
    void endOpening();
    void followLoss();
    void followWin();
    void startGuide(int step);
    bool changeGuideLevel(int step, int minPosition);
    bool needGuideOk7() const;
    void advise(Advice advice, const std::string& key);

    // HeroStoryGroup.cpp: the strongest card group that the player's cards make
    FrontCard* getBestCard(const std::string& prefix) const;
    bool findBestGroup();
    bool hasBetterGroup();
    void useBestGroup();
    void useBestGroupOk();

    FieldMapList chapters;
    FieldMapList levels;
    FieldMap storyRow;
    std::string storyId;
    int currentChapter;  ///< from 1
    bool firstShow = true;
    Node* background = nullptr;  ///< the chapter's picture, which holds all that is on it
    Weak<Node> leavingPicture;   ///< of the chapter before, which slides away over the levels
    Node* starLayer = nullptr;
    CustomMenuItem* leftArrow = nullptr;
    CustomMenuItem* rightArrow = nullptr;

    Weak<Fight> battle;
    std::string lastFoughtLevelId;
    Advice dialogMode = None;
    int firstPayHintCount = 0;
    std::vector<std::string> bestGroupCards;
};
