// Dialogs, lists and widgets that all screens share.

#include "frame/CustomMessageBox.h"
#include "frame/FactorManage.h"
#include "tour/Tour.h"

void tourFrame(Tour& tour) {
    Game& game = tour.game;
    game.wait(1);
    tour.stop("title");

    auto* question = new CustomConfirmBox("Spend 200 gold to train the Squire Rowan once more?", -229);
    question->setPosition(568, 320);
    FactorManage::getScene()->addChild(question, 1000);
    game.wait(1);
    tour.stop("question");
    game.tapPicture("common/close.png");
    game.wait(1);
}
