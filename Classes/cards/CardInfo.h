#pragma once

#include <string>

#include "battle/FrontCard.h"
#include "frame/screens/BasicPopLayer.h"

class SkillSprite;
class StrokeLabel;

/// Everything about one card: its picture and, in a table beside it, what it is and what it can do. A tap anywhere
/// closes it.
///
/// It shows one of the player's cards as it is; or, as a preview, what a card becomes when it is fully trained; or a
/// card in battle, which all but stands still meanwhile, with what works on the card at present.
///
///     auto* info = new CardInfo(card, false, card->detailValue);
///     info->inBattle = card->forceFullFace;
///     info->setPosition(568, -320);
///     Director::get().getRunningScene()->addChild(info, 1000, CardInfo::Tag);
class CardInfo : public BasicPopLayer {
public:
    static constexpr int Tag = 9898;  ///< on the scene

    /// `groupPosition` is the card's place in its group, -1 for none: what does not count there is grey. A card without
    /// cost is not the player's own, and shown as a preview.
    CardInfo(FrontCard* card, bool flag, int groupPosition);
    /// A preview.
    CardInfo(const std::string& cardId, int groupPosition);

    bool inBattle = false;
    int groupPosition;

    const FrontCard* getCard() const { return shownCard; }

    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    void onTouchEnded(Touch*) override;

private:
    struct Row;

    void testCard(const std::string& cardId);
    void open();
    void close() { removeFromParent(); }

    // The table, from top to bottom.
    void addTable();
    void addValues();
    float getRowHeight() const;
    /// Gives back where the value stands.
    float addRow(const Row& row);
    void addStrength(const std::string& caption, const std::string& detail, int own, int _Attr::*lent, const char* icon,
                     Color color, const std::string& eventKey);
    void addStars(float x);
    void addSkill(const FrontCard::_Skill& skill, const std::string& key, Color color, bool active);
    SkillSprite* addSkillIcon(const FrontCard::_Skill& skill, float x);
    void addSkillsInForce();
    void addDescription();
    StrokeLabel* addText(const std::string& text, Color color, Point point);
    bool isEventCard() const;
    std::string getEventBonus(int value, const std::string& key) const;

    // Other views of the card.
    void addButtons();
    void addArrows(CustomMenu* menu);
    void addSlotStamp();
    void getUpCard() { showPreview(shownCard->cardId); }
    void prevCard() { showStar(-1); }
    void nextCard() { showStar(1); }
    bool hasStar(int step) const;
    void showStar(int step);
    void showPreview(const std::string& cardId);
    void breakCard(Node* button);

    Ref<FrontCard> shownCard;
    bool isPreview = false;
    /// It stands, and a tap closes it.
    bool opened = false;
    float rowY = 0;
};
