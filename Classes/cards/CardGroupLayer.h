#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "battle/FrontCard.h"
#include "cards/CardSelectOwner.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class CardSelect;
class CustomMenu;
class CustomMenuItem;
class Dictionary;
class GroupBoard;
class StrokeLabel;
enum class NextScene;

/// The screen where the player builds card groups, also as a pop-up over the player's panel. It shows one group at a
/// time: its seven places, what it is worth, the skills that its cards bring, its equipment and the elf. In the arena
/// it begins with the group that fights there.
///
/// Changes are the player's draft until he saves them. He is asked before he leaves the draft on show, wherever he goes
/// from there, and before the return button closes the screen on a group that is not the one he fights with. Drafts of
/// other groups go unasked.
///
/// The values beside the places are in CardGroupValues.cpp, the places and the card picker in CardGroupPlaces.cpp.
class CardGroupLayer : public BasicPopLayer, public MsgBaseScene, public CardSelectOwner {
public:
    /// Of the arrows and of the buttons below, for the tutorial.
    enum Button { Next = -111, Previous, Elf, Soon = -106, Equipment = -104, Choose = -102, Save = -100, Return = -10 };

    explicit CardGroupLayer(int touchPriority) { this->touchPriority = touchPriority; }

    /// The player goes to another screen. False when he has to say first whether to save the group on show: he goes on
    /// from there.
    static bool leaveScreen(NextScene next);
    /// The same for other ways from the group on show: true when he is asked, and `goOn` is called after his answer.
    bool asksToSave(std::function<void()> goOn);
    /// Its changes would be lost with the screen.
    static bool isUnsaved() { return present && present->currentCardgroupIsDirty(); }

    // What the pop-ups that it opens change.
    /// Shows this group. The one that is on show already keeps its changes.
    void updateGroupIndex(const std::string& groupId);
    const std::string& getGroupId() const { return groupId; }
    /// He has chosen this group to fight. Where the answer is lost, it comes on show as soon as it does.
    void awaitGroup(const std::string& groupId) { awaitedGroupId = groupId; }
    /// A key of `baseInfo.userEquipments`.
    void selectEquipment(const std::string& equipmentId);
    const std::string& getEquipmentId() const { return equipmentId; }
    /// What the group is worth, with its skills.
    void flushCardGroupInfo();
    void callMyParent() override { flushCardGroupInfo(); }

    // The picker.
    void cardClick(const std::string& ucardId) override;
    std::vector<std::string> getPlacedCards() const override;
    std::vector<std::string> getReservedCards() const override;
    void moveCardSelect(bool hide) override;

    void callMeBack() override;
    void callMeBack2() override;

    void onEnter() override;
    void onEntered() override;
    void onExit() override;

private:
    // Groups.
    void addButtons();
    void menuCallBack(Node* button);
    /// In `baseInfo.cardGroups`, -1 for none.
    int getGroupIndex() const;
    const FieldMap& getGroup() const;
    void getData();
    void followGroups();
    void showAwaitedGroup();
    void showSavedEquipment();
    void changeArrowColor();
    bool currentCardgroupIsDirty() const;
    bool defaultCardgroupIsDirty() const;
    void switchGroup(int step);
    void offer(const char* question, void (CardGroupLayer::*confirmed)(), std::function<void()> goOn);
    void continueOnWay();
    void leave();
    void saveCards();
    void saveCardsCallback();
    void updateDefaultCardgroup();
    void setDefaultCardGroupCallback();
    void close();

    // Values.
    void addValues();
    void addItemButtons();
    StrokeLabel* addTotal(const std::string& caption, const std::string& icon, float x, Color color);
    void showTotals();
    void showChange(StrokeLabel* total, long long change);
    void showSkills();
    void showSkill(const FrontCard::_Skill& skill, Point point, Color color);
    static bool hasEquipment();
    void openEquipment();
    void openElf();

    // Places.
    void addPlaces();
    void placesChanged();
    void showPlaces();
    void touchCard(int place);
    void showDirector();
    void removeAlert(int place);
    void guide();
    void showHint();

    GroupBoard* board = nullptr;
    CardSelect* picker = nullptr;
    bool pickerHidden = true;
    int editPlace = 0;
    std::map<int, Node*> alerts;

    std::string groupId;         ///< of the group on show
    std::string awaitedGroupId;  ///< until another group comes on show
    /// By group id: places that differ from what the server has, or have.
    std::map<std::string, std::vector<std::string>> drafts;
    std::string equipmentId;
    std::string savedEquipmentId;  ///< as the server has it
    /// By the player, also when he has put it back.
    bool equipmentChanged = false;
    inline static Weak<CardGroupLayer> present;  ///< the last that came to the stage
    Weak<BaseLayer> question;
    void (CardGroupLayer::*confirmed)() = nullptr;
    /// The way that he was on when he was asked.
    std::function<void()> way;
    /// He goes on without it.
    bool hasDeclined = false;

    CustomMenuItem* returnButton = nullptr;
    CustomMenuItem* leftArrow = nullptr;
    CustomMenuItem* rightArrow = nullptr;
    StrokeLabel* nameLabel = nullptr;
    StrokeLabel* powerLabel = nullptr;
    StrokeLabel* hpLabel = nullptr;
    long long fightingPower = 0;
    long long hp = 0;
    bool valuesShown = false;
    Node* skillLayer = nullptr;
    Node* equipmentSprite = nullptr;
    Ref<Dictionary> texts;
};
