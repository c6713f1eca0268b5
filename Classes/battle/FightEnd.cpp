/*
 * Runs the result of a battle from the moment it is shown to the tap that ends it. Show() hands
 * over to battleWin or battleLose or, when a fight id was given, lays out the call for help with
 * no battle behind it. Until presenting turns false, the menu and Finish ignore taps; afterwards a
 * button may end the battle, start another Fight or ask for help. busy, closed and helpDone keep a
 * second press from starting the same thing again. Code that serves help mode too must test fight
 * for null.
 */
#include "battle/FightEnd.h"

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "engine/stage/Action.h"
#include "events/ShowReward.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int CallWorld = 1118;
constexpr int CallGuild = 1119;
// How long a result stays up while baseInfo.defenceControl is set, before it ends the battle by
// itself; a menu press that gets through cancels this.
constexpr float DefenceSeconds = 5;
constexpr Color Unavailable{100, 100, 100};

}  // namespace

FightEnd::FightEnd(const std::string& fightId, int stars) : helpMode(!fightId.empty()), stars(stars), fightId(fightId) {
    touchPriority = -175;
}

void FightEnd::setTaskList(const FieldMapList& tasks, const FieldMapList& newCards) {
    taskList = tasks;
    this->newCards = newCards;
}

void FightEnd::onEnter() {
    enterPopup();
    startLevel = FightService::getLevelBefore();
    texts = Dictionary::fromFile("plist/fight.plist");
    // The layer waits outside its final place, which is (0, 0). battleWin slides it in from here,
    // battleLose first moves it to 640 so that it comes from the opposite side, and help mode puts
    // it in place at once.
    setPosition(0, -640);
    menu = addStageMenu(10);
    menu->setVisible(false);
}

void FightEnd::onEntered() {
    BasicPopLayer::onEntered();
    if (fight && baseInfo.defenceControl) scheduleOnce(&FightEnd::noWaitFinish, DefenceSeconds);
}

void FightEnd::CreateShader() {
    if (Sprite* night = addImageSprite(this, "bg/black.jpg", {0, 0}, 0, false)) night->setOpacity(225);
}

void FightEnd::Show() {
    if (!helpMode) return won ? battleWin() : battleLose();
    setPosition(0, 0);
    getHelp();
    menu->setVisible(true);
    enterAction(this);
    addImageSprite(this, "battle/help.png", {0, 80}, 0, false);
    presenting = false;
}

bool FightEnd::isAgainstDemon() const {
    return fight->fightKind == Fight::Zone || fight->fightKind == Fight::Demon || fight->fightKind == Fight::Assault;
}

/// Whom to call, and the way out.
void FightEnd::getHelp() {
    if (fight) {
        // A battle's own id and end times replace what was there; in help mode the id from the
        // constructor and the times already in baseInfo are used.
        fightId = fight->rewardInfo.text("fight_id");
        baseInfo.guildHelpEndTime = fight->rewardInfo.number("guild_end_time");
        baseInfo.worldHelpEndTime = fight->rewardInfo.number("world_end_time");
    }
    const bool inGuild = !baseInfo.gameUserInfo.text("guild_id").empty();
    addButton("battle/worldhelp", {468, 158}, WorldHelpItem, baseInfo.worldHelpEndTime <= 0);
    addButton("battle/guildhelp", {718, 158}, GuildHelpItem, baseInfo.guildHelpEndTime <= 0 && inGuild);
    addButton("common/return", {1000, 136}, ReturnItem);
}

void FightEnd::addButton(const std::string& picture, Point point, int tag, bool available) {
    // An unavailable button is still added but gets no tag, so that menuCallBack has no case for
    // it.
    CustomMenuItem* item = createPngPressItem(this, picture, &FightEnd::menuCallBack, point);
    if (available)
        item->setTag(tag);
    else
        item->setColor(Unavailable);
    menu->addChild(item);
}

void FightEnd::addAgainButton(const std::string& key, int tag) {
    CustomMenuItem* item = createPngCaptionItemSized(this, "worldrank/myrank", &FightEnd::menuCallBack,
                                                     getDictText(texts, key), {866, 136}, 24);
    item->setTag(tag);
    menu->addChild(item);
}

void FightEnd::showPMenu() {
    menu->setVisible(false);
    menu->setOpacity(0);
    menu->runAction(Action::sequence({Action::wait(1), Action::show(), Action::fadeIn(0.5f)}));
}

void FightEnd::menuCallBack(Node* item) {
    if (closed || presenting) return;
    unschedule(&FightEnd::noWaitFinish);
    switch (item->getTag()) {
        case AssaultItem:
            return assault();
        case RetryItem:
            return retry();
        case ReturnItem:
            return Finish();
        case GuildHelpItem:
            return endHelp(CallGuild);
        case WorldHelpItem:
            return endHelp(CallWorld);
    }
}

/// Once more on the beaten demon.
void FightEnd::assault() {
    if (busy) return;
    if (baseInfo.gameUserInfo.number("move") < fight->rewardInfo.number("assault_count"))
        return ErrorManage::showErrorMsg(errors::NoMove);
    startFight(Fight::Assault, 1, 0, 1);
}

void FightEnd::retry() {
    if (busy) return;
    if (baseInfo.gameUserInfo.number("move") <= getRetryCost()) return ErrorManage::showErrorMsg(errors::NoMove);
    startFight(Fight::Demon, baseInfo.worldMode, 5, getRetryCost());
}

/// Each further attack on the same demon costs two points more.
int FightEnd::getRetryCost() const {
    // The cost travels on as the attackCount that startFight gives the next battle: from 1 the
    // cost is 2, the next battle carries 2 and a retry costs 4, the one after carries 4 and it
    // costs 6.
    return fight->attackCount <= 1 ? 2 : fight->attackCount + 2;
}

/// The new battle takes this one away once it stands; until then the player stays here.
void FightEnd::startFight(int kind, int fightType, int value, int attackCount) {
    Node* caller = fight->callerLayer;
    if (!caller) return;
    // Nothing in this class clears the flag again; that is left to the new battle, which gets this
    // layer as its fightEndLayer.
    busy = true;
    auto* next = new Fight;
    next->fightEndLayer = this;
    next->callerLayer = caller;
    next->attackCount = attackCount;
    caller->addChild(next, fight->getZ() + 1);
    next->Start(kind, fight->rewardInfo.text("fight_id"), protocol::FightType(fightType), value);
}

void FightEnd::endHelp(int command) {
    if (helpDone || busy) return;
    // During this lesson no request is sent: the press only ends the battle or, without one,
    // closes the pop-up.
    if (baseInfo.guideStep == GuideLayer::CallForHelp) {
        helpDone = true;
        return fight ? noWaitFinish() : exitAction(this);
    }
    ask(Asker::Player, &FightEnd::getHelpCallback, &FightService::getHelp, command, fightId);
    logEvent("zone", command == CallWorld ? "world_help" : "guild_help");
}

void FightEnd::getHelpCallback(void*) {
    if (FightService::errorCode > 0) ErrorManage::showErrorMsg(FightService::errorCode);
    showReward();
    helpDone = true;
    if (fight) return noWaitFinish();
    // The list of demons goes with its question.
    if (auto* list = dynamic_cast<BasicPopLayer*>(getParent())) list->exitAction(list);
}

void FightEnd::onTouchEnded(Touch*) {
    if (!fight) return;
    const int kind = fight->fightKind;
    // The first tap after a story or trial fight that brought a card shows it; storyGetCard sets
    // rewardDone, so the next tap gets past this line and ends the battle.
    if (!rewardDone && (kind == Fight::Story || kind == Fight::Trial)) return storyGetCard();
    // Where there are buttons, a tap beside them is none. A lost assault has none.
    if (kind == Fight::Zone || kind == (won ? Fight::Assault : Fight::Demon)) return;
    Finish();
}

void FightEnd::Finish() {
    if (presenting || busy) return;
    if (!fight) return exitAction(this);
    // Set before endBattle, so that menuCallBack ignores a press that still arrives while the
    // battle is taken down.
    closed = true;
    fight->endBattle();
}

void FightEnd::noWaitFinish(float) {
    fight->endBattle();
}
