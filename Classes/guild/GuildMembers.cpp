// The tab of the player's own guild: its members, and what those who lead it may do with them.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/stage/Director.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "guild/GuildLayer.h"
#include "guild/GuildNotice.h"
#include "guild/GuildService.h"

namespace {

// A smaller number means a higher rank. The comparisons below depend on this order, and the values
// are those of the members' "role" field.
enum Role { Chairman = 1, ViceChairman = 2, Member = 3 };

constexpr float LeftX = 15;

}  // namespace

// Mode 0 is the plain list and mode 1 the one for managing. Of the two buttons, the one that leads
// to the other mode is shown; showRole may hide the manager's button again once the role is known.
void GuildLayer::switchMode(int mode) {
    Director::get().getTouches().changeMeaning();
    managerModeButton->setVisible(mode == 0);
    normalModeButton->setVisible(mode == 1);
    setMyGuildsView(mode);
}

void GuildLayer::setMyGuildsView(int mode) {
    nMemberMode = mode;
    // Both tabs share the touch handlers, so without this a drag over the members would fetch more
    // pages of guilds.
    bPagingOn = false;
    // Stopped before vMembers is emptied, since createMRow would otherwise go on with an index
    // beyond the end.
    unschedule(&GuildLayer::createMRow);
    addPanel(myLayer, -15);
    vMembers.clear();
    getMembers();
}

/// Until they come, those on show stay.
void GuildLayer::getMembers() {
    const FieldMap& player = baseInfo.gameUserInfo;
    ask(Asker::Screen, &GuildLayer::getMembersCallback, &GuildService::getMembers, player.text("guild_id"),
        player.text("user_id"));
}

void GuildLayer::getMembersCallback() {
    // Both flags are taken and reset before anything can return, so neither a wish nor a doubt
    // outlives the reply it was meant for.
    const bool noticeWanted = std::exchange(bNoticeWanted, false);
    const bool askedAgain = std::exchange(bGuildInDoubt, false);
    // The first NoGuild drops the guild and calls getData. If the next reply says the same, it is
    // treated as a plain refusal, which keeps the two from calling each other without end.
    if (GuildService::errorCode == GuildService::NoGuild && !askedAgain) {
        bGuildInDoubt = true;
        loseGuild();
        return getData();
    }
    if (wasRefused()) return;
    vMembers = GuildService::vresult;
    nMemberRowIndex = 0;
    resetStrokeLabelText(memberCountLabel, text("Members") + " " + std::to_string(vMembers.size()));
    // Has to come before the rows and the notice: addMemberActions and openNotice both use the
    // nMyRole that is set here.
    showRole();
    memberContainer = createContainer(vMembers.size());
    // Read before addPanel removes the old panel together with the view in it. This way the list
    // keeps its place when it is loaded again after a command; the first time there is no view and
    // it starts at 0.
    const float scrolled = memberView ? memberView->getScrolled() : 0;
    memberView = showRows(addPanel(myLayer, -15), {-165, -35}, memberContainer);
    memberView->setScrolled(scrolled);
    schedule(&GuildLayer::createMRow, 0.002f);
    if (noticeWanted) openNotice();
}

/// What the player may do here follows from the role in the own row.
void GuildLayer::showRole() {
    auto own = std::ranges::find_if(vMembers, [](const FieldMap& member) {
        return member.text("user_id") == baseInfo.gameUserInfo.text("user_id");
    });
    // A player who is missing from the list counts as a plain member, the role with the fewest
    // buttons.
    nMyRole = own == vMembers.end() ? int(Member) : own->number("role");
    // A role outside 1 to 3 leaves the buttons as they are.
    if (nMyRole < Chairman || nMyRole > Member) return;
    // A plain member may leave in either mode, a vice chairman in the plain mode only, and the
    // chairman gets no such button.
    exitButton->setVisible(nMyRole == Member || (nMyRole == ViceChairman && nMemberMode == 0));
    applyButton->setVisible(nMyRole != Member);
    if (nMyRole == Member) managerModeButton->setVisible(false);
}

// Adds one row at each call. bMembersReady is set one call after the last row, or at the first
// call if the list is empty.
void GuildLayer::createMRow() {
    const int count = int(vMembers.size());
    if (nMemberRowIndex == count) {
        bMembersReady = true;
        return unschedule(&GuildLayer::createMRow);
    }
    const FieldMap& member = vMembers[nMemberRowIndex];
    Sprite* row = addRow(memberContainer, nMemberRowIndex, count);
    addPlayer(row, member);
    const float upper = rowPitch * 0.75f - 4;
    const float lower = rowPitch / 4 + 4;
    auto addText = [&](const std::string& text, Color color, float x, float y) {
        return addStrokeLabelAt(row, text, color, 24, {LeftX + x, y}, 0);
    };
    addText(text("Level"), baseInfo.colorYellow, 345, upper);
    addText(member.text("level"), Color::White, 380, upper);
    addImageSprite(row, "common/power.png", {LeftX + 490, upper}, 0, false);
    addText(member.text("fighting_power"), Color::White, 520, upper);

    const int role = member.number("role");
    addText(text(role == Chairman       ? "Chairman"
                 : role == ViceChairman ? "VChairman"
                                        : "Member"),
            Color::White, 110, lower);
    addStrokePair(row, text("Help"), member.text("help_count"), {LeftX + 240, lower}, baseInfo.colorYellow,
                  Color::White, 24);
    StrokeLabel* caption = addText(text("Exploit"), baseInfo.colorYellow, 400, lower);
    // From here on x moves along the line: past the caption, then past the icon and a gap of 6. A
    // caption 60.7 wide gives 415 + 60 = 475, and an icon 30 wide then puts the number at 511.
    // Without the icon the number follows the caption directly.
    float x = LeftX + 400 + std::floor(caption->getSize().width);
    if (Sprite* icon = addImageSprite(row, "common/005.png", {x, lower}, 0, false)) {
        icon->setAnchor({0, 0.5f});
        x += icon->getSize().width + 6;
    }
    addStrokeLabelAt(row, member.text("exploit"), Color::White, 24, {x, lower}, 0);
    addMemberActions(row, member);
    ++nMemberRowIndex;
}

// In the plain mode each row gets a mail button. In the managing mode the buttons depend on both
// roles, and many rows may have none.
void GuildLayer::addMemberActions(Sprite* row, const FieldMap& member) {
    if (nMemberMode == 0) {
        addRowButton(addRowMenu(row), "SendMailTo", LeftX + 815, WriteMail)->itemText = member.text("username");
        return;
    }
    const int role = member.number("role");
    // With roles 1 to 3, the chairman gets buttons for vice chairmen and members, a vice chairman
    // for members alone. Equals, superiors and the player's own row thus get none.
    const bool overVice = nMyRole <= Chairman && role == ViceChairman;
    const bool overMember = nMyRole <= ViceChairman && role == Member;
    if (!overVice && !overMember) return;
    Node* menu = addRowMenu(row);
    CustomMenuItem* buttons[] = {
        overVice ? addRowButton(menu, "Giveto", 705, HandOver) : addRowButton(menu, "Upto", 705, Promote),
        overVice ? addRowButton(menu, "Fire", 815, Demote) : addRowButton(menu, "KickTo", 815, Expel),
    };
    // The id goes to the server, the name into the question that memberCommond asks.
    for (CustomMenuItem* button : buttons) {
        button->itemId = member.text("user_id");
        button->itemValue = member.text("username");
    }
}

void GuildLayer::memberCommond(CustomMenuItem* item, const char* key) {
    // Stored before the question is put, because the box's answer does not say whom it concerns.
    // callMeBack relies on this id and on nLastTag.
    selectedId = item->itemId;
    askPlayer(fillIn(text(key), item->itemValue));
}

void GuildLayer::askPlayer(const std::string& question) {
    auto* box = new CustomConfirmBox(question);
    box->m_delegate = this;
    addChild(box, 1000);
}

// Runs the command that the player has confirmed; the overload with a text serves the input box
// instead. The service calls take their ids in different orders, and as all are strings the
// compiler notices no mix-up: transferGuild wants the guild first, upRole the player.
void GuildLayer::callMeBack() {
    const std::string& player = baseInfo.gameUserInfo.text("user_id");
    const std::string& guild = baseInfo.gameUserInfo.text("guild_id");
    const Method<void*> done = &GuildLayer::memberCommondCallback;
    switch (nLastTag) {
        case Quit:
            return ask(Asker::Player, &GuildLayer::quitGuildCallback, &GuildService::quitGuild, player, guild);
        case HandOver:
            return ask(Asker::Player, done, &GuildService::transferGuild, guild, player, selectedId);
        case Demote:
            return ask(Asker::Player, done, &GuildService::downRole, player, selectedId);
        case Promote:
            return ask(Asker::Player, done, &GuildService::upRole, player, guild, selectedId);
        case Expel:
            return ask(Asker::Player, done, &GuildService::delMember, guild, player, selectedId);
    }
}

void GuildLayer::memberCommondCallback() {
    if (wasRefused()) return;
    logEvent("guild", nLastTag == HandOver  ? "transfer"
                      : nLastTag == Demote  ? "downrole"
                      : nLastTag == Promote ? "uprole"
                                            : "deletemember");
    // Roles and buttons may have changed for several rows, the player's own included, so the whole
    // list is fetched anew.
    getMembers();
}

void GuildLayer::quitGuildCallback() {
    if (wasRefused()) return;
    logEvent("guild", "quit");
    // The guild has to be forgotten before the list of all guilds is built, since addGuildAction
    // offers to join only when guild_id is empty.
    loseGuild();
    openAllGuilds();
}

void GuildLayer::loseGuild() {
    baseInfo.gameUserInfo["guild_id"].clear();
    bGuildCreated = false;
    // The guild rows on show were built for a player with a guild, so they are of no more use.
    dropGuilds();
}

// The notice needs the player's role, which is known only from the list of members. If that is
// empty, the wish is noted and getMembersCallback opens the notice after showRole; a refused reply
// drops the wish.
void GuildLayer::showNotice() {
    if (!vMembers.empty()) return openNotice();
    bNoticeWanted = true;
    getMembers();
}

void GuildLayer::openNotice() {
    const FieldMap& player = baseInfo.gameUserInfo;
    addChild(new GuildNotice(nMyRole, player.text("user_id"), player.text("guild_id")), 100);
}
