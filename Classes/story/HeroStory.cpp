/*
 * Draws one chapter of the story as a map of level buttons and lets the player leaf through the
 * chapters. StoryBase supplies the rows; `levels` holds those of the chapter shown, and the map is
 * built from them under `background`, so that removing this node clears the old map. initData
 * settles the chapter in reviewData and then draws it, while the arrows go through
 * changeChapterTo, which also lets the old picture slide away. onEnter must come before initData,
 * because drawing colours the arrows made there. currentChapter counts from 1, so the chapter list
 * must not be empty.
 */
#include "story/HeroStory.h"

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FrontCard.h"
#include "data/StoryBase.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/helpers/Tools.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/Effects.h"
#include "home/ResourceLayer.h"
#include "story/LevelData.h"
#include "story/StoryLayer.h"

namespace {

enum Button { LevelNode, LeftArrow, RightArrow };
constexpr Size Screen{1136, 640};
constexpr Point Middle{568, 320};
constexpr Color Dimmed{96, 96, 96};

// Levels on the map: the one open now beats like a heart.
constexpr float Beat = 0.6f;
constexpr float Shrunk = 0.8f;
constexpr const char* OutOfReach = "-1";
constexpr const char* Won = "1";
constexpr const char* DearLevel = "6";  ///< reels for a level that shows its reward

}  // namespace

// The map starts with the last chapter. The count comes from this->chapters, as the parameter is
// already moved from, and this needs `chapters` declared before `currentChapter`.
HeroStory::HeroStory(FieldMapList chapters, std::string storyId)
    : chapters(std::move(chapters)), storyId(std::move(storyId)), currentChapter(int(this->chapters.size())) {}

void HeroStory::onEnter() {
    BaseLayer::onEnter();
    auto* bar = new ResourceLayer(NextScene::Story);
    bar->setPosition(24, -65);
    addChild(bar, 90, 2001);
    addArrows();
    notices::observe(this, &HeroStory::followProgress, ServiceBase::LateNotice);
}

void HeroStory::keepChapter(const std::string& nodeId) {
    const auto kept =
        std::ranges::find_if(chapters, [&](const FieldMap& chapter) { return chapter.text("node_id") == nodeId; });
    if (kept == chapters.end()) return;
    currentChapter = int(kept - chapters.begin()) + 1;
    // This makes reviewData keep the chapter, where it would otherwise turn to the first one of
    // the story.
    firstShow = false;
}

void HeroStory::initData() {
    reviewData();
    changeChapterToCallback();
}

StoryLayer* HeroStory::getStoryLayer() const {
    return dynamic_cast<StoryLayer*>(getParent());
}

void HeroStory::addArrows() {
    CustomMenu* menu = CustomMenu::create(touchPriority);
    // The arrows are placed from the screen's corner, this layer's children from its middle: x =
    // 50 comes to lie at 50 - 568 = -518.
    menu->setPosition(Point() - Middle);
    leftArrow = createPngMenuItem(this, "shop/leftarrow", &HeroStory::menuCallback, {50, 320});
    rightArrow = createPngMenuItem(this, "shop/rightarrow", &HeroStory::menuCallback, {1086, 320});
    menu->addChild(leftArrow, 0, LeftArrow);
    menu->addChild(rightArrow, 2, RightArrow);
    addChild(menu, 20);
}

// The colour is a hint and no lock: a dimmed arrow still calls changeChapterTo, which ignores a
// chapter out of range.
void HeroStory::setArrowColor() {
    leftArrow->setColor(currentChapter > 1 ? Color::White : Dimmed);
    rightArrow->setColor(currentChapter < int(chapters.size()) ? Color::White : Dimmed);
}

// The chapter in play

/// Without an id the first story that the player has reached.
void HeroStory::showStory(const std::string& id) {
    // reviewData passes storyId itself, so `id` may be the same string and change with it; it is
    // tested before storyId gets a new value.
    storyId = id;
    if (id.empty()) {
        const FieldMapList reached = StoryBase().getStorys(StoryLayer::getUserId());
        if (reached.empty()) return;
        storyRow = reached.front();
        storyId = storyRow.text("story_id");
    } else {
        storyRow = StoryBase().getStory(id);
    }
    baseInfo.currentStoryId = storyId;
}

void HeroStory::reviewData() {
    if (BasicScene* scene = FactorManage::getScene()) {
        scene->changeGold();
        scene->changeMove();
    }
    showStory(storyId);
    // After a battle the chapter stays, unless another story is on.
    const bool stays = !firstShow && chapters[currentChapter - 1].text("story_id") == storyId;
    // With chapters of the stories A, A, B, story B gives index 2 and thus chapter 3.
    const auto first =
        std::ranges::find_if(chapters, [&](const FieldMap& chapter) { return chapter.text("story_id") == storyId; });
    if (!stays && first != chapters.end()) currentChapter = int(first - chapters.begin()) + 1;
    // Read after currentChapter is settled, which readLevels goes by.
    levels = readLevels();
    const std::string open = StoryBase().getCurNodeId();
    const bool elsewhere = !open.empty() && open != chapters[currentChapter - 1].text("node_id");
    if (StoryLayer* story = getStoryLayer(); story && elsewhere) story->showNewHeroStory();
}

/// A battle may have opened one.
void HeroStory::renewChapters() {
    FieldMapList reached = StoryBase().getTempNodes(StoryLayer::getUserId());
    if (reached.empty()) return;
    // The id is kept, not the number, because the new list may count the chapters differently. It
    // must be read before the old list goes.
    const std::string shown = chapters[currentChapter - 1].text("node_id");
    chapters = std::move(reached);
    keepChapter(shown);
}

/// A battle that is on shows at its end what has changed.
void HeroStory::followProgress() {
    // Rows equal to those on the map mean that there is nothing to draw anew.
    if (battle || levels == readLevels()) return;
    renewChapters();
    initData();
}

FieldMapList HeroStory::readLevels() const {
    return StoryBase().getStoryLevels(StoryLayer::getUserId(), chapters[currentChapter - 1].text("node_id"));
}

void HeroStory::changeChapterTo(int chapter) {
    if (chapter < 1 || chapter > int(chapters.size())) return;
    // An earlier chapter pushes the old picture to the right, a later one to the left.
    const float way = chapter < currentChapter ? Screen.width : -Screen.width;
    currentChapter = chapter;
    if (background) {
        // The old levels go at once, so none can be tapped on the sliding picture. Its z of 30
        // keeps it over the new map and the arrows, and setting background to null keeps
        // changeChapterToCallback from removing it.
        background->removeAllChildren();
        background->setZ(30);
        background->runAction(Action::sequence({Action::moveBy(0.5f, {way, 0}), Action::removeSelf()}));
        leavingPicture = background;
        background = nullptr;
    }
    // Here the story follows the chapter. Its row is needed before the drawing, which takes the
    // heading from it.
    showStory(chapters[chapter - 1].text("story_id"));
    levels = readLevels();
    changeChapterToCallback();
}

void HeroStory::changeChapterToCallback() {
    // A redraw from initData drops the old map with its buttons and stars in one go; after
    // changeChapterTo there is none left here.
    if (background) background->removeFromParent();
    const std::string picture = "story/" + chapters[currentChapter - 1].text("image") + ".jpg";
    background = addImageSprite(this, picture, {0, 0}, 0, true);
    // Without a picture an empty node of the same size carries the levels.
    if (!background) {
        background = Node::create();
        background->setSize(Screen);
        addChild(background, 0);
    }
    if (firstShow) background->runAction(Action::fadeIn(0.5f));
    firstShow = false;

    // It must exist before the rows are made, for createRow puts names and stars into it. Its
    // origin is the picture's middle, while the menu's is the corner, hence the `- Middle` in
    // positions on this layer.
    starLayer = Layer::create();
    starLayer->setPosition(Middle);
    background->addChild(starLayer, 21);
    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    background->addChild(menu, 20);
    for (const FieldMap& level : levels) menu->addChild(createRow(level), 0, LevelNode);

    addCenteredStrokeLabel(background, storyRow.text("name"), Color::White, 36, {568, 605}, 50);
    setArrowColor();
}

// Levels

CustomMenuItem* HeroStory::createRow(const FieldMap& level) {
    const std::string& status = level.text("status");
    const bool locked = status == OutOfReach;
    const Point point = Tools::getPosByStr((level.text("pos_x") + "," + level.text("pos_y")).c_str());
    addCenteredStrokeLabel(starLayer, level.text("name"), Color::White, 22, point - Middle - Point(0, 45), 20);

    const std::string picture = "bg/image/" + (locked ? "lock" : level.text("image"));
    CustomMenuItem* node = createPngPressItem(this, picture, &HeroStory::menuCallback, point);
    const bool showsReward = level.text("move") == DearLevel;
    if (showsReward) addRewardCard(node, level.text("reward_card_id"), locked ? 30 : 210);
    // A plain level rests at 0.8 * 0.8 = 0.64 and beats up to 0.8; one with a reward rests at 0.9
    // * 0.8 = 0.72 and beats up to 0.9.
    const float scale = showsReward ? 0.9f : 0.8f;
    node->setScale(scale * Shrunk);
    if (!locked && status != Won)
        node->runAction(
            Action::forever(Action::sequence({Action::scaleTo(Beat, scale), Action::scaleTo(Beat, scale * Shrunk)})));
    // Status "2" and "3" beat without the mark; "0" gets both.
    if (!locked && status != Won && status != "2" && status != "3") markOpenLevel(node, scale);

    node->itemId = level.text("level_id");
    node->itemValue = status;
    node->itemExtra = level.text("star");
    addStars(point - Middle, level.number("star"));
    return node;
}

void HeroStory::addRewardCard(CustomMenuItem* node, const std::string& cardId, int opacity) {
    FrontCard* card = rowParts::createHead(cardId);
    card->setScale(1.1f);
    card->setPosition(node->getSize().width / 2, node->getSize().height / 2 - 6);
    card->setOpacity(120);
    // The head is faint at 30 while the level is locked and strong at 210 otherwise; the plate
    // keeps 120 either way.
    if (Node* head = card->getChildByTag(FrontCard::PictureTag)) head->setOpacity(opacity);
    if (Node* plate = card->getChildByTag(FrontCard::BackTag)) plate->setOpacity(120);
    node->addChild(card);
}

void HeroStory::markOpenLevel(CustomMenuItem* node, float scale) {
    const Point below = node->getPosition() - Middle - Point(0, 22);
    if (Sprite* mark = addImageSprite(starLayer, "story/new.png", below, 19, false)) mark->setScale(scale);
    auto* lock = new Effects;
    lock->initEffect("lock", node->getSize().width / 2, node->getSize().height / 2);
    // As a child of the node the effect beats along with it.
    node->addChild(lock, 25);
    lock->RunActionByPoint(2);
    lock->setScale(1.8f);
}

/// Side by side over the level, of three the middle one higher.
void HeroStory::addStars(Point node, int count) {
    // Stars are laid from right to left, 20 apart: three stand at x = 22, 2 and -18, the second at
    // height 34 and the others at 26; two stand at 12 and -8, a single one at 0.
    const float right = count == 3 ? 22 : count == 2 ? 12 : 0;
    for (int star = 0; star < count; ++star) {
        const float lift = count == 3 && star == 1 ? 8 : 0;
        const Point point = node + Point(right - 20 * float(star), 26 + lift);
        addImageSprite(starLayer, "cards/area/4/star.png", point, 20, false);
    }
}

void HeroStory::menuCallback(CustomMenuItem* item) {
    if (item->getTag() == LeftArrow) return changeChapterTo(currentChapter - 1);
    if (item->getTag() == RightArrow) return changeChapterTo(currentChapter + 1);
    selectLevel(item);
}

void HeroStory::selectLevel(CustomMenuItem* node) {
    // While the old picture still slides over a level's centre, a tap on that level does nothing.
    if (leavingPicture && leavingPicture->getStageBox().contains(node->getStageBox().center())) return;
    if (node->itemValue == OutOfReach) return ErrorManage::showMsg(getPlistText("plist/storyscene.plist", "LockStory"));
    // Set before the StoryLayer hears of the tap, because levelData() and fight() go by this id.
    selectedLevelId = node->itemId;
    if (StoryLayer* story = getStoryLayer()) story->selectLevel(node, this);
}

void HeroStory::levelData(const std::string& levelId, const std::string& status) {
    if (getParent()) getParent()->addChild(new LevelData(levelId, status, this), 150);
}

void HeroStory::levelData() {
    if (!selectedLevelId.empty()) levelData(selectedLevelId, getSelectedStatus());
}

std::string HeroStory::getSelectedStatus() const {
    // Read anew from StoryBase, since itemValue on the button holds the status from when the map
    // was drawn.
    return StoryBase().getUserLevelByID(StoryLayer::getUserId(), selectedLevelId).text("status");
}
