/*
 * Builds the battle scene from the record, from lanes and cards to bars, menu and elves, and
 * starts the rounds. fightInit makes lanes and cards and ends in groupsInit, which adds the
 * scenery and schedules startStep. Cards do not enter the scene at once: placeCard queues them in
 * startObjects and startStep adds one per call. When the queue is empty, otherInit shows leaders,
 * elves and shields and schedules roundStep. stepDelay gathers the time that the opening takes, so
 * whatever lengthens it has to come before that last call.
 */
#include "battle/Fight.h"

#include "battle/EffectShow.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "data/CardBase.h"
#include "engine/base/Clock.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentSprite.h"
#include "training/ElvesSprite.h"

namespace {

constexpr int UnusableRecord = 9999;
constexpr float DefenceSeconds = 8;
// Below this level the skip button of Zone fights is dimmed, and menuCallBack answers it with a
// message only: level 9 is locked, level 10 is free.
constexpr int FreeSkipLevel = 10;

// groupsInit reads card(0) of both heroes without asking again, so fightInit has to refuse such a
// record before anything is built.
bool hasLeaderCard(const protocol::Hero& hero) {
    return !hero.card().empty() && !hero.card(0).id().empty();
}

// The leader at place 0 and the places beyond 3 get nothing. The first value of the bonus tells
// its source: 0 for the leader, 1 for equipment, 2 for an elf.
void addBonus(const Lineup& cards, const _Attr& bonus) {
    for (int place : {1, 2, 3})
        if (FrontCard* card = cardAt(cards, place)) card->attrs.push_back(bonus);
}

// The wait is inside the loop and comes back in each round. With a delay of 0.1 and two legs of 3
// seconds a round takes 6.1 seconds, so swings with different delays drift apart.
Action* swing(float delay, Action* there, Action* back) {
    return Action::forever(Action::sequence({Action::wait(delay), there, back}));
}

}  // namespace

void Fight::fightInit() {
    if (!hasLeaderCard(battle->hero1()) || !hasLeaderCard(battle->hero2())) return refuse(UnusableRecord);
    leftCards.assign(LineupSize, nullptr);
    rightCards.assign(LineupSize, nullptr);
    Layer* centre = Layer::create();
    addChild(centre, baseZOrder + 10);
    // Index 0 is one centre layer shared by both sides. The loop below appends lanes 1 to 3 in
    // order, so that a lane number is also its index.
    leftLayers = rightLayers = {centre};
    for (int lane : {1, 2, 3})
        for (bool left : {true, false}) {
            Layer* layer = Layer::create();
            layer->setPosition(getLanePoint(left, lane) - Point(left ? MarchWay : 0, 0));
            addChild(layer, baseZOrder);
            (left ? leftLayers : rightLayers).push_back(layer);
        }

    leftHpMax = battle->hero1().maxhp();
    leftHp = battle->hero1().curhp();
    rightHpMax = battle->hero2().maxhp();
    rightHp = battle->hero2().curhp();
    getGroupCard(battle->hero1(), leftCards, leftLayers, {leftCenterX, leftCenterY});
    getGroupCard(battle->hero2(), rightCards, rightLayers, {rightCenterX, rightCenterY});
    for (const Lineup* cards : {&leftCards, &rightCards})
        for (FrontCard* card : *cards) {
            if (!card) continue;
            card->initBorderCard(cards == &leftCards, touchPriority - 1, true);
            card->setScale(cardScale);
        }
    groupsInit();
}

// Both sides slope the same way instead of mirroring each other: lanes 1 to 3 are at (-120, 60),
// (-180, -45), (-240, -150) on the left and (240, 60), (180, -45), (120, -150) on the right.
// Facing lanes are therefore 360 apart.
Point Fight::getLanePoint(bool left, int lane) {
    if (lane == 0) return {};
    return Point(left ? -120 : 240, 60) - Point(60, 105) * float(lane - 1);
}

// Joins two sources for each card: name, race and skill ids come from the catalogue, health,
// attack and levels from the record. An id that the catalogue lacks brings a message and leaves
// its place null, which users of the lineup have to expect. The side is read off the sign of
// centre.x.
bool Fight::getGroupCard(const protocol::Hero& hero, Lineup& cards, std::vector<Layer*>& layers, Point centre) {
    const bool left = centre.x <= 0;
    for (const protocol::Hero_Card& entry : hero.card()) {
        const FieldMap row = CardBase::getInstance()->getCardById(entry.id());
        if (row.text("card_id").empty()) {
            ErrorManage::showMsg("ERROR CARD!!!");
            continue;
        }
        auto* card = new FrontCard(false, true);
        const int place = entry.position();
        cards[place] = card;
        card->position = card->detailValue = place;
        card->cardId = entry.id();
        card->ucardId = entry.ucardid();
        // Only left cards with an id, outside a Demo, look up whether their clothes are torn. The
        // others get an id made of side and place, such as L3 or R2.
        if (left && !card->ucardId.empty() && fightKind != Demo) {
            const FrontCard* own = findUserCard(card->ucardId);
            card->clothBroken = own && own->clothBroken;
        } else {
            card->ucardId = (left ? "L" : "R") + std::to_string(place);
        }
        card->selectType = 0;
        card->forceFullFace = true;
        card->colorLevel = row.number("color_level");
        card->name = row.text("name");
        card->raceId = row.text("race_id");
        card->maxGrade = row.number("max_grade");
        card->cost = row.number("cost");
        card->atkType = row.number("atk_type");
        card->hp = entry.hp();
        card->atk = entry.atk();
        card->sp = entry.sp();
        card->star = entry.star();
        card->level = entry.level();
        card->heroSkill = {.skillId = row.number("hero_skill"), .level = entry.heroskilllevel()};
        card->activeSkill = {.skillId = row.number("active_skill"), .level = entry.activeskilllevel()};
        card->assistSkill = {.skillId = row.number("assist_skill"), .level = entry.assistskilllevel()};
        placeCard(card, layers[getLane(place)], centre);
        loadSkillSounds(card);
    }
    // Comes after the loop because the leader may stand anywhere in the record, and the front
    // cards must exist to receive the bonus.
    if (const FrontCard* leader = cards[0]) addBonus(cards, {0, leader->hp, leader->atk, leader->sp});
    addEquipment(hero, cards, left);
    return true;
}

// A leader's home is the centre of its side, a back card's is ringRadius outwards in its lane, and
// a front card keeps the homePoint it was made with. The leader stays invisible until otherInit.
void Fight::placeCard(FrontCard* card, Layer* lane, Point centre) {
    card->boardPoint = centre;
    if (isLeaderPlace(card->position))
        card->homePoint = centre;
    else if (isBackPlace(card->position))
        card->homePoint = Point(centre.x < 0 ? -ringRadius : ringRadius, 0);
    card->setPosition(card->homePoint);
    card->setVisible(!isLeaderPlace(card->position));
    addStartObject(card, baseZOrder, lane);
}

void Fight::loadSkillSounds(const FrontCard* card) {
    const int skillId = card->getPlaceSkill().skillId;
    if (skillId <= 0) return;
    const auto* film = new EffectShow(std::to_string(skillId));
    for (const std::string& sound : {film->saudio1, film->saudio2})
        if (!sound.empty()) SoundManager::getInstance()->loadSkillAudio(sound);
}

void Fight::addEquipment(const protocol::Hero& hero, const Lineup& cards, bool left) {
    if (hero.equipment().id() <= 0) return;
    const std::string id = std::to_string(hero.equipment().id());
    EquipmentSprite* icon = EquipmentSprite::create(id, touchPriority - 1, false);
    icon->showDetail = true;
    icon->setScale(0.42f);
    icon->setPosition(left ? -496 : 496, 245);
    addChild(icon, baseZOrder);
    const FieldMap& row = findRow(baseInfo.equipmentCatalog, id);
    addBonus(cards, {1, row.number("hp_up"), row.number("atk_up"), row.number("sp_up")});
}

void Fight::groupsInit() {
    background = Sprite::create(sceneImage.empty() ? chooseBackground() : sceneImage);
    addChild(background, baseZOrder - 90);
    Sprite* strip = Sprite::create("bg/blank.png", {0, 0, 128, 440});
    strip->setPosition(-32, -310);
    addChild(strip, baseZOrder + 50);
    Sprite* bottom = Sprite::create("battle/bottom.png");
    bottom->setAnchor({0.5f, 0});
    bottom->setPosition(0, -338);
    bottom->setScale(568, 1);
    addChild(bottom, baseZOrder + 180);
    addMenu();
    if (!bossImage.empty()) {
        bossSprite = Sprite::create(bossImage);
        bossSprite->setPosition(284, 0);
        bossSprite->setFlippedX(true);
        bossSprite->setOpacity(0);
        addChild(bossSprite, baseZOrder + 1);
    }
    initBar(leftBars, leftBarLabel, true);
    initBar(rightBars, rightBarLabel, false);
    // Replaces the health that fightInit took from the record, so it has to stand before the first
    // changeBar.
    if (guideFight) leftHp = rightHp = 0;
    changeBar(0, true, 0);
    changeBar(0, false, 0);

    vsEffect->runAction(Action::sequence({Action::wait(1), Action::moveTo(0.3f, {0, 260})}));
    vsEffect->runAction(Action::sequence({Action::wait(1), Action::scaleTo(0.3f, 1)}));
    testFightClose(battle->hero1().card(0).id(), -1, leftCurtain);
    testFightClose(battle->hero2().card(0).id(), 1, rightCurtain);
    schedule(&Fight::startStep);

    if (!fightEndLayer) return;
    // The battle before gives the map its control back as it goes.
    if (Node* before = fightEndLayer->getParent()) before->removeFromParent();
    fightEndLayer = nullptr;
    // Has to follow the removal above, or the older battle would hand the control back after it
    // was taken.
    setMapControl(false);
}

// Asked only if sceneImage is empty. For scene 3 a draw above 0.5 gives the castle and anything
// else the forest; scenes other than 1 to 3 have a single picture.
std::string Fight::chooseBackground() const {
    const bool first = randomFloat() > 0.5f;
    const std::string folder = "battle/bg/";
    switch (sceneType) {
        case 1:
            return folder + (first ? "forestd.jpg" : "forestd2.jpg");
        case 2:
            return folder + (first ? "hilld.jpg" : "hilln.jpg");
        case 3:
            return folder + (first ? "castle.jpg" : "forestd.jpg");
        default:
            return folder + "desert.jpg";
    }
}

// Slower and Faster share one spot, as do Skip and EndNow, so at most one of each pair may be
// visible. The speed pair stays hidden until setSpeed picks one; resultKnown decides the other
// pair, and noSkipFlag hides both.
void Fight::addMenu() {
    menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    addChild(menu, baseZOrder + 190);
    const auto addItem = [this](int tag, const char* picture, Point point, bool visible) {
        CustomMenuItem* item = createPngPressItem(this, picture, &Fight::menuCallBack, point);
        item->setTag(tag);
        item->setVisible(visible);
        menu->addChild(item);
        return item;
    };
    addItem(SlowerItem, "battle/fightleft2", {-492, -270}, false);
    addItem(FasterItem, "battle/fightleft", {-492, -270}, false);
    CustomMenuItem* skip = addItem(SkipItem, "battle/fightright", {492, -270}, resultKnown && !noSkipFlag);
    addItem(EndNowItem, "battle/fightright2", {492, -270}, !resultKnown && !noSkipFlag);
    CustomMenuItem* tear = addItem(ClothBreakItem, "common/breakcloth", {503, 210}, true);
    tear->setScale(0.6f);
    if (!baseInfo.showBreak) tear->setColor(Dimmed);
    skipLocked = fightKind == Zone && FightService::getLevelBefore() < FreeSkipLevel;
    if (skipLocked) skip->setColor(Dimmed);
}

bool Fight::initBar(std::vector<ProgressBar*>& bars, Label*& label, bool left) {
    const Point point(left ? -320 : 320, 290);
    Sprite* picture = Sprite::create("battle/red.png");
    picture->setFlippedX(!left);
    ProgressBar* bar = ProgressBar::create(picture);
    bar->setMidpoint({left ? 0.f : 1.f, 0});
    bar->setPercentage(100);
    bar->setPosition(point);
    addChild(bar, baseZOrder - 75);
    bars.push_back(bar);
    if (Sprite* border = addImageSprite(this, "battle/redborder.png", point, baseZOrder - 76, false))
        border->setFlippedX(!left);
    label = createLabel("", Color::White, 18);
    label->setPosition(point);
    addChild(label, baseZOrder - 74);
    return true;
}

void Fight::addStartObject(Node* node, int z, Node* parent) {
    startObjects.push_back({node, parent ? parent : this, z});
}

// Adds one node per call. The first call that finds nothing left stops the schedule and lets
// otherInit follow 0.05 seconds later.
void Fight::startStep() {
    if (startIndex < startObjects.size()) {
        const StartObject& next = startObjects[startIndex++];
        next.parent->addChild(next.node, next.z);
        return;
    }
    unschedule(&Fight::startStep);
    startObjects.clear();
    scheduleOnce(&Fight::otherInit, 0.05f);
}

void Fight::otherInit() {
    roundState = Begin;
    cardIndex = 0;
    stepDelay = 1;
    addBanner("battle/ready.png");
    const auto showLeader = [](FrontCard* leader, Point point) {
        if (!leader) return;
        leader->setVisible(true);
        leader->setScale(leaderScale);
        leader->setPosition(point);
    };
    showLeader(leftCards[0], {-448, 40});
    showLeader(rightCards[0], {468, -114});
    addElves();
    if (baseInfo.defenceControl) scheduleOnce(&Fight::defenceWait, DefenceSeconds);
    addShields();
    getReady(1);
    schedule(&Fight::roundStep, stepDelay);
}

// Raises stepDelay, which otherInit has set to 1. An elf on the right makes it 3; in the first
// fight an elf on the left makes it 4.9, which is 1 + 0.4 - 0.2 + 1.7 + 2.
void Fight::addElves() {
    const bool first = baseInfo.firstFight;
    if (first) stepDelay += 0.4f;
    leftElves = addElf(battle->hero1(), leftCards, true);
    rightElves = addElf(battle->hero2(), rightCards, false);
    // firstFight is cleared in enterFirstElf, so a first battle without an elf on the left leaves
    // the entrance for a later one.
    if (leftElves && first) enterFirstElf(battle->hero1());
    if (rightElves || (leftElves && first)) stepDelay += 2;
}

ElvesSprite* Fight::addElf(const protocol::Hero& hero, const Lineup& cards, bool left) {
    const protocol::Hero_UserElves& values = hero.userelves();
    if (values.id().empty()) return nullptr;
    ElvesSprite* elf = ElvesSprite::create(values.id(), touchPriority - 1, left ? -1 : 1, true);
    elf->infoHp = values.hp();
    elf->infoAtk = values.atk();
    elf->infoSp = values.sp();
    elf->infoLevel = values.level();
    elf->elvesScale = 0.7f;
    elf->setPosition(left ? Point(leftCenterX - 273, -110) : Point(480, 108));
    addChild(elf, baseZOrder + 200);
    addBonus(cards, {2, values.hp(), values.atk(), values.sp()});
    return elf;
}

/// In the first battle since the game was started it flies in and shows what it gives.
void Fight::enterFirstElf(const protocol::Hero& hero) {
    baseInfo.firstFight = false;
    stepDelay -= 0.2f;
    leftElves->setScale(1);
    leftElves->waitSkill(stepDelay + 0.5f);
    leftElves->showParticle();
    leftElves->setPosition(leftCenterX - 140, -640);
    // The flight ends at the resting place that addElf chose: leftCenterX - 140 + 120 - 253 is
    // leftCenterX - 273, and -640 + 690 - 160 is -110.
    leftElves->runAction(Action::sequence({Action::wait(stepDelay), Action::moveBy(1.9f, {120, 690}),
                                           Action::wait(0.5f), Action::moveBy(1.5f, {-253, -160})}));
    // Shrinks during the last leg, which also begins after 1.9 + 0.5 = 2.4 seconds, and ends at
    // the 0.7 that addElf sets as elvesScale.
    leftElves->runAction(Action::sequence({Action::wait(stepDelay + 2.4f), Action::scaleTo(1.5f, 0.7f)}));
    callAfter(stepDelay + 3.5f, &Fight::playElvesEffect);
    stepDelay += 1.7f;
    showElvesAttr(hero.userelves().hp(), hero.userelves().atk(), hero.userelves().sp(), {-200, 50});
    upShow({-380, -150}, stepDelay + 1.5f);
    leftElves->scheduleFor(this, &Fight::elvesSkill, 10);
}

void Fight::addShields() {
    for (int place = 0; place < LineupSize; ++place) {
        // Back places lose 0.3, which would give place 4 the same 0.1 as place 1.
        const float delay = 0.1f * float(place) - (isBackPlace(place) ? 0.3f : 0);
        for (bool left : {true, false}) {
            if (FrontCard* card = (left ? leftCards : rightCards)[place]) card->addShade(delay);
            if (!isBackPlace(place)) continue;
            Node* lane = (left ? leftLayers : rightLayers)[getLane(place)];
            const float x = left ? -83 : 83;
            // Made for a back place whether a card stands there or not. waitAction finds it by
            // ShieldTag to set the returning card on it.
            if (Sprite* shield = addImageSprite(lane, "battle/shield.png", {x, -5}, -1, false)) {
                shield->setTag(ShieldTag);
                shield->setFlippedX(!left);
                shield->runAction(swing(delay, Action::moveBy(3, {0, 20}), Action::moveBy(3, {0, -20})));
            }
            if (Sprite* shade = addImageSprite(lane, "battle/shade.png", {x, -25}, -2, false)) {
                shade->setScale(2);
                // Has the delay and the legs of the shield, so the shade is faintest when the
                // shield is highest.
                shade->runAction(swing(delay, Action::fadeTo(3, 96), Action::fadeTo(3, 255)));
            }
        }
    }
}
