/*
 * Cuts UTF-8 into characters and converts it to and from UTF-16. `first` decodes and checks the
 * character at the head of a text; characters, length, cut and toUtf16 step on by the size it
 * returns and so agree on where characters begin. A broken byte has size 1, so each step moves on
 * and what follows is still read.
 */
#include "engine/text/Utf8.h"

namespace utf8 {

namespace {

constexpr char32_t Broken = 0xFFFD;

struct Character {
    char32_t code;
    size_t size;
};

bool isSurrogate(char32_t code) {
    return code >= 0xD800 && code < 0xE000;
}

/// The first character of a text that is not empty.
Character first(std::string_view text) {
    const auto lead = static_cast<unsigned char>(text[0]);
    if (lead < 0x80) return {lead, 1};
    if (lead < 0xC0 || lead >= 0xF8) return {Broken, 1};

    const size_t size = lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    if (text.size() < size) return {Broken, 1};
    // Keeps the lead byte's share of the code. E4 B8 AD gives 4, then 0x138, then 0x4E2D.
    char32_t code = lead & (0x7F >> size);
    for (size_t i = 1; i < size; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        if ((next & 0xC0) != 0x80) return {Broken, 1};
        code = code << 6 | (next & 0x3F);
    }
    // Indexed by size: a code that needs fewer bytes than it was given counts as broken, as C0 80
    // does.
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    if (code < smallest[size] || code > 0x10FFFF || isSurrogate(code)) return {Broken, 1};
    return {code, size};
}

void append(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += static_cast<char>(code);
        return;
    }
    const int following = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    // The left part sets one high bit for each byte of the character: with two following it is
    // 0xE0, and 0x4E2D begins with E4.
    text += static_cast<char>((0xFF00 >> (following + 1) & 0xFF) | code >> 6 * following);
    for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (code >> 6 * i & 0x3F));
}

}  // namespace

std::vector<std::string> characters(std::string_view text) {
    std::vector<std::string> result;
    while (!text.empty()) {
        const size_t size = first(text).size;
        result.emplace_back(text.substr(0, size));
        text.remove_prefix(size);
    }
    return result;
}

int length(std::string_view text) {
    int count = 0;
    for (; !text.empty(); text.remove_prefix(first(text).size)) ++count;
    return count;
}

std::string cut(std::string_view text, size_t bytes) {
    size_t end = 0;
    while (end < text.size()) {
        const size_t size = first(text.substr(end)).size;
        // A character that crosses the limit is left out whole: one of three bytes cut at 2 gives
        // an empty text.
        if (end + size > bytes) break;
        end += size;
    }
    return std::string(text.substr(0, end));
}

std::u16string toUtf16(std::string_view text) {
    std::u16string result;
    while (!text.empty()) {
        const auto [code, size] = first(text);
        text.remove_prefix(size);
        if (code < 0x10000) {
            result += static_cast<char16_t>(code);
        } else {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, so 0x1F600 becomes D83D DE00.
            result += static_cast<char16_t>(0xD7C0 + (code >> 10));
            result += static_cast<char16_t>(0xDC00 + (code & 0x3FF));
        }
    }
    return result;
}

std::string fromUtf16(std::u16string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t code = text[i];
        if (isSurrogate(code)) {
            // Only a high half directly before a low half makes a pair; `++i` then skips the
            // second.
            const bool pair = code < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
            code = pair ? 0x10000 + ((code - 0xD800) << 10) + (text[++i] - 0xDC00) : Broken;
        }
        append(result, code);
    }
    return result;
}

}  // namespace utf8
