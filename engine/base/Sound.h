#pragma once

#include <string>

/// One music track and any number of short effects, by asset path. A missing sound is silent, with one log line.
namespace sound {

void playMusic(const std::string& path, bool loop);
/// Loads the track so that it starts without a gap.
void preloadMusic(const std::string& path);
void stopMusic();
void pauseMusic();
void resumeMusic();
bool isMusicPlaying();

/// Once a frame: what begins together is no richer for being heard twice, only louder.
void playEffect(const std::string& path);
void preloadEffect(const std::string& path);
/// It rings out first.
void unloadEffect(const std::string& path);
void pauseEffects();
void resumeEffects();

/// The director calls it.
void beginFrame();

// The program that starts the game opens the device; without one everything here is silent.
bool open();
void close();

}  // namespace sound
