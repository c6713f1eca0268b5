/*
 * Shows one card group for editing and guards its unsaved changes. The group on show is known by
 * its id and looked up again in the session's list at each use, so it can vanish at any time; an
 * empty group then stands for none. Every way out passes asksToSave or offer, which remember the
 * rest of the way as a function. After a successful save or a refusal continueOnWay runs that
 * function, which starts the interrupted step over, now with nothing left to ask about the draft.
 */
#include "cards/CardGroupLayer.h"

#include <utility>

#include "cards/CardInfo.h"
#include "cards/GroupBoard.h"
#include "cards/GroupService.h"
#include "cards/SelectGroup.h"
#include "cards/SkillShow.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "login/PlayerInfo.h"
#include "tutorial/GuideLayer.h"

namespace {

// Below zero, whereas the error codes of answers are tested as above zero.
constexpr int NoLeader = -100;
constexpr Color DeadArrow{96, 96, 96};
constexpr Point NamePlace{-450, 190};

}  // namespace

void CardGroupLayer::onEnter() {
    BasicPopLayer::onEnter();
    present = this;
    registerTouch(touchPriority, true);
    texts = Dictionary::fromFile("plist/cardgroup.plist");
    if (Sprite* background = addImageSprite(this, "cardgroup/backgroup.jpg", {-568, 0}, -1, true))
        background->setAnchor({0, 0.5f});
    // Places, buttons and values come before updateGroupIndex, which writes to the board, the name
    // label and the arrows. Notices are observed only after that, so followGroups finds a complete
    // screen.
    addPlaces();
    addButtons();
    addValues();
    updateGroupIndex(PlayerInfo::getGroupID());
    notices::observe(this, &CardGroupLayer::followGroups, CardsNotice);
    guide();
    showHint();
}

void CardGroupLayer::onExit() {
    notices::stopObserving(this, CardsNotice);
    if (PlayerInfo::pRet) PlayerInfo::pRet->setGroup();
    BasicPopLayer::onExit();
    releaseRememberedTextures();
}

void CardGroupLayer::addButtons() {
    CustomMenu* menu = addPopupMenu();
    const auto add = [&](CustomMenuItem* button, Button tag) {
        menu->addChild(button, 0, tag);
        return button;
    };
    const Method<Node*> tapped = &CardGroupLayer::menuCallBack;
    returnButton = add(createPngPressItem(this, "common/return", tapped, {520, 272}), Return);
    add(createPngPressItem(this, "cardgroup/cardselect", tapped, {153, -266}), Choose);
    add(createPngPressItem(this, "cardgroup/save", tapped, {373, -266}), Save);
    // The name itself opens the same chooser as the button below.
    add(createPngPressItem(this, "cardgroup/group", tapped, NamePlace), Choose);
    leftArrow = add(createPngMenuItem(this, "shop/leftarrow", tapped, {-540, -60}), Previous);
    rightArrow = add(createPngMenuItem(this, "shop/rightarrow", tapped, {8, -60}), Next);
    nameLabel = addCenteredStrokeLabel(this, "  ", Color::White, 26, NamePlace, 3);
}

void CardGroupLayer::menuCallBack(Node* button) {
    // A new tap gives up the way left from an earlier question. Otherwise a later save would carry
    // the player off to where he once wanted to go.
    way = nullptr;
    switch (button->getTag()) {
        case Next:
            return switchGroup(1);
        case Previous:
            return switchGroup(-1);
        case Return:
            return leave();
        case Save:
            return saveCards();
        case Elf:
            return openElf();
        case Equipment:
            return openEquipment();
        case Soon:
            return ErrorManage::showMsg(getDictText(baseInfo.textDict, "Waiting"));
    }
    // Reached by the Choose tag, which has no case above.
    auto* chooser = new SelectGroup(NextScene::CardGroup, groupId);
    chooser->setPosition(-271, -300);
    addChild(chooser, 100);
}

// The group on show

int CardGroupLayer::getGroupIndex() const {
    return findCardGroupIndex(groupId);
}

// Empty when the group is no longer in the list; callers test for that before they save or
// compare.
const FieldMap& CardGroupLayer::getGroup() const {
    return getCardGroup(getGroupIndex());
}

void CardGroupLayer::updateGroupIndex(const std::string& id) {
    // Worked out before groupId changes. A group with the same id that has gone from the list does
    // not count as on show.
    const bool isOnShow = id == groupId && !getGroup().empty();
    // The id may be a reference to awaitedGroupId itself, as it is from showAwaitedGroup, so it is
    // copied before that string is cleared.
    groupId = id;
    awaitedGroupId.clear();
    if (!isOnShow) getData();
}

void CardGroupLayer::getData() {
    board->showGroup(groupId);
    // The draft is laid over the saved cards, so changes to a group are there again when the
    // player returns to it.
    if (const auto draft = drafts.find(groupId); draft != drafts.end()) board->setCards(draft->second);
    resetStrokeLabelText(nameLabel, getGroup().text("name"));
    changeArrowColor();
    showDirector();
    showSavedEquipment();
}

/// There may be more groups than before, and the one on show may be gone, or have other equipment.
void CardGroupLayer::followGroups() {
    // When the group on show is gone, the one he fights with takes its place.
    if (getGroup().empty()) return updateGroupIndex(PlayerInfo::getGroupID());
    showAwaitedGroup();
    changeArrowColor();
    // Equipment that the player has not touched follows the server; his own choice stays.
    if (!equipmentChanged && savedEquipmentId != getGroup().text("equipment_id")) showSavedEquipment();
}

/// Not while he is at work on the one on show.
void CardGroupLayer::showAwaitedGroup() {
    // Waits until the session, too, names the awaited group as the one he fights with.
    if (awaitedGroupId.empty() || awaitedGroupId != PlayerInfo::getGroupID()) return;
    const bool isFree = pickerHidden && Director::get().getTouches().canReach(this);
    if (isFree && !currentCardgroupIsDirty()) updateGroupIndex(awaitedGroupId);
}

void CardGroupLayer::showSavedEquipment() {
    savedEquipmentId = getGroup().text("equipment_id");
    selectEquipment(savedEquipmentId);
    // Cleared after selectEquipment, so that a selection made here does not count as the player's.
    equipmentChanged = false;
}

// With three groups and the first on show, the left arrow is dim and the right one white. Both are
// dim while the picker is open. This is only colour: switchGroup checks the range itself.
void CardGroupLayer::changeArrowColor() {
    const int groupIndex = getGroupIndex();
    const int last = int(baseInfo.cardGroups.size()) - 1;
    leftArrow->setColor(pickerHidden && groupIndex > 0 ? Color::White : DeadArrow);
    rightArrow->setColor(pickerHidden && groupIndex < last ? Color::White : DeadArrow);
}

// Compares with the session's group, so a draft whose cards are back where they were is not a
// change. Without a group there is nothing to save.
bool CardGroupLayer::currentCardgroupIsDirty() const {
    if (getGroup().empty()) return false;
    if (equipmentId != getGroup().text("equipment_id")) return true;
    const auto draft = drafts.find(groupId);
    return draft != drafts.end() && draft->second != getGroupCards(getGroupIndex());
}

bool CardGroupLayer::defaultCardgroupIsDirty() const {
    return !getGroup().empty() && groupId != PlayerInfo::getGroupID();
}

// Going elsewhere

void CardGroupLayer::switchGroup(int step) {
    // A step past either end does nothing: at index 2 of three groups, +1 gives 3 and is ignored.
    const int next = getGroupIndex() + step;
    if (next < 0 || next >= int(baseInfo.cardGroups.size())) return;
    // The step is remembered and not the target, so the range is checked again after the answer,
    // when the list may have changed.
    if (!asksToSave([=, this] { switchGroup(step); })) updateGroupIndex(getCardGroup(next).text("group_id"));
}

// Can ask twice. After a save it runs again from the top and may then offer to make this group the
// one he fights with. A refusal skips both questions, because hasDeclined is still set while it
// runs again.
void CardGroupLayer::leave() {
    showAwaitedGroup();
    const auto goOn = [this] { leave(); };
    if (asksToSave(goOn)) return;
    if (!hasDeclined && defaultCardgroupIsDirty())
        return offer("updateDefaultCardgroup", &CardGroupLayer::updateDefaultCardgroup, goOn);
    close();
}

/// Who is sent to the title is not asked.
bool CardGroupLayer::leaveScreen(NextScene next) {
    const bool isTitle = next == NextScene::Login || next == NextScene::Register;
    if (!isTitle && present && present->asksToSave([next] { FactorManage::switchScene(next); })) return false;
    // Forgotten once the way is free, so that this screen is not asked about again.
    present = nullptr;
    return true;
}

bool CardGroupLayer::asksToSave(std::function<void()> goOn) {
    if (hasDeclined || !currentCardgroupIsDirty()) return false;
    offer("NoSaveMsg", &CardGroupLayer::saveCards, std::move(goOn));
    return true;
}

void CardGroupLayer::offer(const char* text, void (CardGroupLayer::*action)(), std::function<void()> goOn) {
    // The phone's back key is heard beneath it, too, and beneath details, which would hide it.
    if (question && !question->closed) return;
    for (const int tag : {CardInfo::Tag, SkillShow::Tag}) Director::get().getRunningScene()->removeChildByTag(tag);
    confirmed = action;
    way = std::move(goOn);
    auto* box = new CustomConfirmBox(getDictText(texts, text));
    box->handOver();  // this screen may never come to be shown
    question = box;
    box->m_delegate = this;
    addChild(box, 500);
}

void CardGroupLayer::callMeBack() {
    // Emptied before the action runs, so that one question leads to one action at most.
    if (const auto action = std::exchange(confirmed, nullptr)) (this->*action)();
}

void CardGroupLayer::callMeBack2() {
    // Holds only while the way is run, so the next attempt to leave asks again.
    hasDeclined = true;
    continueOnWay();
    hasDeclined = false;
}

void CardGroupLayer::continueOnWay() {
    // Taken out before it is called, because the way can lead to a new question that stores
    // another one in the same member.
    if (const auto goOn = std::exchange(way, nullptr)) goOn();
}

void CardGroupLayer::close() {
    // The group he fights with must have a leader, so the screen stays open until it does. Any
    // other group may be left without one.
    if (!board->getCard(0) && !getGroup().empty() && !defaultCardgroupIsDirty())
        return ErrorManage::showMsg(getDictText(texts, "NoHero"));
    // As a screen of its own it gives way to the main screen; as a pop-up it only removes itself.
    if (FactorManage::isAt(NextScene::CardGroup)) return FactorManage::switchScene(NextScene::Main);
    removeFromParent();
}

// Saving

void CardGroupLayer::saveCards() {
    if (getGroup().empty()) return;
    if (!board->getCard(0)) return ErrorManage::showErrorMsg(NoLeader);
    ask(Asker::Player, &CardGroupLayer::saveCardsCallback, &GroupService::SetCardGroups, board->getCardIds(), groupId,
        equipmentId, "", 0);
}

void CardGroupLayer::saveCardsCallback() {
    const int code = GroupService::getInstance()->getErrorCode();
    // The drafts stay after a failure, so the player can try again.
    if (code > 0) return ErrorManage::showErrorMsg(code);
    if (getGroup().empty()) return;
    // Only the leader of the group he fights with is his head.
    if (!defaultCardgroupIsDirty()) PlayerInfo::setHead(board->getCardIds()[0]);
    ErrorManage::showMsg(getDictText(texts, "Finish"));
    // Must come before continueOnWay, which would otherwise find the draft and could ask once
    // more.
    drafts.clear();
    if (auto* guide = dynamic_cast<GuideLayer*>(getChildByTag(GuideLayer::Tag))) guide->runCurStep();
    continueOnWay();
}

void CardGroupLayer::updateDefaultCardgroup() {
    ask(Asker::Player, &CardGroupLayer::setDefaultCardGroupCallback, &GroupService::setDefaultCardGroup,
        baseInfo.gameUserInfo.text("user_id"), groupId, !FactorManage::isAt(NextScene::Arena));
}

void CardGroupLayer::setDefaultCardGroupCallback() {
    const int code = GroupService::getInstance()->getErrorCode();
    if (code > 0) return ErrorManage::showErrorMsg(code);
    // Set before close, whose check for a leader concerns just the group he fights with.
    PlayerInfo::setGroupID(groupId);
    close();
}
