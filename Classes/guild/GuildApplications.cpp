// The tab of those who want to join the player's guild.

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Stamp.h"
#include "guild/GuildLayer.h"
#include "guild/GuildService.h"

namespace {

constexpr float LeftX = 15;

}  // namespace

/// While somebody waits for an answer.
void GuildLayer::markApplications(int waiting) {
    // The count lives in baseInfo, where stampRow reads it to take one off and addTabs to show the
    // badge before any list is loaded.
    baseInfo.tipCounts["guildapply_count"] = waiting;
    removeTaggedChildren(applyButton);
    if (waiting > 0) addAlertBadge(applyButton, 5);
}

void GuildLayer::setApplysView() {
    addPanel(applyLayer, -10);
    // Also stops rows still being built for the old list: with a count of 0, createARow
    // unschedules itself on its next call.
    vApplys.clear();
    ask(Asker::Screen, &GuildLayer::getApplyCallback, &GuildService::getApplys, baseInfo.gameUserInfo.text("guild_id"));
}

void GuildLayer::getApplyCallback() {
    if (wasRefused()) return;
    // Kept in a field of its own, since createARow reads it over many frames while other replies
    // arrive in the same vresult.
    vApplys = GuildService::vresult;
    markApplications(int(vApplys.size()));
    if (vApplys.empty()) return;
    applyContainer = createContainer(vApplys.size());
    showRows(addPanel(applyLayer, -10), {-165, -40}, applyContainer);
    // Must be back at 0 before createARow is scheduled, or rows of the new list would be left out.
    nApplyRowIndex = 0;
    schedule(&GuildLayer::createARow);
}

/// One a frame.
void GuildLayer::createARow() {
    const int count = int(vApplys.size());
    // The call after the last row ends the building: three applications take four calls.
    if (nApplyRowIndex >= count) return unschedule(&GuildLayer::createARow);
    const FieldMap& player = vApplys[nApplyRowIndex];
    // The row gets the same index that player was read with; only then does it move on for the
    // next frame.
    Sprite* row = addRow(applyContainer, nApplyRowIndex++, count);
    addPlayer(row, player);
    const float upper = rowPitch * 0.75f - 4;
    const float middle = rowPitch / 2;
    addStrokeLabelAt(row, text("ExploitTitle"), baseInfo.colorYellow, 24, {LeftX + 350, upper}, 0);
    addStrokeLabelAt(row, player.text("exploit_title"), Color::White, 24, {LeftX + 410, upper}, 0);

    // Anchors the node at its upper left corner, so the point tells where its top hangs.
    auto hang = [&](Node* node, Point point) {
        node->setAnchor({0, 1});
        node->setPosition(point);
        row->addChild(node);
    };
    hang(Sprite::create("common/power.png"), {LeftX + 120, middle});
    hang(createStrokeLabel(player.text("fighting_power"), Color::White, 24, 2), {LeftX + 180, middle - 10});
    hang(Sprite::create("common/005.png"), {LeftX + 350, middle + 4});
    hang(createStrokeLabel(player.text("exploit"), Color::White, 24, 2), {LeftX + 410, middle - 10});

    CustomMenu* menu = addRowMenu(row);
    CustomMenuItem* accept = addRowButton(menu, "AppovedTo", LeftX + 705, Accept);
    // Both buttons carry the application's id, by which findRowButton finds them again. Only this
    // one needs the guild's id too, which approveJoin sends along.
    accept->itemId = player.text("apply_id");
    accept->itemValue = player.text("guild_id");
    addRowButton(menu, "RefuseTo", LeftX + 815, Refuse)->itemId = player.text("apply_id");
}

/// Whoever has been told something else before, without an answer, may be a member by now.
void GuildLayer::answerApplicant(CustomMenuItem* item) {
    // Set before any request, because the callbacks take no arguments and learn from here which
    // application is meant.
    selectedId = item->itemId;
    const auto unheard = unheardAnswers.find(selectedId);
    // After an Accept without a reply, tapping Refuse first loads the list again, while tapping
    // Accept once more sends it straight away.
    if (unheard != unheardAnswers.end() && unheard->second != item->getTag())
        return ask(Asker::Player, &GuildLayer::changeAnswerCallback, &GuildService::getApplys,
                   baseInfo.gameUserInfo.text("guild_id"));
    item->getTag() == Accept ? approveJoin(item) : refuseJoin(item);
}

/// What the server has heard holds.
void GuildLayer::changeAnswerCallback() {
    if (wasRefused()) return;
    // If the application has left the list, this stamps the earlier answer and forgets it, so the
    // erase below finds nothing and the new answer is dropped. If it is still listed, the erase
    // succeeds and answerApplicant, no longer held up by the old entry, sends the answer tapped
    // last, which nLastTag still holds.
    reviewAnswersCallback();
    if (unheardAnswers.erase(selectedId) > 0) answerApplicant(findRowButton(applyLayer, Button(nLastTag), selectedId));
}

void GuildLayer::approveJoin(CustomMenuItem* item) {
    ask(Asker::Player, &GuildLayer::passApplyCallback, &GuildService::passApply, item->itemId, item->itemValue,
        baseInfo.gameUserInfo.text("user_id"));
}

void GuildLayer::refuseJoin(CustomMenuItem* item) {
    const FieldMap& player = baseInfo.gameUserInfo;
    ask(Asker::Player, &GuildLayer::refuseJoinCallback, &GuildService::delApply, item->itemId, player.text("guild_id"),
        player.text("user_id"));
}

void GuildLayer::passApplyCallback() {
    answerCallback(Accept);
}
void GuildLayer::refuseJoinCallback() {
    answerCallback(Refuse);
}

void GuildLayer::answerCallback(Button answer) {
    // Without a reply nobody knows whether the server has acted, so the answer is remembered until
    // a later look at the list settles it.
    if (GuildService::errorCode == errors::NoReply) unheardAnswers[selectedId] = answer;
    if (!wasRefused()) stampRow(selectedId, answer);
}

/// An answered row keeps its place, with the answer in the place of the buttons.
void GuildLayer::stampRow(const std::string& applyId, Button answer) {
    logEvent("guild", answer == Accept ? "pass" : "refuse");
    unheardAnswers.erase(applyId);
    // Counts down from the stored number and not from vApplys, which keeps its answered rows.
    markApplications(baseInfo.tipCounts["guildapply_count"] - 1);
    const CustomMenuItem* button = findRowButton(applyLayer, answer, applyId);
    // The count and the remembered answers are already right by now; without a button there is
    // just nothing to stamp.
    if (!button) return;
    Node* menu = button->getParent();
    // The menu holds both buttons of the row, so hiding it takes away the other answer as well.
    menu->setVisible(false);
    dropStamp(menu->getParent(), answer == Accept ? "guild/approvepic.png" : "guild/refusepic.png",
              {770, button->getPosition().y}, 0.8f);
}

void GuildLayer::reviewAnswers() {
    if (!unheardAnswers.empty())
        ask(Asker::Watcher, &GuildLayer::reviewAnswersCallback, &GuildService::getApplys,
            baseInfo.gameUserInfo.text("guild_id"));
}

/// The other rows keep their places: he may be about to tap.
void GuildLayer::reviewAnswersCallback() {
    // Unlike wasRefused, this gives up without a message, and the remembered answers wait for the
    // next look.
    if (GuildService::errorCode > 0) return;
    // A copy, because stampRow erases from unheardAnswers during the loop below. What the server
    // still lists is unanswered and is taken out: with 7 and 9 remembered and 9 still listed, only
    // 7 is stamped.
    std::map<std::string, Button> heard = unheardAnswers;
    for (const FieldMap& player : GuildService::vresult) heard.erase(player.text("apply_id"));
    for (const auto& [applyId, answer] : heard) stampRow(applyId, answer);
}
