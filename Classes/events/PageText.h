#pragma once

#include <string>
#include <vector>

/// Cuts the text of an event into the lines of its page. A line ends after more than 30 columns, of which a character
/// beyond ASCII takes two, and wherever three blanks stand in a row. There always is a last line, even an empty one.
std::vector<std::string> breakPageText(const std::string& text);
