// The pane beside the list: what the chosen task asks and what it gives.

#include <algorithm>

#include "battle/FrontCard.h"
#include "events/RewardStrip.h"
#include "events/TaskLayer.h"
#include "events/TaskService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

// Shared by title, description and points value, since changeMyselfSize lays every replaced text
// out in this box.
constexpr Size TextBox{420, 80};
// Also the fixed point of the shrinking in showTaskIcon, so the first reward stays here at any
// scale.
constexpr Point FirstReward{-46, -204};
constexpr float RewardGap = 85;
/// Where the rewards have to end: before the claim button, or at the panel's edge.
constexpr float BeforeClaim = 295;
constexpr float BeforeEdge = 490;

}  // namespace

// The labels start empty and serve as patterns: changeMyselfSize copies parent, colour, font size,
// position and z-order from them. This therefore has to run before changeContentFrame.
// pointsValueLabel is made for the PointsList alone, and changeContentFrame touches it under the
// same condition.
void TaskLayer::showContentFrame() {
    titleLabel = addStrokeLabelAt(this, "", {255, 180, 35}, 36, {-120, 95}, 0);
    contentLabel = addStrokeLabelAt(this, "", {255, 255, 0}, 24, {-120, -40}, 0);
    if (listKind != PointsList) return;
    addStrokeLabelAt(this, getDictText(texts, "point"), BaseInfo::colorGold, 24, {330, 95}, 0);
    pointsValueLabel = addStrokeLabelAt(this, "", BaseInfo::colorGold, 24, {390, 95}, 0);
}

// An id that has no row leaves the pane as it is.
void TaskLayer::changeContent(int taskId) {
    if (const auto row = findTaskRow(taskId); row != taskRows.end()) changeContentFrame(int(row - taskRows.begin()));
}

// The index must lie within taskRows, as it is not checked here. The row gives just the id; name,
// content and rewards come from taskDefs.
void TaskLayer::changeContentFrame(int index) {
    const FieldMap& task = findRow(taskDefs, taskRows[index].text("task_id"));
    changeMyselfSize(&titleLabel, task.text("name"));
    changeMyselfSize(&contentLabel, task.text("content"));
    if (listKind == PointsList) changeMyselfSize(&pointsValueLabel, task.text("value"));

    const bool claims = listKind == ClaimList && isSelectedFinished();
    // The claim button may be missing from the menu, while the seek button has to be there.
    if (Node* claim = buttonMenu->getChildByTag(ClaimButton)) claim->setVisible(claims);
    // A beginner is led by the tutorial, not from here.
    buttonMenu->getChildByTag(SeekButton)->setVisible(!claims && baseInfo.gameUserInfo.number("level") > 2);
    showTaskIcon(task);
}

void TaskLayer::showTaskIcon(const FieldMap& task) {
    rewardLayer->removeAllChildren();
    float right = FirstReward.x;
    // Notes where the latest text ends, which the scale below needs. Pictures are not measured,
    // because each is followed by its amount further right.
    auto addText = [&](const std::string& text, Point point) {
        right = point.x + addStrokeLabelAt(rewardLayer, text, Color::White, 32, point, 1)->getSize().width;
    };

    const auto kind = TaskRewardKind(task.number("reward_type"));
    // A kind with a limit key shows that one text in place of pictures and amounts.
    if (const char* limit = getLimitKey(kind)) {
        addText(getDictText(texts, limit), FirstReward);
    } else {
        Point place = FirstReward;
        for (const RewardEntry& entry :
             listAmounts(task, {"gold", "money", "card_exp", "move", "reel", "normal", "knight", "king", "special",
                                "arena_point", "power", "queen"})) {
            // Without a picture the amount is still shown, and the next reward moves on by
            // RewardGap alone.
            const Sprite* picture = addImageSprite(rewardLayer, entry.picture, place, 0, false);
            addText("x" + intToString(entry.amount), place + Point(40, -20));
            place.x += (picture ? picture->getSize().width : 0) + RewardGap;
        }
        if (kind == TaskRewardKind::Card) {
            FrontCard* card = addRewardCard(rewardLayer, task.text("card_id"), place, touchPriority);
            card->setScale(0.15f);
            card->touchClip = {0, 0, 1136, 640};
            addText("x" + task.text("card_num"), place + Point(40, -20));
        }
    }

    // Many rewards move closer together, about the first one.
    const float room = (listKind == ClaimList && isSelectedFinished() ? BeforeClaim : BeforeEdge) - FirstReward.x;
    // The larger of room and used width keeps the scale at 1 or below, also with no reward at all.
    // Up to the panel's edge the room is 490 + 46 = 536; rewards 670 wide give 536 / 670 = 0.8.
    const float scale = room / std::max(room, right - FirstReward.x);
    rewardLayer->setScale(scale);
    // Scaling works about the layer's origin, so the layer is shifted to make up for it: at 0.8
    // the first x becomes -46 * 0.8 - 46 * 0.2 = -46 again.
    rewardLayer->setPosition(FirstReward * (1 - scale));
}

// Puts a new label in place of the old one. It takes the address of the member so that the member
// points to the new label afterwards.
void TaskLayer::changeMyselfSize(StrokeLabel** label, const std::string& text) {
    StrokeLabel* old = *label;
    *label = addAlignedStrokeLabelAt(old->getParent(), text, old->textColor, int(old->sourceFontSize),
                                     old->getPosition(), TextBox, Align::Left, VerticalAlign::Center, old->getZ());
    // Comes last, since the new label is built from the old one's values.
    old->removeFromParent();
}
