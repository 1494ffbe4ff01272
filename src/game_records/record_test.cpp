/*
 * Checks the record codec by sending filled records through pack, unpack, load, visualize and
 * construct, and by comparing bytes, sizes, error codes and dumps. AllTypes gathers the tables to
 * test and Filler makes a consistent record from any of them. Packed and Unpacked then carry the
 * bytes between a record and a buffer, both with version 0. The broad tests compare packed bytes
 * instead of fields, while the later ones fix exact layouts, so an intended change to a table must
 * be matched in the expected numbers here.
 */
#include "game_records/record.h"
#include "engine/literals.h"

#include <gtest/gtest.h>

#include <random>

#include "game_records/game_messages.h"

using namespace BrisaGameSo;

namespace {
// Starts from the seven outermost types and appends each record type that their fields or union
// members refer to, so the list grows while it is walked. A type already listed isn't added again,
// which also ends the walk when tables share types. The result is built on the first call and
// kept.
const std::vector<const RecordType*>& AllTypes() {
  static const std::vector<const RecordType*> all = [] {
    std::vector<const RecordType*> types = {&ReqMsgTV,
                                            &SoNotifyMsgTV,
                                            &GoMorePlayerInfo,
                                            &CHttpRequestMsgPara,
                                            &CSimpleHttpRequestMsgPara,
                                            &CHttpResponseMsgPara,
                                            &CSimpleHttpResponseMsgPara};
    const auto add = [&](const RecordType* type) {
      if (std::ranges::find(types, type) == types.end()) types.push_back(type);
    };
    // An index and not an iterator, because add may move the vector's storage. For the same reason
    // the pointer is copied out before the fields are walked.
    for (size_t i = 0; i < types.size(); ++i) {  // and whatever they hold
      const RecordType* const type = types[i];
      for (int f = 0; f < type->fieldCount; ++f) {
        if (type->fields[f].record) add(type->fields[f].record);
        if (const UnionType* body = type->fields[f].body)
          for (int m = 0; m < body->memberCount; ++m)
            if (body->members[m].record) add(body->members[m].record);
      }
    }
    return types;
  }();
  return all;
}

// A record of random values, with arrays filled as their counts say.
class Filler {
 public:
  explicit Filler(unsigned seed) : random_(seed) {}

  // Works in table order, which the format relies on: a count comes right before its array, so it
  // is already drawn when the array's turn comes, and the selector in the first field is there
  // before the union.
  Record Fill(const RecordType& type) {
    Record record(type);
    for (int i = 0; i < type.fieldCount; ++i) {
      const FieldType& field = type.fields[i];
      const bool counts = i + 1 < type.fieldCount && type.fields[i + 1].extent == Extent::Counted;
      const int count =
          field.extent == Extent::Counted ? int(record.Int(type.fields[i - 1].name)) : field.bound;
      // Keeps counts between 0 and 40, or the bound if that is lower, so that records stay small.
      // With a bound of 128 Below gets 41 and gives 0 to 40; with a bound of 2 it gets 3 and gives
      // 0 to 2.
      if (counts)
        record.Int(field.name) = Below(std::min(type.fields[i + 1].bound, 40) + 1);
      else
        FillField(record, field, count);
    }
    return record;
  }

 private:
  // The limit must be above zero, as it is the divisor. The result lies between 0 and limit - 1.
  int Below(int limit) { return int(random_() % unsigned(limit)); }

  void FillField(Record& record, const FieldType& field, int count) {
    const bool one = field.extent == Extent::One;
    if (field.body) return FillBody(record, field);
    if (field.record) {
      std::vector<Record> parts;
      for (int i = 0; i < count; ++i) parts.push_back(Fill(*field.record));
      record.Parts(field.name) = parts;
    } else if (field.wire == Wire::Text) {
      // The capacity includes the closing zero, so a text gets at most capacity - 1 letters: 127
      // for a capacity of 128.
      for (int i = 0; i < count; ++i)
        record.Texts(field.name) += QString(Below(field.capacity), QLatin1Char('a'));
    } else if (field.wire == Wire::Float) {
      // Quarters from 0 to 249.75, which a float holds exactly.
      record.Float(field.name) = float(Below(1000)) / 4;
    } else if (one) {
      // The value may be wider than the field on the wire. That is why the round trip is judged by
      // packing again and not by comparing the integers.
      record.Int(field.name) = int64_t(random_());
    } else if (field.wire == Wire::Int32) {
      for (int i = 0; i < count; ++i) record.Ints(field.name).push_back(int32_t(random_()));
    } else {
      for (int i = 0; i < count; ++i) record.Bytes(field.name) += char(random_());
    }
  }

  // Draws a member and writes its selector over the random number that Fill had put in the first
  // field. Selector and body have to agree, since pack looks the body up by that field. A member
  // without a record type is a plain number and needs no select.
  void FillBody(Record& record, const FieldType& field) {
    const UnionType::Member& member = field.body->members[size_t(Below(field.body->memberCount))];
    record.Int(record.Type().fields[0].name) = member.selector;
    if (member.record)
      *record.Union(field.name).select(member.selector) = Fill(*member.record);
    else
      record.Union(field.name).Number() = int32_t(random_());
  }

  std::mt19937 random_;
};

// Returns the bytes written so far even if pack fails, which the tests of counts and unions use to
// see where it stopped. A caller that expects a failure passes `error`; without it, any failure
// fails the test.
QByteArray Packed(const Record& record, ErrorType* error = nullptr) {
  QByteArray bytes(100'000, '\0');
  PdxWriteBuf to({bytes.data(), size_t(bytes.size())});
  const ErrorType result = record.pack(to, 0);
  if (error)
    *error = result;
  else
    EXPECT_EQ(result, PDX_NO_ERROR) << record.Type().name;
  return bytes.first(to.getUsedSize());
}

// `used` is set after a failure too, and then tells how far reading got.
ErrorType Unpacked(Record& record, const QByteArray& bytes, int* used = nullptr) {
  PdxReadBuf from({bytes.data(), size_t(bytes.size())});
  const ErrorType error = record.unpack(from, 0);
  if (used) *used = from.getUsedSize();
  return error;
}

QByteArray Hex(const char* digits) {
  return QByteArray::fromHex(digits);
}
}  // namespace

TEST(GameRecords, EveryRecordSurvivesTheWireAndEveryTruncation) {
  // The number of types reachable from the seven roots. It changes when a table gains or loses a
  // type that nothing else refers to.
  EXPECT_EQ(AllTypes().size(), 58u);
  for (const RecordType* type : AllTypes()) {
    for (unsigned seed = 1; seed <= 25; ++seed) {
      const QByteArray bytes = Packed(Filler(seed).Fill(*type));
      Record back(*type);
      int used = 0;
      ASSERT_EQ(Unpacked(back, bytes, &used), PDX_NO_ERROR) << type->name << " seed " << seed;
      ASSERT_EQ(used, bytes.size());
      ASSERT_EQ(Packed(back), bytes) << type->name << " seed " << seed;
      QString dump;
      EXPECT_EQ(back.visualize(dump, 0, QLatin1Char('\n')), PDX_NO_ERROR);

      // Tries every length for records under 800 bytes and spreads the cuts evenly in longer ones:
      // 1,200 bytes give a step of 3 and 400 cuts. Each proper prefix must fail, because unpack
      // needs the record to its last byte.
      const int step = std::max(1, int(bytes.size()) / 400);
      for (int length = 0; length < bytes.size(); length += step) {
        // A copy of just that length, so that the sanitiser sees any read beyond it.
        const std::vector<char> cut(bytes.begin(), bytes.begin() + length);
        Record broken(*type);
        PdxReadBuf from(cut);
        ASSERT_LT(broken.unpack(from, 0), 0) << type->name << " cut at " << length;
      }
    }
  }
}

// Overwrites up to three bytes of a valid message, so counts, lengths and selectors may become
// nonsense. Either outcome of unpack is fine, but it must not claim more bytes than there are, and
// the half-read record must still survive a dump. The fixed seeds make a failure repeatable.
TEST(GameRecords, AnyBytesEndInARecordOrAnErrorCode) {
  std::mt19937 random(7);
  for (int i = 0; i < 4'000; ++i) {
    QByteArray bytes = Packed(Filler(unsigned(i)).Fill(i % 2 ? SoNotifyMsgTV : ReqMsgTV));
    for (int flips = 0; flips < 3; ++flips) bytes[int(random() % unsigned(bytes.size()))] = char(random());
    Record record(i % 2 ? SoNotifyMsgTV : ReqMsgTV);
    int used = 0;
    const ErrorType error = Unpacked(record, bytes, &used);
    EXPECT_LE(error, 0);
    EXPECT_LE(used, bytes.size());
    QString dump;
    record.visualize(dump, 0, QLatin1Char('\n'));
  }
}

// Pins the wire format itself, which a round trip can't do, as pack and unpack could be wrong in
// the same way. Numbers are big-endian: 6.5f travels as 40d00000. A text is preceded by its length
// with the closing zero, so "ab" becomes 00000003 616200.
TEST(GameRecords, GoldenBytes) {
  Record sync(ReqMsgTV);
  sync.Int("iType") = CMD_REQUEST_SYNGAMESTATUS;
  sync.Union("stValue").select(CMD_REQUEST_SYNGAMESTATUS)->Int("iSynType") = 1;
  EXPECT_EQ(Packed(sync), Hex("00000064 00000000 00000000000000000000 00000001 0000"));

  Record resign(SoNotifyMsgTV);
  resign.Int("iType") = CMD_NOTIFY_RESIGN;
  Record& body = *resign.Union("stValue").select(CMD_NOTIFY_RESIGN);
  body.Part("stCheckSyn").Int("iSynSeqID") = 5;
  body.Int("iSeatID") = 1;
  EXPECT_EQ(Packed(resign), Hex("00000008 00000000 0000 00000005 00000000 00000001 0000"));

  Record ruling(TCMD_REQUEST_ADMIN_JUDGE);
  ruling.Float("fPoint") = 6.5f;
  ruling.Bytes("szRoundID") = QByteArray(80, 'r');  // only the first 64 travel
  EXPECT_EQ(Packed(ruling), Hex("0000 40d00000") + QByteArray(64, 'r') + Hex("0000"));

  Record voice(TCMD_NOTIFY_ECHORA_VOICE_INFO);
  voice.Int("ullRoomid") = -1;
  voice.Int("nAccess_ip_count") = 1;
  voice.Texts("aszAccess_ip_list") = {u"ab"_s};
  EXPECT_EQ(Packed(voice), Hex("ffffffffffffffff") + QByteArray(20, '\0') + Hex("0001 00000003 616200 0000"));
}

// A new record has counts of zero, so only scalars, fixed arrays and the counts themselves take
// space. For TCMD_NOTIFY_ECHORA_VOICE_INFO that is 8 bytes of room number, 20 more, a count of 2
// and a last 2, together 32.
TEST(GameRecords, BodiesWithoutOptionalPartsHaveTheirFixedSizes) {
  const std::pair<const RecordType*, int> sizes[] = {{&TCMD_REQUEST_MAKECURRULE, 46},
                                                     {&TCMD_REQUEST_PLAYING, 15},
                                                     {&TCMD_REQUEST_COUNTING, 16},
                                                     {&TCMD_NOTIFY_SYNSITGAMEINFO, 12},
                                                     {&TCMD_NOTIFY_TAKEBACK, 34},
                                                     {&TCMD_NOTIFY_DRAW, 30},
                                                     {&TCMD_NOTIFY_SKIPONEROUND, 20},
                                                     {&TCMD_NOTIFY_COUNTING, 46},
                                                     {&TCMD_NOTIFY_AI_JUDGE, 42},
                                                     {&TCMD_NOTIFY_ECHORA_VOICE_INFO, 32},
                                                     {&TCMD_NOTIFY_FRIEND_RULE, 64},
                                                     {&TCMD_NOTIFY_PLAYING, 45},
                                                     {&TCMD_NOTIFY_SYNGAMESTATUS, 76},
                                                     {&GOChessStatus, 28},
                                                     {&PLAYERGAMETIME, 14},
                                                     {&TBroadcastPlayerInfo, 34},
                                                     {&GOPlayerInfo, 26},
                                                     {&TPlayerWinLoseData, 28},
                                                     {&MakeRulesOptions, 16},
                                                     {&CHttpRequestMsgPara, 16},
                                                     {&CSimpleHttpRequestMsgPara, 12},
                                                     {&CHttpResponseMsgPara, 12}};
  for (const auto& [type, size] : sizes) EXPECT_EQ(Packed(Record(*type)).size(), size) << type->name;
}

// Every counted array refuses a negative count, one above its bound and, on packing, more than it holds.
TEST(GameRecords, CountsAreCheckedBothWays) {
  for (const RecordType* type : AllTypes()) {
    for (int i = 1; i < type->fieldCount; ++i) {
      const FieldType& field = type->fields[i];
      if (field.extent != Extent::Counted) continue;
      const std::pair<int, ErrorType> cases[] = {{-1, PDX_ERR_MINUS_REFER_VALUE},
                                                 {field.bound + 1, PDX_ERR_REFER_SURPASS_COUNT},
                                                 {field.bound, PDX_ERR_VAR_ARRAY_CONFLICT}};
      for (const auto& [count, expected] : cases) {
        Record record = Filler(3).Fill(*type);
        ErrorType error;
        // Empties this array and the later ones, so that no other array can fail first and
        // `before` is the size without their elements.
        for (int later = i; later < type->fieldCount; ++later)
          if (type->fields[later].extent == Extent::Counted) record.Int(type->fields[later - 1].name) = 0;
        const int before = Packed(record).size();
        record.Int(type->fields[i - 1].name) = count;
        if (field.record)
          record.Parts(field.name).clear();
        else if (field.wire == Wire::Text)
          record.Texts(field.name).clear();
        else if (field.wire == Wire::Int32)
          record.Ints(field.name).clear();
        else
          record.Bytes(field.name).clear();
        // Pack stops at the array, but the bad count is already written, so unpack meets the same
        // count and must refuse it with the same code. A count equal to the bound is legal in
        // itself; there unpack only finds the elements missing.
        const QByteArray upToTheCount = Packed(record, &error);
        EXPECT_EQ(error, expected) << type->name << "." << field.name << " " << count;
        EXPECT_LE(upToTheCount.size(), before);
        Record back(*type);
        EXPECT_EQ(Unpacked(back, upToTheCount), count == field.bound ? PDX_ERR_SHORT_BUF_FOR_READ : expected)
            << type->name << "." << field.name << " " << count;
      }
    }
  }
}

TEST(GameRecords, UnitsSayHowLongTheyAre) {
  struct Case {
    const char* bytes;
    ErrorType error;
    int used;
    int number;  // the member stays 77 when nothing is read
  };
  // Each row is a two-byte key, a two-byte length and the value. The length decides where the unit
  // ends: in the third row it is 6, the number takes 4 bytes, the other 2 are skipped and 4 + 6 =
  // 10 are used. When the value can't be read, `used` stays at 4, just behind the length.
  const Case cases[] = {
      {"0008 0004 00000005", PDX_NO_ERROR, 8, 5},
      {"0003 0006 010203040506 ffff", PDX_NO_ERROR, 10, 77},      // a key without a value of ours
      {"0008 0006 00000005 0102", PDX_NO_ERROR, 10, 5},           // longer than ours
      {"0008 0002 0000", PDX_ERR_SHORT_BUF_FOR_READ, 4, 77},      // ends within the number
      {"0008 0000", PDX_NO_ERROR, 4, 77},                         // no value at all
      {"0008 0009 00000005", PDX_ERR_SHORT_BUF_FOR_READ, 4, 77},  // runs past the end
      {"0003 8001 00", PDX_ERR_SHORT_BUF_FOR_READ, 4, 77},        // the length has no sign
  };
  for (const Case& c : cases) {
    Record unit(TSOTLVUNIT);
    unit.Union("stValue").Number() = 77;
    int used = 0;
    EXPECT_EQ(Unpacked(unit, Hex(c.bytes), &used), c.error) << c.bytes;
    EXPECT_EQ(used, c.used) << c.bytes;
    EXPECT_EQ(unit.Union("stValue").Number(), c.number) << c.bytes;
  }
}

TEST(GameRecords, TextsOfTheWireAreChecked) {
  const auto error = [](const QByteArray& address) {
    Record voice(TCMD_NOTIFY_ECHORA_VOICE_INFO);
    // The 28 zeros fill the fields before the count, the count of 1 announces one address, and the
    // last two bytes fill the field after it. Only the address can therefore cause an error.
    return Unpacked(voice, QByteArray(28, '\0') + Hex("0001") + address + QByteArray(2, '\0'));
  };
  EXPECT_EQ(error(Hex("00000080") + QByteArray(127, 'a') + '\0'), PDX_NO_ERROR);
  EXPECT_EQ(error(Hex("00000081") + QByteArray(128, 'a') + '\0'), PDX_ERR_STR_LEN_TOO_BIG);
  // A huge length is reported as missing bytes, not as too big a text, so the check against the
  // buffer comes before the one against the capacity.
  EXPECT_EQ(error(Hex("80000000 6100")), PDX_ERR_SHORT_BUF_FOR_READ);
  EXPECT_EQ(error(Hex("00000000")), PDX_ERR_STR_LEN_TOO_SMALL);
  EXPECT_EQ(error(Hex("00000002 6161")), PDX_ERR_STR_LEN_CONFLICT);

  Record voice(TCMD_NOTIFY_ECHORA_VOICE_INFO);
  voice.Int("nAccess_ip_count") = 1;
  voice.Texts("aszAccess_ip_list") = {QString(128, QLatin1Char('a'))};
  ErrorType packed;
  Packed(voice, &packed);
  EXPECT_EQ(packed, PDX_ERR_STR_LEN_CONFLICT);
}

TEST(GameRecords, UnionsHoldOneBody) {
  RecordUnion body(UZGReqMsgTVValue);
  Record* move = body.select(CMD_REQUEST_PLAYING);
  move->Part("stStone").Int("bColor") = 1;
  EXPECT_EQ(body.select(CMD_REQUEST_PLAYING)->Part("stStone").Int("bColor"), 1);
  EXPECT_EQ(&body.select(CMD_REQUEST_TAKEBACK)->Type(), &TCMD_REQUEST_TAKEBACK);
  // Selecting another member has replaced the first body, so `move` must not be used from here on.
  // A selector without a member gives null.
  EXPECT_EQ(body.select(57), nullptr);

  Record request(ReqMsgTV);
  ErrorType error;
  request.Int("iType") = CMD_REQUEST_RESIGN;  // but no body
  // The 8 bytes are the selector and iEno, written before the missing body is noticed. Below,
  // selector 57 has no member at all, so the same 8 bytes are a complete message.
  EXPECT_EQ(Packed(request, &error).size(), 8);
  EXPECT_EQ(error, PDX_ERR_UNION_SELECTE_FIELD_IS_NULL);
  request.Int("iType") = 57;
  EXPECT_EQ(Packed(request).size(), 8);
}

// Starts from filled records, so that a default can only come from construct and not from a new
// record. A union gets the body that belongs to the selector's own default, here 0.
TEST(GameRecords, ConstructSetsTheDefaults) {
  Record rule = Filler(5).Fill(TCMD_NOTIFY_MAKECURRULE);
  rule.construct();
  EXPECT_EQ(rule.Int("iReqSeatID"), -1);
  EXPECT_EQ(rule.Int("iAckSeatID"), 0);
  EXPECT_EQ(rule.Int("iTimeOut"), -1);
  EXPECT_EQ(rule.Ints("LeftTimes"), (std::vector<int32_t>{-1, -1}));
  for (const RecordType* type : {&TCMD_NOTIFY_PLAYING, &TCMD_NOTIFY_COUNTING}) {
    Record record = Filler(5).Fill(*type);
    record.construct();
    EXPECT_EQ(record.Int("iResultID"), 1);
    EXPECT_EQ(record.Int("nTLVNum"), 0);
  }
  Record notify = Filler(5).Fill(SoNotifyMsgTV);
  notify.construct();
  EXPECT_EQ(notify.Int("iType"), 0);
  EXPECT_EQ(&notify.Union("stValue").Body()->Type(), &TCMD_DEFAULT);

  Record draw = Filler(5).Fill(TCMD_NOTIFY_DRAW);  // has none
  const QByteArray before = Packed(draw);
  draw.construct();
  EXPECT_EQ(Packed(draw), before);
}

TEST(GameRecords, LoadTakesArraysAtTheirFullSize) {
  for (const auto& [type, size] :
       {std::pair(&CHttpRequestMsgPara, 21'840), std::pair(&CSimpleHttpRequestMsgPara, 24'588),
        std::pair(&CHttpResponseMsgPara, 20'492)}) {
    // Bytes of one make the counts nonzero, yet the size used must be that of the full arrays,
    // whatever the counts say.
    std::vector<char> image(size_t(size), '\1');
    Record record(*type);
    int used = 0;
    EXPECT_EQ(record.load(image, size, used, 0), PDX_NO_ERROR);
    EXPECT_EQ(used, size);
    EXPECT_EQ(record.load(image, size - 1, used, 0), PDX_ERR_SHORT_BUF_FOR_READ);
  }
  const char image[] = {2, 1, 0, 0, 0, 0, 0, 0, 0, 0};
  Record check(CheckSyn);
  int used = 0;
  EXPECT_EQ(check.load(image, sizeof image, used, 0), PDX_NO_ERROR);
  EXPECT_EQ(check.Int("nSynStatus"), 0x0102);
}

TEST(GameRecords, ArrayFormsCheckTheArray) {
  std::vector<char> array(64);
  Record resign(TCMD_REQUEST_RESIGN);
  int used = -7;
  EXPECT_EQ(resign.pack(array, 65, used, 0), PDX_ERR_INVALID_BUFFER_PARAMETER);
  EXPECT_EQ(resign.pack({}, 0, used, 0), PDX_ERR_INVALID_BUFFER_PARAMETER);
  EXPECT_EQ(resign.pack(array, 11, used, 0), PDX_ERR_SHORT_BUF_FOR_WRITE);
  // A failed pack leaves `used` alone, whereas a failed unpack sets it: with 11 of 12 bytes it
  // stops at 10, before the last two-byte field.
  EXPECT_EQ(used, -7);
  EXPECT_EQ(resign.pack(array, 12, used, 7), PDX_NO_ERROR);
  EXPECT_EQ(used, 12);
  EXPECT_EQ(resign.unpack(array, 11, used, 0), PDX_ERR_SHORT_BUF_FOR_READ);
  EXPECT_EQ(used, 10);
  EXPECT_EQ(resign.getSizeInfo(array, 12), PDX_ERR_HAVE_NOT_SET_SIZEINFO);
}

TEST(GameRecords, DumpNamesEveryFieldButTheKey) {
  Record key(ReqMsgTV);
  key.Int("iType") = CMD_REQUEST_BASEINFO;
  Record& body = *key.Union("stValue").select(CMD_REQUEST_BASEINFO);
  body.Int("iWebSkeyLen") = 3;
  body.Bytes("szWebSkey") = "abc";
  body.Int("nTLVNum") = 1;
  body.Parts("astTLVInfo") = {Record(TSOTLVUNIT)};
  body.Parts("astTLVInfo")[0].Int("nType") = EM_TLV_GAME_START_TIME;
  QString dump;
  EXPECT_EQ(key.visualize(dump, 0, QLatin1Char('\n')), PDX_NO_ERROR);
  // The key's length is shown but its bytes are not. nLen prints as 0 because a dump shows the
  // stored field, not the length that the value would have on the wire.
  EXPECT_EQ(dump,
            u"[iType]: 11\n[iEno]: 0\n[stValue]\n"
            "    [iWebSkeyLen]: 3\n    [nTLVNum]: 1\n    [astTLVInfo][0]\n"
            "        [nType]: 8\n        [nLen]: 0\n        [stValue]\n"
            "            [iGameStartTime]: 0\n"_s);

  Record player(TBroadcastPlayerInfo);
  player.Int("nNickLen") = 2;
  player.Bytes("szNick") = "\xc8\x01";
  // An indent of -1 gives no leading spaces. `dump` still holds the text from above, so this also
  // checks that visualize replaces it.
  EXPECT_EQ(player.visualize(dump, -1, QLatin1Char(';')), PDX_NO_ERROR);
  EXPECT_TRUE(dump.startsWith(u"[nNickLen]: 2;[szNick][0:2]: 0xc80x01;[nAlbumLen]: 0;"_s))
      << dump.toStdString();
}

TEST(PdxCodec, LinesOfADump) {
  PdxVisualBuf dump;
  PdxBufUtil::printVariable(dump, 1, u';', "[a]", u"{0:d}", int64_t(7));
  PdxBufUtil::printVariable(dump, 0, u';', "[b]", 2, u"{0:d}", int64_t(8));
  PdxBufUtil::printString(dump, 1, u';', "[c]", QString::fromUtf8("text\0more", 9));
  PdxBufUtil::printString(dump, 1, u';', "[d]", 3, "text");
  EXPECT_EQ(dump.getVisualBuf(), "    [a]: 7;[b][2]: 8;[c]: text;[d][3]: text;");
}

TEST(PdxCodec, ScalarsAndTexts) {
  std::vector<char> space(16);
  PdxWriteBuf to(space);
  EXPECT_EQ(to.writeInt16(258), 0);
  EXPECT_EQ(to.writeInt32(-2), 0);
  EXPECT_EQ(to.writeFloat(1.0f), 0);
  QString text = u"ab"_s + QChar(0) + u"cd"_s;
  // The text is cut at its inner zero in the caller's own string, even though the write then
  // fails: "ab" doesn't fit a limit of 1.
  EXPECT_EQ(to.writeCString(text, 1), PDX_ERR_STR_LEN_CONFLICT);
  EXPECT_EQ(text, u"ab"_s);
  EXPECT_EQ(to.writeCString(text, 4), 0);
  // 12 of the 16 bytes are taken, so eight more don't fit. This and the next failures must leave
  // the used size at 12.
  EXPECT_EQ(to.writeInt64(1), PDX_ERR_SHORT_BUF_FOR_WRITE);
  EXPECT_EQ(to.writeUInt16(0xffff, 15), PDX_ERR_SHORT_BUF_FOR_WRITE);
  EXPECT_EQ(to.writeUInt16(0xffff, -1), PDX_ERR_SHORT_BUF_FOR_WRITE);
  EXPECT_EQ(to.reserve(-1), PDX_ERR_SHORT_BUF_FOR_WRITE);
  EXPECT_EQ(QByteArray(space.data(), to.getUsedSize()), Hex("0102 fffffffe 3f800000 6162"));

  PdxReadBuf from(to);
  EXPECT_EQ(from.getTotalSize(), 12);
  from.disableEndian();
  int32_t number = 0;
  EXPECT_EQ(from.readInt32(number), 0);
  // Without the byte swap the first four bytes, 01 02 ff ff, are read lowest first. They straddle
  // the two numbers written above.
  EXPECT_EQ(number, int32_t(0xffff0201));
  EXPECT_EQ(from.skipForward(8), 0);
  EXPECT_EQ(from.skipForward(1), PDX_ERR_SHORT_BUF_FOR_READ);
  EXPECT_EQ(PdxReadBuf().readInt32(number), PDX_ERR_ARG_IS_NULL);

  EXPECT_STREQ(PdxError::getErrorString(-2), "available data in buffer is not enough");
  EXPECT_STREQ(PdxError::getErrorString(-36), "no error");
  PdxVisualBuf dump;
  EXPECT_EQ(dump.sprintf(u"{1}", {int64_t(1)}), PDX_ERR_INVALID_FORMAT);
  EXPECT_EQ(dump.sprintf(u"{0", {int64_t(1)}), PDX_ERR_INVALID_FORMAT);
}
