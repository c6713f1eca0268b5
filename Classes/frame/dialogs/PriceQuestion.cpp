/*
 * Opens the payment question in the running scene, for a given price or for the next step of an
 * extra, whose text and cost are looked up first.
 */
#include "frame/dialogs/PriceQuestion.h"

#include "data/ConsumeBase.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/ConsumeService.h"

void askToPay(const std::string& question, int price, Currency currency, Callback<Node*> agreed, int z) {
    BasicScene* scene = FactorManage::getScene();
    // Without a running scene nothing opens, and the callback hears nothing.
    if (!scene) return;
    auto* box =
        new CustomConfirmBoxMoney(question, getDictText(baseInfo.textDict, "OperationCost"), price, currency, -173);
    box->setConsumeCallback(agreed);
    box->setPosition(568, 320);
    scene->addChild(box, z);
}

void askToBuy(Consumption kind, Callback<Node*> agreed, int z) {
    // Steps count from 1: after two purchases the offer of step 3 is looked up.
    const int step = ConsumeService::getBought(kind) + 1;
    const FieldMap offer = ConsumeBase().getData(int(kind), intToString(step));
    // An empty cost marks a step that has no offer.
    if (offer.text("cost").empty()) return ErrorManage::showErrorMsg(errors::NoMorePurchases);
    askToPay(offer.text("description"), offer.number("cost"), Currency::Money, agreed, z);
}
