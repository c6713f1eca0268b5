// How the screens ask the server: each question from the moment it is asked until it is heard.

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "login/LearningLayer.h"
#include "login/SessionLayer.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int OverlayTag = 2000;
constexpr float LongestWait = 8;
constexpr float RepeatAfter = 5;

using Asker = BaseLayer::Asker;

struct Question {
    enum State {
        Due,       ///< starts as soon as it can
        Asked,     ///< on its way, or answered and not yet read
        Unheard,   ///< waits for a renewed session, and is due then
        Repeated,  ///< has failed, and is due again in a while
    };

    Weak<BaseLayer> layer;
    Asker asker;
    Method<void*> callback;
    ServiceBase* service;
    /// None where the layer has started it by itself.
    std::function<bool()> request;
    State state = Due;
    void* argument = nullptr;
    /// A missing answer is no news to the screen: it has heard of one, or looks again by itself.
    bool isQuiet = false;
    /// Has been made again after a renewal.
    bool isRenewed = false;
    /// How it ends without being asked.
    int failure = 0;
    /// He has agreed to it, or it was offered to him, while that was in doubt.
    int lostPurchase =
        baseInfo.isInDoubt() || !LearningLayer::oldOffer ? baseInfo.lostPurchase : LearningLayer::oldPurchase;
    float seconds = 0;

    void enter(State next) {
        state = next;
        seconds = 0;
    }
    bool isPlayers() const { return asker == Asker::Player || asker == Asker::Speaker; }
    bool isUnseen() const { return isQuiet || asker == Asker::Watcher; }
    bool covers() const { return asker == Asker::Player || (asker == Asker::Screen && !isQuiet && state != Due); }
};

using Held = std::shared_ptr<Question>;

/// The player's come first.
std::vector<Held>& questions = *new std::vector<Held>;

/// A scene that fades out still runs, but what it asked or covered now would be the next one's.
bool isOnCurrentScene(const Node* node) {
    while (node && node->getParent()) node = node->getParent();
    return node && node == FactorManage::getScene();
}

Node* findCover() {
    const BasicScene* scene = FactorManage::getScene();
    return scene ? scene->getChildByTag(OverlayTag) : nullptr;
}

bool isCoverNeeded() {
    return std::ranges::any_of(
        questions, [](const Held& question) { return question->covers() && isOnCurrentScene(question->layer); });
}

/// Not what a screen has covered by hand.
bool isCovering = false;

void updateCover() {
    if (isCoverNeeded())
        BaseLayer::showLoad();
    else if (std::exchange(isCovering, false))
        BaseLayer::hideLoad();
}

template <class Fits>
void drop(const Fits& fits) {
    std::erase_if(questions, [&](const Held& question) {
        if (!fits(*question)) return false;
        if (question->state == Question::Asked) question->service->giveUp();
        return true;
    });
}

/// What the player does not wait for makes way for what he waits for.
bool isFreeFor(const Question& asking) {
    for (const Held& question : questions) {
        if (question->service != asking.service || question->state != Question::Asked) continue;
        if (!question->isUnseen() || asking.isUnseen() || !asking.service->getRun()) return false;
        question->service->setRun(false);
        question->enter(Question::Due);
    }
    return !asking.service->getRun();
}

/// What he has open on the screen is about what it shows now. So is a lesson. A message is only there to be read.
bool mayChange(const Question& question) {
    const auto isNothing = [](const Node* cover) {
        return cover->isWait() || dynamic_cast<const CustomMessageBox*>(cover);
    };
    if (question.asker != Asker::Screen || !question.isQuiet) return true;
    return !GuideLayer::isOpen() && Director::get().getTouches().canReach(question.layer, isNothing);
}

bool isRenewal(const Question& question) {
    return dynamic_cast<const SessionLayer*>(question.layer.get());
}

/// False while the game has to learn first what has become of a lost request.
bool begin(Question& question) {
    int failure = std::exchange(question.failure, 0);
    if (failure == 0) {
        ServiceBase::outdatedPurchase = question.lostPurchase;
        const bool hasStarted = question.request();
        ServiceBase::outdatedPurchase = 0;
        if (hasStarted) return true;
        failure = question.service->getRefusal();
        if (question.seconds == 0) FactorManage::getScene()->learn();
        if (failure == errors::NoReply && question.seconds < LongestWait) return false;
        if (failure == errors::Settled) LearningLayer::oldOffer = nullptr;  // he looks again
    }
    question.service->setErrorCode(failure != 0 ? failure : errors::NotStarted);
    return true;
}

void start(Question& question) {
    if (!isOnCurrentScene(question.layer)) return;
    if (FactorManage::getScene()->isRenewing() && !isRenewal(question)) return question.enter(Question::Unheard);
    if (mayChange(question) && isFreeFor(question) && begin(question)) question.enter(Question::Asked);
}

void hear(const Held& question) {
    const bool isMissing = question->service->getErrorCode() == errors::NoReply;
    const bool isKnown = isMissing && question->isQuiet;
    const bool wasUnseen = std::exchange(BaseLayer::isUnseen, question->isUnseen());
    if (isMissing && !question->isPlayers()) {
        question->enter(Question::Repeated);
        question->isQuiet = true;
        question->isRenewed = false;
    } else {
        std::erase(questions, question);
    }
    // Out of the way, though the method may need it again at once.
    Node* cover = findCover();
    if (cover && isCovering && !isCoverNeeded()) cover->setVisible(false);
    const Ref<BaseLayer> layer(question->layer);
    if (!isKnown) question->callback(layer, question->argument);
    BaseLayer::isUnseen = wasUnseen;
}

void read(const Held& question) {
    if (!mayChange(*question)) return question->enter(Question::Due);
    const bool isUnheard = question->service->getErrorCode() == errors::SessionLost && !question->isRenewed;
    const bool canBeRepeated = question->request && !FactorManage::isAtTitle() && !isRenewal(*question);
    if (!isUnheard || !canBeRepeated || !isOnCurrentScene(question->layer)) return hear(question);
    question->isRenewed = true;
    question->enter(Question::Unheard);
    FactorManage::getScene()->renewSession();
}

void follow(const Held& question, float seconds) {
    if (!question->layer || question->layer->entering) return;
    question->seconds += seconds;
    if (question->state == Question::Asked) {
        if (question->service->getRun() && question->seconds > LongestWait) {
            question->service->giveUp();
            hear(question);
        } else if (!question->service->getRun() && question->service->getUsed()) {
            read(question);
        }
    } else if (question->state == Question::Unheard) {
        if (!isOnCurrentScene(question->layer) || FactorManage::getScene()->isRenewing()) return;
        question->failure = SessionLayer::errorCode;
        question->enter(Question::Due);
    } else if (question->state == Question::Repeated && question->seconds > RepeatAfter) {
        question->enter(Question::Due);
    }
}

class Poll : public Object {
public:
    void look(float seconds) {
        std::erase_if(questions, [](const Held& question) { return !question->layer; });
        for (const Held& question : std::vector(questions))
            if (std::ranges::count(questions, question)) follow(question, seconds);
        for (const Held& question : std::vector(questions))
            if (question->state == Question::Due) start(*question);
        updateCover();
        if (questions.empty()) Director::get().unschedule(this, &Poll::look);
    }
};

void add(Question question) {
    static Poll& poll = *new Poll;
    const auto firstOther = std::ranges::find_if_not(questions, [](const Held& each) { return each->isPlayers(); });
    const Held held = std::make_shared<Question>(std::move(question));
    questions.insert(held->isPlayers() ? firstOther : questions.end(), held);
    if (held->state == Question::Due) start(*held);
    updateCover();
    if (!Director::get().isScheduled(&poll, &Poll::look))
        Director::get().scheduleRealTime(&poll, &Poll::look, ServiceBase::PollInterval);
}

}  // namespace

void BaseLayer::ask(Asker asker, Method<void*> callback, ServiceBase* service, std::function<bool()> request) {
    if (closed) return;
    if (asker == Asker::Screen || asker == Asker::Watcher)
        drop([=, this](const Question& question) {
            const bool isOpen = question.state != Question::Asked || question.isQuiet;
            return isOpen && question.layer == this && question.service == service && !question.isPlayers();
        });
    add({.layer = this,
         .asker = asker,
         .callback = callback,
         .service = service,
         .request = std::move(request),
         .isQuiet = isUnseen && (asker == Asker::Screen || asker == Asker::Watcher)});
}

void BaseLayer::tellUnseen(const std::string& notice) {
    const bool wasUnseen = std::exchange(isUnseen, true);
    notices::post(notice);
    isUnseen = wasUnseen;
}

bool BaseLayer::startCheckState(Method<void*> callback, void* argument, ServiceBase* service, bool showLoading) {
    std::erase_if(questions, [this](const Held& question) { return question->layer == this && !question->request; });
    add({.layer = this,
         .asker = showLoading ? Asker::Player : Asker::Speaker,
         .callback = callback,
         .service = service,
         .request = nullptr,
         .state = Question::Asked,
         .argument = argument});
    return true;
}

bool BaseLayer::isPolling() const {
    return std::ranges::any_of(questions,
                               [this](const Held& question) { return question->layer == this && !question->isQuiet; });
}

bool BaseLayer::isPlayerWaiting() {
    return std::ranges::any_of(questions, [](const Held& question) {
        return question->asker == Asker::Player && isOnCurrentScene(question->layer);
    });
}

void BaseLayer::coverAnswers() {
    for (const Held& question : questions)
        if (question->layer == this) question->asker = Asker::Player;
    updateCover();
}

bool BaseLayer::isRead(const ServiceBase* service) {
    return std::ranges::none_of(questions, [=](const Held& question) {
        return question->service == service && question->state == Question::Asked;
    });
}

void BaseLayer::stopAsking() {
    drop([this](const Question& question) { return question.layer == this; });
}

void BaseLayer::showLoad() {
    isCovering = isCoverNeeded();
    BasicScene* scene = FactorManage::getScene();
    if (!scene) return;
    if (Node* cover = findCover()) {
        cover->setVisible(true);
        return static_cast<LoadingLayer*>(cover)->startAnew();
    }
    auto* overlay = new LoadingLayer;
    overlay->setPosition(568, 320);
    scene->addChild(overlay, OverlayTag, OverlayTag);
}

void BaseLayer::hideLoad() {
    BasicScene* scene = FactorManage::getScene();
    if (scene && !isCoverNeeded()) scene->removeChildByTag(OverlayTag);
}

bool BaseLayer::isLoading() {
    const Node* cover = findCover();
    return cover && cover->isVisible();
}
