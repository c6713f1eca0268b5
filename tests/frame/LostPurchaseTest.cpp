// He has paid unheard, and pays again: at once, as the message says, or when he has been elsewhere.

#include <gtest/gtest.h>

#include <ostream>
#include <string>
#include <tuple>

#include "frame/dialogs/CustomMessageBox.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/RowList.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "support/LostAnswer.h"

namespace {

// The pause lets what the button opens come up, so that the next lookup by tag, picture or text
// finds it.
void press(Game& game, const Node* button) {
    game.tap(button);
    game.wait(0.7f);
}

// One row of the table below. The steps are plain function pointers, so the lambdas in the rows
// can capture nothing and get the game or the world handed in.
struct Purchase {
    const char* name;
    int service;
    int command;
    void (*enter)(Game& game);
    void (*pay)(Game& game);
    /// Of what it costs, as he reads it.
    int (*countLeft)(const World& world);
};
// gtest finds this by the argument's type and prints the name where it would otherwise dump the
// bytes of the struct.
void PrintTo(const Purchase& purchase, std::ostream* out) {
    *out << purchase.name;
}

const Purchase purchases[] = {
    {"WhosePriceRises", 22, 1800, [](Game& game) { game.goTo(NextScene::Main); },
     [](Game& game) {
         press(game, stage::findTag(-15));
         game.tapPicture("common/sure.png");
     },
     [](const World& world) { return world.player.gamemoney(); }},
    {"InAPopupThatStaysOpen", 18, 1402,
     [](Game& game) {
         game.goTo(NextScene::Arena);
         game.wait(2);
         game.waitUntilFree();
         press(game, stage::findPicture("arena/change.png"));
         game.waitUntilFree();
     },
     [](Game& game) {
         // Either id will do. Nodes of other types make the cast null and are passed over, and the
         // search stays within the list.
         const auto isNext = [](Node* node) {
             const auto* button = dynamic_cast<CustomMenuItem*>(node);
             return button && (button->itemId == "803" || button->itemId == "903");
         };
         press(game, stage::find(isNext, stage::find<RowList>()));
         game.tapText("OK");
     },
     [](const World& world) { return world.player.arenausablepoint(); }},
    {"WhoseListComesAnew", 24, 2300,
     [](Game& game) {
         game.goTo(NextScene::Demontower);
         game.wait(3);
     },
     [](Game& game) {
         press(game, stage::findText("Reset"));
         game.tapText("OK");
     },
     [](const World& world) { return world.towerResets; }},
    {"WithoutAQuestion", 4, 407,
     [](Game& game) {
         game.goTo(NextScene::Draw);
         game.wait(0.5f);
         press(game, stage::findTag(DrawLayer::Normal, FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)));
     },
     [](Game& game) { game.tap(stage::findTag(DrawType::NormalFirst)); },
     [](const World& world) { return world.player.recruitcardnormal(); }},
};

/// Which, the seconds that an answer takes, and whether he has been elsewhere.
class LostPurchase : public testing::TestWithParam<std::tuple<Purchase, float, bool>> {
protected:
    // The server's world is filled before the launch, so the game reads these amounts as it signs
    // in. The parameter is already set when a fixture is built, so purchase can be used here.
    LostPurchase() {
        game.server.visit([](World& world) {
            world.player.set_viplevel(10);
            world.player.set_gamemoney(9000);
            world.player.set_arenausablepoint(5000);
            world.player.set_recruitcardnormal(1000);
            world.player.set_maxcard(500);
        });
        game.launch();
        game.signIn();
        purchase.enter(game);
    }

    // Counts requests, not answers: 1 is the one that went unheard, 2 means that he has paid
    // again.
    int countPaid() const { return game.countRequests(purchase.service, purchase.command); }
    // Compares what the server holds with what the screen says, so it turns true once the screen
    // has caught up with the unheard purchase.
    bool isOnShow() {
        int left = 0;
        game.server.visit([&](const World& world) { left = purchase.countLeft(world); });
        return game.showsText(std::to_string(left));
    }

    const Purchase purchase = std::get<0>(GetParam());
    Game game;
};

TEST_P(LostPurchase, IsMadeAgainOnlyWhenHeCouldSeeIt) {
    const auto [_, seconds, goesElsewhere] = GetParam();
    // Slowed from here on; signing in and entering ran before it at the usual pace.
    game.server.slowDown(seconds);
    askUnheard(game, purchase.service, purchase.command, [this] { purchase.pay(game); });
    if (goesElsewhere) {
        game.goTo(NextScene::Guild);
        purchase.enter(game);
        game.waitUntilFree();
    }
    bool hasSeenIt = false;
    // Each round looks first and pays afterwards, so hasSeenIt tells whether the new number stood
    // there before the tap that sent the second request. A tap that sends none must bring the
    // message instead.
    for (int told = 0; countPaid() == 1;) {
        hasSeenIt |= isOnShow();
        purchase.pay(game);
        game.waitUntil("an answer", [&] { return countPaid() == 2 || stage::shows<CustomMessageBox>(); });
        if (countPaid() == 2) break;
        EXPECT_TRUE(game.showsText(Settled)) << Game::getTexts();
        // Bounds the loop, which would otherwise go on while each tap brings a message. Answers of
        // 0.05 and 1 second allow one message, those of 3 seconds two.
        ASSERT_LE(++told, seconds > 1 ? 2 : 1);
        game.closeMessage();
    }
    EXPECT_TRUE(hasSeenIt);
}

// Builds names such as WhosePriceRisesIn50AtOnce from 0.05 seconds and false. gtest wants them
// unique and without dots, hence whole milliseconds.
std::string getName(const testing::TestParamInfo<LostPurchase::ParamType>& info) {
    const auto& [purchase, seconds, goesElsewhere] = info.param;
    return purchase.name + ("In" + std::to_string(int(seconds * 1000))) + (goesElsewhere ? "FromElsewhere" : "AtOnce");
}

// Four purchases, three delays and both ways of coming back make 24 tests.
INSTANTIATE_TEST_SUITE_P(Each, LostPurchase,
                         testing::Combine(testing::ValuesIn(purchases), testing::Values(0.05f, 1.f, 3.f),
                                          testing::Bool()),
                         getName);

}  // namespace
