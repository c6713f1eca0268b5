/*
 * Small helpers for texts: quoting for SQL, numbers to and from text, lookups in plists, and the
 * splitting of ids and names. The lookups build on each other, and a missing dictionary comes out
 * as an empty text.
 */
#include "frame/helpers/TextHelpers.h"

#include <algorithm>
#include <climits>
#include <cstdio>
#include <cstdlib>

#include "engine/base/PropertyList.h"
#include "platform/MobClickCpp.h"

/// A zero byte would end the statement, so it is dropped.
static std::string doubleQuotes(const std::string& text) {
    // Doubling keeps a quote inside the SQL text: O'Neil becomes O''Neil. The callers add the
    // outer quotes.
    std::string result;
    for (char c : text)
        if (c != '\0') result.append(c == '\'' ? 2 : 1, c);
    return result;
}

std::string sqlQuote(const std::string& text) {
    return "'" + doubleQuotes(text) + "'";
}

std::string sqlLike(const std::string& text) {
    return "'%" + doubleQuotes(text) + "%'";
}

std::string intToString(int value) {
    // The server writes this value where it means "nothing yet".
    constexpr int unset = static_cast<int>(0xCDCDCDCD);
    return std::to_string(value == unset ? 0 : value);
}

int stringToInt(const std::string& text) {
    // Reads the leading number: "12a" gives 12, "" and "abc" give 0. Values beyond the range of
    // int stop at its ends.
    return static_cast<int>(std::clamp<long>(std::strtol(text.c_str(), nullptr, 10), INT_MIN, INT_MAX));
}

std::string getPlistText(const std::string& file, const std::string& key) {
    return getDictText(Dictionary::fromFile(file), key);
}

std::string getDictText(const Dictionary* dictionary, const std::string& key) {
    return dictionary ? dictionary->getText(key) : "";
}

std::optional<Point> getDictPoint(const Dictionary* dictionary, const std::string& key) {
    // The key "pos" reads "posx" and "posy". Both must be there; "0" is a valid coordinate, unlike
    // an empty text.
    const std::string x = getDictText(dictionary, key + "x");
    const std::string y = getDictText(dictionary, key + "y");
    if (x.empty() || y.empty()) return {};
    return Point(float(stringToInt(x)), float(stringToInt(y)));
}

void divideCardId(const std::string& cardId, int parts[3]) {
    // Only the first four characters count: "1234" gives 1, 23 and 4.
    const int number = stringToInt(cardId.substr(0, 4));
    parts[0] = number / 1000;
    parts[1] = number % 1000 / 10;
    parts[2] = number % 10;
}

std::string formatTime(int seconds) {
    seconds = std::max(seconds, 0);
    char text[32];
    // 3725 seconds give "1 : 02 : 05". Hours do not wrap into days.
    std::snprintf(text, sizeof text, "%d : %02d : %02d", seconds / 3600, seconds % 3600 / 60, seconds % 60);
    return text;
}

std::string textAfterBlank(const std::string& text) {
    const size_t blank = text.find(' ');
    // Only the first blank divides: "Old Red Fox" gives "Red Fox", and a text without a blank
    // stays whole.
    if (blank == 0) return "";
    return blank == std::string::npos ? text : text.substr(blank + 1);
}

void logEvent(const std::string& eventId, const std::string& label) {
    umeng::MobClickCpp::event(eventId, label);
}
