#include "tutorial/TutorialTest.h"

namespace {

using Opening = TutorialTest;

TEST_F(Opening, LeadsANewCharacterThroughHisFirstGroupAndTwoBattles) {
    player.signUp();
    player.followGuide();

    EXPECT_EQ(game.server.getRequests(9, 924).size(), 2u) << "the great battle, begun and ended";
    EXPECT_TRUE(hasWon("15140010101"));
    EXPECT_EQ(getPlaced(0), "15110/0");
    EXPECT_EQ(getPlaced(1), "10910/0");
    EXPECT_EQ(baseInfo.headCardId, "15110");
    EXPECT_TRUE(hasWon("15140010102"));
    EXPECT_EQ(getReport(1), 2);
    EXPECT_EQ(getReport(20), 1);
    EXPECT_EQ(getReport(2), 1);
    EXPECT_EQ(getReport(3), 2);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

}  // namespace
