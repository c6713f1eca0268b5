#pragma once

#include <set>
#include <string>

/// The game's music and sounds, as far as the player wants them. Music that already plays is not started again.
///
/// A sound is loaded when it first plays, and stays. Who needs one without a gap loads it before, as a battle does with
/// its cards' skills; who needs it no more unloads it. The end of a battle unloads them all.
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
