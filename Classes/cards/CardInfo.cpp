#include "cards/CardInfo.h"

#include "battle/FrontCard.h"
#include "engine/stage/Action.h"

CardInfo::CardInfo(FrontCard* card, bool, int groupPosition)
    : groupPosition(groupPosition), shownCard(make<FrontCard>(card, false)) {}

void CardInfo::onEnter() {
    enterPopup();
    shownCard->faceMode = 0;
    shownCard->showValues = true;
    shownCard->touchEnabled = false;
    shownCard->initCard(true, 0, false);
    shownCard->setScale(0.895f);
    addChild(shownCard, 200);
    runAction(Action::moveTo(0.2f, {568, 320}));
}
