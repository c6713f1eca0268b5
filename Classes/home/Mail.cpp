/*
 * Runs the mailbox as one layer that holds a list page and a letter page side by side and shifts
 * sideways between them. Taps arrive in menuCallback; what needs the server goes out through ask,
 * which names the method that later reads MailService::errorCode and, for the inbox, vmapResult.
 * The inbox is drawn from the device's copy first and again when the server answers. currentTab
 * decides which rows, keys and captions the shared list code uses, and inboxFetched decides
 * whether an answer replaces the rows or just stamps those that have gone.
 */
#include "home/Mail.h"

#include <algorithm>
#include <utility>

#include "data/MailBase.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CursorTextField.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/Stamp.h"
#include "home/MailService.h"
#include "home/MemoLayer.h"

namespace {

// The letter page lies this far to the right, and turnPage(-PageWidth) brings it into view.
constexpr float PageWidth = 1136;
constexpr int FontSize = 24;
constexpr int VisibleRows = 4;
constexpr Size TitleSize{400, 30};
// Taken as a valid answer with no mails, not as a failure.
constexpr int EmptyInbox = 105;
constexpr int NoTitleOrReceiver = 1500;

/// What the receiver, the title and the text begin with, on the second page.
constexpr float TextX = 201;
/// Names have up to 12 characters, and Chinese ones count twice.
constexpr float LongestName = 24;

const std::string& getMailId(const FieldMap& mail) {
    return mail.text("inbox_id");
}

}  // namespace

Mail::Mail(bool addressed, std::string playerName) : playerName(std::move(playerName)), addressed(addressed) {
    touchPriority = BeforePanel;
}

void Mail::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    texts = Dictionary::fromFile("plist/mail.plist");
    buttonMenu = addPopupMenu(30);
    addListPage();
    addLetterPage();
    // Both pages must stand before either is opened: createInOutBox clears the letter, and
    // writeMail switches the Send and Reply buttons. A pop-up addressed to one player leaves here,
    // without asking for the inbox or watching for late notices.
    if (addressed) return writeMail(true);
    openInbox();
    notices::observe(this, &Mail::reload, ServiceBase::LateNotice);
}

void Mail::addListPage() {
    listBackground = Sprite::create("mail/bg.jpg");
    addChild(listBackground, 0);
    outboxTitle = addImageSprite(this, "mail/outbox.png", {0, 277}, 0, false);
    inboxTitle = addImageSprite(this, "mail/inbox.png", {0, 277}, 0, false);
    addTextButton("DeleteAll", {463, -105}, DeleteAll)->setScale(0.9f);
    addTextButton("Outbox", {463, -31}, Outbox)->setScale(0.9f);
    addTextButton("Inbox", {463, 43}, Inbox)->setScale(0.9f);
    addTextButton("Compose", {463, 117}, Compose)->setScale(0.9f);
    buttonMenu->addChild(createPngMenuItem(this, "common/return", &Mail::menuCallback, {520, 272}), 0, Close);
}

void Mail::addLetterPage() {
    Sprite* background = Sprite::create("mail/bg1.jpg");
    background->setPosition(PageWidth, 0);
    addChild(background, 0);
    letter = Layer::create();
    background->addChild(letter);
    // The menu spans both pages, so places on the second one include the page width: 1656 is 1136
    // + 520, the same spot as the Close button has on the first page.
    buttonMenu->addChild(createPngMenuItem(this, "common/return", &Mail::menuCallback, {1656, 272}), 0, Back);
    sendItem = addTextButton("Send", {1380, 134}, Send);
    // It shares its place with Send, so readMail and writeMail must set the visibility of both.
    replyItem = addTextButton("Reply", {1380, 134}, Reply);
}

CustomMenuItem* Mail::addTextButton(const char* text, Point position, BTNSELECT_ tag) {
    CustomMenuItem* button =
        createPngCaptionItem(this, "button/mail", &Mail::menuCallback, getDictText(texts, text), position);
    buttonMenu->addChild(button, 0, tag);
    return button;
}

void Mail::menuCallback(CustomMenuItem* button) {
    switch (button->getTag()) {
        case Close:
            return removeFromParent();
        case Compose:
            return writeMail(false);
        case Inbox:
            return openInbox();
        case Outbox:
            return createInOutBox(Outbox);
        case DeleteAll: {
            auto* question = new CustomConfirmBox(getDictText(texts, "SureDelAll"));
            question->m_delegate = this;
            return addChild(question, 500);
        }
        case Delete:
            // Remembered because the server's answer comes later, and delMsgCallback then needs to
            // know which row to stamp.
            pressedItem = button;
            return deleteMail();
        case Look:
            return readMail(button->itemId);
        case Back:
            if (addressed) return removeFromParent();
            // An inbox that is empty and has had no valid answer yet is asked for again. Otherwise
            // the list is drawn from the device's copy, without a request.
            return currentTab == Inbox && inboxRows.empty() && !inboxFetched ? openInbox() : createInOutBox(currentTab);
        case Send:
            return sendMsg();
        case Reply:
            return writeMail(true);
    }
}

void Mail::turnPage(float x) {
    Director::get().getTouches().changeMeaning();
    setPosition(x, 0);
}

// The list

void Mail::openInbox() {
    createInOutBox(Inbox);
    // Reset so that startGetInbox takes the coming answer as the new list. Left true, it would
    // stamp missing rows but show none of the new mails.
    inboxFetched = false;
    ask(Asker::Screen, &Mail::startGetInbox, &MailService::getInbox, baseInfo.gameUserInfo.text("user_id"));
}

void Mail::createInOutBox(BTNSELECT_ list) {
    currentTab = list;
    turnPage(0);
    clearLetter();
    inboxTitle->setVisible(list == Inbox);
    outboxTitle->setVisible(list == Outbox);
    loadList();
}

/// As this device keeps it.
void Mail::loadList() {
    const std::string name = baseInfo.gameUserInfo.text("user_name");
    if (currentTab == Inbox)
        inboxRows = MailBase().getInboxContent(name);
    else
        outboxRows = MailBase().getMailContent(name);
    showInOutBoxData();
}

void Mail::reload() {
    // The answer lands in startGetInbox like that of openInbox. Once the inbox has been fetched,
    // an error there stays silent and the rows keep their places.
    ask(Asker::Watcher, &Mail::startGetInbox, &MailService::getInbox, baseInfo.gameUserInfo.text("user_id"));
}

void Mail::startGetInbox() {
    const int code = MailService::errorCode;
    if (code > 0 && code != EmptyInbox) {
        if (!inboxFetched) ErrorManage::showErrorMsg(code);
        return;
    }
    // A copy, since the receiver's name is changed in it and the rows are moved out of it below.
    FieldMapList mails = MailService::vmapResult;
    const std::string& name = baseInfo.gameUserInfo.text("user_name");
    // The copy is found by the player's name, and an old mail has his old one.
    for (FieldMap& mail : mails) mail["receive_name"] = name;
    // Emptied before it is filled, so mails that the server no longer has vanish from the device
    // too. With the code for an empty inbox, the list is empty and so is the copy afterwards.
    MailBase().delAllInboxMsg(name);
    MailBase().copyFromServer(mails);
    // exchange sets the flag and hands back its old value: the first valid answer goes on to fill
    // the list, a later one turns off here. The device's copy is up to date in both cases.
    if (std::exchange(inboxFetched, true)) return stampMissing(mails);
    baseInfo.mailCount = int(mails.size());
    baseInfo.newMailFlag = false;
    inboxRows = std::move(mails);
    // The player may have gone to the outbox while the request was under way; then the rows are
    // kept without drawing over his list.
    if (currentTab == Inbox) showInOutBoxData();
}

/// He may be about to tap: what has gone keeps its place, and what has come waits until the list opens again.
void Mail::stampMissing(const FieldMapList& mails) {
    const auto isThere = [&](const std::string& id) { return std::ranges::count(mails, id, getMailId) > 0; };
    // Counts the rows still on the server, not the mails in the answer. With rows A, B, C and an
    // answer of B, C, D the count is 2.
    baseInfo.mailCount = int(std::ranges::count_if(inboxRows, isThere, getMailId));
    if (currentTab != Inbox) return;
    for (Node* child : rowMenu->getChildren()) {
        const auto* button = static_cast<CustomMenuItem*>(child);
        // The menu holds a Look and a Delete button for each row, so testing for Delete handles a
        // row once. A hidden one belongs to a row that is stamped already and must not get a
        // second stamp.
        const bool offersIt = button->getTag() == Delete && button->isVisible();
        if (offersIt && !isThere(button->itemId)) stampDeleted(button);
    }
}

void Mail::showInOutBoxData() {
    // The old list's buttons go with it, which is why pressedItem is a weak reference.
    if (listView) listView->removeFromParent();
    const Size row = Sprite::create("mail/row.png")->getSize();
    const int count = int(getRows().size());
    listLayer = Layer::create();
    // Sized for all rows at once, although they are built over several frames, so the scroll range
    // is right from the start.
    listLayer->setSize({row.width, row.height * count});
    rowMenu = CustomMenu::create(touchPriority - 1);
    rowMenu->setPosition(0, 0);
    listLayer->addChild(rowMenu, 30);
    // The first call fills the window at once and the schedule does the rest. With 10 mails, 4
    // rows are built now, 4 in the next frame and 2 in the one after, where addRows ends its own
    // schedule.
    builtRows = 0;
    addRows();
    schedule(&Mail::addRows);

    listView = BarScrollView::create({920, VisibleRows * row.height}, listLayer);
    listView->setDirection(BarScrollViewDirection::Vertical);
    listView->setTouchPriority(touchPriority - 2);
    listView->setPosition(28, 36);
    listBackground->addChild(listView, 2);
    // Row 0 stands at the upper end of the layer, which the smallest offset brings into the
    // window.
    listView->setContentOffset({0, listView->minContainerOffset().y}, false);
    // Taken when the view has its parent and its position, as both decide where it lies on the
    // stage.
    rowMenu->clipRect = listView->getStageBox();
}

/// As many as the window shows, in each frame.
void Mail::addRows() {
    const int count = int(getRows().size());
    for (const int end = std::min(builtRows + VisibleRows, count); builtRows < end; ++builtRows)
        listLayer->addChild(createRow(builtRows), 10, builtRows);
    if (builtRows == count) unschedule(&Mail::addRows);
}

Node* Mail::createRow(int index) {
    const FieldMap& mail = getRows()[index];
    Sprite* row = Sprite::create("mail/row.png");
    const auto [width, height] = row->getSize();
    // Heights count from the bottom, so the order is turned round: of 5 rows, index 0 stands at 4
    // * height and index 4 at 0.
    const float y = float(getRows().size() - 1 - index) * height;
    row->setAnchor({});
    row->setPosition(38, y);

    const float upper = height * 2 / 3 + 5;
    const float lower = height / 3 - 5;
    addStrokeLabelAt(row, getDictText(texts, getPartyCaption()), Color::White, FontSize, {30, upper}, 0);
    addStrokeLabelAt(row, mail.text(getPartyKey()), Color::White, FontSize, {150, upper}, 0);
    addStrokeLabelAt(row, getDictText(texts, "Title"), Color::White, FontSize, {30, lower}, 0);
    // What would run under the buttons is cut off.
    addAlignedStrokeLabelAt(row, mail.text("title"), Color::White, FontSize, {150, lower}, TitleSize, Align::Left,
                            VerticalAlign::Top, 0);
    // The buttons are children of rowMenu and not of the row, hence the added y. Both buttons of a
    // row must get the same height, because stampDeleted finds them by it.
    addRowButton("Look", {width - 210, y + height / 2}, Look, mail.text(getIdKey()));
    addRowButton("Delete", {width - 50, y + height / 2}, Delete, mail.text(getIdKey()));
    return row;
}

void Mail::addRowButton(const char* text, Point position, BTNSELECT_ tag, const std::string& mailId) {
    CustomMenuItem* button = createDictTextButton(this, texts, text, &Mail::menuCallback, position, 0);
    button->itemId = mailId;
    rowMenu->addChild(button, 0, tag);
}

// One mail

void Mail::clearLetter() {
    letter->removeAllChildren();
    // These point at children of the letter that have just been removed. The touch handlers test
    // the editor for null, so it must not keep its old value.
    receiverField = titleField = nullptr;
    editor = nullptr;
}

void Mail::showLetterPage(const std::string& banner, const char* partyCaption) {
    turnPage(-PageWidth);
    clearLetter();
    addImageSprite(letter, banner, {568, 597}, 0, false);
    addText(getDictText(texts, partyCaption), {86, 470});
    addText(getDictText(texts, "Title"), {86, 396});
    addText(getDictText(texts, "Content"), {86, 327});
}

void Mail::addText(const std::string& text, Point position) {
    StrokeLabel* label = createStrokeLabel(text, Color::White, FontSize, 2);
    label->setAnchor({});
    label->setPosition(position);
    letter->addChild(label);
}

void Mail::readMail(const std::string& mailId) {
    const auto mail =
        std::ranges::find(getRows(), mailId, [this](const FieldMap& row) { return row.text(getIdKey()); });
    if (mail == getRows().end()) return;
    // Kept as a copy, because a late answer may replace the rows while the mail is open and a
    // reply still needs the name.
    replyTo = mail->text("send_name");
    showLetterPage("mail/see.png", getPartyCaption());
    addText(mail->text(getPartyKey()), {TextX, 470});
    addText(mail->text("title"), {TextX, 396});
    StrokeLabel* content = createAlignedStrokeLabel(mail->text("content"), Color::White, FontSize, {870, 290},
                                                    Align::Left, VerticalAlign::Top);
    content->setAnchor({0, 1});
    content->setPosition(TextX, 355);
    letter->addChild(content);
    sendItem->setVisible(false);
    replyItem->setVisible(currentTab == Inbox);
}

void Mail::writeMail(bool reply) {
    // sendMsg goes by this flag: in a reply there is no receiver field, and its pointer stays
    // null.
    replyMode = reply;
    showLetterPage(reply && !addressed ? "mail/reply.png" : "mail/write.png", "Receiver");
    if (reply)
        addText(addressed ? playerName : replyTo, {TextX, 470});
    else
        receiverField = addField("Receiver", {TextX, 498}, LongestName, 240);
    titleField = addField("Title", {TextX, 424}, 40, 600);
    editor = new MemoLayer(6, 740, 70, "");
    editor->setPosition(TextX, 0);
    letter->addChild(editor, 1000);
    sendItem->setVisible(true);
    replyItem->setVisible(false);
}

CursorTextField* Mail::addField(const char* placeholder, Point position, float units, float width) {
    CursorTextField* field =
        CursorTextField::textFieldWithPlaceHolder(placeholder, baseInfo.fontName, FontSize, touchPriority - 1);
    field->setInputMaxLength(units);
    field->setInputWidth(width);
    field->setAnchor({0, 1});
    field->setPosition(position);
    letter->addChild(field);
    return field;
}

void Mail::sendMsg() {
    // The typed name is used just for a new mail; an addressed letter takes playerName and a reply
    // takes replyTo. The same record serves the request and, later, the outbox on this device.
    const FieldMap outgoing = {
        {"receive_name", !replyMode  ? receiverField->getInputText()
                         : addressed ? playerName
                                     : replyTo},
        {"title", titleField->getInputText()},
        {"content", editor->getAllContent()},
        {"user_id", baseInfo.gameUserInfo.text("user_id")},
        {"guild_id", baseInfo.gameUserInfo.text("guild_id")},
        {"send_name", baseInfo.gameUserInfo.text("user_name")},
    };
    // An empty text may be sent, but not an empty title or receiver. The check comes before the
    // request, so the page stays open with what was typed.
    if (outgoing.text("title").empty() || outgoing.text("receive_name").empty())
        return ErrorManage::showErrorMsg(NoTitleOrReceiver);
    ask(Asker::Player, &Mail::sendMsgCallback, &MailService::sendMsg, outgoing);
}

void Mail::sendMsgCallback() {
    if (ErrorManage::reportError(MailService::errorCode)) return;
    // The outbox is read from the device's copy, into which the booking in MailService::sendMsg
    // puts the mail.
    if (addressed)
        removeFromParent();
    else
        createInOutBox(Outbox);
}

// The text's own lines are asked after the whole pop-up, which therefore hands the touches on.

bool Mail::onTouchBegan(Touch* touch) {
    // The answer to the touch is true whatever the editor says, so its result is kept here to
    // decide who gets the end of the touch.
    editorHasTouch = editor && editor->onTouchBegan(touch);
    return true;
}

void Mail::onTouchEnded(Touch* touch) {
    // The letter may have been cleared since the touch began, so the flag alone is not enough.
    if (editorHasTouch && editor) editor->onTouchEnded(touch);
    editorHasTouch = false;
}

void Mail::onTouchCancelled(Touch*) {
    editorHasTouch = false;
}

// Deleting

void Mail::deleteMail() {
    if (currentTab == Outbox) {
        // Sent mails are on this device alone, so the row can be stamped at once, without a
        // request.
        MailBase().delOutboxMsg(pressedItem->itemId, "2");
        return stampDeleted(pressedItem);
    }
    ask(Asker::Player, &Mail::delMsgCallback, &MailService::delMsg, pressedItem->itemId);
}

void Mail::delMsgCallback() {
    if (ErrorManage::reportError(MailService::errorCode)) return;
    // If the list was rebuilt while the request was under way, the button is gone, and the list is
    // loaded again from the device's copy instead.
    pressedItem ? stampDeleted(pressedItem) : loadList();
}

/// In the place of the row's buttons.
void Mail::stampDeleted(const Node* deleteButton) {
    const Point place = deleteButton->getPosition();
    // Exact comparison works, as createRow computes the height of both buttons with the same
    // expression.
    for (Node* button : rowMenu->getChildren())
        if (button->getPosition().y == place.y) button->setVisible(false);
    dropStamp(listLayer, "common/delete.png", place, 0.75f);
}

void Mail::callMeBack() {
    if (getRows().empty()) return;
    if (currentTab == Outbox) {
        MailBase().delAllOutboxMsg(baseInfo.gameUserInfo.text("user_name"));
        return createInOutBox(Outbox);
    }
    // This is not the deletion yet: lookForNewMails first compares the server's mails with the
    // rows on show.
    ask(Asker::Player, &Mail::lookForNewMails, &MailService::getInbox, baseInfo.gameUserInfo.text("user_id"));
}

/// The server deletes whatever there is: what has come since is shown to him first, and then he may ask again.
void Mail::lookForNewMails() {
    const int code = MailService::errorCode;
    if (code > 0 && code != EmptyInbox) return ErrorManage::showErrorMsg(code);
    const FieldMapList& mails = MailService::vmapResult;
    // Finds the first mail whose id is not among the rows. An empty answer has none, so the
    // deletion goes ahead.
    const auto newMail = std::ranges::find_if_not(mails, [this](const FieldMap& mail) {
        return std::ranges::count(inboxRows, mail.text("inbox_id"), getMailId) > 0;
    });
    if (newMail == mails.end())
        return ask(Asker::Player, &Mail::delAllMsgCallback, &MailService::delAllMsg,
                   baseInfo.gameUserInfo.text("user_id"));
    // Chosen so that the first new mail is the last row in the window. At index 6 it is 6 + 1 - 4
    // = 3, and rows 3 to 6 show; at index 2 the result would be -1, so the list stays at the top.
    const auto rowsAbove = std::max<long>(0, newMail - mails.begin() + 1 - VisibleRows);
    // Makes startGetInbox replace and redraw the rows; otherwise the new mail would not appear.
    inboxFetched = false;
    startGetInbox();
    const float rowHeight = listView->getSize().height / VisibleRows;
    listView->setContentOffset({0, listView->minContainerOffset().y + float(rowsAbove) * rowHeight}, false);
}

void Mail::delAllMsgCallback() {
    if (ErrorManage::reportError(MailService::errorCode)) return;
    // The device's copy and the mail count are dealt with in the booking of
    // MailService::delAllMsg, so just the rows on show are left to clear.
    inboxRows.clear();
    showInOutBoxData();
}
