/*
 * Starts the sample scene with music at a design size of 1136 by 640 and 30 frames a second, and
 * halts both frames and music while in the background.
 */
#include "SampleApplication.h"

#include "SampleScene.h"
#include "engine/base/Sound.h"
#include "engine/stage/Director.h"

void SampleApplication::onLaunch() {
    Director::get().setDesignSize({1136, 640});
    Director::get().setFrameInterval(1.0 / 30);
    Director::get().replaceScene(SampleScene::create());
    sound::playMusic("audio/city/01.mp3", true);
}

void SampleApplication::onBackground() {
    Director::get().stopFrames();
    sound::pauseMusic();
}

void SampleApplication::onForeground() {
    Director::get().startFrames();
    sound::resumeMusic();
}
