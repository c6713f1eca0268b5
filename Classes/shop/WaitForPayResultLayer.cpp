/*
 * Shows a turning wheel with the given message 100 below the centre, after the base class has done
 * its own entry work.
 */
#include "shop/WaitForPayResultLayer.h"

#include "frame/helpers/LabelHelpers.h"

WaitForPayResultLayer::WaitForPayResultLayer(std::string message) : message(std::move(message)) {
    autorelease();
}

void WaitForPayResultLayer::onEntered() {
    NoTouchLayer::onEntered();
    addWheel(this, 50);
    StrokeLabel* label = createStrokeLabel(message, Color::White, 32, 2);
    label->setPosition(0, -100);
    addChild(label, -1);
}
