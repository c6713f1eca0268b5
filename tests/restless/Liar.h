#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include <google/protobuf/dynamic_message.h>

#include "protocol/Protocol.h"
#include "restless/Dice.h"

/// Changes what a reply says and leaves it well-formed. The game's own messages are lite ones that know nothing of
/// their fields, so the schema is read once more.
class Liar {
public:
    /// Each run tells only some kinds of lies, or those that do harm soonest would hide all others.
    explicit Liar(Dice& dice);

    /// Tells what it has changed.
    std::string bend(Response& reply, Dice& dice) const;

private:
    enum Kind { Dropped, Repeated, SmallNumber, HugeNumber, OddText, NumberAsText };
    using Field = google::protobuf::FieldDescriptor;
    /// A field and all the messages that have it, such as the rows of a list.
    struct Place {
        const Field* field;
        std::vector<google::protobuf::Message*> owners;
    };
    using Places = std::map<std::string, Place>;

    static constexpr int RowRepeats = 200;
    /// A battle that lasts for an hour is no dead end, but looks like one.
    static constexpr int TurnRepeats = 10;
    static constexpr size_t LargestReply = 2 << 20;

    static void collect(google::protobuf::Message& message, const std::string& path, bool alsoUnset, Places& places);

    /// Empty when the kind of lie does not fit the field that was picked.
    std::string lieOnce(google::protobuf::Message& reply, Dice& dice) const;
    static std::string drop(const Place& place);
    static std::string multiply(const Place& place, size_t replySize);
    static std::string setNumber(const Place& place, Kind kind, Dice& dice);
    static std::string setText(const Place& place, Kind kind, Dice& dice);

    google::protobuf::DescriptorPool pool;
    google::protobuf::DynamicMessageFactory factory;
    const google::protobuf::Message* prototype = nullptr;
    std::set<Kind> kinds;
};
