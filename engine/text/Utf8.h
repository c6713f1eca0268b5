#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Texts are UTF-8 everywhere. Broken bytes count as characters of their own and never crash.
namespace utf8 {

std::vector<std::string> characters(std::string_view text);
int length(std::string_view text);
/// At most `bytes` long, cut between two characters.
std::string cut(std::string_view text, size_t bytes);

// As Java keeps its texts; broken characters become U+FFFD.
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view text);

}  // namespace utf8
