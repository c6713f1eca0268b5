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
#include "login/SessionLayer.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int OverlayTag = 2000;
constexpr float LongestWait = 8;
constexpr float RepeatAfter = 5;
constexpr float RepeatUnsentAfter = 0.5f;
constexpr float LongestUnsent = 5;

using Asker = BaseLayer::Asker;

struct Question {
    enum State {
        Due,       ///< starts as soon as it can
        Asked,     ///< on its way, or answered and not yet read
        Unheard,   ///< waits for a renewed session, and is due then
        Repeated,  ///< has failed, and is due again in a while; soon, if nobody has heard of that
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
    /// The screen has heard of one, and has nothing to show before. A lesson on it waits for that, too.
    bool isOwed = false;
    /// Renewals that it can still wait for. One that was answered is the last, and so is one without a line.
    int renewals = 2;
    /// How it ends without being asked.
    int failure = 0;
    /// The game has to learn something first. What comes unseen goes on meanwhile.
    bool isHeldBack = false;
    float seconds = 0;
    /// Since it was first asked, as long as it has not left the phone.
    float unsentSeconds = 0;

    void enter(State next) {
        state = next;
        seconds = 0;
        isHeldBack = false;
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

/// He has waited in vain for a line, and the server has not answered since.
bool isLineMissing = false;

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

/// What the player does not wait for makes way for what he waits for. What he has asked keeps its order.
bool isFreeFor(const Question& asking) {
    for (const Held& question : questions) {
        if (question->service != asking.service || question->isHeldBack) continue;
        const bool isAhead = asking.isUnseen() || question->state == Question::Repeated;
        if (question->isPlayers() && isAhead && isOnCurrentScene(question->layer)) return false;
        if (question->state != Question::Asked) continue;
        if (!question->isUnseen() || asking.isUnseen() || asking.isHeldBack || !asking.service->getRun()) return false;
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
    return (question.isOwed || !GuideLayer::isOpen()) &&
           Director::get().getTouches().canReach(question.layer, isNothing);
}

bool isRenewal(const Question& question) {
    return dynamic_cast<const SessionLayer*>(question.layer.get());
}

/// Not while the game has to learn first what has become of a lost request.
void begin(Question& question) {
    question.isHeldBack = true;
    const bool isLearning = !baseInfo.unknown.empty() && question.seconds < LongestWait;
    if (question.failure == 0) {
        if (GuideLayer::isOpen() && !baseInfo.isInDoubt()) baseInfo.lostPurchase = 0;  // a lesson asks for what is new
        if (question.request()) return question.enter(Question::Asked);
        if (question.seconds == 0) FactorManage::getScene()->learn();
        if (question.service->getRefusal() == errors::NoReply && isLearning) return;
        question.failure = question.service->getRefusal();
    }
    // He is told to look again when there is something to see.
    if (question.failure == errors::Settled && baseInfo.lostPurchase != 0 && isLearning) return;
    question.service->setErrorCode(question.failure);
    question.enter(Question::Asked);
}

void start(Question& question) {
    if (!isOnCurrentScene(question.layer)) return;
    const bool waits = question.failure == 0 && !isRenewal(question);
    if (waits && FactorManage::getScene()->isRenewing()) return question.enter(Question::Unheard);
    if (mayChange(question) && isFreeFor(question)) begin(question);
}

void hear(const Held& question) {
    const bool isMissing = question->service->getErrorCode() == errors::NoReply;
    const bool isKnown = isMissing && question->isQuiet;
    const bool wasUnseen = std::exchange(BaseLayer::isUnseen, question->isUnseen());
    BaseLayer::comesAgain = isMissing && !question->isPlayers();
    if (BaseLayer::comesAgain) {
        question->enter(Question::Repeated);
        question->isOwed |= !question->isQuiet;
        question->isQuiet = true;
        question->renewals = 2;
        question->failure = 0;
    } else {
        std::erase(questions, question);
    }
    // Out of the way, though the method may need it again at once.
    Node* cover = findCover();
    if (cover && isCovering && !isCoverNeeded()) cover->setVisible(false);
    const Ref<BaseLayer> layer(question->layer);
    if (!isKnown) question->callback(layer, question->argument);
    BaseLayer::isUnseen = wasUnseen;
    BaseLayer::comesAgain = false;
}

/// What never left the phone is asked again before anybody hears of it. He waits for a line once, and then hears at
/// once that there is none, until the server has answered again.
bool waitsForLine(Question& question) {
    if (question.isUnseen() || !question.service->isUnsent()) return false;
    question.unsentSeconds += question.seconds + RepeatUnsentAfter;
    if (!isLineMissing && question.unsentSeconds < LongestUnsent) return true;
    isLineMissing |= isCoverNeeded();
    return false;
}

void read(const Held& question) {
    if (!mayChange(*question)) return question->enter(Question::Due);
    const int code = question->service->getErrorCode();
    if (code != errors::NoReply && code != errors::SessionLost) isLineMissing = false;
    const bool isSettled = !question->request || question->failure != 0;
    if (isSettled || FactorManage::isAtTitle() || !isOnCurrentScene(question->layer)) return hear(question);
    if (code == errors::NoReply && waitsForLine(*question)) return question->enter(Question::Repeated);
    if (code != errors::SessionLost || question->renewals <= 0 || isRenewal(*question)) return hear(question);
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
        const bool isAnswered = SessionLayer::errorCode != errors::NoReply;
        question->renewals -= isAnswered || isLineMissing ? 2 : 1;
        if (question->renewals <= 0) question->failure = SessionLayer::errorCode;
        question->enter(Question::Due);
    } else if (question->state == Question::Repeated) {
        if (question->seconds > (question->isQuiet ? RepeatAfter : RepeatUnsentAfter)) question->enter(Question::Due);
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
