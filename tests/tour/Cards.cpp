// Cards in all their faces, before the screens that show them.

#include "frame/app/FactorManage.h"
#include "tour/CardSheet.h"
#include "tour/Tour.h"

// Replaces the running scene with one sheet of cards after another and stops at each. The battle
// sheet gets a second stop half a second later, and the tear is caught 1 + 2 = 3 seconds into its
// 4.4.
void tourCards(Tour& tour) {
    Game& game = tour.game;
    const auto open = [&](CardSheet::Page page) {
        Director::get().replaceScene(make<CardSheet>(page));
        game.wait(1);
    };
    open(CardSheet::Large);
    tour.stop("cards");
    open(CardSheet::Lists);
    tour.stop("cards-in-lists");
    open(CardSheet::Battle);
    tour.stop("cards-on-the-board");
    game.wait(0.5f);
    tour.stop("cards-big-skill");
    open(CardSheet::Break);
    game.wait(2);
    tour.stop("cards-clothes-tear");
    FactorManage::switchScene(NextScene::Login);
    game.wait(1);
}
