/*
 * Lets the player feed the elf and plays the gain back on the experience bar. A button sets kind
 * and number, elvesFeed keeps a copy of the elf and asks ElvesFeedService, and the callback starts
 * upgrade, which moves the bar tick by tick until finishUpgrade shows the final values. Booked
 * answers also arrive as a notice to showMeal, which waits while a request or the bar is running.
 * The flag upgrading ties these together: while it is set, buttons are ignored and showMeal puts
 * itself off.
 */
#include "training/ElvesFeedLayer.h"

#include <algorithm>
#include <cmath>

#include "data/SqliteHelper.h"
#include "engine/base/Notices.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Texture.h"
#include "engine/stage/Action.h"
#include "events/ShowReward.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/TaskDirector.h"
#include "training/ElvesFeedService.h"
#include "training/LevelUp.h"

namespace {

// The arrays in the class have three places and the tags Fruit to Fruit + 2 end right before
// Minus, so a fourth kind would need changes there as well.
constexpr int Kinds = ElvesFeedService::FruitKinds;
constexpr float TickSeconds = 0.05f;
// Runs are counted in ticks: 10 take about half a second, 30 about one and a half.
constexpr int ShortRun = 10;
constexpr int LongRun = 30;
constexpr Color Yellow{255, 255, 0};
constexpr float FruitDistance = 117;
// First of the badges' tags on feedPanel, one for each kind.
constexpr int BadgeTag = 120;
constexpr const char* BackgroundPicture = "demontower/elvesfeed/background.jpg";
constexpr const char* PanelPicture = "demontower/elvesfeed/feedpanel.jpg";

/// How much of its level the elf has behind it.
float getExpShare(const FieldMap& elf) {
    const int required = elf.number("required_exp");
    // 150 of 600 gives 0.25. A level that requires nothing counts as full, which also avoids a
    // division by zero.
    return required > 0 ? std::clamp(float(elf.number("current_exp")) / float(required), 0.f, 1.f) : 1;
}

bool isGrown(const FieldMap& elf) {
    // An elf at exactly HighestLevel can still eat; only the level beyond it is the end.
    // hasNotMaxLevelElves draws the same line.
    return elf.number("level") > ElvesFeedService::HighestLevel;
}

}  // namespace

ElvesFeedLayer::ElvesFeedLayer(int touchPriority, Opener opener)
    : opener(opener), texts(Dictionary::fromFile("plist/common.plist")) {
    // The parameter hides the member, hence "this->". The feed menu later takes 2 less than the
    // member: opened with 0, the layer has -1 and the menu -3.
    this->touchPriority = touchPriority - 1;
}

void ElvesFeedLayer::onEnter() {
    enterPopup();
    addPopupMenu(9)->addChild(createPngPressItem(this, "common/return", &ElvesFeedLayer::menuCallBack, {520, 272}), 0,
                              Close);
    background = Sprite::create(BackgroundPicture);
    addChild(background, 1);
    createElvesValues();
    const FieldMapList fruits =
        SqliteHelper::select("SELECT equipment_id AS id, exp FROM gs_warehouse WHERE equipment_id BETWEEN 501 AND 503");
    // The id becomes an index, so the range in the query has to fit FirstFruit and the array. A
    // kind without a row keeps 0 and shows no gain.
    for (const FieldMap& fruit : fruits)
        fruitExp[fruit.number("id") - ElvesFeedService::FirstFruit] = fruit.number("exp");
    createFeedPanel();
    // Needs the panel, its menu and fruitExp, all made above.
    selectFruit(0);
    showFruit();
    // Observing starts last, since showMeal writes to labels that must exist by then.
    notices::observe(this, &ElvesFeedLayer::showMeal, ServiceBase::BookedNotice);
}

void ElvesFeedLayer::onExit() {
    notices::stopObserving(this, ServiceBase::BookedNotice);
    BasicPopLayer::onExit();
    for (const char* picture : {BackgroundPicture, PanelPicture}) textures::remove(picture);
}

StrokeLabel* ElvesFeedLayer::addText(const std::string& key, Color color, int size, Point point) {
    return addStrokeLabelAt(background, getDictText(texts, key), color, size, point, 100);
}

void ElvesFeedLayer::createElvesValues() {
    addAlignedStrokeLabelAt(background, ElvesFeedService::getCurrentElves().text("description"), Color::White, 22,
                            {480, 390}, {560, 125}, Align::Left, VerticalAlign::Top, 100);
    // Captions stand at 300, 250, 200, 150 and 100; the values further down repeat these heights
    // by hand, so both have to be moved together.
    float y = 300;
    for (const char* key : {"level", "experience", "life", "attack", "speed"}) {
        addText(key, Yellow, 26, {480, y});
        y -= 50;
    }
    if (Sprite* frame =
            addImageSprite(background, "demontower/elvesfeed/progressbackground.png", {620, 250}, 100, false))
        frame->setAnchor({0, 0.5f});
    expBar = ProgressBar::create("demontower/elvesfeed/progress.png");
    // Anchored at the left edge like its frame, so that both start from the same side. Frame, bar
    // and text lie at 100, 101 and 102, which keeps the numbers readable over the bar.
    expBar->setAnchor({0, 0.5f});
    expBar->setPosition(624, 250);
    background->addChild(expBar, 101);
    const auto addValue = [this](Color color, float valueY) {
        return addStrokeLabelAt(background, " ", color, 26, {640, valueY}, 102);
    };
    levelLabel = addValue(Color::White, 300);
    expLabel = addValue(BaseInfo::colorOrange, 250);
    hpLabel = addValue(BaseInfo::colorPink, 200);
    atkLabel = addValue(BaseInfo::colorSkyBlue, 150);
    spLabel = addValue(BaseInfo::colorGold, 100);
    showElvesInfo(ElvesFeedService::getElf());
}

void ElvesFeedLayer::createFeedPanel() {
    feedPanel = Sprite::create(PanelPicture);
    feedPanel->setPosition(243, 282.3f);
    background->addChild(feedPanel, 1024);
    if (Sprite* frame = addImageSprite(feedPanel, "common/itemfront.png", {95, 398}, 1, false)) frame->setScale(1.3f);
    addImageSprite(feedPanel, "elves/1/face.png", {95, 395}, 1, false);
    const auto addBox = [this](const std::string& text, Color color, int size, Point point, float height) {
        StrokeLabel* label =
            createAlignedStrokeLabel(text, color, size, {180, height}, Align::Center, VerticalAlign::Center);
        label->setPosition(point);
        feedPanel->addChild(label, 1);
    };
    addBox(ElvesFeedService::getCurrentElves().text("name"), {0, 255, 0}, 32, {271, 430}, 60);
    addBox(getDictText(texts, "elvesFeedDesc"), Color::White, 24, {271, 365}, 80);
    feedMenu = CustomMenu::create(touchPriority - 2);
    // With the menu at the panel's origin, items and other children of the panel share
    // coordinates. selectFruit relies on this when it puts the shine on an item's position.
    feedMenu->setPosition(0, 0);
    feedPanel->addChild(feedMenu, 10);
    createFruits();
    createFruitNumberTip();
}

void ElvesFeedLayer::createFruits() {
    for (int i = 0; i < Kinds; ++i) {
        const Point point(72 + FruitDistance * float(i), 262);
        if (Sprite* frame = addImageSprite(feedPanel, "common/itemfront.png", point, 0, false)) frame->setScale(0.9f);
        CustomMenuItem* fruit =
            createMenuItem(this, "equipment/6/" + intToString(i + 1) + ".png", &ElvesFeedLayer::menuCallBack);
        fruit->setPosition(point);
        // Brings each picture to a width of 72: one 96 wide is scaled by 0.75. The lower limit of
        // 1 guards against dividing by an empty size.
        fruit->setScale(72 / std::max(1.f, fruit->getSize().width));
        feedMenu->addChild(fruit, 1, Fruit + i);
        fruitCountLabels[i] = addCenteredStrokeLabel(feedPanel, " ", Color::White, 22, point - Point(0, 62), 20);
    }
    selectShine = Sprite::create("common/smallshine.png");
    selectShine->setScale(0.95f);
    feedPanel->addChild(selectShine, 20);
}

void ElvesFeedLayer::createFruitNumberTip() {
    addImageSprite(feedPanel, "demontower/elvesfeed/selectcount.png", {187, 145}, 1, false);
    const auto addNumber = [this](const char* text, float x) {
        return addCenteredStrokeLabel(feedPanel, text, Color::White, 28, {x, 142.5f}, 20);
    };
    feedNumberLabel = addNumber("0", 108);
    addNumber("/", 145);
    holdCountLabel = addNumber("0", 183);
    const auto addButton = [this](const char* base, float x, Button tag) {
        CustomMenuItem* button = createPngMenuItem(this, base, &ElvesFeedLayer::menuCallBack, {x, 142.5f});
        button->setScale(0.8f, 0.9f);
        feedMenu->addChild(button, 1, tag);
    };
    addButton("store/minus", 48, Minus);
    addButton("store/plus", 250, Plus);
    addButton("store/max", 318, Max);
    // The gain follows its caption by 12, wherever the translated text ends.
    const float end =
        16 +
        addStrokeLabelAt(feedPanel, getDictText(texts, "experienceTip"), Yellow, 20, {16, 92.5f}, 20)->getSize().width;
    expGainLabel = addStrokeLabelAt(feedPanel, " ", Color::White, 22, {end + 12, 92.5f}, 20);
    feedMenu->addChild(createPngCaptionItem(this, "store/btn", &ElvesFeedLayer::menuCallBack,
                                            getDictText(texts, "feed"), {280, 48.5f}),
                       1, Feed);
}

// What is shown

/// After a meal, also one whose answer came after it was given up. One that is waited for goes first.
void ElvesFeedLayer::showMeal() {
    // Tries again a tick later. Shown right away, the new values would put the bar at its end
    // before it has run.
    if (isPolling() || upgrading) return scheduleOnce(&ElvesFeedLayer::showMeal, TickSeconds);
    showElvesInfo(ElvesFeedService::getElf());
    // Sets the same number again to fit it to what is left: with 8 held and 5 eaten, a choice of 5
    // becomes 3.
    setFeedNumber(feedNumber);
    showFruit();
    refreshOpener();
}

void ElvesFeedLayer::showElvesInfo(const FieldMap& elf) {
    resetStrokeLabelText(levelLabel, intToString(elf.number("level")));
    resetStrokeLabelText(hpLabel, intToString(elf.number("hp")));
    resetStrokeLabelText(atkLabel, intToString(elf.number("atk")));
    resetStrokeLabelText(spLabel, intToString(elf.number("sp")));
    const bool grown = isGrown(elf);
    const int required = elf.number("required_exp");
    // Held at the requirement, so the text can't read more than full, such as 700 / 600.
    const int current = std::min(elf.number("current_exp"), required);
    resetStrokeLabelText(expLabel, grown ? "MAX / MAX" : intToString(current) + " / " + intToString(required));
    expBar->setPercentage(grown ? 100 : 100 * getExpShare(elf));
}

void ElvesFeedLayer::showFruit() {
    for (int i = 0; i < Kinds; ++i)
        resetStrokeLabelText(fruitCountLabels[i], intToString(ElvesFeedService::getFruit(i).count));
    showDirector();
}

/// A red badge on each kind that the elf would like.
void ElvesFeedLayer::showDirector() {
    // Old badges go first, as a kind may no longer be due and the others would get a second one.
    for (int i = 0; i < Kinds; ++i) feedPanel->removeChildByTag(BadgeTag + i);
    std::deque<ObserverSubType_ElvesFeed> due;
    TaskDirector::getInstance()->getTaskState(ObserverType::ElvesFeed, due);
    for (int i = 0; i < Kinds; ++i) {
        // Each kind has its own bit, 1, 2 and 4, as in hasElevesFruit.
        if (std::ranges::find(due, ObserverSubType_ElvesFeed(1 << i)) == due.end()) continue;
        const Point point(115 + FruitDistance * float(i), 298);
        if (Sprite* badge = addImageSprite(feedPanel, "common/alert.png", point, 1024, false))
            badge->setTag(BadgeTag + i);
    }
}

// Choosing

void ElvesFeedLayer::menuCallBack(Node* button) {
    // Even Close has to wait until the bar has stopped.
    if (upgrading) return;
    switch (const int tag = button->getTag()) {
        case Close:
            return exitAction(this);
        case Minus:
            // Stops at 1 while there is fruit and at 0 when there is none: with 5 held, 1 stays 1.
            // Plus needs no such care, as setFeedNumber limits it to what is held.
            return setFeedNumber(std::max(feedNumber - 1, std::min(1, getHeld())));
        case Plus:
            return setFeedNumber(feedNumber + 1);
        case Max:
            return setFeedNumber(getHeld());
        case Feed:
            return elvesFeed();
        default:
            // Relies on the fruits being the only other items with this callback.
            return selectFruit(tag - Fruit);
    }
}

int ElvesFeedLayer::getHeld() const {
    return ElvesFeedService::getFruit(selectedFruit).count;
}

/// Offers as many as were eaten last.
void ElvesFeedLayer::selectFruit(int fruit) {
    selectedFruit = fruit;
    selectShine->setPosition(feedMenu->getChildByTag(Fruit + fruit)->getPosition());
    // With 20 eaten last and 8 held, setFeedNumber makes it 8; with none held, 0.
    setFeedNumber(std::max(1, lastFeedNumbers[fruit]));
}

void ElvesFeedLayer::setFeedNumber(int number) {
    // Only the upper end is limited here; callers see to it that the number isn't negative.
    feedNumber = std::min(number, getHeld());
    resetStrokeLabelText(feedNumberLabel, intToString(feedNumber));
    resetStrokeLabelText(holdCountLabel, intToString(getHeld()));
    // Multiplied in 64 bits, since 50000 fruits of 50000 each would already exceed an int.
    const int64_t exp = int64_t(feedNumber) * fruitExp[selectedFruit];
    resetStrokeLabelText(expGainLabel, exp > 0 ? std::to_string(exp) : " ");
}

// Feeding

void ElvesFeedLayer::elvesFeed() {
    // A number below 1 also covers a kind of which none is held.
    if (baseInfo.userElves.empty() || feedNumber < 1) return;
    if (isGrown(ElvesFeedService::getElf())) return ErrorManage::showMsg(getDictText(texts, "elvesGrown"));
    lastFeedNumbers[selectedFruit] = feedNumber;
    // Has to be a copy made before asking: the answer overwrites the elf's row, and the bar and
    // LevelUp need the old values.
    elfBefore = ElvesFeedService::getElf();
    ask(Asker::Player, &ElvesFeedLayer::elvesFeedCallback, &ElvesFeedService::feed, baseInfo.userElves.begin()->first,
        selectedFruit, feedNumber);
}

void ElvesFeedLayer::elvesFeedCallback(void*) {
    if (ElvesFeedService::errorCode != 0) return ErrorManage::showErrorMsg(ElvesFeedService::errorCode);
    if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
    upgrade();
}

/// The bar runs from the old experience to the new, once round for each level.
void ElvesFeedLayer::upgrade() {
    // Without new records there is nothing to run through, but the final values are still shown.
    if (ElvesFeedService::levels.empty() || baseInfo.userElves.empty()) return finishUpgrade();
    const FieldMap& now = ElvesFeedService::getElf();
    upgrading = true;
    progress = getExpShare(elfBefore);
    // Counts in levels from the start of the old one. From level 3 with 150 of 600 to level 5 with
    // 200 of 800, the bar runs from 0.25 to 2.25.
    progressEnd = float(now.number("level") - elfBefore.number("level")) + getExpShare(now);
    ticksLeft = ElvesFeedService::levels.size() > 1 ? LongRun : ShortRun;
    resetStrokeLabelText(expLabel, " ");
    schedule(&ElvesFeedLayer::upgradeProgress, TickSeconds);
}

void ElvesFeedLayer::upgradeProgress() {
    if (ticksLeft == 0) {
        unschedule(&ElvesFeedLayer::upgradeProgress);
        return finishUpgrade();
    }
    // Dividing what remains by the ticks left gives equal steps: 0.25 to 2.25 in 30 ticks is about
    // 0.067 each, and the last tick covers the rest. The check for 0 above keeps the divisor at 1
    // or more.
    progress += (progressEnd - progress) / float(ticksLeft--);
    const float levels = std::floor(progress);
    // The whole part is levels gained, the rest fills the bar: 1.25 on an elf that began at level
    // 3 shows level 4 and 25 percent.
    expBar->setPercentage(100 * (progress - levels));
    resetStrokeLabelText(levelLabel, intToString(elfBefore.number("level") + int(levels)));
}

void ElvesFeedLayer::finishUpgrade() {
    // Must be cleared before showMeal, which would otherwise only put itself off again.
    upgrading = false;
    if (ElvesFeedService::extraExp > 0) showExtraExp();
    showMeal();
    const FieldMap& now = ElvesFeedService::getElf();
    if (now.number("level") != elfBefore.number("level")) showLevelUp(elfBefore, now);
}

void ElvesFeedLayer::showLevelUp(const FieldMap& before, const FieldMap& now) {
    auto* celebration = new LevelUp(0);
    celebration->bElves = true;
    celebration->setLevel(before.number("level"), now.number("level"));
    celebration->setHp(before.number("hp"), now.number("hp"));
    celebration->setAtk(before.number("atk"), now.number("atk"));
    celebration->setSp(before.number("sp"), now.number("sp"));
    addChild(celebration, 25);
}

void ElvesFeedLayer::showExtraExp() {
    const std::string text = getDictText(texts, "extraExpValue") + " " + intToString(ElvesFeedService::extraExp);
    StrokeLabel* note = addStrokeLabelAt(this, text, Yellow, 28, {252, -20}, 2000);
    // The note is gone after 1.6 seconds and takes itself out of the tree.
    note->runAction(Action::sequence({Action::fadeIn(0.3f), Action::wait(0.5f), Action::moveBy(0.5f, {0, 30}),
                                      Action::fadeOut(0.3f), Action::removeSelf()}));
}

void ElvesFeedLayer::refreshOpener() {
    // The town has nothing to redraw. Other openers are reached as the parent, and one that is no
    // BaseLayer is passed over.
    if (opener == Town) return;
    if (auto* screen = dynamic_cast<BaseLayer*>(getParent())) screen->callMyParent();
}
