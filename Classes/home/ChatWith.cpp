/*
 * Builds the chat window and carries lines between ChatWithService and four lists, one for each
 * tab. The `tabs` table ties a channel number to its button, caption, list and alert flag, and
 * `currentTab` picks the entry that the table view, the input row and the sending code work with.
 * Received lines pass through `takeLines`, news through `chatwithtimer`, and both end in
 * `chatwithgroup`, which files them, trims the lists and reloads the table if the open tab has
 * gained rows. Rows are measured and drawn with the same helpers, so height and content agree.
 */
#include "home/ChatWith.h"

#include <algorithm>
#include <utility>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/EditBoxs.h"
#include "guild/GuildService.h"
#include "home/AnounceReader.h"
#include "home/ChatWithService.h"

namespace {

// The numbers run from 2 to 5 and are matched against "chatype" in received rows, so they can't be
// renumbered here alone.
enum ChatType { Notice = 2, World, Guild, Private };
// These share one tag space with the `buttonTag` values of the tabs, 5, 1, 2 and 3, and must stay
// distinct from them.
enum Button { CloseButton = 0, SendButton = 4 };

constexpr float TabY = -277;
constexpr float InputY = -207;
constexpr Color Grey{166, 166, 166};
constexpr int FontSize = 24;

constexpr size_t MostRows = 200;
constexpr Size TableSize{800, 350};
/// Rows end short of the close button, which lies over the table's corner.
constexpr float RowWidth = 750;
constexpr float LineHeight = 30;
/// In bytes, name and text together: what is longer wraps, as does what would leave its row.
constexpr size_t LongestLine = 70;
constexpr float WrapWidth = 500;
constexpr float OutlineWidth = 2;
constexpr char NameEnd[] = " : ";

// Rows are told apart by the sender's name alone.
bool isOwn(const FieldMap& row) {
    return row.text("chatsendname") == baseInfo.gameUserInfo.text("user_name");
}

// The outline adds its width on both sides, hence twice. This gives positions in a row without
// creating a label for each caption.
float measureCaption(const std::string& text) {
    return Label::measure(text, baseInfo.fontName, FontSize) + 2 * OutlineWidth;
}

}  // namespace

// The last two fields are pointers to members, so the static table can name a list and a flag that
// are then reached through `this->*`.
struct ChatWith::Tab {
    int type;
    int buttonTag;
    int labelTag;
    float x;
    const char* name;
    const char* channel;
    Color color;
    FieldMapList ChatWith::*list;
    bool ChatWith::*alertArmed;
};

const ChatWith::Tab ChatWith::tabs[] = {
    {Notice, 5, 200, -400, "notice1", "notice", {240, 128, 254}, &ChatWith::noticeList, &ChatWith::noticeAlertArmed},
    {World, 1, 201, -225, "world1", "world", {255, 255, 255}, &ChatWith::worldList, &ChatWith::worldAlertArmed},
    {Guild, 2, 202, -50, "guild1", "guild", {255, 255, 0}, &ChatWith::guildList, &ChatWith::guildAlertArmed},
    {Private, 3, 203, 125, "person1", "person", {0, 255, 0}, &ChatWith::privateList, &ChatWith::privateAlertArmed},
};

ChatWith* ChatWith::pchatwith = nullptr;

ChatWith* ChatWith::getInstance() {
    if (!pchatwith) {
        pchatwith = new ChatWith;
        pchatwith->retain();  // it outlasts every screen that holds it
        pchatwith->handOver();
        // The first request goes out at once, before the window has been put on any screen.
        pchatwith->checkchatwithreceive();
    }
    return pchatwith;
}

void ChatWith::end() {
    if (!pchatwith) return;
    // Asking stops first, so that no reply reaches a window that has been given up. The release
    // then balances the `retain` of `getInstance`.
    pchatwith->stopAsking();  // it may live on until the frame ends
    pchatwith->removeFromParent();
    pchatwith->release();
    pchatwith = nullptr;
}

// `showInputRow` comes last because it switches boxes and buttons that the two calls before it
// create.
ChatWith::ChatWith() : chatTexts(Dictionary::fromFile("plist/draw.plist")), currentTab(World) {
    coversStage = true;
    chatwithface();
    chatwithperson();
    showInputRow();
}

ChatWith::~ChatWith() = default;

void ChatWith::moveTo(Node* screen, int z, Node* button) {
    // A node has one parent, so the window leaves the old screen before it joins the new one.
    removeFromParent();
    setVisible(false);
    openButton = button;
    // The blinking belongs to the button, and each screen brings its own, so it has to be started
    // again here.
    if (hasUnreadLine) showTips();
    screen->addChild(this, z);
}

void ChatWith::open() {
    setVisible(true);
    hasUnreadLine = false;
    if (openButton) {
        // The endless blinking may have left the button half faded; it is stopped and brought back
        // to full opacity.
        openButton->stopAllActions();
        openButton->runAction(Action::fadeTo(0.1f, 255));
    }
    Director::get().getTouches().cover();
    messageTable->setContentOffset({0, 0});
    // The intervals start again at their shortest, since `chatwith_schedulecallback` derives them
    // from this count.
    refreshTicks = 0;
    schedule(&ChatWith::chatwith_schedulecallback, 10);
    chatwithtimer();
    chatwihtalertremove();
}

void ChatWith::close() {
    setVisible(false);
    // From here on the window no longer polls by itself; `ChatCheck` asks for it while it is
    // hidden.
    unschedule(&ChatWith::chatwith_schedulecallback);
}

// The screen before may have ended the timers of the window when it went.
void ChatWith::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    sendEnabled = true;
    // A touch cut short by the move may never report its end. A count left above zero would make
    // `takeLines` hold lines back for good.
    fingers = 0;
}

// A screen that leaves drops what it has asked. This one only moves.
void ChatWith::onExit() {
    unregisterTouch();
    Layer::onExit();
}

/// The list hands its touches on to the window.
bool ChatWith::onTouchBegan(Touch*) {
    if (!canBeTouched()) return false;
    ++fingers;
    return true;
}

void ChatWith::onTouchEnded(Touch*) {
    --fingers;
    // Lines that came while the finger was down have waited in the service and are taken now, once
    // no other finger is left.
    takeLines();
}

// Building

void ChatWith::chatwithface() {
    // Asked before the list, which "Close" lies over.
    CustomMenu* menu = CustomMenu::create(touchPriority - 3);
    menu->setPosition(0, 0);
    addChild(menu, 10);

    if (Sprite* backdrop = addImageSprite(this, "chatview/003.jpg", {-567, -320}, -1, false)) backdrop->setAnchor({});
    Sprite* listBackground = Sprite::create("chatview/bg.png");
    listBackground->setAnchor({});
    listBackground->setPosition(-568, -159);
    addChild(listBackground, -1);
    messageTable = TableView::create(this, TableSize, touchPriority - 2);
    listBackground->addChild(messageTable);

    for (const Tab& tab : tabs) addTab(menu, tab);
    tabHighlight = Sprite::create("chatview/002.png");
    tabHighlight->setPosition(getTab().x, TabY - 2);
    addChild(tabHighlight, -1);
    // The white caption lies over the grey one of the open tab and moves along with the highlight
    // when the tab changes.
    currentTabLabel = addCaption(getDictText(chatTexts, getTab().name), {getTab().x, TabY}, 10);

    auto addButton = [&](const std::string& picture, Point position, int tag) {
        CustomMenuItem* button = createPngPressItem(this, picture, &ChatWith::chatwith_menucallback, position);
        menu->addChild(button, 0, tag);
        return button;
    };
    addButton("common/close", {215, 184}, CloseButton);
    sendButton = addButton("chatview/005", {160, InputY}, SendButton);
    sendCaption = addCaption(getDictText(chatTexts, "inputsure"), {160, InputY}, 50);

    freeCountBack = Sprite::create("chatview/006.png");
    freeCountBack->setPosition(52, InputY);
    addChild(freeCountBack, -1);
    freeCountLabel = addCaption("", {52, InputY}, 50);
    showFreeCount();
    // World and guild each get their own box at the same place, so a draft for one is never sent
    // to the other. `showInputRow` shows one at a time.
    for (EditBox** box : {&contentBox, &guildContentBox})
        *box = EditBoxs::editboxcreate(this, {540, 45}, "chatview/04.png", {-277, InputY},
                                       getDictText(chatTexts, "inputcontent"), touchPriority - 1, 25);
}

void ChatWith::chatwithperson() {
    receiverBox = EditBoxs::editboxcreate(this, {210, 45}, "chatview/04.png", {-440, InputY},
                                          getDictText(chatTexts, "recename"), touchPriority - 1, 12);
    privateContentBox = EditBoxs::editboxcreate(this, {430, 45}, "chatview/04.png", {-115, InputY},
                                                getDictText(chatTexts, "inputcontent"), touchPriority - 1, 25);
}

void ChatWith::addTab(CustomMenu* menu, const Tab& tab) {
    addCenteredStrokeLabel(this, getDictText(chatTexts, tab.name), Grey, FontSize, {tab.x, TabY})->setTag(tab.labelTag);
    menu->addChild(createPngPressItem(this, "chatview/button", &ChatWith::chatwith_menucallback, {tab.x, TabY}), 0,
                   tab.buttonTag);
}

StrokeLabel* ChatWith::addCaption(const std::string& text, Point position, int z) {
    return addCenteredStrokeLabel(this, text, Color::White, FontSize, position, z);
}

// The open tab

const ChatWith::Tab& ChatWith::getTab() const {
    // There is no check for a miss: `currentTab` must hold the type of an entry in `tabs`.
    return *std::ranges::find(tabs, currentTab, &Tab::type);
}

const FieldMapList& ChatWith::getRows() const {
    return this->*getTab().list;
}

void ChatWith::showTab(const Tab& tab) {
    Director::get().getTouches().changeMeaning();
    // Set before the calls below, because the input row, the alert mark and the table all look up
    // the open tab through it.
    currentTab = tab.type;
    tabHighlight->setPosition(tab.x, TabY - 2);
    resetStrokeLabelText(currentTabLabel, getDictText(chatTexts, tab.name));
    currentTabLabel->setPosition(tab.x, TabY);
    showInputRow();
    chatwihtalertremove();
    chatwithfresh();
}

void ChatWith::showInputRow() {
    // The notice tab is neither open nor private, so its whole input row disappears, the send
    // button included.
    const bool open = currentTab == World || currentTab == Guild;
    const bool toOne = currentTab == Private;
    contentBox->setVisible(currentTab == World);
    guildContentBox->setVisible(currentTab == Guild);
    privateContentBox->setVisible(toOne);
    freeCountBack->setVisible(open);
    freeCountLabel->setVisible(currentTab == World);
    receiverBox->setVisible(toOne);
    sendButton->setVisible(open || toOne);
    sendCaption->setVisible(open || toOne);
}

EditBox* ChatWith::getLineBox(int tab) const {
    return tab == Private ? privateContentBox : tab == Guild ? guildContentBox : contentBox;
}

void ChatWith::chatwihtalertremove() {
    removeTaggedChildren(getChildByTag(getTab().labelTag));
    // Taking the mark away and arming it again belong together: otherwise the tab would show no
    // mark for later lines.
    this->*getTab().alertArmed = true;
}

void ChatWith::chatwithfresh() {
    messageTable->reload();
    messageTable->setContentOffset({0, 0});
}

// News about a player's card come with a congratulation before them.
std::string ChatWith::showAnounce(const FieldMap& row) {
    const std::string& event = row.text("Congratulation");
    return (event.empty() ? "" : event + " ") + row.text("content") + row.text("chatcontent");
}

std::string ChatWith::getRowText(const FieldMap& row) const {
    return currentTab == Notice ? showAnounce(row) : row.text("chatcontent");
}

float ChatWith::getNameX() const {
    // The channel caption starts at 21 in the row and the name follows after its measured width,
    // so a longer translation pushes the name and the text to the right.
    return 16 + measureCaption(getDictText(chatTexts, getTab().channel));
}

float ChatWith::getTextX(const FieldMap& row) const {
    return getNameX() + measureCaption(row.text("chatsendname") + NameEnd) + 11;
}

Label* ChatWith::createRowText(const FieldMap& row) const {
    const std::string text = getRowText(row);
    // What is left of the row after channel and name. If the text starts at 200, 550 remain and a
    // long text wraps at 500; if it starts at 300, it wraps at 450.
    const float room = RowWidth - getTextX(row);
    const bool isLong = row.text("chatsendname").size() + text.size() > LongestLine ||
                        Label::measure(text, baseInfo.fontName, FontSize) > room;
    return isLong ? createAlignedLabel(text, getTab().color, FontSize, {std::min(WrapWidth, room), 0}, Align::Left,
                                       VerticalAlign::Top)
                  : createLabel(text, getTab().color, FontSize);
}

Size ChatWith::tableCellSizeForIndex(int index) {
    const Label* text = createRowText(getRows()[index]);
    // Only a wrapped text was given a box width. It takes at least two lines, 60, so a text 84
    // high makes a row of 84, while a single line takes 30.
    const bool wraps = text->getBox().width > 0;
    return {RowWidth, wraps ? std::max(2 * LineHeight, text->getSize().height) : LineHeight};
}

TableCell* ChatWith::tableCellAtIndex(TableView* table, int index) {
    TableCell* cell = table->takeUsedCell();
    if (!cell) cell = TableCell::create();
    // A reused cell still holds the labels of the row it showed before.
    cell->removeAllChildren();

    const FieldMap& row = getRows()[index];
    // Positions count from the bottom of the cell, so channel and name move up to the first line
    // of a wrapped text: in a row of 84 they stand at 54.
    const float y = tableCellSizeForIndex(index).height - LineHeight;
    const auto addCaption = [&](const std::string& text, float x) {
        StrokeLabel* label = createStrokeLabel(text, getTab().color, FontSize, OutlineWidth);
        label->setAnchor({});
        label->setPosition(x, y);
        cell->addChild(label);
        return label->getSize().height;
    };
    addCaption(getDictText(chatTexts, getTab().channel), 21);
    const float height = addCaption(row.text("chatsendname") + NameEnd, getNameX());
    Label* text = createRowText(row);
    text->setAnchor({0, 1});
    // The text hangs from its upper edge, level with the name's caption less its outline, so
    // further lines run downwards.
    text->setPosition(getTextX(row), y + height - OutlineWidth);
    cell->addChild(text);
    return cell;
}

void ChatWith::tableCellTouched(TableView*, TableCell* cell) {
    const FieldMap& row = getRows()[cell->getRow()];
    // News have no one to answer, and nobody writes to himself.
    if (currentTab == Notice || isOwn(row)) return;
    receiverBox->setText(row.text("chatsendname"));
    showTab(*std::ranges::find(tabs, int(Private), &Tab::type));
}

void ChatWith::chatwith_menucallback(Node* button) {
    const int tag = button->getTag();
    if (tag == CloseButton) return close();
    if (tag == SendButton) return send();
    const Tab& tab = *std::ranges::find(tabs, tag, &Tab::buttonTag);
    // A tap on the open tab does nothing, which keeps its scroll position.
    if (tab.type != currentTab) showTab(tab);
}

// Sending and receiving

void ChatWith::send() {
    if (!sendEnabled) return;
    // Blocks further taps for half a second, whether or not this one sends anything.
    sendEnabled = false;
    scheduleOnce(&ChatWith::scheduelmenucallback, 0.5f);

    const bool toOne = currentTab == Private;
    EditBox* box = getLineBox(currentTab);
    const std::string content = box->getText();
    const std::string receiver = toOne ? receiverBox->getText() : "";
    if (content.empty()) return;
    // A private line to himself isn't sent: the receiver is cleared, but the text stays for
    // another try.
    if (toOne && receiver == baseInfo.gameUserInfo.text("user_name")) return receiverBox->setText("");
    if (currentTab == Guild && baseInfo.gameUserInfo.text("guild_id").empty())
        return ErrorManage::showErrorMsg(GuildService::NoGuild);
    box->setText("");
    // Remembered with its tab before the request, because `chatwithOK` takes the front entry and
    // the player may have changed tabs by then. The queue relies on answers coming in the order of
    // sending.
    sentLines.emplace_back(currentTab, content);
    Director::get().schedule(this, &ChatWith::follow);
    ask(Asker::Speaker, &ChatWith::chatwithOK, &ChatWithService::getChatWithSend, currentTab, content, receiver);
}

/// Only on the present scene is anything asked, or asked again once the session is renewed.
void ChatWith::follow() {
    if (sentLines.empty()) return Director::get().unschedule(this, &ChatWith::follow);
    // The window may hang below a layer of the scene, so the topmost node is what gets compared.
    const Node* root = this;
    while (root->getParent()) root = root->getParent();
    BasicScene* scene = FactorManage::getScene();
    // Moving hides the window and passes no button, so nothing blinks on the new screen until a
    // later `moveTo` names one.
    if (scene && scene != root && !FactorManage::isAtTitle()) moveTo(scene, 0);
}

void ChatWith::checkchatwithreceive() {
    ask(Asker::Watcher, &ChatWith::checkchatwithreciveOK, &ChatWithService::getChatWithReceive);
}

void ChatWith::chatwithOK() {
    const auto [tab, line] = sentLines.front();
    // Leaves the queue on success and on failure alike; once it is empty, `follow` ends itself.
    sentLines.pop_front();
    if (!ErrorManage::reportError(ChatWithService::errorCode)) return takeLines();
    // He can send it again, unless he has gone on typing.
    EditBox* box = getLineBox(tab);
    if (box->getText().empty()) box->setText(line);
}

void ChatWith::checkchatwithreciveOK() {
    // Nobody asked for this check by hand, so a failure shows no message and the next check tries
    // again.
    if (ChatWithService::errorCode != 0) return;
    if (!ChatWithService::m_chatresult.empty()) refreshTicks = 0;
    takeLines();
}

/// Not while a finger rests on the list: it would tap on another line than he has seen there.
void ChatWith::takeLines() {
    // The count is updated even while a finger holds the lines back, since it moves no row.
    showFreeCount();
    if (fingers > 0) return;
    // Empties the service's list in the same step, so that no line is filed twice.
    const FieldMapList lines = std::exchange(ChatWithService::m_chatresult, {});
    if (!lines.empty()) chatwithgroup(lines);
}

void ChatWith::showFreeCount() {
    // A negative count is shown as 0.
    const int count = std::max(0, ChatWithService::ichatcount);
    resetStrokeLabelText(freeCountLabel, getDictText(chatTexts, "chatfree") + intToString(count) + ")");
}

/// Others' lines move the open list only for who stands at its end.
void ChatWith::chatwithgroup(const FieldMapList& rows) {
    // Offset 0 shows the newest rows, and scrolling back makes it negative. It is read before the
    // reload, which resets it.
    const float place = messageTable->getContentOffset().y;
    float newHeight = 0;
    bool hasSpoken = false;
    for (const FieldMap& row : rows) {
        const Tab* tab = std::ranges::find(tabs, row.number("chatype"), &Tab::type);
        // Rows of a channel that has no tab are dropped.
        if (tab == std::end(tabs)) continue;
        addRow(*tab, row);
        if (tab->type != currentTab) continue;
        // The row just added is the last one. It is measured before the lists are trimmed, while
        // its index still fits.
        newHeight += tableCellSizeForIndex(numberOfCellsInTableView() - 1).height;
        hasSpoken |= isOwn(row);
    }
    chatwithpopback();
    // Nothing was added to the open tab, so its list wasn't trimmed either and the table can stay
    // as it is.
    if (newHeight == 0) return;
    chatwithfresh();
    const bool readsBack = place <= -LineHeight;
    // New rows push older ones away from the end. With 90 of new height, a reader at -120 is put
    // at -210 and still sees the same lines. If one of the new lines is his own, the list stays at
    // the end.
    if (readsBack && !hasSpoken) messageTable->setContentOffset({0, place - newHeight});
}

void ChatWith::addRow(const Tab& tab, const FieldMap& row) {
    (this->*tab.list).push_back(row);
    if (isOwn(row)) return;
    if (tab.type == Private && !isVisible()) showTips();
    bool& armed = this->*tab.alertArmed;
    // One mark is enough until the tab is opened, and the open tab gets none, even in a hidden
    // window.
    if (!armed || tab.type == currentTab) return;
    armed = false;
    addAlertBadgeAt(getChildByTag(tab.labelTag), -23, -7);
}

void ChatWith::showTips() {
    // Noted even without a button, so that the next screen's button starts to blink in `moveTo`.
    hasUnreadLine = true;
    if (!openButton) return;
    openButton->stopAllActions();
    openButton->runAction(Action::forever(Action::sequence({Action::fadeOut(0.5f), Action::fadeIn(0.5f)})));
}

// Before the table is loaded anew: it would ask for rows that are gone.
void ChatWith::chatwithpopback() {
    for (const Tab& tab : tabs) {
        FieldMapList& rows = this->*tab.list;
        // Oldest first, so of 205 rows the first 5 go.
        if (rows.size() > MostRows) rows.erase(rows.begin(), rows.end() - MostRows);
    }
}

void ChatWith::chatwithtimer() {
    checkchatwithreceive();
    FieldMapList news;
    AnounceReader::getInstance()->retrieveAnounceTmp(news);
    if (news.empty()) return;
    // News get the channel number here, so that `chatwithgroup` files them like any other line.
    for (FieldMap& row : news) row["chatype"] = intToString(Notice);
    chatwithgroup(news);
}

void ChatWith::chatwith_schedulecallback() {
    chatwithtimer();
    ++refreshTicks;
    // While nothing comes, the waits are ten of 10 seconds, counting the one set by `open`, then
    // ten of 30, ten of 60, and 600 from then on. New lines from a check set the count back to 0.
    const float interval = refreshTicks > 29 ? 600 : refreshTicks > 19 ? 60 : refreshTicks > 9 ? 30 : 10;
    schedule(&ChatWith::chatwith_schedulecallback, interval);
}
