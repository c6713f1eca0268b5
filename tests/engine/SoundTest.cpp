/*
 * Plays generated WAV files through SDL's dummy and disk drivers and checks what is logged and
 * what can be heard. writeSound() makes a sound of constant level, so hear() can add up the
 * recorded samples and divide them by the sum of one playing; the result counts whole playings.
 * The driver is chosen through environment variables, which have to be set before sound::open().
 */
#include "engine/base/Sound.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>

#include "engine/base/Log.h"
#include "support/Folders.h"

namespace {

constexpr int Rate = 44100;
/// Of a sound, in samples.
constexpr int Length = Rate / 10;
/// In a recording, of a sound that is written at 0x90 around 0x80.
constexpr int Loudness = 0x1000;

/// A tenth of a second, always equally loud.
void writeSound(const std::string& path, char level) {
    // Takes the bytes as they lie in memory, lowest first on a little-endian machine, which is the
    // order WAV wants: number(1, 2) gives 01 00.
    const auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), bytes); };
    // The RIFF length leaves out its own first 8 of the 44 header bytes, hence the 36. One channel
    // of 8 bits makes a sample one byte, so the byte rate equals Rate.
    std::ofstream(path, std::ios::binary)
        << "RIFF" << number(Length + 36, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(1, 2)
        << number(Rate, 4) << number(Rate, 4) << number(1, 2) << number(8, 2) << "data" << number(Length, 4)
        << std::string(Length, level);
}

/// How often a sound is heard from its beginning to its end, when this happens in a frame and a second passes.
double hear(const std::function<void()>& happen) {
    const WritableFolder folder;
    const std::string recording = folder.path + "recording.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    EXPECT_TRUE(sound::open());
    happen();
    // One second of 16-bit stereo is 44100 * 2 * 2 = 176400 bytes, counted from what the recording
    // holds once the sound has been asked for.
    const auto end = std::filesystem::file_size(recording) + Rate * 2 * sizeof(int16_t);
    while (std::filesystem::file_size(recording) < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        sound::beginFrame();
    }
    sound::close();

    std::ifstream file(recording, std::ios::binary);
    double sum = 0;
    for (int16_t sample; file.read(reinterpret_cast<char*>(&sample), sizeof sample);) sum += sample;
    // Silence adds nothing. One playing adds 4410 samples of 0x1000 on both channels, which gives
    // 1; a sound cut in half would give 0.5.
    return sum / (2.0 * Length * Loudness);
}

TEST(SoundTest, PlaysOneTrackAndMissesNothingLoudly) {
    std::string log;
    setLogOutput([&](const std::string& line) { log += line + "\n"; });
    const WritableFolder folder;
    const std::string silence = folder.path + "silence.wav";
    writeSound(silence, '\x80');

    sound::playMusic(silence, true);
    EXPECT_FALSE(sound::isMusicPlaying()) << "no device yet";
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(sound::open());
    sound::preloadMusic(silence);
    sound::playMusic(silence, true);
    EXPECT_TRUE(sound::isMusicPlaying());
    sound::pauseMusic();
    sound::resumeMusic();
    sound::playMusic("audio/nowhere.mp3", true);
    EXPECT_FALSE(sound::isMusicPlaying());

    sound::playEffect(silence);
    sound::unloadEffect(silence);
    sound::playEffect(silence);
    // The one line comes from the missing track; an effect that was unloaded plays again without a
    // word. Three tries at a missing effect then add a single line.
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
    for (int i = 0; i < 3; ++i) sound::playEffect("audio/nowhere.mp3");
    EXPECT_EQ(std::ranges::count(log, '\n'), 2) << log;

    sound::playMusic(silence, false);
    sound::close();
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::playEffect(silence);
    // The output refers to the local log, so it has to be taken away before that string ends.
    setLogOutput(nullptr);
}

TEST(SoundTest, IsHeardWholeAndOnce) {
    const WritableFolder folder;
    const std::string blow = folder.path + "blow.mp3";  // a track's name may promise another format than it has
    writeSound(blow, '\x90');
    const struct {
        const char* what;
        std::function<void()> happen;
    } cases[] = {
        {"six swords at once",
         [&] {
             for (int sword = 0; sword < 6; ++sword) sound::playEffect(blow);
         }},
        {"the last blow of a battle",
         [&] {
             sound::playEffect(blow);
             sound::unloadEffect(blow);
         }},
        {"a track", [&] { sound::playMusic(blow, false); }},
    };
    for (const auto& [what, happen] : cases) EXPECT_NEAR(hear(happen), 1, 0.01) << what;
    // A looped tenth of a second fits about ten times into the recorded second; 5 leaves room for
    // a late start.
    EXPECT_GT(hear([&] { sound::playMusic(blow, true); }), 5);
}

}  // namespace
