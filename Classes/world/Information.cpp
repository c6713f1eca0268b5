/*
 * Lists the player's own demons, asked for once the layer has entered. The reply is copied, and
 * the times of the running calls for help decide, for all rows together, whether help may be asked
 * for. Each row then adds its own state to that, and its button hands the id of the fight to the
 * question whom to call.
 */
#include "world/Information.h"

#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/RowList.h"

namespace {

constexpr int NobodyCalled = -1;

}  // namespace

Information::Information()
    : DemonList(-140, "infobattle_",
                {.head = 22,
                 .zone = 133,
                 .count = 245,
                 .hp = 259,
                 .fate = 490,
                 .cost = 450,
                 .countdown = 550,
                 .attack = 790,
                 .closeInset = 96}) {}

void Information::onEnter() {
    DemonList::onEnter();
    Sprite* captions = addFrame({0, 0}, "world/informationtitle.png");
    addImageSprite(captions, "world/infotitlehide.jpg", {162, 26}, 0, false);
    addCaption(captions, "demoInfo", 407);
    addCaption(captions, "operation", 768);
}

void Information::onEntered() {
    DemonList::onEntered();
    enterAction(this);
    getInformations();
}

void Information::getInformations() {
    ask(Asker::Screen, &Information::getAllMyDemonsInfoCallback, &FightService::getAllMyDemonsInfo,
        baseInfo.gameUserInfo.text("user_id"));
}

void Information::getAllMyDemonsInfoCallback() {
    if (!hasAnswer()) return;
    // A copy, since FightService::vresult is shared with other requests, such as those of Helper,
    // while the rows read from items.
    items = FightService::vresult;
    if (items.empty()) {
        // With no demons there are no rows to count down or offer help in, so the times of the
        // calls are left as they were.
        addEmptyLabel("NoInformationMsg", {-5, -50});
        return;
    }
    baseInfo.guildHelpEndTime = FightService::result.number("guild_end_time");
    baseInfo.worldHelpEndTime = FightService::result.number("world_end_time");
    const bool inGuild = !baseInfo.gameUserInfo.text("guild_id").empty();
    // A time above 0 means that this call is still running. With 600 for the world and 0 for the
    // guild, a guild member may ask for help, but a player without a guild may not.
    canAskHelp = baseInfo.worldHelpEndTime <= 0 || (inGuild && baseInfo.guildHelpEndTime <= 0);

    startCountdowns();
    list->show("world/inforow.png", 3, int(items.size()),
               [this](Sprite* row, int index) { createRow(row, items[index]); });
}

void Information::createRow(Sprite* row, const FieldMap& demon) {
    row->setScale(0.97f, 1);
    addDemon(row, demon, demon.text("card_id"));
    rowParts::addText(row, demon.text("name"), rowParts::LightYellow, {133, getLowerY(row)}, 122);
    addState(row, demon, "AttackCount", demon.number("fight_count"));
    // A dead or vanished demon has its state from addState and needs no help.
    if (!isAlive(demon)) return;

    // There are three outcomes: a call already out is told in red, a demon without one gets the
    // button if a call is possible, and otherwise the place stays empty.
    if (demon.number("help_type") != NobodyCalled)
        rowParts::addText(row, getText("Helping"), rowParts::Red, {505, getUpperY(row)}, 200);
    else if (canAskHelp)
        addButton(row, "world/sos", 690, &Information::helpCallback)->itemId = demon.text("fight_id");
}

/// The question whom to call closes this list too, once the call is out.
void Information::helpCallback(CustomMenuItem* item) {
    // Without a fight id there is nothing to call others to, so no question opens.
    if (item->itemId.empty()) return;
    auto* question = new FightEnd(item->itemId, 2);
    addChild(question, 100);
    question->Show();
}
