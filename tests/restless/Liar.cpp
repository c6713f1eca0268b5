#include "restless/Liar.h"

#include <climits>

#include "protocol/message.pb.h"
#include "restless/Words.h"

namespace pb = google::protobuf;
using std::to_string;

Liar::Liar(Dice& dice) {
    while (kinds.size() < 2)
        for (Kind kind : {Dropped, Repeated, SmallNumber, HugeNumber, OddText, NumberAsText})
            if (dice.percent(50)) kinds.insert(kind);
}

std::string Liar::bend(Response& reply, Dice& dice) const {
    std::string told;
    schema.open(reply, [&](pb::Message& message) {
        for (int lies = dice.between(1, 3), tries = 0; lies > 0 && tries < 30; ++tries) {
            const std::string lie = lieOnce(message, dice);
            if (lie.empty()) continue;
            told += (told.empty() ? "" : "; ") + lie;
            --lies;
        }
    });
    return told;
}

void Liar::collect(pb::Message& message, const std::string& path, bool alsoUnset, Places& places) {
    const pb::Reflection& access = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const Field* field = message.GetDescriptor()->field(i);
        const int count = field->is_repeated() ? access.FieldSize(message, field) : access.HasField(message, field);
        // A wrong address would send the game away from this machine.
        if ((count == 0 && (!alsoUnset || path.empty())) || field->name() == "address") continue;
        const std::string name = path + std::string(field->name());
        places[name].field = field;
        places[name].owners.push_back(&message);
        for (pb::Message* within : Schema::getMessages(message, field)) collect(*within, name + ".", alsoUnset, places);
    }
}

std::string Liar::lieOnce(pb::Message& reply, Dice& dice) const {
    Places places;
    collect(reply, "", dice.percent(20), places);
    auto [name, place] = dice.oneOf(places);
    std::string where = name;
    if (place.owners.size() > 1 && dice.percent(50)) {
        const int row = dice.below(place.owners.size());
        place.owners = {place.owners[row]};
        where += " (only no. " + to_string(row) + ")";
    }
    const Kind kind = dice.oneOf(kinds);
    const std::string what = kind == Dropped                             ? drop(place)
                             : kind == Repeated                          ? multiply(place, reply.ByteSizeLong())
                             : kind == SmallNumber || kind == HugeNumber ? setNumber(place, kind, dice)
                                                                         : setText(place, kind, dice);
    return what.empty() ? "" : where + " " + what;
}

std::string Liar::drop(const Place& place) {
    if (place.field->is_required()) return "";
    for (pb::Message* owner : place.owners) owner->GetReflection()->ClearField(owner, place.field);
    return place.field->is_repeated() ? "emptied" : "dropped";
}

std::string Liar::multiply(const Place& place, size_t replySize) {
    if (!place.field->is_repeated() || !place.field->message_type()) return "";
    const std::string& message = place.field->containing_type()->name();
    const int repeats = message == "Battle" || message == "Round" ? TurnRepeats : RowRepeats;
    if (replySize * repeats > LargestReply) return "";
    for (pb::Message* owner : place.owners) {
        const pb::Reflection& access = *owner->GetReflection();
        const int rows = access.FieldSize(*owner, place.field);
        // Once is enough: 40,000 cards would only take a minute to show.
        const int more = rows < RowRepeats ? rows * (repeats - 1) : 0;
        for (int row = 0; row < more; ++row)
            access.AddMessage(owner, place.field)->CopyFrom(access.GetRepeatedMessage(*owner, place.field, row));
    }
    return "repeated " + to_string(repeats) + " times";
}

std::string Liar::setNumber(const Place& place, Kind kind, Dice& dice) {
    const Field* field = place.field;
    const bool wide = field->cpp_type() == Field::CPPTYPE_INT64;
    if (!wide && field->cpp_type() != Field::CPPTYPE_INT32) return "";
    const int value = kind == HugeNumber ? dice.oneOf({INT_MAX, INT_MIN}) : dice.oneOf({0, 0, -1, -1, 1, 7, 1000});
    for (pb::Message* owner : place.owners) {
        const pb::Reflection& access = *owner->GetReflection();
        if (field->is_repeated())
            wide ? access.AddInt64(owner, field, value) : access.AddInt32(owner, field, value);
        else
            wide ? access.SetInt64(owner, field, value) : access.SetInt32(owner, field, value);
    }
    return "= " + to_string(value);
}

std::string Liar::setText(const Place& place, Kind kind, Dice& dice) {
    const Field* field = place.field;
    if (field->cpp_type() != Field::CPPTYPE_STRING) return "";
    const std::string value =
        kind == NumberAsText
            ? dice.oneOf<std::string>({"0", "-1", "1", "7", "1000", "2147483647", "-2147483648", repeat("9", 30)})
            : dice.oneOf<std::string>({"", "", repeat("W", 5000), repeat("long words, ", 400), "%s%n%d 100%",
                                       "it's \"so\"; --", "\xff\xc3(\xe4\xb8", ",;:|_#\n,", std::string("a\0b", 3)});
    for (pb::Message* owner : place.owners) {
        const pb::Reflection& access = *owner->GetReflection();
        field->is_repeated() ? access.AddString(owner, field, value) : access.SetString(owner, field, value);
    }
    return "= " + quote(value);
}
