// What a card's details and a skill's explanation say.

#include "cards/CardInfo.h"
#include "cards/SkillShow.h"
#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "engine/stage/TimeScale.h"
#include "support/GameStage.h"

namespace {

// Provides one skill, a player of level 12 and three catalogue cards that differ only in id and
// star, so that the arrows have neighbours to move between.
class DetailTest : public GameStage {
protected:
    DetailTest() {
        baseInfo.skillInfo[3] = {{"name", "Cleave"},      {"pic", "skills/3.png"}, {"skilltype", "1"},
                                 {"explain", "%d, %d%%"}, {"explain2", "now %d"},  {"explainbase", "50"},
                                 {"explainup", "5"},      {"explainbase1", "100"}, {"explainup1", "10"}};
        baseInfo.gameUserInfo["level"] = "12";
        CardBase::getInstance()->cardCatalog = {
            {"15110", makeRow("15110", 0)}, {"15111", makeRow("15111", 1)}, {"15112", makeRow("15112", 2)}};
    }
    // The figures the tests expect fit one gain per ten levels: none at level 7, three at level
    // 30, so 100 + 3 * 25 = 175 and 10 + 3 * 3 = 19.
    static FieldMap makeRow(const std::string& cardId, int star) {
        return {{"card_id", cardId}, {"name", "Squire Rowan"}, {"race_id", "1"}, {"color_level", "1"},
                {"atk", "100"},      {"atk_up", "25"},         {"hp", "10"},     {"hp_up", "3"},
                {"max_grade", "30"}, {"active_skill", "3"},    {"cost", "5"},    {"star", std::to_string(star)}};
    }
    Ref<FrontCard> makeCard() {
        FrontCard* card = CardBase::getInstance()->initCard(makeRow("15110", 0));
        card->autorelease();
        card->level = 7;
        card->exp = 4;
        card->activeSkill.level = 2;
        return card;
    }
    CardInfo* show(CardInfo* info) {
        // It starts below the stage, and the wait lets it arrive, since a tap too early does not
        // close it.
        info->setPosition(568, -320);
        scene->addChild(info, 1000, 9898);
        stage::stepSeconds(0.7f);
        return info;
    }
    static Color colorOf(const std::string& text) {
        auto* label = static_cast<StrokeLabel*>(stage::findText(text));
        // Black for a missing text makes a comparison with grey fail instead of reading through
        // null.
        return label ? label->textColor : Color::Black;
    }
    const Color grey{96, 96, 96};
};

TEST_F(DetailTest, TellWhatThePlayersCardCanDoInItsPlace) {
    show(new CardInfo(makeCard(), false, 4));
    for (const char* text : {"Squire Rowan", "Kingdom", "7 / 30", "4 / 10", "Cleave 2"})
        EXPECT_TRUE(stage::findText(text)) << text;
    EXPECT_EQ(colorOf("100"), grey);
    EXPECT_EQ(colorOf("Cleave 2"), grey);
    EXPECT_TRUE(stage::findPicture("common/back.png"));
}

TEST_F(DetailTest, PreviewTheFullyTrainedCardAndItsStars) {
    show(new CardInfo(makeCard(), false, -1));
    tapPicture("common/max.png");
    stage::stepSeconds(0.7f);
    for (const char* text : {"MAX", "175", "19", "30 / 30", "Cleave 10 (Max)"})
        EXPECT_TRUE(stage::findText(text)) << text;
    const auto tapArrow = [](const char* arrow) {
        tapPicture(arrow);
        stage::stepSeconds(0.7f);
        return stage::find<CardInfo>()->getCard()->cardId;
    };
    // The first card has nothing to its left, so it stays. The third tap to the right stays at
    // 15112 in the same way.
    EXPECT_EQ(tapArrow("draw/arrowleft.png"), "15110");
    EXPECT_EQ(tapArrow("draw/arrowright.png"), "15111");
    EXPECT_EQ(tapArrow("draw/arrowright.png"), "15112");
    EXPECT_EQ(tapArrow("draw/arrowright.png"), "15112");
    EXPECT_EQ(tapArrow("draw/arrowleft.png"), "15111");
}

TEST_F(DetailTest, ABattleAllButStandsStillMeanwhile) {
    const int battle = 0;
    // Only the address of battle matters: it identifies the holder of scale 3, which must come
    // back once the details are gone.
    TimeScale::hold(&battle, 3);
    Ref<FrontCard> card = makeCard();
    card->attrs = {{0, 0, 40, 0}, {1, 0, 0, 9}};
    card->buffs = {{3, 4, true, 0}};
    const auto open = [&] {
        auto* info = new CardInfo(card, false, 1);
        info->inBattle = true;
        return show(info);
    };
    CardInfo* info = open();
    EXPECT_EQ(TimeScale::get(), 0.005f);
    // The base of 100 and the 40 from the first entry of attrs make the 140 checked next.
    EXPECT_TRUE(stage::findText("Own 100 / Leader 40"));
    EXPECT_TRUE(stage::findText("140"));
    EXPECT_FALSE(stage::findPicture("common/max.png"));
    stage::tap({20, 20});
    // Checked before any further step: the scale returns with the tap itself, while the node is
    // given 0.2 seconds to go.
    EXPECT_EQ(TimeScale::get(), 3);
    stage::stepSeconds(0.2f);
    EXPECT_FALSE(scene->getChildByTag(9898));

    // However it goes, it does not leave the game frozen.
    info = open();
    info->removeFromParent();
    EXPECT_EQ(TimeScale::get(), 3);
    TimeScale::release(&battle);
}

TEST_F(DetailTest, OpenOneAtATimeAndStayBeforeWhatTheyCover) {
    const Ref<FrontCard> card = makeCard();
    card->initCard(true, -233, false);
    EXPECT_TRUE(card->showMsg());
    // This is another card object, so the refusal holds across cards and not just for the one
    // already shown.
    EXPECT_FALSE(makeCard()->showMsg());
    stage::stepSeconds(0.7f);
    tapPicture("common/max.png");
    stage::stepSeconds(0.7f);
    // Two below the -233 given to the card, and it must still be so after the switch to the fully
    // trained view.
    EXPECT_EQ(static_cast<CardInfo*>(scene->getChildByTag(CardInfo::Tag))->touchPriority, -235);
}

TEST_F(DetailTest, EventCardsShowWhatTheyGain) {
    // The gains are percentages of the base: 150 on 10 hit points shows 5 more, 120 on 100 attack
    // shows 20 more, and 100 shows none.
    baseInfo.eventCards["15110"] = {{"event_id", "1"}, {"hp_up", "150"}, {"atk_up", "120"}, {"sp_up", "100"}};
    show(new CardInfo(makeCard(), false, 0));
    for (const char* text : {"<Event card>", " + 5", " + 20", " + 0"}) EXPECT_TRUE(stage::findText(text)) << text;
    baseInfo.eventCards.clear();
}

TEST_F(DetailTest, AnEarlyTapDoesNotCloseThem) {
    // Built by hand because show would wait 0.7 seconds, and the tap has to come before that.
    auto* info = new CardInfo(makeCard(), false, 0);
    info->setPosition(568, -320);
    scene->addChild(info, 1000, 9898);
    stage::tap({20, 20});
    stage::stepSeconds(0.7f);
    EXPECT_TRUE(scene->getChildByTag(9898));
}

TEST_F(DetailTest, SkillsAreExplainedWithTheirNumbers) {
    // The numbers fit base plus ten steps, divided by ten: (50 + 10 * 5) / 10 = 10 and (100 + 10 *
    // 10) / 10 = 20. The flag chooses between explain and explain2.
    EXPECT_EQ(SkillShow::getExplanation(3, 10, true), "10, 20%");
    EXPECT_EQ(SkillShow::getExplanation(3, 10, false), "now 10");
    baseInfo.skillInfo[3]["explainbase1"] = "-1";
    EXPECT_EQ(SkillShow::getExplanation(3, 10, true), "10, 10%");
    EXPECT_EQ(SkillShow::getExplanation(99, 1, true), "");
    // Whatever the text is, it is a text and no instruction.
    baseInfo.skillInfo[3]["explain"] = "%s %n %d %d %d %";
    // Two numbers fill the first two %d; the third and the other percent signs stay as plain text.
    EXPECT_EQ(SkillShow::getExplanation(3, 10, true), "%s %n 10 10 %d %");
    // The reference is to the stored string, so the loop lengthens what getExplanation will read.
    std::string& text = baseInfo.skillInfo[3]["explain"] = "x";
    for (int i = 0; i < 100; ++i) text += "怪";
    // Of 301 bytes, 1 + 84 * 3 = 253 remain: the cut falls between characters, and one more would
    // make 256.
    EXPECT_EQ(SkillShow::getExplanation(3, 10, true).size(), 253);
}

TEST_F(DetailTest, ASkillIsExplainedByATapOnItsNameToo) {
    auto* icon = new SkillSprite(3, 2, -200);
    icon->setPosition(400, 300);
    icon->setTexture(nullptr);
    icon->setSize({40, 40});
    scene->addChild(icon);
    const auto explains = [&](Point from, Point to) {
        stage::stepSeconds(0.5f);
        stage::drag(from, to);
        const bool shown = stage::findText("Cleave LV 2") != nullptr;
        // Closes what it opened, so that the next try starts without an explanation on the stage.
        if (shown) stage::tap({10, 10});
        EXPECT_FALSE(stage::findText("Cleave LV 2"));
        return shown;
    };
    EXPECT_TRUE(explains({400, 300}, {400, 300}));
    // The area reaches past the icon's 40 units: 55 to the right of its position still counts, 65
    // does not.
    EXPECT_TRUE(explains({455, 300}, {455, 300}));
    EXPECT_FALSE(explains({465, 300}, {465, 300}));
    EXPECT_FALSE(explains({400, 300}, {400, 335}));
    icon->hitWidthFactor = 2;
    EXPECT_TRUE(explains({535, 300}, {535, 300}));
    icon->clipRect = {0, 0, 500, 640};
    // The clip ends at 500, so the tap at 535 that has just worked is now ignored.
    EXPECT_FALSE(explains({535, 300}, {535, 300}));
}

}  // namespace
