/*
 * Checks what four widgets put on the stage, by stepping time and looking at pictures, positions
 * and visibility. Numbers are read back from the parts of the picture their sprites show, effects
 * and shaking are observed before, during and after their run, and the drop-down list is worked by
 * taps at fixed points.
 */
#include "frame/widgets/DropDownList.h"
#include "frame/widgets/Effects.h"
#include "frame/widgets/NumberSprite.h"
#include "frame/widgets/ShakeAction.h"
#include "support/GameStage.h"

using NumberSpriteTest = GameStage;
using EffectsTest = GameStage;
using ShakeActionTest = GameStage;
using DropDownListTest = GameStage;

TEST_F(NumberSpriteTest, ShowsItsCellsInARow) {
    const struct {
        int value;
        const char* prefix;
        bool showPlus;
        std::vector<int> cells;
    } cases[] = {
        {12, "LV", false, {12, 13, 1, 2}},     {0, "blue2", true, {0}},          {-7, "", false, {11, 7}},
        {7, "***", true, {12, 13, 14, 10, 7}}, {305, "V", false, {13, 3, 0, 5}},
    };
    for (const auto& [value, prefix, showPlus, cells] : cases) {
        NumberSprite* number = NumberSprite::create();
        number->createByNum(value, prefix, "lv", 64, 12, showPlus);
        number->showNormal();
        std::vector<int> shown;
        for (const Ref<Node>& child : number->getChildren()) {
            Rect part = static_cast<Sprite*>(child.get())->getPart();
            // Turns the part back into a cell number on a sheet four cells wide: x = 64 and y =
            // 192 give 1 + 3 * 4 = 13.
            shown.push_back(int(part.x / 64 + part.y / 64 * 4));
        }
        EXPECT_EQ(shown, cells) << prefix << value;
        // Cells of 64 that overlap by 12 stand 52 apart, and the row is centred on 0. Four cells
        // therefore begin at -26 * 3 = -78.
        EXPECT_EQ(number->getChildren().front()->getPosition().x, -26 * (float(cells.size()) - 1));
    }
}

TEST_F(EffectsTest, PlayOnceOrStay) {
    const struct {
        // Names are told apart by case: "boom" plays once and goes, while "Boom" is unknown, has
        // no texture and stays.
        const char* name;
        bool seenAtOnce, stays;
    } cases[] = {{"boom", false, false},    {"lock", true, false}, {"breakcloth2", false, false},
                 {"thunder", false, false}, {"bird", true, true},  {"levelup", true, true},
                 {"vs", true, true},        {"Boom", true, true}};
    for (const auto& [name, seenAtOnce, stays] : cases) {
        // Held by a reference because some effects remove themselves from the scene, and they are
        // still questioned after that.
        Ref<Effects> effect = new Effects;
        effect->initEffect(name, 2, 500, 300);
        scene->addChild(effect);
        effect->RunActionByPoint(0.5f);
        EXPECT_EQ(effect->isVisible(), seenAtOnce) << name;
        // Just past the delay of 0.5 seconds, when even those hidden at first have to be seen.
        stage::stepSeconds(0.6f);
        EXPECT_TRUE(effect->isVisible()) << name;
        stage::stepSeconds(3);
        EXPECT_EQ(effect->getParent() != nullptr, stays) << name;
        EXPECT_EQ(effect->getTexture() != nullptr, std::string(name) != "Boom" && std::string(name) != "bird") << name;
    }
}

TEST_F(ShakeActionTest, PutsTheNodeBack) {
    Node* node = Node::create();
    node->setPosition(50, 60);
    scene->addChild(node);
    // The node must return both when the shaking runs out, after 0.7 of its 0.5 seconds, and when
    // it is stopped after 0.4.
    for (bool cutOff : {false, true}) {
        node->runAction(ShakeAction::create(0.5f, 20, 0));
        stage::stepSeconds(0.4f);
        EXPECT_NE(node->getPosition().x, 50);
        EXPECT_NEAR(node->getPosition().x, 50, 20);
        // The vertical strength is 0, so only x may move.
        EXPECT_EQ(node->getPosition().y, 60);
        if (cutOff)
            node->stopAllActions();
        else
            stage::stepSeconds(0.3f);
        EXPECT_EQ(node->getPosition(), Point(50, 60));
    }
}

TEST_F(DropDownListTest, OpensAndLeadsOn) {
    struct Listener : Node {
        void chosen(DropDownList*) { ++calls; }
        int calls = 0;
    };
    Ref<Listener> listener = make<Listener>();
    // The second of its kind works like the first.
    for (int i = 1; i <= 2; ++i) {
        DropDownList* bar = DropDownList::create(Sprite::create("mainscene/bottom.png"), {100, 80});
        bar->setCurTag(NextScene::Train);
        bar->setTargetCardGroup(listener, &Listener::chosen);
        bar->setBtouch(true);
        bar->setPosition(1000, 0);
        scene->addChild(bar);
        EXPECT_FALSE(stage::findPicture("downlist/fight.png", bar) == nullptr);

        stage::tap({1040, 40});
        stage::stepSeconds(0.2f);
        EXPECT_FALSE(stage::findPicture("downlist/train.png", bar));
        // Unfolded, the entry lies two widths of 100 to the left of the bar's own middle at 1000 +
        // 50. The current screen, Train, is not offered.
        EXPECT_EQ(stage::centerOf(stage::findPicture("downlist/fight.png", bar)), Point(1000 + 50 - 200, 40));
        stage::tap({1100, 40});
        // Folded entries still exist but lie beyond the right edge of the screen at 1136.
        EXPECT_GT(stage::centerOf(stage::findPicture("downlist/fight.png", bar)).x, 1136) << "folded up by the corner";

        stage::tap({1040, 40});
        stage::stepSeconds(0.2f);
        // Hits the middle of the fight entry. The listener hears of it once for each bar, and the
        // bar takes itself off the scene.
        stage::tap({850, 40});
        EXPECT_EQ(listener->calls, i);
        EXPECT_FALSE(bar->getParent());
    }
}
