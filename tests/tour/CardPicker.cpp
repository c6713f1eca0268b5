// The card picker, as each kind of screen shows it, and all that can be learned of a card.

#include "cards/CardInfo.h"
#include "data/CardBase.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/PickerScreen.h"
#include "tour/Tour.h"

namespace {

// PickerScreen::open clears the scene each time, so the pointer is taken anew and the earlier
// screen must not be used after that.
void tourPicker(Tour& tour) {
    Game& game = tour.game;
    PickerScreen* screen = PickerScreen::open(CardSelect::Training);
    game.wait(1);
    tour.stop("train-a-card");
    screen->picker->toTabItem(2);
    game.wait(1);
    tour.stop("train-a-front-card");

    screen = PickerScreen::open(CardSelect::Place);
    screen->picker->keepCardId = "5007";
    screen->picker->toTabItem(1);
    // Brings the picker from 980 to 400; without this the stop would have it still in its hidden
    // place.
    screen->moveCardSelect(false);
    game.wait(1);
    tour.stop("choose-a-leader");

    screen = PickerScreen::open(CardSelect::Sale);
    // onEntered hides the picker of a sale, so it has to be shown before its pictures and texts
    // can be found and tapped.
    screen->picker->showCard();
    screen->picker->TPtotalshow(1);
    game.wait(1);
    game.tapPicture("common/selectborder.png");
    game.wait(0.5f);
    tour.stop("sell-cards");
    game.tapText("Sell");
    game.wait(1);
    tour.stop("sell-valuable-cards");
}

void tourDetails(Tour& tour) {
    Game& game = tour.game;
    PickerScreen::open(CardSelect::Training);
    game.wait(1);
    game.tap(Point(890, 320));
    game.wait(1);
    tour.stop("card-details");
    // Looked for within the details only: the picker is in the same scene, and a search from the
    // top would take the first text that fits, perhaps one on a card behind.
    game.tap(stage::findText("Battle Cry 1", stage::findTag(CardInfo::Tag)));
    game.wait(0.5f);
    tour.stop("skill");
    game.tap(Point(100, 100));
    game.wait(0.5f);
    game.tapPicture("common/max.png");
    game.wait(1);
    tour.stop("card-fully-trained");
    game.tapPicture("common/breakcloth.png");
    game.wait(3);
    tour.stop("card-clothes-tear-in-details");
    game.wait(3);
    game.tap(Point(690, 90));
    game.wait(1);

    // The card from initCard is the caller's to let go. autorelease does it later and not at once,
    // for the card is still needed up to showMsg.
    FrontCard* card = CardBase::getInstance()->initCard(FieldMap{{"card_id", "15132"}});
    card->autorelease();
    card->forceFullFace = true;
    card->detailValue = 1;
    card->attrs = {{0, 0, 40, 12}, {1, 0, 25, 0}};
    card->buffs = {{3, 4, true, 0}, {12, 2, false, 0}};
    card->showMsg();
    game.wait(1);
    tour.stop("card-in-battle");
}

}  // namespace

// Guild is only a place to stand in: PickerScreen::open throws out what the scene holds. The
// switch to Main at the end leaves that emptied scene behind.
void tourCardPicker(Tour& tour) {
    FactorManage::switchScene(NextScene::Guild);
    tour.game.waitForScene(int(NextScene::Guild));
    tourPicker(tour);
    tourDetails(tour);
    FactorManage::switchScene(NextScene::Main);
    tour.game.waitForScene(int(NextScene::Main));
}
