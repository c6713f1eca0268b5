/*
 * Hands the shared chat window to a screen and polls on its behalf through a timer on a small
 * child node.
 */
#include "home/ChatCheck.h"

#include "home/ChatWith.h"

namespace {

constexpr float FirstCheck = 10;
constexpr float CheckInterval = 600;

}  // namespace

ChatCheck* ChatCheck::addTo(Node* screen, int z, Node* button) {
    ChatWith::getInstance()->moveTo(screen, z, button);
    auto* check = new ChatCheck;
    check->autorelease();
    check->schedule(&ChatCheck::chatwith_schedulecallback, FirstCheck);
    screen->addChild(check);
    return check;
}

void ChatCheck::open() {
    ChatWith::getInstance()->open();
}

void ChatCheck::chatwith_schedulecallback() {
    schedule(&ChatCheck::chatwith_schedulecallback, CheckInterval);
    ChatWith* chat = ChatWith::getInstance();
    // An open window polls by its own timer, so only a hidden one is asked here.
    if (!chat->isVisible()) chat->chatwithtimer();
}
