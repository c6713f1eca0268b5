#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"
#include "frame/widgets/CustomMenuItem.h"

class BarScrollView;
class CursorTextField;
class CustomMenu;
class MemoLayer;

/// The player's mailbox, in two pages as large as the screen: the list of received or of sent mails, and beside it one
/// mail to read or to write.
///
/// Received mails are the server's, which is asked whenever the inbox opens; this device's copy shows meanwhile. Sent
/// mails are kept on this device alone.
///
///     addChild(new Mail(false, ""), 100);      // the inbox
///     addChild(new Mail(true, "Rowan"), 1000); // write to one player, and close
class Mail : public BasicPopLayer, public MsgBaseScene {
public:
    Mail(bool addressed, std::string playerName);

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    /// All mails of the list are to go.
    void callMeBack() override;

private:
    /// What a button does; two of them name the lists as well.
    enum BTNSELECT_ {
        Close = -10,
        Compose = -11,
        Inbox = -12,
        Outbox = -13,
        DeleteAll = -14,
        Delete = -15,
        Look = -19,
        Back = -22,
        Send = -23,
        Reply = -25,
    };

    void menuCallback(CustomMenuItem* button);
    void addListPage();
    void addLetterPage();
    CustomMenuItem* addTextButton(const char* text, Point position, BTNSELECT_ tag);
    void turnPage(float x);

    // The list.
    void openInbox();
    void createInOutBox(BTNSELECT_ list);
    void loadList();
    void reload();
    void startGetInbox();
    void stampMissing(const FieldMapList& mails);
    void showInOutBoxData();
    void addRows();
    Node* createRow(int index);
    void addRowButton(const char* text, Point position, BTNSELECT_ tag, const std::string& mailId);
    const FieldMapList& getRows() const { return currentTab == Inbox ? inboxRows : outboxRows; }
    /// Of the other player: who sent a received mail, who got a sent one.
    const char* getPartyKey() const { return currentTab == Inbox ? "send_name" : "receive_name"; }
    const char* getPartyCaption() const { return currentTab == Inbox ? "Sender" : "Receiver"; }
    const char* getIdKey() const { return currentTab == Inbox ? "inbox_id" : "msg_id"; }

    // One mail.
    void clearLetter();
    void showLetterPage(const std::string& banner, const char* partyCaption);
    void readMail(const std::string& mailId);
    void writeMail(bool reply);
    CursorTextField* addField(const char* placeholder, Point position, float units, float width);
    void addText(const std::string& text, Point position);
    void sendMsg();
    void sendMsgCallback();

    // Deleting.
    void deleteMail();
    void delMsgCallback();
    void stampDeleted(const Node* deleteButton);
    void lookForNewMails();
    void delAllMsgCallback();

    std::string playerName;
    bool addressed;
    Ref<Dictionary> texts;
    CustomMenu* buttonMenu = nullptr;
    CustomMenuItem* sendItem = nullptr;
    CustomMenuItem* replyItem = nullptr;

    Node* listBackground = nullptr;
    Node* inboxTitle = nullptr;
    Node* outboxTitle = nullptr;
    BarScrollView* listView = nullptr;
    Node* listLayer = nullptr;
    CustomMenu* rowMenu = nullptr;
    int builtRows = 0;
    /// As the server has told them, since the inbox opened.
    bool inboxFetched = false;
    FieldMapList inboxRows;
    FieldMapList outboxRows;
    BTNSELECT_ currentTab = Inbox;
    /// Of the mail that is being deleted; gone when the list was loaded anew meanwhile.
    Weak<CustomMenuItem> pressedItem;

    /// All that the second page shows of one mail.
    Node* letter = nullptr;
    CursorTextField* receiverField = nullptr;
    CursorTextField* titleField = nullptr;
    MemoLayer* editor = nullptr;
    bool editorHasTouch = false;
    /// Who sent the mail that was read last.
    std::string replyTo;
    bool replyMode = false;
};
