#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "protocol/Protocol.h"
#include "restless/Dice.h"
#include "restless/Schema.h"

/// Changes what a reply says and leaves it well-formed.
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

    Schema schema;
    std::set<Kind> kinds;
};
