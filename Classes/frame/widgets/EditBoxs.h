#pragma once

#include <string>

#include "engine/text/EditBox.h"

/// The framed lines for names, passwords and chat: white, in the game's font.
class EditBoxs {
public:
    /// The text holds `maxLength` characters at most; a picture is its frame.
    static EditBox* editboxcreate(Node* parent, Size size, const std::string& background, Point position,
                                  const std::string& placeholder, int touchPriority, int maxLength);
};
