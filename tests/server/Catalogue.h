#pragma once

#include <string>
#include <vector>

/// Looks into the database that the game is given, since what the server tells has to fit what the game knows: the
/// columns of the row that the query finds for an id, none when there is no such row.
///
///     const auto card = lookUp("SELECT name, atk FROM gs_card WHERE card_id = ?", "15110");
std::vector<std::string> lookUp(const std::string& query, const std::string& id);
/// For queries after numbers; one that is missing is 0.
std::vector<int> lookUpNumbers(const std::string& query, const std::string& id);
