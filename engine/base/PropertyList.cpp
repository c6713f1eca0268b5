#include "engine/base/PropertyList.h"

#include <algorithm>
#include <cstdlib>
#include <pugixml.hpp>
#include <sstream>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace {

/// By full path. Never destroyed, as the objects' own books may be gone by then.
std::map<std::string, Ref<Dictionary>>& knownFiles() {
    static auto& files = *new std::map<std::string, Ref<Dictionary>>;
    return files;
}

/// "12: Start-end tags mismatch": the line, and what is wrong there.
std::string describeFault(const std::string& content, const pugi::xml_document& document,
                          const pugi::xml_parse_result& result) {
    if (result) return "1: no <plist> with a value";
    // A value that is not closed swallows what follows, and the parser stumbles only where their dictionary ends.
    const pugi::xml_node open = document.select_node("//*[* and not(self::plist or self::dict or self::array)]").node();
    const ptrdiff_t place = open ? open.offset_debug() : result.offset;
    // The place counts in UTF-8, which may be longer than the file.
    const auto end = content.begin() + std::min(place, std::ssize(content));
    return std::to_string(1 + std::count(content.begin(), end, '\n')) + ": " + result.description();
}

std::string textOf(pugi::xml_node node) {
    std::string text;
    for (pugi::xml_node piece : node.children()) text += piece.value();
    return text;
}

}  // namespace

float parseFloat(const std::string& text) {
    float value = 0;
    std::istringstream(text) >> value;
    return value;
}

Dictionary* Dictionary::fromFile(const std::string& path) {
    std::string fullPath = files::fullPath(path);
    if (auto known = knownFiles().find(fullPath); known != knownFiles().end()) return known->second;

    Dictionary* dictionary = make<Dictionary>();
    std::optional<std::string> content = files::read(path);
    if (!content) {
        logLine("%s is missing", path.c_str());
        return dictionary;
    }
    pugi::xml_document document;
    // A text of blanks alone is a text.
    unsigned options = pugi::parse_default | pugi::parse_ws_pcdata_single;
    const pugi::xml_parse_result result = document.load_buffer(content->data(), content->size(), options);
    pugi::xml_node root = document.child("plist").first_child();
    if (!result || !root) {
        logLine("damaged property list %s:%s", path.c_str(), describeFault(*content, document, result).c_str());
        return dictionary;
    }
    std::string key;
    for (pugi::xml_node entry : root.children()) {
        const std::string kind = entry.name();
        if (kind == "key")
            key = textOf(entry);
        else
            dictionary->setText(key, kind == "true" ? "1" : kind == "false" ? "0" : textOf(entry));
    }
    knownFiles()[fullPath] = dictionary;
    return dictionary;
}

void Dictionary::forgetFiles() {
    knownFiles().clear();
}

const std::string& Dictionary::getText(const std::string& key) const {
    static const std::string& none = *new std::string;
    auto text = texts.find(key);
    return text == texts.end() ? none : text->second;
}

int Dictionary::getInt(const std::string& key) const {
    return int(std::clamp(std::strtoll(getText(key).c_str(), nullptr, 10), -0x80000000ll, 0x7fffffffll));
}

float Dictionary::getFloat(const std::string& key) const {
    return parseFloat(getText(key));
}

bool Dictionary::has(const std::string& key) const {
    return texts.contains(key);
}

void Dictionary::setText(const std::string& key, const std::string& value) {
    if (!has(key)) keys.push_back(key);
    texts[key] = value;
}
