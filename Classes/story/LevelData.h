#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"

class FrontCard;
class HeroStory;
class Label;
class Sprite;

/// What happens before a level's battle: the people of the story talk, and each tap brings the next line. After the
/// last one the battle begins. A level that was won before only tells its story again, unless a lesson leads there, and
/// has a button for the battle. If the battle could not begin, the next try goes on from there.
class LevelData : public BasicPopLayer {
public:
    LevelData(std::string levelId, std::string status, HeroStory* owner);

    void onEnter() override;
    void onTouchEnded(Touch*) override;

    /// The level whose story was told to its end, until its battle has been fought.
    inline static std::string toldLevelId;

private:
    void Show();
    void addButtons();
    void showEvent();
    void clearStage(const std::string& what);
    void createNPC(FrontCard*& slot, const std::string& cardId, Point point);
    void changeScene();
    bool isLesson() const;
    void showDemoFight();
    void closeAfter(float seconds);
    void menuSkipCallback() { exitAction(this); }
    void menuFightCallback();
    void waitClose() { exitAction(this); }

    std::string levelId;
    std::string status;
    Weak<HeroStory> owner;
    FieldMapList lines;
    size_t lineIndex = 0;
    bool leaving = false;
    Sprite* sceneSprite = nullptr;
    std::string scenePicture;
    FrontCard* leftCard = nullptr;
    FrontCard* rightCard = nullptr;
    FrontCard* centreCard = nullptr;
    Label* nameLabel = nullptr;
    Label* textLabel = nullptr;
};
