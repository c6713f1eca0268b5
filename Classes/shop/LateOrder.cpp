#include "shop/LateOrder.h"

#include <utility>

#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "shop/ShopService.h"

static constexpr float LookInterval = 10;

void LateOrder::follow(const std::string& orderId) {
    BasicScene* scene = FactorManage::getScene();
    if (scene && !FactorManage::isAtTitle()) scene->addChild(new LateOrder(orderId));
}

LateOrder::LateOrder(std::string orderId) : orderId(std::move(orderId)) {
    handOver();  // its scene may never come to be shown
}

LateOrder::~LateOrder() {
    if (!hasArrived) Director::get().postToUiThread([orderId = orderId] { follow(orderId); });
}

void LateOrder::onEnter() {
    BaseLayer::onEnter();
    schedule(&LateOrder::look, LookInterval);
}

/// Not while he spends: what the answer tells he has left would be lessened once more.
void LateOrder::look() {
    if (ServiceBase::isChanging()) return;
    ask(Asker::Watcher, &LateOrder::heard, &ShopService::getDataByOrder, orderId);
}

void LateOrder::heard() {
    hasArrived = ShopService::errorCode == 0 && ShopService::nResult != 0;
    if (hasArrived) removeFromParent();
}
