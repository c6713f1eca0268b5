// What the group on show is worth, the skills that its cards bring, its equipment, and the elf.

#include <algorithm>

#include "cards/CardGroupLayer.h"
#include "cards/GroupBoard.h"
#include "cards/SkillSprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/EquipmentSprite.h"
#include "shop/Store.h"
#include "training/ElvesFeedLayer.h"

namespace {

constexpr float TotalsRow = 256;
constexpr float ItemRow = -170;
constexpr float EquipmentX = 121;
constexpr float ElfX = 266;
constexpr float SoonX = 411;
constexpr float CaptionX = 79;
constexpr float SkillScale = 1.2f;

/// The leader's skill above those of the front row, and those of the back row below.
constexpr Point skillPlaces[] = {{306, 166}, {206, 60}, {306, 60}, {406, 60}, {206, -46}, {306, -46}, {406, -46}};

std::string getTownText(const std::string& key) {
    return getPlistText("plist/mainscene.plist", key);
}

}  // namespace

// Creates the labels and the skill layer that flushCardGroupInfo writes to, so it has to run
// before the first flush.
void CardGroupLayer::addValues() {
    powerLabel = addTotal("cardgroup/fp.png", "common/009.png", 1, BaseInfo::colorYellow);
    hpLabel = addTotal("cardgroup/hp.png", "common/hp.png", 246, BaseInfo::colorPink);
    const char* const captions[] = {"cardgroup/heroskill.png", "cardgroup/frontskill.png", "cardgroup/backskill.png"};
    // The captions come out at 162, 56 and -50, each 4 below the centre of its row in skillPlaces.
    // The left anchor lines up their edges whatever their widths.
    for (int row = 0; row < 3; ++row)
        if (Sprite* caption = addImageSprite(this, captions[row], {CaptionX, 162 - 106 * float(row)}, 0, false))
            caption->setAnchor({0, 0.5f});
    addImageSprite(this, "common/none2.png", skillPlaces[0], 0, true);
    for (const Point& place : skillPlaces) addImageSprite(this, "common/none.png", place, 0, true);
    // The skills get a layer of their own, so that showSkills can clear them without removing the
    // empty frames beneath.
    skillLayer = Layer::create();
    addChild(skillLayer, 1);
    addItemButtons();
}

// Caption, icon and number are set one after the other by the caption's width. With x = 1 and a
// caption 60 wide, the icon is centred at 85 and the number stands at 110. If the caption gives no
// sprite, the other two move up to the left.
StrokeLabel* CardGroupLayer::addTotal(const std::string& caption, const std::string& icon, float x, Color color) {
    if (Sprite* picture = addImageSprite(this, caption, {x, TotalsRow}, 0, false)) {
        picture->setAnchor({0, 0.5f});
        x += picture->getSize().width;
    }
    if (Sprite* picture = addImageSprite(this, icon, {x + 24, TotalsRow}, 0, true)) picture->setScale(0.86f);
    return addStrokeLabelAt(this, " ", color, 22, {x + 49, TotalsRow}, 1);
}

// Recalculates the group with the chosen equipment and brings totals and skills up to date.
// Anything that changes a card or the equipment has to end here.
void CardGroupLayer::flushCardGroupInfo() {
    const GroupBoard::Worth worth = board->calcGroup(equipmentId);
    // The differences are taken before the old values are overwritten: going from 1200 to 1350
    // gives 150.
    const long long changes[] = {worth.fightingPower - fightingPower, worth.hp - hp};
    fightingPower = worth.fightingPower;
    hp = worth.hp;
    // The first call has no earlier group to compare with, so it writes the totals directly
    // instead of showing the whole worth as a gain.
    if (valuesShown) {
        showChange(powerLabel, changes[0]);
        showChange(hpLabel, changes[1]);
    } else {
        valuesShown = true;
        showTotals();
    }
    showSkills();
}

void CardGroupLayer::showTotals() {
    // A total of zero is shown as blank, not as 0.
    resetStrokeLabelText(powerLabel, fightingPower > 0 ? std::to_string(fightingPower) : "  ");
    resetStrokeLabelText(hpLabel, hp > 0 ? std::to_string(hp) : "  ");
}

/// Rises to the old value, or from it, and then the new one stands there.
void CardGroupLayer::showChange(StrokeLabel* total, long long change) {
    const bool less = change < 0;
    // For a total standing at height 256, a loss rises from 256 to 286 and a gain from 226 to 256.
    const Point end = total->getPosition() + Point(-4, less ? 30 : 0);
    StrokeLabel* label =
        addStrokeLabelAt(this, (less ? "" : "+") + std::to_string(change),
                         less ? BaseInfo::colorSkyBlue : BaseInfo::colorPink, 22, end - Point(0, 30), 30);
    // The totals are read from the fields when the label arrives, not when it starts. After
    // several quick changes, each label therefore ends by showing the latest values, and it then
    // removes itself.
    label->runAction(Action::sequence(
        {Action::moveTo(0.5f, end), Action::call(this, [this] { showTotals(); }), Action::removeSelf()}));
}

// Skills

void CardGroupLayer::showSkills() {
    skillLayer->removeAllChildren();
    for (int place = 0; place < GroupBoard::PlaceCount; ++place) {
        const Color color = isLeaderPlace(place)  ? Color(255, 215, 0)
                            : isFrontPlace(place) ? BaseInfo::colorBlue
                                                  : BaseInfo::colorGreen;
        if (const FrontCard* card = board->getCard(place)) showSkill(card->getPlaceSkill(), skillPlaces[place], color);
    }
}

void CardGroupLayer::showSkill(const FrontCard::_Skill& skill, Point point, Color color) {
    // A place whose card brings no skill there keeps its empty frame.
    if (skill.skillId < 1 || skill.level < 1) return;
    // One step ahead of the layer, so the icon is offered a touch first.
    auto* icon = new SkillSprite(skill.skillId, skill.level, touchPriority - 1);
    icon->setPosition(point);
    icon->setScale(SkillScale);
    skillLayer->addChild(icon);
    const std::string& name = findRow(baseInfo.skillInfo, skill.skillId).text("name");
    StrokeLabel* label = createAlignedStrokeLabel(name + " " + intToString(skill.level), color, 14, {90, 40},
                                                  Align::Center, VerticalAlign::Top);
    label->setPosition(point - Point(0, 44));
    skillLayer->addChild(label, 1);
}

// Equipment and elf

void CardGroupLayer::addItemButtons() {
    CustomMenu* menu = addPopupMenu(0);
    // Adds one button with its tag and returns the picture laid over it, or null if there is none,
    // so that the caller can animate it.
    const auto add = [&](float x, Button tag, const char* overlay) {
        CustomMenuItem* button =
            createPngPressItem(this, "common/itemfront", &CardGroupLayer::menuCallBack, {x, ItemRow});
        menu->addChild(button, 0, tag);
        return overlay ? addImageSprite(this, overlay, {x, ItemRow}, 3, true) : nullptr;
    };
    const bool hasElf = !baseInfo.userElves.empty();
    Sprite* gear = add(EquipmentX, Equipment, "equipment/font.png");
    add(ElfX, Elf, hasElf ? nullptr : "cardgroup/elves.png");
    add(SoonX, Soon, "equipment/waiting.png");
    if (hasElf) addImageSprite(this, "elves/1/face.png", {ElfX, ItemRow}, 10, true);
    // Blinks, one second in and one second out, only when the player owns something that can be
    // chosen.
    if (gear && hasEquipment())
        gear->runAction(Action::forever(Action::sequence({Action::fadeIn(1), Action::fadeOut(1)})));
}

bool CardGroupLayer::hasEquipment() {
    // Items of another nType do not count, so owning only those still leads to the message in
    // openEquipment.
    return std::ranges::any_of(baseInfo.userEquipments,
                               [](const auto& item) { return item.second.text("nType") == "1"; });
}

// Also takes the choice back: a key whose row has no strEId clears equipmentId and leaves the
// place without a sprite.
void CardGroupLayer::selectEquipment(const std::string& itemKey) {
    equipmentChanged = true;
    const std::string& catalogueId = findRow(baseInfo.userEquipments, itemKey).text("strEId");
    equipmentId = catalogueId.empty() ? "" : itemKey;
    removeChild(equipmentSprite);
    // Cleared at once, because the branch below does not always set a new sprite and the next call
    // removes whatever is stored here.
    equipmentSprite = nullptr;
    if (!catalogueId.empty()) {
        equipmentSprite = EquipmentSprite::create(catalogueId, 1, false);
        equipmentSprite->setPosition(EquipmentX, ItemRow);
        addChild(equipmentSprite, 10);
    }
    // Last, because the group's worth is calculated from the equipmentId set above.
    flushCardGroupInfo();
}

void CardGroupLayer::openEquipment() {
    if (hasEquipment()) return addChild(new Store(equipmentId, true, touchPriority - 3), 200);
    // Only reached without suitable equipment. Up to level 9 the player reads that it is locked,
    // from level 10 that there is none.
    const bool beginner = baseInfo.gameUserInfo.number("level") <= 9;
    ErrorManage::showMsg(getTownText(beginner ? "ArenaLock" : "NoEquipment"));
}

void CardGroupLayer::openElf() {
    if (!baseInfo.userElves.empty()) return addChild(new ElvesFeedLayer(-135, ElvesFeedLayer::CardGroups), 200);
    // Here the limit lies lower: level 7 still gets the lock message, level 8 the one about having
    // no elf.
    const bool beginner = baseInfo.gameUserInfo.number("level") <= 7;
    ErrorManage::showMsg(getTownText(beginner ? "ElvesLock" : "NoElves"));
}
