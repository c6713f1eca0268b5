// The card handbook, and the pop-up that shows what a training has done.

#include <gtest/gtest.h>

#include "cards/CardUp.h"
#include "cards/CheckCard.h"
#include "data/CardBase.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/TrapSprite.h"
#include "support/Game.h"

namespace {

// Opens the handbook and the training pop-up in a running game with a scripted server, and checks
// them by finding and counting nodes on the stage. The fixture launches, signs in and enters the
// Guild scene first, as open() needs a scene to add its pop-up to. count() then walks the tree
// below a node, which tells card fronts from card backs. The TrapSprite test stands apart: it uses
// no Game and hands touches straight to the sprite.
class HandbookTest : public testing::Test {
protected:
    HandbookTest() {
        game.launch();
        game.signIn();
        game.goTo(NextScene::Guild);
    }

    // Returns the pop-up in its own type, so a test can go on using it. The wait gives an answer
    // time to arrive, which lets callers count cards straight away.
    template <class PopUp>
    PopUp* open(PopUp* popUp) {
        popUp->setPosition(568, 320);
        FactorManage::getScene()->addChild(popUp, 100);
        game.wait(5);
        return popUp;
    }
    // Counts the node itself as well as everything below it, and goes on below a node that fits.
    static int count(Node* in, const std::function<bool(Node*)>& fits) {
        int found = fits(in);
        for (const Ref<Node>& child : in->getChildren()) found += count(child, fits);
        return found;
    }

    Game game;
};

TEST_F(HandbookTest, KnowsOfNoCardUntilThereIsAnAnswer) {
    game.server.answer(4, 417, [](World&, const Request&, Response& reply) { reply.set_usertotemsid("10110,10210"); });
    open(new CheckCard)->removeFromParent();
    // The handbook before this one has had its answer, so a count of 0 shows that nothing is
    // carried over. The cards then come before release() is called.
    game.server.hold(4, 417, 1);
    CheckCard* handbook = open(new CheckCard);
    game.waitForPicture("arena/hide1.png");
    const auto countCards = [=] { return count(handbook, stage::isA<FrontCard>); };
    EXPECT_EQ(countCards(), 0);
    game.waitUntil("the next answer", [=] { return countCards() > 0; });
    game.wait(5);
    EXPECT_EQ(countCards(), 2);
    game.server.release(4, 417);
}

TEST_F(HandbookTest, ShowsWhatThePlayerHasHad) {
    game.server.answer(4, 417, [](World&, const Request&, Response& reply) { reply.set_usertotemsid("10110,10210"); });
    CheckCard* handbook = open(new CheckCard);
    const auto isCard = stage::isA<FrontCard>;
    const auto isBack = stage::isPicture("arena/hide1.png");
    int kingdom = 0;
    int others = 0;
    // Keys compare as text: "10110" counts because its third character is above that of "10040",
    // while "10040" itself is left out.
    for (const auto& [cardId, row] : CardBase::getInstance()->totemCards)
        if (cardId > "10040") ++(row.text("race_id") == "1" ? kingdom : others);
    EXPECT_EQ(count(handbook, isCard), 2);
    EXPECT_EQ(count(handbook, isBack), kingdom - 2);

    game.tap(stage::find(isCard, handbook));
    game.wait(1);
    EXPECT_TRUE(stage::findTag(9898)) << "its details";
    game.tap(Point(568, 320));
    game.wait(1);

    game.tapPicture("shop/checkdemo.png");
    game.wait(3);
    // The answer named only two cards, yet every card of the other races shows its front.
    EXPECT_EQ(count(handbook, isCard), others) << "known from the start";
    EXPECT_EQ(count(handbook, isBack), 0);
    game.tapPicture("shop/checkkingdom.png");
    game.wait(5);
    EXPECT_EQ(count(handbook, isCard), 2);
    game.tapPicture("common/return.png");
    game.wait(0.7f);
    EXPECT_FALSE(stage::findPicture("shop/checkback.jpg"));
}

TEST_F(HandbookTest, ShowsWhatATrainingHasDone) {
    const Ref<FrontCard> before = make<FrontCard>(baseInfo.userCards.at("5001"), false);
    const Ref<FrontCard> after = make<FrontCard>(before, false);
    // One value rises and one falls, which calls for both colours and for exactly two arrows.
    after->hp = before->hp + 37;
    after->atk = before->atk - 5;
    open(new CardUp(before, after, 1));
    EXPECT_TRUE(game.showsText("This card will be used up"));
    // A value that is not on the stage gives black instead of a crash. The cast is unchecked, so
    // the number has to be drawn by a StrokeLabel.
    const auto color = [](int value) {
        auto* label = static_cast<StrokeLabel*>(stage::findText(std::to_string(value)));
        return label ? label->textColor : Color::Black;
    };
    EXPECT_EQ(color(after->hp), CardUp::getColor(1, 2));
    EXPECT_EQ(color(after->atk), CardUp::getColor(2, 1));
    const auto isArrow = stage::isPicture("train/right.png");
    EXPECT_EQ(count(FactorManage::getScene(), isArrow), 2) << "only what has changed";
    game.tap(Point(20, 20));
    game.wait(0.7f);
    EXPECT_FALSE(game.showsText("This card will be used up"));
}

TEST(TrapSprite, TellsATapFromAScroll) {
    TrapSprite* sprite = TrapSprite::create("cards/head.png");
    EXPECT_TRUE(sprite->isEmpty());
    // Each axis is measured on its own from (100, 100): 30 on both is still a tap, though 42 in a
    // straight line, while 30.5 across or 31 down is a scroll.
    const struct {
        Point to;
        bool moved;
    } cases[] = {{{130, 130}, false}, {{130.5f, 100}, true}, {{100, 69}, true}};
    for (const auto& [to, moved] : cases) {
        Touch* touch = Touch::create(0, {100, 100});
        ASSERT_TRUE(sprite->onTouchBegan(touch));
        touch->moveTo(to);
        sprite->onTouchMoved(touch);
        EXPECT_EQ(sprite->moved, moved) << to.x;
    }
    sprite->touchArea = {0, 0, 50, 50};
    EXPECT_FALSE(sprite->onTouchBegan(Touch::create(0, {100, 100})));
}

}  // namespace
