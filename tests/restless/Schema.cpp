#include "restless/Schema.h"

#include <fstream>
#include <memory>
#include <stdexcept>
#include <string>

#include <google/protobuf/descriptor.pb.h>

namespace pb = google::protobuf;

Schema::Schema() {
    std::ifstream file(SCHEMA, std::ios::binary);
    pb::FileDescriptorSet described;
    described.ParseFromIstream(&file);
    if (described.file().empty() || !pool.BuildFile(described.file(0)))
        throw std::runtime_error("the schema cannot be read");
}

void Schema::open(pb::MessageLite& message, const std::function<void(pb::Message&)>& change) const {
    const pb::Descriptor* type = pool.FindMessageTypeByName(std::string(message.GetTypeName()));
    std::unique_ptr<pb::Message> opened(factory.GetPrototype(type)->New());
    opened->ParseFromString(message.SerializeAsString());
    change(*opened);
    message.ParseFromString(opened->SerializeAsString());
}

std::vector<pb::Message*> Schema::getMessages(pb::Message& owner, const pb::FieldDescriptor* field) {
    const pb::Reflection& access = *owner.GetReflection();
    std::vector<pb::Message*> messages;
    if (!field->message_type()) return messages;
    if (!field->is_repeated() && access.HasField(owner, field))
        messages.push_back(access.MutableMessage(&owner, field));
    for (int row = 0; field->is_repeated() && row < access.FieldSize(owner, field); ++row)
        messages.push_back(access.MutableRepeatedMessage(&owner, field, row));
    return messages;
}
