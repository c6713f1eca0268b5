#pragma once

#include <cstdarg>
#include <functional>
#include <string>

/// The game's name in the phone's log.
inline constexpr const char* LogTag = "velmora";

/// Writes one line to the log of the phone, or to standard error on a desktop; from any thread.
void logLine(const char* format, ...) __attribute__((format(printf, 1, 2)));

/// Where lines go from now on: the phone's log, or a test that reads them. Null brings standard error back.
void setLogOutput(std::function<void(const std::string& line)> output);

std::string formatText(const char* format, va_list arguments);
