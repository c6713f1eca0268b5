/*
 * Lets the player rearrange his own group beside the opponent's cards and buy looks at those still
 * hidden. Opening asks for what was seen already; the reply fills revealedPositions, adds the
 * cards and marks the rest. A tap on a marked place asks how many looks were paid for, then for
 * the gold, then for the card, with selectedSlot carrying the place through these steps. Replies
 * arrive in the shared fields of ArenaService, which each callback reads at once. A late answer
 * leads through catchUp to a fresh look, so that a card already paid for still appears.
 */
#include "arena/ArenaSee.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "arena/ArenaLayer.h"
#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "battle/FrontCard.h"
#include "data/CardBase.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "engine/stage/Touch.h"
#include "events/ShowReward.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Effects.h"

namespace {

constexpr int PlaceCount = GroupBoard::PlaceCount;
constexpr int FirstCardPrice = 1000;
/// One more would leave the range of numbers.
constexpr int MostDoublings = 21;
// With the place added, cards use the tags 300 to 306, apart from the marks at 101 to 106 and the
// circles at 201 to 206 on the same panel.
constexpr int CardTag = 300;

constexpr Rect PickArea(-56, -44, 88, 88);
constexpr GroupBoard::Layout ownLayout{
    .places = {Point(-171, 320), {174, 425}, {134, 305}, {94, 185}, {59, 420}, {19, 300}, {-21, 180}},
    .leaderScale = 0.5f,
    .cardScale = 0.4f,
    .leaderArea = PickArea,
    .cardArea = PickArea,
    .shield = {100, 420},
    .shieldScale = 0.9f,
    .locks = false,
    .dropArea = Rect(-88, -4, 88, 88),
    .grip = {12, 0},
};

// Places 1 to 6 mirror those of ownLayout: the heights are equal and the two x values add up to
// 563, such as 174 and 389. A change to one table needs the same change in the other.
constexpr Point opponentPositions[PlaceCount] = {{279, 320}, {389, 425}, {429, 305}, {469, 185},
                                                 {504, 420}, {544, 300}, {584, 180}};

bool isPlace(int place) {
    return place >= 0 && place < PlaceCount;
}

/// The first of the opponent's six that a finger finds there, or none.
int findOpponentPlace(Point point) {
    // The areas are wider than the gaps between cards, so they overlap and the lower place wins.
    // The point (409, 405) lies 20 and 60 away from the middles of both place 1 and place 2, and
    // gives 1. The loop leaves out place 0, the leader.
    constexpr float Reach = 84;
    for (int place = 1; place < PlaceCount; ++place) {
        const Point way = opponentPositions[place] + Point(0, 40) - point;
        if (std::abs(way.x) < Reach && std::abs(way.y) < Reach) return place;
    }
    return GroupBoard::None;
}

/// The catalogue's card with the values that this copy has reached.
FrontCard* createCard(const FieldMap& seen) {
    // This is a copy to be overwritten, so the catalogue keeps its own values. The star arrives
    // under the key "start", as assemblCard writes it. A card that the catalogue doesn't know
    // gives null.
    FieldMap row = CardBase::getInstance()->getCardById(seen.text("card_id"));
    if (row.empty()) return nullptr;
    for (const char* key : {"hp", "atk", "sp", "level"}) row[key] = seen.text(key);
    row["star"] = seen.text("start");
    row["hero_skill_level"] = seen.text("sklvH");
    row["active_skill_level"] = seen.text("sklvF");
    row["assist_skill_level"] = seen.text("sklvB");
    FrontCard* card = CardBase::getInstance()->initCard(row);
    card->autorelease();
    card->atkType = row.number("atk_type");
    return card;
}

}  // namespace

ArenaSee::ArenaSee(std::string opponentNo, ArenaLayer* arenaLayer)
    : opponentNo(std::move(opponentNo)), arenaLayer(arenaLayer) {}

// The price doubles with each paid card: 1000 for none, 2000 for one, 8000 for three. A negative
// count is taken as none, and from 21 on the price stays at 2,097,152,000, which still fits into
// 32 bits with a sign.
int ArenaSee::getCost_(int paidCards) {
    return FirstCardPrice << std::clamp(paidCards, 0, MostDoublings);
}

// "card1" to "card6" hold places, not card ids, in no order that matters here: 4, 2 and four zeros
// give {2, 4}. The reply must come from getTwoRandomCard or getViewNum, since getOneCardWithPos
// clears `result`.
std::set<int> ArenaSee::getSeenPlaces() {
    std::set<int> places;
    for (int i = 1; i < PlaceCount; ++i) {
        const int place = ArenaService::result.number("card" + intToString(i));
        if (place > 0 && isPlace(place)) places.insert(place);
    }
    return places;
}

void ArenaSee::onEnter() {
    enterEditor();
    ownPanel = addPanel(-1136, false, 2);
    getGroup(ownPanel, ownLayout);
    opponentPanel = addPanel(568, true, 1);
    addOpponentGround();
    CreateShader();
    notices::observe(this, &ArenaSee::catchUp, ServiceBase::LateNotice);
    // Comes last because the callback puts cards and marks on opponentPanel, which has to exist by
    // then.
    look();
}

void ArenaSee::onEntered() {
    ArenaGroupEditor::onEntered();
    ownPanel->runAction(Action::moveBy(0.3f, {848, 0}));
    opponentPanel->runAction(Action::moveBy(0.3f, {-848, 0}));
    scheduleOnce(&ArenaSee::playSound, 0.2f);
    showReturnMenu();
}

Layer* ArenaSee::addPanel(float x, bool mirrored, int z) {
    Layer* panel = Layer::create();
    panel->setPosition(x, -320);
    addChild(panel, z);
    if (Sprite* sheet = addImageSprite(panel, "arena/groupinfo.png", {mirrored ? 568.f : 0.f, 320}, 0, false)) {
        sheet->setScale(1, 0.9f);
        sheet->setFlippedX(mirrored);
    }
    return panel;
}

void ArenaSee::addOpponentGround() {
    const auto add = [this](const char* path, Point point, float scale, bool mirrored) {
        Sprite* picture = addImageSprite(opponentPanel, path, point, 0, false);
        if (!picture) return;
        picture->setScale(scale);
        picture->setFlippedX(mirrored);
    };
    add("cards/border.png", {730, 320}, 0.5f, true);
    add("battle/Unknown.png", {730, 380}, 0.6f, false);
    for (Point point : {Point(465, 420), Point(505, 300), Point(545, 180)})
        add("battle/shield.png", point, ownLayout.shieldScale, true);
}

void ArenaSee::playSound() {
    SoundManager::getInstance()->playAudio("audio/effect/sword/start.mp3");
}

void ArenaSee::showReturnMenu() {
    buttonMenu = addStageMenu(10);
    const Method<Node*> tapped = &ArenaSee::menuCallback;
    buttonMenu->addChild(createPngPressItem(this, "common/return", tapped, {1068, 585}), 1, Return);
    buttonMenu->addChild(createPngCaptionItem(this, "worldrank/myrank", tapped, getArenaText("Battle"), {948, 580}), 1,
                         Battle);
}

void ArenaSee::menuCallback(Node* button) {
    const bool fights = button->getTag() == Battle;
    moveToHide();
    if (fights && arenaLayer) arenaLayer->fightStart(opponentNo);
}

void ArenaSee::moveToHide() {
    // A second call would push the panels on again, so only the first one acts. The removal waits
    // 0.6 seconds to let the slide of 0.5 seconds finish.
    if (std::exchange(closed, true)) return;
    setClosedToTouches(true);
    ownPanel->runAction(Action::moveBy(0.5f, {-748, 0}));
    opponentPanel->runAction(Action::moveBy(0.5f, {748, 0}));
    buttonMenu->setVisible(false);
    RemoveShader();
    runAction(Action::sequence({Action::wait(0.6f), Action::removeSelf()}));
}

// What the player has seen

void ArenaSee::look() {
    ask(Asker::Player, &ArenaSee::getTwoRandomCardCallback, &ArenaService::getTwoRandomCard, stringToInt(opponentNo),
        ArenaService::AnyPosition);
}

void ArenaSee::getTwoRandomCardCallback() {
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    // Places are only ever added here, so a repeated look keeps what is known. All of this must
    // precede addCircle, which marks the places that are still false.
    for (const int place : getSeenPlaces()) revealedPositions[place] = true;
    for (const FieldMap& seen : ArenaService::vresult) addSeeCard(seen);
    // A first look shows two cards, unless the opponent has no more.
    if (ArenaService::vresult.size() < 2) revealedPositions.fill(true);
    addCircle();
    if (arenaLayer) arenaLayer->reviewTiplLabel(stringToInt(opponentNo));
    ShowReward::create()->showReward();
}

// May be called again for cards that are already shown: a place whose tag is taken is skipped, as
// is a card without a catalogue row. The leader, at place 0, gets the drawing order 0; places 1
// and 4 get 1, 2 and 5 get 2, 3 and 6 get 3.
void ArenaSee::addSeeCard(const FieldMap& seen) {
    const int place = seen.number("pos");
    if (!isPlace(place) || opponentPanel->getChildByTag(CardTag + place)) return;
    FrontCard* card = createCard(seen);
    if (!card) return;
    card->position = place;
    card->touchEnabled = true;
    card->selectType = 0;
    card->setScale(0.4f);
    card->initBorderCard(false, touchPriority - 1, true);
    card->setPosition(opponentPositions[place]);
    // Lower rows stand before higher ones.
    opponentPanel->addChild(card, place == 0 ? 0 : (place - 1) % 3 + 1, CardTag + place);
}

void ArenaSee::addCircle() {
    for (int place = 1; place < PlaceCount; ++place) {
        // Old marks go before the test, so that a place revealed since loses them and a hidden one
        // doesn't collect a second pair.
        opponentPanel->removeChildByTag(MarkerTag + place);
        opponentPanel->removeChildByTag(CircleTag + place);
        if (revealedPositions[place]) continue;
        const Point point = opponentPositions[place] + Point(0, 50);
        Sprite* marker = Sprite::create("arena/hide1.png");
        marker->setPosition(point);
        marker->runAction(Action::forever(Action::sequence({Action::fadeIn(1), Action::fadeOut(1)})));
        opponentPanel->addChild(marker, 0, MarkerTag + place);

        auto* circle = new Effects;
        circle->initEffect("circle", point.x, point.y);
        opponentPanel->addChild(circle, 300, CircleTag + place);
        circle->frameDelay = 0.1f;
        circle->RunActionByPoint(0);
        circle->setScale(1.5f);
    }
}

// Paying for one more

bool ArenaSee::onTouchBegan(Touch* touch) {
    const int place = findOpponentPlace(opponentPanel->toLocal(touch));
    // None has to be ruled out before `place` serves as an index. The touch is claimed in either
    // case.
    if (closed || place == GroupBoard::None || revealedPositions[place]) return true;
    selectedSlot = place;
    mayCatchUp = true;
    // Without its mark the first look, which is agreed to, has shown nothing yet.
    if (opponentPanel->getChildByTag(MarkerTag + place))
        ask(Asker::Player, &ArenaSee::getViewNumCallback, &ArenaService::getViewNum, stringToInt(opponentNo));
    else
        look();
    return true;
}

void ArenaSee::getViewNumCallback() {
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    // Paid for already, by a request whose answer came too late.
    if (getSeenPlaces().contains(selectedSlot)) return look();
    // The price follows the server's count, not one kept here: a "viewNum" of 2 asks for 4000
    // gold.
    ArenaLayer::askForGold(getCost_(ArenaService::result.number("viewNum")), this, &ArenaSee::consumeCallMeBack);
}

// The place is read from selectedSlot here and again when the answer comes, so it must stay the
// same in between.
void ArenaSee::consumeCallMeBack() {
    ask(Asker::Player, &ArenaSee::getOneCardWithPosCallback, &ArenaService::getOneCardWithPos, stringToInt(opponentNo),
        selectedSlot);
}

/// The place may turn out to be empty.
void ArenaSee::getOneCardWithPosCallback() {
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    // Set even if no card comes back, so that an empty place can't be paid for twice.
    revealedPositions[selectedSlot] = true;
    opponentPanel->removeChildByTag(MarkerTag + selectedSlot);
    opponentPanel->removeChildByTag(CircleTag + selectedSlot);
    if (!ArenaService::vresult.empty()) addSeeCard(ArenaService::vresult.front());
    ShowReward::create()->showReward();
}

// Paid for, but not heard of

/// Another look costs nothing only if there was a first one in this round.
void ArenaSee::catchUp() {
    ask(Asker::Screen, &ArenaSee::catchUpCallback, &ArenaService::getViewNum, stringToInt(opponentNo));
}

void ArenaSee::catchUpCallback() {
    if (ArenaService::errorCode != 0) return;
    // If the server counts 2 and 5 as seen and only 2 is revealed here, 5 is missing and a look
    // fetches it. In a round without a first look the set is empty, so nothing is asked for that
    // would cost gold. The order of the test below keeps the one chance of this tap unless a card
    // is really missing.
    const bool missesCard =
        std::ranges::any_of(getSeenPlaces(), [this](int place) { return !revealedPositions[place]; });
    if (missesCard && std::exchange(mayCatchUp, false)) look();
}
