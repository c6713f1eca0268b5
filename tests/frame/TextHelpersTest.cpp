/*
 * Feeds plain functions for text, numbers, times and card ids with ordinary, empty and extreme
 * input and compares the results; no stage is needed.
 */
#include "frame/helpers/TextHelpers.h"

#include <gtest/gtest.h>

#include <climits>

TEST(TextHelpers, SqlLiteralsStayClosed) {
    // A quote inside the text is doubled, so it cannot end the literal early.
    EXPECT_EQ(sqlQuote("it's"), "'it''s'");
    EXPECT_EQ(sqlQuote("'; DROP TABLE gs_msg; --"), "'''; DROP TABLE gs_msg; --'");
    EXPECT_EQ(sqlQuote(""), "''");
    EXPECT_EQ(sqlLike("o'b"), "'%o''b%'");
}

TEST(TextHelpers, Numbers) {
    // Reading stops at the first character that is no digit, and numbers too large for an int end
    // at its limits.
    const std::pair<const char*, int> cases[] = {
        {"", 0}, {"12ab", 12}, {"abc", 0}, {" -7", -7}, {"99999999999", INT_MAX}, {"-99999999999999999999", INT_MIN},
    };
    for (auto [text, value] : cases) EXPECT_EQ(stringToInt(text), value) << text;
    EXPECT_EQ(intToString(-5), "-5");
    EXPECT_EQ(intToString(-842150451), "0");
}

TEST(TextHelpers, TimeText) {
    // Negative times count as 0, and hours run on past a day: 90061 = 25 * 3600 + 61.
    const std::pair<int, const char*> cases[] = {
        {-30, "0 : 00 : 00"}, {3661, "1 : 01 : 01"}, {90061, "25 : 01 : 01"}, {INT_MAX, "596523 : 14 : 07"}};
    for (auto [seconds, text] : cases) EXPECT_EQ(formatTime(seconds), text);
}

TEST(TextHelpers, CardIdParts) {
    const struct {
        const char* id;
        int parts[3];
    } cases[] = {{"38517", {3, 85, 1}}, {"10010", {1, 0, 1}}, {"7", {0, 0, 7}}, {"", {0, 0, 0}}};
    for (const auto& [id, expected] : cases) {
        int parts[3];
        divideCardId(id, parts);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(parts[i], expected[i]) << id;
    }
}

TEST(TextHelpers, TextAfterTheFirstBlank) {
    const std::pair<const char*, const char*> cases[] = {
        {"Fire Knight", "Knight"}, {"a b c", "b c"}, {"Knight", "Knight"}, {" Knight", ""}, {"", ""}};
    for (auto [text, rest] : cases) EXPECT_EQ(textAfterBlank(text), rest);
}
