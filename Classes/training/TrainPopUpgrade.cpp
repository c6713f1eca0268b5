// The training itself: the request, the card that comes back, and how the player sees it.

#include <algorithm>

#include "cards/CardSelect.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Action.h"
#include "events/ShowReward.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomBox.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/Effects.h"
#include "training/LevelFail.h"
#include "training/TrainPopLayer.h"
#include "training/TrainService.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int NoGold = 600;
constexpr int TrainForGood = 2;
constexpr float LevelPace = 0.1f;
constexpr float MaterialPace = 0.3f;
constexpr float BatchPace = 0.1f;

}  // namespace

void TrainPopLayer::upgrade() {
    if (!m_card) return showTip("NeedUCardMsg");
    m_mcardIds.clear();
    m_batchIds.clear();
    m_batchRunning = false;
    m_upFailed = true;
    m_queenFragments = m_powerFragments = 0;
    if (m_tabItem == TAB_GOLD_UPGRADE) return goldUpgrade();
    if (isScheduled(&TrainPopLayer::createRow)) return;

    const std::vector<const Material*> chosen = getSelectedMCards();
    if (chosen.empty()) return showTip("MCardIsEmpty");
    for (const Material* material : chosen) m_mcardIds.push_back(material->ucardIds.front());
    const bool skill = m_tabItem == TAB_SKILL_UPGRADE;
    if (skill && chosen.size() == 1 && chosen[0]->ucardIds.size() > 1) m_batchIds = chosen[0]->ucardIds;
    const bool valuable =
        std::ranges::any_of(chosen, [this](const auto* material) { return isValuable(material->card); });
    if (!valuable || (skill && chosen.size() > 1)) return callMeBack();
    auto* question = new CustomConfirmBox(getText("NoUpMsg"), -229);
    question->m_delegate = this;
    addChild(question, 500);
}

/// The player has put something into it, or it is better than the card to train.
bool TrainPopLayer::isValuable(const FrontCard* material) const {
    return material->level > 0 || material->star > 0 || material->colorLevel > m_card->colorLevel;
}

void TrainPopLayer::callMeBack() {
    if (m_batchIds.empty()) {
        upCard();
        return;
    }
    auto* box = new CustomBox(int(m_batchIds.size()), m_charge, baseInfo.gameUserInfo.number("game_gold"), 1,
                              Currency::Gold, touchPriority - 3);
    box->setCallBack(this, &TrainPopLayer::getSelectCountCallback);
    addChild(box, 200);
}

// Levels

void TrainPopLayer::goldUpgrade() {
    const int cost = m_levelCount * getLevelUpgradeGold();
    if (baseInfo.gameUserInfo.number("exp") < cost)
        return addChild(new CustomMessageBox(getText("mcardError4")), 10000);
    if (TrainService::getInstance()->goldUpgrade(m_card->ucardId, cost))
        startCheckState(&TrainPopLayer::checkGoldUpgrade, nullptr, TrainService::getInstance(), true);
}

void TrainPopLayer::checkGoldUpgrade(void*) {
    if (TrainService::errorCode > 0) return ErrorManage::showErrorMsg(TrainService::errorCode);
    m_upFailed = false;
    getAfterTrainCard();
    NoTouchLayer::show();
    schedule(&TrainPopLayer::showUp, LevelPace);
}

// Stars and skills

bool TrainPopLayer::upCard() {
    if (baseInfo.gameUserInfo.number("game_gold") < m_charge) {
        ErrorManage::showErrorMsg(NoGold);
        return false;
    }
    TrainService* service = TrainService::getInstance();
    return service->UpdateCard(m_card->ucardId, m_mcardIds, TrainForGood) &&
           startCheckState(&TrainPopLayer::upCardOk, nullptr, service, true);
}

void TrainPopLayer::upCardOk(void*) {
    if (TrainService::errorCode > 0) {
        ErrorManage::showErrorMsg(TrainService::errorCode);
        if (m_batchRunning) finishBatch();
        return;
    }
    UserCardInfo::getInstance()->deleteItems(m_mcardIds);
    CardSelect::removeCards(m_mcardIds, true);
    getAfterTrainCard();
    if (hasRisen()) m_upFailed = false;
    m_queenFragments += TrainService::iResult["queen"];
    m_powerFragments += TrainService::iResult["power"];
    if (m_batchRunning) {
        ++m_batchDone;
        keepAfterCard(false);
        showTasks();
        return scheduleOnce(&TrainPopLayer::upNext, BatchPace);
    }
    NoTouchLayer::show();
    schedule(&TrainPopLayer::showUp, MaterialPace);
}

/// The card list knows the card as the server does; its sprite is made from there.
void TrainPopLayer::getAfterTrainCard() {
    FieldMap row;
    row.swap(TrainService::result);
    UserCardInfo* cards = UserCardInfo::getInstance();
    if (row.text("ucard_id") != m_card->ucardId) cards->deleteItem(m_card->ucardId);
    CardBase::getInstance()->InsertUserCard({row});
    m_afterCard = CardBase::getInstance()->initCard(cards->findItem(row.text("ucard_id")));
    m_afterCard->release();
    flushAllValue();
}

bool TrainPopLayer::hasRisen() const {
    if (m_tabItem == TAB_STAR_UPGRADE) return m_afterCard->star != m_card->star;
    for (int slot = 0; slot < 3; ++slot) {
        const FrontCard::_Skill& skill = getSkill(m_afterCard, slot);
        if (skill.skillId > 0 && skill.level != getSkill(m_card, slot).level) return true;
    }
    return false;
}

// How it ends

/// The new values fly to the card, one after the other.
void TrainPopLayer::showUp() {
    if (m_changeIndex < m_changeLabels.size()) {
        Node* label = m_changeLabels[m_changeIndex++];
        label->runAction(
            Action::sequence({Action::wait(0.5f), Action::moveTo(0.4f, m_card->getPosition()), Action::removeSelf()}));
        label->runAction(
            Action::sequence({Action::scaleTo(0.2f, 1.2f), Action::wait(0.3f), Action::scaleTo(0.35f, 0.1f)}));
        return;
    }
    unschedule(&TrainPopLayer::showUp);
    showOutcome();
    scheduleOnce(&TrainPopLayer::levelUpOk, 1.2f);
}

void TrainPopLayer::showOutcome() {
    if (m_upFailed) {
        addChild(new LevelFail(m_queenFragments, m_powerFragments), 300);
        return waitPlayAudio("audio/train/lose.mp3", 0.8f);
    }
    auto* light = new Effects;
    light->initEffect("uplight", m_card->getPosition().x - 10, m_card->getPosition().y + 4);
    m_infomationPanel->addChild(light, 45);
    light->RunActionByPoint(0.5f);
    light->setScale(2.15f, 2);
    light->setOpacity(200);
    light->setColor(BaseInfo::colorYellow);
    waitPlayAudio("audio/train/win.mp3", 0.8f);
}

void TrainPopLayer::levelUpOk() {
    if (baseInfo.guideStep > 0)
        if (Node* screen = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag))
            if (auto* guide = dynamic_cast<GuideLayer*>(screen->getChildByTag(GuideLayer::Tag))) guide->runCurStep(0);
    keepAfterCard(true);
    reload();
    NoTouchLayer::hide();
    showTasks();
}

/// Puts the trained card in the place of the old one, wherever cards are listed.
void TrainPopLayer::keepAfterCard(bool scrollTo) {
    CardSelect::removeCard(m_card->ucardId);
    CardSelect::addCard(m_afterCard, scrollTo);
    if (baseInfo.headCardId == m_card->cardId) baseInfo.headCardId = m_afterCard->cardId;
}

/// The material list stays where it was scrolled to.
void TrainPopLayer::reload() {
    const float offset = m_mcardView ? m_mcardView->getContentOffset().y : 0;
    CardSelect::setCurrentCard(m_afterCard->ucardId);
    cardClick(m_afterCard->ucardId);
    if (!m_mcardView) return;
    const float top = m_mcardView->minContainerOffset().y;
    m_mcardView->setContentOffset({0, std::clamp(offset, top, std::max(top, 0.f))}, false);
}

void TrainPopLayer::showTasks() {
    if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
}

// The same material several times

void TrainPopLayer::getSelectCountCallback(int count) {
    if (count <= 0) return;
    m_batchIds.resize(std::min(m_batchIds.size(), size_t(count)));
    m_batchDone = 0;
    m_batchRunning = true;
    NoTouchLayer::show();
    upNext();
}

void TrainPopLayer::upNext() {
    if (m_batchDone == m_batchIds.size()) return finishBatch();
    m_mcardIds = {m_batchIds[m_batchDone]};
    if (!upCard()) finishBatch();
}

/// It has succeeded if any of the cards has helped.
void TrainPopLayer::finishBatch() {
    m_batchRunning = false;
    NoTouchLayer::hide();
    if (m_batchDone == 0) return;
    showOutcome();
    reload();
    CardSelect::setScrollCard(m_afterCard->ucardId);
}
