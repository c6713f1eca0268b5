#include "recruit/DrawCard.h"

#include "battle/FightEnd.h"
#include "battle/FrontCard.h"

DrawCard::DrawCard(const FieldMap& card, int, int kind, int touchPriority) : card(card), drawKind(kind) {
    this->touchPriority = touchPriority;
}

void DrawCard::onEnter() {
    enterPopup();
    auto* face = new FrontCard(false, true);
    face->cardId = card.text("card_id");
    face->faceMode = 0;
    face->position = 0;
    face->initCard(true, touchPriority, false);
    face->setPosition(0, 0);
    face->setScale(0.6f);
    addChild(face, 1);
    enterAction(this);
}

bool DrawCard::onTouchBegan(Touch*) {
    if (closed) return true;
    exitAction(this);
    constexpr int fromBattle = -1;
    if (auto* result = drawKind == fromBattle ? dynamic_cast<FightEnd*>(getParent()) : nullptr) result->noWaitFinish();
    return true;
}
