#pragma once

#include <map>
#include <string>
#include <vector>

/// One record of named texts: a row of the local database, a card, what a reply told about the player.
///
/// `[]` adds a missing field, so it is for writing. `text` and `number` read and change nothing.
struct FieldMap : std::map<std::string, std::string> {
    using std::map<std::string, std::string>::map;

    bool has(const std::string& key) const { return find(key) != end(); }
    /// "" when the field is missing.
    const std::string& text(const std::string& key) const;
    /// 0 when the field is missing or holds no number.
    int number(const std::string& key) const;
};

using FieldMapList = std::vector<FieldMap>;

/// The record that a table (a map of records) holds under a key, an empty one when there is none.
template <class Table>
const FieldMap& findRow(const Table& table, const typename Table::key_type& key) {
    static const FieldMap none;
    auto row = table.find(key);
    return row == table.end() ? none : row->second;
}
