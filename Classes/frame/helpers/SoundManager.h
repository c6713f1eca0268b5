#pragma once

#include <set>
#include <string>

/// The game's music and sounds, as far as the player wants them. Music that already plays is not started again, and
/// effects are remembered so that a battle can give up all of its sounds at the end.
///
/// Skill sounds go by their short name: "thunder/draw1" is audio/effect/thunder/draw1.mp3.
class SoundManager {
public:
    static SoundManager* getInstance();

    bool musicOn = true;
    /// While off, nothing is unloaded either.
    bool effectOn = true;

    void playMusic(const std::string& file, bool loop);
    void stopMusic();
    void loadAudio(const std::string& file);
    void loadSkillAudio(const std::string& name);
    void playAudio(const std::string& file);
    void playSkillAudio(const std::string& name);
    void unLoadAudio(const std::string& file);
    void unLoadAllAudio();
    /// The jingles of a battle's end go by the music switch.
    void playWin();
    void playLose();

private:
    std::set<std::string> loadedEffects;
};
