/*
 * Checks the start values of the one session record that the whole program shares, and that
 * looking up an unknown key leaves its maps as they were.
 */
#include "frame/session/BaseInfo.h"

#include <gtest/gtest.h>

TEST(BaseInfo, BeginsWithTheLaunch) {
    // Holds only as long as nothing in the same process has set the start values before.
    EXPECT_EQ(baseInfo.clientMode, 0);
    baseInfo.setStartValues();
    EXPECT_EQ(baseInfo.clientMode, 3);
    EXPECT_EQ(baseInfo.currentZoneId, -1);
    EXPECT_EQ(baseInfo.accountInfo.text("wizard_complete"), "1");
    const std::pair<const char*, int> values[] = {
        {"max_move", 60}, {"move", 10}, {"max_card", 80}, {"max_card_group", 4}};
    for (const auto& [key, value] : values) EXPECT_EQ(baseInfo.gameUserInfo.number(key), value) << key;
    EXPECT_EQ(BaseInfo::palette[3], BaseInfo::colorOrange);
    EXPECT_EQ(BaseInfo::palette[6], Color(250, 232, 57));
}

TEST(BaseInfo, ReadingAddsNothing) {
    // A copy to compare with: a lookup that inserted an empty entry would make the two differ.
    const FieldMap before = baseInfo.gameUserInfo;
    EXPECT_EQ(baseInfo.gameUserInfo.text("nonsense"), "");
    EXPECT_EQ(baseInfo.gameUserInfo.number("nonsense"), 0);
    EXPECT_TRUE(findRow(baseInfo.equipmentCatalog, "501").empty());
    EXPECT_EQ(baseInfo.gameUserInfo, before);
    EXPECT_TRUE(baseInfo.equipmentCatalog.empty());
}
