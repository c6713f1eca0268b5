/*
 * Puts up the pop-up for one way to recruit, chosen by popupKind, which is the index into the
 * table of kinds. onEnter() lays out the panel, title, holdings and slots, and onEntered() then
 * brings the pop-up in. While it is open, BookedNotice has the holdings written again and the
 * knight's countdown restarted. On leaving it tells the hall to look at the badge of its button
 * again.
 */
#include "recruit/DrawType.h"

#include "engine/base/Notices.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawService.h"

namespace {

constexpr int HeaderZ = 230;
constexpr int FreeMarkTag = 1000;
// The panel is shifted by (-568, -640), so this point on it falls on the origin of the pop-up.
constexpr Point PanelMiddle{568, 640};

struct Kind {
    const char* title;
    const char* icon;
    const char* resource;
    /// From where it slides in; those that do not slide open like other pop-ups.
    Point start;
};
// In the order of the first six values of DrawLayer::Button; a new kind has to take the same place
// in both.
const Kind kinds[] = {
    {"draw/normaltitle.png", "task/normal.png", "recruit_card_normal", {-1136, 0}},
    {"draw/kingtitle.png", "task/king.png", "recruit_card_king", {1136, 0}},
    {"draw/knighttitle.png", "task/knight.png", "recruit_card_knight", {0, 640}},
    {"draw/moneytitle.png", "task/money.png", "game_money", {0, -640}},
    {"draw/specialtitle.png", "task/queen.png", "recruit_card_queen", {}},
    {"draw/activetitle.png", "task/special.png", "recruit_card_special", {}},
};

}  // namespace

// Gives null when the parent is not the recruit hall, so the result needs a test before use.
DrawLayer* DrawType::getScreen() const {
    return dynamic_cast<DrawLayer*>(getParent());
}

void DrawType::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(touchPriority, true);
    drawTexts = Dictionary::fromFile("plist/draw.plist");
    addBackground(this, {0, 0}, 0, NoTag);

    CustomMenu* closeMenu = addPopupMenu(10);
    closeMenu->addChild(createPngPressItem(this, "common/close", &DrawType::menuCallback, {427, 260}));

    panelLayer = Layer::create();
    panelLayer->setPosition(-568, -640);
    addChild(panelLayer);
    panelMenu = CustomMenu::create(touchPriority - 1);
    panelMenu->setPosition(0, 0);
    panelLayer->addChild(panelMenu, HeaderZ);
    // Needs panelLayer and panelMenu, and makes the labels that showHoldings() writes to, so it
    // stands between them and the observing.
    addTitle();
    notices::observe(this, &DrawType::showHoldings, ServiceBase::BookedNotice);
    // onEntered() reads this position to choose the way in: one other than the origin slides to
    // the middle in 0.2 seconds, the origin gets enterAction().
    setPosition(kinds[popupKind].start);
}

void DrawType::onEntered() {
    BasicPopLayer::onEntered();
    if (getPosition() == Point())
        enterAction(this);
    else
        runAction(Action::moveTo(0.2f, {0, 0}));
    CreateShader();
}

void DrawType::onExit() {
    // Done before the base class leaves, while the hall can still be reached as the parent.
    if (DrawLayer* screen = getScreen()) screen->changeTask(popupKind);
    notices::stopObserving(this, ServiceBase::BookedNotice);
    BasicPopLayer::onExit();
}

void DrawType::menuCallback() {
    exitAction(this);
}

void DrawType::addBackground(Node* parent, Point point, int z, int tag) {
    Sprite* background = Sprite::create("common/bg.png");
    background->setPosition(point);
    parent->addChild(background, z, tag);
    const Size size = background->getSize();
    // The strip hangs by its upper edge, 8 points below the top of the background: on one 500 high
    // that is at 492.
    if (Sprite* strip = addImageSprite(background, "draw/hide.png", {size.width / 2, size.height - 8}, 0, false))
        strip->setAnchor({0.5f, 1});
}

void DrawType::addTitle() {
    const Kind& kind = kinds[popupKind];
    addImageSprite(panelLayer, kind.title, {568, 882}, HeaderZ, false);
    holdingLabel = addHolding(kind.icon, kind.resource, 200);
    switch (popupKind) {
        case DrawLayer::Money:
            createMoneyLayer();
            return addHint();
        case DrawLayer::Chips:
            powerHoldingLabel = addHolding("task/power.png", "recruit_card_power", 322);
            return createChipLayer();
        case DrawLayer::EventCards:
            // Without an event the pop-up shows its title and holding but no slots.
            if (!baseInfo.hasEventCard) return;
            // A list fetched earlier is used again without asking the server; an empty one is
            // asked for each time.
            if (!baseInfo.specialDraws.empty()) return createSpecialLayer();
            return ask(Asker::Screen, &DrawType::getSpecialEventCallback, &DrawService::getSpecialEvent);
        default:
            return createDrawLayer();
    }
}

StrokeLabel* DrawType::addHolding(const std::string& picture, const std::string& resource, float x) {
    constexpr float y = 859.5f;
    if (Sprite* icon = addImageSprite(panelLayer, picture, {x, y}, HeaderZ, false)) icon->setScale(0.5f);
    return addStrokeLabelAt(panelLayer, baseInfo.gameUserInfo.text(resource), Color::White, 24, {x + 37, y}, HeaderZ);
}

/// After a draw, a recharge, or whatever else has changed them.
void DrawType::showHoldings() {
    resetStrokeLabelText(holdingLabel, baseInfo.gameUserInfo.text(kinds[popupKind].resource));
    resetStrokeLabelText(powerHoldingLabel, baseInfo.gameUserInfo.text("recruit_card_power"));
    // What was booked may have moved the time of the next free knight, so the countdown starts
    // over.
    if (freeTimeLabel) startCountdown();
}

/// What a draw for money can bring.
void DrawType::addHint() {
    StrokeLabel* hint = addCenteredStrokeLabel(this, getDictText(drawTexts, "GetA"), Color::White, 32, {162, -80}, 5);
    hint->runAction(Action::forever(Action::sequence({Action::scaleTo(1, 0.7f), Action::scaleTo(1, 1)})));
}

void DrawType::getSpecialEventCallback() {
    if (DrawService::errorCode > 0) return ErrorManage::showErrorMsg(DrawService::errorCode);
    logEvent("draw", "special");
    // Copied, because vresult is shared by the requests of DrawService and the next draw
    // overwrites it.
    baseInfo.specialDraws = DrawService::vresult;
    createSpecialLayer();
}

// The free knight

void DrawType::startCountdown() {
    // A free draw that has just been used up leaves its cover over the price, and it has to go
    // before the wait is shown again.
    panelLayer->removeChildByTag(FreeMarkTag);
    schedule(&DrawType::changeTime, 1);
    // The first scheduled call is a second away; without this one the label would keep its old
    // text until then.
    changeTime();
}

void DrawType::changeTime() {
    // A wait of 0 still counts as waiting here, so the cover comes with the first negative value.
    const int wait = DrawService::getKnightWait();
    if (wait >= 0)
        return resetStrokeLabelText(freeTimeLabel, fillIn(getDictText(drawTexts, "WaitFree"), formatTime(wait)));

    // It covers the price.
    unschedule(&DrawType::changeTime);
    resetStrokeLabelText(freeTimeLabel, "");
    addBackground(panelLayer, PanelMiddle, 10, FreeMarkTag);
    // addBackground() returns nothing, so the cover is found by its tag. freeMarkPoint is measured
    // on panelLayer and goes through world coordinates to land on the same spot of the cover.
    Node* cover = panelLayer->getChildByTag(FreeMarkTag);
    addCenteredStrokeLabel(cover, getDictText(drawTexts, "Free"), Color::White, 24,
                           cover->toLocal(panelLayer->toWorld(freeMarkPoint)));
}
