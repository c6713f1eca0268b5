/*
 * Draws the panel that explains a skill: picture, name with level, an attack or defend mark, and
 * the text. onEnter builds it from the row in baseInfo.skillInfo and the values given to the
 * constructor. The text comes from getExplanation, which is static and so works without a panel;
 * it computes two numbers for the level and has fillIn put them into the wording.
 */
#include "cards/SkillShow.h"

#include <algorithm>

#include "engine/text/Utf8.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr size_t LongestText = 255;
/// Wider texts take several small lines.
constexpr float WidestLine = 430;
constexpr float TitleX = -162;
constexpr float WidestTitle = 330;

/// Puts the numbers in the places of two "%d"; "%%" is a percent sign.
std::string fillIn(const std::string& text, const int (&numbers)[2]) {
    // "Hits %d times for %d%%" with 2 and 30 becomes "Hits 2 times for 30%". A third "%d" stays as
    // it is, and so does a lone "%" at the end, where `mark` is only one character long.
    std::string filled;
    size_t count = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const std::string mark = text.substr(i, 2);
        if (mark == "%%") {
            filled += '%';
            ++i;
        } else if (mark == "%d" && count < std::size(numbers)) {
            filled += intToString(numbers[count++]);
            ++i;
        } else {
            filled += text[i];
        }
    }
    return filled;
}

Color getSkillColor(const FieldMap& skill) {
    const int type = skill.number("skilltype");
    return type == 0 ? BaseInfo::colorYellow : type == 1 ? BaseInfo::colorBlue : BaseInfo::colorGreen;
}

}  // namespace

SkillShow::SkillShow(int skillId, int skillLevel, bool attackMark, int touchPriority, bool explainAsSkill)
    : touchPriority(touchPriority),
      attackMark(attackMark),
      skillId(skillId),
      skillLevel(skillLevel),
      explainAsSkill(explainAsSkill) {
    coversStage = true;
    autorelease();
}

std::string SkillShow::getExplanation(int skillId, int skillLevel, bool explainAsSkill) {
    const FieldMap& skill = findRow(baseInfo.skillInfo, skillId);
    if (skill.text("explain").empty()) return "";
    // The table holds tenths, and the division drops the rest: base 105 with 15 a level gives (105
    // + 60) / 10 = 16 at level 4.
    const int first = (skill.number("explainbase") + skillLevel * skill.number("explainup")) / 10;
    const int second = (skill.number("explainbase1") + skillLevel * skill.number("explainup1")) / 10;
    // A second base of "-1" means there is only one number, which then fills both places.
    const bool oneNumber = skill.text("explainbase1") == "-1";
    return utf8::cut(fillIn(skill.text(explainAsSkill ? "explain" : "explain2"), {first, oneNumber ? first : second}),
                     LongestText);
}

void SkillShow::onEnter() {
    Layer::onEnter();
    registerTouch(touchPriority, true);
    if (Sprite* background = addImageSprite(this, "common/skillbg.png", {0, 0}, 0, false)) background->setOpacity(225);

    const FieldMap& skill = findRow(baseInfo.skillInfo, skillId);
    const Color color = getSkillColor(skill);
    addImageSprite(this, skill.text("pic"), {-195, 48}, 0, false);
    StrokeLabel* title =
        addStrokeLabelAt(this, skill.text("name") + " LV " + intToString(skillLevel), color, 32, {TitleX, 42}, 0);
    shrinkToWidth(title, WidestTitle);
    // The mark follows the title as it is drawn: a title 200 wide ends at 38, while one of 400
    // counts as 330 and ends at 168.
    const float titleEnd = TitleX + std::min(title->getSize().width, WidestTitle);
    addImageSprite(this, attackMark ? "common/attack.png" : "common/defend.png", {titleEnd + 34, 48}, 1, false);

    const std::string text = getExplanation(skillId, skillLevel, explainAsSkill);
    if (text.empty()) return;
    StrokeLabel* label = createStrokeLabel(text, color, 24, 2);
    // Text too wide for one line at size 24 is made anew at size 18, in a box 380 wide.
    if (label->getSize().width > WidestLine)
        label = createAlignedStrokeLabel(text, color, 18, {380, 100}, Align::Left, VerticalAlign::Center);
    label->setPosition(10, -30);
    addChild(label);
}

void SkillShow::onExit() {
    Layer::onExit();
    unregisterTouch();
}
