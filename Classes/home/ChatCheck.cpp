#include "home/ChatCheck.h"

#include <algorithm>

#include "engine/stage/Action.h"
#include "home/ChatWith.h"
#include "home/ChatWithService.h"

namespace {

constexpr float FirstCheck = 10;
constexpr float CheckInterval = 600;
constexpr int PrivateLine = 5;

}  // namespace

ChatCheck* ChatCheck::addTo(Node* screen, int z, Node* button) {
    ChatWith::getInstance()->moveTo(screen, z);
    auto* check = new ChatCheck;
    check->autorelease();
    check->button = button;
    check->schedule(&ChatCheck::chatwith_schedulecallback, FirstCheck);
    screen->addChild(check);
    return check;
}

void ChatCheck::open() {
    if (button) {
        button->stopAllActions();
        button->runAction(Action::fadeTo(0.1f, 255));
    }
    ChatWith::getInstance()->open();
}

void ChatCheck::chatwith_schedulecallback() {
    schedule(&ChatCheck::chatwith_schedulecallback, CheckInterval);
    ChatWith* chat = ChatWith::getInstance();
    if (chat->isVisible()) return;
    auto isPrivate = [](const FieldMap& line) { return line.number("chatype") == PrivateLine; };
    if (!ChatWithService::bRun && std::ranges::any_of(ChatWithService::m_chatresult, isPrivate)) showTips();
    chat->chatwithtimer();
}

void ChatCheck::showTips() {
    if (!button) return;
    button->stopAllActions();
    button->runAction(Action::forever(Action::sequence({Action::fadeOut(0.5f), Action::fadeIn(0.5f)})));
}
