/*
 * Turns a name into a repeatable melody. Its hash picks scale steps and key, the notes are added
 * as decaying sines to one mono buffer, and libsndfile writes that buffer in a single call. A note
 * rings on to the buffer's end, so later ones sound over it.
 */
#include "Tones.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>
#include <numbers>
#include <stdexcept>
#include <vector>

void writeTone(const std::string& name, float seconds, bool music, const std::string& file) {
    constexpr int rate = 22050;
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 1;
    info.format = file.ends_with(".mp3")   ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III
                  : file.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS
                                           : SF_FORMAT_WAV | SF_FORMAT_PCM_16;

    // Any notes of this scale sound well together.
    static const int scale[]{0, 2, 4, 7, 9, 12, 14, 16};
    size_t seed = std::hash<std::string>()(name);
    bool falls = name.find("lose") != std::string::npos || name.find("end") != std::string::npos;
    int notes = music ? std::max(4, int(seconds / 0.4f)) : 3;
    std::vector<float> samples(size_t(seconds * rate));
    for (int note = 0; note < notes; ++note) {
        // For a sound, 0 to 3 from the hash plus 0, 1, 2 rising or 3, 2, 1 falling gives at most
        // 6, inside the scale's eight entries. Music wraps with & 7 instead.
        int step = music ? int((seed >> note % 16) + note * 3) & 7 : int(seed % 4) + (falls ? notes - note : note);
        float pitch = 196 * std::exp2((scale[step] + int(seed / 8 % 5)) / 12.f);
        size_t start = samples.size() * note / notes;
        for (size_t i = start; i < samples.size(); ++i) {
            // The last 0.05 s fade towards zero, so notes still ringing do not end in a click.
            float time = float(i - start) / rate, ending = std::min(1.f, float(samples.size() - i) / (rate * 0.05f));
            float volume = std::min(time * 80, 1.f) * std::exp(-time * (music ? 3.f : 9.f)) * ending * 0.08f;
            samples[i] += volume * std::sin(2 * std::numbers::pi_v<float> * pitch * time);
        }
    }
    std::unique_ptr<SNDFILE, decltype(&sf_close)> out(sf_open(file.c_str(), SFM_WRITE, &info), sf_close);
    // After a failed open the handle is null, and sf_strerror then tells why the open failed.
    if (!out || sf_writef_float(out.get(), samples.data(), samples.size()) != sf_count_t(samples.size()))
        throw std::runtime_error("can't write " + file + ": " + sf_strerror(out.get()));
}
