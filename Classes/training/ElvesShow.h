#pragma once

#include "frame/UnbuiltPopup.h"

/// The details of an elf.
class ElvesShow : public UnbuiltPopup {
public:
    ElvesShow(const std::string&, int, int, int, int, int touchPriority) : UnbuiltPopup("Elf", touchPriority) {}
};
