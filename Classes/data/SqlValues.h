#pragma once

#include <string>

// How values are written into the statements of the local databases; texts go through sqlQuote.

/// An optional minus sign and digits, nothing else.
bool isWholeNumber(const std::string& text);

/// The value as a number; anything that is none becomes a text literal.
std::string sqlNumber(const std::string& text);

/// Ids separated by commas, as the inside of an IN list; blanks around them and empty ones do not count.
std::string sqlIdList(const std::string& ids);

/// The id of the player who is logged in, as a text literal. Takes the session record's lock, so ask before taking one
/// of the locks that come after it.
std::string sqlUserId();
