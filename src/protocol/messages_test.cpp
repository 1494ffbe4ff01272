/*
 * Sends the message types of the listed schemas through NetMessage and back, and compares a few
 * with fixed bytes. The types are found by name among those linked into the program. For each,
 * CheckType has Make create two messages, Fill one by reflection, and the other read what the
 * first wrote; then it goes on to the nested types. The golden cases are written as protobuf text
 * instead and checked against hex.
 */
#include <google/protobuf/descriptor.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "net/codec/net_message.h"

using google::protobuf::Descriptor;
using google::protobuf::DescriptorPool;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;

namespace {

constexpr const char* kSchemas[] = {
#include "schemas.inc"
};

// The factory keeps the prototype; New gives an empty message of the same type, which belongs to
// the caller.
std::unique_ptr<Message> Make(const Descriptor* type) {
  return std::unique_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(type)->New());
}

// Gives every field a value, lists two; nested messages down to a depth, since some hold themselves.
void Fill(Message* message, int depth) {
  const auto* reflection = message->GetReflection();
  for (int i = 0; i < message->GetDescriptor()->field_count(); ++i) {
    const FieldDescriptor* field = message->GetDescriptor()->field(i);
    // Setter and adder are pointers to members of Reflection. A repeated field gets the value
    // twice, so that a list of more than one is tested.
    const auto set = [&](auto setter, auto adder, auto value) {
      if (!field->is_repeated()) return (reflection->*setter)(message, field, value);
      (reflection->*adder)(message, field, value);
      (reflection->*adder)(message, field, value);
    };
    using R = google::protobuf::Reflection;
    // The index goes into most values, so that neighbours which change places show: as INT32,
    // field 2 gets -9 and field 3 gets -10.
    switch (field->cpp_type()) {
      case FieldDescriptor::CPPTYPE_INT32:
        set(&R::SetInt32, &R::AddInt32, -7 - i);
        break;
      // Needs more than 32 bits, so a cut value shows: field 3 gets 1099511627779.
      case FieldDescriptor::CPPTYPE_INT64:
        set(&R::SetInt64, &R::AddInt64, int64_t(1) << 40 | i);
        break;
      // Above 2147483647, the largest int32, so it would come back negative from a signed reading.
      case FieldDescriptor::CPPTYPE_UINT32:
        set(&R::SetUInt32, &R::AddUInt32, 4000000000u + i);
        break;
      case FieldDescriptor::CPPTYPE_UINT64:
        set(&R::SetUInt64, &R::AddUInt64, ~uint64_t(i));
        break;
      case FieldDescriptor::CPPTYPE_DOUBLE:
        set(&R::SetDouble, &R::AddDouble, 0.5 + i);
        break;
      case FieldDescriptor::CPPTYPE_FLOAT:
        set(&R::SetFloat, &R::AddFloat, 1.5f + i);
        break;
      case FieldDescriptor::CPPTYPE_BOOL:
        set(&R::SetBool, &R::AddBool, true);
        break;
      case FieldDescriptor::CPPTYPE_ENUM: {
        // The last value, because the first is what an unset enum reads as unless its schema names
        // another default.
        const auto* last = field->enum_type()->value(field->enum_type()->value_count() - 1);
        field->is_repeated() ? reflection->AddEnum(message, field, last)
                             : reflection->SetEnum(message, field, last);
        break;
      }
      case FieldDescriptor::CPPTYPE_STRING: {
        const std::string text = "棋" + std::to_string(i);
        field->is_repeated() ? reflection->AddString(message, field, text)
                             : reflection->SetString(message, field, text);
        break;
      }
      case FieldDescriptor::CPPTYPE_MESSAGE:
        // CheckType starts at depth 2, so the message, its children and their children are filled.
        // Below that only required messages are, since the encoding would be incomplete without
        // them.
        if (depth > 0 || field->is_required())
          Fill(field->is_repeated() ? reflection->AddMessage(message, field)
                                    : reflection->MutableMessage(message, field),
               depth - 1);
    }
  }
}

// Returns how many types were checked: this one and those nested in it, however deep.
int CheckType(const Descriptor* type) {
  const auto given = Make(type), read = Make(type);
  Fill(given.get(), 2);
  const QByteArray bytes = NetMessage::EncodeProto(*given);
  EXPECT_TRUE(NetMessage::DecodeProto(bytes, read.get())) << type->full_name();
  // Equal bytes stand for equal fields, which spares a comparison by type.
  EXPECT_EQ(NetMessage::EncodeProto(*read), bytes) << type->full_name();
  // A field that the reader doesn't recognise would be kept as unknown and written again, so the
  // comparison of bytes alone could miss it.
  EXPECT_TRUE(read->GetReflection()->GetUnknownFields(*read).empty()) << type->full_name();
  EXPECT_TRUE(NetMessage::DecodeProto(QByteArray(), read.get())) << type->full_name() << ": a time-out";
  int count = 1;
  for (int i = 0; i < type->nested_type_count(); ++i) count += CheckType(type->nested_type(i));
  return count;
}

}  // namespace

TEST(Messages, AllCanBeFilledAndReadBack) {
  int count = 0;
  for (const char* name : kSchemas) {
    const auto* file = DescriptorPool::generated_pool()->FindFileByName(name);
    // Stops the test here, since the loop below needs the file's descriptor.
    ASSERT_TRUE(file) << name << " is in no library";
    for (int i = 0; i < file->message_type_count(); ++i) count += CheckType(file->message_type(i));
  }
  // With a list of schemas that is empty or far too short, the loop would pass without having
  // checked much.
  EXPECT_GT(count, 2000);
}

// What the service's other clients write and read.
TEST(Messages, GoldenBytes) {
  const struct {
    const char *type, *text, *bytes;
  } cases[] = {
      {"proto.GotoRoundRequest", "uid: 1 room_no: 2 round: 3", "080110021803"},
      {"proto.SetLiveResultResponse", "error_code: 0 from_source: true", "08003001"},
      {"proto.RefPointSequenceResponse", "error_code: 0 ref_points: 1 ref_points: 2",
       "080028012802"},  // never packed
      {"proto.SysMsgChildTypeArgs", "arg9: 1.5", "4d0000c03f"},
      {"proto.pc_hall_adaptor.AwardRequest", "uid: 0 award {}", "08001200"},
      {"proto.RefPointSequenceResponse", "error_code: -1", "08ffffffffffffffffff01"},
      {"proto.GotoRoundRequest", "", "080010001800"},  // what is required is always there
      {"proto.StartTryingRequest", "uid: 1 room_no: 2 round: 3 via_put: false",
       "080110021803"},  // the default
      {"proto.StartTryingRequest", "uid: 1 room_no: 2 round: 3 via_put: true", "0801100218032001"},
  };
  google::protobuf::TextFormat::Parser reader;
  // Without this the parser refuses the row with the empty text, whose required fields are
  // missing.
  reader.AllowPartialMessage(true);
  for (const auto& c : cases) {
    const auto* type = DescriptorPool::generated_pool()->FindMessageTypeByName(c.type);
    ASSERT_TRUE(type) << c.type;
    const auto message = Make(type);
    ASSERT_TRUE(reader.ParseFromString(c.text, message.get())) << c.text;
    EXPECT_EQ(NetMessage::EncodeProto(*message).toHex(), c.bytes) << c.type;

    // A field that this version doesn't know is kept and written again.
    const QByteArray newer = QByteArray::fromHex(c.bytes) + QByteArray::fromHex("c23e0161");
    // The message still holds the values parsed above. Were decoding to add to them, ref_points 1
    // 2 would come out as 1 2 1 2 and the comparison would fail.
    ASSERT_TRUE(NetMessage::DecodeProto(newer, message.get()));
    EXPECT_EQ(NetMessage::EncodeProto(*message), newer) << c.type;
  }
  const auto message =
      Make(DescriptorPool::generated_pool()->FindMessageTypeByName("proto.GotoRoundRequest"));
  // The first row of the table without its last byte: the value of round is missing.
  EXPECT_FALSE(NetMessage::DecodeProto(QByteArray::fromHex("0801100218"), message.get())) << "cut short";
}
