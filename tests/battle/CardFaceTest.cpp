/*
 * Builds FrontCards through their init methods and checks what comes out: pictures, sizes, texts,
 * star rows, worth, and what a copied card keeps. A test makes a bare card with makeCard, sets the
 * fields that choose its face and then calls a builder, because the face is put together during
 * that call. The finished node tree is read back with textsOf for the labels and countPictures for
 * the sprites.
 */
#include "battle/CardTest.h"
#include "frame/widgets/StrokeLabel.h"

namespace {

/// The texts on a card, in drawing order.
std::string textsOf(Node* node) {
    // Brackets keep neighbouring texts apart and make a blank label visible: no label gives "", an
    // empty one gives "[]". A label ends the descent, so nothing below it is listed.
    std::string texts;
    if (auto* label = dynamic_cast<StrokeLabel*>(node)) return "[" + label->getText() + "]";
    if (auto* label = dynamic_cast<Label*>(node)) return "[" + label->getText() + "]";
    for (const Ref<Node>& child : node->getChildren()) texts += textsOf(child);
    return texts;
}

TEST_F(CardTest, FacesByModeAndPlace) {
    constexpr auto Show = &FrontCard::initShowCard;
    constexpr auto Card = &FrontCard::initCard;
    constexpr auto Border = &FrontCard::initBorderCard;
    struct Case {
        bool (FrontCard::*build)(bool, int, bool);
        const char* cardId;
        int position, faceMode;
        const char* picture;
        Size size;
        const char* inside;
    };
    const char* leader = "cards/1/51/4/card.jpg";
    for (const Case& c : {
             // Digits of the id make the path: 15142 becomes 1/51/4 and 10220 becomes 1/02/2, with
             // the fifth digit unused. The border number does not simply follow the last folder,
             // for 10020 lies in 1/00/2 yet wears headborder4.
             Case{Show, "15142", 1, 1, "cards/headborder4.png", {96, 96}, "cards/1/51/4/head.png"},
             Case{Show, "10220", 1, 1, "cards/headborder2.png", {96, 96}, "cards/1/02/2/head.png"},
             Case{Show, "10020", 1, 1, "cards/headborder4.png", {96, 96}, "cards/1/00/2/head.png"},
             Case{Show, "15142", 0, 1, leader, {480, 640}, ""},
             Case{Show, "15142", 1, 0, leader, {480, 640}, ""},
             Case{Show, "", 0, 1, "cards/blankcard.png", {159, 224}, ""},
             Case{Show, "", 1, 1, "cards/headborder1.png", {96, 96}, ""},
             Case{Show, "15", 1, 1, "cards/headborder1.png", {96, 96}, ""},
             Case{Card, "15142", 1, 0, leader, {480, 640}, ""},
             Case{Card, "15142", 0, 1, leader, {480, 640}, "cards/area/4/star.png"},
             Case{Card, "15142", 4, 1, "cards/headborder1.png", {96, 96}, "cards/1/51/4/head.png"},
             Case{Border, "15142", 0, -1, "cards/border.png", {200, 72}, "cards/1/51/4/body.png"},
             Case{Border, "15142", 6, -1, "cards/borders.png", {200, 72}, "cards/1/51/4/body.png"},
         }) {
        SCOPED_TRACE(std::string(c.cardId) + " as " + c.picture);
        FrontCard* card = makeCard(c.cardId, c.position);
        card->faceMode = c.faceMode;
        // A builder reports success for an id of more than three characters, or for position 0
        // whatever the id: "" gives true at 0 but false at 1, as does "15". Even after false the
        // card must have the picture and size of its empty frame.
        const bool isThere = card->cardId.size() > 3 || c.position == 0;
        EXPECT_EQ((card->*c.build)(true, 0, false), isThere);
        EXPECT_EQ(card->getPath(), c.picture);
        EXPECT_EQ(card->getSize(), c.size);
        if (*c.inside) {
            EXPECT_EQ(countPictures(c.inside, card), 1);
        }
    }
}

TEST_F(CardTest, OpponentsLookTheOtherWay) {
    FrontCard* fighter = makeCard("15142");
    fighter->initBorderCard(false, 0, false);
    EXPECT_FALSE(fighter->isFlippedX());
    EXPECT_TRUE(bodyOf(fighter)->isFlippedX());
    FrontCard* body = makeCard("15142");
    // initBody is told no side, so the card gets its place first. Here the card itself is flipped,
    // while initBorderCard above flips only the body inside it.
    body->setPosition(1136, 0);
    body->initBody();
    EXPECT_TRUE(body->isFlippedX());
    EXPECT_EQ(body->getScale(), 1.5f);
}

TEST_F(CardTest, AsManyStarPlacesAsTheGradeAllows) {
    struct Case {
        int colorLevel, star, full, empty;
    };
    // Level 2 gives three places, so 1 star leaves 2 empty and 0 stars leave 3. Level 1 with 5
    // stars still shows all 5, and the empty count stops at 0 instead of going negative.
    for (auto [colorLevel, star, full, empty] : {Case{2, 1, 1, 2}, Case{2, 0, 0, 3}, Case{1, 5, 5, 0}}) {
        for (int faceMode : {0, 1}) {
            FrontCard* card = makeCard("10220", 0);
            card->faceMode = faceMode;
            card->showValues = true;
            card->colorLevel = colorLevel;
            card->star = star;
            card->initCard(true, 0, false);
            EXPECT_EQ(countPictures("cards/area/2/star.png", card), full);
            EXPECT_EQ(countPictures("cards/area/star.png", card), empty);
        }
    }
}

TEST_F(CardTest, TheLargeFaceTellsValuesSkillsAndEvents) {
    baseInfo.eventCards["15142"] = {{"event_id", "3"}};
    FrontCard* card = makeCard("15142");
    card->faceMode = 0;
    card->showValues = true;
    card->hp = 520;
    card->atk = 60;
    card->sp = 40;
    card->level = 12;
    card->colorLevel = 4;
    // Skills are {id, level}. The fixture gives skill 8 no picture, so its name "Rest" is missing
    // from the texts below, while skill 7 at level 3 reads "Battle Cry 3".
    card->activeSkill = {8, 2};
    card->assistSkill = {7, 3};
    card->initCard(true, 0, false);
    EXPECT_EQ(textsOf(card), "[520][60][40][Battle Cry 3][SS][LV][12]");
    // The skill without a picture keeps its row free.
    EXPECT_EQ(stage::findText("Battle Cry 3", card)->getPosition(), Point(330, 99));
    EXPECT_EQ(countPictures("cards/activity.png", card), 1);

    FrontCard* other = makeCard("10220");
    other->faceMode = 0;
    other->initCard(true, 0, false);
    EXPECT_EQ(textsOf(other), "");
    // Drawing a card without an event must not add an entry for it, as a lookup with operator[]
    // would.
    EXPECT_EQ(baseInfo.eventCards.size(), 1u);
}

TEST_F(CardTest, ListsShowNameAndWorthForTheirTab) {
    FrontCard* card = makeCard("15142");
    card->hp = 100;
    card->atk = 10;
    card->sp = 5;
    card->heroSkill.level = 2;
    card->activeSkill.level = 3;
    struct Case {
        int mode, worth;
    };
    // Mode -25 is worth the hp alone, 100, and mode 7 is worth nothing. Each call also overwrites
    // fp, so the last case leaves it at 0 and showCard below has to work out its figure afresh.
    for (auto [mode, worth] : {Case{-23, 350}, Case{-24, 350}, Case{-25, 100}, Case{-22, 550}, Case{7, 0}}) {
        EXPECT_EQ(card->getFP(mode), worth) << mode;
        EXPECT_EQ(card->fp, worth);
    }

    card->name = "Marshal Rowan";
    card->initCard(true, 0, false);
    card->showCard(-25);
    EXPECT_EQ(textsOf(card), "[100][LV 0][Rowan]");
    card->count = 3;
    card->changeName();
    card->showCard(-22);
    EXPECT_EQ(textsOf(card), "[550][LV 0][Rowan x3]");
    card->count = 1;
    // The shown name starts after the space: "Marshal Rowan" became "Rowan" above. Without a space
    // the name stays whole, and a leading space leaves an empty label. The worth stays 550 because
    // changeName touches only the name.
    for (auto [name, shown] : {std::pair{"Rowan", "[Rowan]"}, {" Rowan", "[]"}}) {
        card->name = name;
        card->changeName();
        EXPECT_EQ(textsOf(card), std::string("[550][LV 0]") + shown);
    }
}

TEST_F(CardTest, ACopyIsTheSameCardButBehavesLikeANewOne) {
    FrontCard* card = makeCard("15142", 4);
    card->see = "1";
    card->atkType = 8;
    card->heroSkill = {7, 0};
    card->assistSkill = {8, 6};
    card->clothBroken = true;
    // Any non-null address will do to show that a copy drops its picker. No CardSelect stands
    // behind it, so it may be compared but not used.
    card->picker = reinterpret_cast<CardSelect*>(card);
    FrontCard* copy = make<FrontCard>(card, false);
    // Had the copy taken over see as well, this would read "151421".
    EXPECT_EQ(copy->cardId + copy->see, "15142");
    EXPECT_EQ(copy->atkType, 8);
    // A hero skill of level 0 is raised to 1 in the copy, while the assist skill keeps its 6.
    EXPECT_EQ(copy->heroSkill.level, 1);
    EXPECT_EQ(copy->assistSkill.level, 6);
    EXPECT_TRUE(copy->clothBroken);
    EXPECT_EQ(copy->cardScale, 1);
    EXPECT_EQ(copy->position, -1);
    EXPECT_EQ(copy->picker, nullptr);
}

}  // namespace
