/*
 * Shows a row of trials with their state and starts the battle for the one tapped. Entering builds
 * the frame and asks the service which trials are passed; the row is added when the answer comes,
 * since each button needs that state. A button carries its level id, passed mark and type, and the
 * tap handler decides from these alone.
 */
#include "story/HeroTrial.h"

#include "battle/Fight.h"
#include "data/StoryBase.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "protocol/message.pb.h"
#include "story/StoryService.h"

namespace {

constexpr const char* Texts = "plist/world.plist";
constexpr const char* Passed = "1";
constexpr int PassedAlready = 1101;
constexpr float Width = 620;
// The row is centred on this x, as are the headings above and below it.
constexpr float Middle = -10;

}  // namespace

void HeroTrial::onEnter() {
    enterPopup();
    addImageSprite(this, "story/bg.png", {0, 0}, 0, false);
    trialMenu = addPopupMenu(30);
    if (Sprite* line = addImageSprite(this, "story/line.png", {-10, 95}, 5, false)) line->setScale(12, 1);
    addCenteredStrokeLabel(this, getPlistText(Texts, "HeroTrial"), BaseInfo::colorYellow, 48, {-10, 146}, 6);
    addCenteredStrokeLabel(this, getPlistText(Texts, "HeroTrialInfo"), Color::White, 24, {-10, -170}, 6);
    addCenteredStrokeLabel(this, getPlistText(Texts, "HeroTrialWarning"), {255, 0, 0}, 24, {-10, -210}, 6);
    trialMenu->addChild(createPngPressItem(this, "common/close", &HeroTrial::menuCancelCallback, {404, 210}));
    getHeroTrials();
    enterAction(this);
}

void HeroTrial::getHeroTrials() {
    ask(Asker::Screen, &HeroTrial::getHeroTrialsOk, &StoryService::GetMoveLevels);
}

void HeroTrial::getHeroTrialsOk() {
    // After an error the row is not built and the old state in baseInfo stays; the pop-up can
    // still be closed.
    if (ErrorManage::reportError(StoryService::errorCode)) return;
    baseInfo.heroTrials = StoryService::result;
    const FieldMapList trials = StoryBase().getHeroTrials();
    // Four trials give a step of 155 and stand at -242.5, -87.5, 67.5 and 222.5. With an empty
    // list the loop does not run, so the step goes unused.
    const float step = Width / float(trials.size());
    for (size_t i = 0; i < trials.size(); ++i)
        addTrial(trials[i], (float(i) - float(trials.size()) / 2 + 0.5f) * step + Middle);
}

void HeroTrial::addTrial(const FieldMap& trial, float x) {
    CustomMenuItem* button =
        createPngMenuItem(this, "bg/image/" + trial.text("image"), &HeroTrial::menuFightCallback, {x, -10});
    StrokeLabel* name = createStrokeLabel(trial.text("name"), BaseInfo::colorYellow, 24, 2);
    // Centres icon and name as a pair: a name 100 wide gives left = x - 77, the icon at x - 50 and
    // the name starting at x - 27.
    const float left = x - (name->getSize().width + 54) / 2;
    addImageSprite(this, "common/003.png", {left + 27, -104}, 35, false);
    name->setAnchor({0, 0.5f});
    name->setPosition(left + 50, -104);
    addChild(name, 35);

    button->itemId = trial.text("level_id");
    button->itemValue = baseInfo.heroTrials.text(button->itemId);
    button->itemNumber = trial.number("type");
    if (button->itemValue != Passed) button->setColor({135, 135, 135});
    if (isHeroTrialLock(button->itemNumber)) addImageSprite(button, "cardgroup/lock.png", {60, 57.5f}, 1, false);
    trialMenu->addChild(button);
}

// Exactly 5000 points open type 2, as the comparison is strict. Types other than 2, 3 and 4 need
// 0.
bool HeroTrial::isHeroTrialLock(int type) {
    const int needed = type == 2 ? 5000 : type == 3 ? 10000 : type == 4 ? 20000 : 0;
    return baseInfo.gameUserInfo.number("exploit_point") < needed;
}

void HeroTrial::menuFightCallback(CustomMenuItem* button) {
    // Worked out anew from the current points, so the tap does not depend on the lock picture
    // drawn earlier.
    if (isHeroTrialLock(button->itemNumber))
        return ErrorManage::showMsg(getPlistText(Texts, "HeroTrialLock" + intToString(button->itemNumber)));
    if (button->itemValue == Passed) return ErrorManage::showErrorMsg(PassedAlready);
    // Opened over the parent because this pop-up closes itself below.
    Fight* fight = (new Fight)->openOverScene(getParent());
    fight->Start(Fight::Trial, button->itemId, protocol::FIGHT_TYPE_1, 0);
    fight->noSkip();
    exitAction(this);
}
