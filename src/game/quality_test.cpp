/*
 * Takes a player from sign-in through matching to the room notice, and compares the quality report
 * posted to a local server with the expected JSON as text. The clock is a local variable moved by
 * hand, so the times and durations in the report follow from the additions between the steps. All
 * four marks are expected in the first request, which is awaited after the room notice.
 */
#include "game/quality.h"

#include "foundation/endpoints.h"
#include "foundation/tools/utility_tools.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/test_session.h"
#include "http/core/ip_manager.h"
#include "http/core/test_server.h"
#include "platform/device.h"
#include "telemetry/quality_report_control.h"

namespace {

using MatchReport = SessionTest;

TEST_F(MatchReport, ArrivesCharacterForCharacter) {
  const char key[] = "0123456789abcdef0123456789abcdef";
  TestServer server;
  qint64 now = 1700000000000;
  // Reads now by reference, so each addition below moves the clock for the code under test.
  Clock::Inst().SetNow([&] { return now; });
  Endpoints::Set(Endpoint::CasualCgiHost, server.Url(""));
  Endpoints::Set(Endpoint::QualityReportKey, key);
  Session::Inst().SignIn(kMe, {.OpenId = "moon"}, "sign");

  GameSvrMgrCommand::Inst().InitGameSvrMgr();
  now += 100;
  Quality::Mark({{Quality::Matching, Quality::MatchEventStar, Quality::Starts}});  // as the screen does
  now += 5;
  GameSvrMgrCommand::Inst().ReqAutoMatching(300);
  now += 2000;
  proto::room::EnterRoomNotify found;
  found.set_result(0);
  found.set_server_type(ConstCfg::GAME_SVR);
  gateway->Reply(ConstCfg::GAME_SVR_MGR, proto::room::RM_ENTER_ROOM_NOTIFY, found);
  const bool arrived = Until([&] { return !server.requests.empty(); });
  // Done before the assertion, because ASSERT_TRUE leaves the function on failure and would skip
  // the reset.
  Endpoints::Reset();
  ASSERT_TRUE(arrived);

  const QString same = QString(R"("clientIP":"%1","netType":"%2","code":0,"codeMsg":"","clientVersion":"%3")")
                           .arg(IPManager::GetIP(ADDRESSFAM::IPv4), QualityReportControl::GetNetType(),
                                UtilityTools::CurVersion());
  // The marks fall at 100, 105 and twice at 2105 ms after the start value. Their timeCost is the
  // gap to the mark before (0, 5, 2000), except that the last counts from the first: 2105 - 100 =
  // 2005. Each parentSpanID is the spanID before it.
  const QString expected =
      QString(R"({"reporter":{"deviceId":"%1","uin":1,"openId":"moon","accountType":2,"clientType":%2,)"
              R"("gameId":369,"appID":"1000002"},"logs":[)"
              R"({"eventType":5,"eventID":1,"clientTime":1700000000100,"timeCost":0,%3,%4"spanID":"1",)"
              R"("parentSpanID":"0","eventInfo":"\u5339\u914d\u4e8b\u4ef6\u5f00\u59cb"}},)"
              R"({"eventType":5,"eventID":4,"clientTime":1700000000105,"timeCost":5,%3,%4"spanID":"2",)"
              R"("parentSpanID":"1","eventInfo":"\u5339\u914d\u5f00\u59cb"}},)"
              R"({"eventType":5,"eventID":5,"clientTime":1700000002105,"timeCost":2000,%3,%4"spanID":"3",)"
              R"("parentSpanID":"2","eventInfo":"\u5339\u914d\u7ed3\u675f"}},)"
              R"({"eventType":5,"eventID":100,"clientTime":1700000002105,"timeCost":2005,%3,)"
              R"("arguments":{"costTime":"2005"},%4"spanID":"4","parentSpanID":"3",)"
              R"("eventInfo":"\u5339\u914d\u4e8b\u4ef6\u7ed3\u675f"}}],"reportkey":"%5"})")
          .arg(Device::UniqueId(), QString::number(User::clientType()), same,
               R"("traceInfo":{"traceID":"369:1:1700000002105:5",)", key);
  EXPECT_EQ(server.requests[0].body.toStdString(), expected.toStdString());
}

}  // namespace
