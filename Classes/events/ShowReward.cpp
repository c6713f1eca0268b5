#include "events/ShowReward.h"

#include <utility>

#include "cards/CardSelect.h"
#include "data/CardBase.h"
#include "engine/stage/Director.h"
#include "events/TaskFinish.h"
#include "events/TaskLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "tutorial/GuideLayer.h"

namespace {

/// Beneath the details of a card, which the card in a notice opens too.
constexpr int NoticeZ = 999;

/// Two tasks bring the material for a lesson in training. It leads there from the town, at once if that is here.
void offerLesson(int taskId) {
    if (taskId != 136 && taskId != 137) return;
    GuideLayer::offer(taskId == 136 ? GuideLayer::FirstStar : GuideLayer::Knighthood);
    if (FactorManage::isAt(NextScene::Main)) TaskLayer::setTaskAlert();
}

}  // namespace

ShowReward* ShowReward::create() {
    auto* queue = new ShowReward;
    queue->autorelease();
    queue->setTaskList();
    queue->insertCard();
    return queue;
}

void ShowReward::showReward() {
    Scene* scene = Director::get().getRunningScene();
    if (taskQueue.empty() || !scene || FactorManage::isAtTitle()) return;
    const int taskId = taskQueue.front().number("task_id");
    taskQueue.erase(taskQueue.begin());

    TaskFinish* notice = TaskFinish::create();
    notice->setTarget(this, &ShowReward::callBack);
    notice->setPosition(568, 320);
    notice->setData(taskId);
    scene->addChild(notice, NoticeZ);
    offerLesson(taskId);
}

void ShowReward::setTaskList() {
    taskQueue = std::exchange(ServiceBase::vmapTasklist, {});
    std::erase_if(taskQueue, [](const FieldMap& task) { return task.text("task_id").empty(); });
}

/// Every service that tells of new cards has booked them by now (cards/CardBooking.h), so there is nothing left to do.
void ShowReward::insertCard() {
    const std::string userId = baseInfo.gameUserInfo.text("user_id");
    for (const FieldMap& card : std::exchange(ServiceBase::vmapUCardlist, {}))
        if (!baseInfo.userCards.contains(card.text("ucardid")))
            CardSelect::addCard(
                CardBase::getInstance()->InsertUserCard(userId, card.text("cardid"), card.text("ucardid"), 0));
}
