// The way from the picker to the training, and the red dots that invite there.

#include "cards/CardSelect.h"
#include "data/UserCardInfo.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/widgets/CustomMenuItem.h"
#include "home/TaskDirector.h"
#include "training/TrainPopLayer.h"

static constexpr int TrainingTag = 1024;

// Cards in the player's groups and those the owner reserves. A card in both is listed twice.
std::vector<std::string> CardSelect::getSparedCards() const {
    std::vector<std::string> ids;
    TaskDirector::getInstance()->getCardsOfGroup(ids);
    if (ownerLayer)
        for (const std::string& ucardId : ownerLayer->getReservedCards()) ids.push_back(ucardId);
    return ids;
}

// Gold alone is enough for a dot. Star and skill need a second condition: a material card must be
// left once the spared ones are set aside, so a player whose only fitting card stands in a group
// gets no dot for it.
void CardSelect::showUpgradeDirector(const std::string& ucardId, bool onCard) {
    const std::vector<std::string> placed = getSparedCards();
    UserCardInfo* cards = UserCardInfo::getInstance();
    const bool gold = cards->canGoldUpgrade(ucardId);
    const bool star = cards->canStarUpgrade(ucardId) && cards->hasStarUpgradeMCard(ucardId, placed);
    const bool skill = cards->canSkillUpgrade(ucardId) && cards->hasSkillUpgradeMCard(ucardId, placed);
    hideOrShowDirector(gold || star || skill, onCard ? ucardId : "");
}

void CardSelect::hideOrShowDirector(bool show, const std::string& ucardId) {
    const auto listed = cardMap.find(ucardId);
    Node* node = panel.actionButton;
    // A named card that is not in the list gets no dot, and neither does a missing button.
    if (!ucardId.empty()) node = listed == cardMap.end() ? nullptr : listed->second.get();
    if (!node) return;
    // The old dot goes first, so repeated calls do not pile them up.
    removeTaggedChildren(node);
    if (!show) return;
    if (!ucardId.empty())
        addAlertBadgeAt(node, -80, 10);
    else if (type == Training)
        addAlertBadge(node, 10);
    else if (type == Place)
        addAlertBadge(node, 4)->setScale(0.6f);
}

// Needs a preview card. The spared cards are handed over before cardClick puts the card in, and
// the negated position cancels the picker's own offset.
void CardSelect::train() {
    auto* training = new TrainPopLayer(-155, previewCard->detailValue);
    training->spare(getSparedCards());
    training->setPosition(-getPosition());
    addChild(training, 1024, TrainingTag);
    training->cardClick(previewCard->ucardId);
}

// The tag given in train is the only record that a training is open.
bool CardSelect::isTraining() const {
    return getChildByTag(TrainingTag) != nullptr;
}
