/*
 * Builds the sheet out of sight, slides the whole layer in with a single move, and reckons what
 * the group is worth. The totals are written by reviewGroupMessage, which runs at the end of
 * getData, when the board reports a change, and after each answer to a save. getData has to follow
 * onEnter, because the reckoning reads the board that is made there.
 */
#include "arena/ArenaInfo.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "arena/ArenaRows.h"
#include "battle/FrontCard.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/PlayerCards.h"

namespace {

/// Everything is laid out so far left of where it comes to stand.
constexpr float SlideX = 996;
// The slide adds 996 to x, so the circle comes to rest around -300.
constexpr Point Centre{-SlideX - 300, 0};
constexpr float SlotRadius = 208;
constexpr float SheetWidth = 964;
constexpr float CaptionX = -1014;
constexpr float ValueRoom = 220;

/// Clockwise from the upper right.
GroupBoard::Layout initPostion() {
    constexpr Rect reach(-44, -44, 88, 88);
    GroupBoard::Layout layout{
        .places = {Centre},
        .leaderScale = 1.02f,
        .cardScale = 1.08f,
        .leaderArea = reach,
        .cardArea = reach,
        .locks = false,
        .heads = true,
    };
    for (int place = 1; place < GroupBoard::PlaceCount; ++place) {
        // The places lie 60 degrees apart, and the sine is negated because y grows upwards. Place
        // 1 has -60 degrees and lies at about (104, 180) from the centre, place 2 at (208, 0),
        // place 3 at (104, -180). Place 0 is the centre itself, set above.
        const float angle = float(place - 2) * std::numbers::pi_v<float> / 3;
        layout.places[place] = Centre + Point(std::cos(angle), -std::sin(angle)) * SlotRadius;
    }
    return layout;
}

}  // namespace

void ArenaInfo::onEnter() {
    enterEditor();
    if (Sprite* sheet = addImageSprite(this, "arena/groupinfo.png", {-1082, 0}, 0, false))
        sheet->setScale(SheetWidth / sheet->getSize().width, 1);
    if (Sprite* figure = addImageSprite(this, "battle/human.png", Centre, 0, false)) figure->setScale(1.15f);
    getGroup(this, initPostion());
    // Connected only after getGroup, so the first showing of the cards cannot call it while the
    // total labels are still null.
    board->renewed = {this, &ArenaInfo::reviewGroupMessage};
    board->tapped = {this, &ArenaInfo::close};
}

void ArenaInfo::onEntered() {
    ArenaGroupEditor::onEntered();
    runAction(Action::moveTo(0.3f, {SlideX, 0}));
}

void ArenaInfo::getData(const std::string& title, const std::string& points, const std::string&,
                        const std::string& winRatio) {
    addNamePlate();
    // Runs on through both loops: the three texts stand at heights 80, 40 and 0, the four totals
    // from -40 down to -160.
    int line = 0;
    for (const auto& [key, value] : {std::pair{"ArenaName", title}, {"AllExploit", points}, {"WinRatio", winRatio}})
        shrinkToWidth(addStrokeLabelAt(this, value, Color::White, 24, addCaption(key, line++) + Point(24, 0), 0),
                      ValueRoom);

    constexpr const char* totals[][2] = {{"FightingPower", "common/power.png"},
                                         {"HP", "common/hp.png"},
                                         {"AT", "common/at.png"},
                                         {"SP", "common/sp.png"}};
    for (size_t i = 0; i < totalLabels.size(); ++i) {
        Sprite* icon = Sprite::create(totals[i][1]);
        icon->setAnchor({0, 0.5f});
        icon->setScale(0.75f);
        icon->setPosition(addCaption(totals[i][0], line++) + Point(6, 0));
        addChild(icon);
        // The box is read after anchor, scale and position are set, since the number has to begin
        // 6 beyond the icon's final right edge.
        const Point point(icon->getBoundingBox().right() + 6, icon->getPosition().y);
        totalLabels[i] = addStrokeLabelAt(this, "", Color::White, 24, point, 0);
    }
    reviewGroupMessage();
}

void ArenaInfo::addNamePlate() {
    Sprite* plate = addImageSprite(this, "arena/cardnum.png", {CaptionX - 70, 150}, 0, false);
    if (!plate) return;
    plate->setAnchor({0, 0.5f});
    const std::string name = getCurrentCardGroup(true).text("name");
    shrinkToWidth(addCenteredStrokeLabel(plate, name, Color::White, 36, {120, 30}), ValueRoom);
}

/// Tells where it ends.
Point ArenaInfo::addCaption(const std::string& key, int line) {
    const Point point(CaptionX, 80 - 40 * float(line));
    return point + Point(addStrokeLabelAt(this, getArenaText(key), {255, 255, 0}, 24, point, 0)->getSize().width, 0);
}

// Adds up the occupied places; a card in the back gives its health and nothing else. A front card
// with 1000 hp, 200 atk, 100 sp, colorLevel 3 and star 2 has blows of 600 + 400 = 1000 at 119
// percent, so it adds 1000 + 1190 = 2190 to the power. As leader its blows count three times and
// it adds 1000 + 3570 = 4570.
GroupBoard::Worth ArenaInfo::calcGroup() const {
    GroupBoard::Worth worth;
    for (int place = 0; place < GroupBoard::PlaceCount; ++place) {
        const FrontCard* card = board->getCard(place);
        if (!card) continue;
        worth.hp += card->hp;
        worth.fightingPower += card->hp;
        if (isBackPlace(place)) continue;
        const long long percent = 100 + 5LL * card->colorLevel + 2LL * card->star;
        const long long blows = (3LL * card->atk + 4LL * card->sp) * (isLeaderPlace(place) ? 3 : 1);
        // Multiplying before dividing keeps the percent from being lost in whole numbers. The
        // factor for the leader touches the power alone; atk and sp are summed as they are.
        worth.fightingPower += blows * percent / 100;
        worth.atk += card->atk;
        worth.sp += card->sp;
    }
    return worth;
}

void ArenaInfo::reviewGroupMessage() {
    const GroupBoard::Worth worth = calcGroup();
    // The order must be that of the captions in getData, or a figure would stand beside the wrong
    // icon.
    const long long totals[] = {worth.fightingPower, worth.hp, worth.atk, worth.sp};
    for (size_t i = 0; i < totalLabels.size(); ++i) resetStrokeLabelText(totalLabels[i], std::to_string(totals[i]));
}

void ArenaInfo::close() {
    // The first call sets the flag and goes on; further taps during the slide out end here, so the
    // closing move is not begun again.
    if (std::exchange(closed, true)) return;
    board->setClosedToTouches(true);
    // A tap may come while the sheet is still sliding in, and two moves at once would both set its
    // position.
    stopAllActions();
    runAction(Action::sequence({Action::moveTo(0.5f, {-1136, 0}), Action::removeSelf()}));
}
