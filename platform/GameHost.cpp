/*
 * Turns the surface's events into calls on the game. A finger's touch lives in `fingers` from its
 * landing until it is lifted or cancelled, and that map decides whether later events for its id
 * count. Going to the background empties the map and blocks new fingers until comeBack, and
 * `inBackground` makes a repeated call of either do nothing.
 */
#include "platform/GameHost.h"

#include "engine/base/Sound.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Director.h"

bool GameHost::open(int width, int height) {
    // A failure leaves the sound closed and the game unlaunched.
    if (!openScreen(width, height)) return false;
    sound::open();
    application.onLaunch();
    return true;
}

bool GameHost::openScreen(int width, int height) {
    return screen::open("Velmora", width, height);
}

void GameHost::close() {
    fingers.clear();
    Director::get().clear();
    sound::close();
    screen::close();
}

void GameHost::fingerDown(int id, Point pixel) {
    fingerCancelled(id);
    const Point point = screen::toDesign(pixel.x, pixel.y);
    // Checked after the cancelling, so a press in a black bar still ends an older touch of that
    // id.
    if (inBackground || !Rect(Point(), Director::get().getDesignSize()).contains(point)) return;
    fingers[id] = Touch::create(id, point);
    Director::get().getTouches().began(fingers[id]);
}

void GameHost::fingerMoved(int id, Point pixel) {
    const auto finger = fingers.find(id);
    if (finger == fingers.end()) return;
    finger->second->moveTo(screen::toDesign(pixel.x, pixel.y));
    Director::get().getTouches().moved(finger->second);
}

void GameHost::fingerUp(int id, Point pixel) {
    // Taken out of the map before the game hears of it, so whatever the game does in response
    // finds this finger no longer down.
    const Ref<Touch> touch = takeFinger(id);
    if (!touch) return;
    touch->moveTo(screen::toDesign(pixel.x, pixel.y));
    Director::get().getTouches().ended(touch);
}

void GameHost::fingerCancelled(int id) {
    if (const Ref<Touch> touch = takeFinger(id)) Director::get().getTouches().cancelled(touch);
}

void GameHost::goToBackground() {
    if (inBackground) return;
    while (!fingers.empty()) fingerCancelled(fingers.begin()->first);
    inBackground = true;
    application.onBackground();
}

void GameHost::comeBack() {
    if (!inBackground) return;
    inBackground = false;
    application.onForeground();
}

Ref<Touch> GameHost::takeFinger(int id) {
    // For an unknown id extract gives an empty handle, hence the null.
    const auto finger = fingers.extract(id);
    return finger ? finger.mapped() : Ref<Touch>();
}
