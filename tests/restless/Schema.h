#pragma once

#include <functional>
#include <vector>

#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/message_lite.h>

/// The game's own messages are lite ones that know nothing of their fields, so the schema is read once more.
class Schema {
public:
    Schema();

    /// Lets a message be changed field by field.
    void open(google::protobuf::MessageLite& message,
              const std::function<void(google::protobuf::Message&)>& change) const;

    /// All that a field holds: one message, a list of them, or nothing of the kind.
    static std::vector<google::protobuf::Message*> getMessages(google::protobuf::Message& owner,
                                                               const google::protobuf::FieldDescriptor* field);

private:
    google::protobuf::DescriptorPool pool;
    mutable google::protobuf::DynamicMessageFactory factory;
};
