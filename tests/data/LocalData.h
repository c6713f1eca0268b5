#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "frame/session/FieldMap.h"
#include "support/Folders.h"

/// A player with a writable folder of their own, which holds both databases with every table empty.
class LocalData : public testing::Test {
protected:
    LocalData();
    ~LocalData() override;

    /// How often the log has said this so far.
    int countLogged(const std::string& text) const;

    const WritableFolder writable;
    const std::string& folder = writable.path;
    std::vector<std::string> log;
};

/// Runs SQL on "demo.db" that has to succeed.
void execute(const std::string& sql);

/// One column of all rows, separated by blanks.
std::string column(const FieldMapList& rows, const std::string& name);
