/*
 * Checks which touches a FrontCard takes and what a tap then does: open the details, select the
 * card in a picker, or mark it for sale. Area tests ask onTouchBegan directly through takes,
 * whereas the others send whole taps and drags through the stage. Details are recognised by their
 * tag in the scene.
 */
#include "battle/CardTest.h"
#include "cards/CardInfo.h"
#include "cards/CardSelect.h"

namespace {

class CardTouchTest : public CardTest {
protected:
    /// A head in a list, 96 points wide.
    FrontCard* addHead(Point point) {
        FrontCard* card = makeCard("15142");
        card->faceMode = 1;
        card->touchEnabled = true;
        card->setPosition(point);
        card->initCard(true, -50, true);
        scene->addChild(card);
        return card;
    }
    /// Whether a touch there is the card's.
    bool takes(FrontCard* card, Point point) {
        // Only the beginning of a touch is tried, so no tap is completed and the card's state
        // stays as it was for the next question.
        Ref<Touch> touch = Touch::create(0, point);
        return card->onTouchBegan(touch);
    }
    CardInfo* findDetails() { return static_cast<CardInfo*>(scene->getChildByTag(9898)); }
};

TEST_F(CardTouchTest, TheAreaGrowsWithWhatTheCardShows) {
    FrontCard* card = addHead({300, 300});
    // The lower left corner: 300 less half of 96 is 252. The far edge still belongs to the card,
    // so an offset of 96 is taken and 97 is not.
    const Point corner(252, 252);
    EXPECT_TRUE(takes(card, corner + Point(96, 200)));
    EXPECT_FALSE(takes(card, corner + Point(97, 50)));
    EXPECT_EQ(card->getRect(), Rect(252, 252, 96, 200));

    card->showCard(-22);
    // With name and worth shown, the area is 184 wide and 103 high instead of 96 by 200.
    EXPECT_TRUE(takes(card, corner + Point(184, 103)));
    EXPECT_FALSE(takes(card, corner + Point(50, 104)));

    card->fullTouchRect = false;
    EXPECT_FALSE(takes(card, corner + Point(101, 50)));
    EXPECT_TRUE(takes(card, corner + Point(100, 103)));
    // The card now begins at 132, so 150 and 160 both lie within its width. Only 160 is taken,
    // since the narrow area also has a limit on its left.
    card->setPosition(180, 300);
    EXPECT_FALSE(takes(card, {150, 300}));
    EXPECT_TRUE(takes(card, {160, 300}));
}

TEST_F(CardTouchTest, OnlyWhatThePlayerSeesTakesTouches) {
    FrontCard* card = addHead({300, 300});
    const Point middle(300, 300);
    EXPECT_TRUE(takes(card, middle));
    card->touchClip = {0, 0, 290, 640};
    EXPECT_FALSE(takes(card, middle));
    EXPECT_TRUE(takes(card, {280, 300}));
    // A clip without height means no clip at all, not one that shuts everything out.
    card->touchClip = {0, 0, 290, 0};
    EXPECT_TRUE(takes(card, middle));

    // The card's own visibility is unchanged; a hidden ancestor is enough.
    scene->setVisible(false);
    EXPECT_FALSE(takes(card, middle));
    scene->setVisible(true);
    card->touchEnabled = false;
    EXPECT_FALSE(takes(card, middle));
}

TEST_F(CardTouchTest, ATapOpensTheDetailsADragDoesNot) {
    FrontCard* card = addHead({300, 300});
    card->forceFullFace = true;
    card->detailValue = 4;
    stage::drag({300, 300}, {300, 331});
    EXPECT_EQ(findDetails(), nullptr);
    // The limit holds for each axis, not for the distance: 30 both ways is about 42 points and
    // still a tap, while 31 straight up is a drag.
    stage::drag({300, 300}, {330, 270});
    ASSERT_NE(findDetails(), nullptr);
    EXPECT_TRUE(findDetails()->inBattle);
    EXPECT_EQ(findDetails()->groupPosition, 4);
    EXPECT_EQ(findDetails()->touchPriority, -200);
}

TEST_F(CardTouchTest, OffTheStageACardForgetsItsTouches) {
    Ref<FrontCard> card = addHead({300, 300});
    // The Ref keeps the card alive off the stage. Adding it back does not restore its touches;
    // that takes addTouch, which may be called twice.
    card->removeFromParent(false);
    scene->addChild(card);
    tap({300, 300});
    EXPECT_EQ(findDetails(), nullptr);
    card->addTouch();
    card->addTouch();
    tap({300, 300});
    EXPECT_NE(findDetails(), nullptr);
}

TEST_F(CardTouchTest, InAPickerATapSelectsAndTheNextDeselects) {
    Ref<CardSelect> picker = make<CardSelect>();
    FrontCard* card = addHead({300, 300});
    card->ucardId = "u1";
    card->picker = picker;
    // The card is selectable while its selectType matches the picker's type. With 0 against 1,
    // further down, the same tap opens the details instead.
    card->selectType = picker->type = 1;
    tap({300, 300});
    EXPECT_TRUE(card->selected);
    EXPECT_TRUE(card->showMark->isVisible());
    EXPECT_EQ(picker->selectNum, 1);
    EXPECT_EQ(picker->currentCard, card);
    tap({300, 300});
    EXPECT_FALSE(card->selected);
    EXPECT_FALSE(card->showMark->isVisible());
    EXPECT_EQ(picker->selectNum, 0);
    EXPECT_EQ(findDetails(), nullptr);

    card->selectType = 0;
    tap({300, 300});
    EXPECT_FALSE(card->selected);
    EXPECT_NE(findDetails(), nullptr);
}

TEST_F(CardTouchTest, ForSaleATapTogglesTheMark) {
    FrontCard* card = addHead({300, 300});
    card->sellMode = true;
    for (bool selected : {true, false, true}) {
        tap({300, 300});
        EXPECT_EQ(card->selected, selected);
        EXPECT_EQ(stage::findPicture("cards/selecthero.png") != nullptr, selected);
    }
}

TEST_F(CardTouchTest, ALeaderShowsItsDetailsFromTheUpperLeft) {
    FrontCard* leader = makeCard("15142", 0);
    leader->initCard(true, 0, false);
    EXPECT_FALSE(leader->showMsg(Point(161, 500)));
    EXPECT_FALSE(leader->showMsg(Point(100, 320)));
    // The area is the left third and upper half of the 480 by 640 face: x up to 160 and y above
    // 320. At any other position than 0 even a point inside it is refused.
    EXPECT_TRUE(leader->showMsg(Point(160, 321)));
    leader->position = 1;
    EXPECT_FALSE(leader->showMsg(Point(100, 500)));
}

}  // namespace
