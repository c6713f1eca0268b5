/*
 * Makes short, printable texts for the diary out of raw strings and node types.
 */
#include "restless/Words.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <typeindex>

#include "engine/stage/Node.h"

using std::to_string;

std::string repeat(const std::string& text, int times) {
    std::string repeated;
    while (times-- > 0) repeated += text;
    return repeated;
}

std::string quote(const std::string& text) {
    constexpr size_t Longest = 40;
    std::string quoted;
    for (unsigned char byte : text.substr(0, Longest)) {
        // Room for four characters and the closing zero: a line feed becomes \x0a.
        char plain[5];
        std::snprintf(plain, sizeof plain, byte < ' ' || byte > '~' ? "\\x%02x" : "%c", byte);
        quoted += plain;
    }
    return '"' + quoted + (text.size() > Longest ? "\"... (" + to_string(text.size()) + " bytes)" : "\"");
}

const std::string& classOf(const Node* node) {
    static std::map<std::type_index, std::string> names;
    // A new type gets an empty name here, which is filled in once. Entries of a map do not move,
    // so the returned reference stays valid.
    std::string& name = names[typeid(*node)];
    if (name.empty()) {
        char* readable = abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, nullptr);
        name = readable ? readable : typeid(*node).name();
        std::free(readable);
    }
    return name;
}
