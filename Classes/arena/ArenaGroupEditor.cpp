/*
 * Puts a board of cards on a pop-up and carries each move to the server. The board calls
 * saveCards, the request takes the cards from board->save(), and saveCardsCallback brings the
 * leader and the player's panel in line with the result. A derived class must call getGroup before
 * it uses board, which is null until then.
 */
#include "arena/ArenaGroupEditor.h"

#include "battle/FrontCard.h"
#include "cards/GroupService.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "login/PlayerInfo.h"

ArenaGroupEditor::ArenaGroupEditor() {
    touchPriority = BeforePanel;
}

void ArenaGroupEditor::enterEditor() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
}

void ArenaGroupEditor::getGroup(Node* parent, const GroupBoard::Layout& layout) {
    board = make<GroupBoard>(layout, touchPriority);
    board->moved = {this, &ArenaGroupEditor::saveCards};
    parent->addChild(board, 1);
    board->showCurrentGroup(true);
}

void ArenaGroupEditor::saveCards() {
    ask(Asker::Player, &ArenaGroupEditor::saveCardsCallback, GroupService::getInstance(),
        [this] { return board->save(); });
}

void ArenaGroupEditor::saveCardsCallback() {
    // There is no return after an error: the leader is read again from the group in either case.
    if (ErrorManage::reportError(GroupService::errorCode)) board->showCurrentGroup(true);
    const FrontCard* leader = findGroupLeader(getCurrentCardGroupIndex(true));
    baseInfo.arenaHeadCardId = leader ? leader->cardId : "";
    PlayerInfo::getInstance()->setGroup();
    reviewGroupMessage();
}
