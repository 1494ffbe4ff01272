/*
 * Checks the byte layout of the native records and the adapter's path from request to
 * notification. The NativeRecords tests work on records alone. The Adapter tests send a record
 * through OnNEXAMessage, pump UpdateFrame, and then look at what the callback has put into the
 * shared list of ids and copied bytes. NexaStandIn plays the other side, with web calls answered
 * either by a function in the test or by a local server.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTcpServer>
#include <QTcpSocket>

#include <thread>

#include "engine/literals.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_records.h"
#include "platform/adapter/nexa_stand_in.h"

using namespace NEXAMessage;

namespace {
// The expected shape of one record: its size in bytes and the start of its fields, in declaration
// order. Fields are packed: T2UMsgChangeMoney has eight-byte fields at 10 and 18 and ends at 26,
// with no padding to a multiple of eight. A field added to a record needs its offset here, and
// moves those of the fields after it.
struct Layout {
  const NativeType* type;
  int size;
  std::vector<int> offsets;
};
// Every record as the adapter's side lays it out: its size, and where each field starts.
const Layout kLayouts[] = {
    // clang-format off
    {&SceneOnlineNodeEx, 84, {0, 4, 8, 12, 16, 20, 24}},
    {&T2UMsgReloginInfo, 1174, {0, 4, 8, 9, 11, 1035, 1036, 1038, 1166, 1170}},
    {&MsgGoodsBuyResult, 8, {0, 4}},
    {&MsgGoodsBuy, 12, {0, 4, 8}},
    {&MsgMyItem, 20, {0, 4, 8, 12}},
    {&MsgChestinf, 12, {0, 4, 8}},
    {&MsgQueryChessIDInfo, 16, {0, 8, 12}},
    {&MsgQueryChessPlayer, 56, {0, 4, 8, 12, 16, 20, 52}},
    {&MsgQueryChessTitle, 292, {0, 8, 12, 16, 20, 24, 28, 32, 36, 148, 152, 156, 160, 288}},
    {&MsgQueryFavoriteChess, 36, {0, 8, 12, 16, 20}},
    {&TShowKey, 28, {0, 4, 8, 12, 16, 20, 24}},
    {&TShowSrc, 28, {0, 4, 8, 12, 16, 20}},
    {&TPlayerInfo, 370, {0, 2, 34, 36, 292, 296, 300, 304, 308, 312, 316, 320, 322, 354, 358, 362, 366}},
    {&TShowConfig, 4070, {0, 28, 56, 58, 314, 316, 4016, 4020, 4024, 4028, 4032, 4036, 4038}},
    {&TShowInfo, 4132, {0, 4070, 4074, 4078, 4082, 4086, 4090, 4094, 4098, 4100}},
    {&TFetchResult, 123976, {0, 4, 8, 12, 123972}},
    {&TShowFragment, 8194, {0, 2}},
    {&ZGVoiceRoomStatus, 1032, {0, 4, 8}},
    {&MsgUIData, 612, {0, 4, 104, 204, 304, 308, 408, 412}},
    {&TDonnerInfo, 8, {0, 4}},
    {&TRankInfoExt, 600, {0, 4, 8, 12, 16, 20, 22, 62, 84, 86, 342, 344}},
    {&TFriendInfo, 382, {0, 4, 8, 12, 14, 54, 56, 120, 122, 378}},
    {&TRankExtInfo, 142, {0, 4, 8, 12, 14}},
    {&TUsrBaseInfo_Ex, 64, {0, 4, 8, 12, 16, 18}},
    {&TDateInfo_Ex, 64, {0, 2, 32, 34}},
    {&TDateSvrInfo_Ex, 16, {0, 4, 8, 12}},
    {&TPlayerDataExt_Ex, 524, {0, 4, 8, 12, 34, 36, 268, 270}},
    {&TDateExt, 16856, {0, 64, 80, 84, 88}},
    {&DetailInfo, 1160, {0, 4, 132, 136}},
    {&RequestInfo, 1172, {0, 4, 8, 12}},
    {&TSingleMirrorElementInfo, 5, {0, 4}},
    {&TSingleMirrorAllElementInfo, 85, {0, 4, 5}},
    {&U2TMsgCommon, 4, {0}},
    {&T2UMsgReadyMessage, 4, {0}},
    {&U2TMsgInitialize, 8, {0, 4}},
    {&U2TMsgSetLoginInfo, 1712, {0, 4, 5, 7, 39, 43, 44, 173, 1198, 1327, 1456}},
    {&U2TMsgCtLogin, 44, {0, 4, 24}},
    {&U2TMsgRefreshNEXALoginToken, 1543, {0, 4, 1029, 1158, 1287}},
    {&U2TMsgDownloadCfgReq, 137, {0, 4, 8}},
    {&U2TMsgGameMessage, 1032, {0, 4, 8}},
    {&U2TMsgSDKLogMessage, 1288, {0, 4, 8, 1032}},
    {&U2TMsgCGIReq, 2064, {0, 4, 8, 12, 1036, 2060}},
    {&ApiroSuport, 2584, {0, 4, 8, 12, 20, 2068, 2580}},
    {&U2TMsgSendFeedBackReq, 1288, {0, 4, 8, 1032, 1160}},
    {&U2TMsgLeaveBroadcastPara, 74, {0, 4, 8, 10, 42, 70}},
    {&U2TMsgMailNum, 16, {0, 4, 8, 12}},
    {&U2TMsgMessageInfo, 20, {0, 4, 8, 12, 16}},
    {&U2TMsgMailChange, 8, {0, 4}},
    {&U2TMsgTransToClientMsg, 20760, {0, 4, 6, 262, 266, 270, 274, 278, 280}},
    {&U2TUploadRegisterUserName, 132, {0, 4}},
    {&U2T_ReportMsg, 152, {0, 4, 8, 12, 16, 20, 24}},
    {&T2UMsgGameLoginSuccess, 268, {0, 4, 8, 12, 140}},
    {&T2UMsgLoginNEXAFailed, 4, {0}},
    {&T2UMsgSetLoginInfo, 516, {0, 4}},
    {&T2UMsgSelfInfo, 321, {0, 1, 65}},
    {&T2UMsgEnterRoomSuccess, 4, {0}},
    {&T2UMsgEnterRoomFail, 522, {0, 4, 8, 10}},
    {&T2UMsgRoomLockedInfo, 12, {0, 4, 8, 10}},
    {&TCMD_ResponseSitDownHGPara, 18, {0, 4, 6, 8, 10, 12, 14, 16}},
    {&T2UNetworkChanged, 8, {0, 4}},
    {&T2UMsgLeaveRoom, 520, {0, 4, 8}},
    {&FriendRoomInfo, 8, {0, 4}},
    {&T2UMsgGetVersion, 36, {0, 32}},
    {&T2UMsgGameOnlineNum, 1688, {0, 4, 8}},
    {&T2UMsgDownloadCfg, 136, {0, 4, 8}},
    {&T2UMsgPunish, 284, {0, 4, 8, 12, 16, 20, 24, 280}},
    {&T2UMsgNetworkPingtime, 8, {0, 4}},
    {&T2UMsgQueryDateInfo, 4, {0}},
    {&T2UMsgUserReady, 4, {0}},
    {&T2UMsgChangeMoney, 26, {0, 4, 6, 8, 10, 18}},
    {&T2UMsgLogoutMainsvr, 4, {0}},
    {&T2UMsgUserOffLine, 4, {0}},
    {&T2UMsgUserRelogin, 4, {0}},
    {&T2UMsgOtherError, 8, {0, 4}},
    {&T2UMsgGameMessage, 4100, {0, 4}},
    {&T2UMsgChatMessage, 1108, {0, 2, 4, 8, 12, 14, 16, 18, 1042, 1044}},
    {&T2UMsgJudgement, 796, {0, 4, 8, 12, 16, 20, 24, 26, 538, 540}},
    {&T2UMsgAIServerInit, 20, {0, 4, 8, 12, 16}},
    {&T2UMsgAIPlayerMove, 40, {0, 4, 8, 12, 16, 17, 18, 19, 20, 24, 28, 32, 36}},
    {&T2UMsgAISetGameInfo, 20, {0, 4, 8, 12, 16}},
    {&T2UMsgClientExe, 1182, {0, 4, 8}},
    {&T2URSP_ChatMsg, 4, {0}},
    {&T2UMsgNotifyCallPlayer, 1028, {0, 2, 4}},
    {&TCMD_RspQueryDateByDateStr, 18, {0, 2, 4, 8, 12, 14}},
    {&T2UMsgGoodsBuyRsp, 3148, {0, 4, 8, 72, 76}},
    {&T2UMsgMyItemRsp, 5132, {0, 4, 8, 12}},
    {&T2UMsgOpenChestRsp, 5328, {0, 4, 8, 12, 204, 208}},
    {&T2UMsgUpdateFitonitemRsp, 136, {0, 4, 8}},
    {&T2UMsgQueryPlayerChess, 30954, {0, 4, 8, 12, 16, 20, 1620, 1624, 30824, 30826}},
    {&T2UMsgQueryFavoriteChess, 36558, {0, 4, 6, 134, 138, 142, 146, 150, 154, 7354, 7358}},
    {&T2UMsgAddFavoriteChess, 134, {0, 4, 6}},
    {&T2UMsgCancelFavoriteChess, 134, {0, 4, 6}},
    {&T2UMsgBroadcastList, 991858, {0, 2, 34, 38, 42, 46, 991854}},
    {&T2UMsgBroadcastDataPara, 837066, {0, 2, 34, 38, 66, 70, 74, 819474, 819478, 819482, 819486, 819514,
     819518, 819522, 836034}},
    {&T2UMsgNotifyBroadcastDataPara, 819436, {0, 28, 32, 36}},
    {&T2UMsgBroadcastTalkPara, 202, {0, 2, 34, 38, 42, 170, 198}},
    {&T2UMsgNotifyBroadcastTalkPara, 1440, {0, 28, 398, 402, 406, 410, 412, 1436}},
    {&T2UMsgFetchShowInfoPara, 370, {0, 4, 32, 36, 40, 44, 300, 304, 306, 338, 342}},
    {&T2UMsgNotifyTransparentData, 1062, {0, 4, 32, 36, 38}},
    {&T2UMsgRspGetString, 264, {0, 4, 8}},
    {&T2UMsgCGIRsp, 102412, {0, 4, 8, 12}},
    {&T2UMsgSearchBroadcast, 124038, {0, 4, 8, 12, 16, 20, 36, 40, 124000, 124004, 124006}},
    {&T2UMsgSendFeedBack, 4, {0}},
    {&T2UMsgHomePageBroadcastList, 124018, {0, 4, 8, 12, 16, 123976, 123980, 123984, 123986}},
    {&T2UNotify_Broadcast_KickOut, 268, {0, 4, 8, 12}},
    {&T2UMsgMailNum, 8, {0, 4}},
    {&T2UMsgMessageInfo, 61204, {0, 4}},
    {&T2UMsgMessageChange, 4, {0}},
    {&T2UMsgGiveDonnerPara, 764, {0, 2, 4, 260, 264, 268, 272, 276, 280, 760}},
    {&T2UMsgRelationRank, 36300, {0, 2, 4, 260, 264, 268, 272, 276, 280, 284, 288, 292, 296, 36296}},
    {&T2UMsgFetchRelationChain, 191442, {0, 2, 4, 36, 40, 44, 46, 48, 191430, 191434, 191438}},
    {&T2UMsgRelationRankExtInfo, 14216, {0, 2, 6, 14, 16}},
    {&T2UMsgFetchDateList, 539466, {0, 2, 66, 70, 74}},
    {&T2UMsgOperateFriend, 52, {0, 4, 20, 24, 28, 32, 36, 40, 44, 48}},
    {&T2UMsgFetchFriendRequest, 23480, {0, 4, 20, 24, 28, 32, 36, 40}},
    {&T2UMsgFriendOperateSwitch, 36, {0, 4, 20, 24, 28, 32}},
    {&T2UMsgNotifyFriendMsg, 2208, {0, 4, 8, 12, 16, 20, 148, 152, 1176, 1180, 1184}},
    {&T2UMsgTransToClientMsg, 264, {0, 2, 4, 260}},
    {&T2UMsgNotifyTransToClientMsg, 20756, {0, 2, 258, 262, 266, 270, 274, 276}},
    {&T2UMsgQuerySingleMirror, 85331, {0, 2, 258, 262, 263, 327, 331}},
    {&T2UMsgRSA, 2048, {0, 1024}},
    {&NEXA_RSP_COMMON_DATA, 1036, {0, 4, 8, 12}},
    {&T2UMsgRspFetchVoiceRoomDataPara, 30790, {0, 4, 32, 36, 30756, 30758}},
    {&T2UMsgNotifyVoiceRoomStatus, 1060, {0, 28}},
    {&T2UMsgNotifyVoiceRoomData, 30752, {0, 28, 32}},
    {&T2UMsgPersonInfo, 2423, {0, 4, 12, 140, 1164, 2188, 2192, 2196, 2200, 2204, 2208, 2210, 2338, 2346,
     2348, 2412, 2413, 2414, 2415, 2419}},
    // clang-format on
};

class Adapter : public testing::Test {
 protected:
  // The list is static and outlives a test, so it is emptied before the callback is installed.
  void SetUp() override {
    received.clear();
    InitCallBackFunc([](int length, int id, const void* record) {
      // The bytes are copied at once, so the tests can read them later without relying on the
      // record's memory after the callback has returned.
      received.emplace_back(id, QByteArray(static_cast<const char*>(record), length));
    });
  }
  // A web exchange set by a test captures that test's locals by reference, so it mustn't be called
  // once the test is over.
  void TearDown() override { NexaStandIn::Reset(); }

  // Asks, pumps until everything has come and reads the first notification as a record of the type.
  static NativeRecord Ask(const NativeRecord& request, const NativeType& reply) {
    EXPECT_EQ(OnNEXAMessage(request), 0);
    // Answers must come from UpdateFrame, not from inside the call. The check also means that the
    // list has to be empty beforehand, so a test that asks twice clears it in between.
    EXPECT_TRUE(received.empty()) << "answered within the call";
    for (int frame = 0; frame < 3; ++frame) UpdateFrame();
    // Ask returns a value, so it can't use the ASSERT macros. The comma reports the failure and
    // then yields a blank record, which keeps the next line from indexing an empty list.
    if (received.empty()) return ADD_FAILURE() << "no answer", NativeRecord(reply);
    return *NativeRecord::Read(reply, received[0].second.constData(), int(received[0].second.size()));
  }
  // Static because the callback captures nothing and couldn't reach a member of the fixture
  // object. It has no lock, so the callback must run on the thread that reads it.
  inline static std::vector<std::pair<int, QByteArray>> received;
};
}  // namespace

TEST(NativeRecords, HaveTheirLayouts) {
  for (const auto& [type, size, offsets] : kLayouts) {
    EXPECT_EQ(type->size, size) << type->name;
    // Stops the test on a mismatch, since the loop below uses the field count to index the
    // offsets.
    ASSERT_EQ(type->fieldCount, int(offsets.size())) << type->name;
    for (int i = 0; i < type->fieldCount; ++i)
      EXPECT_EQ(type->fields[i].offset, offsets[i]) << type->name << "." << type->fields[i].name;
  }
}

// Fills whole records with one byte value, so that counts inside them become nonsense, and checks
// that reading keeps to the field bounds. As a four-byte count, 7f gives 2139062143, ff gives -1
// when signed, and 01 gives 16843009; a one-byte count of 01 is the plausible case of 1.
TEST(NativeRecords, ReadingStaysInsideWhateverTheCountsSay) {
  for (const Layout& layout : kLayouts) {
    for (const char fill : {'\x7f', '\xff', '\x01'}) {
      // Exactly as long as the record, so a read past its end also leaves the allocation, where a
      // memory checker can notice it.
      const std::vector<char> foreign(size_t(layout.size), fill);
      // One byte short must be refused as a whole, not read in part.
      EXPECT_FALSE(NativeRecord::Read(*layout.type, foreign.data(), layout.size - 1));
      const NativeRecord record = *NativeRecord::Read(*layout.type, foreign.data(), layout.size);
      for (int i = 0; i < layout.type->fieldCount; ++i) {
        const NativeField& field = layout.type->fields[i];
        // A count is held between 0 and the field's capacity, whatever number the record carries.
        EXPECT_LE(record.Count(field.name), field.elements);
        EXPECT_GE(record.Count(field.name), 0);
        if (field.kind == NativeKind::Bytes) {
          // None of the fill values is a zero byte, so the text has no terminator and must stop at
          // the field's end.
          EXPECT_LE(record.Text(field.name).size(), field.elements);
        } else if (field.kind == NativeKind::Record) {
          // The last byte of a part must still be the fill, which shows that the part was taken in
          // full from within the buffer.
          for (const NativeRecord& part : record.Parts(field.name)) EXPECT_EQ(part.Data().back(), fill);
        }
      }
    }
  }
}

TEST(NativeRecords, FieldsKeepTheirValues) {
  NativeRecord money(T2UMsgChangeMoney);
  // -5000000000 is below the 32-bit minimum of -2147483648, so it survives only if the field is
  // written and read with eight bytes; -2 checks that the sign is kept in a smaller one.
  money.Set("tableId", -2).Set("moneyChangeValue", -5'000'000'000);
  EXPECT_EQ(money.Int("tableId"), -2);
  // A field that was never set reads as 0.
  EXPECT_EQ(money.Int("seatId"), 0);
  EXPECT_EQ(money.Int("moneyChangeValue"), -5'000'000'000);
  // The highest 32-bit value must come back as unsigned; a signed read would give -1.
  EXPECT_EQ(NativeRecord(T2UMsgSetLoginInfo).Set("loginUin", 4294967295).Int("loginUin"), 4294967295);

  NativeRecord tokens(U2TMsgSetLoginInfo);
  // The field takes 128 characters, and a 129th makes the record incomplete. The adapter then
  // refuses it with -1 instead of signing in with a shortened id.
  EXPECT_TRUE(tokens.SetText("openId", QString(128, 'a')).IsComplete());
  EXPECT_EQ(tokens.Text("openId").size(), 128);
  EXPECT_FALSE(tokens.SetText("openId", QString(129, 'a')).IsComplete());
  EXPECT_EQ(OnNEXAMessage(tokens), -1);
  // SetBytes may fill a field to its last byte: both fields after the first in U2TMsgCtLogin are
  // 20 bytes long, from 4 to 24 and from 24 to 44, so no room is kept for a terminator.
  EXPECT_TRUE(NativeRecord(U2TMsgCtLogin).SetBytes("pwd", QByteArray(20, 'a')).IsComplete());

  NativeRecord show(TShowInfo);
  const NativeRecord before = show;
  NativeRecord key = show.Part("stShowConfig").Part("stShowKey");
  key.Set("iShowID", 7);  // a part is a copy of its own
  EXPECT_EQ(show.Part("stShowConfig").Part("stShowKey").Int("iShowID"), 0);
  // A nested change has to be written back level by level, the key into the config and the config
  // into the info.
  show.SetPart("stShowConfig", show.Part("stShowConfig").SetPart("stShowKey", key));
  EXPECT_EQ(show.Part("stShowConfig").Part("stShowKey").Int("iShowID"), 7);
  // The copy taken earlier keeps its 0, so records behave as values even after one of them is
  // changed.
  EXPECT_EQ(before.Part("stShowConfig").Part("stShowKey").Int("iShowID"), 0);
}

TEST_F(Adapter, SignsInAndHandsOutTheWebKey) {
  const NativeRecord login = Ask(NativeRecord(U2TMsgSetLoginInfo).Set("cmdId", 7).SetText("openId", "10001"),
                                 T2UMsgGameLoginSuccess);
  // Stops here if the count is off, since the next lines index the second notification.
  ASSERT_EQ(received.size(), 3u);
  EXPECT_EQ(received[1].first, int(NEXAToVanta::NotifyLoginInfo));
  // The open id was sent as text and comes back as a number. 516 is the full size of
  // T2UMsgSetLoginInfo.
  EXPECT_EQ(NativeRecord::Read(T2UMsgSetLoginInfo, received[1].second, 516)->Int("loginUin"), 10001);
  // Ask expects an empty list and reads its first entry, so the sign-in's notifications have to go
  // first.
  received.clear();
  const NativeRecord key = Ask(NativeRecord(U2TMsgCommon).Set("cmdId", 261), T2UMsgRspGetString);
  // Without this check, two empty keys would pass the comparison below.
  EXPECT_FALSE(key.Bytes("szKey").isEmpty());
  EXPECT_EQ(key.Bytes("szKey"), login.Bytes("szWebsKey"));
}

TEST_F(Adapter, PerformsRelayedWebServices) {
  QString asked;
  NexaStandIn::SetWebHost("http://127.0.0.1:1");
  // Answers in place of the network and notes the URL, method and body in one string. The large
  // body is one byte too long: T2UMsgCGIRsp is 102412 bytes and its last field starts at 12, which
  // leaves 102400.
  NexaStandIn::SetWebExchange([&](const QString& url, const QByteArray& body, bool post, auto reply) {
    asked = url + (post ? " POST " : " GET ") + QString::fromUtf8(body);
    reply(200, url.endsWith("large") ? QByteArray(102'401, 'x') : QByteArray("{\"result\":0}"));
  });
  const auto request = [](const char* path) {
    return NativeRecord(U2TMsgCGIReq).Set("cmdId", 260).Set("subcmdId", 295).SetBytes("cgi", path);
  };
  const NativeRecord reply =
      Ask(request("/guide?uin=1").Set("nDataLen", 3).SetBytes("pData", "abc"), T2UMsgCGIRsp);
  // The relay joins host and path unchanged, and a request with a body goes out as POST.
  EXPECT_EQ(asked, "http://127.0.0.1:1/guide?uin=1 POST abc");
  // The notification carries the request's subcmdId, not its cmdId of 260, which is how a client
  // matches an answer to its request.
  EXPECT_EQ(received[0].first, 295);
  EXPECT_EQ(reply.Int("nHttpCode"), 200);
  EXPECT_EQ(reply.Bytes("bData"), "{\"result\":0}");
  received.clear();
  // The exchange reported 200, but a body that doesn't fit must not reach the client as a success.
  EXPECT_NE(Ask(request("/large"), T2UMsgCGIRsp).Int("nHttpCode"), 200);

  // The client leaves the report's JSON text open.
  OnNEXAMessage(
      NativeRecord(ApiroSuport).Set("cmdId", 1100).SetBytes("cgi", "/help").SetBytes("pData", "{\"a\":1,"));
  UpdateFrame();
  // The adapter closes the text before sending it: the trailing comma of {"a":1, gives way to a
  // brace.
  EXPECT_EQ(asked, "http://127.0.0.1:1/help POST {\"a\":1}");
}

TEST_F(Adapter, RelaysOverTheNetwork) {
  QTcpServer server;
  // With no port given, the system picks a free one, which serverPort reports below; parallel runs
  // don't collide.
  ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
  QByteArray asked;
  QObject::connect(&server, &QTcpServer::newConnection, [&] {
    QTcpSocket* const client = server.nextPendingConnection();
    // The socket pointer is captured by value, because the outer handler's local is gone by the
    // time data arrives.
    QObject::connect(client, &QTcpSocket::readyRead, [&asked, client] {
      asked += client->readAll();
      // A request can arrive in pieces, so the server answers only once the body's last bytes are
      // in. Content-Length matches the two bytes of "no", so the client knows where the answer
      // ends while the connection stays open.
      if (asked.endsWith("abc")) client->write("HTTP/1.1 403 No\r\nContent-Length: 2\r\n\r\nno");
    });
  });
  NexaStandIn::SetWebHost(u"http://127.0.0.1:%1"_s.arg(server.serverPort()));
  OnNEXAMessage(NativeRecord(U2TMsgCGIReq)
                    .Set("cmdId", 260)
                    .Set("subcmdId", 650)
                    .SetBytes("cgi", "/report?name=%E6%9E%97&a=%2B")
                    .Set("nDataLen", 3)
                    .SetBytes("pData", "abc"));
  // Server and sockets need the event loop, and the adapter needs its frames, so both are driven
  // in turn. The wait ends at the first notification or after five seconds; a timeout then shows
  // up as a wrong count below.
  for (QDeadlineTimer limit(5000); received.empty() && !limit.hasExpired();) {
    UpdateFrame();
    QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
  }
  ASSERT_EQ(received.size(), 1u);
  // The escapes must arrive as they were written. Decoding %2B on the way would send a plus sign,
  // which form decoding reads as a space.
  EXPECT_TRUE(asked.startsWith("POST /report?name=%E6%9E%97&a=%2B HTTP/1.1\r\n")) << asked.toStdString();
  const auto reply = NativeRecord::Read(T2UMsgCGIRsp, received[0].second, int(received[0].second.size()));
  // An HTTP error is passed on with its own status and body, not swallowed by the relay.
  EXPECT_EQ(reply->Int("nHttpCode"), 403);
  EXPECT_EQ(reply->Bytes("bData"), "no");
}

// Four threads post requests while this one pumps frames, to show that the queue between them
// loses and repeats nothing.
TEST_F(Adapter, TakesRequestsFromAnyThread) {
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([] {
      for (int n = 0; n < 200; ++n) {
        OnNEXAMessage(NativeRecord(U2TMsgCommon).Set("cmdId", 20));
        // Log messages travel the same way but bring no notification, so they add load without
        // changing the count.
        OnNEXAMessage(NativeRecord(U2TMsgSDKLogMessage).Set("cmdId", 400).Set("nLogLevel", 2));
      }
    });
  // Runs while the threads may still be posting, so requests are added and taken out at the same
  // time.
  for (int frame = 0; frame < 50; ++frame) UpdateFrame();
  for (std::thread& thread : threads) thread.join();
  // Requests posted after the last frame above still wait, so more frames follow once the threads
  // have ended.
  UpdateFrame();
  UpdateFrame();
  // Four threads times 200 answered requests make 800.
  EXPECT_EQ(received.size(), 800u);
}
