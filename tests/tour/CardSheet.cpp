/*
 * Lays out cards on one of four pages, to show how FrontCard looks large, in lists, in battle and
 * when it breaks. onEnter picks the page, and the page's method gets its cards from add, sets
 * their fields and then calls the init method that builds the look, so the fields have to come
 * first. The two battle pages call addBoard before addFighter, because the fighters' lanes hang in
 * the board.
 */
#include "tour/CardSheet.h"

#include "battle/FrontCard.h"
#include "cards/CardSelect.h"
#include "data/CardBase.h"
#include "data/EffectBase.h"
#include "engine/draw/Shapes.h"
#include "frame/helpers/ImageHelpers.h"

using enum CardSelect::BTNSELECT;

void CardSheet::onEnter() {
    Scene::onEnter();
    // Filled only when empty, so skills that are already loaded stay as they are.
    if (baseInfo.skillInfo.empty()) baseInfo.skillInfo = EffectBase().getSkills();
    addChild(ColorLayer::create({52, 46, 60}, 255, getSize()), -1);
    switch (page) {
        case Large:
            return showLarge();
        case Lists:
            return showLists();
        case Battle:
            return showBattle();
        case Break:
            return showBreak();
    }
}

// The card from initCard is only a pattern: the one on show is made from it, and then the pattern
// is released, as nothing else here needs it. An empty id is allowed and stands for no card. The
// caller still has to call an init method.
FrontCard* CardSheet::add(const char* cardId, Point point, int position) {
    FrontCard* known = CardBase::getInstance()->initCard(FieldMap{{"card_id", cardId}, {"ucard_id", cardId}});
    auto* card = new FrontCard(known, true);
    known->release();
    card->level = 24;
    card->position = position;
    card->setPosition(point);
    addChild(card);
    return card;
}

void CardSheet::showLarge() {
    // This entry stays in baseInfo after the page is gone, and 15142 is also on the pages of lists
    // and of battle, so the order in which pages are shown can matter.
    baseInfo.eventCards["15142"]["event_id"] = "1";
    FrontCard* best = add("15142", {250, 320});
    best->faceMode = 0;
    best->showValues = true;
    best->initCard(true, 0, false);
    best->setScale(0.895f);

    const char* grades[] = {"10112", "10621", "10531"};
    for (int i = 0; i < 3; ++i) {
        FrontCard* card = add(grades[i], {590.f + 205 * i, 500});
        card->faceMode = 0;
        card->showValues = true;
        card->initCard(true, 0, false);
        card->setScale(0.4f);
    }
    // As a reward, a leader's card of either side, one for sale, one with nothing on it, and none.
    for (int i = 0; i < 4; ++i) {
        // x runs 570, 730, 890, 1050. The first two differ only in their side, the third is in
        // sellMode and chosen, and the last has the empty id.
        FrontCard* card = add(i == 3 ? "" : "15232", {570.f + 160 * i, 230}, 0);
        card->showValues = i < 2;
        card->sellMode = i == 2;
        card->faceMode = i == 3 ? 0 : 1;
        card->initCard(i != 1, 0, false);
        if (i == 2) card->selectMe(true, true, true);
        card->setScale(0.3f);
    }
    FrontCard* reward = add("15440", {560, 60});
    reward->faceMode = 0;
    reward->initCard(true, 0, false);
    reward->setScale(0.14f);
    reward->setRotation(22);
}

void CardSheet::showLists() {
    const char* ids[] = {"15111", "15222", "10131", "10340", "19121", "19230", "12111", "12221", "12330"};
    const int modes[] = {AllTab, HeroTab, FrontTab, BackTab};
    // As the picker lists them: three in a row, the second line chosen, shown, or several of a kind.
    for (int i = 0; i < 9; ++i) {
        // i % 3 is the column and i / 3 the line: card 5, the one with a count of 3, stands at 102
        // + 384 = 486 and 560 - 114 = 446. The tabs take turns by i % 4, so cards 0, 4 and 8 are
        // shown as in AllTab.
        FrontCard* card = add(ids[i], {102.f + 192 * (i % 3), 560.f - 114 * (i / 3)}, 1);
        card->faceMode = 1;
        card->count = i == 5 ? 3 : 1;
        card->initCard(true, 0, false);
        card->showCard(modes[i % 4]);
        if (i == 3 || i == 4) card->selectMe(i == 4, false, false);
    }
    // Heads: in a frame of their grade with their level, and bare, of both sides.
    for (int i = 0; i < 9; ++i) {
        FrontCard* card = add(ids[i], {80.f + 116 * i, 200}, 1);
        card->initCard(i % 2 == 0, 0, false);
        FrontCard* head = add(ids[i], {80.f + 116 * i, 80}, 1);
        head->initShowCard(i % 2 == 0, 0, false);
    }
    FrontCard* none = add("", {760, 560}, 1);
    none->initShowCard(true, 0, false);
    FrontCard* body = add("15142", {950, 440});
    body->cardScale = 0.9f;
    body->initBody();
}

// The board's origin is the middle of the screen, so the positions of the lanes count from there
// and may be negative.
void CardSheet::addBoard(const char* background) {
    board = Layer::create();
    board->setPosition(568, 320);
    addChild(board, 1);
    addImageSprite(board, background, {0, 0}, -90, false);
}

FrontCard* CardSheet::addFighter(const char* cardId, bool ownSide, int position) {
    // Position 0 is the leader, 1 to 3 stand in front and 4 to 6 behind them in the same rows: 2
    // and 5 both give row 1. For the leader this comes out as -1 and is not used.
    const int row = (position - 1) % 3;
    Layer* lane = Layer::create();
    if (position == 0)
        lane->setPosition(ownSide ? Point(-448, 40) : Point(468, -114));
    else
        lane->setPosition((ownSide ? -120.f : 240.f) - 60 * row, 60 - 105 * row);
    board->addChild(lane);

    // Those behind stand 130 further from the enemy. Position 5 of the own side has its lane at
    // -180, -45 and its card at -310; on the other side it is 180 and 310.
    const float back = position > 3 ? 130 : 0;
    FrontCard* card = add(cardId, {ownSide ? -back : back, 0}, position);
    lane->addChild(card);
    card->initBorderCard(ownSide, 0, false);
    card->setScale(position == 0 ? 0.6f : 0.5f);
    card->addShade(0.1f * position);
    return card;
}

void CardSheet::showBattle() {
    addBoard("battle/bg/forestd.jpg");
    const char* own[] = {"15142", "10112", "10220", "10330", "19121", "19221", "19330"};
    const char* others[] = {"16140", "12111", "12221", "12330", "12440", "12520", "12610"};
    FrontCard* left[7];
    FrontCard* right[7];
    // The leader comes first, then those behind, then those in front. The lanes share one drawing
    // order, so a later one covers an earlier one, and the front has to come last. The arrays are
    // indexed by position, so left[0] is the leader.
    for (int position : {0, 4, 5, 6, 1, 2, 3}) {
        left[position] = addFighter(own[position], true, position);
        right[position] = addFighter(others[position], false, position);
    }
    // Chosen, helped by a friend, about to strike hard; hit, held and beaten.
    left[1]->borderMark->setScale(2);
    left[1]->XuanZhongAnimation(true);
    left[2]->buffs.push_back({.skillId = 44, .onOwnSide = true});
    left[2]->buffUp(true);
    left[3]->activeCard(0.2f);
    right[1]->defenceStart(0.3f, 0.2f, 0);
    right[2]->noMove(0, 0.1f);
    right[3]->waitRemove(0, 0.1f);
    left[0]->showSkill(1, 0.1f);
}

void CardSheet::showBreak() {
    addBoard("battle/bg/castle.jpg");
    // A single fighter at position 1, in the first row in front, which is -120, 60 from the
    // middle.
    addFighter("15143", true, 1)->showBreak(0);
}
