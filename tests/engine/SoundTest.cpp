#include "engine/base/Sound.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"

namespace {

/// A second of silence at 8000 bytes a second.
std::string writeSilence() {
    const std::string path = testing::TempDir() + "silence.wav";
    const auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), bytes); };
    std::ofstream(path, std::ios::binary)
        << "RIFF" << number(8036, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(1, 2) << number(8000, 4)
        << number(8000, 4) << number(1, 2) << number(8, 2) << "data" << number(8000, 4) << std::string(8000, '\x80');
    return path;
}

TEST(SoundTest, PlaysOneTrackAndMissesNothingLoudly) {
    std::string log;
    setLogOutput([&](const std::string& line) { log += line + "\n"; });
    const std::string silence = writeSilence();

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
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
    for (int i = 0; i < 3; ++i) sound::playEffect("audio/nowhere.mp3");
    EXPECT_EQ(std::ranges::count(log, '\n'), 2) << log;

    sound::playMusic(silence, false);
    sound::close();
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::playEffect(silence);
    setLogOutput(nullptr);
    std::filesystem::remove(silence);
}

}  // namespace
