#pragma once

#include <string>

class Node;

std::string repeat(const std::string& text, int times);
/// Short and plain enough for a line of the diary.
std::string quote(const std::string& text);
const std::string& classOf(const Node* node);
