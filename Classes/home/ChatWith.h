#pragma once

#include <deque>
#include <string>
#include <utility>

#include "engine/base/PropertyList.h"
#include "engine/ui/TableView.h"
#include "frame/screens/BaseLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;
class EditBox;
class Label;
class Sprite;
class StrokeLabel;

/// The chat: the news, what players say to all, to their guild and to one another, and a line to write.
///
/// There is one window for as long as the player is signed in. It goes with him from screen to screen and keeps its
/// lines, its tab and what was typed. The town and the world map take it along, closed, by a `ChatCheck`.
///
/// What was said goes out and is heard wherever he has gone since: until then the window follows him onto every screen.
/// A closed one takes no touch.
class ChatWith : public BaseLayer, public TableDelegate {
public:
    /// Made at the first call.
    static ChatWith* getInstance();
    /// At the log-out: the next player begins with an empty one.
    static void end();

    /// While a private line waits in the closed window, the button that opens it blinks.
    void moveTo(Node* screen, int z, Node* button = nullptr);
    void open();

    /// Asks for new lines and takes over the news. An open window does so by itself, less and less often while nothing
    /// comes; the screen that holds a closed one calls this.
    void chatwithtimer();
    /// Takes the red mark off the open tab, so that it can get another one later.
    void chatwihtalertremove();
    void chatwith_schedulecallback();
    void chatwith_menucallback(Node* button);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override;
    void onTouchEnded(Touch*) override;
    void onTouchCancelled(Touch* touch) override { onTouchEnded(touch); }

    int numberOfCellsInTableView() override { return int(getRows().size()); }
    Size tableCellSizeForIndex(int row) override;
    TableCell* tableCellAtIndex(TableView* table, int row) override;
    /// A tap on what somebody said begins a private chat with him.
    void tableCellTouched(TableView* table, TableCell* cell) override;

private:
    struct Tab;
    static const Tab tabs[];

    ChatWith();
    ~ChatWith() override;

    // Building.
    void chatwithface();
    void chatwithperson();
    void addTab(CustomMenu* menu, const Tab& tab);
    StrokeLabel* addCaption(const std::string& text, Point position, int z);

    // The open tab.
    const Tab& getTab() const;
    const FieldMapList& getRows() const;
    void showTab(const Tab& tab);
    void showInputRow();
    /// What he writes stays in its tab until it is sent.
    EditBox* getLineBox(int tab) const;
    void chatwithfresh();
    std::string getRowText(const FieldMap& row) const;
    static std::string showAnounce(const FieldMap& row);
    // In a row the name follows the channel, and the text the name.
    float getNameX() const;
    float getTextX(const FieldMap& row) const;
    Label* createRowText(const FieldMap& row) const;

    void close();
    void send();
    void follow();
    void scheduelmenucallback() { sendEnabled = true; }

    void checkchatwithreceive();
    void chatwithOK();
    void checkchatwithreciveOK();
    void takeLines();
    void chatwithgroup(const FieldMapList& rows);
    void addRow(const Tab& tab, const FieldMap& row);
    void showTips();
    void chatwithpopback();
    void showFreeCount();

    static ChatWith* pchatwith;

    int touchPriority = -140;
    Ref<Dictionary> chatTexts;

    TableView* messageTable = nullptr;
    StrokeLabel* currentTabLabel = nullptr;
    Sprite* tabHighlight = nullptr;
    EditBox* contentBox = nullptr;
    EditBox* guildContentBox = nullptr;
    EditBox* privateContentBox = nullptr;
    EditBox* receiverBox = nullptr;
    CustomMenuItem* sendButton = nullptr;
    StrokeLabel* sendCaption = nullptr;
    Sprite* freeCountBack = nullptr;
    StrokeLabel* freeCountLabel = nullptr;

    // Oldest first.
    FieldMapList noticeList;
    FieldMapList worldList;
    FieldMapList guildList;
    FieldMapList privateList;
    // Whether the tab may get a red mark: one until the player looks.
    bool noticeAlertArmed = true;
    bool worldAlertArmed = true;
    bool guildAlertArmed = true;
    bool privateAlertArmed = true;

    Weak<Node> openButton;
    bool hasUnreadLine = false;

    int currentTab;
    int refreshTicks = 0;
    int fingers = 0;
    bool sendEnabled = true;
    /// On their way, with the tabs where they were written, oldest first.
    std::deque<std::pair<int, std::string>> sentLines;
};
