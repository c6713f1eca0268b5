/*
 * Draws the seven places of a card group and turns touches into taps, moves and notes about closed
 * places. Each place has an id, the player's sprite found under it, and a figure built from that
 * sprite; showCard renews the last two, so a change of an id is followed by a call to it. A touch
 * holds one place until it ends, and then swaps two places, sends the figure home or reports a
 * tap. When the cards notice comes, renewCards first lets the board follow its saved group and
 * then rebuilds the places whose sprite has been replaced.
 */
#include "cards/GroupBoard.h"

#include <algorithm>
#include <utility>

#include "battle/Lineup.h"
#include "cards/GroupService.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "engine/stage/Touch.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/Effects.h"

namespace {

/// The places that open one after the other.
constexpr int unlockOrder[] = {5, 1, 3, 4, 6};

constexpr int HeldZ = 90;
/// Of the leader's picture among heads, however large it is painted.
constexpr float LeaderWidth = 159;

/// Lower rows stand before higher ones.
int getRowZ(int place) {
    return std::max(getLane(place), 1);
}

/// Counted from 1; 0 for places that are always open.
int getUnlockStep(int place) {
    const auto step = std::ranges::find(unlockOrder, place);
    return step == std::end(unlockOrder) ? 0 : int(step - unlockOrder) + 1;
}

/// The first one when none is.
const std::string& getCurrentGroupId(bool arena) {
    return getCardGroup(std::max(getCurrentCardGroupIndex(arena), 0)).text("group_id");
}

/// The leader's attack and speed count three times as much as those of the front row.
void addTo(GroupBoard::Worth& worth, long long hp, long long atk, long long sp, int weight) {
    // The weight touches only the fighting power: 100 hp, 20 atk and 10 sp at weight 3 give 100 +
    // (60 + 40) * 3 = 400, while the sums take the plain values.
    worth.fightingPower += hp + (3 * atk + 4 * sp) * weight;
    worth.hp += hp;
    worth.atk += atk;
    worth.sp += sp;
}

}  // namespace

GroupBoard::GroupBoard(const Layout& layout, int touchPriority) : layout(layout), touchPriority(touchPriority) {
    if (!layout.heads) addGround();
}

void GroupBoard::addGround() {
    const auto add = [this](const std::string& path, Point point, float scale) {
        Sprite* picture = Sprite::create(path);
        picture->setPosition(point);
        picture->setScale(scale);
        addChild(picture, 0);
        return picture;
    };
    add("cards/border.png", layout.places[0], layout.leaderScale);
    for (int row = 0; row < 3; ++row)
        add("battle/shield.png", layout.shield + layout.places[1 + row] - layout.places[1], layout.shieldScale);
    for (int place : unlockOrder)
        if (isClosed(place)) locks[place] = add("cardgroup/lock.png", layout.places[place], layout.lockScale);
}

void GroupBoard::onEnter() {
    Layer::onEnter();
    registerTouch(touchPriority, true);
    notices::observe(this, &GroupBoard::renewCards, CardsNotice);
}

void GroupBoard::onExit() {
    Layer::onExit();
    unregisterTouch();
    notices::stopObserving(this, CardsNotice);
    // A touch cut off here would otherwise leave its place held, and onTouchBegan would refuse the
    // next one.
    heldPlace = None;
}

// The group

void GroupBoard::showGroup(const std::string& id) {
    groupId = id;
    setCards(getGroupCards(findCardGroupIndex(id)));
    // Filling the places through initCard has just set this, though the player moved nothing.
    changed = false;
}

void GroupBoard::showCurrentGroup(bool inArena) {
    arena = inArena;
    showGroup(getCurrentGroupId(inArena));
}

bool GroupBoard::save() const {
    // Saving writes the equipment too, so the group's recorded piece is sent along; the 0 leaves
    // the group that the player fights with as it is.
    const std::string& equipmentId = getCardGroup(findCardGroupIndex(groupId)).text("equipment_id");
    return GroupService::getInstance()->SetCardGroups(getCardIds(), groupId, equipmentId, "", 0);
}

/// True when other cards stand here now.
bool GroupBoard::followGroup() {
    if (arena && groupId != getCurrentGroupId(*arena)) {
        showCurrentGroup(*arena);
        return true;
    }
    const std::vector<std::string>& saved = getGroupCards(findCardGroupIndex(groupId));
    // Moves by the player take precedence over the saved cards, and a group without recorded
    // places gives nothing to follow.
    if (changed || saved.empty() || std::ranges::equal(ucardIds, saved)) return false;
    showGroup(groupId);
    return true;
}

// The cards

void GroupBoard::setCards(const std::vector<std::string>& ids) {
    for (int place = 0; place < PlaceCount; ++place) initCard(place, place < int(ids.size()) ? ids[place] : "");
}

void GroupBoard::initCard(int place, const std::string& ucardId) {
    changed = true;
    ucardIds[place] = ucardId;
    showCard(place);
}

void GroupBoard::renewCards() {
    bool any = followGroup();
    for (int place = 0; place < PlaceCount; ++place) {
        // A renewed card is another object under the same id. The Ref in models keeps the old one
        // alive, so the new one can't take over its address and the comparison holds.
        if (findUserCard(ucardIds[place]) == models[place].get()) continue;
        showCard(place);
        any = true;
    }
    if (any) renewed(this);
}

// Rebuilds one place from its id. The mark is taken off before the old figure goes and put back on
// what stands there afterwards, be it a figure or the frame of an empty place. A drag from this
// place ends here, since its figure is gone.
void GroupBoard::showCard(int place) {
    const bool chosen = place == chosenPlace;
    if (chosen) showMark(false);
    if (place == heldPlace) heldPlace = None;
    removeChild(cards[place]);
    cards[place] = nullptr;

    models[place] = findUserCard(ucardIds[place]);
    if (models[place]) {
        auto* card = new FrontCard(models[place].get(), true);
        card->position = place;
        showFace(card);
        card->setPosition(layout.places[place]);
        addChild(card, getRowZ(place));
        cards[place] = card;
    }
    if (chosen) showMark(true);
}

void GroupBoard::showFace(FrontCard* card) const {
    const bool leads = isLeaderPlace(card->position);
    card->setScale(leads ? layout.leaderScale : layout.cardScale);
    if (layout.heads) {
        card->initCard(true, 0, false);
        // A picture 318 wide gets half of leaderScale, 159 / 318; one without a width keeps
        // leaderScale, as there is nothing to divide by.
        if (leads && card->getSize().width > 0)
            card->setScale(layout.leaderScale * LeaderWidth / card->getSize().width);
    } else {
        card->initBorderCard(true, 0, false);
        card->borderMark->setScale(leads ? 1.65f : 2);
    }
}

std::vector<std::string> GroupBoard::getCardIds() const {
    std::vector<std::string> ids;
    // Read from the figures and not from ucardIds, which may still hold the id of a card that is
    // gone.
    for (const FrontCard* card : cards) ids.push_back(card ? card->ucardId : "");
    return ids;
}

void GroupBoard::choose(int place) {
    // showMark works on chosenPlace, so the old mark must go before the place changes.
    showMark(false);
    chosenPlace = place;
    showMark(true);
}

void GroupBoard::showMark(bool on) {
    if (frame) frame->runAction(Action::sequence({Action::fadeOut(0.4f), Action::removeSelf()}));
    frame = nullptr;
    if (chosenPlace == None) return;
    if (cards[chosenPlace]) return cards[chosenPlace]->XuanZhongAnimation(on);
    if (!on) return;
    frame = Sprite::create("battle/classis/00001.png");
    frame->setAnchor({0.5f, 0});
    frame->setPosition(layout.places[chosenPlace] - Point(0, 30));
    frame->setScale(isLeaderPlace(chosenPlace) ? 1.15f : 1);
    frame->runAction(Action::animate(createAnimation("battle/classis", 11, 0.05f), Forever));
    addChild(frame, 2);
}

GroupBoard::Worth GroupBoard::calcGroup(const std::vector<std::string>& ucardIds, const std::string& equipmentId) {
    Worth worth;
    for (int place = 0; place < int(ucardIds.size()); ++place) {
        const FrontCard* card = findUserCard(ucardIds[place]);
        if (!card) continue;
        const bool leads = isLeaderPlace(place);
        // Each skill level above 1 is worth 100: level 4 adds 300, levels 0 and 1 add nothing.
        worth.fightingPower += 100LL * (std::max(card->getPlaceSkill(place).level, 1) - 1);
        if (leads || isFrontPlace(place))
            addTo(worth, card->hp, card->atk, card->sp, leads ? 3 : 1);
        else
            addTo(worth, card->hp, 0, 0, 1);
    }
    if (!baseInfo.userElves.empty()) {
        const FieldMap& elf = baseInfo.userElves.begin()->second;
        addTo(worth, elf.number("hp"), elf.number("atk"), elf.number("sp"), 3);
    }
    const FieldMap& owned = findRow(baseInfo.userEquipments, equipmentId);
    const FieldMap& gear = findRow(baseInfo.equipmentCatalog, owned.text("strEId"));
    addTo(worth, gear.number("hp_up"), gear.number("atk_up"), gear.number("sp_up"), 3);
    return worth;
}

// Closed places

int GroupBoard::countUnlocked(int level) {
    // These count entries of unlockOrder, on top of places 0 and 2, which aren't in it: level 1
    // allows 2 entries, so places 5 and 1 as well.
    if (level >= 10) return 5;
    if (level >= 5) return 4;
    return level >= 3 ? 3 : 2;
}

bool GroupBoard::isLocked(int place) {
    return getUnlockStep(place) > baseInfo.unlockedGroupCount;
}

bool GroupBoard::isClosed(int place) const {
    const int open =
        layout.opensInSight ? baseInfo.unlockedGroupCount : countUnlocked(baseInfo.gameUserInfo.number("level"));
    return layout.locks && getUnlockStep(place) > open;
}

void GroupBoard::showLocked(int place) {
    ErrorManage::showMsg(getPlistText("plist/cardgroup.plist", "unlock" + intToString(getUnlockStep(place))));
}

void GroupBoard::openNext() {
    // The count is also the index of the next place: 2 opens unlockOrder[2], which is place 3, and
    // becomes 3. Past this line it is below 5, so the index stays within the list.
    if (baseInfo.unlockedGroupCount >= countUnlocked(baseInfo.gameUserInfo.number("level"))) return;
    const int place = unlockOrder[baseInfo.unlockedGroupCount++];
    removeChild(locks[place]);
    locks[place] = nullptr;
    const Point point = layout.places[place] - Point(0, 8);
    auto* effect = new Effects;
    effect->initEffect("lock", point.x, point.y);
    addChild(effect, 10);
    effect->RunActionByPoint(0.5f);
    effect->setScale(1.3f);
}

// Touches

int GroupBoard::findPlace(Point point, std::optional<Rect> area) const {
    for (int place = 0; place < PlaceCount; ++place)
        if (area.value_or(isLeaderPlace(place) ? layout.leaderArea : layout.cardArea)
                .contains(point - layout.places[place]))
            return place;
    return None;
}

bool GroupBoard::onTouchBegan(Touch* touch) {
    if (heldPlace != None || !canBeTouched()) return false;
    heldPlace = findPlace(toLocal(touch));
    // Among heads nothing shows an empty place.
    if (layout.heads && heldPlace != None && !cards[heldPlace]) heldPlace = None;
    return heldPlace != None;
}

void GroupBoard::onTouchMoved(Touch* touch) {
    FrontCard* card = heldPlace == None ? nullptr : cards[heldPlace];
    if (!card || !movable) return;
    // A figure still gliding home would otherwise be pulled away from the finger.
    card->stopAllActions();
    card->setZ(HeldZ);
    card->setPosition(toLocal(touch) + layout.grip);
}

void GroupBoard::onTouchEnded(Touch* touch) {
    // Let go before anything else, so that no callback below finds the place still held.
    const int from = std::exchange(heldPlace, None);
    if (from == None) return;
    // Stays None for a tap, an empty place or a board that isn't movable, so the lines below then
    // neither swap nor speak of a closed target.
    const int to = touch->isDrag() && movable && cards[from] ? findPlace(toLocal(touch), layout.dropArea) : None;
    if (to != None && to != from && !isClosed(to)) return swap(from, to);
    goHome(from);
    if (to != None && isClosed(to)) return showLocked(to);
    if (touch->isDrag()) return;
    if (isClosed(from) && tapped) return showLocked(from);
    tapped(from);
}

void GroupBoard::onTouchCancelled(Touch*) {
    const int place = std::exchange(heldPlace, None);
    if (place != None) goHome(place);
}

void GroupBoard::swap(int from, int to) {
    changed = true;
    // The target may be empty; then the card's id trades with an empty one and the figure simply
    // moves.
    std::swap(ucardIds[from], ucardIds[to]);
    showCard(from);
    showCard(to);
    moved(this);
}

void GroupBoard::goHome(int place) {
    FrontCard* card = cards[place];
    if (!card || card->getPosition() == layout.places[place]) return;
    card->setZ(getRowZ(place));
    card->stopAllActions();
    card->runAction(Action::moveTo(0.2f, layout.places[place]));
}
