/*
 * Passes music and effects on to the engine if the player's switches allow it. The one instance
 * remembers which effects are loaded, so that they can be unloaded together, while the current
 * music is kept in baseInfo.
 */
#include "frame/helpers/SoundManager.h"

#include "engine/base/Sound.h"
#include "frame/session/BaseInfo.h"

namespace {

std::string skillAudio(const std::string& name) {
    return "audio/effect/" + name + ".mp3";
}

}  // namespace

SoundManager* SoundManager::getInstance() {
    static SoundManager manager;
    return &manager;
}

void SoundManager::playMusic(const std::string& file, bool loop) {
    if (!musicOn) return;
    if (sound::isMusicPlaying()) {
        // The name counts only while music plays, so after stopMusic the same file starts again.
        if (baseInfo.currentMusic == file) return;
        sound::stopMusic();
    }
    sound::playMusic(file, loop);
    baseInfo.currentMusic = file;
}

void SoundManager::stopMusic() {
    sound::stopMusic();
}

void SoundManager::loadAudio(const std::string& file) {
    // insert tells whether the name is new, so a file is preloaded once. With effects off it is
    // not even noted.
    if (effectOn && loadedEffects.insert(file).second) sound::preloadEffect(file);
}

void SoundManager::loadSkillAudio(const std::string& name) {
    loadAudio(skillAudio(name));
}

void SoundManager::playAudio(const std::string& file) {
    if (!effectOn) return;
    // Noted here as well, so that unLoadAllAudio also finds effects that were never preloaded.
    loadedEffects.insert(file);
    sound::playEffect(file);
}

void SoundManager::playSkillAudio(const std::string& name) {
    playAudio(skillAudio(name));
}

void SoundManager::unLoadAudio(const std::string& file) {
    if (!effectOn) return;
    loadedEffects.erase(file);
    sound::unloadEffect(file);
}

void SoundManager::unLoadAllAudio() {
    if (!effectOn) return;
    for (const std::string& file : loadedEffects) sound::unloadEffect(file);
    loadedEffects.clear();
}

void SoundManager::playWin() {
    if (!musicOn) return;
    sound::stopMusic();
    // Played directly, not through playAudio, which would obey effectOn.
    sound::playEffect("audio/battle/win.mp3");
}

void SoundManager::playLose() {
    if (!musicOn) return;
    sound::stopMusic();
    sound::playEffect("audio/battle/lose.mp3");
}
