/*
 * Draws the sheet and the rows of a list of demons, and leads from a tap on a row's button into
 * the fight. addFrame comes first, as it makes the background and the list that other methods add
 * to; startCountdowns has to run before rows are filled, since their clocks count from replyTime.
 * addState hands living demons to addAttack, which stores the fight's id and cost in the button.
 * attackCallback reads them back, and either goes straight to callMeBack or puts up a confirm box
 * with this layer as its delegate.
 */
#include "world/DemonList.h"

#include <algorithm>
#include <utility>

#include "battle/Fight.h"
#include "engine/base/Clock.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "protocol/message.pb.h"

using namespace rowParts;

namespace {

/// A dearer attack is asked about first.
constexpr int MostUnasked = 4;
constexpr int KnownDemon = 5;
constexpr Color Yellow{255, 255, 0};
/// Light enough to stand out from its black outline.
constexpr Color Blue{90, 150, 255};
constexpr Color Gray{166, 166, 166};

/// The time until a demon escapes; it stops at the last second. Its text is drawn anew only while its row is seen.
class EscapeClock : public Node {
public:
    explicit EscapeClock(Countdown time) : time(time) {
        // Draws the first text here, because step asks the parent and there is none yet.
        show();
        schedule(&EscapeClock::step, 0.1f);
    }

private:
    void step() {
        // A hidden row loses nothing: the time left is worked out afresh at each drawing, so the
        // text is right again within 0.1 seconds of its return.
        if (getParent()->isVisible()) show();
    }
    void show() { showTime(label, std::max(time.getLeft(), 1), 120); }

    Countdown time;
    // Made before the constructor's body runs, which already writes to it.
    StrokeLabel* label = addCenteredStrokeLabel(this, "", LightYellow, TextSize, {0, 0});
};

int getAttackCost(int attacks) {
    // The first attack costs 1, then 1, 2 and 3 earlier attacks make it 2, 4 and 6. The limit is
    // there so that doubling can't overflow an int.
    return attacks > 0 ? 2 * std::min(attacks, INT_MAX / 2) : 1;
}

}  // namespace

DemonList::DemonList(int touchPriority, std::string attackLabel, Columns columns)
    : WorldPopLayer(touchPriority, Over::Map), attackLabel(std::move(attackLabel)), columns(columns) {}

// The sheet

Sprite* DemonList::addFrame(Point point, const std::string& title) {
    background = addSheet(point, title);
    background->setScale(1.05f, 1.01f);
    addCorners(background);

    CustomMenu* closeMenu = addMenu();
    closeMenu->addChild(createPngPressItem(this, "common/close", &DemonList::cancelCallback,
                                           {background->getSize().width - columns.closeInset, 497}));

    list = RowList::create({50, 20, 870, 363}, touchPriority);
    background->addChild(list, 2);

    Sprite* captions = Sprite::create("world/subletitle.png");
    captions->setPosition(481, 412);
    captions->setScale(0.95f);
    background->addChild(captions);
    return captions;
}

CustomMenu* DemonList::addMenu() {
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    background->addChild(menu, 220);
    return menu;
}

void DemonList::addCaption(Sprite* captions, const std::string& key, float x) {
    addCenteredStrokeLabel(captions, getText(key), Yellow, 28, {x, 26});
}

Node* DemonList::addEmptyLabel(const std::string& key, Point offset) {
    const Point middle{background->getSize().width / 2, background->getSize().height / 2};
    return addCenteredStrokeLabel(background, getText(key), LightYellow, 48, middle + offset, 25);
}

// Rows

void DemonList::startCountdowns() {
    // Rows built later still count from this moment, not from their own creation.
    replyTime = clockSeconds();
}

bool DemonList::isAlive(const FieldMap& demon) {
    return demon.number("residue_hp") > 0 && demon.number("expire_time") > 0;
}

float DemonList::getUpperY(const Sprite* row) {
    // The two text lines are drawn 4 towards the middle: a row 100 high has them at 71 and 29.
    return row->getSize().height * 3 / 4 - 4;
}

float DemonList::getLowerY(const Sprite* row) {
    return row->getSize().height / 4 + 4;
}

void DemonList::addDemon(Sprite* row, const FieldMap& demon, const std::string& cardId) const {
    addHead(row, cardId, {columns.head, row->getSize().height / 2}, {0, 0.5f});
    addName(row, getPlistText("plist/common.plist", "Star" + demon.text("level")), {columns.head + 48, 24}, 100);
    const int zone = demon.number("zone_num");
    const Color color = zone == 1 ? Red : zone == 2 ? Blue : Green;
    // The last value is the room up to the count column, less a gap of 4, so a long zone name
    // can't run into it.
    addText(row, getZoneName(zone), color, {columns.zone, getUpperY(row)}, columns.count - columns.zone - 4);
}

void DemonList::addState(Sprite* row, const FieldMap& demon, const std::string& countCaption, int attacks) {
    addThree(row, {getText(countCaption), intToString(attacks), getText("Num")}, {Color::White, Red, Color::White},
             {columns.count, getUpperY(row)}, columns.cost - columns.count - 26);

    const int left = demon.number("residue_hp");
    // Red below a fifth of full health: of 1000, 199 is red and 200 green. Multiplying as long
    // long avoids both overflow and the rounding of a division.
    const Color health = 5LL * left < demon.number("hp") ? Red : Green;
    addThree(row, {getText("Hp"), demon.text("residue_hp"), "/ " + demon.text("hp")},
             {LightYellow, health, Color::White}, {columns.hp, getLowerY(row)}, columns.countdown - columns.hp - 66);

    if (isAlive(demon)) return addAttack(row, demon, attacks);
    // Health left in a demon that is no longer alive means that its time ran out.
    addText(row, getText(left > 0 ? "Escape" : "Kill"), left > 0 ? Gray : Green, {columns.fate, getLowerY(row)}, 130);
}

void DemonList::addAttack(Sprite* row, const FieldMap& demon, int attacks) {
    const int cost = getAttackCost(attacks);
    addImageSprite(row, "common/003.png", {columns.cost, getUpperY(row)}, 0, false);
    addName(row, intToString(cost), {columns.cost + 20, getUpperY(row)}, 50);

    auto* countdown = make<EscapeClock>(Countdown{replyTime, demon.number("expire_time")});
    countdown->setPosition(columns.countdown, getLowerY(row));
    row->addChild(countdown);

    CustomMenuItem* button = addButton(row, "world/fight", columns.attack, &DemonList::attackCallback);
    button->itemId = demon.text("fight_id");
    // The cost is fixed when the row is drawn, and attackCallback charges by this number without
    // working it out again.
    button->itemNumber = cost;
}

/// The rows are squeezed about their middle; their buttons are not.
CustomMenuItem* DemonList::addButton(Sprite* row, const std::string& picture, float x, Method<Node*> selector) {
    const Point middle(row->getSize().width / 2, row->getSize().height / 2);
    // Undoes the row's scale. In a row squeezed to 0.8 about x 400, a button meant for 600 is put
    // at 650, which the squeeze brings back to 600.
    const float stretch = 1 / row->getScaleX();
    CustomMenuItem* button = createPngPressItem(this, picture, selector, middle + Point((x - middle.x) * stretch, 0));
    button->setScale(stretch, 1);
    list->addRowMenu(row)->addChild(button);
    return button;
}

// Attacking

void DemonList::attackCallback(CustomMenuItem* item) {
    // Kept in members, as the confirm box may answer long after this method has returned.
    fightId = item->itemId;
    moveCost = item->itemNumber;
    // Checked before the box, so nobody is asked to confirm an attack they can't pay for.
    if (baseInfo.gameUserInfo.number("move") < moveCost) return ErrorManage::showErrorMsg(errors::NoMove);
    // Costs of 1, 2 and 4 go straight on; 6, after three attacks, is the first to be asked about.
    if (moveCost <= MostUnasked) return callMeBack();

    const std::string cost = intToString(moveCost);
    auto* box = new CustomConfirmBox(fillIn(fillIn(getText("FightMsg"), cost), cost));
    box->m_delegate = this;
    addChild(box, 100);
}

void DemonList::callMeBack() {
    // The answer may come when the list has already been closed.
    if (closed) return;
    auto* fight = new Fight;
    // The fight hangs on the list's parent and names that as its caller, so it does not depend on
    // the list staying.
    fight->callerLayer = getParent();
    getParent()->addChild(fight, 300);
    // This takes the cost in moves, not the number of earlier attacks, and is set before Start.
    fight->attackCount = moveCost;
    fight->Start(Fight::Demon, fightId, protocol::FightType(baseInfo.worldMode), KnownDemon);
    leaveForBattle();
    // The cost is part of the logged name, so attacks of different price are counted apart.
    logEvent("zone", attackLabel + intToString(moveCost));
}
