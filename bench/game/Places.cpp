/*
 * Lists the places of the game that can be visited, each with a name, the scene it starts from,
 * the taps that lead on from there and, for many, a server reply to make longer. The helpers build
 * those taps as closures: nothing is looked up until a tap runs, because the nodes exist only once
 * the tap before it has done its work. A tap that finds no target throws, so a wrong path does not
 * go unnoticed. Replies are lengthened by repeating the rows that the server told, which fills a
 * list without inventing data.
 */
#include "game/Places.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <type_traits>

#include "cards/CardGroupLayer.h"
#include "engine/ui/Menu.h"
#include "frame/session/BaseInfo.h"
#include "home/MainLayer.h"
#include "home/RankList.h"
#include "login/SelectService.h"
#include "protocol/message.pb.h"
#include "recruit/DrawLayer.h"
#include "shop/EquipmentFacts.h"
#include "shop/SelectEquipment.h"
#include "support/MapPlayer.h"

namespace {

using Tap = Place::Tap;

// Looked up afresh each time, since the screen is replaced along with the scene.
Node* getScreen() {
    return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
}

/// The one that is drawn last.
void tapUppermost(const std::string& what, const std::function<bool(Node*)>& fits) {
    Node* last = nullptr;
    // The answer is always false, which keeps the search going through the whole tree, so `last`
    // ends up as the last fit. Nodes whose middle lies outside the screen are passed over, as a
    // tap there would not reach them.
    stage::find([&](Node* node) {
        const Point middle = stage::centerOf(node);
        if (fits(node) && Rect(0, 0, 1136, 640).contains(middle)) last = node;
        return false;
    });
    if (!last) throw std::runtime_error("no " + what + " to tap");
    stage::tap(last);
}

// The path is copied into the closure, which runs long after the table has been built.
Tap picture(const std::string& path) {
    return [=] { tapUppermost(path, stage::isPicture(path)); };
}

Tap text(const std::string& text) {
    return [=] { tapUppermost(text, stage::isText(text)); };
}

// For targets that neither a picture, a text nor a tag tells apart. Nothing checks that something
// is there.
Tap point(float x, float y) {
    return [=] { stage::tap(Point(x, y)); };
}

/// Layers on a screen have tags of their own.
MenuItem* findButton(Node* in, int tag) {
    // Depth first, with an item tested before its own children; the first match wins. Skipping a
    // BaseLayer leaves out everything below it as well, so an equal tag on a layer opened over the
    // screen is not mistaken for the screen's own.
    for (const Ref<Node>& child : in->getChildren()) {
        if (dynamic_cast<BaseLayer*>(child.get())) continue;
        auto* item = dynamic_cast<MenuItem*>(child.get());
        if (item && item->getTag() == tag) return item;
        if (MenuItem* found = findButton(child, tag)) return found;
    }
    return nullptr;
}

/// Of the screen itself, also where it has scrolled out of sight.
Tap button(int tag) {
    return [=] {
        MenuItem* item = findButton(getScreen(), tag);
        if (!item) throw std::runtime_error("no button " + std::to_string(tag));
        // Activated directly and not by a touch, which would miss an item that lies outside the
        // window.
        item->activate();
    };
}

// Unlike `button`, this sends a real tap to the node, so the item has to be where a finger can
// reach it.
Tap onMap(WorldLayer::Button tag) {
    return [=] {
        Node* item = MapPlayer::findButton(tag);
        if (!item) throw std::runtime_error("no button " + std::to_string(tag));
        stage::tap(item);
    };
}

template <class Row>
using Rows = google::protobuf::RepeatedPtrField<Row>;

/// `number` makes a repeated row one of its own, where the game tells them apart.
template <class Row>
Place::List list(int service, int command, Rows<Row>* (Response::*getRows)(),
                 void (*number)(std::type_identity_t<Row>& row, int number) = nullptr) {
    // Changes the reply in place and returns whether there was a row to copy. An empty reply stays
    // empty, and one that is already long enough keeps its length.
    auto lengthen = [=](Response& reply) {
        Rows<Row>& rows = *(reply.*getRows)();
        const int told = rows.size();
        // `told` is fixed before the loop, so only the server's own rows are copied. With three
        // told, row 3 repeats row 0, row 4 row 1, and row 6 row 0 again. The test for `told > 0`
        // also keeps the remainder from dividing by zero.
        for (int i = told; told > 0 && i < Place::LongList; ++i) {
            // RepeatedPtrField holds its rows by pointer, so the row copied from stays where it is
            // while Add makes room.
            Row& row = *rows.Add() = rows[i % told];
            // Counted from 1: the first copy after three rows gets number 4. The server's own rows
            // are left as they came.
            if (number) number(row, i + 1);
        }
        return told > 0;
    };
    return {service, command, lengthen};
}

// Handed to `list` by its bare name. type_identity_t keeps that parameter out of the deduction, so
// Row comes from the getter alone and the fitting `rank` is then chosen.
template <class Row>
void rank(Row& row, int number) {
    row.set_rank(number);
}

// Row 4 becomes user "70004", so that copies do not share the id of the row they came from.
template <class Row>
void nameUser(Row& row, int number) {
    row.set_userid(std::to_string(70000 + number));
}

template <class Row>
void count(Row& row, int number) {
    row.set_countid(std::to_string(70000 + number));
}

// No template, since it is used for one kind of row; the id is the bare number, such as "4".
void numberMail(protocol::Msg& mail, int number) {
    mail.set_msgid(std::to_string(number));
}

// Every copied line gets the same type, whatever its number; the lines that the server told keep
// theirs.
void sayToAll(protocol::Msg& line, int) {
    line.set_msgtype(3);
}

// Put on the scene itself, not on the screen, at the middle of 1136 by 640 and above what is
// there.
void openTitles() {
    auto* titles = new RankList;
    titles->setPosition(568, 320);
    FactorManage::getScene()->addChild(titles, 200);
}

/// The title's own, without leaving the game for it.
void openServers() {
    // Filled up with copies of the first server, of which there must be one: `at` throws
    // otherwise. The change stays in `baseInfo` after the place is left.
    baseInfo.serverList.resize(Place::LongList, baseInfo.serverList.at(0));
    auto* servers = new SelectService;
    servers->setPosition(568, 320);
    FactorManage::getScene()->addChild(servers, 200);
}

/// The server tells of them once, at the login.
void openEquipment() {
    auto isGear = [](const auto& item) { return item.second.number("nType") == ItemType::Gear; };
    // A copy, because the loop goes on to add to the same map. The player must own at least one
    // piece of gear for this.
    const FieldMap gear = std::ranges::find_if(baseInfo.userEquipments, isGear)->second;
    // The keys are the same on every visit, so coming back overwrites these entries and does not
    // add more.
    for (int i = 0; i < Place::LongList; ++i) baseInfo.userEquipments[std::to_string(70000 + i)] = gear;
    getScreen()->addChild(new SelectEquipment("", -140), 200);
}

// Taps run in the order written, and each counts on what the one before has opened: "battle" opens
// the replays, then the defences, and only there finds a replay to start. The two numbers of a
// list name the request whose reply is lengthened, and the getter names the rows in it. A new
// place has to fit both its path and its reply.
std::vector<Place> listPlaces() {
    using enum NextScene;
    using R = Response;
    using Town = MainLayer;
    using Map = WorldLayer;
    // Steps that several rows share are named once, so a button that moves is changed in one spot.
    const Tap zone = onMap(Map::ZoneOpen), smallMap = onMap(Map::SmallMapButton), boss = picture("world/fontboss.png");
    const Tap calls = onMap(Map::AidButton), situation = onMap(Map::SituationButton),
              events = button(Town::EventButton);
    const Tap arenaRanks = picture("arena/rank.png"), replays = picture("arena/playback.png");
    const Tap defences = picture("arena/bechallenger.png");
    // One request can serve two places: "tasks" and "daily-tasks" both wait for this reply.
    const Place::List tasks = list(19, 1500, &R::mutable_usedtask);
    // "war-guilds" uses the same service and command but lengthens other rows of the reply, so it
    // needs a list of its own.
    const Place::List warRanks = list(11, 1120, &R::mutable_usedgameuser, rank);
    const Place::List rules = list(3, 318, &R::mutable_usedeventrewardrule);
    // clang-format off
    return {
        {"town", Main},
        {"player", Main, {point(60, 580)}},
        {"chat", Main, {button(Town::ChatButton)}, list(9, 1209, &R::mutable_usedmsg, sayToAll)},
        {"mail", Main, {button(Town::PostOffice)}, list(12, 1204, &R::mutable_usedmsg, numberMail)},
        {"ranking", Main, {button(Town::RankingBoard)}, list(9, 929, &R::mutable_usedgameusernum)},
        {"titles", Main, {openTitles}, list(9, 936, &R::mutable_usedusertitle)},
        {"rewards", Main, {button(Town::RewardButton)}, list(3, 314, &R::mutable_usedeventuserreward, count)},
        {"events", Main, {events}, list(3, 311, &R::mutable_usedevent)},
        {"event-rules", Main, {events, text("Prizes")}, rules},
        {"event-ranking", Main, {events, text("Ranks")}, list(3, 308, &R::mutable_usedeventuser, rank)},
        {"calendar", Main, {button(Town::SignButton)}, list(3, 319, &R::mutable_usedeventrewardrule)},
        {"tasks", Main, {button(Town::TaskButton)}, tasks},
        {"daily-tasks", Main, {button(Town::DailyTaskButton)}, tasks},
        {"shop", Main, {button(Town::ShopHouse)}, list(20, 1600, &R::mutable_usedmall, count)},
        {"recharge", Main, {button(Town::RechargeButton)}, list(21, 1700, &R::mutable_usedrecharge)},
        {"vip", Main, {button(Town::RechargeButton), picture("shop/vipbtn.png")}},
        {"store", Main, {button(Town::Storehouse)}},
        {"equipment", Main, {openEquipment}, {}, 4},
        {"handbook", Main, {button(Town::HandbookButton)}, {}, 4},
        {"lucky-draw", Main, {button(Town::LuckyDrawButton)}, list(9, 934, &R::mutable_usedgift)},
        {"trials", Main, {button(Town::TrialHall)}, list(6, 610, &R::mutable_useduserstorylevel)},
        {"elf", Main, {button(Town::ElfHome)}},
        {"servers", Main, {openServers}, {}, 8},

        {"map", World},
        {"small-map", World, {smallMap}},
        {"boss", World, {smallMap, boss}},
        {"boss-ranking", World, {smallMap, boss, onMap(Map::RankButton)}, warRanks},
        {"trades", World, {onMap(Map::ExchangeButton)}, list(4, 1014, &R::mutable_usednormalex)},
        {"zone", World, {zone}},
        {"calls-for-help", World, {zone, calls}, list(11, 1117, &R::mutable_usedzonehelpuser)},
        {"fighters", World, {zone, calls, picture("world/team.png")}, list(11, 1121, &R::mutable_usedzonehelpuser)},
        {"my-demons", World, {zone, onMap(Map::MyDemonsButton)}, list(11, 1115, &R::mutable_usedzonefight)},
        {"search", World, {zone, onMap(Map::SearchButton)}},
        {"situation", World, {zone, situation}, warRanks},
        {"war-guilds", World, {zone, situation, picture("worldrank/guild.png")}, list(11, 1120, &R::mutable_usedzoneguild, rank)},
        {"war-rewards", World, {zone, situation, picture("worldrank/rule.png")}, list(13, 1123, &R::mutable_usedzonerewardrule)},

        {"arena", Arena},
        {"arena-rules", Arena, {text("Rules")}},
        {"challenges", Arena, {picture("arena/fight.png")}, list(16, 1301, &R::mutable_usedguildmember, nameUser)},
        {"replays", Arena, {replays, defences}, list(16, 1307, &R::mutable_usedbattleplayback, count)},
        {"battle", Arena, {replays, defences, picture("arena/replay.png")}, {}, 30},
        {"arena-ranking", Arena, {arenaRanks}, list(16, 1308, &R::mutable_usedgameuser, rank)},
        {"arena-rewards", Arena, {arenaRanks, picture("arena/reward.png")}, rules},
        {"point-shop", Arena, {picture("arena/change.png")}},

        {"guild", Guild, {}, list(2, 208, &R::mutable_usedguildmember, nameUser)},
        {"all-guilds", Guild, {picture("guild/allguild.png")}, list(2, 207, &R::mutable_usedguild)},
        {"applications", Guild, {picture("guild/apply.png")}, list(2, 214, &R::mutable_usedguildmember, nameUser)},

        {"card-groups", CardGroup},
        {"choose-a-group", CardGroup, {button(CardGroupLayer::Choose)}},
        {"training", Train},
        {"train-a-card", Train, {text("Train")}},
        {"card-details", Train, {point(890, 320)}},
        {"recruit-hall", Draw},
        {"draw", Draw, {button(DrawLayer::Normal)}},
        {"chip-cards", Draw, {button(DrawLayer::Chips)}},
        {"sale", Draw, {button(DrawLayer::Sell)}},
        {"story", Story, {}, {}, 4},
        {"chapters", Story, {picture("story/level.png")}},
        {"tower", Demontower, {}, {}, 6},
        {"system", Composite},
        {"help", Composite, {text("Help")}},
        {"settings", Composite, {text("Settings")}},
    };
    // clang-format on
}

}  // namespace

const std::vector<Place>& getPlaces() {
    // Built on the first call and kept, so references to places stay valid until the program ends.
    // Building only stores the closures; nothing is tapped yet.
    static const std::vector<Place> places = listPlaces();
    return places;
}
