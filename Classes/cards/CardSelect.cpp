#include "cards/CardSelect.h"

CardSelect* CardSelect::getInstance(int type) {
    static CardSelect* picker = [] {
        auto* created = new CardSelect;
        created->retain();  // it goes from scene to scene, and each lets go of it
        return created;
    }();
    picker->type = type;
    return picker;
}

void CardSelect::deleteCardSelect() {
    getInstance(0)->removeAllChildren();
}

void CardSelect::initCard() {
    listBuilt = false;
    schedule(&CardSelect::createCard, 0.01f);
}

void CardSelect::createCard() {
    unschedule(&CardSelect::createCard);
    listBuilt = true;
}
