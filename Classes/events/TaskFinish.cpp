/*
 * Builds the notice for one finished task and tells its target when it ends. The owner calls
 * create, setTarget and setData, then adds the notice to a scene; setData draws the panel, heading
 * and rewards, and onEnter adds the button. It ends by that button, through exitAndCallback, or
 * together with its scene, through onExit, and both look at `closed` before they call the target.
 */
#include "events/TaskFinish.h"

#include "data/TaskBase.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "events/RewardStrip.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr float StripY = -140;
// Left free on both sides, so the task's description may be 60 narrower than the frame.
constexpr float Margin = 30;

// The key in the task texts for the heading. Every type but "1" and "2", an empty one too, counts
// as the principal line.
const char* getKindKey(const std::string& type) {
    return type == "1" ? "daily" : type == "2" ? "arenic" : "principalline";
}

}  // namespace

TaskFinish* TaskFinish::create() {
    auto* notice = new TaskFinish;
    notice->handOver();
    return notice;
}

void TaskFinish::setTarget(Object* target, Method<Node*> callback) {
    this->target = target;
    this->callback = callback;
}

void TaskFinish::setData(int taskId) {
    taskTexts = Dictionary::fromFile("plist/task.plist");
    Layer* backdrop = Layer::create();
    addChild(backdrop);
    if (Sprite* light = addImageSprite(backdrop, "levelup/light.png", {0, 110}, 3, false)) {
        light->setScale(1.5f);
        light->runAction(Action::forever(Action::rotateBy(10, 540)));
    }
    addImageSprite(backdrop, "task/congratulations.png", {0, 120}, 3, false);
    frameSprite = addImageSprite(backdrop, "task/frame.png", {0, -60}, 3, false);

    const FieldMap taskRow = TaskBase().getTaskContent(taskId);
    // addHeading and showTaskIcon measure and fill the frame, so they cannot run without it. The
    // notice can still be closed, as its button is made in onEnter.
    if (taskRow.empty() || !frameSprite) return;
    addHeading(taskRow);
    showTaskIcon(taskRow);
}

void TaskFinish::onEnter() {
    enterPopup();
    CustomMenu* menu = CustomMenu::create(touchPriority);
    // Moves the menu's origin from the middle of the stage to its lower left corner: the button at
    // {568, 64} lies at {0, -256} from the notice.
    menu->setPosition(-568, -320);
    menu->addChild(createPngCaptionItem(this, "common/btn4", &TaskFinish::menuCallback,
                                        getDictText(baseInfo.textDict, "ClickClose"), {568, 64}));
    addChild(menu, 100);
    enterAction(this);
}

/// One that has gone with its scene is through, too.
void TaskFinish::onExit() {
    BasicPopLayer::onExit();
    // The Ref keeps the notice, and with it `target`, alive until the posted call has run.
    if (!closed) Director::get().postToUiThread([self = Ref<TaskFinish>(this)] { self->callback(self->target, self); });
}

void TaskFinish::addHeading(const FieldMap& taskRow) {
    const auto [width, height] = frameSprite->getSize();
    const std::string kind = getDictText(taskTexts, getKindKey(taskRow.text("type")));
    layoutPairCentered(frameSprite, {width / 2, height - 56},
                       createStrokeLabel(kind + " ", BaseInfo::colorYellow, 36, 2),
                       createStrokeLabel(taskRow.text("name"), Color::White, 36, 2), 6);
    if (Sprite* line = addImageSprite(frameSprite, "story/line.png", {width / 2, height - 90}, 0, false))
        line->setScale(8, 1);
    shrinkToWidth(addCenteredStrokeLabel(frameSprite, taskRow.text("content"), BaseInfo::colorYellow, 24,
                                         {width / 2, height - 114}),
                  width - 2 * Margin);
}

void TaskFinish::showTaskIcon(const FieldMap& taskRow) {
    const auto kind = TaskRewardKind(taskRow.number("reward_type"));
    // A reward that has a limit key is told in words, and no strip is shown.
    if (const char* limit = getLimitKey(kind)) {
        addCenteredStrokeLabel(frameSprite, getDictText(taskTexts, limit), Color::White, 24,
                               {frameSprite->getSize().width / 2, 132});
        return;
    }
    std::vector<RewardEntry> entries = listAmounts(taskRow, {"gold", "money", "move", "card_exp", "reel", "arena_point",
                                                             "normal", "knight", "king", "special", "power", "queen"});
    // No picture here: the card id has the strip show a card instead.
    if (kind == TaskRewardKind::Card) entries.push_back({"", taskRow.number("card_num"), taskRow.text("card_id")});
    addRewardStrip(this, StripY, entries);
}

void TaskFinish::exitAndCallback() {
    if (closed) return;
    // Closes before it calls back, because ShowReward answers by putting up the next notice at
    // once.
    exitAction(this);
    callback(target, this);
}
