// The title comes alive: the game's name flies in, the sword falls, and a fireball opens the channel's sign-in.

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/FireParticle.h"
#include "login/LoginLayer.h"

namespace {

constexpr int PreloaderTag = 188;

// The "0000" is a fixed prefix and not padding to a fixed width, so frame 6 is "00006.png" but
// frame 24 of "breakcloth/front" is "000024.png". The picture files must be named the same way.
void addFrames(std::vector<std::string>& files, const std::string& effect, int last) {
    for (int i = 1; i <= last; ++i) files.push_back("effects/" + effect + "/0000" + intToString(i) + ".png");
}

/// Pictures that most screens show, so that none of them stutters.
std::vector<std::string> listSharedPictures() {
    std::vector<std::string> files = {
        "common/return.png",     "common/area.png",        "common/001.png",        "common/002.png",
        "common/003.png",        "common/005.png",         "common/006.png",        "common/007.png",
        "common/reel.png",       "common/cardbg.jpg",      "common/rank1.png",      "common/rank2.png",
        "common/rank3.png",      "common/rank4.png",       "battle/red.png",        "cards/blankcard.png",
        "cards/headborder.png",  "cards/headborder1.png",  "cards/headborder2.png", "cards/headborder3.png",
        "cards/headborder4.png", "cards/selectcard.png",   "cards/show.png",        "cards/area/1/open1.png",
        "cards/area/1/star.png", "cards/area/2/open1.png", "cards/area/2/star.png", "cards/area/3/open1.png",
        "cards/area/3/star.png", "cards/area/4/open1.png", "cards/area/4/star.png", "cards/area/star.png",
        "bg/blank.png",          "number/red.png",         "number/green.png",      "number/blue.png",
        "number/yellow.png",     "worldrank/first.png",    "worldrank/second.png",  "worldrank/third.png",
        "guild/createbg.png",
    };
    addFrames(files, "attack/start", 6);
    addFrames(files, "attack/nomove", 3);
    addFrames(files, "attack8/start", 6);
    addFrames(files, "attack8/nomove", 5);
    addFrames(files, "breakcloth/front", 24);
    addFrames(files, "breakcloth/back", 9);
    return files;
}

// Hands back whatever addImageSprite gave, which may be null. The action is then not run, and
// callers that go on to change the sprite test the result first.
Sprite* addMoving(Node* parent, const std::string& picture, int z, Point from, Action* action) {
    Sprite* sprite = addImageSprite(parent, picture, from, z, true);
    if (sprite) sprite->runAction(action);
    return sprite;
}

// The landing time is the sum of both numbers: the sword waits 0.5 s and falls for 0.15 s, so it
// arrives at 0.65 s.
Action* fly(float after, float seconds, Point to) {
    return Action::sequence({Action::wait(after), Action::moveTo(seconds, to)});
}

}  // namespace

void LoginLayer::imageLoad() {
    // The layer gets a tag of its own and lies at 210, above all that waitInit adds later.
    addChild(new LoadingLayer(listSharedPictures()), 210, PreloaderTag);
    schedule(&LoginLayer::waitInit, 0.2f);
}

// Polled every 0.2 s until imagesLoaded is 1. Setting it to 2 and stopping the timer makes the
// show start once; otherwise the next tick could add all the sprites again.
void LoginLayer::waitInit() {
    if (baseInfo.imagesLoaded != 1) return;
    baseInfo.imagesLoaded = 2;
    unschedule(&LoginLayer::waitInit);

    addMoving(this, "login/name1.png", 12, {-822, 120}, fly(0.2f, 0.16f, {236, 142}));
    addMoving(this, "login/name2.png", 12, {192, -400}, fly(0.2f, 0.2f, {192, 27}));
    addMoving(this, "login/sword.png", 11, {403, 520}, fly(0.5f, 0.15f, {403, 101}));
    Action* appear = Action::sequence({Action::wait(0.3f), Action::show(), Action::fadeIn(0.3f)});
    // Hidden at first, since the action waits 0.3 s before it shows the picture and fades it in,
    // done at 0.6 s.
    if (Sprite* backing = addMoving(this, "login/nameback.png", 10, {245, 96}, appear)) backing->setVisible(false);
    // Timed around the sword's landing at 0.65 s: the flash starts at 0.58 s, is brightest at 0.68
    // s and has removed itself after 0.78 s.
    Action* flash = Action::sequence(
        {Action::wait(0.58f), Action::fadeTo(0.1f, 150), Action::fadeTo(0.1f, 0), Action::removeSelf()});
    if (Sprite* white = addMoving(this, "effects/white.png", 20, {0, 0}, flash)) {
        white->setScale(17.75f, 10);
        // Without this the white picture would cover the title during the wait before the flash.
        white->setOpacity(0);
    }
    rainParticle();
    scheduleOnce(&LoginLayer::playSwordEffect, 0.56f);
}

void LoginLayer::rainParticle() {
    Particles* rain = Particles::rain();
    rain->setPosition(100, 320);
    // Matches the two values below: 4 drops a second that live 2.5 s on average make about 10 at a
    // time.
    rain->count = 10;
    rain->life = 2.5f;
    rain->lifeVariance = 0.5f;
    rain->emission = 4;
    rain->startSize = 10;
    rain->startSizeVariance = 20;
    rain->startColor = rain->endColor = {1, 1, 1, 1};
    addChild(rain);
}

void LoginLayer::playSwordEffect() {
    // A missing fireball is skipped; the sound and the sign-in below do not depend on it.
    if (Particles* fireball = FireParticle::create("particleplist/fireball.plist")) {
        fireball->setPosition(-264, 8);
        addChild(fireball, 10);
    }
    SoundManager::getInstance()->playAudio(SwordSound);
    // Who has just signed up is creating a character by now.
    if (!startPressed && !outdated && !createPanel->isVisible()) openSignIn();
}
