/*
 * Turns rewards into entries and draws these as a centred strip. Both forms of `listAmounts` share
 * `listEntries` and differ only in where an amount is read, and `appendGoods` adds at most one
 * entry for the goods. `addRewardPanel` draws the strip together with its backing, and
 * `addRewardCard` also serves the rows of a list.
 */
#include "events/RewardStrip.h"

#include <algorithm>

#include "battle/LargeCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/BasicPopLayer.h"

namespace {

enum Goods { None, Item, Equipment, Card };
constexpr float Distance = 210;
/// More entries than these would leave the screen, and shrink to the same width.
constexpr float EntriesInSight = 5;

// Keeps the order of `kinds` and leaves out amounts of 0 or less.
template <class Amount>
std::vector<RewardEntry> listEntries(RewardKindList kinds, Amount amountOf) {
    std::vector<RewardEntry> entries;
    for (const char* kind : kinds)
        if (const int amount = amountOf(kind); amount > 0) entries.push_back({getStripPicture(kind), amount, ""});
    return entries;
}

void addBacking(Node* popup, const std::string& picture, float y, float scaleX, float scaleY) {
    if (Sprite* sprite = addImageSprite(popup, picture, {0, y}, -1, false)) sprite->setScale(scaleX, scaleY);
}

}  // namespace

std::vector<RewardEntry> listAmounts(const RewardMap& rewards, RewardKindList kinds) {
    return listEntries(kinds, [&](const char* kind) { return getReward(rewards, kind); });
}

std::vector<RewardEntry> listAmounts(const FieldMap& row, RewardKindList kinds) {
    return listEntries(kinds, [&](const char* kind) { return row.number(kind); });
}

// Equipment sets a picture and a card its id; other types set neither. Unlike in `listAmounts`, a
// count of 0 still makes an entry.
void appendGoods(std::vector<RewardEntry>& entries, const RewardMap& rewards, const std::string& countKey) {
    const int type = getReward(rewards, "type");
    if (type == None) return;
    RewardEntry entry;
    entry.amount = getReward(rewards, countKey);
    const int id = getReward(rewards, "goods");
    if (type == Equipment) entry.picture = getEquipmentPicture(id);
    if (type == Card) entry.cardId = intToString(id);
    entries.push_back(entry);
}

void addRewardStrip(BasicPopLayer* popup, float y, const std::vector<RewardEntry>& entries) {
    Layer* strip = Layer::create();
    strip->setPosition(0, y);
    // Up to five entries keep their full size, while ten are drawn at 5 / 10 = 0.5. The maximum
    // also avoids dividing by 0 when there are none.
    strip->setScale(EntriesInSight / std::max(EntriesInSight, float(entries.size())));
    popup->addChild(strip);
    // Centres the strip on 0: three entries start at (210 - 630) / 2 = -210 and go on to 0 and
    // 210.
    float x = (Distance - Distance * float(entries.size())) / 2;
    for (const RewardEntry& entry : entries) {
        StrokeLabel* amount = addStrokeLabelAt(strip, "x" + intToString(entry.amount), Color::White, 36, {x, 0}, 5);
        // A wider amount moves the picture further left: at a width of 80 it stands at x + 10 - 40
        // = x - 30.
        const Point place(x + 10 - amount->getSize().width / 2, 30);
        if (!entry.picture.empty()) addImageSprite(strip, entry.picture, place, 0, false);
        if (!entry.cardId.empty()) addRewardCard(strip, entry.cardId, place, popup->touchPriority);
        x += Distance;
    }
}

void addRewardPanel(BasicPopLayer* popup, const std::vector<RewardEntry>& entries) {
    addRewardStrip(popup, -10, entries);
    const float count = float(entries.size());
    // Grows with the count, but less than in proportion: three entries give 1.35 * 3 / 3 = 1.35,
    // five give 1.25 * 5 / 3, about 2.08. With no entries it is 0 and the scaled backing vanishes.
    const float width = (1.5f - 0.05f * count) * count / 3;
    addBacking(popup, "common/bg.png", 0, width * 0.65f, 0.65f);
    addBacking(popup, "common/getok.png", 220, 1.1f, 1.1f);
    addBacking(popup, "common/getcontnet.png", 14, width, 1.3f);
}

// Returns the card so that the caller can adjust it: `RewardRow` replaces the touch clip set here
// by the window of its list.
FrontCard* addRewardCard(Node* parent, const std::string& cardId, Point point, int popupPriority) {
    FrontCard* card = createLargeCard(cardId, popupPriority - 1);
    card->touchClip = {160, 100, 824, 413};
    card->boardPoint = card->homePoint = point;
    card->setPosition(point);
    card->setScale(0.14f);
    card->setRotation(22);
    parent->addChild(card, 0);
    return card;
}

FrontCard* addRewardCard(BasicPopLayer* popup, const std::string& cardId, Point point) {
    return addRewardCard(popup, cardId, point, popup->touchPriority);
}
