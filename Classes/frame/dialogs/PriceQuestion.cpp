#include "frame/dialogs/PriceQuestion.h"

#include <functional>
#include <utility>

#include "data/ConsumeBase.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/ConsumeService.h"
#include "login/LoginService.h"

void askToPay(const std::string& question, int price, Currency currency, Callback<Node*> agreed, int z) {
    BasicScene* scene = FactorManage::getScene();
    if (!scene) return;
    auto* box =
        new CustomConfirmBoxMoney(question, getDictText(baseInfo.textDict, "OperationCost"), price, currency, -173);
    box->setConsumeCallback(agreed);
    box->setPosition(568, 320);
    scene->addChild(box, z);
}

namespace {

void nameNextPrice(Consumption kind, Callback<Node*> agreed, int z) {
    const int step = ConsumeService::getBought(kind) + 1;
    const FieldMap offer = ConsumeBase().getData(int(kind), intToString(step));
    if (offer.text("cost").empty()) return ErrorManage::showErrorMsg(errors::NoMorePurchases);
    askToPay(offer.text("description"), offer.number("cost"), Currency::Money, agreed, z);
}

/// Asks what he has bought so far.
class Learner : public BaseLayer {
public:
    explicit Learner(std::function<void()> next) : next(std::move(next)) { handOver(); }
    void begin() { ask(Asker::Player, &Learner::heard, &LoginService::renewLogin); }

private:
    void heard() {
        removeFromParent();
        if (!ErrorManage::reportError(LoginService::errorCode)) next();
    }

    std::function<void()> next;
};

}  // namespace

void askToBuy(Consumption kind, Callback<Node*> agreed, int z) {
    BasicScene* scene = FactorManage::getScene();
    if (!scene || !baseInfo.unknown.contains(Belonging::Values)) return nameNextPrice(kind, agreed, z);
    auto* learner = new Learner([=] { nameNextPrice(kind, agreed, z); });
    scene->addChild(learner);
    learner->begin();
}
