#pragma once

// Names of the schema for headers that only mention its messages, as `protocol::Task`. The generated classes are large:
// include "protocol/message.pb.h" in source files only.

namespace com::velmora::server::framework::token {
class Request;
class Response;
class ConsumptionNum;
class GameUser;
class GetUcard;
class Task;
class User;
class UserData;
}  // namespace com::velmora::server::framework::token

namespace protocol = com::velmora::server::framework::token;

using protocol::Request;
using protocol::Response;
