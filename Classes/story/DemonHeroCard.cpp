/*
 * Shows one floor of the demon tower in a pop-up: title, defenders, rewards and, for the floor to
 * be fought next, the way to challenge it. Everything is drawn once in onEnter from
 * DemontowerService::roundInfo, so that must be filled before the card is added. The challenge
 * button only posts a notice and closes the card; starting the battle is left to whoever observes
 * it.
 */
#include "story/DemonHeroCard.h"

#include "battle/FrontCard.h"
#include "engine/base/Notices.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "story/DemontowerService.h"
#include "story/TowerRoundInfo.h"
#include "training/ElvesFeedService.h"

namespace {

constexpr int LevelsPerFloor = 5;
constexpr float NameRoom = 250;

}  // namespace

DemonHeroCard::DemonHeroCard(bool notNext, int levelIndex) : notNext(notNext), levelIndex(levelIndex) {
    touchPriority = BeforePanel;
}

void DemonHeroCard::onEnter() {
    enterPopup();
    background = Sprite::create("demontower/viewinfo.jpg");
    addChild(background, 0);
    const Dictionary* texts = baseInfo.textDict;
    addCenteredStrokeLabel(background,
                           getDictText(texts, "order") + getDictText(texts, intToString(levelIndex + 1)) +
                               getDictText(texts, "towerlevel"),
                           Color::White, 36, {385, 460}, 1031);
    const TowerRoundInfo& round = DemontowerService::roundInfo;
    addDefenders(round);
    addImageSprite(background, notNext ? "demontower/prereward.png" : "demontower/reward.png", {100, 115}, 1030, false);
    showRewards(round);
    if (!notNext) addChallenge();

    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    menu->addChild(createPngPressItem(this, "common/close", &DemonHeroCard::cancelCallback,
                                      {background->getSize().width - 8, 496}));
    background->addChild(menu, 2000);
    enterAction(this);
}

/// The first one leads, the others stand in a row below.
void DemonHeroCard::addDefenders(const TowerRoundInfo& round) {
    addImageSprite(background, "demontower/demonherocard.png", {175, 350}, 1025, false);
    for (size_t i = 0; i < round.storyCards.size(); ++i) {
        FrontCard* card = rowParts::createHead(round.storyCards[i].cardid());
        card->setAnchor({0, 0.5f});
        // The leader stands apart at 336. The others start at 100 * 1 - 15 = 85 and follow 100
        // apart, so the third card is at 185.
        card->setPosition(i == 0 ? Point(336, 345) : Point(100 * float(i) - 15, 225));
        background->addChild(card, 1026);
    }
    // back() below needs at least one card.
    if (round.storyCards.empty()) return;
    const std::string& name = round.storyCards.back().monsterid();
    shrinkToWidth(addStrokeLabelAt(background, name, Color::White, 32, {480, 350}, 1026), NameRoom);
}

void DemonHeroCard::showRewards(const TowerRoundInfo& round) {
    const protocol::DemonTowerLevel& level = round.level;
    int slot = 0;
    showRewardItem(level.money(), "task/money.png", 0.6f, slot);
    showRewardItem(level.goldup(), "task/gold.png", 0.65f, slot);
    showRewardItem(level.queen_fragment(), "task/queen.png", 0.65f, slot);
    showRewardItem(level.power_fragment(), "task/power.png", 0.65f, slot);
    // Turns the id into an index from 0. Anything outside the known kinds means no fruit reward,
    // so neither picture nor count is looked up.
    const int fruit = level.elves_fruit() - ElvesFeedService::FirstFruit;
    if (fruit < 0 || fruit >= ElvesFeedService::FruitKinds) return;
    showRewardItem(level.fruit_num(), getEquipmentPicture(level.elves_fruit()), 0.51f, slot);
}

// slot goes by reference and moves on only when something is drawn, so rewards close up without
// gaps. With money 0, gold 5 and queen 2, gold takes slot 0 at x = 130 and queen slot 1 at 286.
void DemonHeroCard::showRewardItem(int count, const std::string& image, float scale, int& slot) {
    if (count < 1) return;
    const float x = 156 * float(slot++);
    if (Sprite* picture = addImageSprite(background, image, {x + 130, 60}, 1030, false)) picture->setScale(scale);
    addStrokeLabelAt(background, "x " + intToString(count), Color::White, 24, {x + 165, 52}, 1031);
}

void DemonHeroCard::addChallenge() {
    // Index 0 needs nothing, index 3 needs level 15. Below that a red line with the needed level
    // stands in place of the button.
    const int needed = LevelsPerFloor * levelIndex;
    if (baseInfo.gameUserInfo.number("level") < needed) {
        const char* texts = "plist/demontower.plist";
        addCenteredStrokeLabel(background,
                               getPlistText(texts, "Need") + intToString(needed) + getPlistText(texts, "Fight"),
                               {255, 0, 0}, 24, {600, 70}, 1031);
        return;
    }
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(630, 70);
    CustomMenuItem* button = createPngItemPair(this, "demontower/challengenormal", "demontower/challengeselected",
                                               &DemonHeroCard::menuCallBack, {0, 0});
    button->setScale(1, 0.8f);
    menu->addChild(button);
    background->addChild(menu, 1031);
}

void DemonHeroCard::menuCallBack() {
    // DemontowerLayer observes this name and opens the fight, so both spellings must agree.
    notices::post("onChallenge");
    exitAction(this);
}
