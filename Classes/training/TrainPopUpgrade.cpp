// The training itself: the request, the card that comes back, and how the player sees it.

#include <algorithm>
#include <utility>

#include "cards/CardSelect.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "events/ShowReward.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomBox.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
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
    // Whatever an earlier attempt left is cleared before the first return, so a refused attempt
    // leaves no old ids for callMeBack.
    m_mcardIds.clear();
    m_batchIds.clear();
    m_batchRunning = false;
    // Failure is the starting point. Only checkGoldUpgrade, or upCardOk with a risen card, clears
    // it, and nothing sets it again before the next attempt.
    m_upFailed = true;
    m_queenFragments = m_powerFragments = 0;
    if (m_tabItem == TAB_GOLD_UPGRADE) return goldUpgrade();

    const std::vector<const Material*> chosen = getSelectedMCards();
    if (chosen.empty()) return showTip("MCardIsEmpty");
    // A material can stand for several owned cards; only the first id of each chosen one is taken.
    for (const Material* material : chosen) m_mcardIds.push_back(material->ucardIds.front());
    const bool skill = m_tabItem == TAB_SKILL_UPGRADE;
    // A batch needs a single chosen material with more than one card. With one material of 5 ids,
    // callMeBack asks how many to use; two chosen materials go together in one request.
    if (skill && chosen.size() == 1 && chosen[0]->ucardIds.size() > 1) m_batchIds = chosen[0]->ucardIds;
    const bool valuable = std::ranges::any_of(
        chosen, [this](const auto* material) { return material->card->isValuable(m_card->colorLevel); });
    if (!valuable || (skill && chosen.size() > 1)) return callMeBack();
    auto* question = new CustomConfirmBox(getText("NoUpMsg"));
    question->m_delegate = this;
    addChild(question, 500);
}

// Without batch ids one request goes out at once. Otherwise the box asks for a number, and
// getSelectCountCallback starts the series.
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
    if (m_levelCount == 0) return showTip("MaxLevel");
    // Levels are paid with "exp", not with "game_gold": 4 levels at 1000 each need 4000.
    const int cost = m_levelCount * getLevelUpgradeGold();
    if (baseInfo.gameUserInfo.number("exp") < cost)
        return addChild(new CustomMessageBox(getText("mcardError4")), 10000);
    ask(Asker::Player, &TrainPopLayer::checkGoldUpgrade, &TrainService::goldUpgrade, m_card->ucardId, cost);
}

void TrainPopLayer::checkGoldUpgrade(void*) {
    if (TrainService::errorCode > 0) return ErrorManage::showErrorMsg(TrainService::errorCode);
    // Bought levels involve no chance, so an answer without an error is enough and hasRisen isn't
    // asked.
    m_upFailed = false;
    m_afterId = TrainService::result.text("ucard_id");
    // Touches stay blocked until levelUpOk has loaded the trained card.
    blockTouches(true);
    schedule(&TrainPopLayer::showUp, LevelPace);
}

// Stars and skills

bool TrainPopLayer::upCard() {
    // False means that no request went out and no answer will come, so upNext has to end the batch
    // itself.
    if (baseInfo.gameUserInfo.number("game_gold") < m_charge) {
        ErrorManage::showErrorMsg(NoGold);
        return false;
    }
    ask(Asker::Player, &TrainPopLayer::upCardOk, &TrainService::UpdateCard, m_card->ucardId, m_mcardIds, TrainForGood);
    return true;
}

void TrainPopLayer::upCardOk(void*) {
    if (TrainService::errorCode > 0) {
        ErrorManage::showErrorMsg(TrainService::errorCode);
        // An error stops the series. Without this call the touches would stay blocked, and the
        // cards trained before it would show no outcome.
        if (m_batchRunning) finishBatch();
        return;
    }
    m_afterId = TrainService::result.text("ucard_id");
    // The flag is only ever cleared here, so one card that helped makes a whole batch a success.
    // The fragments add up over the batch in the same way.
    if (hasRisen()) m_upFailed = false;
    m_queenFragments += TrainService::iResult["queen"];
    m_powerFragments += TrainService::iResult["power"];
    if (m_batchRunning) {
        ++m_batchDone;
        showTasks();
        // A batch skips the flying values; its outcome is shown once, by finishBatch.
        return scheduleOnce(&TrainPopLayer::upNext, BatchPace);
    }
    blockTouches(true);
    schedule(&TrainPopLayer::showUp, MaterialPace);
}

// Compares the booked card with m_card, so m_card must still hold the values from before the
// training.
bool TrainPopLayer::hasRisen() const {
    const FrontCard* after = findUserCard(m_afterId);
    if (!after) return false;
    // A new star or grade. The same card can bring it on the skill tab too.
    if (after->cardId != m_card->cardId) return true;
    // On the star tab only a new cardId counts as success.
    if (m_tabItem == TAB_STAR_UPGRADE) return false;
    for (int slot = 0; slot < 3; ++slot) {
        const FrontCard::_Skill& skill = getSkill(after, slot);
        // Empty slots are passed over. One slot whose level differs, say 4 instead of 3, is
        // enough.
        if (skill.skillId > 0 && skill.level != getSkill(m_card, slot).level) return true;
    }
    return false;
}

// How it ends

/// The new values fly to the card, one after the other.
void TrainPopLayer::showUp() {
    // Each scheduled call sends off one label, and the first call that finds none left ends the
    // run.
    if (m_changeIndex < m_changeLabels.size()) {
        Node* label = m_changeLabels[m_changeIndex++];
        label->runAction(
            Action::sequence({Action::wait(0.5f), Action::moveTo(0.4f, m_card->getPosition()), Action::removeSelf()}));
        // Runs beside the flight: the shrinking ends after 0.85 seconds, just before the label
        // removes itself at 0.9.
        label->runAction(
            Action::sequence({Action::scaleTo(0.2f, 1.2f), Action::wait(0.3f), Action::scaleTo(0.35f, 0.1f)}));
        return;
    }
    // Has to stop here, or the outcome would be shown again at every tick.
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
    reload();
    // Comes after reload, so no tap can start a training with the old card's values.
    blockTouches(false);
    showTasks();
}

/// The blocker lies on the scene, and would outlive the pop-up.
void TrainPopLayer::blockTouches(bool on) {
    // Repeated calls with the same value do nothing, which keeps show and hide in pairs.
    if (std::exchange(m_blocking, on) == on) return;
    if (on)
        NoTouchLayer::show();
    else
        NoTouchLayer::hide();
}

/// For a training whose answer came after it was given up. One that is waited for goes first, and shows all there is,
/// unless it is refused.
void TrainPopLayer::followCards() {
    if (!m_card) return;
    // Tries again every 0.1 seconds while a request is open or touches are blocked. If that
    // training succeeds, its reload cancels the wait.
    if (isPolling() || m_blocking) return scheduleOnce(&TrainPopLayer::followCards, LevelPace);
    if (findUserCard(m_card->ucardId)) {
        // Where the card itself has risen, the player chooses anew.
        const int level = m_card->level;
        // The count and the chosen ids are saved before cardClick loads the card anew, and put
        // back afterwards.
        const int chosenLevels = m_levelCount;
        const bool listed = !m_materials.empty();
        std::vector<std::vector<std::string>> chosen;
        for (const Material* material : getSelectedMCards()) chosen.push_back(material->ucardIds);
        // Passing a copy keeps the id valid even if cardClick replaces m_card.
        cardClick(std::string(m_card->ucardId));
        if (listed) chooseAgain(chosen);
        if (m_card->level == level) flushGoldUpgradeNumber(chosenLevels);
        return;
    }
    // Gone itself: nothing is material for it any more.
    removeMaterialCards();
    flushMaterial();
}

void TrainPopLayer::reload() {
    unschedule(&TrainPopLayer::followCards);
    // The next training costs something else, and may use up another card.
    Director::get().getTouches().changeMeaning();
    CardSelect::setCurrentCard(m_afterId);
    cardClick(m_afterId);
}

void TrainPopLayer::showTasks() {
    if (!ServiceBase::vmapTasklist.empty()) ShowReward::create()->showReward();
}

// The same material several times

void TrainPopLayer::getSelectCountCallback(int count) {
    if (count <= 0) return;
    // The batch can shrink but not grow: a count of 10 with 4 ids leaves 4, so no empty id is
    // sent.
    m_batchIds.resize(std::min(m_batchIds.size(), size_t(count)));
    m_batchDone = 0;
    // upCardOk reads this flag to choose between the next card and the closing animation.
    m_batchRunning = true;
    blockTouches(true);
    upNext();
}

void TrainPopLayer::upNext() {
    // Asked again before each card, so that none is used up once the skills can rise no further.
    const bool canLearn = UserCardInfo::getInstance()->canSkillUpgrade(m_card->ucardId);
    if (m_batchDone == m_batchIds.size() || !canLearn) return finishBatch();
    // m_batchDone counts the answered cards and is also the index of the next one.
    m_mcardIds = {m_batchIds[m_batchDone]};
    if (!upCard()) finishBatch();
}

/// It has succeeded if any of the cards has helped.
void TrainPopLayer::finishBatch() {
    m_batchRunning = false;
    blockTouches(false);
    // Nothing was trained, so there is no outcome to show and m_card stays as it is.
    if (m_batchDone == 0) return;
    showOutcome();
    reload();
}
