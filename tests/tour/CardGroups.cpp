// Card groups: building them, choosing one, and the pop-ups around the player's cards.

#include "cards/CardGroupLayer.h"
#include "cards/CardSelect.h"
#include "cards/CardUp.h"
#include "cards/CheckCard.h"
#include "cards/SelectGroup.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "tour/Tour.h"

namespace {

void enter(Game& game, NextScene scene) {
    game.goTo(scene);
    game.wait(1);
}

// Leaves the pop-up open in the running scene: closing it is up to the caller.
template <class PopUp>
void open(Tour& tour, PopUp* popUp, const char* name) {
    popUp->setPosition(568, 320);
    FactorManage::getScene()->addChild(popUp, 100);
    tour.game.wait(4);
    tour.stop(name);
}

// findTag passes over what is hidden, so the button must be visible by now, or the tap fails.
void press(Game& game, int tag) {
    game.tap(stage::findTag(tag));
    game.wait(0.8f);
}

void tourBuilding(Tour& tour) {
    Game& game = tour.game;
    // Leaves a gap at index 4 of the first group, for the picker to fill further down. It has to
    // be there before the screen is entered.
    baseInfo.groupCards[0][4] = "";
    baseInfo.gameUserInfo["level"] = "5";
    baseInfo.unlockedGroupCount = 4;
    enter(game, NextScene::CardGroup);
    tour.stop("card-group");
    game.tap(Point(368, 390));
    game.wait(1);
    tour.stop("fill-a-place");
    // The card is itself a node, so the tap finds it wherever it stands in the list. at() throws
    // if the player has no such card.
    game.tap(baseInfo.userCards.at("5012"));
    game.wait(1);
    tour.stop("place-filled");
    press(game, CardSelect::LevelUpButton);
    tour.stop("train-from-the-group");
    game.tapPicture("common/close.png");
    game.wait(0.5f);
    game.tapPicture("cardgroup/return.png");
    game.wait(0.5f);
    // The filled place has not been saved yet, and that is what the next stop is about.
    press(game, CardGroupLayer::Next);
    tour.stop("save-first");
    game.tapPicture("common/close.png");
    game.wait(1);
    press(game, CardGroupLayer::Choose);
    tour.stop("choose-a-group-to-build");
    game.tap(Point(1100, 20));
    game.wait(0.5f);
    // The screen is entered again with the level raised from 5 to 12 and the count still at 4. The
    // wait is 0.2 and not the whole second of enter, so that the stop comes early, while the place
    // opens.
    baseInfo.gameUserInfo["level"] = "12";
    baseInfo.unlockedGroupCount = 4;
    game.goTo(NextScene::CardGroup);
    game.wait(0.2f);
    tour.stop("a-place-opens");
    baseInfo.unlockedGroupCount = 5;
}

}  // namespace

void tourCardGroups(Tour& tour) {
    Game& game = tour.game;
    tourBuilding(tour);
    enter(game, NextScene::Main);
    auto* chooser = new SelectGroup(NextScene::World);
    chooser->setPosition(230, 0);
    FactorManage::getScene()->addChild(chooser, 100);
    game.wait(0.5f);
    tour.stop("choose-a-group");
    game.tap(Point(1100, 320));

    open(tour, new CheckCard, "handbook");
    game.tapPicture("shop/checkdemo.png");
    game.wait(3);
    tour.stop("handbook-demons");
    game.tapPicture("common/return.png");
    game.wait(1);

    // The second card is made from the first before the first is lowered, so the two differ by 2
    // levels, 84 hp and 6 atk. Lowered earlier, both would start from the same low values. The
    // player's own card is not touched, as both are objects of their own.
    const Ref<FrontCard> before = make<FrontCard>(baseInfo.userCards.at("5007"), false);
    const Ref<FrontCard> after = make<FrontCard>(before, false);
    before->level -= 2;
    before->hp -= 84;
    before->atk -= 6;
    before->heroSkill.level = 2;
    open(tour, new CardUp(before, after, 1), "trained-card");
    game.tap(Point(20, 20));
    game.wait(1);
}
