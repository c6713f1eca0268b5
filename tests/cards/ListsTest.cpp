// The lists of cards and goods under a finger: each has to hear of it before what lies in it.

#include <gtest/gtest.h>

#include "cards/CardInfo.h"
#include "cards/CardSelect.h"
#include "cards/CheckCard.h"
#include "cards/SkillShow.h"
#include "cards/SkillSprite.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "server/Cards.h"
#include "shop/Store.h"
#include "support/Game.h"
#include "training/NeedInfo.h"
#include "training/TrainPopLayer.h"

namespace {

// Runs one touch check over eleven scrolling lists: a tap on a running list and a drag beside a
// second finger must open nothing, while a slightly shaky tap must. The helpers lead from a scene
// to each list, by tags and texts that exist only once the screen before them is open.
// findTarget() picks what to press, and getEffects() records which pop-ups and selection marks are
// visible. Comparing that record before and after a gesture tells whether something was pressed,
// whatever the list holds.
class ListsTest : public testing::Test {
protected:
    ListsTest() {
        // The world is filled before the launch, so the cards are there when the player signs in.
        // The last argument runs from 1 to 9 four times: i = 8 gives 9, and i = 9 gives 1 again.
        game.server.visit([](World& world) {
            world.player.set_recruitcardnormal(500);
            world.player.set_maxcard(200);
            for (int i = 0; i < 36; ++i) setCard(addCard(world, "15110"), "15110", i % 9 + 1);
        });
        game.launch();
        game.signIn();
        baseInfo.guideStep = 0;
    }

    void enter(NextScene scene) {
        game.goTo(scene);
        game.wait(0.5f);
    }
    void press(int tag) {
        game.tap(stage::findTag(tag));
        game.wait(1);
    }
    void openTraining() {
        enter(NextScene::Train);
        game.tapText("Train");
        game.wait(1);
        press(TrainPopLayer::BTN_SKILL_UPGRADE);
    }
    void openSources() {
        openTraining();
        press(TrainPopLayer::BTN_SOURCES);
    }
    void open(BasicPopLayer* popUp) {
        enter(NextScene::Guild);
        popUp->setPosition(568, 320);
        FactorManage::getScene()->addChild(popUp, 100);
        game.wait(2);
    }
    void drawCards() {
        enter(NextScene::Draw);
        press(DrawLayer::Normal);
        press(DrawType::NormalSecond);
        game.wait(4);
    }

    /// The one that stands nearest to the middle of the list.
    static Node* findTarget(const BarScrollView* list, const std::function<bool(Node*)>& isTarget) {
        const std::vector<Node*> targets = stage::collect(isTarget, list->getContainer());
        // The smallest element of an empty vector is its end, which must not be dereferenced
        // below.
        if (targets.empty()) stage::fail("an empty list");
        return *std::ranges::min_element(targets, {}, [=](Node* node) {
            // The penalty outweighs distances on the stage: a touchable node 300 away scores 300
            // and beats an untouchable one at the very centre, which scores 1000000.
            return stage::centerOf(node).distanceTo(list->getStageBox().center()) + (node->canBeTouched() ? 0 : 1e6f);
        });
    }
    /// What taps have opened and chosen, and where.
    static std::vector<std::pair<const Node*, float>> getEffects() {
        const auto isEffect = [](Node* node) {
            const auto isPicture = [=](const char* path) { return stage::isPicture(path)(node); };
            return node->isVisible() && (stage::isA<CardInfo, SkillShow>(node) || isPicture("cards/selectcard.png") ||
                                         isPicture("cards/selecthero.png") || isPicture("common/smallshine.png"));
        };
        std::vector<std::pair<const Node*, float>> effects;
        for (const Node* node : stage::collect(isEffect))
            effects.emplace_back(node->getParent(), node->getPosition().x + 10000 * node->getPosition().y);
        return effects;
    }

    Game game;
};

TEST_F(ListsTest, PressWhatStandsStillAndNothingThatRuns) {
    const auto isCard = stage::isA<FrontCard>;
    const auto isSkill = stage::isA<SkillSprite>;
    const auto isRow = [](Node* node) { return node->getTag() == TrainPopLayer::BTN_MATERIAL; };
    const auto isItem = [](Node* node) { return node->getTag() == Store::ItemCell; };
    // Each entry enters its own scene first, so no list depends on the screen that the one before
    // it left open. The way is the direction of scrolling: upright by default, sideways for the
    // handbook.
    const struct {
        const char* name;
        std::function<void()> open;
        std::function<bool(Node*)> isTarget;
        Point way{0, 1};
    } lists[] = {
        {"cards to sell", [this] { enter(NextScene::Draw), press(DrawLayer::Sell); }, isCard},
        {"cards for a place", [this] { enter(NextScene::CardGroup), game.tap(Point(498, 380)), game.wait(1); }, isCard},
        {"cards to train", [this] { enter(NextScene::Train), game.tapPicture("cardgroup/hero.png"); }, isCard},
        {"material", [this] { openTraining(); }, isRow},
        {"its cards", [this] { openTraining(); }, isCard},
        {"its skills", [this] { openTraining(); }, isSkill},
        {"cards to look for", [this] { openSources(); }, isCard},
        {"their skills", [this] { openSources(); }, isSkill},
        {"new cards", [this] { drawCards(); }, isCard},
        {"the handbook", [this] { open(new CheckCard); }, isCard, {1, 0}},
        {"the store", [this] { open(new Store(false)); }, isItem},
    };
    for (const auto& [name, open, isTarget, way] : lists) {
        SCOPED_TRACE(name);
        open();
        game.wait(1);
        std::vector<BarScrollView*> views = stage::findAll<BarScrollView>();
        BarScrollView* list = views.back();
        const Point end = list->minContainerOffset();
        // Starts halfway, so the list has room to run in both directions. With an end of -600 an
        // upright list is set to -300.
        list->setContentOffset({way.x * end.x / 2, way.x > 0 ? end.y : end.y / 2}, false);
        game.wait(0.5f);

        // Taken after opening, since a list may come up with something already chosen.
        const auto before = getEffects();
        const Point start = stage::centerOf(findTarget(list, isTarget));
        stage::drag(start, start + way * 60, 3);
        game.step();
        // The target is looked up again because the list has moved on since the drag. This tap
        // lands while it still runs, so it may stop the list but press nothing.
        stage::tap(findTarget(list, isTarget));
        game.wait(0.7f);
        EXPECT_EQ(getEffects(), before) << "a finger that stops it";

        const Point still = stage::centerOf(findTarget(list, isTarget));
        const Ref<Touch> thumb = Touch::create(1, list->getStageBox().center() - Point(0, 80));
        Director::get().getTouches().began(thumb);
        // The drag covers 25, less than the 30 that a TrapSprite still takes for a tap, so
        // distance alone would not rule a press out.
        stage::drag(still, still + way * 25, 3);
        // Cancelled instead of ended, so that lifting the thumb cannot count as a tap of its own.
        Director::get().getTouches().cancelled(thumb);
        game.wait(0.7f);
        EXPECT_EQ(getEffects(), before) << "a finger that scrolls beside a thumb";

        // This comes last because it changes the effects, and the checks above compare with the
        // untouched record.
        stage::drag(still, still + Point(10, 10), 2);
        game.wait(0.2f);
        EXPECT_NE(getEffects(), before) << "a tap that trembles";
    }
}

}  // namespace
