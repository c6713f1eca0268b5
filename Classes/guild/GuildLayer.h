#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/session/FieldMap.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenuItem.h"

/// The guild hall, in three tabs as large as the screen: all guilds, the members of the player's own one, and who wants
/// to join it. It opens on the own guild, for a player without one on the list of all.
///
/// Rows of long lists are built one a frame. Each button is known by its tag. A dialog answers without telling what
/// it was opened for, so that is what `nLastTag` is there for.
class GuildLayer : public BasicPopLayer,
                   public BarScrollViewDelegate,
                   public MsgBaseScene,
                   public Listener<std::string> {
public:
    enum Button {
        Return = -10,
        MyGuild = -11,
        Create = -12,
        ManagerMode = -13,
        Expel = -14,
        Promote = -15,
        Demote = -16,
        HandOver = -17,
        Search = -18,
        Join = -19,
        Notice = -21,
        NormalMode = -22,
        WriteMail = -23,
        AllGuilds = -24,
        Applications = -25,
        Quit = -99,
        Accept = -201,
        Refuse = -202,
    };

    /// The emblem chosen last in the creation pop-up.
    inline static std::string picFile = "1.png";

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    /// A finger near the end of the guild list fetches the next page.
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;

    /// Chooses the first tab.
    void getData();
    void menuCallBack(CustomMenuItem* item);
    /// A question was answered with OK.
    void callMeBack() override;
    /// The name of a guild: to look for, or for a new one.
    void callMeBack(std::string text) override;
    /// The guild's motto is being changed, which the list of all shows.
    void callMyParent() override { dropGuilds(); }

private:
    // The hall. GuildLayer.cpp
    void addTabs();
    Layer* addTab(const char* title, Color titleColor);
    CustomMenuItem* addTabButton(Node* menu, const char* picture, float y, Button tag);
    void showTab(Layer* tab);
    void openMyGuild();
    void openAllGuilds();
    void openApplications();
    void reload();
    void getMyGuildCallback();
    /// Tells the player why, if so.
    static bool wasRefused();
    std::string text(const char* key) const { return guildDict->getText(key); }

    // Rows and their lists. GuildRows.cpp
    static constexpr int PanelTag = -100;
    Sprite* addPanel(Layer* tab, float y);
    Layer* createContainer(size_t rows) const;
    BarScrollView* showRows(Node* panel, Point point, Layer* container);
    Sprite* addRow(Node* container, int index, int count) const;
    void addPlayer(Sprite* row, const FieldMap& player) const;
    CustomMenu* addRowMenu(Node* row) const;
    CustomMenuItem* addRowButton(Node* menu, const char* caption, float x, Button tag);
    void addAppliedMark(Node* row, Point point) const;
    /// Null when the tab's list was loaded anew without it.
    static CustomMenuItem* findRowButton(Node* tab, Button tag, const std::string& id);

    // All guilds. GuildList.cpp
    void setGuildsView(const std::string& name);
    /// The list has to be loaded again. It also shows what the player may do, which is something else once he comes to
    /// a guild or leaves it.
    void dropGuilds();
    void getAllGuildsCallback();
    void createGuildContainer(int page);
    void createGuildContainerCallback();
    void startPage();
    void createRow();
    void addGuildAction(Sprite* row, const FieldMap& guild);
    void seekGuild();
    void joinGuild(CustomMenuItem* item);
    void joinGuildCallback();
    void markJoined(const std::string& guildId);
    /// The server may know of applications whose answers were lost. They stand on this page or on later ones.
    void reviewJoins(int firstPage);
    void reviewJoinsCallback();
    void createGuildCallback();

    // Members. GuildMembers.cpp
    void setMyGuildsView(int mode);
    void switchMode(int mode);
    void getMembers();
    void getMembersCallback();
    void showRole();
    void createMRow();
    void addMemberActions(Sprite* row, const FieldMap& member);
    void memberCommond(CustomMenuItem* item, const char* key);
    void askPlayer(const std::string& question);
    void memberCommondCallback();
    void quitGuildCallback();
    void loseGuild();
    void showNotice();
    void openNotice();

    // Applications. GuildApplications.cpp
    void markApplications(int waiting);
    void setApplysView();
    void getApplyCallback();
    void createARow();
    void answerApplicant(CustomMenuItem* item);
    void changeAnswerCallback();
    void approveJoin(CustomMenuItem* item);
    void refuseJoin(CustomMenuItem* item);
    void passApplyCallback();
    void refuseJoinCallback();
    void answerCallback(Button answer);
    void stampRow(const std::string& applyId, Button answer);
    /// The same for what applicants were told.
    void reviewAnswers();
    void reviewAnswersCallback();

    Ref<Dictionary> guildDict;
    Layer* allLayer = nullptr;
    Layer* myLayer = nullptr;
    Layer* applyLayer = nullptr;
    StrokeLabel* myTitleLabel = nullptr;
    StrokeLabel* memberCountLabel = nullptr;
    CustomMenuItem* myGuildButton = nullptr;
    CustomMenuItem* createButton = nullptr;
    CustomMenuItem* exitButton = nullptr;
    CustomMenuItem* applyButton = nullptr;
    CustomMenuItem* managerModeButton = nullptr;
    CustomMenuItem* normalModeButton = nullptr;
    Size rowSize;
    float rowPitch = 0;
    int nLastTag = 0;
    /// Whom the last command is about, or which application or guild.
    std::string selectedId;

    /// The page that was loaded last; empty when the list has to be loaded again.
    FieldMapList vGuilds;
    Ref<BarScrollView> scrollView;
    Layer* guildPageLayer = nullptr;
    int nPageCount = 1;
    int nRequestPage = 1;
    int nGuildRowIndex = 0;
    bool bPagingOn = true;
    /// By the server, since this finger came down: the next one may ask again.
    bool bPageRefused = false;
    std::string strSearchName;
    bool bGuildCreated = false;
    /// Guilds that he has applied to without an answer.
    std::set<std::string> unheardJoins;
    int nReviewedPage = 0;

    FieldMapList vMembers;
    Layer* memberContainer = nullptr;
    Weak<BarScrollView> memberView;
    int nMemberRowIndex = 0;
    int nMyRole = 3;
    int nMemberMode = 0;
    /// A list of members has been built to its end.
    bool bMembersReady = false;
    /// Opens as soon as the members tell whether he may write it.
    bool bNoticeWanted = false;
    /// The server has refused the members for want of a guild, and is being asked which one is the player's.
    bool bGuildInDoubt = false;

    FieldMapList vApplys;
    Layer* applyContainer = nullptr;
    int nApplyRowIndex = 0;
    /// By application: what he has said without an answer.
    std::map<std::string, Button> unheardAnswers;
};
