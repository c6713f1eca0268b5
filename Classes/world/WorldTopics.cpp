// What the advisor tells of the war, one topic after the other. For three of them he asks the server.

#include <algorithm>

#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "engine/base/Clock.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "world/DemonList.h"
#include "world/RankKind.h"
#include "world/WorldLayer.h"

namespace {

constexpr int AroundPlayer = -1;
constexpr int OldPlayerLevel = 11;
constexpr float Left = 60;
constexpr float Right = 520;

/// The first theatre is for newcomers: it has no end, no ranking and no rewards.
bool isFirstTheatre() {
    return baseInfo.currentZoneId == 0;
}

/// How many of the limits the value lies above, as the ending of a text's key.
std::string grade(int value, std::initializer_list<int> limits) {
    // A value equal to a limit does not count as above it. With the limits 0, 2000, 10000, 30000
    // and 100000, a value of 2000 gives "1" and 2001 gives "2"; five limits lead to endings from
    // "0" to "5".
    return std::to_string(std::ranges::count_if(limits, [=](int limit) { return value > limit; }));
}

RankKind drawRankKind() {
    // The remainder plus one gives 1 to 4, provided randomInt is not negative.
    return RankKind(randomInt() % 4 + 1);
}

/// Gives back where it ends.
float addAmount(Node* bubble, float x, const char* picture, const std::string& amount) {
    // Without a picture the amount moves up to x itself.
    if (Sprite* icon = addImageSprite(bubble, picture, {x, 60}, 0, false)) {
        icon->setAnchor({0, 0.5f});
        x += icon->getSize().width;
    }
    StrokeLabel* label = addStrokeLabelAt(bubble, amount, baseInfo.colorYellow2, 24, {x, 60}, 0);
    shrinkToWidth(label, 80);
    // Measured after shrinking, so the next amount follows closely. From x 60, an icon 30 wide and
    // a label 50 wide give 152.
    return x + label->getBoundingBox().width + 12;
}

}  // namespace

void WorldLayer::tellTopic(int topic) {
    // Must be set before any question goes out: hasHeard compares it when the answer comes, and
    // drops one whose topic has passed.
    currentTopic = topic;
    switch (topic) {
        case DemonsTopic:
            return tellDemons();
        case TimeTopic:
            return tellTime();
        case RewardsTopic:
            return tellRewards();
        case RankingTopic:
            return getTheaterRanking(baseInfo.currentZoneId, 0, baseInfo.gameUserInfo.text("user_id"), AroundPlayer,
                                     int(drawRankKind()));
        case AidTopic:
            return getHelpers(0);
        case EventCardsTopic:
            return tellEventCards();
    }
}

/// Whether there is something to tell, and he still speaks of it. What went wrong he keeps to himself, and falls
/// silent.
bool WorldLayer::hasHeard(Topic about) {
    if (!dialog || currentTopic != about) return false;
    if (FightService::errorCode != 0) DelayTimerDialog();
    // Read a second time, because DelayTimerDialog may have ended the speech after an error.
    return dialog;
}

void WorldLayer::tellDemons() {
    if (isFirstTheatre()) return addDialogLabel(getText("DevilNumberNew") + getText("KingdomNumberNew"));
    const FieldMap& zone = getZone();
    // Each text has its own scale: 2500 demons choose DevilNumber2, and 500 fighters choose
    // KingdomNumber2, as 500 does not lie above its own limit.
    addDialogLabel(getText("DevilNumber" + grade(zone.number("demon_count"), {0, 2000, 10000, 30000, 100000})) +
                   getText("KingdomNumber" + grade(zone.number("fightuser_num"), {0, 100, 500, 1000, 5000})));
}

void WorldLayer::tellTime() {
    if (isFirstTheatre()) return addDialogLabel(getText("TheaterTimeNew"));
    // Whether the war is over is reckoned by the clock; the hours below are those the reply gave.
    if (getSecondsTo(getZone(), "end_time") <= 0) return addDialogLabel(getText("TheaterTime0"));
    // Cut down to whole hours: 90000 seconds are 25 hours and choose TheaterTime2. 72 hours still
    // choose TheaterTime3, while 73 are told as 3 days.
    const int hours = getZone().number("end_time") / 3600;
    if (hours > 72)
        return addDialogLabel(getText("TheaterTime4") + intToString(hours / 24) + getText("TheaterTime4End"));
    addDialogLabel(getText(hours <= 24 ? "TheaterTime1" : hours <= 48 ? "TheaterTime2" : "TheaterTime3"));
}

void WorldLayer::tellRewards() {
    enum { ForPlayers = 1, ForGuilds = 2 };
    if (isFirstTheatre()) return addDialogLabel(getText("TheaterAwardsNew"));
    const RankKind kind = drawRankKind();
    // The text is said at once; ZoneRewardRuleCallback puts the amounts into the bubble when the
    // reply is there.
    addDialogLabel(getText("TheaterAwards" + intToString(int(kind))));
    // Guild rewards are told apart by the reward type and asked for with the rule type of Person.
    // The other kinds share reward type 1 and differ by rule type.
    if (kind == RankKind::Guild)
        getReward(baseInfo.currentZoneId, ForGuilds, int(RankKind::Person));
    else
        getReward(baseInfo.currentZoneId, ForPlayers, int(kind));
}

void WorldLayer::getReward(int theatre, int rewardType, int ruleType) {
    ask(Asker::Watcher, &WorldLayer::ZoneRewardRuleCallback, &FightService::ZoneRewardRule, theatre, rewardType,
        ruleType);
}

/// What the first place gets.
void WorldLayer::ZoneRewardRuleCallback() {
    const FieldMapList& rewardRules = FightService::vresult;
    // hasHeard stands first, so that an error ends the speech even when the list is empty.
    if (!hasHeard(RewardsTopic) || rewardRules.empty()) return;
    const FieldMap& rule = rewardRules.front();
    float x = Left;
    // x runs along the line: each part starts where the one before it ended, and a missing one
    // leaves no gap.
    if (rule.number("reward_gold") != 0) x = addAmount(dialog, x, "common/002.png", rule.text("reward_gold"));
    if (rule.number("reward_money") != 0) x = addAmount(dialog, x, "common/001.png", rule.text("reward_money"));
    if (rule.number("card_count") <= 0) return;
    const auto kind = RewardCardKind(rule.number("reward_card_type"));
    if (isVoucher(kind)) {
        if (Sprite* icon = addImageSprite(dialog, getStripPicture(kind), {x + 30, 60}, 0, false)) icon->setScale(0.6f);
        // The icon is set at x + 30, so 60 is its share of the line, kept free even if the picture
        // is missing.
        x += 60;
    }
    const std::string title =
        kind == RewardCardKind::Card ? getShortCardName(rule.text("reward_card_id")) : getKindTitle(kind);
    // The three words get what is left of the line. With nothing before them x is 60, which leaves
    // 480.
    rowParts::addThree(dialog, {title, rule.text("card_count"), getPiecesWord()},
                       {Color::White, getVoucherColor(kind), Color::White}, {x, 60}, Right + 20 - x);
}

void WorldLayer::getTheaterRanking(int theatre, int period, const std::string& userId, int page, int rankType) {
    ask(Asker::Watcher, &WorldLayer::getCurrentZoneInfoCallback, &FightService::getCurrentZoneInfo, theatre, period,
        userId, page, rankType);
}

void WorldLayer::getCurrentZoneInfoCallback() {
    if (!hasHeard(RankingTopic)) return;
    // In the first theatre the rows of the reply are not used; the player's level alone picks the
    // text, with 10 still new and 11 old.
    if (isFirstTheatre())
        return addDialogLabel(
            getText(baseInfo.gameUserInfo.number("level") < OldPlayerLevel ? "NewPlayer" : "OldPlayer"));
    const FieldMapList& rankRows = FightService::vresult;
    if (rankRows.empty()) return addDialogLabel(getText("Nodata"));

    // The kind was drawn at random in tellTopic and not kept there, so it is read back from the
    // question's parameters.
    const int rankType = FightService::fightParams.rankType;
    addDialogLabel(getText("TheaterGameplayer" + intToString(rankType)));
    Point point(Left, 80);
    for (size_t i = 0; i < std::min<size_t>(rankRows.size(), 3); ++i) {
        const std::string& name = rankRows[i].text(RankKind(rankType) == RankKind::Guild ? "name" : "user_name");
        StrokeLabel* label = addStrokeLabelAt(dialog, name, Color::White, 22, point, 0);
        // The width must be known before the place is, so the label is made first, shrunk, and
        // then moved.
        shrinkToWidth(label, 215);  // two in a line at least
        const float width = label->getBoundingBox().width;
        // Three names of 215 show the wrapping: the first stands at 60, the second at 297 and ends
        // at 512, the third would start at 534 and so goes to 60 in the line below, at height 44.
        if (point.x + width > Right) point = {Left, point.y - 36};
        label->setPosition(point);
        point.x += width + 22;
    }
}

void WorldLayer::getHelpers(int helpType) {
    ask(Asker::Watcher, &WorldLayer::getAllMyAidInfoCallback, &FightService::getAllMyAidInfo,
        baseInfo.gameUserInfo.text("user_id"), helpType);
}

void WorldLayer::getAllMyAidInfoCallback() {
    if (!hasHeard(AidTopic)) return;
    // Aid that is still open leads to the aid button; without any he passes on to what people say.
    const auto openAidCount = std::ranges::count_if(FightService::vresult, DemonList::isAlive);
    if (openAidCount > 0) {
        addDialogLabel(getText("Aid"));
        return createGoButton(AidButton);
    }
    addPeopleSpeak(speechIndex);
}

/// A few samples from the whole list, as far as the bubble has room.
void WorldLayer::tellEventCards() {
    constexpr int First = 7, Every = 18;
    addDialogLabel(getText("ActivityCard"));
    createGoButton(GoRecruit);
    Point point(310, 56);
    int index = 0;
    for (const auto& [cardId, boost] : baseInfo.eventCards) {
        // Takes the cards at 7, 25, 43 and so on, counted from 0, so a list of seven or fewer
        // shows none. They stand at 310, 410 and 510; the next x, 610, lies beyond Right, which
        // makes three the most. The index moves on for skipped cards too, as its test comes first.
        if (index++ % Every != First || point.x > Right) continue;
        addActivityCard(cardId, point);
        point.x += 100;
    }
}

void WorldLayer::addActivityCard(const std::string& cardId, Point point) {
    auto* card = new FrontCard(false, true);
    card->cardId = cardId;
    card->faceMode = 0;
    card->initCard(true, -150, true);
    card->setPosition(point);
    card->setScale(0.13f);
    card->setRotation(22);
    dialog->addChild(card);
}

void WorldLayer::changePTNum() {
    // Without event cards their topic is stepped over, which can lead past the last one; the
    // remainder below then brings the index back to the start.
    if (++speechIndex == EventCardsTopic && baseInfo.eventCards.empty()) ++speechIndex;
    speechIndex %= TopicCount;
}
