// What stands in the town, and the buttons of its screen.

#include <algorithm>

#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"
#include "home/MainLayer.h"
#include "training/ElvesSprite.h"
#include "tutorial/GuideLayer.h"

namespace {

// How often flagSetp plays the flag's frames again.
constexpr float FlagInterval = 3.5f;
constexpr Color NotYetOpen{160, 160, 160};
constexpr Color NoElf{60, 60, 60};

// One entry for each building. `menu` is an index into the array in addBuildings: 0 is nearMenu1,
// 1 is nearMenu2 and 2 is middleMenu.
struct Building {
    MainLayer::Place place;
    /// Which menu it stands in: the two of the near strip, then the one behind them.
    int menu;
    /// The player's level from which it can be entered, and the key of what it says before.
    int level = 0;
    // Null means open from the start; findLocked then does not look at the level.
    const char* lockText = nullptr;
};
/// Their pictures, plates and points go by the place in this list.
constexpr Building buildings[] = {
    {MainLayer::RecruitHall, 0},
    {MainLayer::Storehouse, 0, 8, "StoreLock"},
    {MainLayer::GuildHall, 0, 5, "GuildLock"},
    {MainLayer::DemonTower, 1, 8, "DemontowerLock"},
    {MainLayer::ArenaGate, 1, 10, "ArenaLock"},
    {MainLayer::TrainingGround, 1},
    {MainLayer::TrialHall, 1, 10, "HeroTrailLock"},
    {MainLayer::PostOffice, 1},
    {MainLayer::RankingBoard, 0},
    {MainLayer::CardHall, 1},
    {MainLayer::WorldGate, 2, 3, "ZoneLock"},
    {MainLayer::StoryHouse, 1},
    {MainLayer::ShopHouse, 1},
    {MainLayer::ElfHome, 1, 8, "ElvesLock"},
};

/// Null for an open building, and for a button.
const Building* findLocked(int place) {
    // Place has int as its underlying type, so a tag that is not in the enum can be converted too;
    // it is simply not found.
    const Building* building = std::ranges::find(buildings, MainLayer::Place(place), &Building::place);
    if (building == std::end(buildings) || !building->lockText) return nullptr;
    // The stated level itself already opens the building: the Storehouse is locked at 7 and open
    // at 8.
    return baseInfo.gameUserInfo.number("level") < building->level ? building : nullptr;
}

// Fades down to `weakest` and back to full, so one beat lasts twice `seconds`: 3 seconds for the
// tower's light.
void pulse(Sprite* light, int weakest, float seconds) {
    light->setScale(2);
    light->runAction(
        Action::forever(Action::sequence({Action::fadeTo(seconds, weakest), Action::fadeTo(seconds, 255)})));
}

}  // namespace

void MainLayer::addStrips() {
    auto addStrip = [this](int z) {
        Layer* strip = Layer::create();
        addChild(strip, z);
        return strip;
    };
    // The strips are direct children of the town at 1, 2 and 4, so the far one lies at the back
    // and the near one in front.
    farStrip = addStrip(1);
    addImageSprite(farStrip, "mainscene/bg/far1.jpg", {-378, 0}, 0, false);
    addImageSprite(farStrip, "mainscene/bg/far2.jpg", {378, 0}, 0, false);
    middleStrip = addStrip(2);
    nearStrip = addStrip(4);
    for (int i = 0; i < 3; ++i) {
        // The three pictures are centred at -757, 0 and 757, while their file names count from 1.
        const Point point((i - 1) * 757, 0);
        const std::string file = intToString(i + 1) + ".png";
        addImageSprite(middleStrip, "mainscene/bg/middle" + file, point, 0, false);
        addImageSprite(nearStrip, "mainscene/bg/near" + file, point, 0, false);
    }

    auto addMenu = [](Layer* strip, int touchPriority) {
        CustomMenu* menu = CustomMenu::create(touchPriority);
        // With the menu at the strip's origin, the points of its items are points on the strip,
        // and the items scroll along with it.
        menu->setPosition(0, 0);
        strip->addChild(menu);
        return menu;
    };
    nearMenu1 = addMenu(nearStrip, -98);
    nearMenu2 = addMenu(nearStrip, -99);
    middleMenu = addMenu(middleStrip, -97);
}

// The place in the list ties everything together. Entry 3, the DemonTower, uses the pictures t3
// and p3 and the points of the same names, stands in nearMenu2, and has the tags -612 for its
// plate and -512 for its picture. Inserting or moving an entry therefore means renumbering
// pictures and points.
void MainLayer::addBuildings() {
    CustomMenu* menus[] = {nearMenu1, nearMenu2, middleMenu};
    for (int i = 0; i < int(std::size(buildings)); ++i) {
        const Building& building = buildings[i];
        const std::string number = intToString(i);
        CustomMenuItem* plate = createPngPressItem(this, "mainscene/build/t" + number, &MainLayer::menuCallBack,
                                                   getDictPoint(sceneTexts, "t" + number).value_or(Point()));
        menus[building.menu]->addChild(plate, 5, building.place - PlateOffset);
        CustomMenuItem* picture = createPngMenuItem(this, "mainscene/build/p" + number, &MainLayer::menuCallBack,
                                                    getDictPoint(sceneTexts, "p" + number).value_or(Point()));
        menus[building.menu]->addChild(picture, 0, building.place);
        // The grey look is settled once, on entry. admits asks for the level again at each tap, so
        // a building can open before its look changes.
        if (!findLocked(building.place) || building.place == WorldGate) continue;  // the gate always shines
        picture->setColor(NotYetOpen);
        picture->setOpacity(200);
    }
}

bool MainLayer::admits(int place) {
    const Building* locked = findLocked(place);
    // The GuildHall has a second way in: whoever has finished the GuildOpens lesson may enter even
    // below level 5.
    if (!locked || (place == GuildHall && baseInfo.guideSteps[GuideLayer::GuildOpens] >= GuideLayer::Done)) return true;
    ErrorManage::showMsg(getDictText(sceneTexts, locked->lockText));
    return false;
}

// Finds pictures and, with PlateOffset taken off the tag, plates. It gives null for a tag that no
// menu holds, so it is of use only after addBuildings.
Node* MainLayer::findPlace(int tag) const {
    for (Node* menu : {nearMenu1, nearMenu2, middleMenu})
        if (Node* item = menu->getChildByTag(tag)) return item;
    return nullptr;
}

// Many ornaments are children of a building, so the buildings must already stand. An ornament
// whose sprite cannot be had is left out and the others still appear.
void MainLayer::addOrnaments() {
    if (Sprite* light = addImageSprite(nearStrip, "mainscene/light.png", {-186, 0}, 2, false)) {
        light->setScale(7.5f);
        light->runAction(Action::forever(Action::sequence({Action::fadeIn(2), Action::fadeOut(2)})));
    }
    const Point swordPoint(229, -115);
    if (Sprite* sword = addImageSprite(nearStrip, "mainscene/sword.png", swordPoint, 15, false))
        sword->runAction(Action::forever(
            Action::sequence({Action::moveBy(4, {0, 25}), Action::moveTo(0.1f, swordPoint), Action::wait(1)})));
    auto* story = new Effects;
    story->initEffect("story", 991, 50);
    nearStrip->addChild(story, 20);
    story->RunActionByPoint(0);

    // The rope and its box belong together: both loops last 12 seconds with the same pauses. The
    // rope hangs from its upper end and its scale goes 1, 6, 2, 1, while the box moves by -220,
    // 176 and 44. That is 44 points for each step of scale, so 5, 4 and 1 steps. Change one loop
    // only together with the other.
    if (!findLocked(Storehouse)) {
        Node* storehouse = findPlace(Storehouse);
        if (Sprite* rope = addImageSprite(storehouse, "mainscene/p1line.png", {173, 352}, -1, false)) {
            rope->setAnchor({0.5f, 1});
            rope->runAction(
                Action::forever(Action::sequence({Action::scaleTo(4, 1, 6), Action::wait(1), Action::scaleTo(4, 1, 2),
                                                  Action::wait(1), Action::scaleTo(1, 1, 1), Action::wait(1)})));
        }
        if (Sprite* box = addImageSprite(storehouse, "mainscene/p1box.png", {173, 298}, -1, false)) {
            box->setAnchor({0.5f, 0});
            box->runAction(Action::forever(
                Action::sequence({Action::moveBy(4, {0, -220}), Action::wait(1), Action::moveBy(4, {0, 176}),
                                  Action::wait(1), Action::moveBy(1, {0, 44}), Action::wait(1)})));
        }
    }
    // The lights of the tower and the arena burn only where the player may enter. The CardHall has
    // no lock and needs no such test.
    if (!findLocked(DemonTower))
        if (Sprite* light = addImageSprite(findPlace(DemonTower), "mainscene/tower.png", {67, 338}, 1, false))
            pulse(light, 100, 1.5f);
    if (Sprite* light = addImageSprite(findPlace(CardHall), "mainscene/cardgroup.png", {131, 139}, 1, false))
        pulse(light, 200, 0.7f);
    if (!findLocked(ArenaGate))
        if (Sprite* light = addImageSprite(findPlace(ArenaGate), "mainscene/arena.png", {197, 132}, 1, false))
            pulse(light, 120, 1);
    addGateLights();

    flagEffect = new Effects;
    flagEffect->frameDelay = 0.12f;
    flagEffect->initEffect("flag", 241, 121);
    flagEffect->getAnimate();
    findPlace(TrialHall)->addChild(flagEffect);
    // The flag does not loop by itself; this timer starts it again through flagSetp.
    schedule(&MainLayer::flagSetp, FlagInterval);

    elf = ElvesSprite::create("1", 0, -1, false);
    elf->setPosition(64, 64);
    findPlace(ElfHome)->addChild(elf);
    // Colours the elf at once, and the observer below does it again after a BookedNotice, so that
    // a change in userElves shows without leaving the town. The elf has to exist before either;
    // onExit ends the watching.
    showElf();
    notices::observe(this, &MainLayer::showElf, ServiceBase::BookedNotice);

    Node* board = findPlace(RankingBoard);
    // The tilt and the shift below both take 3.5 seconds, pause included, so they stay in step.
    // Each undoes its own movement, and the board ends where it began.
    board->runAction(
        Action::forever(Action::sequence({Action::rotateBy(0.3f, 5), Action::rotateBy(0.2f, -5), Action::wait(3)})));
    board->runAction(Action::forever(
        Action::sequence({Action::moveBy(0.3f, {-2, 0}), Action::moveBy(0.2f, {2, 0}), Action::wait(3)})));
}

void MainLayer::showElf() {
    elf->setColor(baseInfo.userElves.empty() ? NoElf : Color::White);
}

void MainLayer::addGateLights() {
    struct Ring {
        const char* picture;
        int z;
        float scale;
        float seconds;
    };
    // Only the first entry names Ring: the loop takes the list's element type from it, since bare
    // braces have none. The rings share one centre and turn once in 6, 18 and 12 seconds.
    for (Ring ring : {Ring{"ench1", -2, 1.25f, 6}, {"ench2", -1, 1.75f, 18}, {"ench", -4, 1, 12}}) {
        const std::string file = std::string("mainscene/") + ring.picture + ".png";
        Sprite* sprite = addImageSprite(findPlace(WorldGate), file, {64, 64}, ring.z, false);
        if (!sprite) continue;
        sprite->setScale(ring.scale);
        sprite->runAction(Action::forever(Action::rotateBy(ring.seconds, 360)));
    }
}

void MainLayer::flagSetp() {
    flagEffect->runAction(Action::animate(flagEffect->animFrames));
}

// The place becomes the button's tag, by which menuCallBack knows what was tapped and the badges
// find their button. buttonMenu must exist already.
CustomMenuItem* MainLayer::addScreenButton(const char* base, Point position, Place place, float scale) {
    CustomMenuItem* button = createPngPressItem(this, base, &MainLayer::menuCallBack, position);
    button->setScale(scale);
    buttonMenu->addChild(button, 0, place);
    return button;
}

void MainLayer::addScreenButtons() {
    buttonMenu = Menu::create();
    buttonMenu->setPosition(0, 0);
    addChild(buttonMenu, 30);
    eventButton = addScreenButton("mainscene/009", {412, 265}, EventButton);
    addScreenButton("mainscene/002", {512, 265}, RechargeButton);
    signButton = addScreenButton("mainscene/003", {312, 265}, SignButton);

    const Point barRestPos(720, -276);  // beyond the edge
    // The order here is the order on the screen, from right to left: heroChange puts the first
    // button at 428, beside the toggle at 528, and each visible one after it 100 points further
    // left.
    barButtons = {
        addScreenButton("mainscene/008", barRestPos, SystemButton),
        addScreenButton("mainscene/007", barRestPos, TaskButton),
        addScreenButton("mainscene/006", barRestPos, DailyTaskButton),
        addScreenButton("mainscene/005", barRestPos, HandbookButton),
        addScreenButton("mainscene/010", barRestPos, LuckyDrawButton),
    };
    chatButton = addScreenButton("mainscene/bottom2", {-508, -280}, ChatButton, 0.9f);
    // At 29, just beneath the button menu at 30, so that the toggle at the same point lies on top
    // of it.
    addImageSprite(this, "mainscene/bottom.png", {528, -280}, 29, false);
    barToggle = addScreenButton("mainscene/body", {528, -280}, BarToggle, 1);
}

/// Shown while there are rewards, and then not to be overlooked.
void MainLayer::addRewardButton() {
    // A menu of its own, so that it can be hidden or shown as a whole without touching the other
    // buttons.
    Menu* menu = Menu::create();
    menu->setPosition(0, 0);
    addChild(menu, 15, RewardMenuTag);
    rewardButton = createPngPressItem(this, "mainscene/001", &MainLayer::menuCallBack, {-480, 108});
    rewardButton->setScale(1.1f);
    // Stays hidden until getUserDataOk learns of a reward_count above 0.
    rewardButton->setVisible(false);
    menu->addChild(rewardButton, 0, RewardButton);
    // Half a second of shaking that ends upright, then 4 seconds of rest.
    rewardButton->runAction(Action::forever(
        Action::sequence({Action::rotateTo(0.15f, 15), Action::rotateTo(0.15f, -15), Action::rotateTo(0.1f, 8),
                          Action::rotateTo(0.05f, 6), Action::rotateTo(0.05f, 0), Action::wait(4)})));
}

void MainLayer::addBubble() {
    speechBubble = Sprite::create("mainscene/dialog.png");
    // Hung by its upper right corner, so the bubble reaches to the left and downwards from this
    // point.
    speechBubble->setAnchor({1, 1});
    speechBubble->setPosition(150, 75);
    // The bubble stays on the stage throughout; Update and interRuptByClicked only fade it in and
    // out.
    speechBubble->setOpacity(0);
    addChild(speechBubble, 10);
}
