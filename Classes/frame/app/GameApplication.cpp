/*
 * Sets up the engine, the analytics and the data at launch, then opens the first screen. Going to
 * the background and coming back are handled as a pair: what the one pauses, the other resumes.
 * All three steps hold the frame lock, which is the mutex of baseInfo, so they do not run in the
 * middle of a frame.
 */
#include "frame/app/GameApplication.h"

#include "data/DatabaseFiles.h"
#include "engine/base/Clock.h"
#include "engine/base/Sound.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "login/BaseSdk.h"
#include "platform/MobClickCpp.h"

namespace {

constexpr double FrameInterval = 1.0 / 30;

/// Hands each frame to the analytics library.
class AnalyticsLoop : public Object {
public:
    void tick(float seconds) { umeng::MobClickCpp::mainloop(seconds); }
};

void startAnalytics() {
    // Static, so the object lives on after this function while the director calls its tick.
    static Ref<AnalyticsLoop> loop = make<AnalyticsLoop>();
    Director::get().schedule(loop, &AnalyticsLoop::tick);
    umeng::MobClickCpp::doNotCallItFromYourCode(getPlistText("settings.plist", "analyticsAppKey"),
                                                getPlistText("settings.plist", "analyticsChannel"));
}

}  // namespace

GameApplication::~GameApplication() {
    sound::close();
}

void GameApplication::onLaunch() {
    Director& director = Director::get();
    director.setFrameInterval(FrameInterval);
    director.setDesignSize({1136, 640});
    // Has to come before lockFrame, so that the rest of the launch holds this very mutex.
    director.setFrameLock(&baseInfo.mutex);
    const auto lock = director.lockFrame();
    startAnalytics();
    baseInfo.setStartValues();
    installDatabases();
    for (const char* track : {"battle/01", "battle/02", "battle/03", "battle/04", "city/01", "world/01"})
        sound::preloadMusic(std::string("audio/") + track + ".mp3");
    BaseSdk::loadSDK();
    // Comes last, because the first screen needs the start values and databases from above.
    Login();
}

void GameApplication::InnerLogin() {
    // As this is the first switch of all, the scene is tagged Login but filled with the title by
    // FactorManage.
    FactorManage::switchScene(NextScene::Login);
}

void GameApplication::onBackground() {
    const auto lock = Director::get().lockFrame();
    umeng::MobClickCpp::applicationDidEnterBackground();
    // Noted on leaving, so that the length of the absence can be told later.
    baseInfo.awaySince = clockSeconds();
    writeFromMemory();
    Director::get().pause();
    Director::get().stopFrames();
    // Music that is switched off is neither paused here nor resumed later; effects are handled
    // regardless of that setting.
    if (SoundManager::getInstance()->musicOn) sound::pauseMusic();
    sound::pauseEffects();
}

void GameApplication::onForeground() {
    const auto lock = Director::get().lockFrame();
    Director::get().resume();
    Director::get().startFrames();
    if (SoundManager::getInstance()->musicOn) sound::resumeMusic();
    sound::resumeEffects();
    // There may be no current scene. The reload comes after the director and its frames are
    // running again.
    if (BasicScene* scene = FactorManage::getScene()) scene->reloadScene();
    umeng::MobClickCpp::applicationWillEnterForeground();
}
