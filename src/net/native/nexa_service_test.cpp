/*
 * Drives NEXAService from the adapter's side and compares the labels of what it raises, in order,
 * with strings such as "D1 E8". The fixture listens on the service's dispatcher; Notify and Answer
 * send a record through NexaStandIn and pump one frame, while Reply calls the web callback
 * directly. Labels gather in `raised`, which these three helpers clear first, and the latest value
 * for each label stays in `payloads`. Handlers also write to singletons such as AppData,
 * XmlSetting and UserInfoData, so a test sets the state it depends on before it sends anything.
 */
#include "net/native/nexa_service.h"

#include <gtest/gtest.h>

#include <QStandardPaths>

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "foundation/settings/xml_setting.h"
#include "net/native/legacy/nexa_live_process.h"
#include "net/native/nexa_send.h"
#include "net/native/notification.h"
#include "platform/adapter/nexa_stand_in.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/global_model.h"
#include "state/user_info_data.h"

using namespace NEXAMessage;

namespace {
// Counts log lines that complain of an unknown field name. Field names are plain strings, so a
// misspelt one shows up only when the handler runs, which is why the sweep below runs the handlers
// of the three tables.
int missingFields = 0;
void CountMissingFields(QtMsgType, const QMessageLogContext&, const QString& text) {
  if (text.contains(QLatin1String("no such field"))) ++missingFields;
}

// Feeds the bridge through the adapter's entry points and writes down what it raises: "E8" for an event of
// NEXAMessageEvnet, "N510" for a key of NEXAToVanta, "D1" for a duty.
class Bridge : public testing::Test {
 protected:
  void SetUp() override {
    QStandardPaths::setTestModeEnabled(true);
    // Only numbers from 0 to 2199 get a label. An event with a higher number goes unseen unless
    // the test records it itself, as the undo test does for 7026.
    for (int i = 0; i < 2200; ++i) {
      Record(NEXAMessageEvnet(i), QLatin1Char('E'));
      Record(NEXAToVanta(i), QLatin1Char('N'));
      Record(NEXADuty(i), QLatin1Char('D'));
    }
    // Comes after the listeners are in place, so anything raised during start-up would be recorded
    // too. SignsInThroughTheAdapter compares `raised` without clearing it and so relies on these
    // three ticks raising nothing.
    NEXAService::Inst().CallInitNEXA();
    FrameLoop::Inst().Tick(3);
  }
  void TearDown() override {
    Services::DropAll();
    NexaStandIn::Reset();
  }

  // The label is the kind's letter plus the number of the enumerator, so the same number stays
  // apart across the enums: 'E' with 8 gives "E8", 'D' with 8 gives "D8".
  template <class E>
  void Record(E event, QChar kind) {
    NEXAService::Inst().dispatcher->Add(event, &owner, [this, event, kind](const QVariant& value) {
      raised << kind + QString::number(int(event));
      payloads[raised.back()] = value;
    });
  }

  // Sending alone isn't enough: the record reaches the bridge when the adapter is pumped, hence
  // the UpdateFrame before the labels are read. An empty result means that no recorded event or
  // duty was raised.
  QString Notify(int id, const NativeRecord& record = NativeRecord()) {
    raised.clear();
    NexaStandIn::Notify(NEXAToVanta(id), record);
    UpdateFrame();
    return raised.join(QLatin1Char(' '));
  }
  // Wraps a web reply as the adapter delivers it: the HTTP status, the length of the body and its
  // bytes in one T2UMsgCGIRsp. The id says which service answered.
  QString Answer(int id, int status, const QByteArray& body) {
    return Notify(id, NativeRecord(T2UMsgCGIRsp)
                          .Set("nHttpCode", status)
                          .Set("nDataLen", body.size())
                          .SetBytes("bData", body));
  }
  // Needs no frame, because the callback raises its events before it returns.
  QString Reply(int id, const QString& text) {
    raised.clear();
    NEXAService::Inst().OnWWWHTTPCallBack(id, text);
    return raised.join(QLatin1Char(' '));
  }
  // Gives the latest value under the label, which may stem from an earlier call in the same test.
  // For a label that was never raised, the map makes an empty QVariant and the result is a
  // default-constructed T, so a zero proves little unless the labels are checked as well.
  template <class T>
  T Payload(const char* event) {
    return payloads[QString::fromLatin1(event)].value<T>();
  }

  QObject owner;
  QStringList raised;
  std::map<QString, QVariant> payloads;
};
}  // namespace

TEST_F(Bridge, EveryNotificationSurvivesShortAndAbsurdRecords) {
  const QtMessageHandler before = qInstallMessageHandler(CountMissingFields);
  for (const auto part : {SessionNotifications(), FeatureNotifications(), WebReplies()}) {
    for (const Notification& notification : part) {
      const int size = notification.type ? notification.type->size : 0;
      // The fills push number fields to their extremes: in a four-byte signed field 0xff gives -1,
      // 0x7f gives 2139062143 and 0x01 gives 16843009. Used as a length or count, such values must
      // not lead a handler out of its record.
      for (const char fill : {'\0', '\xff', '\x7f', '\x01'}) {
        raised.clear();
        if (size) {
          // One byte less than the type needs: the record has to be dropped before its handler
          // sees it.
          NexaStandIn::Notify(int(notification.id), QByteArray(size - 1, fill));
          UpdateFrame();
          EXPECT_TRUE(raised.isEmpty()) << notification.name << " took a short record";
        }
        NexaStandIn::Notify(int(notification.id), QByteArray(size, fill));
        UpdateFrame();
      }
      // A null record with a length that claims otherwise, and below it ids from -1 to 19,999 with
      // no record, most of them in no table.
      NEXAService::Inst().OnNEXAMessageCallBackFunc(size, int(notification.id), nullptr);
    }
  }
  for (int id = -1; id < 20'000; ++id) NEXAService::Inst().OnNEXAMessageCallBackFunc(0, id, nullptr);
  // Put back before the check, so that a failure here doesn't leave the counting handler installed
  // for later tests.
  qInstallMessageHandler(before);
  EXPECT_EQ(missingFields, 0);
}

TEST_F(Bridge, RaisesTheEventsOfSessionAndGame) {
  AppData& app = AppData::Inst();
  app.ReconnectState = 0;
  const NativeRecord move(T2UMsgAIPlayerMove);
  // The same move is dropped in state 0 and passed on in state 2.
  EXPECT_EQ(Notify(231, move), "");
  app.ReconnectState = 2;
  EXPECT_EQ(Notify(231, move), "E136");

  EXPECT_EQ(Notify(140, NativeRecord(T2UMsgOtherError).Set("cmdId", 99)), "");
  EXPECT_EQ(Notify(140, NativeRecord(T2UMsgOtherError).Set("cmdId", 100)), "E26");
  EXPECT_EQ(Notify(3, NativeRecord(T2UMsgSetLoginInfo)), "E301 E300");
  EXPECT_EQ(Notify(2, NativeRecord(T2UMsgLoginNEXAFailed)), "D2 E2");
  // The end of a game reports the idle status, 2, as a duty before it raises the event.
  EXPECT_EQ(Notify(105), "D1 E8");
  EXPECT_EQ(Payload<int>("D1"), 2);

  XmlSetting::Inst().SetInGame(true, false);
  // Stage 2 leaves the flag for a running game alone. The second record leaves lockStage at 0,
  // which clears it.
  Notify(7, NativeRecord(T2UMsgRoomLockedInfo).Set("lockStage", 2));
  EXPECT_TRUE(XmlSetting::Inst().m_InGame);
  Notify(7, NativeRecord(T2UMsgRoomLockedInfo));
  EXPECT_FALSE(XmlSetting::Inst().m_InGame);

  NativeRecord judgement(T2UMsgJudgement);
  judgement.SetFloat("fBlackPoints", 10.5f).Set("iBlackCapture", 3).Set("nTransparentLen", 32'000);
  EXPECT_EQ(Notify(221, judgement), "E130");
  // 10.5 points plus 3 captures: the bridge adds the captures before it hands the judgement on.
  EXPECT_FLOAT_EQ(Payload<CGIJudgeSituation>("E130").fBlackPoints, 13.5f);
}

// Entering a room during a game asks the game server for its state, which the adapter answers.
TEST_F(Bridge, SynchronisesARunningGame) {
  // Enters a room and counts the notifications with id 150 in the next three frames. Meanwhile the
  // adapter's callback is the counter, so nothing reaches the bridge until it is put back.
  const auto answered = [this](int status, int locked) {
    AppData::Inst().RoomLockedState = locked;
    Notify(5, NativeRecord(T2UMsgEnterRoomSuccess).Set("nSelfStatus", status));
    // Static because the callback is a plain function pointer: its lambda can't capture, but may
    // use a static variable.
    static int notifications;
    notifications = 0;
    InitCallBackFunc([](int, int id, const void*) { notifications += id == 150; });
    for (int i = 0; i < 3; ++i) UpdateFrame();
    InitCallBackFunc(
        [](int n, int id, const void* r) { NEXAService::Inst().OnNEXAMessageCallBackFunc(n, id, r); });
    return notifications;
  };
  // Status 3 asks for the game's state by itself, status 2 only when RoomLockedState is 1.
  EXPECT_EQ(answered(3, 0), 1);
  EXPECT_EQ(answered(2, 1), 1);
  EXPECT_EQ(answered(2, 0), 0);
}

TEST_F(Bridge, SittingDownStoresTheTable) {
  AppData::Inst().FriendRoomTableID = 0;
  // Result 5 is a refusal, so table 7 must not be stored. The next record leaves the result at 0
  // and is accepted.
  Notify(8, NativeRecord(TCMD_ResponseSitDownHGPara).Set("dwResultID", 5).Set("nTableID", 7));
  EXPECT_EQ(AppData::Inst().FriendRoomTableID, 0);
  Notify(8, NativeRecord(TCMD_ResponseSitDownHGPara).Set("nTableID", 7));
  EXPECT_EQ(AppData::Inst().FriendRoomTableID, 7);
}

TEST_F(Bridge, PurchasesUpdateTheBalance) {
  UserInfoData::Inst().Self->vespMoney = 5;
  UserInfoData::Inst().Self->diamond = 6;
  EXPECT_EQ(Answer(262, 200, R"({"result":0,"goodsindex":369030011})"), "");
  // The -1 for diamonds doesn't replace the balance: the payload carries the 6 set above next to
  // the new 90 beans.
  EXPECT_EQ(Answer(262, 200, R"({"result":0,"goodsindex":369030014,"leftbean":90,"leftdiamond":-1})"),
            "E121 E10 E200");
  EXPECT_EQ(Payload<BeanDiamandInfo>("E10").beanNumber, 90);
  EXPECT_EQ(Payload<BeanDiamandInfo>("E10").diamondNumber, 6);
  // The body claims success, but status 500 decides: the purchase is reported as -404 and the
  // beans stay at 90.
  EXPECT_EQ(Answer(262, 500, R"({"result":0})"), "E121");
  EXPECT_EQ(Payload<MsgCGIBuyItemByDiamond>("E121").ret, -404);
  EXPECT_EQ(UserInfoData::Inst().Self->vespMoney, 90);
}

// A reply that failed on its way, can't be read or doesn't say how it went is no success.
TEST_F(Bridge, FailedWebServicesDontLookSuccessful) {
  // In turn: a success under a failing status, no exchange at all, a body that isn't JSON, and
  // JSON without a result.
  const std::pair<int, const char*> bad[] = {
      {500, R"({"result":0,"ret":0,"CgiResult":0})"}, {0, ""}, {200, "<html>"}, {200, "{}"}};
  for (const auto& [status, body] : bad) {
    SCOPED_TRACE(body);
    Answer(275, status, body);
    EXPECT_EQ(Payload<MsgCGIRegisterPlayerInfo>("E275").ret, 404);
    Answer(281, status, body);
    EXPECT_EQ(Payload<MsgCGIPushStudyProgress>("E56").ret, 404);
    Answer(285, status, body);
    EXPECT_EQ(Payload<MsgCGIGetChessHeaderUrl>("E285").cgiresult, 404);
    Answer(289, status, body);
    EXPECT_EQ(Payload<DeleteRecordChessRsp>("E289").result, 404);
    Answer(692, status, body);
    EXPECT_EQ(Payload<MsgCGIMsgBox>("E692").result, 404);
    Answer(1002, status, body);
    EXPECT_EQ(Payload<ReportAD>("E1006").result, 404);
    // This service is checked by its effect on the player's data: a bad reply must leave the old
    // grade at 20.
    UserInfoData::Inst().Self->grade_old = 20;
    Answer(287, status, body);
    EXPECT_EQ(UserInfoData::Inst().Self->grade_old, 20);
  }
  // The counterpart: a good reply gives 0 and its uin, so 404 isn't simply what comes out for any
  // reply.
  Answer(275, 200, R"({"result":0,"uin":77})");
  EXPECT_EQ(Payload<MsgCGIRegisterPlayerInfo>("E275").ret, 0);
  EXPECT_EQ(Payload<MsgCGIRegisterPlayerInfo>("E275").uin, 77u);
}

TEST_F(Bridge, MailAndRanks) {
  EXPECT_EQ(Answer(265, 200, R"({"result":0})"), "D8 E200 E210 E53");
  EXPECT_EQ(Answer(265, 404, ""), "E53");
  // The two mail services differ in sign: a failure gives -404 here and 404 for id 602. Listeners
  // have to cope with both.
  EXPECT_EQ(Payload<CGIMailReaded>("E53").Result, -404);
  EXPECT_EQ(Answer(602, 200, R"({"result":0})"), "E200 E210 E54 E53");
  EXPECT_EQ(Answer(602, 404, ""), "E53");
  EXPECT_EQ(Payload<CGIMailReaded>("E53").Result, 404);
  EXPECT_EQ(Notify(600, NativeRecord(T2UMsgMailNum).Set("nServerTag", 1)), "E50");
  EXPECT_EQ(Notify(600, NativeRecord(T2UMsgMailNum).Set("nServerTag", 36902)), "D5 E50");

  AppData::Inst().viewKey = RankTypeKey::TotalServerDanRank;
  EXPECT_EQ(Answer(694, 200, R"({"result":0})"), "");
  AppData::Inst().viewKey = RankTypeKey::FriendDanRank;
  EXPECT_EQ(Answer(694, 503, ""), "E297");
  EXPECT_EQ(Payload<MsgCGIBestRank>("E297").result, 503);
}

TEST_F(Bridge, BroadcastLists) {
  EXPECT_EQ(Notify(252, NativeRecord(T2UMsgBroadcastList).Set("iResultID", 1)), "");
  NativeRecord home(T2UMsgHomePageBroadcastList);
  // Only the entry at index 2 is filled. Finding its 42 in each of the three results shows that
  // the list was copied into them whole.
  home.Set("iShowInfoNum", 3).SetPart("astShowInfo", NativeRecord(TShowInfo).Set("iOnline", 42), 2);
  EXPECT_EQ(Notify(340, home), "E340");
  const auto results = Payload<NativeRecord>("E340").Parts("astFetchResult");
  ASSERT_EQ(results.size(), 3u);
  for (const NativeRecord& result : results) EXPECT_EQ(result.Part("astShowInfo", 2).Int("iOnline"), 42);
  // A count far beyond what the record holds still gives one event.
  EXPECT_EQ(Notify(340, home.Set("iShowInfoNum", 2'000'000)), "E340");
}

TEST_F(Bridge, RepliesOfDirectWebServices) {
  QString onTheBus;
  Msgs::Inst().Reg("OnNEXACGIGetFavoriteChessListRsp", &owner,
                   [&](const Args& args) { onTheBus = Arg<QString>(args, 0); });
  // This reply goes two ways: as an event through the dispatcher and as raw text over Msgs.
  EXPECT_EQ(Reply(1301, "[]"), "E288");
  EXPECT_EQ(onTheBus, "[]");
  EXPECT_EQ(Reply(691, ""), "E57");
  EXPECT_EQ(Payload<MsgCGIRevDonner>("E57").result, 404);
  EXPECT_EQ(Reply(271, ""), "E271");
  EXPECT_EQ(Payload<SearchPlayerChessRsp>("E271").result, 404);
  EXPECT_EQ(Reply(275, ""), "E275");  // who registers waits for it
  EXPECT_EQ(Payload<MsgCGIRegisterPlayerInfo>("E275").ret, 404);
  EXPECT_EQ(Reply(1201, "x"), "N1201");
  // An empty reply with one of these ids raises nothing that the fixture records.
  for (const int silent : {272, 273, 1203, 9999}) EXPECT_EQ(Reply(silent, ""), "") << silent;
}

TEST_F(Bridge, AnUndoReachesTheRecordingRoom) {
  const auto room = RoomManage::Inst().GetCurRecordBookRoom();
  for (int i = 0; i < 3; ++i) room->SetPieceRemote(i, i, i % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK);
  ASSERT_EQ(room->GetMainTotalRound(), 3);
  // 7026 lies above the range that SetUp covers, so it gets a listener and a letter of its own.
  Record(LegacyVespra::MTID_SC_UNDO_SET_PIECE_OTHER, QLatin1Char('L'));
  proto::UndoSetPieceResponse reply;
  reply.set_step(1);
  NEXALiveProcess::OnUndoSetPieceResponse(reply, true);
  // The stone is taken back even without a uid, 3 rounds becoming 2; only the event needs to know
  // the player.
  EXPECT_EQ(room->GetMainTotalRound(), 2);
  EXPECT_TRUE(raised.isEmpty());  // it doesn't say whose move it was
  reply.set_uid(7);
  NEXALiveProcess::OnUndoSetPieceResponse(reply, true);
  EXPECT_EQ(raised, QStringList{"L7026"});
  EXPECT_EQ(Payload<UnDoSetPieceResponse>("L7026").Uid, 7);
}

TEST_F(Bridge, TextsOfFixedFieldsKeepTheirClosingZero) {
  // 128 letters and the closing zero fill 129 bytes exactly. One letter more would need 130, and
  // GetBytes returns nothing rather than a cut text.
  const auto full = NEXAService::GetBytes(QString(128, 'a'), 129);
  ASSERT_TRUE(full.has_value());
  EXPECT_EQ(full->size(), 129);
  EXPECT_EQ(full->back(), '\0');
  EXPECT_FALSE(NEXAService::GetBytes(QString(129, 'a'), 129).has_value());
  // The character takes three bytes in UTF-8, so three zeros fill it up to six.
  EXPECT_EQ(NEXAService::GetBytes("棋", 6), QByteArray("棋\0\0\0", 6));
  const QByteArray bytes("ab\0cd", 5);
  EXPECT_EQ(NEXAService::GetString(bytes, 1), "b");
  // No zero byte follows "cd", and the result is empty. With a length, as in the next call, zeros
  // don't matter; there the length comes before the start.
  EXPECT_EQ(NEXAService::GetString(bytes, 3), "");
  EXPECT_EQ(NEXAService::GetString(bytes, 2, 3), "cd");
}

TEST_F(Bridge, SignsInThroughTheAdapter) {
  NEXAService::Inst().OnNEXAMessage(NativeRecord(U2TMsgSetLoginInfo)
                                        .Set("cmdId", int(VantaToNEXA::SetLoginInfo))
                                        .SetText("openId", "10001"));
  FrameLoop::Inst().Tick(3);
  EXPECT_EQ(raised.join(' '), "E301 E300 D0");
  const QString key = Session::Inst().szWebsKey;
  EXPECT_FALSE(key.isEmpty());
  // Cleared so that the comparison below can only succeed if the command fetched the key again.
  Session::Inst().szWebsKey.clear();
  NEXAService::Inst().SendCommand(VantaToNEXA::OnGetWebSkey);
  FrameLoop::Inst().Tick(3);
  EXPECT_EQ(Session::Inst().szWebsKey, key);
}
