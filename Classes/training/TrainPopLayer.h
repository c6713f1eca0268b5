#pragma once

#include <string>
#include <vector>

#include "battle/FrontCard.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

class BarScrollView;
class CustomMenu;
class CustomMenuItem;
class Dictionary;
class StrokeLabel;

/// Trains one card, in three ways: levels are bought with card experience; a star, or higher skills, come from other
/// cards, which are used up, and may fail. What a training would change shows in green beside the card's values.
///
///     auto* training = new TrainPopLayer(touchPriority, -1);
///     screen->addChild(training, 1024, 1024);
///     training->cardClick(ucardId);
///
/// The layout is in TrainPopPanels.cpp, the card's values and the levels to buy in TrainPopValues.cpp, the material in
/// TrainPopMaterials.cpp, what it would do in TrainPopPreview.cpp, and the training itself in TrainPopUpgrade.cpp.
class TrainPopLayer : public BasicPopLayer, public MsgBaseScene {
public:
    enum SelectTabItem { TAB_UNKNOWN = -1, TAB_GOLD_UPGRADE, TAB_STAR_UPGRADE, TAB_SKILL_UPGRADE };
    /// Tags of its buttons.
    enum BTNSELECT {
        BTN_RULE = -17,
        BTN_GOLD_UPGRADE = -102,
        BTN_STAR_UPGRADE = -103,
        BTN_SKILL_UPGRADE = -104,
        BTN_MINUS = -105,
        BTN_PLUS = -106,
        BTN_MAX = -107,
        BTN_CONFIRM = -108,
        BTN_MATERIAL = -109,
        BTN_SOURCES = -120,
    };

    /// `infoValue` goes on to the cards' details.
    TrainPopLayer(int touchPriority, int infoValue);

    /// These are no material, just as the cards of the player's groups.
    void spare(const std::vector<std::string>& ucardIds);
    /// The card to train, one of the player's.
    void cardClick(const std::string& ucardId);
    /// What a training with it costs, in gold.
    static int calculateCharge(const FrontCard* material);

    void onEnter() override;
    void onExit() override;
    /// The material may be used up, though it is valuable.
    void callMeBack() override;

private:
    /// Equal cards that share a row of the material list. The first of them goes first.
    struct Material {
        std::vector<std::string> ucardIds;
        FrontCard* card = nullptr;
        Node* row = nullptr;
        Sprite* mark = nullptr;  ///< while it is chosen
    };
    /// What the star and the skill panel show of the chosen material.
    struct MaterialPanel {
        Node* layer = nullptr;
        StrokeLabel* count = nullptr;
        StrokeLabel* consume = nullptr;
        CustomMenuItem* plusItem = nullptr;
    };
    /// Material that only works in pairs: for each charm a stone.
    struct Pairing {
        const char* stone;
        const char* charm;
        const char* error;
    };

    static constexpr Color CaptionColor{255, 213, 115};
    static constexpr Color Red{255, 0, 0};
    static constexpr Color Green{0, 255, 0};
    static constexpr Point PanelPlace{-467, -309};

    void menuCallBack(Node* button);
    void showRule();
    void cancelCallback() { exitAction(this); }
    void showTip(const std::string& key) const;
    std::string getText(const std::string& key) const;

    // The layout.
    StrokeLabel* addText(Node* parent, const std::string& text, Color color, int size, Point point, bool centered);
    void createInfoPanel();
    void createGoldUpgradePanel();
    void createUpgradePanel(MaterialPanel& panel, const std::string& prefix);
    void createUpgradeButtons();
    void createResourceBar();
    void addConfirmButton(Node* panel, Point point, float scaleX, float scaleY, int textSize);
    CustomMenu* addMenu(Node* parent, int z);

    // Tabs.
    void toTabItem(SelectTabItem tab);
    void showPanel(SelectTabItem tab);
    Node* getPanel(SelectTabItem tab) const;
    MaterialPanel& getMaterialPanel() { return m_tabItem == TAB_STAR_UPGRADE ? m_starPanel : m_skillPanel; }
    void flushTaskDirector();
    void showUpgradeDirector(BTNSELECT tab, bool show);
    void needUp();

    // The card's values.
    FrontCard* addCard(const std::string& ucardId);
    void getCard();
    void flushCardInfoValues();
    void flushSkills();
    void flushAllValue();
    // Skills by slot: 0 the leader's, 1 the front row's, 2 the back row's. Those that the card has are listed.
    static const FrontCard::_Skill& getSkill(const FrontCard* card, int slot);
    static Color getSkillColor(int slot);
    static std::string getSkillText(int skillId, int level);
    static bool isShown(const FrontCard::_Skill& skill);
    float getSkillY(int row) const;

    // Levels to buy.
    int getLevelUpgradeGold() const;
    int getMaxLevelOfUpgrade() const;
    void flushGoldUpgradeNumber(int levels);
    void increaseGoldUpgradeLevel();
    void decreaseGoldUpgradeLevel();
    void maxGoldUpgradeLevel();

    // Material.
    std::vector<std::string> getUpgradeMCards() const;
    void showMaterialCard();
    Material* findMaterial(const std::vector<std::string>& ucardIds);
    void setMaterialsView(const std::vector<std::string>& ucardIds);
    void removeMaterialCards();
    void createRow(size_t index);
    void addRowContent(Material& material);
    void chooseMaterial(Material& material);
    bool choosePartner();
    void chooseAgain(const std::vector<std::vector<std::string>>& chosen);
    void markMaterial(Material& material);
    void unmarkMaterial(Material& material);
    void unmarkAll();
    void flushMaterial();
    std::vector<const Material*> getSelectedMCards() const;
    const Pairing& getPairing() const;

    // What a training would change. Each value that does gets a label, which later flies to the card.
    void clearUpValues();
    void createUpValues(int levels);
    void showNextUp();
    FieldMap showNextStar();
    void showNextSkill(int slot, FrontCard::_Skill next, int rate, float y);
    void changeValShow(const StrokeLabel* valueLabel, int newValue, int oldValue);
    void addChange(Node* label, Point point);
    void createArrow(Point point);

    // Training.
    void upgrade();
    void goldUpgrade();
    void checkGoldUpgrade(void*);
    bool upCard();
    void upCardOk(void*);
    bool hasRisen() const;
    void showUp();
    void showOutcome();
    void levelUpOk();
    void blockTouches(bool on);
    /// Once for all that come and go together.
    void awaitCards() { scheduleOnce(&TrainPopLayer::followCards, 0); }
    void followCards();
    void reload();
    void showTasks();
    // The same material several times, one after the other.
    void getSelectCountCallback(int count);
    void upNext();
    void finishBatch();

    int m_infoValue;
    Ref<Dictionary> m_texts;
    SelectTabItem m_tabItem = TAB_UNKNOWN;
    /// Never material; sorted.
    std::vector<std::string> m_groupCardIds;
    FrontCard* m_card = nullptr;  ///< stays as it was until the player has seen what a training did

    Node* m_infomationPanel = nullptr;
    Node* m_upValuesLayer = nullptr;
    Node* m_currentPanel = nullptr;
    Node* m_goldPanel = nullptr;
    MaterialPanel m_starPanel, m_skillPanel;
    CustomMenu* m_tabMenu = nullptr;
    StrokeLabel* m_goldLabel = nullptr;
    StrokeLabel* m_expLabel = nullptr;

    StrokeLabel* m_nameValue = nullptr;
    StrokeLabel* m_qualityValue = nullptr;
    StrokeLabel* m_starLevelValue = nullptr;
    StrokeLabel* m_levelValue = nullptr;
    StrokeLabel* m_lifeValue = nullptr;
    StrokeLabel* m_attackValue = nullptr;
    StrokeLabel* m_speedValue = nullptr;
    StrokeLabel* m_tipLabel = nullptr;
    Node* m_skillLayer = nullptr;
    float m_skillEnds[3] = {};  ///< where the names of the card's skills end

    StrokeLabel* m_levelGoldLabel = nullptr;
    StrokeLabel* m_levelCountLabel = nullptr;
    StrokeLabel* m_maxLevelLabel = nullptr;
    StrokeLabel* m_goldConsumeLabel = nullptr;
    int m_levelCount = 0;

    std::vector<Material> m_materials;
    BarScrollView* m_mcardView = nullptr;
    size_t m_selectedRow = 0;  ///< tapped last
    int m_charge = 0;

    std::vector<Ref<Node>> m_changeLabels;
    size_t m_changeIndex = 0;
    std::string m_afterId;  ///< of the card that the last training has left
    bool m_blocking = false;
    std::vector<std::string> m_mcardIds;  ///< on their way to the server
    bool m_upFailed = false;
    int m_queenFragments = 0;
    int m_powerFragments = 0;
    std::vector<std::string> m_batchIds;
    size_t m_batchDone = 0;
    bool m_batchRunning = false;
};
