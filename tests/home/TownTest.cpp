// A player in the home town.

#include <gtest/gtest.h>

#include <functional>

#include "cards/CardGoupInfo.h"
#include "cards/CardGroupLayer.h"
#include "engine/base/Clock.h"
#include "engine/ui/Menu.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "home/ChatWith.h"
#include "home/MainLayer.h"
#include "shop/RechargeValue.h"
#include "shop/Shop.h"
#include "support/Game.h"
#include "support/MapPlayer.h"
#include "tutorial/GuideLayer.h"

using enum GuideLayer::Lesson;

// Launches a whole game and signs in for each test. The helpers search the town that is on the
// stage at the moment of the call, so a node found before a visit() should be looked up again
// after it.
class TownTest : public testing::Test {
protected:
    TownTest() {
        game.launch();
        game.signIn();
        baseInfo.serverTimeAtLogin = 0;  // whatever the hour is, midnight is far
        // Puts the free draw far into the future, so that its lesson does not begin by itself; the
        // test of the lessons sets this to 0 to bring it on.
        baseInfo.knightDrawTime = 1 << 30;
    }

    void visit() {
        game.goTo(NextScene::Main);
        game.wait(0.5f);
    }
    // Null while another screen is up, because the cast fails then; the helpers below need the
    // town on the stage.
    static MainLayer* town() {
        return dynamic_cast<MainLayer*>(FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
    }
    static Node* find(int tag) { return stage::findTag(tag, town()); }
    // A name plate carries the tag of its building less PlateOffset, so one constant leads to
    // both.
    static Node* plate(int place) { return find(place - MainLayer::PlateOffset); }
    /// A figure of the resource bar has the same tag.
    static bool offersRewards() { return stage::findTag(MainLayer::RewardButton, find(MainLayer::RewardMenuTag)); }
    static bool isMarked(Node* node) { return node->getChildByTag(MarkTag) != nullptr; }
    static float scroll() { return baseInfo.mainSceneOffsetX; }

    /// Brings the building into view and taps it.
    void tapPlace(Node* item) {
        // The layer with the gate to the world moves only 0.65 points for each point of scroll;
        // buildings that share its parent need a longer way.
        const float speed = item->getParent() == find(MainLayer::WorldGate)->getParent() ? 0.65f : 1;
        // Moves the item's centre to x 568. On the slower layer an item 130 points too far right
        // needs a scroll of 200, since 200 * 0.65 = 130.
        baseInfo.mainSceneOffsetX -= (stage::centerOf(item).x - 568) / speed;
        // A shift of 0 makes the layers take up the offset that was written directly into
        // baseInfo.
        town()->moveScene(0);
        game.tap(item);
    }

    Game game;
};

TEST_F(TownTest, EveryBuildingLeadsSomewhereAndBack) {
    const std::pair<int, NextScene> scenes[] = {
        {MainLayer::RecruitHall, NextScene::Draw},      {MainLayer::GuildHall, NextScene::Guild},
        {MainLayer::DemonTower, NextScene::Demontower}, {MainLayer::ArenaGate, NextScene::Arena},
        {MainLayer::TrainingGround, NextScene::Train},  {MainLayer::CardHall, NextScene::CardGroup},
        {MainLayer::WorldGate, NextScene::World},       {MainLayer::StoryHouse, NextScene::Story},
    };
    for (auto [place, scene] : scenes) {
        SCOPED_TRACE(place);
        visit();
        // The scenes are opened by the name plates and the pop-ups further down by the buildings
        // themselves, so both ways in are tried.
        tapPlace(plate(place));
        game.waitForScene(int(scene));
        game.wait(1);
        // The world is left by the home button on its map. Other scenes have a return or a close
        // picture; return goes first where it is found.
        if (scene == NextScene::World)
            game.tap(MapPlayer::findButton(WorldLayer::HomeButton));
        else
            game.tapPicture(stage::findPicture("common/return.png") ? "common/return.png" : "common/close.png");
        game.waitForScene(int(NextScene::Main));
    }
    struct PopUp {
        int place;
        std::string title;  // a text or a picture
        std::string exit = "common/close.png";
    };
    const PopUp popups[] = {
        {MainLayer::Storehouse, "store/store.png", "common/return.png"},
        {MainLayer::TrialHall, "Hero trials"},
        {MainLayer::ShopHouse, "shop/shopword.png"},
        {MainLayer::ElfHome, "shop/shopword.png"},
    };
    // A player without elves is led to the shop, hence the same title for ElfHome as for
    // ShopHouse.
    baseInfo.userElves.clear();
    for (const auto& [place, title, exit] : popups) {
        SCOPED_TRACE(title);
        auto isOpen = [&] { return stage::findText(title) || stage::findPicture(title); };
        tapPlace(find(place));
        game.waitUntil("the pop-up", isOpen);
        game.wait(1);
        game.tapPicture(exit);
        // Waits for the title to go before the next tap, or the old pop-up could pass for the new
        // one.
        game.waitUntil("the town", [&] { return !isOpen(); });
        game.wait(0.5f);
    }
}

TEST_F(TownTest, ABuildingWithoutALockIsOpenWhateverLevelTheServerNames) {
    // Below any real level: a building whose limit was merely 0 would be closed to this player.
    baseInfo.gameUserInfo["level"] = "-1";
    visit();
    EXPECT_EQ(find(MainLayer::TrainingGround)->getOpacity(), 255);
    tapPlace(plate(MainLayer::TrainingGround));
    game.waitForScene(int(NextScene::Train));
}

TEST_F(TownTest, BuildingsOpenWithTheLevel) {
    struct Door {
        int place;
        int level;
        const char* message;
        // The gate to the world is the exception: it keeps its full opacity while it is closed.
        bool greyed = true;
    };
    const Door doors[] = {
        {MainLayer::Storehouse, 8, "The storehouse opens at level 8."},
        {MainLayer::GuildHall, 5, "The guild hall opens at level 5."},
        {MainLayer::DemonTower, 8, "The demon tower opens at level 8."},
        {MainLayer::ArenaGate, 10, "The arena opens at level 10."},
        {MainLayer::TrialHall, 10, "The hero trials open at level 10."},
        {MainLayer::ElfHome, 8, "Elves show themselves from level 8 on."},
        {MainLayer::WorldGate, 3, "The gate to the world opens at level 3.", false},
    };
    // At 1 the guild hall still keeps to its level. At 2, as set further down, it lets in a player
    // of level 4.
    baseInfo.guideSteps[GuildOpens] = 1;
    for (const Door& door : doors) {
        SCOPED_TRACE(door.message);
        baseInfo.gameUserInfo["level"] = std::to_string(door.level);
        visit();
        EXPECT_EQ(find(door.place)->getOpacity(), 255);
        // One level below the limit: the arena is plain at 10 and greyed at 9, where a tap brings
        // only the message.
        baseInfo.gameUserInfo["level"] = std::to_string(door.level - 1);
        visit();
        EXPECT_EQ(find(door.place)->getOpacity(), door.greyed ? 200 : 255);
        tapPlace(plate(door.place));
        game.waitForText(door.message, 1);
        game.wait(2);
    }
    // No visit() follows, and the town was built for level 2. The tap itself has to look at the
    // level and the lesson.
    baseInfo.gameUserInfo["level"] = "4";
    baseInfo.guideSteps[GuildOpens] = 2;
    tapPlace(find(MainLayer::GuildHall));
    game.waitForScene(int(NextScene::Guild));
}

TEST_F(TownTest, TheTownFollowsTheFinger) {
    visit();
    EXPECT_EQ(scroll(), -300) << "where a new game begins";
    // Two steps up from a building is the layer that carries it; its position shows how far that
    // part of the town has moved.
    Node* near = find(MainLayer::TrialHall)->getParent()->getParent();
    Node* middle = find(MainLayer::WorldGate)->getParent()->getParent();

    stage::drag({300, 60}, {304, 60});
    EXPECT_EQ(scroll(), -300) << "a trembling finger";
    // 100 points bring the scroll from -300 to -200. The near layer follows fully, the middle one
    // by 0.65: -200 * 0.65 = -130.
    stage::drag({300, 60}, {400, 60});
    game.wait(1);
    EXPECT_EQ(scroll(), -200) << "no swipe, no glide";
    EXPECT_FLOAT_EQ(near->getPosition().x, -200);
    EXPECT_FLOAT_EQ(middle->getPosition().x, -130);

    stage::drag({150, 60}, {1000, 60}, 100);
    stage::drag({150, 60}, {1000, 60}, 100);
    // Twice 850 points from -200 would lead to 1500, but the town ends at 568, and its middle
    // layer at 568 * 0.65 = 369.2.
    EXPECT_EQ(scroll(), 568);
    EXPECT_FLOAT_EQ(middle->getPosition().x, 369.2f);
    visit();
    EXPECT_EQ(scroll(), 568) << "the next visit begins here";

    // One finger of two; and a finger that the phone takes away leaves the town free.
    TouchDispatcher& touches = Director::get().getTouches();
    Ref<Touch> first = Touch::create(0, {300, 60}), second = Touch::create(1, {400, 60});
    touches.began(first);
    touches.began(second);
    // The second finger pulls to the left, where there is room. Had it any say, the scroll would
    // drop below 568.
    second->moveTo({200, 60});
    touches.moved(second);
    EXPECT_EQ(scroll(), 568);
    // If the town went on waiting for the cancelled finger, the drag that follows would move
    // nothing.
    touches.cancelled(first);
    touches.ended(second);
    stage::drag({400, 60}, {300, 60});
    EXPECT_EQ(scroll(), 468);
}

TEST_F(TownTest, ASwipeGlidesAndABuildingUnderItStaysClosed) {
    baseInfo.mainSceneOffsetX = 0;
    visit();
    // The fast part begins at the first fast move: 300 points from there.
    Ref<Touch> touch = Touch::create(0, {150, 60});
    TouchDispatcher& touches = Director::get().getTouches();
    touches.began(touch);
    // Four moves of 100 points: the town follows them all, so it stands at 400 when the finger
    // lifts.
    for (float x : {250, 350, 450, 550}) {
        touch->moveTo({x, 60});
        touches.moved(touch);
    }
    touches.ended(touch);
    EXPECT_EQ(scroll(), 400);
    game.wait(2);
    // The glide adds 96 points to the 400 that the finger has covered.
    EXPECT_EQ(scroll(), 496);

    baseInfo.mainSceneOffsetX = 0;
    town()->moveScene(0);
    const Point cards = stage::centerOf(find(MainLayer::TrainingGround));
    // The finger comes from 100 points to the left and lifts right on the building, which must not
    // take that for a tap.
    stage::drag(cards - Point(100, 0), cards);
    game.wait(1);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Main));
}

TEST_F(TownTest, ABuildingOpensForATapAndNotForAScroll) {
    // The length sets the speed: swipe(10) covers 50 points and leaves the town at rest, swipe(60)
    // covers 300 and sends it gliding.
    const auto swipe = [](float step) { stage::drag({300, 60}, {300 + 5 * step, 60}); };
    // This touch is never ended, so the thumb still rests when the other finger comes.
    const auto rest = [] { Director::get().getTouches().began(Touch::create(1, {300, 60})); };
    const struct {
        const char* finger;
        // How far the finger wanders between touching and lifting: 15 points are still a tap, 25
        // are a scroll.
        Point way;
        std::function<void()> before;
        bool opens;
    } cases[] = {
        {"taps", {}, {}, true},
        {"trembles to the right", {15, 0}, {}, true},
        {"trembles to the left", {-15, 0}, {}, true},
        {"trembles up", {0, 15}, {}, true},
        {"taps after a slow scroll", {}, [swipe] { swipe(10); }, true},
        {"scrolls", {30, 0}, {}, false},
        {"taps beside a thumb that rests", {}, rest, true},
        {"scrolls beside a thumb that rests", {-25, 0}, rest, false},
        {"stops the gliding town",
         {},
         [this, swipe] {
             swipe(60);
             // Only two frames, so the town is still on its way when the finger lands; that touch
             // stops it and does no more.
             game.step(2);
         },
         false},
    };
    for (const auto& [finger, way, before, opens] : cases) {
        SCOPED_TRACE(finger);
        baseInfo.mainSceneOffsetX = 0;
        visit();
        // Most rows have nothing to do beforehand, and calling an empty std::function would throw.
        if (before) before();
        // Measured only now, because a swipe beforehand has moved the building.
        const Point building = stage::centerOf(find(MainLayer::TrainingGround));
        stage::drag(building, building + way, 3);
        game.wait(1);
        EXPECT_EQ(FactorManage::getScene()->getTag(), int(opens ? NextScene::Train : NextScene::Main));
    }
}

/// The plate and the building lead to the same place, and one lies beside the other.
TEST_F(TownTest, ATapThatRollsOffANamePlateOpensItsBuilding) {
    for (const float way : {15.f, -15.f}) {
        SCOPED_TRACE(way);
        baseInfo.mainSceneOffsetX = 0;
        visit();
        const Rect box = plate(MainLayer::RecruitHall)->getStageBox();
        // Starts 5 points inside the border of the plate and rolls 15, so the finger lifts 10
        // points outside it, above or below.
        const Point edge(box.center().x, way > 0 ? box.top() - 5 : box.y + 5);
        stage::drag(edge, edge + Point(0, way), 3);
        game.waitForScene(int(NextScene::Draw), 2);
    }
}

TEST_F(TownTest, TheTownStaysWhereAFingerHasHeldItStill) {
    baseInfo.mainSceneOffsetX = 0;
    visit();
    const Ref<Touch> finger = Touch::create(0, {150, 60});
    TouchDispatcher& touches = Director::get().getTouches();
    touches.began(finger);
    for (const float x : {250, 350, 450, 550}) {
        finger->moveTo({x, 60});
        touches.moved(finger);
    }
    // The same moves end in a glide to 496 in the swipe test; this rest before lifting must cancel
    // it.
    game.wait(0.3f);
    touches.ended(finger);
    game.wait(1);
    EXPECT_EQ(scroll(), 400);
}

TEST_F(TownTest, BadgesTellWhereSomethingWaits) {
    game.server.answer(12, 1207, [](World&, const Request&, Response& reply) { reply.mutable_msg()->set_value(3); });
    visit();
    EXPECT_TRUE(isMarked(plate(MainLayer::PostOffice)));
    EXPECT_TRUE(isMarked(plate(MainLayer::GuildHall)));
    EXPECT_TRUE(isMarked(find(MainLayer::TaskButton)));
    EXPECT_TRUE(isMarked(find(MainLayer::DailyTaskButton)));
    EXPECT_TRUE(offersRewards());

    // The reward centre hides its menu when it is empty, and asks again when rewards were received.
    find(MainLayer::RewardMenuTag)->setVisible(false);
    game.server.answer(9, 933, [](World&, const Request&, Response& reply) {
        reply.set_rewardcount(1);
        reply.set_taskgift(2);
        // An explicit 0 takes the guild hall's mark away, whereas a field left out of the answer
        // leaves its mark as it was.
        reply.set_guildapplycount(0);
    });
    // Takes the mark away by hand. The flag for new mail is set as well, yet getData() alone must
    // not bring the mark back.
    removeTaggedChildren(plate(MainLayer::PostOffice));
    baseInfo.newMailFlag = true;
    town()->getData();
    game.wait(0.5f);
    EXPECT_TRUE(offersRewards());
    EXPECT_FALSE(isMarked(plate(MainLayer::GuildHall)));
    EXPECT_FALSE(isMarked(find(MainLayer::DailyTaskButton)));
    EXPECT_TRUE(isMarked(find(MainLayer::TaskButton))) << "the server did not tell, so it stays";
    EXPECT_FALSE(isMarked(plate(MainLayer::PostOffice))) << "only an entry marks new mail";

    // A refusal tells nothing new, so the marks have to stay.
    game.server.refuse(9, 933, 9999);
    town()->getData();
    game.wait(0.5f);
    EXPECT_TRUE(isMarked(find(MainLayer::TaskButton)));
    auto isBadge = [](const Ref<Node>& child) { return child->getTag() == MarkTag; };
    // isMarked() is content with one mark or more; only counting shows that repeated answers do
    // not pile them up.
    EXPECT_EQ(std::ranges::count_if(find(MainLayer::TaskButton)->getChildren(), isBadge), 1) << "however often told";
}

TEST_F(TownTest, WhoComesHomeJustAsHisSessionHasRunOutFindsWhatWaitsForHim) {
    game.goTo(NextScene::Guild);
    game.wait(1);
    game.server.visit([](World& world) { world.inbox.resize(world.inbox.size() + 1); });
    game.server.dropSession();
    visit();
    // The requests of this visit meet a session that is gone, so the news may come later than
    // usual: wait for it and do not look at once.
    game.waitUntil("the reward button", offersRewards);
    game.waitUntil("the marks", [] { return isMarked(plate(MainLayer::PostOffice)); });
    EXPECT_TRUE(isMarked(plate(MainLayer::GuildHall)));
}

TEST_F(TownTest, TheMonitorMarksWhatThePlayerCouldDo) {
    baseInfo.gameUserInfo["game_money"] = "0";
    baseInfo.gameUserInfo["recruit_card_normal"] = "0";
    // Ten of these are enough for a mark, even without money; with nine, below, the mark goes.
    baseInfo.gameUserInfo["recruit_card_king"] = "10";
    visit();
    EXPECT_TRUE(isMarked(plate(MainLayer::RecruitHall)));
    baseInfo.gameUserInfo["recruit_card_king"] = "9";
    // Empties the fourth place of the first group, which is what the card hall is then marked for.
    baseInfo.groupCards[0][3] = "";
    // No new visit: the town has to notice both changes by itself while it stands.
    game.wait(15);
    EXPECT_FALSE(isMarked(plate(MainLayer::RecruitHall)));
    EXPECT_TRUE(isMarked(plate(MainLayer::CardHall)));
}

TEST_F(TownTest, TheButtonBarStaysAsThePlayerLeftIt) {
    // The bar's state is read from where one of its buttons stands: at x 428 it is open.
    auto isBarOpen = [] { return find(MainLayer::SystemButton)->getPosition().x == 428; };
    visit();
    EXPECT_TRUE(isBarOpen());
    EXPECT_EQ(find(MainLayer::LuckyDrawButton)->getPosition().x, 28);
    game.tap(find(MainLayer::BarToggle));
    game.wait(0.5f);
    EXPECT_FALSE(isBarOpen());
    visit();
    EXPECT_FALSE(isBarOpen());
    game.tap(find(MainLayer::BarToggle));
    game.wait(0.5f);
    EXPECT_TRUE(isBarOpen());

    game.tap(find(MainLayer::ChatButton));
    EXPECT_TRUE(ChatWith::getInstance()->isVisible());

    // With a lesson under way the bar begins closed, although the player left it open; the lesson
    // outranks the habit.
    baseInfo.guideStep = TownWalk;
    visit();
    EXPECT_FALSE(isBarOpen()) << "something is explained";
}

TEST_F(TownTest, TheChatButtonBlinksUntilAPrivateLineWasSeen) {
    // Blinking shows as a change of opacity within three frames; a button at rest keeps the same
    // value.
    const auto isBlinking = [this] {
        Node* button = find(MainLayer::ChatButton);
        const int before = button->getOpacity();
        game.step(3);
        return button->getOpacity() != before;
    };
    // Opening the chat counts as having seen the lines, so this ends the blinking.
    const auto look = [this] {
        game.tap(find(MainLayer::ChatButton));
        game.wait(0.5f);
        game.tapPicture("common/close.png");
    };
    EXPECT_TRUE(isBlinking()) << "somebody has written before";
    look();
    EXPECT_FALSE(isBlinking());

    const struct {
        const char* name;
        int type;
        bool isNews;
    } lines[] = {{"Velma", 5, false}, {"Rowan", 3, false}, {"Rowan", 5, true}, {"Rowan", 2, false}};
    // Type and sender both count: type 5 is news from Rowan but not from Velma, and Rowan's types
    // 3 and 2 are none.
    for (const auto& [name, type, isNews] : lines) {
        game.server.visit([&](World& world) {
            protocol::Msg& line = world.chat.emplace_back();
            line.set_sendname(name);
            line.set_msgtype(type);
        });
        visit();
        // Long enough for the town to ask for the chat again.
        game.wait(11);
        EXPECT_EQ(isBlinking(), isNews) << name << type;
        // The blinking has to outlast a new visit, for the line is still unseen; only look() ends
        // it.
        visit();
        EXPECT_EQ(isBlinking(), isNews) << name << type;
        look();
        EXPECT_FALSE(isBlinking());
    }
}

TEST_F(TownTest, MoveComesBackUpToItsLimit) {
    const auto getMove = [] {
        std::lock_guard lock(baseInfo.mutex);
        return baseInfo.gameUserInfo.number("move");
    };
    ASSERT_EQ(getMove(), 40);
    game.waitUntil(
        "more move", [&] { return getMove() > 40; }, 1000);
    // Puts the server's war clock six hours ahead, so the missing move is due without waiting for
    // it.
    game.server.visit([](World& world) { world.war.clock = [] { return clockSeconds() + 6 * 3600; }; });
    game.waitUntil(
        "all of it", [&] { return getMove() >= 60; }, 1000);
    EXPECT_EQ(getMove(), 60);
}

TEST_F(TownTest, OverMidnightTheDayIsAskedForAnew) {
    game.server.answer(9, 928, [](World&, const Request&, Response& reply) {
        reply.mutable_gameuser()->set_userid("1001");
        reply.mutable_gameuser()->set_move(77);
        reply.mutable_gameuser()->set_signstate(1);
        reply.set_sid("s-2");
        // Five seconds into the new day, so the next midnight is far off and the third visit below
        // asks for nothing.
        reply.set_severtime(5);
    });
    // One minute before midnight: the first visit still belongs to the old day, and the 60 seconds
    // below end it.
    baseInfo.serverTimeAtLogin = 86400 - 60;
    visit();
    EXPECT_EQ(game.countRequests(9, 928), 1) << "from the title";
    game.wait(60);
    visit();
    EXPECT_EQ(game.countRequests(9, 928), 2);
    EXPECT_EQ(baseInfo.gameUserInfo.text("move"), "77");
    EXPECT_TRUE(game.showsText("77")) << "the bar follows";
    EXPECT_TRUE(isMarked(find(MainLayer::SignButton)));
    visit();
    EXPECT_EQ(game.countRequests(9, 928), 2);
}

TEST_F(TownTest, TheNewDayReachesAPlayerWhoHasWalkedOn) {
    game.server.visit([](World& world) { world.player.set_move(57); });
    // Already five seconds past the midnight after the login, so this very visit asks for the new
    // day.
    baseInfo.serverTimeAtLogin = 86405;
    baseInfo.consumeLimits["move_num"] = "11";
    // Keeps the answer back until the town that asked for it has been left.
    game.server.hold(9, 928);
    visit();
    FactorManage::switchScene(NextScene::Guild);
    game.waitForScene(int(NextScene::Guild));
    game.server.release(9, 928);
    game.wait(0.5f);
    // Yesterday's 11 purchases are forgotten although another screen is up by now; the answer must
    // not depend on the town.
    EXPECT_EQ(baseInfo.consumeLimits.number("move_num"), 0);
    EXPECT_EQ(baseInfo.gameUserInfo.text("move"), "57");
}

TEST_F(TownTest, TheMailTakesEveryTouch) {
    visit();
    tapPlace(plate(MainLayer::PostOffice));
    game.wait(0.5f);
    // This picture belongs to the panel under the mail. If the tap got through, the player would
    // leave the letters, and the button to write would be out of reach.
    game.tap(stage::findPicture("playerinfo/cardgroup.png"));
    game.wait(0.5f);
    game.tapText("Write");
    EXPECT_TRUE(stage::findPicture("mail/write.png"));
}

TEST_F(TownTest, WhoHurriesToThePostOfficeFindsHisLettersToo) {
    // The town's question about new letters is still open when the post office asks for the
    // letters themselves.
    game.server.hold(12, 1207);
    visit();
    tapPlace(plate(MainLayer::PostOffice));
    game.wait(0.5f);
    game.server.release(12, 1207);
    game.waitForText("The harbour at dawn");
    game.tapPicture("common/return.png");
    // The late answer to the town's question must not mark letters that have been read meanwhile.
    EXPECT_FALSE(isMarked(plate(MainLayer::PostOffice)));
    visit();
    EXPECT_FALSE(isMarked(plate(MainLayer::PostOffice))) << "he has read them";
}

TEST_F(TownTest, LettersThatWereReadAreNotNewAlthoughTheTownBeforeWasStillAsking) {
    for (int frames = 0; frames < 6; ++frames) {  // whichever of the two is the first to find the line free
        // A new title each round, so that a letter of the round before cannot satisfy the wait
        // below.
        const std::string title = "Letter " + std::to_string(frames);
        game.server.visit([&](World& world) { world.inbox.emplace_back().set_title(title); });
        game.server.hold(12, 1207);
        visit();
        // The second visit comes while the first town's question is still held, so an older
        // question stands before those of this town and its post office.
        visit();
        tapPlace(plate(MainLayer::PostOffice));
        game.wait(0.5f);
        game.step(frames);
        game.server.release(12, 1207);
        game.waitForText(title);
        game.wait(0.5f);
        game.tapPicture("common/return.png");
        EXPECT_FALSE(isMarked(plate(MainLayer::PostOffice))) << frames;
    }
}

TEST_F(TownTest, NoPopUpLetsATapThroughToThePanelOrTheBar) {
    using Town = MainLayer;
    for (int place : {Town::Storehouse, Town::TrialHall, Town::PostOffice, Town::RankingBoard, Town::ShopHouse,
                      Town::ElfHome, Town::RewardButton, Town::EventButton, Town::DailyTaskButton, Town::HandbookButton,
                      Town::RechargeButton, Town::LuckyDrawButton}) {
        SCOPED_TRACE(place);
        visit();
        // Noted before the pop-up opens, so the tap goes to where the panel's picture lies beneath
        // it.
        const Point deck = stage::centerOf(stage::findPicture("playerinfo/cardgroup.png"));
        // Activated directly, so buildings out of view need no scrolling first.
        static_cast<MenuItem*>(find(place))->activate();
        game.wait(1);
        for (Point point : {deck, Point(60, 580), Point(290, 580)}) game.tap(point);
        // Any of these three would mean that a tap has reached the panel or the bar behind the
        // pop-up.
        EXPECT_FALSE(stage::find([](Node* node) {
            return dynamic_cast<CardGroupLayer*>(node) || dynamic_cast<CardGoupInfo*>(node) ||
                   dynamic_cast<CustomConfirmBoxMoney*>(node);
        }));
    }
}

TEST_F(TownTest, NewPlayersAreShownOneThingAtATime) {
    // Visits the town at this level and returns the lesson that begins there, 0 for none. The
    // lesson is then noted as done, so the next call moves on to another.
    auto begins = [this](int level) {
        baseInfo.gameUserInfo["level"] = std::to_string(level);
        baseInfo.guideStep = 0;
        visit();
        const int step = baseInfo.guideStep;
        if (step > 0) baseInfo.guideSteps[step] = 1;
        return step;
    };
    for (int step : {WorldOpens, ArenaOpens, GuildOpens, FourthCard, FreeRecruitment}) baseInfo.guideSteps[step] = 0;
    EXPECT_EQ(begins(2), 0);
    // The fourth place is filled, so there is nothing to teach: the step is noted and sent to the
    // server, and the world's lesson waits for the next visit.
    EXPECT_EQ(begins(3), 0) << "has found out about the fourth card";
    EXPECT_EQ(game.countRequests(9, 105), 1);
    EXPECT_EQ(baseInfo.guideSteps[FourthCard], 1);
    EXPECT_EQ(begins(3), WorldOpens);
    EXPECT_TRUE(find(1071));
    baseInfo.guideSteps[FourthCard] = 0;
    // Now the place is empty, and the same step begins as a real lesson.
    baseInfo.groupCards[0][3] = "";
    EXPECT_EQ(begins(3), FourthCard);
    baseInfo.knightDrawTime = 0;
    // Three lessons are due at level 12. They come one a visit, in this order.
    EXPECT_EQ(begins(12), FreeRecruitment);
    EXPECT_EQ(begins(12), GuildOpens);
    EXPECT_EQ(begins(12), ArenaOpens);

    // Three things compete now. The action the player came with goes first, then the lesson, and
    // the login event only when neither is left.
    baseInfo.guideSteps[WorldOpens] = 0;
    baseInfo.gameUserInfo["login_event_id"] = "31";
    baseInfo.nextSceneAction = 1;
    EXPECT_EQ(begins(12), 0) << "she has come for the trials";
    EXPECT_TRUE(game.showsText("Hero trials"));
    // The action is used up, or each later visit would open the trials again.
    EXPECT_EQ(baseInfo.nextSceneAction, -1);
    EXPECT_EQ(begins(12), WorldOpens);
    EXPECT_FALSE(stage::findPicture("events/sevenday/bg.jpg"));
    EXPECT_EQ(begins(12), 0);
    EXPECT_TRUE(stage::findPicture("events/sevenday/bg.jpg"));
}

TEST_F(TownTest, WhoDoesNothingIsTalkedTo) {
    visit();
    const Node* bubble = stage::findPicture("mainscene/dialog.png");
    game.wait(15);
    EXPECT_EQ(bubble->getOpacity(), 0);
    // The bubble is still hidden after 15 seconds without a touch and shown after 21.
    game.wait(6);
    EXPECT_EQ(bubble->getOpacity(), 255);
    EXPECT_EQ(bubble->getChildren().size(), 1u);
    game.tap(Point(300, 60));
    game.wait(0.5f);
    EXPECT_EQ(bubble->getOpacity(), 0);
}

TEST_F(TownTest, AnHourWithAServerThatComesAndGoes) {
    visit();
    auto count = [this] {
        size_t requests = 0;
        for (auto [service, command] : {std::pair(9, 933), {12, 1207}, {12, 1203}, {9, 1209}, {9, 928}, {9, 922}})
            requests += game.countRequests(service, command);
        return requests;
    };
    // Every third minute, beginning with the second, the server refuses the four questions; in the
    // others it answers. Each minute also has one scroll, now left, now right, and one extra
    // getData().
    auto spendMinutes = [&](int minutes) {
        for (int minute = 0; minute < minutes; ++minute) {
            const bool away = minute % 3 == 1;
            for (auto [service, command] : {std::pair(9, 933), {12, 1207}, {12, 1203}, {9, 1209}})
                away ? game.server.refuse(service, command, 9999) : game.server.restore(service, command);
            game.wait(20);
            stage::drag({300, 60}, {minute % 2 ? 900.0f : 100.0f, 60});
            town()->getData();
            game.wait(40);
        }
    };
    // These minutes are not measured: what is made once and kept must not look like growth.
    spendMinutes(6);
    const int objects = Object::getLiveCount();
    const size_t before = count();
    spendMinutes(60);
    // Even a single object left behind each minute would make 60 and break this limit.
    EXPECT_LE(Object::getLiveCount(), objects + 20);
    // Four looks for news and two for badges a minute, and some for the chat and the move.
    EXPECT_LE(count() - before, 60u * 6 + 16);
    // A refused question must not leave the loading cover over the town.
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(TownTest, TheNewsPassBehindPopUpsAndBeforeAllElse) {
    visit();
    town()->showAnounceContent("The north wall holds.");
    const Node* news = stage::findText("The north wall holds.")->getParent()->getParent();
    // One pop-up far in front and one further back: the news has to find its place behind either.
    for (int z : {100, 5}) {
        auto* popup = new CustomMessageBox("Read me");
        town()->addChild(popup, z);
        // The order is put right while frames run, so one has to pass before it is compared, and
        // another after the pop-up has gone.
        game.step();
        EXPECT_LT(news->getZ(), z);
        popup->removeFromParent();
        game.step();
        EXPECT_EQ(town()->getChildren().back().get(), news);
    }
}

TEST_F(TownTest, ALongLineOfNewsPassesInPiecesThatEveryPhoneCanDraw) {
    visit();
    std::string news;
    for (int i = 0; i < 50; ++i) news += "北墙";
    town()->setReadAnounceTimer(false);  // nothing newer comes in between
    town()->showAnounceContent(news + "\nholds.");
    std::string shown;
    for (StrokeLabel* piece : stage::findAll<StrokeLabel>(stage::findPicture("anounce/background.png", town()))) {
        // The pieces have to come in reading order with nothing lost between them; joined, they
        // give the line again, with a space for the line break.
        shown += piece->getText();
        EXPECT_LT(piece->getSize().width, 1200);
        // A piece that had wrapped would be taller than a single line.
        EXPECT_LT(piece->getSize().height, 48);
    }
    EXPECT_EQ(shown, news + " holds.");
    // 50 * 48 / 50 is 48, so this waits 55 seconds. The news is still there then, and gone five
    // seconds later.
    game.wait(7 + 50 * 48 / 50);
    EXPECT_TRUE(stage::findPicture("anounce/background.png", town())) << "its end can be read, too";
    game.wait(5);
    EXPECT_FALSE(stage::findPicture("anounce/background.png", town()));
}

TEST_F(TownTest, TwoFingersOpenOnlyOnePopUp) {
    const Point plusGold(691, 580), recharge(1080, 585);
    for (const auto& [first, second] : {std::pair(plusGold, recharge), std::pair(recharge, plusGold)})
        for (int framesBetween : {0, 5}) {
            visit();
            TouchDispatcher& touches = Director::get().getTouches();
            const Ref<Touch> fingers[] = {Touch::create(0, first), Touch::create(1, second)};
            // Both fingers are down before either lifts, so each has already pressed its button
            // when the first pop-up opens.
            for (const Ref<Touch>& finger : fingers) touches.began(finger);
            touches.ended(fingers[0]);
            // With 0 frames both lift within the same frame; with 5 the first pop-up is already on
            // the stage.
            game.step(framesBetween);
            touches.ended(fingers[1]);
            game.wait(1);
            // The button released first wins, whichever it is, and the other pop-up must stay
            // away.
            EXPECT_EQ(stage::find<Shop>() != nullptr, first == plusGold);
            EXPECT_EQ(RechargeValue::m_this != nullptr, first == recharge);
        }
}
