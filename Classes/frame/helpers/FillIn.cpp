/*
 * Fills the first marker of a text and leaves later ones as they are.
 */
#include "frame/helpers/FillIn.h"

#include <algorithm>

std::string fillIn(const std::string& text, const std::string& value) {
    // A missing marker gives npos, the largest value, so the smaller result is the first marker
    // present.
    const size_t place = std::min(text.find("%d"), text.find("%s"));
    return place == std::string::npos ? text : std::string(text).replace(place, 2, value);
}
