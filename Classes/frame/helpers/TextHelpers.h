#pragma once

#include <optional>
#include <string>

#include "engine/base/Geometry.h"

class Dictionary;

// Texts, numbers and SQL, for all screens and services. What reads a property list is for the UI thread, all else for
// any.

/// The text as an SQL literal, its own single quotes doubled. Every text that goes into a statement goes through here.
std::string sqlQuote(const std::string& text);
/// An SQL pattern that matches the text anywhere.
std::string sqlLike(const std::string& text);

std::string intToString(int value);
/// The number at the start of the text; 0 when there is none. Numbers too large stop at the largest integer.
int stringToInt(const std::string& text);

/// A text of a property list ("plist/store.plist"); "" when the file or the key is missing.
std::string getPlistText(const std::string& file, const std::string& key);
/// "" when the key is missing, or the dictionary itself.
std::string getDictText(const Dictionary* dictionary, const std::string& key);
/// Of the key with "x" and with "y" behind it; nothing unless both are there.
std::optional<Point> getDictPoint(const Dictionary* dictionary, const std::string& key);

/// A card id's parts, the way the picture folders are named: "38517" gives 3, 85 and 1.
void divideCardId(const std::string& cardId, int parts[3]);

/// "1 : 01 : 01"; hours go on beyond 24, and a time that has passed shows as 0.
std::string formatTime(int seconds);

/// What follows the first blank; the whole text when it has none.
std::string textAfterBlank(const std::string& text);

/// Tells the analytics what the player did, such as "money" or "draw".
void logEvent(const std::string& eventId, const std::string& label);
