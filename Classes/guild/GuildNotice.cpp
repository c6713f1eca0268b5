/*
 * Shows a guild's description and notice in a popup and, for roles other than 3, lets them be
 * rewritten. onEnter builds the frame and sends the request, and getNoticeCallback fills in the
 * rest when the reply comes, as plain labels or as input fields. Saving sends both texts at once,
 * so the texts that came are kept to stand in for a field that nobody touched. The popup closes
 * when the server has accepted the change and stays open, with what was typed, after an error.
 */
#include "guild/GuildNotice.h"

#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CursorTextField.h"
#include "frame/widgets/CustomMenu.h"
#include "guild/GuildService.h"
#include "guild/InputSlot.h"

namespace {

// Has to agree with the Member role in GuildMembers.cpp, from where the role is passed in.
constexpr int Member = 3;
constexpr float TextX = 135;
// Both tops are upper edges, as labels and fields are anchored at their top left corner and reach
// downwards from there.
constexpr float DescTop = 402;
constexpr float NoticeTop = 272;
constexpr float FieldWidth = 500;
// Measured from the top of the field, not from its lower edge: the full description starts at 402
// - 42 = 360.
constexpr float BelowField = 42;

/// A field that nobody typed into shows its old text, which is no input.
std::string textOf(const CursorTextField* field, const std::string& old) {
    // If nothing was typed and nothing is shown either, the result is empty, so a text can also be
    // cleared. An old text comes back only while the field still shows something.
    const std::string typed = field->getInputText();
    return typed.empty() && !field->getShownText().empty() ? old : typed;
}

}  // namespace

GuildNotice::GuildNotice(int role, std::string userId, std::string guildId)
    : role(role), userId(std::move(userId)), guildId(std::move(guildId)) {
    // Changed before onEnter, which hands the value on to the menu and later to the input fields.
    touchPriority -= 10;
}

void GuildNotice::onEnter() {
    enterPopup();
    background = Sprite::create("guild/notice.jpg");
    addChild(background, 0);
    const std::string texts = "plist/guild.plist";
    addStrokeLabelAt(background, getPlistText(texts, "Enounce"), Color::White, 24, {45, 390}, 1);
    addStrokeLabelAt(background, getPlistText(texts, "Notice"), Color::White, 24, {45, 260}, 1);
    menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    background->addChild(menu, 2);
    const Size size = background->getSize();
    menu->addChild(createPngPressItem(this, "common/close", &GuildNotice::cancelMenuItemCallback,
                                      {size.width - 20, size.height - 20}));

    ask(Asker::Screen, &GuildNotice::getNoticeCallback, &GuildService::getNotice,
        baseInfo.gameUserInfo.text("user_id"));
    enterAction(this);
}

void GuildNotice::getNoticeCallback() {
    if (ErrorManage::reportError(GuildService::errorCode)) return;
    noticeText = GuildService::notice;
    descText = GuildService::desc;
    // Members get labels and return here, so for them the fields stay null and there is no button
    // to save.
    if (role == Member) {
        addText(descText, 24, DescTop, 84);
        addText(noticeText, 24, NoticeTop, 168);
        return;
    }
    descField = addField(descText, DescTop, 90);
    noticeField = addField(noticeText, NoticeTop, 180);
    // What is too long for its line can be read below it.
    if (descField->getSize().width > FieldWidth) addText(descText, 20, DescTop - BelowField, 76);
    if (noticeField->getSize().width > FieldWidth) addText(noticeText, 20, NoticeTop - BelowField, 150);
    // Added only now, because okMenuItemCallback reads both fields without a check and they do not
    // exist before the reply.
    menu->addChild(createDictTextButton(this, baseInfo.textDict, "Save", &GuildNotice::okMenuItemCallback,
                                        {background->getSize().width / 2, 45}, 0));
}

void GuildNotice::addText(const std::string& text, int size, float top, float height) {
    StrokeLabel* label = createAlignedStrokeLabel(text, Color::White, size, {background->getSize().width - 190, height},
                                                  Align::Left, VerticalAlign::Top);
    label->setAnchor({0, 1});
    label->setPosition(TextX, top);
    background->addChild(label, 1);
}

// Puts an input field behind a clipping node, so that a long text is cut off at the edge of its
// slot. The returned field belongs to the popup's node tree; the caller keeps the pointer just to
// read from it.
CursorTextField* GuildNotice::addField(const std::string& text, float top, float maxLength) {
    CursorTextField* field = CursorTextField::textFieldWithPlaceHolder(getDictText(baseInfo.textDict, "ClickHere"),
                                                                       baseInfo.fontName, 24, touchPriority);
    field->setInputWidth(FieldWidth);
    field->setInputMaxLength(maxLength);
    field->setAnchor({0, 1});
    field->setText(text);
    // An old text may be longer than the line.
    const float height = field->getSize().height;
    // The slot stands out by 10 on the left and by 6 above and below. With a height of 28 and a
    // top of 402 it reaches from 368 to 408.
    addInputSlot(background, {TextX - 10, top - height - 6, FieldWidth + 50, height + 12});
    ClipNode* line = ClipNode::create({FieldWidth + 30, height});
    line->setAnchor({0, 1});
    line->setPosition(TextX, top);
    // Counted within the clipping node: at its full height the field's upper edge meets that of
    // the node.
    field->setPosition(0, height);
    line->addChild(field);
    background->addChild(line, 1);
    return field;
}

void GuildNotice::okMenuItemCallback() {
    // The cast is not checked at run time, so this popup may only be added to a BaseLayer.
    static_cast<BaseLayer*>(getParent())->callMyParent();
    ask(Asker::Player, &GuildNotice::changeNoticeCallback, &GuildService::changeNotice, userId, guildId,
        textOf(noticeField, noticeText), textOf(descField, descText));
}

void GuildNotice::changeNoticeCallback() {
    if (!ErrorManage::reportError(GuildService::errorCode)) exitAction(this);
}
