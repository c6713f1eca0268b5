#pragma once

#include <map>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "battle/FrontCard.h"
#include "cards/CardSelectOwner.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class BarScrollView;
class CustomMenu;
class CustomMenuItem;
class Dictionary;
class StrokeLabel;
class UserCardItem;

/// The player's cards to choose from, three in a row, with a preview of the chosen one. There is one picker for all
/// screens, and the login fills it. A screen borrows it when its own entering is over (`onEntered`), and puts it up:
///
///     CardSelect* picker = CardSelect::borrow(CardSelect::Sale, this);
///     picker->setPosition(0, 0);
///     picker->setVisible(false);
///     addChild(picker, 100, CardSelect::Tag);
///     picker->initShow(-135);
///
/// The next screen that borrows it takes it away; a screen that leaves the stage loses it too.
///
/// The picker shows the very sprites of `baseInfo.userCards`. Services book the cards that come and go
/// (cards/CardBooking.h); that record and the picker follow, and `CardsNotice` is posted. New cards are listed from the
/// next rebuild on.
///
/// What it is for says `type`, and the panel around the list differs with it: see CardSelectPanel.cpp. The list itself
/// is in CardSelectList.cpp, the sale in CardSelectSale.cpp, the choice of material in CardSelectMaterial.cpp, and what
/// leads to the training in CardSelectTraining.cpp.
class CardSelect : public BasicPopLayer, public MsgBaseScene {
public:
    enum Type {
        Loading,   ///< while the login fills it
        Place,     ///< one card for a place of a card group; each tap goes to the owner at once
        Browse,    ///< one card to look at; no screen has it so far
        Sale,      ///< any number
        Training,  ///< one card to train
        Material,  ///< any number, to train another card with; no screen has it so far
    };
    /// Tags of its buttons. The tabs stand for the kinds of places in a card group.
    enum BTNSELECT {
        AllTab = -22,
        HeroTab = -23,
        FrontTab = -24,
        BackTab = -25,
        LevelUpButton = -14,
        UpgradeButton = -13,
        SellButton = -11,
        ConfirmButton = -10,
        SelectBButton = -31,
        SelectAButton = -32,
    };
    static constexpr int Tag = 1000;       ///< on the screen that shows it
    static constexpr int CardTag = 10010;  ///< of every card in the list
    /// Where a card stands that is not listed, and the point of one that is not there.
    static constexpr Point Nowhere{-10000, -10000};

    CardSelect();
    ~CardSelect() override;

    static CardSelect* getInstance(int type);
    /// For the screen that shows it next: takes it from where it stands. The owner may be none.
    static CardSelect* borrow(int type, CardSelectOwner* owner);
    /// Before the cards' sprites change hands: forgets them and all that it shows.
    static void deleteCardSelect();

    int type = Place;
    /// All cards are in the list.
    bool listBuilt = false;
    Weak<CardSelectOwner> ownerLayer;
    /// The owner slides the picker in and out instead of having it shown and hidden.
    bool slideMode = false;
    /// The card that now stands in the place to fill: it comes first and is chosen.
    std::string keepCardId;

    // For the booking: cards that come to the player,
    static void addCards(const std::vector<FieldMap>& rows);
    /// A card that she has already stays as it is: one reply may name it twice, as a prize and as a task's reward.
    static void addCard(const UserCardItem& item);
    /// after training: a copy of the sprite. `scrollTo` has the list keep its place and choose the card.
    static void addCard(const FrontCard* card, bool scrollTo);
    /// The same, with the material that has gone into it.
    static void replaceCard(const UserCardItem& item, const std::vector<std::string>& materialIds);
    // and cards that go.
    static void removeCard(const std::string& ucardId);
    /// A list that is rebuilt keeps its place and what the player has chosen.
    static void removeCards(const std::vector<std::string>& ucardIds, bool rebuild);
    /// Marks a card of the current card group with its place again.
    static void setCurrentCard(const std::string& ucardId);
    static void setScrollCard(const std::string& ucardId);

    /// Takes in `baseInfo.userCards` with its next frame on the stage.
    void initCard();
    /// The panel for `type`. The picker keeps its own touch priority.
    void initShow(int touchPriority);
    void showCard();
    void hideCard();
    /// It takes no taps on its way.
    void slideTo(Point point);
    /// 1 leaders, 2 front row, 3 back row, else all. Waits for the list if need be.
    void toTabItem(int number);
    void menuCallback(Node* button);

    // What a card in the list tells of a tap; the operations with "change" refresh the labels too.
    void setCard(FrontCard* card);
    /// Shows the card beside the list; "" for none.
    void changeCard(const std::string& ucardId, bool handOver);
    void selectCard(const std::string& ucardId, bool handOver);
    /// A selected card passes -1, a deselected one 1.
    void setSelectNum(int change) { selectNum -= change; }
    void changeSelectNum(int change);
    void setGold(FrontCard* card, bool selected);
    void changeGold(FrontCard* card, bool selected);
    void calculateCharge(FrontCard* card, bool selected);
    void changeTip(FrontCard* card, bool selected);

    int selectNum = 0;
    FrontCard* currentCard = nullptr;  ///< the one selected last
    FrontCard* previewCard = nullptr;  ///< its copy beside the list

    // The list.
    void changeUsedCard(int tab);
    const std::vector<FrontCard*>& getShownCards() const { return shownCards; }
    /// What fits the ids comes to the front, in their order.
    static void setGroupList(std::vector<FrontCard*>& list, const std::vector<std::string>& ucardIds);
    /// All cards of all card groups.
    static std::vector<std::string> getKillCards();

    // For the tutorial: where a card stands, scrolled into view; `Nowhere` when it is not listed.
    /// The first whose card id begins with these three characters.
    Point getCardCP(const std::string& prefix);
    /// One at its highest level, of the current card group first.
    Point getMaxLevelCard(const std::string& cardId);

    // The sale.
    int goldTotal = 0;
    void selectGLAll(bool on) { selectGrade(1, on); }
    void selectRHAll(bool on) { selectGrade(2, on); }
    void confirmSellCards();
    /// 1 shows the player's card experience, 2 brings it up to date, 3 takes it away.
    void TPtotalshow(int mode);
    void callMeBack() override;

    // Material.
    using MaterialCheck = bool (CardSelect::*)(std::string& key);
    /// For `Material`: `validateStarUpgrade` or `validateSkillUpgrade`. No screen sets it so far, and without it no
    /// choice is good.
    MaterialCheck materialCheck = nullptr;
    int expTotal = 0;
    int successRate = 0;
    /// False with the key of a text that says why.
    bool validateStarUpgrade(std::string& key);
    bool validateSkillUpgrade(std::string& key);
    bool validateSelectItems(std::string& key);

    // Training. A red dot says that a card can be raised now.
    void showUpgradeDirector(const std::string& ucardId, bool onCard);
    void hideOrShowDirector(bool show, const std::string& ucardId);
    /// Opens the training for the card beside the list.
    void train();
    bool isTraining() const;

    void onEnter() override;
    void onExit() override;

private:
    /// What `initCard` and `initShow` build. All of it goes together.
    struct Panel {
        Node* background = nullptr;
        Node* layer = nullptr;  ///< what differs with the type
        Node* container = nullptr;
        BarScrollView* scrollView = nullptr;
        Node* skillLayer = nullptr;
        CustomMenu* menu = nullptr;
        CustomMenu* filterMenu = nullptr;
        CustomMenuItem* actionButton = nullptr;
        CustomMenuItem* closeButton = nullptr;
        CustomMenuItem* returnButton = nullptr;
        StrokeLabel* groupCaption = nullptr;
        StrokeLabel* canUseLabel = nullptr;
        StrokeLabel* countLabel = nullptr;
        StrokeLabel* goldLabel = nullptr;
        StrokeLabel* totalLabel = nullptr;  ///< while the sale is open
        StrokeLabel* tipLabel = nullptr;
        StrokeLabel* rateLabel = nullptr;
        Node* goldIcon = nullptr;
        Node* materialIcon = nullptr;
        /// "Select all of this grade": button, check mark and caption, for grades B and A.
        struct {
            Node* button = nullptr;
            Node* check = nullptr;
            Node* caption = nullptr;
        } grades[2];
    };

    void clear();
    void forgetPreview();
    /// Cards that are never material.
    std::vector<std::string> getSparedCards() const;

    // The panel.
    void addButtons();
    void addSaleRow();
    void showSaleRow();
    void addPanelPicture(const std::string& path, Point point, float scaleX);
    StrokeLabel* addPanelCaption(const std::string& key, Point point);
    void addCanUse(Point point);
    void createFilterButtons();
    void createOneButton(int tag, const std::string& key, Point point);
    void showLoadingPanel();
    void showPlacePanel();
    void showSalePanel();
    void showTrainingPanel();
    void setFrame(Rect clip, Size window, Point point);
    void showTabs(bool visible);
    void changeSelectStatus(int tab);
    void showChosenSkill();
    void cancelMenuItemCallback();
    void waitFinish();
    void confirm();

    // The cards.
    void createCard();
    template <class Make>
    static void add(Make makeCard);
    void keep(FrontCard* card);
    static void record(FrontCard* card);
    void takeIn(FrontCard* card);
    void drop(const std::string& ucardId);
    template <class Function>
    static void forEachPicker(Function function);

    // The list.
    void rebuildInPlace();
    void renewList(const std::string& shownId);
    std::vector<std::string> getChosenIds() const;
    void resetCard(FrontCard* card);
    std::vector<std::string> getExcludedIds() const;
    std::vector<std::string> markGroup();
    void setGroupCard();
    void changeCurrectCard(const std::string& ucardId);
    std::vector<FrontCard*> arrange(const std::vector<std::string>& ucardIds, const std::vector<std::string>& group);
    void placeCards(const std::vector<FrontCard*>& list);
    void showCounts(int usable);
    void showSelectNum();
    void showVisibleCards();
    void buildFace(FrontCard* card);
    void prepare(FrontCard* card);
    Point getAnchorPoint(FrontCard* card);

    void selectGrade(int colorLevel, bool on);
    void selectMenuItemCallback(Node* button);

    /// How many are selected. Paired material only works together with the other.
    struct Choice {
        int others = 0;
        int materials = 0;
        int paired = 0;
    };
    Choice getSelectedCard(bool star) const;
    int starUpgradeSuccessRate(const Choice& choice) const;

    static std::vector<CardSelect*> s_instances;

    Panel panel;
    Ref<Dictionary> trainTexts;
    std::map<std::string, Ref<FrontCard>> cardMap;
    std::vector<FrontCard*> shownCards;
    /// Those that show what the present tab wants.
    std::unordered_set<FrontCard*> preparedCards;
    /// By place, while the current card group is marked in the list.
    std::vector<std::string> groupMarks;
    Rect clipRect;
    int currentTab = AllTab;
    float listHeight = 0;
    int waitCount = 0;
    /// Where the list stood when its cards were last shown and hidden.
    std::optional<float> lastOffsetY;
};
