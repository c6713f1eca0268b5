/*
 * Runs the training page: one chosen card beside three tabs, for gold, stars and skills. A click
 * on a card replaces the one on show and refreshes values, material, badges and the line of
 * advice; changing the tab clears what was chosen, slides in the other panel and refreshes the
 * advice as well. Buttons all arrive at one handler, which tells them apart by their tag. While
 * the page is on the stage it also listens for notices about cards and booked results.
 */
#include "training/TrainPopLayer.h"

#include <algorithm>

#include "data/UserCardInfo.h"
#include "engine/base/Notices.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "home/TaskDirector.h"
#include "training/NeedInfo.h"
#include "tutorial/GameHelp.h"

namespace {

constexpr int HighlightTag = 999;
/// Behind the card's values, from where the panels slide out.
constexpr Point HiddenPlace{-217, -309};
constexpr float SlideSeconds = 0.2f;
// Lets needUp find the pulse again to stop it.
constexpr int PulseTag = 121;

}  // namespace

TrainPopLayer::TrainPopLayer(int touchPriority, int infoValue)
    : m_infoValue(infoValue), m_texts(Dictionary::fromFile("plist/train.plist")) {
    this->touchPriority = touchPriority - 1;
    // Fills the list of cards in the player's groups, to which spare adds more.
    TaskDirector::getInstance()->getCardsOfGroup(m_groupCardIds);
}

// Adds cards to the list that the badge checks are given, and keeps it sorted; duplicates stay in.
// The badges change only at the next flushTaskDirector.
void TrainPopLayer::spare(const std::vector<std::string>& ucardIds) {
    m_groupCardIds.insert(m_groupCardIds.end(), ucardIds.begin(), ucardIds.end());
    std::ranges::sort(m_groupCardIds);
}

void TrainPopLayer::onEnter() {
    enterPopup();
    createInfoPanel();
    createGoldUpgradePanel();
    createUpgradePanel(m_starPanel, "Star");
    createUpgradePanel(m_skillPanel, "Skill");
    createUpgradeButtons();
    createResourceBar();
    addChild(new GameHelp(touchPriority - 1, "train"), 100);
    // Opens the first tab the way a tap would. This needs the panels and the tab menu, so it comes
    // after they are built.
    menuCallBack(m_tabMenu->getChildByTag(BTN_GOLD_UPGRADE));
    notices::observe(this, &TrainPopLayer::awaitCards, CardsNotice);
    notices::observe(this, &TrainPopLayer::flushAllValue, ServiceBase::BookedNotice);
}

void TrainPopLayer::onExit() {
    // A notice that arrived later would reach a layer that has left the stage.
    notices::stopObserving(this, CardsNotice);
    notices::stopObserving(this, ServiceBase::BookedNotice);
    // Lifts a block that may still be on, so that it does not outlast the page.
    blockTouches(false);
    BasicPopLayer::onExit();
}

std::string TrainPopLayer::getText(const std::string& key) const {
    return getDictText(m_texts, key);
}

void TrainPopLayer::showTip(const std::string& key) const {
    ErrorManage::showMsg(getText(key));
}

void TrainPopLayer::menuCallBack(Node* button) {
    switch (button->getTag()) {
        case BTN_GOLD_UPGRADE:
            return toTabItem(TAB_GOLD_UPGRADE);
        case BTN_STAR_UPGRADE:
            return toTabItem(TAB_STAR_UPGRADE);
        case BTN_SKILL_UPGRADE:
            return toTabItem(TAB_SKILL_UPGRADE);
        case BTN_MINUS:
            return decreaseGoldUpgradeLevel();
        case BTN_PLUS:
            return increaseGoldUpgradeLevel();
        case BTN_MAX:
            return maxGoldUpgradeLevel();
        case BTN_CONFIRM:
            return upgrade();
        case BTN_MATERIAL:
            // The button holds the index of its material in itemNumber.
            return chooseMaterial(m_materials[size_t(static_cast<CustomMenuItem*>(button)->itemNumber)]);
        case BTN_RULE:
            return showRule();
        case BTN_SOURCES:
            if (!m_card) return;
            return addChild(new NeedInfo(touchPriority - 3, m_card->cardId, m_tabItem == TAB_SKILL_UPGRADE), 1000);
    }
}

void TrainPopLayer::showRule() {
    FactorManage::showRule(getText("RuleTitle"), getText("RuleContent"));
}

void TrainPopLayer::cardClick(const std::string& ucardId) {
    // The new card is made before the old one goes, so an unknown id leaves the page as it was.
    FrontCard* card = addCard(ucardId);
    if (!card) return;
    if (m_card) m_card->removeFromParent();
    m_card = card;
    getCard();
}

FrontCard* TrainPopLayer::addCard(const std::string& ucardId) {
    const FrontCard* owned = findUserCard(ucardId);
    if (!owned) return nullptr;
    // A new card built from the player's own, which stays where it is.
    auto* card = new FrontCard(owned, true);
    card->faceMode = 0;
    card->touchEnabled = true;
    card->detailValue = m_infoValue;
    card->initCard(true, touchPriority - 1, true);
    card->setPosition(149, 363);
    card->setScale(0.486f);
    m_infomationPanel->addChild(card, 40);
    return card;
}

void TrainPopLayer::getCard() {
    flushCardInfoValues();
    if (m_tabItem != TAB_GOLD_UPGRADE) showMaterialCard();
    flushTaskDirector();
    needUp();
}

// Tabs

void TrainPopLayer::toTabItem(SelectTabItem tab) {
    // A second tap on the open tab would otherwise throw away the chosen material and slide the
    // panel in again.
    if (tab == m_tabItem) return;
    m_tabItem = tab;
    for (const int tag : {BTN_GOLD_UPGRADE, BTN_STAR_UPGRADE, BTN_SKILL_UPGRADE})
        m_tabMenu->getChildByTag(tag)->removeChildByTag(HighlightTag);
    // The tags run against the tabs: tab number 2 belongs to the tag two below the gold button's.
    // Both enums have to keep this order.
    Node* button = m_tabMenu->getChildByTag(int(BTN_GOLD_UPGRADE) - int(tab));
    const Size size = button->getSize();
    if (Sprite* light = addImageSprite(button, "train/buttonlight.png", {size.width / 2, size.height / 2}, 1, false))
        light->setTag(HighlightTag);

    // What was chosen on the former tab goes before the new one is filled.
    removeMaterialCards();
    clearUpValues();
    m_selectedRow = 0;
    // Proposes one level if at least one is possible, otherwise none.
    if (tab == TAB_GOLD_UPGRADE)
        flushGoldUpgradeNumber(getMaxLevelOfUpgrade() > 0 ? 1 : 0);
    else
        showMaterialCard();
    showPanel(tab);
    needUp();
}

Node* TrainPopLayer::getPanel(SelectTabItem tab) const {
    return tab == TAB_GOLD_UPGRADE ? m_goldPanel : tab == TAB_STAR_UPGRADE ? m_starPanel.layer : m_skillPanel.layer;
}

void TrainPopLayer::showPanel(SelectTabItem tab) {
    // There is no former panel the first time.
    if (m_currentPanel) {
        m_currentPanel->stopAllActions();
        m_currentPanel->runAction(Action::sequence({Action::moveTo(SlideSeconds, HiddenPlace), Action::hide()}));
    }
    m_currentPanel = getPanel(tab);
    // The panel may still be on its way out after a quick change of tabs; its pending hide would
    // make it vanish after it has come back.
    m_currentPanel->stopAllActions();
    m_currentPanel->setPosition(HiddenPlace);
    m_currentPanel->setVisible(true);
    m_currentPanel->runAction(Action::moveTo(SlideSeconds, PanelPlace));
    m_infomationPanel->runAction(Action::moveTo(SlideSeconds, {215, -8.5f}));
}

/// A red badge on each tab that can do something for the card.
void TrainPopLayer::flushTaskDirector() {
    UserCardInfo* cards = UserCardInfo::getInstance();
    // Needs a card: m_card is not checked here, and getCard runs only after it has been set.
    const std::string& id = m_card->ucardId;
    showUpgradeDirector(BTN_GOLD_UPGRADE, cards->canGoldUpgrade(id));
    // Stars and skills need two things, a card that can be raised and material for it; the second
    // check is given the ids of the group's and the spared cards.
    showUpgradeDirector(BTN_STAR_UPGRADE, cards->canStarUpgrade(id) && cards->hasStarUpgradeMCard(id, m_groupCardIds));
    showUpgradeDirector(BTN_SKILL_UPGRADE,
                        cards->canSkillUpgrade(id) && cards->hasSkillUpgradeMCard(id, m_groupCardIds));
}

void TrainPopLayer::showUpgradeDirector(BTNSELECT tab, bool show) {
    Node* button = m_tabMenu->getChildByTag(tab);
    // Cleared first, so repeated calls do not pile up badges.
    removeTaggedChildren(button);
    if (show) addAlertBadge(button, 10);
}

/// What the card still needs, in one line.
void TrainPopLayer::needUp() {
    // Both panels are reset, since the pulse may be on the tab just left. A pulse stopped halfway
    // leaves the button enlarged, so its scale goes back to 1.
    for (const MaterialPanel& panel : {m_starPanel, m_skillPanel}) {
        panel.plusItem->stopActionByTag(PulseTag);
        panel.plusItem->setScale(1);
    }
    if (!m_card) return;
    const bool grown = m_card->level >= m_card->maxGrade;
    const char* key = "NeedLevel";
    Color color = Green;
    if (m_tabItem == TAB_GOLD_UPGRADE) {
        if (grown) key = "MaxLevel";
    } else if (m_tabItem == TAB_STAR_UPGRADE) {
        const bool full = UserCardInfo::getInstance()->findItem(m_card->ucardId).isMaxStar();
        // Full stars come before the level. Otherwise a card at 20 of 20 gets NeedStar in green,
        // and one at 19 of 20 gets NoLevelStar in red.
        key = full ? "MaxStar" : grown ? "NeedStar" : "NoLevelStar";
        if (!grown) color = Red;
    } else {
        // Taken as complete until a slot has a skill below level 10, so a card without any skills
        // also counts as complete.
        key = "MaxSkill";
        for (int slot = 0; slot < 3; ++slot) {
            const FrontCard::_Skill& skill = getSkill(m_card, slot);
            if (skill.skillId > 0 && skill.level < 10) key = "NeedSkill";
        }
    }
    // Goes by the start of the key and overrides the red set above: full stars show in yellow even
    // if the level is not at its highest. A new key that begins with Max would turn yellow too.
    if (std::string(key).starts_with("Max")) color = BaseInfo::colorYellow;
    m_tipLabel->textColor = color;
    resetStrokeLabelText(m_tipLabel, getText(key));
    // Only a card that can take material now, on the star or skill tab, makes the plus button
    // pulse.
    if (color != Green || m_tabItem == TAB_GOLD_UPGRADE) return;
    getMaterialPanel().plusItem->runAction(
        Action::forever(Action::sequence({Action::scaleTo(1, 1.3f), Action::scaleTo(1, 1)}))->setTag(PulseTag));
}
