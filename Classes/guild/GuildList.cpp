// The tab of all guilds: pages that load as the player reads on, a search, applying and founding.

#include "engine/base/Log.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomInputBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "guild/GuildLayer.h"
#include "guild/GuildService.h"

namespace {

// Used for the printed number alone: each page before the current one counts as ten rows, however
// many guilds it really brought.
constexpr int RowsOfPage = 10;
/// How near the end of the list the next page is fetched.
constexpr float NextPageDistance = 260;
constexpr float LeftX = 125;
constexpr float ActionX = 825;

}  // namespace

// An empty name asks for the whole list with paging, any other name for a search. The old
// scrollView is left in place until the reply comes, when getAllGuildsCallback takes it out.
void GuildLayer::setGuildsView(const std::string& name) {
    strSearchName = name;
    addPanel(allLayer, 0);
    dropGuilds();
    ask(Asker::Screen, &GuildLayer::getAllGuildsCallback, &GuildService::getAllGuilds,
        baseInfo.gameUserInfo.text("user_id"), name);
}

// The timer has to stop before the list is emptied. createRow tests only whether its index equals
// the size, so with index 4 and a size of 0 it would read past the end.
void GuildLayer::dropGuilds() {
    unschedule(&GuildLayer::createRow);
    vGuilds.clear();
}

// The list leaves the stage before the reply is judged. After a refusal it therefore has no
// parent, and that is how onTouchBegan knows that the first page is still missing.
void GuildLayer::getAllGuildsCallback() {
    scrollView->removeFromParent();
    if (wasRefused()) return;
    bPagingOn = strSearchName.empty();
    // Equal counters mean that no page is on its way. A search leaves them as they were, since its
    // reply is shown without paging.
    if (bPagingOn) nPageCount = nRequestPage = 1;

    Node* container = scrollView->getContainer();
    container->removeAllChildren();
    // startPage adds the height of the new page to the height found here, so a fresh list has to
    // begin at zero.
    scrollView->setContentSize({rowSize.width, 0});
    startPage();
    scrollView->setPosition(-568, -285);
    allLayer->addChild(scrollView, 2);
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y}, false);
}

/// Makes room for the guilds that have come, below those that are there.
void GuildLayer::startPage() {
    // The copy is needed because rows are built one by one later on, while the next list request
    // empties vresult. It holds the newest page alone; earlier pages live on as nodes in the
    // container.
    vGuilds = GuildService::vresult;
    nGuildRowIndex = 0;
    Node* container = scrollView->getContainer();
    guildPageLayer = createContainer(vGuilds.size());
    const float height = guildPageLayer->getSize().height;
    // Heights count upwards, so older pages are lifted by the height of the new one, which then
    // fits in at 0. With a rowPitch of 120 and ten rows on each page, page 1 moves from 0 to 1200
    // and page 2 fills the space from 0 to 1200.
    for (const Ref<Node>& page : container->getChildren()) page->setPosition(page->getPosition() + Point(0, height));
    scrollView->setContentSize({rowSize.width, scrollView->getContentSize().height + height});
    container->addChild(guildPageLayer);
    schedule(&GuildLayer::createRow);
}

/// Where the first page was refused, it asks for that one again.
bool GuildLayer::onTouchBegan(Touch*) {
    // A refused page may be asked for again with the next touch, but not within the same drag,
    // where every move would repeat the request.
    bPageRefused = false;
    if (allLayer->isVisible() && !scrollView->getParent() && !isPolling()) setGuildsView(strSearchName);
    return true;
}

// Fetches the next page while the player drags, once the current one is fully built and the end is
// near. Nothing happens for a search, an empty list or when the last page is there.
void GuildLayer::onTouchMoved(Touch*) {
    if (bPageRefused || !bPagingOn || vGuilds.empty() || nPageCount == GuildService::nMaxPage) return;
    // startPage replaces vGuilds and restarts the row index, so a page that came too early would
    // cut off the rows still to be built.
    const bool complete = nGuildRowIndex >= int(vGuilds.size()) && nPageCount == nRequestPage;
    // The offset rises from a negative value at the top to 0 at the end: -300 is still too far
    // away, -200 is near enough.
    const bool nearEnd = scrollView->getContentOffset().y > -NextPageDistance;
    if (!complete || !nearEnd) return;
    // Running ahead of nPageCount, this makes the test for completeness fail, so further moves
    // send no second request until the reply has come.
    nRequestPage = nPageCount + 1;
    createGuildContainer(nRequestPage);
}

void GuildLayer::createGuildContainer(int page) {
    ask(Asker::Player, &GuildLayer::createGuildContainerCallback, &GuildService::getLimitAllGuilds, page,
        baseInfo.gameUserInfo.text("user_id"));
}

// A refusal sets nRequestPage back, as otherwise the counters would stay unequal and paging would
// be blocked for good. bPageRefused then holds further requests back until the next touch.
void GuildLayer::createGuildContainerCallback() {
    if (wasRefused()) {
        nRequestPage = nPageCount;
        bPageRefused = true;
        return;
    }
    nPageCount = nRequestPage;
    startPage();
    // What the player was looking at stays in sight.
    scrollView->setContentOffset({0, -guildPageLayer->getSize().height}, false);
}

// Builds one row at each call of the timer, which spreads the work of a page. The index stays
// equal to the size at the end, which onTouchMoved reads as a finished page; an empty page ends at
// the first call.
void GuildLayer::createRow() {
    const int count = int(vGuilds.size());
    if (nGuildRowIndex == count) return unschedule(&GuildLayer::createRow);
    logLine("gh-%d", nGuildRowIndex);
    const FieldMap& guild = vGuilds[nGuildRowIndex];
    Sprite* row = addRow(guildPageLayer, nGuildRowIndex, count);
    // The three lines of text lie around the middles of the row's thirds, the outer ones nudged
    // inwards or down. A rowPitch of 120 gives 86, 60 and 24.
    const float upper = rowPitch * 5 / 6 - 14;
    const float middle = rowPitch / 2;
    const float lower = rowPitch / 6 + 4;

    if (Sprite* plate = addImageSprite(row, "guild/numshow.png", {25, middle}, 0, false)) {
        plate->setAnchor({0, 0.5f});
        plate->setScale(0.85f);
        // The third row of page 3 gets 2 + 1 + 2 * 10 = 23. A search counts from 1, because
        // nPageCount still belongs to the list shown before it.
        const int pagesBefore = strSearchName.empty() ? nPageCount - 1 : 0;
        const int number = nGuildRowIndex + 1 + pagesBefore * RowsOfPage;
        addCenteredStrokeLabel(plate, std::to_string(number), Color::White, 48,
                               {plate->getSize().width / 2, plate->getSize().height / 2});
    }
    const std::string& emblem = guild.text("pic_file");
    if (Sprite* picture =
            addImageSprite(row, "guild/" + (emblem.empty() ? "1.png" : emblem), {LeftX + 10, middle}, 0, false))
        picture->setAnchor({0, 0.5f});

    auto addText = [&](const std::string& text, Color color, float x, float y) {
        addStrokeLabelAt(row, text, color, 24, {LeftX + x, y}, 0);
    };
    addText(text("SmallName"), baseInfo.colorYellow, 110, upper);
    addText(guild.text("name"), Color::White, 210, upper);
    addText(text("Members"), baseInfo.colorYellow, 450, upper);
    addText(guild.text("count") + "/" + guild.text("max_user"), Color::White, 560, upper);
    addText(text("Cry"), baseInfo.colorYellow, 110, middle);
    addAlignedStrokeLabelAt(row, guild.text("description"), Color::White, 24, {LeftX + 230, (middle + lower) / 2},
                            {400, 60}, Align::Left, VerticalAlign::Top, 0);
    addGuildAction(row, guild);
    ++nGuildRowIndex;
}

/// A member finds the way home in the row of the own guild; others may apply once to each.
void GuildLayer::addGuildAction(Sprite* row, const FieldMap& guild) {
    // An empty guild_id marks a player without a guild. State 1 shows the mark in place of the
    // button, so there is nothing left to press.
    const std::string& myGuild = baseInfo.gameUserInfo.text("guild_id");
    const std::string& guildId = guild.text("guild_id");
    if (!myGuild.empty() && myGuild != guildId) return;
    if (myGuild.empty() && guild.number("state") == 1) return addAppliedMark(row, {ActionX, rowPitch / 2});
    CustomMenuItem* button = myGuild.empty() ? addRowButton(addRowMenu(row), "ApplyJoin", ActionX, Join)
                                             : addRowButton(addRowMenu(row), "MyGuild", ActionX, MyGuild);
    button->itemId = guildId;
    // reviewJoins reads the page from here to know which one to fetch again for this guild.
    button->itemNumber = nPageCount;
}

void GuildLayer::seekGuild() {
    auto* box = new CustomInputBox(text("QueryMsg"), "", true);
    box->m_delegate = this;
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 1);
}

// Founding and searching share this answer, told apart by nLastTag. The guild is checked again
// here because the player may have got one since the box was opened. An empty search text brings
// back the whole list.
void GuildLayer::callMeBack(std::string text) {
    if (nLastTag == Search) {
        setGuildsView(text);
    } else if (nLastTag == Create && baseInfo.gameUserInfo.text("guild_id").empty()) {
        ask(Asker::Player, &GuildLayer::createGuildCallback, &GuildService::createGuild,
            baseInfo.gameUserInfo.text("user_id"), text, picFile);
    }
}

void GuildLayer::joinGuild(CustomMenuItem* item) {
    // Kept in a member because the callback gets no argument and has to find the row again by this
    // id.
    selectedId = item->itemId;
    ask(Asker::Player, &GuildLayer::joinGuildCallback, &GuildService::joinGuild, baseInfo.gameUserInfo.text("user_id"),
        selectedId);
}

void GuildLayer::joinGuildCallback() {
    // Without a reply nobody knows whether the application arrived, so the guild is remembered
    // until reviewJoins finds out.
    if (GuildService::errorCode == errors::NoReply) unheardJoins.insert(selectedId);
    if (!wasRefused()) markJoined(selectedId);
}

// The id must not refer to an element of unheardJoins itself, since the first line destroys that
// element and the search below still reads the id. The row may be gone by now, in which case the
// id is merely forgotten.
void GuildLayer::markJoined(const std::string& guildId) {
    unheardJoins.erase(guildId);
    CustomMenuItem* button = findRowButton(allLayer, Join, guildId);
    if (!button) return;
    button->setVisible(false);
    // The button's parent is the menu and the menu's parent is the row. The menu sits at 0, 0, so
    // the button's position holds in the row as well.
    addAppliedMark(button->getParent()->getParent(), button->getPosition());
}

// Looks up unheard applications page by page, one request at a time. With buttons on pages 2 and
// 5, a start at 1 asks for 2, its callback goes on from 3 and asks for 5, and the call with 6
// finds nothing and ends. Guilds without a button on show are passed over.
void GuildLayer::reviewJoins(int firstPage) {
    std::set<int> pages;
    for (const std::string& guildId : unheardJoins)
        if (const CustomMenuItem* button = findRowButton(allLayer, Join, guildId)) pages.insert(button->itemNumber);
    const auto page = pages.lower_bound(firstPage);
    if (page == pages.end()) return;
    nReviewedPage = *page;
    const std::string& player = baseInfo.gameUserInfo.text("user_id");
    const Method<void*> done = &GuildLayer::reviewJoinsCallback;
    if (strSearchName.empty())
        ask(Asker::Watcher, done, &GuildService::getLimitAllGuilds, nReviewedPage, player);
    else
        ask(Asker::Watcher, done, &GuildService::getAllGuilds, player, strSearchName);
}

void GuildLayer::reviewJoinsCallback() {
    // An error ends the round, and what is still open stays in unheardJoins for another one.
    if (GuildService::errorCode > 0) return;
    // The loop runs over the reply and not over unheardJoins, because markJoined erases from that
    // set.
    for (const FieldMap& guild : GuildService::vresult)
        if (guild.number("state") == 1 && unheardJoins.contains(guild.text("guild_id")))
            markJoined(guild.text("guild_id"));
    reviewJoins(nReviewedPage + 1);
}

void GuildLayer::createGuildCallback() {
    if (wasRefused()) return;
    logEvent("guild", "create");
    dropGuilds();
    bGuildCreated = true;
    // GuildService::name holds the id of the new guild, not its name, and is empty if the founding
    // failed.
    if (!GuildService::name.empty()) openMyGuild();
}
