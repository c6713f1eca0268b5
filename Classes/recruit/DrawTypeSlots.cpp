// The slots of a way to recruit, side by side: what it may bring, what it costs, and the button that draws.

#include <algorithm>

#include "battle/LargeCard.h"
#include "data/CardBase.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawService.h"
#include "recruit/DrawType.h"
#include "shop/Discount.h"
#include "training/Materials.h"

namespace {

// The y at which picture, price and icon sit is shared by all kinds of slot, so a change here
// moves the voucher, money, chip and event layers together.
constexpr float PictureY = 663;
constexpr float PriceY = 480;
constexpr int PictureZ = 215;
// getSlotX has places for one, two or three slots, so further event cards are not shown.
constexpr int MostEventCards = 3;
constexpr int ChipPrice = 100;
/// From here on event cards have a badge, whatever they cost.
constexpr int SpecialVouchersWorthABadge = 20;

/// A slot's title names what it is likely to bring; the picture behind it goes with that.
struct VoucherSlot {
    // Title and caption are keys into drawTexts and not the words themselves.
    const char* title;
    const char* picture;
    const char* caption;
    // It serves twice: Draw::find looks up the offer by it, and the button in the menu gets it as
    // its tag.
    int tag;
};
struct VoucherKind {
    const char* icon;
    VoucherSlot slots[3];
};

constexpr const char* Red = "draw/redbg.png";
constexpr const char* Silver = "draw/siliverbg.png";
constexpr const char* Gold = "draw/goldbg.png";

// Whatever is neither Normal nor King gets the knight's table, so a new popup kind needs its own
// branch here. The tables are static, which keeps the returned reference valid after the call.
const VoucherKind& getVoucherKind(int popupKind) {
    static const VoucherKind normal{"common/1.png",
                                    {{"HightRH", Red, "Draw10", DrawType::NormalFirst},
                                     {"HightRH", Red, "Draw50", DrawType::NormalSecond},
                                     {"HightSY", Silver, "Draw1", DrawType::NormalThird}}};
    static const VoucherKind king{"common/3.png",
                                  {{"SAFESY", Silver, "Exchange", DrawType::KingFirst},
                                   {"HightGJ", Gold, "Exchange", DrawType::KingSecond},
                                   {"SAFEGJ", Gold, "Exchange", DrawType::KingThird}}};
    static const VoucherKind knight{"common/2.png",
                                    {{"HightA", Red, "Draw1", DrawType::KnightFirst},
                                     {"HightSY", Silver, "Draw1", DrawType::KnightSecond},
                                     {"SAFESY", Silver, "Draw1", DrawType::KnightThird}}};
    return popupKind == DrawLayer::Normal ? normal : popupKind == DrawLayer::King ? king : knight;
}

// The resource to compare is the one the offer names, so the same check serves vouchers and money.
// Owning exactly the price is enough.
bool canAfford(const Draw& draw) {
    return baseInfo.gameUserInfo.number(draw.getResource()) >= draw.getPrice();
}

// The x of a slot, counted from 0, in a row of `count`. A single slot stands at 505, two at 410
// and 730, three at 296, 561 and 826. Any other count is spaced like three.
float getSlotX(int slot, int count) {
    if (count == 1) return 505;
    return count == 2 ? 410 + 320 * float(slot) : 296 + 265 * float(slot);
}

// Used where a slot shows a fixed background; addCardSlot puts a large card in the same place
// instead.
void addSlotPicture(Node* parent, const char* picture, float x) {
    if (Sprite* sprite = addImageSprite(parent, picture, {x, PictureY}, PictureZ, false)) sprite->setScale(1.2f);
}

}  // namespace

// Builds what all slots have in common and leaves the picture to the caller. Labels and icon go
// into panelLayer, but the button goes into panelMenu, so both must exist before. The title
// arrives as finished text, while the caption is still a key and is looked up here. The button is
// returned so that addCardSlot can hang its data on it.
CustomMenuItem* DrawType::addSlot(const Slot& slot) {
    addImageSprite(panelLayer, "draw/title.png", {slot.x, 804}, 220, false);
    addCenteredStrokeLabel(panelLayer, slot.title, Color::White, 20, {slot.x, 808}, 225);

    StrokeLabel* amount = createStrokeLabel(slot.amount, Color::White, 24, 2);
    amount->setPosition(slot.x + 20, PriceY);
    panelLayer->addChild(amount, slot.payZ);
    // The icon keeps clear of the number by half its width, so the label has to exist first. For a
    // slot at 505 and a label 40 wide, the label is placed at 525 and the icon at 505 - 10 - 20 =
    // 475; a wider number pushes the icon further left.
    const Point iconPlace(slot.x - 10 - amount->getSize().width / 2, PriceY + 4);
    Sprite* icon = addImageSprite(panelLayer, slot.icon, iconPlace, slot.payZ, false);
    if (icon) icon->setScale(slot.iconScale);

    CustomMenuItem* button = createPngCaptionItem(this, "draw/drawbtn", &DrawType::menuDrawCallBack,
                                                  getDictText(drawTexts, slot.caption), {slot.x, 428});
    panelMenu->addChild(button, 0, slot.tag);
    if (slot.badge) addAlertBadgeAt(button, 5, 5);
    return button;
}

// One slot for each row of the kind's table, in the order of the table. The price comes from the
// Draw with the row's tag and the icon from the kind, so all three slots show the same voucher.
void DrawType::createDrawLayer() {
    const VoucherKind& kind = getVoucherKind(popupKind);
    for (int i = 0; i < 3; ++i) {
        const VoucherSlot& slot = kind.slots[i];
        // The result is dereferenced at once, so every tag in the tables must have its Draw.
        const Draw& offer = *Draw::find(slot.tag);
        const float x = getSlotX(i, 3);
        // An offer that can be free gets its badge also when the player cannot pay, once the
        // knight wait has run down to 0. Its price and icon go to z 0, below the picture's 215,
        // and those of the others to 235, above it.
        const bool hasFreeDraw = offer.canBeFree();
        addSlotPicture(panelLayer, slot.picture, x);
        addSlot({.x = x,
                 .title = getDictText(drawTexts, slot.title),
                 .amount = intToString(offer.getPrice()),
                 .icon = kind.icon,
                 .caption = slot.caption,
                 .tag = slot.tag,
                 .badge = canAfford(offer) || (hasFreeDraw && DrawService::getKnightWait() <= 0),
                 .payZ = hasFreeDraw ? 0 : 235});
        if (!hasFreeDraw) continue;
        // Mark and label are single members, so a kind can have only one offer with a free draw; a
        // second would overwrite both.
        freeMarkPoint = {x, PriceY};
        freeTimeLabel = addCenteredStrokeLabel(panelLayer, "", Color::White, 24, {x, 540}, 804);
        startCountdown();
    }
}

// Both slots have the gold background and the same title and differ in caption, price and tag. The
// discount of the second is worked out from the two prices, so it follows when these change.
void DrawType::createMoneyLayer() {
    constexpr struct {
        const char* caption;
        int tag;
    } draws[] = {{"Draw1", MoneyOnce}, {"Draw10", MoneyTenTimes}};
    for (int i = 0; i < 2; ++i) {
        const Draw& offer = *Draw::find(draws[i].tag);
        const float x = getSlotX(i, 2);
        addSlotPicture(panelLayer, Gold, x);
        addSlot({.x = x,
                 .title = getDictText(drawTexts, "HightG"),
                 .amount = intToString(offer.getPrice()),
                 .icon = "common/001.png",
                 .caption = draws[i].caption,
                 .tag = draws[i].tag,
                 .badge = canAfford(offer),
                 .iconScale = 0.7f});
    }

    const Draw& many = *Draw::find(MoneyTenTimes);
    // The price of many draws as a percentage of as many single ones. At 300 for one and 2700 for
    // ten this is 100 * 2700 / (10 * 300) = 90. Multiplying first keeps the integer division from
    // yielding 0, and a fraction is dropped. The single price must not be 0.
    const int percent = 100 * many.getPrice() / (many.count * Draw::find(MoneyOnce)->getPrice());
    addDiscount(panelLayer, percent, {getSlotX(1, 2) - 110, 804}, -30, 236);
}

// The slot is taken by value: callers set place, icon, tag and badge, and title, amount and
// caption are filled in here before addSlot reads them.
void DrawType::addCardSlot(Slot slot, const std::string& cardId, int payment, const std::string& price) {
    FrontCard* card = createLargeCard(cardId, touchPriority - 1);
    card->setPosition(slot.x, PictureY);
    card->setScale(0.48f);
    panelLayer->addChild(card, PictureZ);

    slot.title = CardBase::getInstance()->getCardById(cardId).text("name");
    slot.amount = price;
    slot.caption = "Exchange";
    CustomMenuItem* button = addSlot(slot);
    // A tag says which slot was tapped but not which card it offers or for what, so card, means of
    // payment and price travel on the button.
    button->itemId = cardId;
    button->itemValue = intToString(payment);
    button->itemText = price;
}

void DrawType::createChipLayer() {
    // `chips` is the column of gameUserInfo that holds the player's chips, and `cardId` the card
    // they buy. Both cards cost ChipPrice, which therefore decides the badge as well as the text.
    const auto add = [&](int slot, const char* icon, int tag, const char* chips, const char* cardId, int payment) {
        const bool enough = baseInfo.gameUserInfo.number(chips) >= ChipPrice;
        addCardSlot({.x = getSlotX(slot, 2), .icon = icon, .tag = tag, .badge = enough}, cardId, payment,
                    intToString(ChipPrice));
    };
    add(0, "common/10.png", QueenCard, "recruit_card_queen", StarStone, DrawService::QueenChips);
    add(1, "common/11.png", PowerCard, "recruit_card_power", SkillStone, DrawService::PowerChips);
}

// The cards come from baseInfo.specialDraws, and without any the layer stays empty, warning
// included. The badge is worked out once, before the loop, and is the same for all cards.
void DrawType::createSpecialLayer() {
    const int count = std::min(int(baseInfo.specialDraws.size()), MostEventCards);
    if (count == 0) return;
    Label* warning = createLabel(getDictText(drawTexts, "Warning"), {255, 0, 0}, 20);
    warning->setPosition(568, 846);
    panelLayer->addChild(warning, 100);
    const bool badge = baseInfo.gameUserInfo.number("recruit_card_special") >= SpecialVouchersWorthABadge;
    for (int i = 0; i < count; ++i) {
        const FieldMap& offer = baseInfo.specialDraws[i];
        // Tags count down from EventCard, so with three cards EventCard - 1 and EventCard - 2 are
        // taken too and must not serve another button.
        addCardSlot({.x = getSlotX(i, count), .icon = "common/4.png", .tag = EventCard - i, .badge = badge},
                    offer.text("cardId"), DrawService::SpecialVouchers, offer.text("cardNum"));
    }
}
