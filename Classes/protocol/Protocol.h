#pragma once

// Names of the schema for headers that only mention its messages, as `protocol::Task`. The generated classes are large:
// include "protocol/message.pb.h" in source files only.

namespace com::velmora::server::framework::token {
class Request;
class Response;
class ConsumptionNum;
class EventUserReward;
class EventCard;
class GameUser;
class GameUserNum;
class GetUcard;
class Msg;
class Notice;
class Task;
class User;
class UserData;
class UserTitle;
class UserElves;
}  // namespace com::velmora::server::framework::token

namespace protocol = com::velmora::server::framework::token;

using protocol::Request;
using protocol::Response;
