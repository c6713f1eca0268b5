#include "engine/base/Sound.h"

#include <SDL_mixer.h>

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace sound {

namespace {

constexpr int EffectsAtOnce = 32;

bool isOpen = false;
/// What is loaded, by path; null for a sound that cannot be loaded, so that it is looked for and reported once.
std::map<std::string, Mix_Music*> tracks;
std::map<std::string, Mix_Chunk*> effects;
std::string currentTrack;

template <class Loaded>
Loaded* find(std::map<std::string, Loaded*>& cache, const std::string& path, Loaded* (*load)(const char*)) {
    if (!isOpen) return nullptr;
    const auto known = cache.find(path);
    if (known != cache.end()) return known->second;
    Loaded* loaded = load(files::fullPath(path).c_str());
    if (!loaded) logLine("no sound %s: %s", path.c_str(), Mix_GetError());
    return cache[path] = loaded;
}

Mix_Music* findTrack(const std::string& path) {
    return find(tracks, path, Mix_LoadMUS);
}

Mix_Chunk* findEffect(const std::string& path) {
    return find<Mix_Chunk>(effects, path, [](const char* file) { return Mix_LoadWAV(file); });
}

}  // namespace

void playMusic(const std::string& path, bool loop) {
    stopMusic();
    if (Mix_Music* track = findTrack(path)) {
        Mix_PlayMusic(track, loop ? -1 : 1);
        currentTrack = path;
    }
}

void preloadMusic(const std::string& path) {
    findTrack(path);
}

void stopMusic() {
    if (currentTrack.empty()) return;
    Mix_HaltMusic();
    Mix_FreeMusic(tracks[currentTrack]);
    tracks.erase(currentTrack);
    currentTrack.clear();
}

void pauseMusic() {
    if (isOpen) Mix_PauseMusic();
}

void resumeMusic() {
    if (isOpen) Mix_ResumeMusic();
}

bool isMusicPlaying() {
    return isOpen && Mix_PlayingMusic();
}

void playEffect(const std::string& path) {
    if (Mix_Chunk* effect = findEffect(path)) Mix_PlayChannel(-1, effect, 0);
}

void preloadEffect(const std::string& path) {
    findEffect(path);
}

void unloadEffect(const std::string& path) {
    const auto effect = effects.find(path);
    if (effect == effects.end()) return;
    Mix_FreeChunk(effect->second);
    effects.erase(effect);
}

void pauseEffects() {
    if (isOpen) Mix_Pause(-1);
}

void resumeEffects() {
    if (isOpen) Mix_Resume(-1);
}

bool open() {
    if (isOpen) return true;
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        logLine("no sound device: %s", Mix_GetError());
        return false;
    }
    Mix_AllocateChannels(EffectsAtOnce);
    return isOpen = true;
}

void close() {
    if (!isOpen) return;
    stopMusic();
    for (const auto& [path, track] : tracks) Mix_FreeMusic(track);
    for (const auto& [path, effect] : effects) Mix_FreeChunk(effect);
    tracks.clear();
    effects.clear();
    Mix_CloseAudio();
    isOpen = false;
}

}  // namespace sound
