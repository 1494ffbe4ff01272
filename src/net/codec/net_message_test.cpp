/*
 * Checks the frame format against fixed bytes, at its length limits, cut at many places and
 * damaged, then the checksum and the gateway packet. Most decoder cases feed a fresh decoder and
 * compare the types that TypesIn() drains from it.
 */
#include "net/codec/net_message.h"

#include <gtest/gtest.h>

#include "net/codec/adler_checksum.h"
#include "net/codec/fgw_packet.h"
#include "net/messages/fgw.pb.h"

namespace {

QByteArray Hex(const char* text) {
  return QByteArray::fromHex(text);
}

std::vector<int> TypesIn(NetMessageDecoder& decoder) {
  std::vector<int> types;
  for (NetMessage message; decoder.Read(&message);) types.push_back(message.msgTypeID());
  return types;
}

// Length 7, type 100 (0x0064), flag 0, no payload. The Adler-32 over 00 64 00 has the low half 1 +
// 100 = 101 (0x65) and the high half 1 + 101 + 101 = 203 (0xCB).
const QByteArray kHeartBeat = Hex("000700640000cb0065");
// Length 9, type 26602 (0x67EA), flag 0, payload 08 01, then the checksum.
const QByteArray kRegistration = Hex("000967ea00080105c1015b");
using Types = std::vector<int>;

}  // namespace

TEST(NetMessage, WritesTheKnownFrames) {
  EXPECT_EQ(NetMessage(100).toBytes(), kHeartBeat);
  EXPECT_EQ(NetMessage(26602, Hex("0801")).toBytes(), kRegistration);
}

TEST(NetMessage, LengthsAtTheBordersComeBack) {
  // body is the value of the length field, so the payload is 7 bytes shorter. The cases are the
  // last short length, the first long one and the largest allowed.
  const struct {
    int body;
    const char* header;
  } cases[] = {{32766, "7ffe"}, {32767, "7fff000b00007fff"}, {8388607, "7fff000b007fffff"}};
  for (const auto& c : cases) {
    const QByteArray payload(c.body - 7, 'x');
    const QByteArray frame = NetMessage(26200, payload).toBytes();
    EXPECT_TRUE(frame.startsWith(Hex(c.header))) << c.body;
    NetMessageDecoder decoder;
    decoder.Write(frame);
    NetMessage message;
    ASSERT_TRUE(decoder.Read(&message)) << c.body;
    EXPECT_EQ(message.rawProto(), payload);
  }
  EXPECT_TRUE(NetMessage(26200, QByteArray(8388608 - 7, 'x')).toBytes().isEmpty());
}

TEST(NetMessageDecoder, FramesSplitAnywhereArriveWhole) {
  const QByteArray both = kRegistration + NetMessage(26200, QByteArray(32767 - 7, 'y')).toBytes();
  // The cuts run from 0 to 22: through the whole 11-byte first frame, then through the second
  // one's long header of 8 bytes, its type and its flag.
  for (qsizetype at = 0; at < kRegistration.size() + 12; ++at) {
    NetMessageDecoder decoder;
    decoder.Write(both.left(at));
    Types types = TypesIn(decoder);
    decoder.Write(both.mid(at));
    for (int type : TypesIn(decoder)) types.push_back(type);
    EXPECT_EQ(types, (Types{26602, 26200})) << at;
  }
}

TEST(NetMessageDecoder, SurvivesDamage) {
  QByteArray badChecksum = kRegistration;
  badChecksum.back() ^= 1;
  const struct {
    const char* what;
    QByteArray bytes;
    Types now;  // of the same arrival; a good frame always follows with the next one
  } cases[] = {
      {"bad checksum: the next frame of the same arrival counts", badChecksum + kHeartBeat, {100}},
      {"length 5", Hex("0005aabb") + kHeartBeat, {}},
      {"negative length", Hex("8000") + kHeartBeat, {}},
      {"wrong marker", Hex("7fff000c") + kHeartBeat, {}},
      {"long length too small", Hex("7fff000b00000006") + kHeartBeat, {}},
      {"long length above the limit", Hex("7fff000b00800000") + kHeartBeat, {}},
      {"long length negative", Hex("7fff000bffffffff") + kHeartBeat, {}},
  };
  for (const auto& c : cases) {
    NetMessageDecoder decoder;
    decoder.Write(c.bytes);
    // After an impossible length the heartbeat behind it is lost as well, hence the empty lists; a
    // bad checksum costs only its own frame.
    EXPECT_EQ(TypesIn(decoder), c.now) << c.what;
    decoder.Write(kRegistration);
    EXPECT_EQ(TypesIn(decoder), Types{26602}) << c.what;
  }
}

TEST(NetMessage, ReadsAFrameOutOfARecord) {
  NetMessage message;
  EXPECT_TRUE(message.extractFromBytes(kRegistration));
  EXPECT_EQ(message.msgTypeID(), 26602);
  EXPECT_EQ(message.rawProto(), Hex("0801"));
  // In turn: no bytes, too few bytes, a length of 5 where 7 is the least, and a length of 255 with
  // only 9 bytes behind it.
  for (const char* bad : {"", "0007", "000567ea00080105c1015b", "00ff67ea00080105c1015b"})
    EXPECT_FALSE(message.extractFromBytes(Hex(bad))) << bad;
}

TEST(NetMessage, ReadsMessages) {
  EXPECT_TRUE(
      NetMessage::DecodeProto<FGW::LoginResponse>({}).has_value());  // how an unanswered request looks
  // FF says that more bytes of the field's tag follow, and none do.
  EXPECT_FALSE(NetMessage::DecodeProto<FGW::LoginResponse>(Hex("ff")).has_value());
}

TEST(AdlerChecksum, ContinuesAndKnowsNothing) {
  AdlerChecksum whole, parts;
  EXPECT_TRUE(whole.MakeForBuff("Wikipedia"));
  EXPECT_EQ(whole.ChecksumValue(), 0x11E60398u);
  parts.MakeForBuff("Wiki");
  // The sum so far is the starting value for the next part.
  parts.MakeForBuff("pedia", parts.ChecksumValue());
  EXPECT_EQ(parts, whole);
  EXPECT_FALSE(whole.MakeForBuff({}));
  EXPECT_EQ(whole.ToString(), "Unknown");
}

TEST(FgwPacket, RefusesDamagedPayloads) {
  FgwPacket packet;
  packet.head.set_message_id(7);
  packet.body = "body";
  const auto back = FgwPacket::Unpack(packet.Pack());
  ASSERT_TRUE(back.has_value());
  EXPECT_EQ(back->head.message_id(), 7u);
  EXPECT_EQ(back->body, "body");
  // A single byte can't hold the header's length; a length of 5 has only 3 bytes behind it; and
  // the one header byte FF isn't a message.
  for (const char* bad : {"00", "0005080708", "0001ff"}) EXPECT_FALSE(FgwPacket::Unpack(Hex(bad))) << bad;
}
