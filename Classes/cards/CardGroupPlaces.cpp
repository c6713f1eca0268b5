// The seven places of the card group on show, and the card picker that fills them.

#include "cards/CardGroupLayer.h"
#include "cards/CardSelect.h"
#include "cards/GroupBoard.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/app/SceneAction.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/Effects.h"
#include "tutorial/GuideLayer.h"

namespace {

// The board and this layer both read these points: the frames, column pictures and alerts are
// drawn at offsets from them, so changing a place here moves all of these with it. Place 0 stands
// alone at the left, 1 to 3 form the next column and 4 to 6 the last.
constexpr GroupBoard::Layout boardLayout{
    .places = {Point(-440, -94), {-70, 60}, {-90, -90}, {-110, -240}, {-200, 60}, {-220, -90}, {-240, -240}},
    .leaderScale = 0.7f,
    .cardScale = 0.5f,
    .leaderArea = {-80, -44, 160, 236},
    .cardArea = {-48, -49, 96, 154},
    .shield = {-135, 56},
    .shieldScale = 0.45f,
    .lockScale = 1,
    .opensInSight = true,
};

// Both points share one height, so the picker slides sideways only.
constexpr Point PickerParked{980, -21};
constexpr Point PickerShown{400, -21};
/// While the picker shows, the screen takes the touches before its own buttons do.
constexpr int PickerLead = 5;

}  // namespace

void CardGroupLayer::addPlaces() {
    board = make<GroupBoard>(boardLayout, touchPriority);
    // The board reports back through these three: moved also stores the draft, while renewed only
    // redraws.
    board->moved = {this, &CardGroupLayer::placesChanged};
    board->renewed = {this, &CardGroupLayer::showPlaces};
    board->tapped = {this, &CardGroupLayer::touchCard};
    addChild(board, 1);
    board->openNext();
    for (int place = 0; place < GroupBoard::PlaceCount; ++place) {
        const Point point = boardLayout.places[place];
        const bool leads = isLeaderPlace(place);
        // A locked place gets no base picture here, just as showDirector gives it no alert.
        if (!GroupBoard::isLocked(place))
            addImageSprite(this, leads ? "cards/card.png" : "cards/head.png", point + Point(0, leads ? 80 : 28), 0,
                           true);
    }
    // Over each column, clear of the tallest figure.
    for (int place : {0, 1, 4})
        addImageSprite(this, getPlacePicture(place), boardLayout.places[place] + Point(0, place == 0 ? 226 : 160), 2,
                       true);
}

void CardGroupLayer::placesChanged() {
    // The draft is stored under the group's id before the redraw, so getReservedCards can still
    // count these cards when another group is on show.
    drafts[groupId] = board->getCardIds();
    showPlaces();
}

void CardGroupLayer::showPlaces() {
    showDirector();
    flushCardGroupInfo();
}

// Places that wait for a card

void CardGroupLayer::showDirector() {
    for (int place = 0; place < GroupBoard::PlaceCount; ++place) {
        // Each alert is taken down before the test that may put it back, so repeated calls neither
        // stack sprites nor leave one over a place that has been filled.
        removeAlert(place);
        if (board->getCard(place) || GroupBoard::isLocked(place)) continue;
        const Point corner = isLeaderPlace(place) ? Point(50, 50) : Point(33, 33);
        alerts[place] = addImageSprite(this, "common/alert.png", boardLayout.places[place] + corner, 2, false);
    }
}

void CardGroupLayer::removeAlert(int place) {
    // The slot is emptied in the same step, so alerts keeps no pointer to a removed sprite.
    removeChild(std::exchange(alerts[place], nullptr));
}

// The picker

void CardGroupLayer::onEntered() {
    BasicPopLayer::onEntered();
    // Until the picker is borrowed here, touchCard ignores taps on the board.
    picker = CardSelect::borrow(CardSelect::Place, this);
    picker->slideMode = true;
    picker->setPosition(PickerParked);
    picker->setVisible(true);
    addChild(picker, 119, CardSelect::Tag);
    picker->initShow(-135);
}

// Remembers the tapped place in editPlace, which cardClick later fills. With the picker already
// open, moveCardSelect returns at once, so a tap on another place only changes the target and the
// tab.
void CardGroupLayer::touchCard(int place) {
    if (!picker) return;
    removeAlert(place);
    board->choose(place);
    editPlace = place;
    picker->keepCardId = board->getCardIds()[place];
    picker->toTabItem(isLeaderPlace(place) ? 1 : isFrontPlace(place) ? 2 : 3);
    moveCardSelect(false);
}

void CardGroupLayer::moveCardSelect(bool hide) {
    // Does nothing when the picker is already where it should be, or while its list is unbuilt or
    // it is training.
    if (pickerHidden == hide || !picker->listBuilt || picker->isTraining()) return;
    pickerHidden = hide;
    picker->slideTo(hide ? PickerParked : PickerShown);
    // A fade still running from the last move would otherwise end later and could hide a button
    // that has just been shown. Show has to precede the fade in, and hide has to follow the fade
    // out.
    returnButton->stopAllActions();
    returnButton->runAction(hide ? Action::sequence({Action::show(), Action::fadeIn(0.1f)})
                                 : Action::sequence({Action::fadeOut(0.1f), Action::hide()}));
    // A lower number is served earlier. Layer and board change together, and cards can be dragged
    // only while the picker is away.
    const int priority = hide ? touchPriority : touchPriority - PickerLead;
    changeTouchPriority(priority);
    board->changeTouchPriority(priority);
    board->movable = hide;
    if (hide) board->choose(GroupBoard::None);
    changeArrowColor();
}

void CardGroupLayer::cardClick(const std::string& ucardId) {
    board->initCard(editPlace, ucardId);
    placesChanged();
}

std::vector<std::string> CardGroupLayer::getPlacedCards() const {
    return board->getCardIds();
}

std::vector<std::string> CardGroupLayer::getReservedCards() const {
    // The board's cards are included even if the group has no draft yet. Once it has one, its ids
    // appear twice, so the result is a list to search and not one to count.
    std::vector<std::string> ids = board->getCardIds();
    for (const auto& [id, draft] : drafts) ids.insert(ids.end(), draft.begin(), draft.end());
    return ids;
}

// Help

/// Not over another screen, whose buttons a lesson would point at.
void CardGroupLayer::guide() {
    if (FactorManage::isAt(NextScene::CardGroup) && baseInfo.guideStep >= 1 && !getChildByTag(GuideLayer::Tag))
        addChild(new GuideLayer(GuideLayer::Priority), 200, GuideLayer::Tag);
}

/// The player comes here because a card stands in a place where its skill does nothing.
void CardGroupLayer::showHint() {
    if (baseInfo.nextSceneAction != sceneAction::HintAtPlaces) return;
    // Cleared before the search, so the request is used up even when no card qualifies.
    baseInfo.nextSceneAction = sceneAction::None;
    for (int place = 0; place < GroupBoard::PlaceCount; ++place) {
        FrontCard* card = board->getCard(place);
        if (!card || card->getPlaceSkill().skillId > 0) continue;
        auto* effect = new Effects;
        effect->initEffect("click", 97, 72);
        card->addChild(effect, 200);
        effect->RunActionByPoint(0);
        // Undoes the scale inherited from the card: on a card at 0.5 the effect gets 2 and appears
        // at its own size. Only the first such card is marked.
        effect->setScale(1 / card->getScale());
        return;
    }
}
