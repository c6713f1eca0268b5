/*
 * Ties a screen's reload to the late-answer notice through a child node, which listens only
 * between entering and leaving the stage and passes the notice on unless the screen has closed.
 */
#include "frame/screens/LateAnswer.h"

#include "engine/base/Notices.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicPopLayer.h"

void LateAnswer::follow(BasicPopLayer* screen, Method<Object*> reload) {
    auto* answer = make<LateAnswer>();
    answer->screen = screen;
    answer->reload = reload;
    screen->addChild(answer);
}

void LateAnswer::onEnter() {
    Node::onEnter();
    notices::observe(this, &LateAnswer::hear, ServiceBase::LateNotice);
}

void LateAnswer::onExit() {
    Node::onExit();
    notices::stopObserving(this, ServiceBase::LateNotice);
}

void LateAnswer::hear() {
    if (!screen->closed) reload(screen, nullptr);
}
