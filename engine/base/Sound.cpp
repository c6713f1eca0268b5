/*
 * Plays sounds through SDL_mixer and keeps what it has loaded in two maps by path, `tracks` and
 * `effects`. Nothing loads before `open`, and `close` empties both. The current track is freed as
 * soon as it is stopped, while an effect marked by `unloadEffect` waits for `beginFrame`, which
 * frees it once no channel plays it.
 */
#include "engine/base/Sound.h"

#include <SDL_mixer.h>

#include <map>
#include <set>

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
/// Effects that have begun in this frame.
std::set<std::string> begun;
/// Effects that go once they have rung out.
std::set<std::string> unwanted;

// A path asked for while the device is closed is not noted down, so it can still load after
// `open`.
template <class Loaded>
Loaded* find(std::map<std::string, Loaded*>& cache, const std::string& path, Loaded* (*load)(const char*)) {
    if (!isOpen) return nullptr;
    const auto known = cache.find(path);
    if (known != cache.end()) return known->second;
    Loaded* loaded = load(files::fullPath(path).c_str());
    if (!loaded) logLine("missing or damaged sound %s: %s", path.c_str(), Mix_GetError());
    return cache[path] = loaded;
}

Mix_Music* findTrack(const std::string& path) {
    // By its content, as for effects: the name may promise another format.
    return find<Mix_Music>(tracks, path,
                           [](const char* file) { return Mix_LoadMUS_RW(SDL_RWFromFile(file, "rb"), true); });
}

Mix_Chunk* findEffect(const std::string& path) {
    // Asking for an effect again calls off its unloading.
    unwanted.erase(path);
    return find<Mix_Chunk>(effects, path, [](const char* file) { return Mix_LoadWAV(file); });
}

bool isHeard(const Mix_Chunk* effect) {
    // `Mix_GetChunk` still names the last effect of a channel that has fallen silent, so
    // `Mix_Playing` must agree. A paused channel counts as playing.
    for (int channel = 0; channel < EffectsAtOnce; ++channel)
        if (Mix_Playing(channel) && Mix_GetChunk(channel) == effect) return true;
    return false;
}

}  // namespace

void playMusic(const std::string& path, bool loop) {
    stopMusic();
    if (Mix_Music* track = findTrack(path)) {
        // -1 repeats without end, 1 plays once.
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
    // `currentTrack` names only a track that loaded, so its entry exists and is not null.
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
    Mix_Chunk* effect = findEffect(path);
    // `insert` reports false for a path already begun in this frame. With all 32 channels busy the
    // effect is dropped.
    if (effect && begun.insert(path).second) Mix_PlayChannel(-1, effect, 0);
}

void preloadEffect(const std::string& path) {
    findEffect(path);
}

void unloadEffect(const std::string& path) {
    // Only paths in `effects` may enter, as `beginFrame` looks them up without a check for
    // absence.
    if (effects.contains(path)) unwanted.insert(path);
}

void pauseEffects() {
    if (isOpen) Mix_Pause(-1);
}

void resumeEffects() {
    if (isOpen) Mix_Resume(-1);
}

void beginFrame() {
    begun.clear();
    std::erase_if(unwanted, [](const std::string& path) {
        const auto effect = effects.find(path);
        if (isHeard(effect->second)) return false;
        Mix_FreeChunk(effect->second);
        effects.erase(effect);
        return true;
    });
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
    // Takes the current track out of `tracks` first, so that the loop below does not free it
    // twice.
    stopMusic();
    for (const auto& [path, track] : tracks) Mix_FreeMusic(track);
    for (const auto& [path, effect] : effects) Mix_FreeChunk(effect);
    tracks.clear();
    effects.clear();
    unwanted.clear();
    Mix_CloseAudio();
    isOpen = false;
}

}  // namespace sound
