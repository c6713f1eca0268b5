#pragma once

// Names of the schema for headers that only mention its messages, as `protocol::Task`. The generated classes are large:
// include "protocol/message.pb.h" in source files only.

namespace com::velmora::server::framework::token {
class Request;
class Response;
class ArenaPkUserList;
class Battle;
class ConsumptionNum;
class Demon;
class DemonTowerLevel;
class Enchantment;
class EventCard;
class EventUserReward;
class GameUser;
class GameUserNum;
class GetUcard;
class Msg;
class Notice;
class StoryLevel;
class Task;
class User;
class UserData;
class UserElves;
class UserTitle;
class Zone;
class ZoneFight;
class ZoneGuild;
class ZoneHelpUser;
class ZoneRewardRule;
}  // namespace com::velmora::server::framework::token

namespace protocol = com::velmora::server::framework::token;

using protocol::Request;
using protocol::Response;
