#pragma once

#include <string>

/// Puts the value in the place of the text's "%d" or "%s": "Free in %s".
std::string fillIn(const std::string& text, const std::string& value);
