// The scripts of what opens after the first chapter, groups 9 to 32. They read like those in GuideOpening.cpp.

#include <algorithm>

#include "battle/FrontCard.h"
#include "cards/CardSelect.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "training/ElvesSprite.h"
#include "tutorial/GuideLayer.h"
#include "tutorial/GuideSpots.h"
#include "world/Helper.h"

using namespace spots;

namespace {

constexpr int VisitorTag = 101;
/// Where the training lists the card that it has chosen by itself.
constexpr Point ChosenCard{274, 442};
/// No screen lies deeper; after these, something covers the way out.
constexpr int MostStepsBack = 4;

bool showsCalls(const Node* map) {
    return std::ranges::any_of(map->getChildren(), [](const Ref<Node>& child) {
        const auto* calls = dynamic_cast<const Helper*>(child.get());
        return calls && calls->isFilled();
    });
}

}  // namespace

// The town

/// A building that has opened.
struct GuideLayer::Sight {
    Building building;
    int townX;
    float shift;  ///< for one on a strip that scrolls slower
    Point elfBy;
    const char* key;
    Point dialogOffset;
};

void GuideLayer::finish9() {
    showBuilding({WorldGate, -568, 200, {495, -35}, "GroupGuide900", {-210, -170}});
}

void GuideLayer::finish10() {
    showBuilding({ArenaGate, 568, 0, {598, 30}, "GroupGuide1000", {-240, 240}});
}

void GuideLayer::finish11() {
    showBuilding({GuildHall, 568, 0, {898, -190}, "GroupGuide1100", {-380, -170}});
}

void GuideLayer::showBuilding(const Sight& sight) {
    if (baseInfo.guideSubStep != 0) return finishEnd();
    moveToBuild(sight.townX);
    const Point point = getBuildPoint(sight.building) + Point(sight.shift, 0);
    ElvesSprite* speaker = elvesFly(sight.elfBy, point + sight.dialogOffset, sight.key);
    if (sight.building == WorldGate)
        highlight(sight.building, point);
    else
        speaker->setFlippedX(true);
    report(baseInfo.guideStep, Shown);
    setWaitButton(point, 40, 1, now(10));
}

/// The third place of the front row.
void GuideLayer::finish12() {
    switch (baseInfo.guideSubStep) {
        case 0:
            return leadTo(CardHall, -510, {320, 30}, "GroupGuide1200", {-190, 240}, onNextScreen(20));
        case 20:
            return setWaitButton(getGroupPoint(3), 30, 0.2f, now(30));
        case 30:
            report(FourthCard, Shown);
            return pointAtCard("107", std::nullopt);
        case 40:
            return finishEnd();
    }
}

/// The free recruitment.
void GuideLayer::finish21() {
    switch (baseInfo.guideSubStep) {
        case 0:
            moveToBuild(-300);
            elvesFly({430, 90}, getBuildPoint(RecruitHall) + Point(230, 0), "GroupGuide2100");
            highlight(RecruitHall, getBuildPoint(RecruitHall));
            return setWaitButton(getBuildPoint(RecruitHall) + Point(17, -40), 40, 1, onNextScreen(10));
        case 10:
            return setWaitButton({568, 450}, 40, 1, now(20));
        case 20:
            elvesFly({310, 40}, {368, 350}, "GroupGuide2110");
            return setWaitButton({568, 110}, 28, 1, now(30));
        case 30:
            report(FreeRecruitment, Shown);
            return finishEnd();
    }
}

// The story

/// A level's stars.
void GuideLayer::finish22() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, -10}, {368, 320}, "GroupGuide2210");
            report(LevelStars, Shown);
            return setNoButtonTouch(2, 10);
        case 10:
            return finishEnd();
    }
}

/// A task is done; the story knows where its button is.
void GuideLayer::finish27() {
    showButton({520, -110}, "GroupGuide2710", {568, 220}, buttonPoint, 40);
}

/// A whole group: a word about one button, and the tap on it.
void GuideLayer::showButton(Point elfBy, const std::string& key, Point dialogPoint, Point button, int half) {
    if (baseInfo.guideSubStep != 0) return finishEnd();
    elvesFly(elfBy, dialogPoint, key);
    report(baseInfo.guideStep, Shown);
    setWaitButton(button, half, 1, now(10));
}

// The training

/// Rowan's first star.
void GuideLayer::finish24() {
    raiseStar("15110", "GroupGuide2410");
}

/// Rowan's knighthood.
void GuideLayer::finish25() {
    raiseStar("15112", "GroupGuide2510");
}

/// A task starts this on any screen.
void GuideLayer::raiseStar(const std::string& cardId, const std::string& key) {
    const int subStep = baseInfo.guideSubStep;
    if (FactorManage::isAt(NextScene::Main))
        return leadTo(TrainingGround, -230, {340, 90}, key, {-190, 240}, onNextScreen(0));
    if (!FactorManage::isAt(NextScene::Train))
        return ++tries > MostStepsBack ? finishEnd() : setWaitButton(Return, 40, 1, now(0));

    if (subStep <= 0) return chooseGrownCard(cardId);
    switch (subStep) {
        case 10:
            return setWaitButton(Train, 80, 26, 0.2f, now(60));
        case 60:
            return setWaitButton(StarTab, 50, 20, 0.2f, now(70));
        case 70:
            reportGroup = baseInfo.guideStep;
            return setWaitButton(ConfirmStar, 50, 20, 0.2f, onceSaved(100));
        case 100:  // back from a rest that began while the star rose
            if (CardSelect::getInstance(CardSelect::Training)->getMaxLevelCard(cardId) != CardSelect::Nowhere)
                return chooseGrownCard(cardId);
            report(baseInfo.guideStep, Done);
            [[fallthrough]];
        case 105:  // back at last, and the raised card is still chosen
            return setWaitButton(Train, 80, 26, 0.2f, now(110));
        case 110:
            clear();
            return setWaitButton(MostLevels, 104, 28, 0.2f, now(150));
        case 150:
            return setWaitButton({302, 96}, 40, 25, 0.2f, now(160));
        case 180:
            return setWaitButton(Return, 40, 0.5f, now(190));
        case 190:
            return finishEnd();
    }
}

void GuideLayer::chooseGrownCard(const std::string& cardId) {
    const Point card = CardSelect::getInstance(CardSelect::Training)->getMaxLevelCard(cardId);
    if (card == CardSelect::Nowhere) return finishEnd();
    if (Point(float(int(card.x)), float(int(card.y))) != ChosenCard) return setWaitButton(card, 32, 1, now(10));
    baseInfo.guideSubStep = 10;
    stepFinish();
}

// The world map

/// The day's tasks.
void GuideLayer::finish13() {
    showButton({320, -10}, "GroupGuide1300", {368, 320}, {866, 44}, 40);
}

/// The first zone; the map knows where it lies.
void GuideLayer::finish14() {
    switch (baseInfo.guideSubStep) {
        case 0:
            if (buttonPoint.y >= 320)
                elvesFly({320, -170}, {368, 160}, "GroupGuide1400");
            else
                elvesFly({320, 150}, {368, 480}, "GroupGuide1400");
            return setWaitButton(buttonPoint, 32, 1, now(10));
        case 10:
            clear();
            moveElf({-385, 150}, 0.8f);
            showDialog("GroupGuide1410", {248, 480}, false);
            report(FirstZone, Shown);
            return setNoButtonTouch(0, 20);
        case 20:
            return finishEnd();
    }
}

/// After a lost battle in a zone.
void GuideLayer::finish15() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, -10}, {368, 320}, "GroupGuide1500");
            return setWaitButton({46, 406}, 30, 1, now(10));
        case 10:
            clear();
            moveElf({320, -10}, 0.8f);
            showDialog("GroupGuide1510", {368, 320}, true);
            report(ZoneDefeat, Shown);
            return setWaitButton({966, 44}, 40, 2, now(20));
        case 20:
            return finishEnd();
    }
}

/// After a won one.
void GuideLayer::finish16() {
    showButton({320, -10}, "GroupGuide1600", {368, 320}, {405, 490}, 40);
}

/// The first theatre has become too small.
void GuideLayer::finish28() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, 80}, {368, 420}, "GroupGuide2800");
            return setWaitButton(Return, 40, 1, now(10));
        case 10:
            clear();
            moveElf({60, -80}, 0.8f);
            showDialog("GroupGuide2810", {48, 280}, true);
            return setWaitButton({270, 90}, 32, 1, now(20));
        case 20:
            clear();
            moveElf({-360, 20}, 0.8f);
            showDialog("GroupGuide2820", {288, 380}, false);
            report(NextTheatre, Shown);
            return setWaitButton({450, 190}, 32, 1, now(30));
        case 30:
            return finishEnd();
    }
}

/// A demon too strong: the call for help, and how to answer one.
void GuideLayer::finish30() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, 30}, {368, 320}, "GroupGuide3000");
            return setWaitButton({470, 160}, 20, 1, now(20));
        case 20:
            clear();
            showVisitor();
            showDialog("GroupGuide3010", {568, 370}, false);
            return setNoButtonTouch(0, 30);
        case 30:
            clear();
            if (Node* visitor = getChildByTag(VisitorTag)) visitor->runAction(Action::moveTo(0.5f, {1136, -50}));
            moveElf({-268, 30}, 0.5f);
            return goOnAfter(1.5f, 40);
        case 40:
            showDialog("GroupGuide3020", {368, 320}, false);
            return setWaitButton({1056, 44}, 40, 1, now(50));
        case 50:
            clear();
            return goOnAfter(1, 55);
        case 55:
            if (!hasCome(showsCalls(getParent()))) return;
            return setWaitButton({970, 340}, 40, 0.1f, now(60));
        case 60:
            return setButtonTouch(2, 70);
        case 70:
            moveElf({-268, 30}, 0.5f);
            showDialog("GroupGuide3030", {368, 320}, false);
            report(CallForHelp, Shown);
            return setNoButtonTouch(0, 80);
        case 80:
            return finishEnd();
    }
}

/// The queen herself answers the player's first call.
void GuideLayer::showVisitor() {
    auto* queen = new FrontCard(false, true);
    queen->cardId = "15640";
    queen->initBody();
    queen->setPosition(-1136, -50);
    addChild(queen, 10, VisitorTag);
    queen->runAction(Action::moveTo(0.5f, {-260, -50}));
}

/// The assault, on the result of an easy win.
void GuideLayer::finish32() {
    showButton({220, 30}, "GroupGuide3200", {268, 320}, {866, 136}, 20);
}
