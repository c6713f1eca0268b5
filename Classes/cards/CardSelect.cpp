#include "cards/CardSelect.h"

#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"

namespace {

/// Asked after everything that can be seen.
constexpr int HiddenPriority = 100;
constexpr float PreviewScale = 0.6f;
constexpr int WaitsBeforeMessage = 10;
constexpr int SlideTag = 1;

}  // namespace

std::vector<CardSelect*> CardSelect::s_instances;

CardSelect::CardSelect() : trainTexts(Dictionary::fromFile("plist/train.plist")) {
    touchPriority = -140;
    s_instances.push_back(this);
}

CardSelect::~CardSelect() {
    clear();
    std::erase(s_instances, this);
}

CardSelect* CardSelect::getInstance(int type) {
    static CardSelect* picker = [] {
        auto* created = new CardSelect;
        created->retain();  // it goes from scene to scene, and each lets go of it
        return created;
    }();
    picker->type = type;
    return picker;
}

CardSelect* CardSelect::borrow(int type, CardSelectOwner* owner) {
    CardSelect* picker = getInstance(type);
    picker->removeFromParent();
    picker->ownerLayer = owner;
    return picker;
}

void CardSelect::deleteCardSelect() {
    getInstance(Loading)->clear();
}

void CardSelect::clear() {
    unscheduleAll();
    for (auto& [ucardId, card] : cardMap) card->picker = nullptr;
    cardMap.clear();
    shownCards.clear();
    preparedCards.clear();
    groupMarks.clear();
    currentCard = previewCard = nullptr;
    shade = nullptr;
    panel = {};
    listBuilt = false;
    removeAllChildren();
}

// Cards that come and go

template <class Function>
void CardSelect::forEachPicker(Function function) {
    for (CardSelect* picker : std::vector<CardSelect*>(s_instances))
        if (picker->panel.container) function(picker);
}

/// Without a picker that stands, the card waits in the session record for the next list.
template <class Make>
void CardSelect::add(Make makeCard) {
    bool kept = false;
    forEachPicker([&](CardSelect* picker) {
        picker->keep(makeCard());
        kept = true;
    });
    if (!kept) record(makeCard());
    notices::post(CardsNotice);
}

void CardSelect::addCards(const std::vector<FieldMap>& rows) {
    for (const FieldMap& row : rows) add([&] { return CardBase::getInstance()->initCard(row); });
}

void CardSelect::addCard(const UserCardItem& item) {
    if (baseInfo.userCards.contains(item.ucard_id)) return;
    add([&] { return CardBase::getInstance()->initCard(item); });
}

void CardSelect::addCard(const FrontCard* card, bool scrollTo) {
    const std::string ucardId = card->ucardId;
    add([&] {
        auto* copy = new FrontCard(card, false);
        copy->faceBuilt = false;
        return copy;
    });
    if (scrollTo) setScrollCard(ucardId);
}

void CardSelect::replaceCard(const UserCardItem& item, const std::vector<std::string>& materialIds) {
    const Ref<FrontCard> card = CardBase::getInstance()->initCard(item);
    card->release();
    addCard(card.get(), false);
    removeCards(materialIds, true);
}

void CardSelect::keep(FrontCard* card) {
    drop(card->ucardId);
    record(card);
    takeIn(card);
}

/// The sprite and its reference belong to the session record from here on.
void CardSelect::record(FrontCard* card) {
    // Trained cards are known with their skills and experience, which the catalogue does not have.
    if (UserCardInfo::getInstance()->findItem(card->ucardId).isEmpty())
        CardBase::getInstance()->InsertUserCard(baseInfo.gameUserInfo.text("user_id"), card->cardId, card->ucardId,
                                                card->level);
    FrontCard*& kept = baseInfo.userCards[card->ucardId];
    if (kept) kept->release();
    kept = card;
}

void CardSelect::takeIn(FrontCard* card) {
    card->faceMode = 1;
    card->position = 1;
    card->picker = this;
    card->selectType = type;
    card->touchEnabled = true;
    card->setPosition(Nowhere);
    card->setVisible(false);
    panel.container->addChild(card, 2, CardTag);
    cardMap[card->ucardId] = card;
}

void CardSelect::drop(const std::string& ucardId) {
    const auto listed = cardMap.find(ucardId);
    if (listed == cardMap.end()) return;
    const Ref<FrontCard> card = listed->second;
    cardMap.erase(listed);
    std::erase(shownCards, card.get());
    preparedCards.erase(card);
    if (currentCard == card) currentCard = nullptr;
    card->picker = nullptr;
    card->removeFromParent();
}

void CardSelect::removeCard(const std::string& ucardId) {
    removeCards({ucardId}, false);
}

void CardSelect::removeCards(const std::vector<std::string>& ucardIds, bool rebuild) {
    // All pickers let go before the sprites do.
    forEachPicker([&](CardSelect* picker) {
        for (const std::string& ucardId : ucardIds) picker->drop(ucardId);
    });
    for (const std::string& ucardId : ucardIds) {
        const auto owned = baseInfo.userCards.find(ucardId);
        if (owned == baseInfo.userCards.end()) continue;
        if (owned->second) owned->second->release();
        baseInfo.userCards.erase(owned);
    }
    notices::post(CardsNotice);
    if (!rebuild) return;
    forEachPicker([](CardSelect* picker) {
        picker->renewList(picker->previewCard ? picker->previewCard->ucardId : "");
        picker->TPtotalshow(2);
    });
}

void CardSelect::setCurrentCard(const std::string& ucardId) {
    forEachPicker([&](CardSelect* picker) { picker->changeCurrectCard(ucardId); });
}

void CardSelect::setScrollCard(const std::string& ucardId) {
    CardSelect* picker = s_instances.empty() ? nullptr : s_instances.front();
    if (picker && (picker->type == Place || picker->type == Training)) picker->renewList(ucardId);
}

/// Lists cost nothing until they are looked at, so all cards come at once, however many.
void CardSelect::createCard() {
    unschedule(&CardSelect::createCard);
    for (const auto& [ucardId, card] : baseInfo.userCards)
        if (card && !cardMap.contains(ucardId)) takeIn(card);
    listBuilt = true;
}

// On and off the stage

void CardSelect::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(HiddenPriority, true);
    currentTab = AllTab;
    if (panel.container && !listBuilt) schedule(&CardSelect::createCard);
}

void CardSelect::onExit() {
    BasicPopLayer::onExit();
    unscheduleAll();
    currentCard = previewCard = nullptr;
    panel.totalLabel = nullptr;
    shade = nullptr;
    ownerLayer = nullptr;
    slideMode = false;
    stopActionByTag(SlideTag);
    setClosedToTouches(false);
    materialCheck = nullptr;
    keepCardId.clear();
    // What this screen opened over the list is nothing to the next one.
    for (const Ref<Node>& child : std::vector<Ref<Node>>(getChildren()))
        if (child != panel.background && child != panel.layer) removeChild(child);
}

void CardSelect::showCard() {
    if (!listBuilt) {
        changeTouchPriority(HiddenPriority);
        return ErrorManage::showMsg(getDictText(baseInfo.textDict, "waitLoading"));
    }
    // What lies beneath stays in reach: the places of a card group to fill, and the way back from the training.
    changeTouchPriority(type == Place || type == Training ? HiddenPriority : touchPriority);
    setVisible(true);
    changeUsedCard(currentTab);
    if (type != Sale || shade) return;
    CreateShader();
    enterAction(this);
}

void CardSelect::hideCard() {
    changeTouchPriority(HiddenPriority);
    forgetPreview();
    if (type == Sale) {
        removeChild(shade);
        shade = nullptr;
        TPtotalshow(3);
    }
    unschedule(&CardSelect::showVisibleCards);
    setVisible(false);
}

void CardSelect::slideTo(Point point) {
    stopActionByTag(SlideTag);
    setClosedToTouches(true);
    runAction(Action::sequence({Action::moveTo(0.2f, point), Action::call(this, [this] { setClosedToTouches(false); })})
                  ->setTag(SlideTag));
}

void CardSelect::cancelMenuItemCallback() {
    if (type != Place) return hideCard();
    changeTouchPriority(HiddenPriority);
    if (slideMode && ownerLayer) ownerLayer->moveCardSelect(true);
}

void CardSelect::toTabItem(int number) {
    const int tab = number == 1 ? HeroTab : number == 2 ? FrontTab : number == 3 ? BackTab : AllTab;
    if (listBuilt) return menuCallback(panel.filterMenu->getChildByTag(tab));
    currentTab = tab;
    waitCount = 0;
    schedule(&CardSelect::waitFinish, 0.1f);
}

void CardSelect::waitFinish() {
    if (!listBuilt) {
        if (waitCount++ == WaitsBeforeMessage) ErrorManage::showMsg(getDictText(baseInfo.textDict, "waitLoading"));
        return;
    }
    unschedule(&CardSelect::waitFinish);
    initShow(touchPriority);
    showCard();
    if (type == Place && ownerLayer) ownerLayer->moveCardSelect(false);
}

void CardSelect::menuCallback(Node* button) {
    if (!listBuilt) return;
    const int tag = button->getTag();
    switch (tag) {
        case AllTab:
        case HeroTab:
        case FrontTab:
        case BackTab:
            changeSelectStatus(tag);
            // A card group's next place may be of the same kind, and hold another card.
            if (tag != currentTab || (type == Place && tag != AllTab)) changeUsedCard(tag);
            return;
        case LevelUpButton:
            if (previewCard) train();
            return;
        case UpgradeButton:
            if (previewCard) return train();
            return ErrorManage::showMsg(getDictText(trainTexts, "selectUpgradeCardTip"));
        case SellButton:
            return confirmSellCards();
        case ConfirmButton:
            return confirm();
    }
}

void CardSelect::confirm() {
    if (type == Place) return selectCard(selectNum != 0 && currentCard ? currentCard->ucardId : "", true);
    if (type == Training && selectNum != 0) return hideCard();
    if (type != Material) return;
    std::string key;
    if (!validateSelectItems(key)) return ErrorManage::showMsg(getDictText(trainTexts, key));
    resetStrokeLabelText(panel.rateLabel, "  ");
    hideCard();
}

// Choosing

void CardSelect::setCard(FrontCard* card) {
    FrontCard* previous = currentCard;
    if (previous && previous != card && previous->selected) {
        if (type == Place || type == Browse || type == Training)
            previous->selectMe(true, true, false);
        else if (previous->showMark)
            previous->showMark->setVisible(false);
    }
    currentCard = card;
}

void CardSelect::changeSelectNum(int change) {
    setSelectNum(change);
    showSelectNum();
}

void CardSelect::selectCard(const std::string& ucardId, bool handOver) {
    if (handOver && ownerLayer) ownerLayer->cardClick(ucardId);
}

void CardSelect::forgetPreview() {
    removeChild(previewCard);
    previewCard = nullptr;
    if (panel.skillLayer) panel.skillLayer->removeAllChildren();
    hideOrShowDirector(false, "");
}

void CardSelect::changeCard(const std::string& ucardId, bool handOver) {
    if (ucardId.empty()) {
        if (type == Training) return;
        forgetPreview();
        currentCard = nullptr;
        if (type == Place) selectCard("", handOver);
        return;
    }
    const FrontCard* owned = findUserCard(ucardId);
    if (!owned) return;
    forgetPreview();
    previewCard = new FrontCard(owned, true);
    previewCard->faceMode = 0;
    previewCard->showValues = true;
    previewCard->touchEnabled = true;
    previewCard->detailValue = owned->detailValue;
    previewCard->homePoint = previewCard->boardPoint = {type == Training ? 321.f : 311.f, 2};
    previewCard->setPosition(previewCard->homePoint);
    addChild(previewCard, 100);
    if (type == Place || type == Training) showUpgradeDirector(ucardId, false);
    if (type == Place) {
        // The card group shows the card itself.
        previewCard->setVisible(false);
        showChosenSkill();
        return selectCard(ucardId, handOver);
    }
    previewCard->initCard(true, touchPriority - 1, true);
    previewCard->setScale(PreviewScale);
}

/// The one that works in the place to fill.
void CardSelect::showChosenSkill() {
    const bool leads = currentTab == HeroTab;
    const bool inFront = currentTab == FrontTab;
    if (!panel.skillLayer || currentTab == AllTab) return;
    const FrontCard::_Skill& skill = leads     ? previewCard->heroSkill
                                     : inFront ? previewCard->activeSkill
                                               : previewCard->assistSkill;
    if (skill.skillId <= 0) return;
    panel.skillLayer->addChild(new SkillSprite(skill.skillId, skill.level, -200));
    const Color color = leads ? BaseInfo::colorYellow : inFront ? BaseInfo::colorBlue : BaseInfo::colorGreen;
    const std::string& name = findRow(baseInfo.skillInfo, skill.skillId).text("name");
    addAlignedStrokeLabelAt(panel.skillLayer, name + " LV" + intToString(skill.level), color, 18, {24, 0}, {146, 50},
                            Align::Left, VerticalAlign::Center, 0);
}
