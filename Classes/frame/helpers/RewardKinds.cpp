/*
 * Translates the kinds of rewards into texts, colours and picture paths. Kinds come in two forms,
 * the words of a RewardMap and the numbers of RewardCardKind; getVoucherName leads from the second
 * to the first, so that vouchers can use the same picture table as amounts. Other lookups build a
 * key or a path straight from the enum's number, which ties those numbers to the names of files
 * and plist keys.
 */
#include "frame/helpers/RewardKinds.h"

#include <algorithm>

#include "data/CardBase.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr const char* Texts = "plist/event.plist";
// Equipment pictures count from this id: 512 has picture 12.
constexpr int FirstEquipment = 500;

// File names without folder and ending: `strip` belongs to "task/", `row` to "common/". An empty
// one means that the kind has no picture of that sort.
struct Pictures {
    const char* strip;
    const char* row;
};

// Several words may share a pair, as "cardexp" and "card_exp" do. An unknown kind gives two empty
// strings, not null pointers, so the callers can join them into a path unchecked.
Pictures findPictures(const std::string& kind) {
    static const std::map<std::string, Pictures> pictures = {
        {"gold", {"gold", "002"}},      {"reward_gold", {"gold", "002"}},
        {"money", {"money", "001"}},    {"reward_money", {"money", "001"}},
        {"cardexp", {"tp", "010"}},     {"card_exp", {"tp", "010"}},
        {"move", {"move", "003"}},      {"reel", {"reel", "reel"}},
        {"user_integral", {"", "005"}}, {"arena_point", {"arenaexploit", ""}},
        {"normal", {"normal", "1"}},    {"knight", {"knight", "2"}},
        {"king", {"king", "3"}},        {"special", {"special", "4"}},
        {"queen", {"queen", "10"}},     {"power", {"power", "11"}},
        {"queen1", {"queen1", ""}},     {"power1", {"power1", ""}},
    };
    const auto found = pictures.find(kind);
    return found == pictures.end() ? Pictures{"", ""} : found->second;
}

}  // namespace

int getReward(const RewardMap& rewards, const std::string& kind) {
    const auto reward = rewards.find(kind);
    return reward == rewards.end() ? 0 : reward->second;
}

const char* getLimitKey(TaskRewardKind kind) {
    switch (kind) {
        case TaskRewardKind::CardSlot:
            return "cardslot";
        case TaskRewardKind::CardLimit:
            return "cardlimit";
        case TaskRewardKind::GroupLimit:
            return "grouplimit";
        // Card ends up here too, as it raises no limit. Callers must test for null before they use
        // the key.
        default:
            return nullptr;
    }
}

bool isVoucher(RewardCardKind kind) {
    return !getVoucherName(kind).empty();
}

std::string getVoucherName(RewardCardKind kind) {
    using enum RewardCardKind;
    // These words must also be keys in findPictures, since getStripPicture looks them up there. A
    // new voucher needs an entry in both tables.
    static const std::map<RewardCardKind, std::string> names = {
        {NormalVoucher, "normal"},   {KnightVoucher, "knight"}, {KingVoucher, "king"},
        {SpecialVoucher, "special"}, {QueenVoucher, "queen"},   {PowerVoucher, "power"},
    };
    const auto found = names.find(kind);
    return found == names.end() ? "" : found->second;
}

std::string getKindTitle(RewardCardKind kind) {
    // The number is part of the key: Card, which is 5, reads "Type5".
    return getPlistText(Texts, "Type" + intToString(int(kind)));
}

std::string getPiecesWord() {
    return getPlistText(Texts, "Mei");
}

Color getVoucherColor(RewardCardKind kind) {
    using enum RewardCardKind;
    if (kind == NormalVoucher) return BaseInfo::colorLime;
    // King, special and queen vouchers are yellow, and so is any kind that is no voucher.
    return kind == KnightVoucher || kind == PowerVoucher ? BaseInfo::colorSilver : BaseInfo::colorYellow2;
}

std::string getShortCardName(const std::string& cardId) {
    return textAfterBlank(CardBase::getInstance()->getCardById(cardId).text("name"));
}

std::string getStripPicture(const std::string& kind) {
    return std::string("task/") + findPictures(kind).strip + ".png";
}

std::string getStripPicture(RewardCardKind voucher) {
    return getStripPicture(getVoucherName(voucher));
}

std::string getRowPicture(const std::string& kind) {
    return std::string("common/") + findPictures(kind).row + ".png";
}

std::string getVoucherPicture(RewardCardKind kind) {
    // KnightVoucher gives "common/2.png", the same file that getRowPicture finds for "knight".
    return "common/" + intToString(int(kind)) + ".png";
}

std::string getEquipmentPicture(int equipmentId) {
    // Raising negative ids to 0 first keeps the subtraction from overflowing.
    return "equipment/6/" + intToString(std::max(equipmentId, 0) - FirstEquipment) + ".png";
}
