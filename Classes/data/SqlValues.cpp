/*
 * Decides how a value enters a statement: what reads as a whole number goes in bare, anything else
 * as a text literal made by sqlQuote.
 */
#include "data/SqlValues.h"

#include <Poco/StringTokenizer.h>

#include <algorithm>

#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

bool isWholeNumber(const std::string& text) {
    // An empty text or a lone "-" leaves no digits and is refused; all_of alone would accept the
    // empty range.
    const auto digits = text.begin() + (text.starts_with('-') ? 1 : 0);
    return digits != text.end() && std::all_of(digits, text.end(), [](char c) { return c >= '0' && c <= '9'; });
}

std::string sqlNumber(const std::string& text) {
    return isWholeNumber(text) ? text : sqlQuote(text);
}

std::string sqlIdList(const std::string& ids) {
    const Poco::StringTokenizer pieces(ids, ",",
                                       Poco::StringTokenizer::TOK_TRIM | Poco::StringTokenizer::TOK_IGNORE_EMPTY);
    std::string list;
    for (const std::string& id : pieces) {
        // " 7, ,8" becomes "7,8", and an empty text stays empty.
        if (!list.empty()) list += ",";
        list += sqlNumber(id);
    }
    return list;
}

std::string sqlUserId() {
    std::lock_guard lock(baseInfo.mutex);
    return sqlQuote(baseInfo.gameUserInfo.text("user_id"));
}
