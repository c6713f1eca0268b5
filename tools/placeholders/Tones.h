#pragma once

#include <string>

/// Writes a short quiet tone of its own to the file, as MP3, Ogg or WAV by its ending: a rising or falling figure for
/// a sound, a soft tune that can be repeated for music. Throws when the file can't be written.
void writeTone(const std::string& name, float seconds, bool music, const std::string& file);
