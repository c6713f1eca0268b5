/*
 * Builds what a card shows: a whole picture, a large face with values, a picture face with small
 * labels, a framed head or a bordered body. The card's data, place and faceMode have to be set
 * before one of the init methods is called, since these choose the face by them. beginFace stores
 * side and touch priority before the builders read them; initBody and initAllCard do without it.
 * Heads and bodies get PictureTag, by which the battle code finds them, and starLayer, borderMark
 * and glitter are kept for later animation. For lists, showCard adds a plate with name, stars and
 * fp, and later calls only refresh the number.
 */
#include <algorithm>

#include "battle/FrontCard.h"
#include "cards/CardSelect.h"
#include "cards/SkillSprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Layer.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/FireParticle.h"

namespace {

constexpr int LevelTag = 11;
constexpr int NameTag = 1805;

/// Of a blank card.
constexpr Size LargeSize(480, 640);
constexpr Size SmallSize(159, 224);

// The colours match the skill rows of the large face: yellow for the hero skill, blue for the
// active one, green for the assist one. AllTab gets white.
Color getTabColor(int mode) {
    switch (mode) {
        case CardSelect::HeroTab:
            return BaseInfo::colorYellow;
        case CardSelect::FrontTab:
            return BaseInfo::colorBlue;
        case CardSelect::BackTab:
            return BaseInfo::colorGreen;
        default:
            return Color::White;
    }
}

// Besides level 1, any level without a case of its own gives B.
const char* getGradeName(int colorLevel) {
    switch (colorLevel) {
        case 2:
            return "A";
        case 3:
            return "S";
        case 4:
            return "SS";
        default:
            return "B";
    }
}

void addCenteredLabel(Node* parent, const std::string& text, int size, Point point) {
    addLabelAt(parent, text, Color::White, size, point, 1)->setAnchor({0.5f, 0.5f});
}

/// Cards of the two highest grades glitter, the highest more.
Particles* addGlitter(Node* parent, const std::string& file, int colorLevel, int fewer) {
    if (colorLevel != 3 && colorLevel != 4) return nullptr;
    Particles* glitter = FireParticle::create(file);
    if (!glitter) return nullptr;
    // The highest grade keeps the count that comes with the file.
    if (colorLevel == 3) glitter->count = fewer;
    parent->addChild(glitter, 10);
    return glitter;
}

}  // namespace

void FrontCard::beginFace(bool ownSide, int touchPriority, bool registerTouch) {
    this->ownSide = ownSide;
    this->touchPriority = touchPriority;
    faceBuilt = true;
    // Comes last because addTouch registers with the touchPriority stored above.
    if (registerTouch) addTouch();
}

// The size cuts out the blank card only; a real picture is shown whole whatever is passed.
void FrontCard::showWholePicture(Size blank) {
    if (hasCard())
        setPicture(getCardImagePath(cardId, clothBroken));
    else
        setTexture(textures::get("cards/blankcard.png"), Rect(Point(), blank));
}

std::string FrontCard::getGradeStar() const {
    // The fourth character of the id names the folder, so 10321 gives cards/area/2/star.png. An id
    // must therefore have at least four characters.
    return hasCard() ? std::string("cards/area/") + cardId[3] + "/star.png" : "cards/area/star.png";
}

bool FrontCard::initBody() {
    if (hasCard()) {
        setPicture(getCardBodyPath(cardId, clothBroken));
        // The side is read from the position here, not from ownSide, so the card must be placed
        // before this call.
        setFlippedX(getPosition().x > 0);
    } else {
        setTexture(textures::get("cards/blankcard.png"), Rect(Point(), LargeSize));
    }
    setScale(cardScale);
    return true;
}

bool FrontCard::initShowCard(bool ownSide, int touchPriority, bool registerTouch) {
    beginFace(ownSide, touchPriority, registerTouch);
    if (faceMode == 0 || isLeaderPlace(position)) {
        // faceMode 0 wins over the place: an empty leader card is 480 by 640 in that mode and 159
        // by 224 otherwise.
        showWholePicture(faceMode == 0 ? LargeSize : SmallSize);
        return true;
    }
    if (!hasCard()) {
        // An empty place gets a bare frame without a head, and false tells the caller so.
        setPicture("cards/headborder1.png");
        return false;
    }
    // Ids below 10100 share frame 4 whatever their fourth character: 10021 gets frame 4, while
    // 10321 gets frame 2.
    const bool special = stringToInt(cardId) < 10100;
    setPicture(std::string("cards/headborder") + (special ? '4' : cardId[3]) + ".png");
    addHead(!ownSide);
    return true;
}

bool FrontCard::initCard(bool ownSide, int touchPriority, bool registerTouch) {
    beginFace(ownSide, touchPriority, registerTouch);
    if (faceMode == 0) {
        buildLargeFace();
        return true;
    }
    // forceFullFace gives the picture face to a card outside the leader place too.
    if (isLeaderPlace(position) || forceFullFace)
        buildPictureFace();
    else
        buildHeadFace();
    // The large face has returned by now, so it is not mirrored.
    setFlippedX(!ownSide);
    return true;
}

bool FrontCard::initBorderCard(bool ownSide, int touchPriority, bool registerTouch) {
    beginFace(ownSide, touchPriority, registerTouch);
    setPicture(isLeaderPlace(position) ? "cards/border.png" : "cards/borders.png");
    borderMark = Sprite::create("battle/classis/00001.png");
    borderMark->setAnchor({0.5f, 0});
    borderMark->setPosition(95, -10);
    // Stays hidden until XuanZhongAnimation turns it on.
    borderMark->setVisible(false);
    addChild(borderMark, 1);
    // addBody reads ownSide, so beginFace must have run.
    addBody(getCardBodyPath(cardId, clothBroken));
    glitter = addGlitter(this, "particleplist/starpng.plist", colorLevel, 1);
    return true;
}

bool FrontCard::initAllCard() {
    if (isLeaderPlace(position)) {
        showWholePicture(LargeSize);
        return true;
    }
    // A place without a card takes frame 1, as there is no id to read a character from.
    setPicture(std::string("cards/headborder") + (hasCard() ? cardId[3] : '1') + ".png");
    addHead(false);
    return true;
}

/// The frame is the card's own picture; head and back lie behind it.
void FrontCard::addHead(bool mirrored) {
    const auto add = [&](const std::string& path, int z, int tag) {
        // An empty path still gives a node, so a lookup by tag finds one. The same holds in
        // addBody.
        Sprite* picture = path.empty() ? Sprite::create() : Sprite::create(path);
        picture->setPosition(48, 48);
        picture->setFlippedX(mirrored);
        addChild(picture, z, tag);
    };
    add(getCardHeadPath(cardId, clothBroken), -1, PictureTag);
    add("cards/headborder.png", -2, BackTag);
}

void FrontCard::addBody(const std::string& path) {
    Sprite* body = path.empty() ? Sprite::create() : Sprite::create(path);
    // Anchored at the bottom, so bodies of different heights stand on the same line.
    body->setAnchor({0.5f, 0});
    body->setPosition(100, 24);
    body->setScale(0.75f);
    body->setFlippedX(!ownSide);
    addChild(body, 2, PictureTag);
}

/// As many places as the grade allows, the card's own stars filled.
void FrontCard::addStars(Node* parent, int z, Point first, float distance, float scale) {
    starLayer = Layer::create();
    // The number of places is the larger of star and colorLevel + 1. With colorLevel 3 and star 2
    // there are four places, two of them filled; with star 6 there are six, all filled. A negative
    // distance lays them out to the left.
    for (int i = 0; i <= std::max(star - 1, colorLevel); ++i) {
        Sprite* picture = Sprite::create(i < star ? getGradeStar() : "cards/area/star.png");
        picture->setPosition(first + Point(distance * i, 0));
        picture->setScale(scale);
        starLayer->addChild(picture);
    }
    parent->addChild(starLayer, z);
}

void FrontCard::buildLargeFace() {
    showWholePicture(LargeSize);
    // The light comes a moment after the card.
    if ((glitter = addGlitter(this, "particleplist/star.plist", colorLevel, 2))) {
        glitter->setVisible(false);
        glitter->runAction(Action::sequence({Action::wait(0.02f), Action::show()}));
    }
    // The values go on after the picture because their layout reads the card's size.
    if (showValues) addLargeValues();
    if (!findRow(baseInfo.eventCards, cardId).text("event_id").empty())
        addImageSprite(this, "cards/activity.png", {360, 548}, 200, false);
}

void FrontCard::addLargeValues() {
    const Size size = getSize();
    addImageSprite(this, "cards/area/" + intToString(colorLevel) + "/open1.png", {size.width / 2, size.height / 2}, 1,
                   false);
    addLabelAt(this, intToString(hp), Color::White, 28, {55, 288}, 1);
    addLabelAt(this, intToString(atk), Color::White, 28, {55, 234}, 1);
    addLabelAt(this, intToString(sp), Color::White, 28, {55, 180}, 1);

    // Skills without an id take no row, so the ones below move up. Rows lie 56 apart: with no hero
    // skill, the active icon is at y 158 and the assist icon at 102.
    int row = 0;
    if (heroSkill.skillId > 0) addSkillRow(heroSkill, BaseInfo::colorYellow, row++);
    if (activeSkill.skillId > 0) addSkillRow(activeSkill, BaseInfo::colorBlue, row++);
    if (assistSkill.skillId > 0) addSkillRow(assistSkill, BaseInfo::colorGreen, row++);

    addCenteredLabel(this, getGradeName(colorLevel), 56, {379, 562});
    addCenteredLabel(this, "LV", 28, {75, 90});
    addCenteredLabel(this, intToString(level), 32, {75, 62});
    addStars(this, 1, {100, 580}, 34, 1);
}

void FrontCard::addSkillRow(const _Skill& skill, Color color, int row) {
    const FieldMap& info = findRow(baseInfo.skillInfo, skill.skillId);
    if (info.text("pic").empty()) return;
    auto* icon = new SkillSprite(skill.skillId, skill.level, -200);
    icon->touchPriority = touchPriority - 1;
    icon->setScale(0.8f);
    icon->setPosition(310, 158 - 56 * row);
    addChild(icon, 1);
    Label* label =
        addLabelAt(this, info.text("name") + " " + intToString(skill.level), color, 24, {330, 155.f - 56 * row}, 1);
    // A long name must not run over the card's edge.
    shrinkToWidth(label, getSize().width - 20 - 330);
}

void FrontCard::buildPictureFace() {
    showWholePicture(LargeSize);
    // Stars and values are laid out on a small card, whatever the picture's size.
    Layer* sheet = Layer::create();
    // The picture must be set before this, as it decides the card's width. A picture 318 wide
    // gives a scale of 2, and a label at x 36 then lies at 72 on the card.
    sheet->setScale(getSize().width / SmallSize.width);
    addChild(sheet, 1);
    glitter = addGlitter(sheet, "particleplist/starpng.plist", colorLevel, 1);
    if (showValues) {
        const Color gold(255, 215, 0);
        addStrokeLabelAt(sheet, "COST " + intToString(cost), gold, 18, {36, 52}, 1);
        addStrokeLabelAt(sheet, "LV " + intToString(level), gold, 18, {36, 74}, 1);
    }
    // The two starting points mirror each other on a width of 159, as 159 - 50 = 109, and the
    // stars run inwards from either side.
    if (showStars) addStars(sheet, 0, {ownSide ? 50.f : 109.f, 195}, ownSide ? 17 : -17, 0.5f);
}

void FrontCard::buildHeadFace() {
    // The frame goes by colorLevel here, not by the id as in initShowCard.
    setPicture("cards/headborder" + intToString(colorLevel) + ".png");
    addHead(!ownSide);
    addCenteredStrokeLabel(this, "LV " + intToString(level), Color::White, 24, {48, 4}, 10)->setTag(LevelTag);
}

void FrontCard::XuanZhongAnimation(bool on) {
    if (!borderMark) return;
    // Without this, turning the mark on twice would run two animations on it.
    borderMark->stopAllActions();
    borderMark->setVisible(on);
    if (on) borderMark->runAction(Action::animate(createAnimation("battle/classis", 11, 0.05f), Forever));
}

void FrontCard::showCard(int mode) {
    // Stores the value in fp, which the label shows.
    getFP(mode);
    const Color color = getTabColor(mode);
    if (valuePlate) {
        // The colour is compared as well, since two tabs can give the same number.
        if (valueLabel->textColor == color && valueLabel->getText() == intToString(fp)) return;
        valueLabel->textColor = color;
        resetStrokeLabelText(valueLabel, intToString(fp));
        return;
    }
    valuePlate = Sprite::create("cards/cardbackground.png");
    valuePlate->setOpacity(100);
    valuePlate->setScale(markScaleX, markScaleY);
    valuePlate->setPosition(markX, 46);
    addChild(valuePlate, -10);
    // Has to come after the plate is set, because changeName does nothing without one.
    changeName();

    Sprite* icon = Sprite::create("common/009.png");
    icon->setScale(0.45f);
    icon->setPosition(109, 22);
    addChild(icon, 0);
    valueLabel = addStrokeLabelAt(this, intToString(fp), color, 20, {122, 20}, 0);
    for (int i = 0; i < star; ++i)
        if (Sprite* picture = addImageSprite(this, getGradeStar(), {142.f + 8 * i, 40}, 0, false))
            picture->setScale(0.5f);
}

// Weighs the card for a tab, stores the result in fp and returns it. A skill at level 1 adds
// nothing, each further level 100. With hp 1000, atk 100, sp 50 and skill levels 3, 2 and 1,
// AllTab gives 1000 + 900 + 600 + 300 = 2800, HeroTab 2700, FrontTab 1600 and BackTab 1000. A mode
// without a case gives 0.
int FrontCard::getFP(int mode) {
    const int heroLevels = heroSkill.level - 1;
    const int activeLevels = activeSkill.level - 1;
    const int assistLevels = assistSkill.level - 1;
    switch (mode) {
        case CardSelect::AllTab:
            fp = hp + 9 * atk + 12 * sp + 100 * (heroLevels + activeLevels + assistLevels);
            break;
        case CardSelect::HeroTab:
            fp = hp + 9 * atk + 12 * sp + 100 * heroLevels;
            break;
        case CardSelect::FrontTab:
            fp = hp + 3 * atk + 4 * sp + 100 * activeLevels;
            break;
        case CardSelect::BackTab:
            fp = hp + 100 * assistLevels;
            break;
        default:
            fp = 0;
    }
    return fp;
}

// Call again when name or count changes, since showCard does so only when it creates the plate. A
// count of 3 adds x3, while 1 or less adds nothing.
void FrontCard::changeName() {
    if (!valuePlate) return;
    std::string text = textAfterBlank(name);
    if (count > 1) text += " x" + intToString(count);
    // An unchanged label is kept; otherwise it is replaced, so that the shrinking below starts
    // from a fresh label.
    if (const auto* old = static_cast<StrokeLabel*>(getChildByTag(NameTag)); old && old->getText() == text) return;
    removeChildByTag(NameTag);
    StrokeLabel* label = addCenteredStrokeLabel(this, text, BaseInfo::colorLightBlue, 20, {138, 75}, 20);
    label->setTag(NameTag);
    shrinkToWidth(label, 84);
}
